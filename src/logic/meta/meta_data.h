#pragma once
// The game's static data tables, which are loaded at the start and never changed afterwards. Access them through `MetaData::Instance`.
#include "engine/core/ordered_map.h"
#include "logic/meta/parsed_constant.h"
#include "logic/meta/records/bots.h"
#include "logic/meta/records/boxes.h"
#include "logic/meta/records/cards.h"
#include "logic/meta/records/events.h"
#include "logic/meta/records/rules.h"
#include "logic/meta/records/shop.h"
#include "logic/meta/records/stadium.h"
#include <functional>

namespace Logic {

class MetaData : Engine::Listener {
public:
    template <class T> using List = std::vector<Engine::Ref<T>>;
    /// Rows by id, in table order. `At` throws if there is no such id.
    template <class T> using Table = Engine::OrderedMap<std::uint32_t, Engine::Ref<T>>;

    static inline Engine::Ref<MetaData> Instance;
    /// Creates the instance. Throws if there already is one. `useRemoteConfigData`: false always uses the built-in tables.
    static void Initialise(bool useRemoteConfigData);
    /// Deletes the instance, at the end of a run.
    static void Clear() { Instance.reset(); }

    /// Call it before `LoadData`. The constants are loaded separately, because the start needs them earlier, to choose the match server.
    void LoadConstants();
    void LoadData();

    bool UseRemoteConfigData = false;
    const bool ShouldUseRemoteConfigData;

    List<Stadium> AllStadiums; // sorted by `Order`
    /// False: the remote table is missing, in which the maximums of trophies may be higher.
    bool HasRemoteStadiums = false;
    Table<Stadium> StadiumData;
    /// True if this version of the game has the card and the kit bag of the offer. Other offers must not be sold, because the player would get only a
    /// part of what he has paid for.
    bool Knows(const BundleData& offer) const;
    /// Returns the stadium with this `Order`, from 1; null if there is none.
    Engine::Ref<Stadium> StadiumAt(std::int64_t order) const;
    List<Box> AllBoxes; // includes the campaigns' boxes, at the end
    Table<Box> Boxes;
    List<BoxCycle> AllBoxCycles;
    Table<BoxCycle> BoxCycles;
    List<SoftCurrencyData> AllSoftCurrency;
    Table<SoftCurrencyData> SoftCurrencies;
    List<HardCurrencyData> AllHardCurrency;
    Table<HardCurrencyData> HardCurrencies;
    List<BoxCurrencyData> AllBoxCurrency;
    Table<BoxCurrencyData> BoxCurrencies;
    List<CardShopData> AllCardShop;
    Table<CardShopData> CardShop;
    List<TipData> AllTipsData;
    Table<TipData> TipsData;
    List<DifferentialData> AllDifferentialsData;
    Table<DifferentialData> DifferentialsData;
    List<Logic::SpecialOfferData> AllSpecialOffers;
    Table<Logic::SpecialOfferData> SpecialOfferData;
    List<Logic::RewardOfferData> AllRewardOrders;
    Table<Logic::RewardOfferData> RewardOfferData;
    List<Logic::LocalNotificationData> AllLocalNotifications;
    Table<Logic::LocalNotificationData> LocalNotificationData;
    List<Logic::LeagueData> AllLeagueData;
    Table<Logic::LeagueData> LeagueData;
    List<GachaConstant> AllGachaConstants;
    Engine::Ref<GachaConstant> GachaConstantData;
    List<AdvertisingConstant> AllAdvertisingConstants;
    Engine::Ref<AdvertisingConstant> AdvertisingConstantData;
    List<Logic::RateGamePromptData> AllRateGamePromptData;
    Engine::Ref<Logic::RateGamePromptData> RateGamePromptData;
    List<CardCharacter> AllCardCharacterData;
    Table<CardCharacter> CardCharacterData;
    List<CardCharacterStats> AllCardCharacterStatsData;
    Table<CardCharacterStats> CardCharacterStatsData;
    List<CardCharacterUpgrade> AllCardCharacterUpgradesData;
    Table<CardCharacterUpgrade> CardCharacterUpgradesData;
    List<Logic::CardCharacterCategoryData> AllCardCharacterCategoryData;
    Table<Logic::CardCharacterCategoryData> CardCharacterCategoryData;
    List<CampaignData> AllCampaign;
    Table<CampaignData> Campaign;
    List<CampaignLevelsData> AllCampaignLevels;
    Table<CampaignLevelsData> CampaignLevels;
    List<Logic::LimitedAttemptData> AllLimitedAttemptData;
    Table<Logic::LimitedAttemptData> LimitedAttemptData;
    List<Logic::FreeRewardsData> AllFreeRewardsData;
    Table<Logic::FreeRewardsData> FreeRewardsData;
    Table<BotName> BotNames; // always empty, because there is no table of bot names yet
    List<Constant> AllConstants;
    Engine::Ref<ParsedConstant> ParsedConstantData;

    /// `Order` of the highest stadium that the player has unlocked. Set by `Globals::SetPlayerData`.
    static inline std::function<std::uint32_t()> HighestUnlockedStadiumOrder = [] { return 1u; };

private:
    void loadBoxes();
    explicit MetaData(bool useRemoteConfigData);
    template <class T> List<T> rows(const char* key) const;
    template <class T> void load(const char* key, List<T>& list, Table<T>& table) const;
    template <class T> void loadRow(const char* key, List<T>& list, Engine::Ref<T>& row) const;
};

}
