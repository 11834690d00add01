/*
 * Defines which data models make up the player's save at the web service and hands them to the
 * base class, together with the means to find the player's id and to send requests. After the base
 * class has initialised, the wallet gets the starting amounts of a new player. The game's
 * constants must therefore be loaded before `Initialise` is called.
 */
#include "logic/data/remote/lumbrook_remote_save_player_data.h"
#include "logic/core/globals.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/meta_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/player_lost_match_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/models/user_properties_data_model.h"
#include "logic/data/models/user_receipts_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/meta/meta_data.h"

namespace Logic {

const std::vector<DataModelType>& LumbrookRemoteSavePlayerData::RemoteDataModelTypes() {
    // Built at the first call and shared by all later ones, so the returned reference stays valid.
    // The texts are independent of the C++ class names: renaming a class here doesn't change them.
    // A new model that belongs in the remote save needs an entry in this list.
    static const std::vector<DataModelType> types{
        DataModelType::Of<CardsDataModel>("Wendrock.Logic.Data.Models.CardsDataModel"),
        DataModelType::Of<DailyRewardsDataModel>("Wendrock.Logic.Data.Models.DailyRewardsDataModel"),
        DataModelType::Of<GachaDataModel>("Wendrock.Logic.Data.Models.GachaDataModel"),
        DataModelType::Of<OnBoardingDataModel>("Wendrock.Logic.Data.Models.OnBoardingDataModel"),
        DataModelType::Of<PlayerDataModel>("Wendrock.Logic.Data.Models.PlayerDataModel"),
        DataModelType::Of<ShopDataModel>("Wendrock.Logic.Data.Models.ShopDataModel"),
        DataModelType::Of<StadiumsDataModel>("Wendrock.Logic.Data.Models.StadiumsDataModel"),
        DataModelType::Of<StatsDataModel>("Wendrock.Logic.Data.Models.StatsDataModel"),
        DataModelType::Of<WalletDataModel>("Wendrock.Logic.Data.Models.WalletDataModel"),
        DataModelType::Of<UserPropertiesDataModel>("Wendrock.Logic.Data.Models.UserPropertiesDataModel"),
        DataModelType::Of<LeagueDataModel>("Wendrock.Logic.Data.Models.LeagueDataModel"),
        DataModelType::Of<MetaDataModel>("Wendrock.Logic.Data.Models.MetaDataModel"),
        DataModelType::Of<PlayerLostMatchDataModel>("Wendrock.Logic.Data.Models.PlayerLostMatchDataModel"),
        DataModelType::Of<CampaignDataModel>("Wendrock.Logic.Data.Models.CampaignDataModel"),
        DataModelType::Of<UserReceiptsDataModel>("Wendrock.Logic.Data.Models.UserReceiptsDataModel"),
        DataModelType::Of<LimitedAttemptDataModel>("Wendrock.Logic.Data.Models.LimitedAttemptDataModel"),
    };
    return types;
}

// Handed over as a function rather than as a text, so the id can be looked up when it is needed.
// At construction the player may not have an id yet.
static std::string ownPlayerID() { return ThisPhone()->PlayerID; }

LumbrookRemoteSavePlayerData::LumbrookRemoteSavePlayerData()
    : RemoteSavePlayerData(RemoteDataModelTypes(), ownPlayerID, RemoteDataWebRequestHelper::Helper(), std::make_shared<RemoteSaveBackUpHandler>()) {}

void LumbrookRemoteSavePlayerData::Initialise() {
    // Must come first: the amounts below then replace whatever the base class has put into the
    // wallet.
    RemoteSavePlayerData::Initialise();
    auto& consumables = GetDataModel<WalletDataModel>()->Consumables;
    const auto& constants = *MetaData::Instance->ParsedConstantData;
    // Sets the balance instead of adding to it. With a starting value of 500, a wallet that holds
    // 900 coins goes back to 500, so calling this again discards what the player has earned.
    // Trophies aren't touched here and stay as the base class leaves them.
    consumables.At(ConsumableType::SoftCurrency).Value = constants.SoftCurrencyStartingValue;
    consumables.At(ConsumableType::HardCurrency).Value = constants.HardCurrencyStartingValue;
}

}
