/*
 * Checks the game's meta tables: the built-in rows of both editions, and the remote JSON that may
 * replace them table by table. Tests of built-in data call `load`, tests with handwritten JSON
 * call `loadWith`, and tests of the remote content call `loadSchedule`, which reads an edition's
 * files from disk and hands them to `loadWith`. The result is read through the global
 * `MetaData::Instance`, so a test that compares two loads has to keep the old instance before it
 * loads again. The edition, the clock and the remote config manager are global too, and the
 * fixture's destructor resets them. Content is opened by relative paths, so the working directory
 * has to contain `content` and `tools`.
 */
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "logic/core/globals.h"
#include "logic/core/localization_manager.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/remote/remote_data_web_request.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/limited_attempt_prize.h"
#include "logic/meta/generated_meta_table.h"
#include "logic/meta/meta_data.h"
#include "logic/meta/remote_config_manager.h"
#include "tech/general/date_time_utility.h"
#include "tests/tech/flow/flow_fixture.h"
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <set>

using namespace Logic;

namespace {

// Stands in for the remote service with a map from table key to JSON text. A key that isn't in the
// map counts as a table without a remote value, so its built-in rows are used.
struct RemoteValues : IRemoteConfig {
    std::map<std::string, std::string> Values;
    void SetDefaults(const std::map<std::string, std::string>&) override {}
    // The future already has its result when it is returned, so a fetch can't fail or wait for a
    // network.
    Engine::Ref<Tech::Future<bool>> FetchRemoteValuesAsync() override {
        auto future = Tech::New<Tech::Future<bool>>();
        future->SetValue(true);
        return future;
    }
    // The returned view points into the string in `Values`, so the map mustn't change while a view
    // is in use. `loadWith` fills it before the manager sees it.
    std::optional<std::string_view> GetRemoteValue(const std::string& key) override {
        const auto place = Values.find(key);
        return place == Values.end() ? std::nullopt : std::optional<std::string_view>(place->second);
    }
};

/// Collects the errors that the console reports.
struct Errors : Engine::Listener {
    // The handler captures `this`, so the object has to stay where it was created. Create it
    // before the load whose errors it should collect, because earlier lines aren't seen.
    Errors() {
        On(Engine::Console::Written, [this](const Engine::LogLine& line) {
            if (line.Kind == Engine::LogKind::Error) Texts.push_back(line.Text);
        });
    }
    std::vector<std::string> Texts;
};

// The fixture for the tests of loaded tables. Its helpers are static because they work on global
// state and not on members.
struct TablesTest : FlowTest {
    // Runs after a failed assertion too, so a test that stops early doesn't leave its edition,
    // clock or remote tables to the next one.
    ~TablesTest() override {
        MetaData::Clear();
        Globals::RemoteConfigManager.reset();
        Engine::Edition::Set(false, false);
        Engine::Clock::UseSystem();
    }
    // Loads the built-in tables of one edition. The edition has to be set before the tables are
    // read, because it decides which rows they get.
    static void load(bool partner = false) {
        MetaData::Clear();
        Engine::Edition::Set(false, partner);
        MetaData::Initialise(true);
        MetaData::Instance->LoadConstants();
        MetaData::Instance->LoadData();
    }
    // Loads tables with remote values by table key. It doesn't set the edition, so a caller that
    // needs the partner's has to set it first, as `loadSchedule` does.
    static void loadWith(std::map<std::string, std::string> values) {
        MetaData::Clear();
        MetaData::Initialise(true);
        Globals::RemoteConfigManager = Tech::New<RemoteConfigManager>();
        const auto source = std::make_shared<RemoteValues>();
        source->Values = std::move(values);
        // The manager's start is a coroutine, so it needs the steps below to get to its end. The
        // tables may be read only after that, or they would be loaded without the remote values.
        Tech::New<Tech::Coroutine>(Globals::RemoteConfigManager->Initialise(source));
        step(0.1f, 4);
        // A failed `ASSERT_TRUE` leaves only this function, and the calling test goes on with an
        // instance into which no tables were loaded. Look at this failure first if others follow
        // it.
        ASSERT_TRUE(MetaData::Instance->UseRemoteConfigData);
        MetaData::Instance->LoadConstants();
        MetaData::Instance->LoadData();
    }
    /// Loads all remote tables of the edition. Fails if the game would use a built-in table instead of one of them, or remove rows with unknown cards
    /// or kit bags.
    static void loadSchedule(const std::string& edition) {
        std::map<std::string, std::string> values;
        for (const std::string key : {"advertisingConstants", "boxCurrency", "boxes", "campaign", "campaignBoxes", "campaignLevels", "constants",
                                      "freeRewardsMetaData", "leagues", "limitedAttemptMetaData", "rewardOffers", "specialOffers", "stadiums"})
            values.emplace(key, ""); // a missing file causes an error, because "" isn't valid JSON
        // The file name without its extension is the table's key. A file whose key isn't in the
        // list above is loaded as well, but nobody notices if it is missing.
        for (const auto& entry : std::filesystem::directory_iterator("content/remote/" + edition)) {
            std::ifstream file(entry.path());
            values[entry.path().stem()] = std::string(std::istreambuf_iterator(file), {});
        }
        Engine::Edition::Set(false, edition == "partner");
        // Has to exist before `loadWith`, as it hears only what is written during its lifetime.
        Errors errors;
        // Passes a copy, because `expectAllRows` parses the same texts again below.
        loadWith(values);
        EXPECT_EQ(errors.Texts, std::vector<std::string>()) << edition;
        // Compares the loaded rows with those in the JSON text, since `LoadData` takes out rows
        // with unknown references and leaves the rest of the table in use. The row type is deduced
        // from the list. `table` has to be one of the keys above, or `values.at` throws.
        const auto expectAllRows = [&]<class T>(const MetaData::List<T>& rows, const char* table) {
            EXPECT_EQ(rows.size(), ReadRows<T>(values.at(table)).size()) << edition << ": a card or kit bag in " << table << " is unknown";
        };
        const auto& tables = *MetaData::Instance;
        expectAllRows(tables.AllSpecialOffers, "specialOffers");
        expectAllRows(tables.AllRewardOrders, "rewardOffers");
        expectAllRows(tables.AllLimitedAttemptData, "limitedAttemptMetaData");
        expectAllRows(tables.AllCampaignLevels, "campaignLevels");
    }
};

/// `COUNT` and `LAST` are minimums, so you needn't change them when you add a card or a tip.
#define ROWS(LIST, COUNT, FIRST, LAST)                                                                                                               \
    EXPECT_GE(tables.LIST.size(), COUNT##u) << #LIST;                                                                                                \
    EXPECT_EQ(tables.LIST.front()->ID, FIRST##u) << #LIST;                                                                                           \
    EXPECT_GE(tables.LIST.back()->ID, LAST##u) << #LIST

// Checks the size and both ends of the built-in lists. The first identifier has to match exactly,
// so a row put in front of a list fails, while rows added at the end pass.
TEST_F(TablesTest, TheStandardEditionsTablesAreComplete) {
    load();
    // `ROWS` reads a variable with exactly this name. It also pastes a `u` onto its numbers, so
    // they have to be plain literals and not expressions.
    const auto& tables = *MetaData::Instance;
    ROWS(AllStadiums, 13, 1, 13);
    // This list joins the tables "boxes" and "campaignBoxes", so its identifiers have gaps and the
    // last one is far higher than the number of rows.
    ROWS(AllBoxes, 291, 1, 10649);
    ROWS(AllBoxCycles, 100, 1, 100);
    ROWS(AllSoftCurrency, 6, 1, 6);
    ROWS(AllHardCurrency, 6, 1, 6);
    ROWS(AllBoxCurrency, 30, 1, 30);
    ROWS(AllCardShop, 7, 1, 7);
    ROWS(AllTipsData, 28, 1, 28);
    // Has a row for each difference from 30 down to -30, which makes 61, and its identifiers start
    // at 0.
    ROWS(AllDifferentialsData, 61, 0, 60);
    ROWS(AllSpecialOffers, 100, 99528, 99727);
    ROWS(AllRewardOrders, 12, 1, 12);
    ROWS(AllLocalNotifications, 13, 0, 12);
    ROWS(AllLeagueData, 13, 1, 13);
    ROWS(AllCardCharacterData, 49, 1, 99);
    ROWS(AllCardCharacterStatsData, 49, 1, 99);
    // One row fewer than the cards, because card 99 has no upgrades.
    ROWS(AllCardCharacterUpgradesData, 48, 1, 48);
    ROWS(AllCardCharacterCategoryData, 8, 1, 8);
    ROWS(AllCampaign, 3, 1, 3);
    ROWS(AllCampaignLevels, 50, 1, 50);
    ROWS(AllLimitedAttemptData, 91, 1, 91);
    ROWS(AllFreeRewardsData, 13, 1, 13);
    ROWS(AllConstants, 26, 1, 26);
}

// Samples a few cells with known values, so that swapped or misnamed columns are found, which the
// row counts above can't show. `At` takes an identifier, whereas an index into a list is a
// position.
TEST_F(TablesTest, TheColumnsOfTheBuiltInTablesAreReadIntoTheRightFields) {
    load();
    const auto& tables = *MetaData::Instance;
    EXPECT_EQ(tables.StadiumData.At(10)->Prize, 6'000'000u);
    EXPECT_FALSE(tables.StadiumData.At(13)->StadiumActive);
    const auto& free = *tables.Boxes.At(1);
    EXPECT_EQ(std::tuple(free.MinSoftCurrency, free.MaxSoftCurrency, free.MinHardCurrency, free.Total), std::tuple(60u, 80u, 1u, 2u));
    const auto& grand = *tables.Boxes.At(21);
    EXPECT_EQ(std::tuple(grand.MinSoftCurrency, grand.MaxSoftCurrency, grand.Total, grand.TotalRare), std::tuple(40u, 50u, 16u, 3u));
    EXPECT_EQ(grand.UnlockMinutes, 480);
    EXPECT_EQ(tables.Boxes.At(1011)->LevelOrder, 11u);
    EXPECT_EQ(tables.Boxes.At(2064)->BoxType, BoxTypes::BigShot5);
    const auto& starter = tables.CardCharacterStatsData.At(31)->GetCardStatForLevel(7);
    EXPECT_EQ(std::tuple(starter.BattingPower, starter.BattingEffectiveness, starter.BowlingAccuracy, starter.BowlingVariation,
                         starter.BowlingEffectiveness),
              std::tuple(2, 2.0f, 6, 30, 16.0f));
    EXPECT_EQ(tables.CardCharacterUpgradesData.At(2)->GetCardUpgradeForLevel(10).CardUpgrade, 2500);
    EXPECT_EQ(tables.CardCharacterUpgradesData.At(2)->GetCardUpgradeForLevel(2).CardUpgradeCost, 340);
    // Expected timing and force values by difference. They include both ends of the table, zero
    // and a neighbour below zero, where a mistake in the order of rows would show.
    const std::map<int, std::pair<float, float>> differences{
        {30, {.575f, 1.25f}}, {5, {.443f, 1.09f}}, {0, {.375f, 1}}, {-1, {.357f, .98f}}, {-30, {.15f, .75f}}};
    for (const auto& [diff, values] : differences) {
        // The rows run from the highest difference to the lowest: 30 is at index 0, 0 at index 30
        // and -30 at index 60.
        const auto& row = *tables.AllDifferentialsData.at(static_cast<std::size_t>(30 - diff));
        EXPECT_EQ(std::pair(row.TimingValue, row.ForceValue), values) << diff;
    }
    // This is the last event of the built-in table, so the two values below have to be changed
    // when an event is added after it.
    const auto& event = *tables.AllLimitedAttemptData.back();
    EXPECT_EQ(event.HardEndDate, Engine::DateTime(2025, 10, 6));
    EXPECT_EQ(event.RewardTarget5, 90u);
    // Index 3 is the fourth row of the list. It isn't a lookup by identifier.
    const auto& offer = *tables.AllRewardOrders[3];
    EXPECT_EQ(std::tuple(offer.SoftCurrency, offer.HardCurrency, offer.KitBagType, offer.ProductID),
              std::tuple(50000, 400, BoxTypes::Bag4, std::string("com.orvane.wendrocktarvel.reward5")));
    EXPECT_EQ(tables.ParsedConstantData->DefaultServer, "room_service");
    EXPECT_TRUE(tables.ParsedConstantData->SendGhostData);
    EXPECT_EQ(tables.ParsedConstantData->PlayerDefaultWinRatePercentage, 50);
}

// Counts the bag types of the cycle: 74 + 25 + 1 = 100. The whole map is compared, so a row of a
// fourth type fails as well.
TEST_F(TablesTest, TheKitBagsOfAHundredWonMatchesHaveFixedTypes) {
    load();
    std::map<BoxTypes, int> cycle;
    for (const auto& row : MetaData::Instance->AllBoxCycles) ++cycle[row->BoxType];
    EXPECT_EQ(cycle, (std::map<BoxTypes, int>{{BoxTypes::Bag2, 74}, {BoxTypes::Bag3, 25}, {BoxTypes::Bag4, 1}}));
}

TEST_F(TablesTest, TheCardsOfTheFirstVersionKeepTheirRarities) {
    load();
    std::map<CardRarity, int> rarities;
    // Leaves out cards added later, so they don't change the counts. The expected numbers add up
    // to the 48 first cards and card 99: 11 + 13 + 17 + 8 = 49.
    for (const auto& card : MetaData::Instance->AllCardCharacterData)
        if (card->ID <= 48 || card->ID == 99) ++rarities[card->CardRarity];
    EXPECT_EQ(rarities,
              (std::map<CardRarity, int>{{CardRarity::Common, 11}, {CardRarity::Rare, 13}, {CardRarity::Epic, 17}, {CardRarity::Starter, 8}}));
}

TEST_F(TablesTest, ThePartnersEditionHasItsOwnRowsInSomeTables) {
    load();
    // Keeps the standard tables for the comparisons at the end, because `load(true)` replaces the
    // global instance.
    const auto standard = MetaData::Instance;
    load(true);
    const auto& tables = *MetaData::Instance;
    ROWS(AllCampaign, 4, 1, 4);
    // The built-in levels of this edition start at 41, as its ended campaigns have none.
    ROWS(AllCampaignLevels, 10, 41, 50);
    ROWS(AllLimitedAttemptData, 60, 32, 91);
    ROWS(AllSpecialOffers, 30, 98482, 98511);
    EXPECT_EQ(tables.AllRewardOrders[3]->HardCurrency, 600);
    EXPECT_EQ(tables.AllHardCurrency[0]->ProductID, "com.wendrock.tarvel.hard1");
    // `BoxName()` picks one language out of the partner's text, while `_BoxName` is the raw text,
    // which in the standard table is already a single name.
    EXPECT_EQ(tables.Boxes.At(10520)->BoxName(), standard->Boxes.At(10520)->_BoxName); // only the partner's table has names in two languages
    EXPECT_EQ(tables.AllTipsData[4]->_TipText, standard->AllTipsData[4]->_TipText) << "the standard edition's tips weren't used";
}

// Checks the address twice: in the constants of the two editions, and in the helper that uses it
// for requests.
TEST_F(TablesTest, ThePartnersEditionUsesItsOwnWebService) {
    load();
    const auto standard = MetaData::Instance->ParsedConstantData->WebRequestBaseURL_Prod;
    load(true);
    const auto partners = MetaData::Instance->ParsedConstantData->WebRequestBaseURL_Prod;
    EXPECT_NE(partners, standard);
    // `load` sets the first flag to false, so it is set here after loading. The helper is
    // initialised last, when both the edition and the partner's constants are in place.
    Engine::Edition::Set(true, true);
    LumbrookRemoteDataWebRequestHelper::Initialise();
    EXPECT_EQ(LumbrookRemoteDataWebRequestHelper::Address(), partners);
}

/// The number of rows in the built-in table. `LoadData` removes rows with unknown cards or kit bags, so the loaded table may have fewer.
template <class T> std::size_t rowsInFile(const char* table, bool partner = false) {
    // The edition is a parameter here and isn't taken from the global setting, so a caller has to
    // pass the one it has loaded.
    return GeneratedMetaTable<T>(table).GetDefaultData(partner).size();
}

/// The identifiers of all deliveries, by key.
std::map<int, std::string> deliveries() {
    std::map<int, std::string> all;
    // If the file can't be opened, the map stays empty, and the test below stops at its check of
    // the size.
    std::ifstream file("tools/deliveries.txt");
    // A line holds a number, a space and an identifier. `std::stoi` reads the number and stops at
    // the space. Lines that start with # are skipped, but a blank line would make `std::stoi`
    // throw. If a number is repeated, the later line wins.
    for (std::string line; std::getline(file, line);)
        if (!line.starts_with('#')) all[std::stoi(line)] = Engine::Split(line, ' ').at(1);
    return all;
}

/// The first eight deliveries of a card are for right-handed batters, the others are the same for left-handed batters.
TEST_F(TablesTest, ACardsDeliveriesMatchTheHandsOfItsBowlerAndOfTheBatter) {
    load();
    const auto balls = deliveries();
    ASSERT_GE(balls.size(), 336u);
    for (const auto& card : MetaData::Instance->AllCardCharacterData) {
        SCOPED_TRACE(card->ID);
        // Has to be an assertion that stops the test, because the loop below reads sixteen entries
        // without checking.
        ASSERT_EQ(card->DeliveryIDs.size(), 16u);
        for (std::size_t i = 0; i < 16; ++i) {
            // `at` throws for a delivery that isn't in the file, so an unknown number fails the
            // test too.
            const auto& ball = balls.at(card->DeliveryIDs[i]);
            // The identifier starts with the bowler's hand in its first four characters. The
            // batter's hand is at positions 30 to 33.
            EXPECT_TRUE(ball.starts_with(card->BowlingHand == BowlerHand::Right ? "RGHT" : "LEFT"));
            EXPECT_EQ(ball.substr(30, 4), i < 8 ? "RGHT" : "LEFT"); // the batter's hand
            // Pairs a delivery with its counterpart for the other batter's hand: index 3 with 11,
            // and 11 with 3. The 30 characters before the batter's hand have to be equal.
            EXPECT_EQ(ball.substr(0, 30), balls.at(card->DeliveryIDs[(i + 8) % 16]).substr(0, 30));
        }
    }
}

TEST_F(TablesTest, TheContentsOfKitBagsAreConsistent) {
    for (const bool partner : {false, true}) {
        load(partner);
        for (const auto& box : MetaData::Instance->AllBoxes) {
            // The rare and epic cards are part of the total and don't come on top of it. Bag 21
            // has 16 cards with 3 rare ones, so it could hold at most 13 epic ones.
            EXPECT_LE(box->TotalRare + box->TotalEpic, box->Total) << box->ID;
            EXPECT_LE(box->MinSoftCurrency, box->MaxSoftCurrency) << box->ID;
        }
    }
}

// Missing references are collected by name and compared with a list of accepted gaps at the end.
// The comparison is exact, so closing an accepted gap fails the test until the list is shortened.
TEST_F(TablesTest, AllReferencesBetweenTablesAreValid) {
    for (const bool partner : {false, true}) {
        load(partner);
        const auto& tables = *MetaData::Instance;
        std::set<std::string> gaps;
        // The names go into a set, so a gap that several rows share is listed once.
        const auto need = [&](bool there, const std::string& what) {
            if (!there) gaps.insert(what);
        };
        // Bags are looked up by type and stadium, so a pair may occur only once. The set is used
        // again below for the bags in the shop and in offers.
        std::set<std::pair<BoxTypes, std::uint32_t>> bags;
        for (const auto& box : tables.AllBoxes)
            EXPECT_TRUE(bags.emplace(box->BoxType, box->LevelOrder).second) << "two bags have the type and the stadium of " << box->ID;
        for (const auto& card : tables.AllCardCharacterData) {
            const std::string name = "card " + std::to_string(card->ID);
            need(tables.CardCharacterStatsData.Has(card->ID), name + " stats");
            need(tables.CardCharacterUpgradesData.Has(card->ID), name + " upgrades");
            need(tables.CardCharacterCategoryData.Has(static_cast<std::uint32_t>(card->CardCategory)), name + " category");
        }
        // A prize of 0 means that the place has no bag, so only other numbers have to exist in the
        // table.
        for (const auto& league : tables.AllLeagueData)
            for (const auto prize : {league->PrizeOne, league->PrizeTwo, league->PrizeThree, league->PrizeFour,
                                     league->PrizeElevenToFifteen, league->PrizeSixteenToTwenty})
                need(prize == 0 || tables.Boxes.Has(prize), "league prize " + std::to_string(prize));
        for (const auto& campaign : tables.AllCampaign)
            need(std::any_of(tables.AllCampaignLevels.begin(), tables.AllCampaignLevels.end(),
                             [&](const auto& l) { return l->CampaignId == campaign->ID; }),
                 "levels of campaign " + std::to_string(campaign->ID));
        // A level with an unknown bag has already been removed by `LoadData`, so the loaded list
        // can't reveal it. Only the row count of the source can.
        EXPECT_EQ(tables.AllCampaignLevels.size(), rowsInFile<CampaignLevelsData>("campaignLevels", partner)) << "a level's bag is unknown";
        for (const auto& level : tables.AllCampaignLevels)
            need(tables.Campaign.Has(level->CampaignId), "campaign " + std::to_string(level->CampaignId));
        EXPECT_EQ(tables.AllLimitedAttemptData.size(), rowsInFile<LimitedAttemptData>("limitedAttemptMetaData", partner))
            << "an event's card or bag is unknown";
        for (const auto& event : tables.AllLimitedAttemptData) {
            need(tables.StadiumData.Has(event->StadiumID), "stadium of event " + std::to_string(event->ID));
            // There is one entry for each ball of the round. An entry counts from 1 and picks one
            // of the eight deliveries that a card has for one batter's hand.
            EXPECT_EQ(event->BowlerDeliveryIndicies.size(), event->BallsPerRound);
            for (const auto index : event->BowlerDeliveryIndicies) EXPECT_TRUE(index >= 1 && index <= 8);
        }
        for (const auto& row : tables.AllBoxCurrency) need(bags.contains({row->Type, row->StadiumLevelOrder}), "bag in the shop");
        for (const auto& offer : tables.AllRewardOrders) need(bags.contains({offer->KitBagType, offer->StadiumUnlocked}), "bag of an offer");
        // Card 99, the batter of events, has no upgrades. In the partner's edition, ended campaigns have no levels. The standard edition has levels
        // of campaign 4, but not the campaign itself.
        const std::set<std::string> accepted =
            partner ? std::set<std::string>{"card 99 upgrades", "levels of campaign 1", "levels of campaign 2", "levels of campaign 3"}
                    : std::set<std::string>{"card 99 upgrades", "campaign 4"};
        // Both directions matter: a new gap and a gap that no longer exists make the sets differ.
        EXPECT_EQ(gaps, accepted);
    }
}

// Loads good and bad remote tables in one go, which also shows that a rejected table doesn't keep
// the others from being used.
TEST_F(TablesTest, AValidRemoteTableReplacesTheBuiltInTableAndAnInvalidRemoteTableIsLoggedOnce) {
    Errors errors;
    // Starts from the complete built-in text and changes one number, so that the unknown delivery
    // is the only reason to reject the table.
    std::string cards(Generated::Meta::BuiltInTable("cardCharacters", false));
    const std::string field = "\"DeliveryIDs\": [";
    // Finds the first number after the opening bracket, up to the next comma, so `"DeliveryIDs":
    // [5,6` would become `"DeliveryIDs": [32,6`. The search text has to match the spacing of the
    // built-in JSON exactly.
    const auto first = cards.find(field) + field.size();
    cards.replace(first, cards.find(',', first) - first, "32"); // there is no delivery 32
    loadWith({{"tips", R"([{"ID":7,"_TipText":"New","MinLevel":1,"MaxLevel":2}])"},
              {"leagues", "not json"},
              {"hardCurrency", R"([{"ID":1},{"ID":1}])"},
              {"advertisingConstants", "[]"},
              {"cardShop", R"([{"ID":1,"Cards":"many"}])"},
              {"softCurrency", "[]"},
              {"cardCharacters", cards},
              {"campaignBoxes", R"([{"ID":1}])"}, // the table "boxes" also has a row 1
              {"constants", R"([{"ID":1,"Name":"web_request_timeout","Data":"word"},{"ID":1,"Name":"default_server","Data":"local"}])"}});
    const auto& tables = *MetaData::Instance;
    EXPECT_EQ(tables.AllTipsData.size(), 1u);
    EXPECT_EQ(tables.AllLeagueData.size(), 13u);
    EXPECT_EQ(tables.AllHardCurrency.size(), 6u) << "a remote table with a repeated id was accepted";
    // An empty table of advertising constants leaves the built-in value in force, unlike the empty
    // table "softCurrency", which is accepted further down.
    EXPECT_EQ(tables.AdvertisingConstantData->InterstitialAdTimer, 300u);
    EXPECT_EQ(tables.AllCardShop.size(), 7u);
    EXPECT_NE(tables.AllCardCharacterData.front()->DeliveryIDs.front(), 32) << "a remote card table with the unknown delivery 32 was accepted";
    EXPECT_TRUE(tables.AllSoftCurrency.empty()) << "an empty remote table didn't replace the built-in table";
    // One identifier that is already taken by "boxes" rejects the whole remote table
    // "campaignBoxes", so the sum is that of the two built-in tables.
    EXPECT_EQ(tables.AllBoxes.size(), rowsInFile<Box>("boxes") + rowsInFile<CampaignBox>("campaignBoxes"))
        << "a remote table of the campaigns' bags with the id of another bag was accepted";
    // Both remote rows have the identifier 1, which would reject a table such as "hardCurrency".
    // Constants are told apart by their names, so the second row still counts.
    EXPECT_EQ(tables.ParsedConstantData->DefaultServer, "local");
    EXPECT_EQ(tables.ParsedConstantData->WebRequestTimeout, 10) << "the invalid timeout wasn't replaced by the built-in one";
    EXPECT_EQ(std::ranges::count_if(errors.Texts, [](const auto& e) { return e.starts_with("Failed to"); }), 6); // the number of invalid tables
}

// Tries remote tables that are valid JSON but lack something the game needs, one per round. After
// each load the same checks run on several tables, so a side effect on another table is found as
// well.
TEST_F(TablesTest, ARemoteTableWithoutRequiredRowsIsIgnored) {
    load();
    // Kept as the reference for the comparisons in the loop, where `loadWith` replaces the global
    // instance every time.
    const auto builtIn = MetaData::Instance;
    // The rows in these strings start with a comma, which makes them easy to append. The first
    // comma is cut off when the array is built below.
    std::string untilTwelve, withoutTrophies, withoutLevels, otherFirstType;
    // Used for three tables that need a row for more than one card.
    const std::string oneCard = R"(,{"ID":1,"DeliveryIDs":[1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1]})";
    for (const auto& stadium : builtIn->AllStadiums) {
        // `row` has no closing brace yet, so that each variant can add its own fields or end the
        // object.
        const auto id = std::to_string(stadium->ID), row = "{\"ID\":" + id + ",\"Order\":" + id;
        withoutTrophies += "," + row + "}";
        // Leaves out only stadium 13, so the table has twelve good rows and one missing.
        if (stadium->ID < 13) untilTwelve += "," + row + ",\"MaxTrophies\":9}";
    }
    // Reads the table "boxes" itself, because `AllBoxes` also holds the campaigns' bags. The
    // string is empty only in the first round, so only the first bag gets another type and the
    // rest stay as they are.
    for (const auto& box : GeneratedMetaTable<Box>("boxes").GetDefaultData(false))
        otherFirstType +=
            fmt::format(R"(,{{"ID":{},"BoxType":{}}})", box->ID, static_cast<int>(otherFirstType.empty() ? BoxTypes::Bag5 : box->BoxType));
    // These rows cover all built-in upgrade identifiers but have no levels, so only the missing
    // levels can be the reason to reject them.
    for (const auto& card : builtIn->AllCardCharacterUpgradesData) withoutLevels += ",{\"ID\":" + std::to_string(card->ID) + "}";
    for (const auto& [key, rows] :
         std::vector<std::pair<std::string, std::string>>{{"stadiums", ""},
                                                          {"stadiums", untilTwelve},
                                                          {"stadiums", withoutTrophies},
                                                          {"boxes", ""},
                                                          {"boxes", R"(,{"ID":1})"},
                                                          {"boxes", otherFirstType},
                                                          {"freeRewardsMetaData", ""},
                                                          {"cardCharacterUpgrades", withoutLevels},
                                                          {"boxCycles", ""},
                                                          {"boxCycles", R"(,{"ID":1,"BoxType":77})"},
                                                          {"cardCharacters", oneCard},
                                                          {"cardCharacterUpgrades", oneCard},
                                                          {"cardCharacterStatsData", oneCard},
                                                          {"constants", ""},
                                                          {"constants", R"(,{"Name":"web_request_timeout","Data":"soon"})"}}) {
        // Several cases share a key, so the rows are part of the message too.
        SCOPED_TRACE(key + rows);
        // Turns `,{"ID":1}` into `[{"ID":1}]` and no rows into `[]`. The check for empty rows is
        // needed because `substr(1)` throws on an empty string.
        loadWith({{key, "[" + (rows.empty() ? rows : rows.substr(1)) + "]"}});
        const auto& tables = *MetaData::Instance;
        EXPECT_EQ(tables.AllStadiums.size(), 13u);
        EXPECT_EQ(tables.StadiumData.At(13)->MaxTrophies, builtIn->StadiumData.At(13)->MaxTrophies);
        EXPECT_EQ(tables.AllBoxes.size(), builtIn->AllBoxes.size());
        EXPECT_EQ(tables.AllBoxes.front()->BoxType, builtIn->AllBoxes.front()->BoxType);
        EXPECT_EQ(tables.AllBoxCycles.size(), 100u);
        EXPECT_EQ(tables.AllCardCharacterData.size(), builtIn->AllCardCharacterData.size());
        EXPECT_EQ(tables.AllCardCharacterUpgradesData.size(), builtIn->AllCardCharacterUpgradesData.size());
        // The number of rows alone wouldn't reveal the table without levels, since it has as many
        // rows as the built-in one.
        EXPECT_EQ(tables.AllCardCharacterUpgradesData.front()->Entries.size(), 10u);
        EXPECT_EQ(tables.AllCardCharacterStatsData.size(), builtIn->AllCardCharacterStatsData.size());
        EXPECT_EQ(tables.AllFreeRewardsData.size(), builtIn->AllFreeRewardsData.size());
        EXPECT_EQ(tables.ParsedConstantData->SoftCurrencyStartingValue, 350);
        EXPECT_EQ(tables.ParsedConstantData->WebRequestTimeout, builtIn->ParsedConstantData->WebRequestTimeout);
    }
}

// Unlike the word "soon" in the test above, "0" is a valid number. The check is therefore made on
// the request that uses the timeout, and not on the parsed constants.
TEST_F(TablesTest, ATimeoutOfZeroInARemoteTableIsReplacedByTheDefault) {
    loadWith({{"constants", R"([{"Name":"web_request_timeout","Data":"0"}])"}});
    EXPECT_EQ(Tech::New<RemoteDataWebRequest>(true)->TimeOutInSeconds, 10);
}

/// Opponents may have different tables. If their numbers of overs differed, both could win. Activating a stadium that can't be played yet would make
/// the stadium selection unusable.
TEST_F(TablesTest, ARemoteTableCantChangeTheOversOfAMatchActivateAnUnavailableStadiumOrLowerItsTrophies) {
    load();
    std::string rows;
    // The trophies are a 9 followed by the two-digit identifier: 901 for stadium 1 and 913 for
    // stadium 13. This keeps them rising from row to row.
    for (const auto& stadium : MetaData::Instance->AllStadiums)
        rows += fmt::format(R"(,{{"ID":{0},"Order":{0},"MaxTrophies":9{0:02},"BestOf":1,"Prize":7}})", stadium->ID);
    // Read before `loadWith` replaces the instance.
    const auto last = MetaData::Instance->StadiumAt(13)->MaxTrophies;
    loadWith({{"stadiums", "[" + rows.substr(1) + "]"}});
    const auto& first = *MetaData::Instance->AllStadiums.front();
    EXPECT_EQ(first.BestOf, 3u);
    EXPECT_EQ(first.Prize, 7u);
    EXPECT_TRUE(first.StadiumActive);
    // Stadium 1 takes its remote value of 901, whereas stadium 13 below keeps its built-in maximum
    // instead of the 913 from the remote row.
    EXPECT_EQ(first.MaxTrophies, 901u);
    EXPECT_TRUE(MetaData::Instance->HasRemoteStadiums);
    EXPECT_FALSE(MetaData::Instance->StadiumAt(13)->StadiumActive);
    EXPECT_EQ(MetaData::Instance->StadiumAt(13)->MaxTrophies, last) << "a remote table lowered a stadium's maximum of trophies";
}

// Adds a row with an unknown identifier to otherwise complete tables. Such a row rejects its
// table, so the built-in row counts are expected.
TEST_F(TablesTest, ARemoteTableWithARowThatHasNoGraphicsIsIgnored) {
    // Puts the row before the last closing bracket, so `[{"ID":1}]` becomes
    // `[{"ID":1},{"ID":14}]`. It searches from the end because rows may contain arrays of their
    // own.
    const auto withRow = [](const char* table, const std::string& row) {
        std::string text(Generated::Meta::BuiltInTable(table, false));
        return text.insert(text.rfind(']'), "," + row);
    };
    load();
    const auto builtIn = MetaData::Instance;
    loadWith({{"stadiums", withRow("stadiums", R"({"ID":14,"Order":14,"MaxTrophies":9})")},
              {"boxes", withRow("boxes", R"({"ID":2065})")},
              {"campaignBoxes", R"([{"ID":10520}])"},
              {"cardCharacters", withRow("cardCharacters", R"({"ID":500,"DeliveryIDs":[1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1]})")}});
    const auto& tables = *MetaData::Instance;
    EXPECT_EQ(tables.AllStadiums.size(), builtIn->AllStadiums.size());
    EXPECT_FALSE(tables.HasRemoteStadiums);
    // The remote table "campaignBoxes" has only one row, with a known identifier. It replaces the
    // built-in one, which leaves the bags of "boxes" and this one.
    EXPECT_EQ(tables.AllBoxes.size(), rowsInFile<Box>("boxes") + 1) << "a known row of the campaigns' bags was ignored, or an unknown bag accepted";
    EXPECT_EQ(tables.AllCardCharacterData.size(), builtIn->AllCardCharacterData.size());
}

// Here only the bad row goes and the rest of the remote table stays in use. Card 32 exists and
// card 500 doesn't.
TEST_F(TablesTest, EventsAndOffersWithAnUnknownCardAreRemoved) {
    const std::string events = R"([{"ID":1,"BowlerID":32},{"ID":2,"BowlerID":500}])", offers = R"([{"ID":1},{"ID":2,"CardIndex":1,"CardID":500}])";
    loadWith({{"limitedAttemptMetaData", events}, {"specialOffers", offers}, {"rewardOffers", offers}});
    const auto& tables = *MetaData::Instance;
    // The row has to be gone from both the list and the lookup table. The lookup uses the loaded
    // identifier instead of 1, because that of a special offer is 100 higher than in its table.
    const auto isOneLeft = [](const auto& list, const auto& table) { return list.size() == 1 && table.size() == 1 && table.Has(list.front()->ID); };
    EXPECT_TRUE(isOneLeft(tables.AllLimitedAttemptData, tables.LimitedAttemptData));
    EXPECT_TRUE(isOneLeft(tables.AllSpecialOffers, tables.SpecialOfferData));
    EXPECT_TRUE(isOneLeft(tables.AllRewardOrders, tables.RewardOfferData));
    EXPECT_EQ(tables.AllLimitedAttemptData.front()->BowlerID, 32u);
}

/// Players would never get an unknown bag that they have earned or bought, and the menu couldn't be opened.
TEST_F(TablesTest, RewardsAndOffersWithAnUnknownBagAreRemoved) {
    const std::string offers = R"([{"ID":1},{"ID":2,"KitBagIndex":1,"KitBagType":77}])";
    // The unknown bag is only in the fifth reward, so checking the first rewards wouldn't be
    // enough.
    loadWith({{"limitedAttemptMetaData", R"([{"ID":1,"BowlerID":32},{"ID":2,"BowlerID":32,"RewardBox5":77}])"},
              {"campaignLevels", R"([{"ID":1,"RewardBoxType":0},{"ID":2,"RewardBoxType":77},{"ID":3,"RewardBoxSkin":"Unknown"}])"},
              {"leagues", R"([{"ID":1,"PrizeOne":77}])"},
              {"specialOffers", offers},
              {"rewardOffers", offers}});
    const auto& tables = *MetaData::Instance;
    EXPECT_EQ(tables.AllLimitedAttemptData.size(), 1u);
    EXPECT_EQ(tables.AllCampaignLevels.size(), 1u);
    // A league can't simply be left out, so an unknown prize rejects the whole remote table, and
    // the 13 built-in leagues are used.
    EXPECT_EQ(tables.AllLeagueData.size(), 13u);
    EXPECT_EQ(tables.AllSpecialOffers.size(), 1u);
    EXPECT_EQ(tables.AllRewardOrders.size(), 1u);
}

TEST_F(TablesTest, ForTwoYearsThereIsAlwaysACampaignAnEventAndAnOffer) {
    using Span = std::pair<Engine::DateTime, Engine::DateTime>;
    // Takes the spans by value, because it sorts them by their start. It then moves `end` forward
    // as long as the next span starts no later than `end`. With days 0 to 10, 8 to 20 and 25 to
    // 800, `end` stops at 20, because 25 leaves a gap. Two years are 731 days, which leaves room
    // for a leap day.
    const auto lastsWithoutAGap = [](Engine::DateTime first, std::vector<Span> spans) {
        std::ranges::sort(spans);
        auto end = first;
        for (const auto& span : spans)
            if (span.first <= end) end = std::max(end, span.second);
        return end >= first + Engine::TimeSpan::FromDays(731);
    };
    for (const std::string edition : {"standard", "partner"}) {
        loadSchedule(edition);
        const auto& tables = *MetaData::Instance;
        const auto date = Tech::DateTimeUtility::FromDateTimeFormatMetaDataFormat;
        std::vector<Span> campaigns, events, offers;
        // The start of the first campaign is the common starting point, so events and offers have
        // to be there from that moment too.
        const auto first = date(tables.AllCampaign.front()->StartDate);
        for (const auto& row : tables.AllCampaign) {
            campaigns.emplace_back(date(row->StartDate), date(row->EndDate));
            EXPECT_EQ(std::ranges::count(tables.AllCampaignLevels, row->ID, [](const auto& level) { return level->CampaignId; }), 10);
        }
        // An event still runs on the day of its soft end, so its span ends a day later.
        for (const auto& row : tables.AllLimitedAttemptData) events.emplace_back(row->PreviewDate, row->SoftEndDate + Engine::TimeSpan::FromDays(1));
        for (const auto& row : tables.AllSpecialOffers) offers.emplace_back(date(row->StartDateTimeString), date(row->EndDateTimeString));
        EXPECT_TRUE(lastsWithoutAGap(first, campaigns)) << edition;
        EXPECT_TRUE(lastsWithoutAGap(first, events)) << edition;
        EXPECT_TRUE(lastsWithoutAGap(first, offers)) << edition;
    }
}

/// A bag is at least as good as another one if its type, its stadium and its maximum number of coins are at least as high. Different leagues are
/// compared only by their first three places.
TEST_F(TablesTest, LeaguePrizesDontGetWorseInHigherPlacesOrHigherLeagues) {
    for (const std::string edition : {"standard", "partner"}) {
        loadSchedule(edition);
        const auto& tables = *MetaData::Instance;
        LeagueDataModel week;
        // No bag is the lowest value: anything is worth at least as much as none, but none isn't
        // worth a bag. The three properties are compared separately, so a higher type doesn't make
        // up for fewer coins.
        const auto isWorth = [](const Engine::Ref<Box>& bag, const Engine::Ref<Box>& less) {
            return !less ||
                   (bag && bag->BoxType >= less->BoxType && bag->LevelOrder >= less->LevelOrder && bag->MaxSoftCurrency >= less->MaxSoftCurrency);
        };
        // Has 21 entries so that a place can be used as the index, and entry 0 is unused. For the
        // first league they are all null, so its comparison with a lower league passes.
        std::vector<Engine::Ref<Box>> below(21);
        for (const auto& league : tables.AllLeagueData) {
            week.LeagueID = league->ID;
            std::vector<Engine::Ref<Box>> bags(21);
            // Goes from the last place up, so the bag of the next lower place is already known.
            // Place 20 has no lower one, and checking that first avoids reading past the end.
            for (int place = 20; place >= 1; --place) {
                const auto at = static_cast<std::size_t>(place);
                bags[at] = week.GetRewardBox(place);
                EXPECT_TRUE(place == 20 || isWorth(bags[at], bags[at + 1])) << league->ID << ", " << place;
                EXPECT_TRUE(place > 3 || isWorth(bags[at], below[at])) << league->ID << ", " << place;
            }
            below = bags;
        }
    }
}

/// The number of cards in a kit bag, for a player whose highest stadium is `stadium`.
double cardsIn(BoxTypes bag, std::uint32_t stadium) { return GachaUtility::GetBox(bag, static_cast<int>(stadium))->Total; }

TEST_F(TablesTest, CardsDontGetMuchMoreExpensiveInBiggerKitBags) {
    loadSchedule("standard");
    const auto& tables = *MetaData::Instance;
    // Ends at the first stadium that isn't active. A remote table can't activate stadium 13, so
    // the loop stops there at the latest.
    for (std::uint32_t stadium = 1; tables.StadiumAt(stadium)->StadiumActive; ++stadium) {
        std::map<BoxTypes, double> gems; // price of a card in each type of bag
        for (const auto& bag : tables.AllBoxCurrency)
            if (bag->StadiumLevelOrder == stadium && bag->Currency == ConsumableType::HardCurrency)
                gems[bag->Type] = bag->Cost / cardsIn(bag->Type, stadium);
        // If a card costs 10 gems in `Bag3`, 10.5 in `Bag4` passes, as 0.95 * 10.5 is 9.975, but
        // 10.6 gives 10.07 and fails. `at` throws if one of the three types isn't sold for gems at
        // this stadium.
        EXPECT_LT(0.95 * gems.at(BoxTypes::Bag4), gems.at(BoxTypes::Bag3)) << stadium; // a card may be up to 5 % more expensive
        EXPECT_LT(gems.at(BoxTypes::Bag5), gems.at(BoxTypes::Bag4)) << stadium;
    }
}

TEST_F(TablesTest, CardsForCoinsDontGetCheaperAtHigherStadiums) {
    loadSchedule("standard");
    const auto& tables = *MetaData::Instance;
    double previous = 0; // price of a card at the previous stadium
    // `previous` is carried across stadiums. If a stadium sold several bags for coins, they would
    // be compared with each other as well, in the order of the table.
    for (std::uint32_t stadium = 1; tables.StadiumAt(stadium)->StadiumActive; ++stadium)
        for (const auto& bag : tables.AllBoxCurrency) {
            if (bag->StadiumLevelOrder != stadium || bag->Currency != ConsumableType::SoftCurrency) continue;
            const double price = bag->Cost / cardsIn(bag->Type, stadium);
            EXPECT_GE(price, previous) << stadium;
            previous = price;
        }
    // Without this check the test would pass if no row matched the filter above.
    EXPECT_GT(previous, 0) << "no kit bag is sold for coins";
}

// Goes through all stadiums, including inactive ones, because the number of cards depends on the
// stadium's order.
TEST_F(TablesTest, ACupsFirstKitBagHasAtLeastAsManyCardsAsTheBagOfAWonMatch) {
    for (const std::string edition : {"standard", "partner"}) {
        loadSchedule(edition);
        for (const auto& stadium : MetaData::Instance->AllStadiums)
            EXPECT_GE(cardsIn(BoxTypes::RunChaser1, stadium->Order), cardsIn(BoxTypes::Bag2, stadium->Order)) << edition << " " << stadium->Order;
    }
}

/// App stores forbid false time limits.
TEST_F(TablesTest, ADealDoesntReturnAsSoonAsItsCountdownHasEnded) {
    for (const std::string edition : {"standard", "partner"}) {
        loadSchedule(edition);
        const auto date = Tech::DateTimeUtility::FromDateTimeFormatMetaDataFormat;
        // Holds the end of the latest deal seen for each product, so the deals of a product have
        // to be in the order of their dates.
        std::map<std::string, Engine::DateTime> ends; // by product
        for (const auto& deal : MetaData::Instance->AllSpecialOffers) {
            const auto start = date(deal->StartDateTimeString);
            // Stores the new end and returns the old one in a single step. For the first deal of a
            // product the old one is a default `DateTime`.
            const auto lastEnd = std::exchange(ends[deal->ProductID], date(deal->EndDateTimeString));
            // The comparison is strict: a deal that starts exactly when the one before it ended
            // counts as a return and fails.
            EXPECT_TRUE(start > lastEnd || start <= Engine::DateTime(2027, 1, 3)) << deal->BundleInstanceID(); // earlier deals had no pauses
        }
    }
}

TEST_F(TablesTest, EveryEventOfTheScheduleCanBeEntered) {
    for (const std::string edition : {"standard", "partner"}) {
        loadSchedule(edition);
        const auto& tables = *MetaData::Instance;
        for (const auto& event : tables.AllLimitedAttemptData) {
            SCOPED_TRACE(edition + " " + std::to_string(event->ID));
            // Noon of the soft end date, the last day on which the event has to be open. The clock
            // has to be set before the data model looks for the running event.
            Engine::Clock::Set(event->SoftEndDate + Engine::TimeSpan::FromHours(12));
            const auto running = LimitedAttemptDataModel().GetCurrentActiveLimitedAttemptData();
            // Also fails if two events overlap on this day and the other one is chosen.
            EXPECT_TRUE(running && running->ID == event->ID);
            EXPECT_TRUE(tables.StadiumData.Has(event->StadiumID));
            EXPECT_EQ(event->BowlerDeliveryIndicies.size(), event->BallsPerRound);
            EXPECT_GT(event->DefaultAttempts, 0u);
            const auto text = [&](const char* language) { return LocalizationManager::ExtractTranslation(event->_Description, language); };
            EXPECT_NE(text("en"), text("hi"));
            EXPECT_TRUE(event->ExtraAttempts1 > 0 && event->ExtraAttempts2 > 0 && event->ExtraAttemptsProductID1 != event->ExtraAttemptsProductID2);
            // With `less_equal` as the order, equal neighbours count as unsorted, so the targets
            // have to rise strictly: 10, 20, 30 passes and 10, 20, 20 fails.
            EXPECT_TRUE(std::ranges::is_sorted(LimitedAttemptPrize::Targets(*event), std::ranges::less_equal()));
            for (const auto bag : LimitedAttemptPrize::Bags(*event))
                for (const auto& stadium : tables.AllStadiums) EXPECT_TRUE(GachaUtility::GetBox(bag, static_cast<int>(stadium->Order)));
        }
    }
}

TEST_F(TablesTest, EveryCampaignOfTheScheduleCanBeEntered) {
    // The added line break lets a search for a line's start also match the first line. A file that
    // can't be opened yields only the line break, so the searches in it fail.
    const auto read = [](const std::string& path) {
        std::ifstream file("content/" + path);
        return "\n" + std::string(std::istreambuf_iterator(file), {});
    };
    const auto pictures = read("data/Miscellaneous/CampaignSpriteObject.txt"), marks = read("templates/Parts/CampaignMark.txt");
    const std::string texts[]{read("texts/en.txt"), read("texts/hi.txt")};
    for (const std::string edition : {"standard", "partner"}) {
        // The built-in campaigns are checked as well, because the game falls back on them when a
        // remote table is rejected.
        for (const bool isRemote : {false, true}) {
            if (isRemote) loadSchedule(edition);
            else load(edition == "partner");
            const auto& tables = *MetaData::Instance;
            for (const auto& cup : tables.AllCampaign) {
                // The line break in front and the equals sign behind make the whole key match, so
                // a longer key that contains the name isn't enough.
                for (const auto& text : texts) EXPECT_NE(text.find("\n" + cup->Name + " = "), text.npos) << cup->Name;
                EXPECT_NE(marks.find("elementName = " + cup->Name + "\n"), marks.npos) << cup->Name;
                // Both start again for each campaign, so the order of levels is checked only
                // within it.
                std::uint32_t last = 0, index = 0;
                for (const auto& level : tables.AllCampaignLevels) {
                    if (level->CampaignId != cup->ID) continue;
                    // The levels of a campaign have to be numbered 1, 2, 3 and so on in the order
                    // of the table, without gaps.
                    EXPECT_EQ(level->CampaignIndex, ++index) << cup->ID;
                    // Each target has to be higher than the one before, and the first one higher
                    // than 0. `std::exchange` returns the previous target and stores the new one.
                    EXPECT_GT(level->Target, std::exchange(last, level->Target)) << cup->ID;
                    EXPECT_NE(level->Character, "blank");
                    EXPECT_NE(pictures.find("CharacterString = " + level->Character + "\n"), pictures.npos) << level->Character;
                    for (const char* end : {".png", "_flag.png"})
                        EXPECT_TRUE(std::filesystem::exists("content/pictures/Teams/" + level->Character + end));
                    for (const auto& stadium : tables.AllStadiums) {
                        // The bag depends on the player's stadium, so a level's reward has to
                        // exist at each of them, in the level's own skin.
                        const auto bag = GachaUtility::GetBox(level->RewardBoxType, static_cast<int>(stadium->Order), level->RewardBoxSkin);
                        // Stops the test, because the bag is dereferenced right after it.
                        ASSERT_TRUE(bag) << level->ID << " at " << stadium->Order;
                        const auto name = [&](const char* language) { return LocalizationManager::ExtractTranslation(bag->_BoxName, language); };
                        // Names in two languages are required only of remote bags, because the
                        // standard edition's built-in table has a single name.
                        EXPECT_TRUE(!isRemote || name("en") != name("hi")) << bag->ID << " has no Hindi name";
                    }
                }
                EXPECT_LE(index, 20u) << "a campaign has more levels than its map can show";
            }
        }
    }
}

TEST_F(TablesTest, OneLanguageIsExtractedFromATextWithBothLanguages) {
    const auto extract = [](const char* text, const char* language) { return LocalizationManager::ExtractTranslation(text, language); };
    EXPECT_EQ(extract("en-US;REWARD OFFER;hi-IN;इनाम;", "en"), "REWARD OFFER");
    // The language code is matched without regard to case, and spaces around codes and texts are
    // dropped.
    EXPECT_EQ(extract("en-US;REWARD OFFER; HI-in ; इनाम ;", "hi"), "इनाम");
    // A missing Hindi text falls back to the English one, but not the other way round: the next
    // line gets the whole text back unchanged.
    EXPECT_EQ(extract("en-US;Only;", "hi"), "Only");
    EXPECT_EQ(extract("hi-IN;इनाम;", "en"), "hi-IN;इनाम;");
    EXPECT_EQ(extract("plain", "hi"), "plain");
    load();
    for (const auto& stadium : MetaData::Instance->AllStadiums)
        EXPECT_NE(extract(stadium->_Name.c_str(), "en"), extract(stadium->_Name.c_str(), "hi"));
}

TEST_F(TablesTest, AnOffersExtraValueAndItsSalePeriodAreCalculated) {
    load();
    // The clock stands on the offer's last day, so the sale check below shows that the end date is
    // included.
    Engine::Clock::Set(Engine::DateTime(2024, 7, 20));
    SpecialOfferData offer(1);
    offer.HardCurrency = 600;
    offer.BaseGemsValue = 500;
    offer.BundleName = "Deal";
    offer.StartDateTimeString = "19/07/2024";
    offer.EndDateTimeString = "20/07/2024";
    EXPECT_EQ(offer.ID, 101u); // 100 higher than in the table, so that it differs from the ids of reward offers
    // The extra value is relative to the base value: (600 - 500) / 500 = 20 %.
    EXPECT_EQ(offer.CalculatePercentageForBundleValue(), 20);
    EXPECT_EQ(offer.BundleInstanceID(), "Deal_20/07/2024");
    EXPECT_TRUE(offer.IsForSale());
    // Day and month may have one digit. This end is before the current date, so the sale is over.
    offer.EndDateTimeString = "9/7/2024";
    EXPECT_FALSE(offer.IsForSale());
    // A base value of 0 has to give 0 and not a division by zero.
    offer.BaseGemsValue = 0;
    EXPECT_EQ(offer.CalculatePercentageForBundleValue(), 0);
}

}

// Needs no loaded tables, as `ReadRows` works on the text alone, so it does without the fixture.
TEST(Rows, TheErrorMessageForAnInvalidValueContainsItsRowAndField) {
    try {
        // The first row is valid, so the expected "Row 2" shows that rows are counted from 1 and
        // that the message names the row that failed.
        Logic::ReadRows<Logic::Stadium>(R"([{"ID": 1, "EntryFee": 50}, {"ID": 2, "EntryFee": "fifty"}])");
        FAIL();
    } catch (const Engine::JsonError& error) {
        // Position 0 means that the message begins with the row and the field. The rest of the
        // text is left open.
        EXPECT_EQ(std::string(error.what()).find("Row 2, EntryFee: "), 0u) << error.what();
    }
}
