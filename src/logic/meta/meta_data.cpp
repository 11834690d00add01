#include "logic/meta/meta_data.h"
#include "engine/core/app.h"
#include "logic/core/globals.h"
#include "logic/gacha/limited_attempt_prize.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/meta/generated_meta_table.h"
#include <unordered_set>

namespace Logic {

namespace {

template <class T> MetaData::Table<T> byId(const MetaData::List<T>& rows) {
    MetaData::Table<T> table;
    for (const auto& row : rows) table.Add(row->ID, row);
    return table;
}

template <class T> MetaData::List<T> builtInRows(const char* key) { return GeneratedMetaTable<T>(key).GetDefaultData(Engine::Edition::IsPartner()); }
}

void MetaData::Initialise(bool useRemoteConfigData) {
    if (Instance) throw std::logic_error("Meta Data Instance has already been set.");
    Instance.reset(new MetaData(useRemoteConfigData));
}

MetaData::MetaData(bool useRemoteConfigData) : ShouldUseRemoteConfigData(useRemoteConfigData) {
    On(BaseRemoteConfigManager::RemoteConfigFetchCompleted, [this](bool success) {
        if (success && ShouldUseRemoteConfigData) UseRemoteConfigData = true;
    });
}

/// A row of a table that defines how cards, kit bags or stadiums are displayed. Only its id is read.
struct DisplayedRow : IMetaData {
    using IMetaData::IMetaData;
    void Read(const RowReader&) {}
};

/// Throws if this version of the game can't display a row. If such a row was used, every start would fail.
template <class T> static void checkCanBeDisplayed(const MetaData::List<T>& rows, std::initializer_list<const char*> tables) {
    std::unordered_set<std::uint32_t> known;
    for (const auto* table : tables)
        for (const auto& displayed : ReadRows<DisplayedRow>(Generated::Meta::BuiltInTable(table, false))) known.insert(displayed->ID);
    for (const auto& row : rows)
        if (!known.contains(row->ID)) throw std::out_of_range("This version of the game can't display " + std::to_string(row->ID));
}

/// Throws if `rows` lacks a stadium of the built-in table, because players would lose the trophies that they have won there. A stadium without
/// trophies means that the table is incomplete.
static void checkStadiums(const MetaData::List<Stadium>& rows) {
    const auto table = byId(rows);
    for (const auto& known : builtInRows<Stadium>("stadiums"))
        if (!table.Has(known->ID) || table.At(known->ID)->MaxTrophies == 0)
            throw std::out_of_range("Missing or without trophies: stadium " + std::to_string(known->ID));
}

/// Throws if `rows` lacks a card, card level or kit bag of the built-in table, or if a kit bag has another type there. Players may already own these
/// items.
template <class T> static void checkOwned(const MetaData::List<T>& rows, const char* key) {
    const auto table = byId(rows);
    for (const auto& known : builtInRows<T>(key)) {
        const auto* row = table.Find(known->ID);
        if (!row) throw std::out_of_range("Row " + std::to_string(known->ID) + " is missing");
        if constexpr (requires { known->BoxType; })
            if ((*row)->BoxType != known->BoxType) throw std::out_of_range("Bag " + std::to_string(known->ID) + " has another type");
        if constexpr (requires { known->Entries; })
            if ((*row)->Entries.size() < known->Entries.size()) throw std::out_of_range("Card " + std::to_string(known->ID) + " lacks levels");
    }
}

template <class T, class... Others> static constexpr bool IsOneOf = (std::is_same_v<T, Others> || ...);
/// True for tables of which the game always needs at least one row.
template <class T> static constexpr bool NeedsRows = IsOneOf<T, BoxCycle, LeagueData, DifferentialData, CardCharacterCategoryData, FreeRewardsData,
                                                             GachaConstant, AdvertisingConstant, RateGamePromptData>;

/// Throws if a table can't be used: duplicate ids, rows that can't be displayed, missing rows that players may own, an incomplete table of stadiums,
/// or no rows in a required table.
template <class T> static void check(const MetaData::List<T>& rows) {
    byId(rows); // throws if two rows have the same id
    if (NeedsRows<T> && rows.empty()) throw std::out_of_range("The table has no row");
    if constexpr (std::is_same_v<Stadium, T>) checkStadiums(rows);
    if constexpr (std::is_same_v<Box, T>) checkOwned(rows, "boxes");
    if constexpr (std::is_same_v<CardCharacterStats, T>) checkOwned(rows, "cardCharacterStatsData");
    if constexpr (std::is_same_v<CardCharacterUpgrade, T>) checkOwned(rows, "cardCharacterUpgrades");
    if constexpr (std::is_base_of_v<Box, T>) checkCanBeDisplayed(rows, {"Boxes_Game", "CampaignBoxes_Game"});
    if constexpr (std::is_same_v<Stadium, T>) checkCanBeDisplayed(rows, {"Stadiums_Game"});
}
static void check(const MetaData::List<Constant>&) {} // constants are found by name, so duplicate ids don't matter

static bool hasBag(const MetaData::List<Box>& boxes, BoxTypes kind) {
    return std::ranges::any_of(boxes, [kind](const auto& box) { return box->BoxType == kind; });
}

/// Throws if the cycle contains a type of which no kit bag exists, because the player wouldn't get a kit bag for a won match.
static void checkBags(const MetaData::List<BoxCycle>& cycle, const MetaData& tables) {
    for (const auto& row : cycle)
        if (!hasBag(tables.AllBoxes, row->BoxType)) throw std::out_of_range("There is no bag of type " + Engine::NameOf(row->BoxType));
}
/// Throws if a league's prize doesn't exist. The player could never collect it, and the game would offer it to him again and again.
static void checkBags(const MetaData::List<LeagueData>& leagues, const MetaData& tables) {
    for (const auto& row : leagues)
        for (const auto prize : {row->PrizeOne, row->PrizeTwo, row->PrizeThree, row->PrizeFour, row->PrizeElevenToFifteen, row->PrizeSixteenToTwenty})
            if (prize != 0 && !tables.Boxes.Has(prize)) throw std::out_of_range("There is no bag " + std::to_string(prize));
}

static void check(const MetaData::List<CardCharacter>& cards) {
    checkOwned(cards, "cardCharacters");
    checkCanBeDisplayed(cards, {"CardCharacters_Game"});
    for (const auto& card : cards) {
        if (card->DeliveryIDs.size() != 16) throw std::out_of_range("A card doesn't have 16 deliveries");
        for (const auto key : card->DeliveryIDs) AllBowlingFlights::BowlingFlights().At(key);
    }
}

template <class T> MetaData::List<T> MetaData::rows(const char* key) const {
    return GeneratedMetaTable<T>(key).GetData(Engine::Edition::IsPartner(), UseRemoteConfigData ? Globals::RemoteConfigManager.get() : nullptr,
                                              [this](const List<T>& rows) {
                                                  check(rows);
                                                  if constexpr (requires { checkBags(rows, *this); }) checkBags(rows, *this);
                                              });
}

template <class T> void MetaData::load(const char* key, List<T>& list, Table<T>& table) const {
    list = rows<T>(key);
    table = byId(list);
}

template <class T> void MetaData::loadRow(const char* key, List<T>& list, Engine::Ref<T>& row) const {
    list = rows<T>(key);
    row = list.at(0);
}

void MetaData::loadBoxes() {
    const auto join = [this](const List<Box>& boxes, const List<CampaignBox>& campaignBoxes) {
        AllBoxes = boxes;
        AllBoxes.insert(AllBoxes.end(), campaignBoxes.begin(), campaignBoxes.end());
        Boxes = byId(AllBoxes);
    };
    try {
        join(rows<Box>("boxes"), rows<CampaignBox>("campaignBoxes"));
    } catch (const std::invalid_argument& error) { // both tables are valid, but the same id is in both
        Tech::Log::Error(std::string("Failed to join the tables of boxes: ") + error.what());
        join(builtInRows<Box>("boxes"), builtInRows<CampaignBox>("campaignBoxes"));
    }
}

void MetaData::LoadConstants() {
    const Tech::CodeDiagnostic diagnostic("MetaData.LoadConstants");
    AllConstants = rows<Constant>("constants");
    // If a row of the remote table is missing or invalid, the built-in row is used.
    auto constants = builtInRows<Constant>("constants");
    constants.insert(constants.end(), AllConstants.begin(), AllConstants.end());
    ParsedConstantData = std::make_shared<ParsedConstant>(constants);
}

bool MetaData::Knows(const BundleData& offer) const {
    return (offer.CardID == 0 || CardCharacterData.Has(offer.CardID)) && (offer.KitBagIndex == 0 || hasBag(AllBoxes, offer.KitBagType));
}

Engine::Ref<Stadium> MetaData::StadiumAt(std::int64_t order) const {
    const auto place = std::ranges::find_if(AllStadiums, [order](const auto& stadium) { return std::cmp_equal(stadium->Order, order); });
    return place == AllStadiums.end() ? nullptr : *place;
}

/// False if there is no remote table, or if this version of the game rejects it.
static bool hasRemoteStadiums() try {
    const auto json = Globals::RemoteConfigManager->Find("stadiums");
    if (json) check(ReadRows<Stadium>(*json));
    return json.has_value();
} catch (const std::exception&) {
    return false;
}

/// Replaces the values that a remote table must not change.
static void keepBuiltInValues(const MetaData::List<Stadium>& stadiums) {
    const auto table = byId(stadiums);
    for (const auto& builtIn : builtInRows<Stadium>("stadiums")) {
        auto& stadium = *table.At(builtIn->ID);
        stadium.BestOf = builtIn->BestOf; // two players with different tables can meet, and with different numbers of overs, both could win
        stadium.StadiumActive = stadium.StadiumActive && builtIn->StadiumActive; // the remote table may activate stadiums for newer versions
        stadium.MaxTrophies = std::max(stadium.MaxTrophies, builtIn->MaxTrophies); // with a lower maximum, players would lose trophies
    }
}

/// Removes offers, events and milestones with cards or kit bags that only newer versions of the game have. Otherwise, the menu couldn't be opened,
/// and players wouldn't get what they have earned or paid for.
static void removeUnknownItems(MetaData& tables) {
    const auto keepKnown = [](auto& list, auto& table, auto isKnown) {
        std::erase_if(list, [&](const auto& row) { return !isKnown(*row); });
        table = byId(list);
    };
    const auto hasCard = [&](std::uint32_t id) { return id == 0 || tables.CardCharacterData.Has(id); };
    const auto hasKind = [&](BoxTypes kind) { return hasBag(tables.AllBoxes, kind); };
    const auto isOffer = [&](const BundleData& offer) { return tables.Knows(offer); };
    keepKnown(tables.AllSpecialOffers, tables.SpecialOfferData, isOffer);
    keepKnown(tables.AllRewardOrders, tables.RewardOfferData, isOffer);
    keepKnown(tables.AllLimitedAttemptData, tables.LimitedAttemptData, [&](const auto& event) {
        return hasCard(event.BowlerID) && hasCard(event.BatterID) && std::ranges::all_of(LimitedAttemptPrize::Bags(event), hasKind);
    });
    keepKnown(tables.AllCampaignLevels, tables.CampaignLevels, [&](const auto& level) {
        return std::ranges::any_of(tables.AllBoxes,
                                   [&](const auto& box) { return box->BoxType == level.RewardBoxType && box->BoxSkin == level.RewardBoxSkin; });
    });
}

void MetaData::LoadData() {
    HasRemoteStadiums = UseRemoteConfigData && hasRemoteStadiums();
    AllStadiums = rows<Stadium>("stadiums");
    keepBuiltInValues(AllStadiums);
    std::stable_sort(AllStadiums.begin(), AllStadiums.end(), [](const auto& a, const auto& b) { return a->Order < b->Order; });
    StadiumData = byId(AllStadiums);

    loadBoxes();

    load("boxCycles", AllBoxCycles, BoxCycles);
    load("softCurrency", AllSoftCurrency, SoftCurrencies);
    load("hardCurrency", AllHardCurrency, HardCurrencies);
    load("boxCurrency", AllBoxCurrency, BoxCurrencies);
    load("cardShop", AllCardShop, CardShop);
    load("tips", AllTipsData, TipsData);
    load("differentials", AllDifferentialsData, DifferentialsData);
    load("specialOffers", AllSpecialOffers, SpecialOfferData);
    load("rewardOffers", AllRewardOrders, RewardOfferData);
    load("localNotifications", AllLocalNotifications, LocalNotificationData);
    load("leagues", AllLeagueData, LeagueData);
    loadRow("gachaConstants", AllGachaConstants, GachaConstantData);
    loadRow("advertisingConstants", AllAdvertisingConstants, AdvertisingConstantData);
    loadRow("rateGamePrompts", AllRateGamePromptData, RateGamePromptData);
    load("cardCharacters", AllCardCharacterData, CardCharacterData);
    load("cardCharacterStatsData", AllCardCharacterStatsData, CardCharacterStatsData);
    load("cardCharacterUpgrades", AllCardCharacterUpgradesData, CardCharacterUpgradesData);
    load("cardCharacterCategoryMetaData", AllCardCharacterCategoryData, CardCharacterCategoryData);
    load("campaign", AllCampaign, Campaign);
    load("campaignLevels", AllCampaignLevels, CampaignLevels);
    load("limitedAttemptMetaData", AllLimitedAttemptData, LimitedAttemptData);
    for (const auto& event : AllLimitedAttemptData) event->Setup();
    load("freeRewardsMetaData", AllFreeRewardsData, FreeRewardsData);
    removeUnknownItems(*this);
}

}
