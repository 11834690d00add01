#pragma once
// The game's static data, loaded once a run. Everybody reads it through `MetaData::Instance`; nothing writes to it afterwards.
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
    /// Walked in table order; asking for a missing id is an error.
    template <class T> using Table = Engine::OrderedMap<std::uint32_t, Engine::Ref<T>>;

    static inline Engine::Ref<MetaData> Instance;
    /// Twice is an error. `useRemoteConfigData` false: the built-in tables, whatever the remote configuration says.
    static void Initialise(bool useRemoteConfigData);
    /// Gone, as at the end of a run.
    static void Clear() { Instance.reset(); }

    /// Before the other tables: they choose the match server.
    void LoadConstants();
    void LoadData();

    bool UseRemoteConfigData = false;
    const bool ShouldUseRemoteConfigData;

    List<Stadium> AllStadiums; // in the order of the ladder
    Table<Stadium> StadiumData;
    /// Whether this version has all that it holds: half an offer isn't what was paid for.
    bool Knows(const BundleData& offer) const;
    /// By its place on the ladder, from 1. None: new tables may lack one that a player has reached.
    Engine::Ref<Stadium> StadiumAt(std::int64_t order) const;
    List<Box> AllBoxes; // the campaigns' bags behind the others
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
    Table<BotName> BotNames; // no table has any yet
    List<Constant> AllConstants;
    Engine::Ref<ParsedConstant> ParsedConstantData;

    /// How far the player has come on the ladder; the player's data fill it in.
    static inline std::function<std::uint32_t()> HighestUnlockedStadiumOrder = [] { return 1u; };

private:
    void loadBoxes();
    explicit MetaData(bool useRemoteConfigData);
    template <class T> List<T> rows(const char* key) const;
    template <class T> void load(const char* key, List<T>& list, Table<T>& table) const;
    template <class T> void loadRow(const char* key, List<T>& list, Engine::Ref<T>& row) const;
};

}
