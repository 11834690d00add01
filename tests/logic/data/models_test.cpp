/*
 * Checks the rules of the player's stored models: what they repair when a save is read, how
 * amounts are limited, and when dates start, end or reset something. A test changes the shared
 * models through `remote` or builds a separate one, calls it and compares its fields. The models
 * also depend on the global tables, the clock and the date last given by the service, so tests set
 * these first. A test that writes to the shared tables sets `ChangesTables` beforehand.
 */
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/shop/card_sale.h"
#include "logic/shop/offers.h"
#include "tests/logic/service_fixture.h"

using namespace Logic;

namespace {

struct ModelsTest : ServiceTest {
    // Reads a separate model through the helper that handles JSON replies, so repairs made while
    // deserialising take effect. The player's shared models stay as they are.
    template <class T> static Ref<T> read(const std::string& json) {
        auto model = std::make_shared<T>();
        RemoteDataWebRequestHelper::HandleFromJsonResponse(json, [&](IDeserialiser& reader) { model->Deserialise(reader); });
        return model;
    }
    // Writes the amount directly, past the manager and its checks.
    static void setBalance(ConsumableType type, int amount) { remote<WalletDataModel>()->Consumables.At(type).Value = amount; }
    // The level is 0 on purpose, which is invalid, so that the deck test can see it raised to 1.
    static std::string cardJson(int id, int slot) {
        return "{\"CardID\":" + std::to_string(id) + ",\"IsInDeck\":true,\"DeckIndex\":" + std::to_string(slot) +
               ",\"CardLevel\":0,\"CardsCollected\":1,\"LevelAnalyticsSent\":[],\"IsNewCard\":false}";
    }
    /// Returns the step of the tutorial with which a player continues whose save has this version and step.
    static OnBoardingStates readStep(int version, int stored) {
        return read<OnBoardingDataModel>("{\"DataVersion\":" + std::to_string(version) + ",\"CurrentOnboardingState\":" + std::to_string(stored) +
                                         ",\"HasPlayerRatedGame\":false,\"NumberOfTimesRatingPromptShown\":0,\"FirstPlayFriendRewardAwarded\":false}")
            ->OnBoardingState;
    }
};

/// A model with a field that was added in version 2, while the model itself may still have version 1.
struct HastyModel : StoredModel {
    int CurrentVersion = 1, Wins = 0, Losses = 0;
    int Version() const override { return CurrentVersion; }
    // `Since(2)` applies to the field named after it. `Wins` therefore belongs to version 1 and
    // `Losses` to version 2, which is why writing fails while `CurrentVersion` is 1.
    void Fields(StoredFields& fields) override { fields("Wins", Wins).Since(2)("Losses", Losses); }
};

}

TEST_F(ModelsTest, WritingAFieldThrowsIfItWasAddedInALaterVersionOfTheModel) {
    HastyModel model;
    EXPECT_THROW(RemoteDataWebRequestHelper::BuildJsonRequest(model), std::logic_error);
    model.CurrentVersion = 2;
    // The version comes first, then the fields in the order in which `Fields` names them.
    EXPECT_EQ(RemoteDataWebRequestHelper::BuildJsonRequest(model), R"({"DataVersion":2,"Wins":0,"Losses":0})");
}

// ---- wallet

TEST_F(ModelsTest, ThePlayerCantSpendMoreCoinsThanHeHas) {
    auto& manager = *Globals::ConsumablesManager;
    setBalance(ConsumableType::SoftCurrency, 350);
    EXPECT_FALSE(manager.SubtractConsumable(ConsumableType::SoftCurrency, 351));
    // Succeeds only if the refused attempt before it took nothing from the 350 coins.
    EXPECT_TRUE(manager.SubtractConsumable(ConsumableType::SoftCurrency, 350));
    EXPECT_EQ(manager.GetSoftCurrencyAmount(), 0);
}

TEST_F(ModelsTest, AddingTrophiesCorrectsTheirTotalOnlyIfItIsValidated) {
    auto& manager = *Globals::ConsumablesManager;
    remote<StadiumsDataModel>()->EarnedTrophiesForStadiums[0] = 15;
    manager.AddConsumable(ConsumableType::Trophies, 10, false);
    EXPECT_EQ(manager.GetTrophiesAmount(), 10);
    // The plain sum would be 10 + 10 = 20. Validation replaces it with what the stadiums have
    // recorded, which is 15.
    manager.AddConsumable(ConsumableType::Trophies, 10, true);
    EXPECT_EQ(manager.GetTrophiesAmount(), 15);
}

// ---- cards

TEST_F(ModelsTest, ADeckWithTwoCardsInOneSlotAndAnEmptySlotIsRepaired) {
    // The starter card of a slot has the id 6 * slot + 1, so slot 0 gets card 1 and slot 7 card
    // 43. Slot 5 is left out, and its card would be 6 * 5 + 1 = 31. Each card ends with a comma,
    // so one more card has to follow the loop.
    std::string cards = "{\"DataVersion\":2,\"HasNewCard\":false,\"OwnedCardIDs\":[";
    for (int slot = 0; slot < 8; ++slot)
        if (slot != 5) cards += cardJson(6 * slot + 1, slot) + ",";
    const auto model = read<CardsDataModel>(cards + cardJson(14, 2) + "]}"); // two cards for slot 2, none for slot 5
    const auto deck = model->GetCharacterCardDeck();
    ASSERT_EQ(deck.size(), 8u);
    for (int slot = 0; slot < 8; ++slot) EXPECT_EQ(deck[static_cast<std::size_t>(slot)]->DeckIndex, slot);
    EXPECT_EQ(deck[5]->CardID, 31u) << "an empty slot of the deck wasn't filled with the slot's starter card";
    EXPECT_EQ(deck[0]->CardLevel, 1u) << "the invalid level 0 wasn't corrected";
}

TEST_F(ModelsTest, ACardOfTheDeckCantBePutInAnotherSlot) {
    const auto cards = remote<CardsDataModel>();
    EXPECT_THROW(cards->PutCardInDeck({}, 1, 7), Tech::WendrockException);
    // The move has to be refused before the deck is touched, or the exception would leave a slot
    // without its card.
    EXPECT_TRUE(cards->OwnedCards.At(7)->IsInDeck) << "the failed change has removed a card from the deck";
}

TEST_F(ModelsTest, ACardCanLevelUpOnlyWithEnoughCopies) {
    const auto cards = remote<CardsDataModel>();
    // The second entry holds the number of copies for the step from level 1 to level 2.
    const int needed = MetaData::Instance->CardCharacterUpgradesData.At(2)->Entries.at(1).CardUpgrade;
    cards->AddCards(2, needed - 1);
    auto& card = *cards->OwnedCards.At(2);
    EXPECT_TRUE(card.IsNewCard);
    EXPECT_FALSE(card.CanCardLevelUp());
    EXPECT_THROW(card.LevelUp(), Tech::WendrockException)
        << "a card with too few copies was upgraded, so its unsigned number of copies has wrapped around";
    cards->AddCards(2, 1);
    EXPECT_TRUE(card.CanCardLevelUp());
    // The card now has `needed` + 5 copies. Levelling up uses `needed` of them, and the 5 others
    // count towards the next level.
    cards->AddCards(2, 5);
    cards->LevelUpCard(2);
    EXPECT_EQ(card.CardLevel, 2u);
    EXPECT_EQ(card.CardsCollected, 5u);
    cards->AddCards(1, 9999);
    EXPECT_FALSE(cards->OwnedCards.At(1)->CanCardLevelUp()) << "a starter card was allowed to level up";
}

// ---- stadiums

TEST_F(ModelsTest, TrophiesArentLostBelowZeroOrWonAboveTheStadiumsMaximum) {
    // A copy, so the limits below don't change the shared table.
    auto stadium = *MetaData::Instance->AllStadiums.at(0);
    stadium.MaxTrophies = 100;
    stadium.TrophiesLoss = 8;
    stadium.TrophiesWin = 10;
    struct Case {
        int Earned, Staked, Won, After;
    };
    // A player with the maximum stakes no trophies. In the last case, the maximum was lowered after he had earned 120 trophies.
    for (const auto& [earned, staked, won, after] :
         {Case{5, 5, 10, 15}, Case{40, 8, 10, 50}, Case{95, 8, 5, 100}, Case{100, 0, 0, 100}, Case{120, 0, 0, 120}}) {
        SCOPED_TRACE(earned);
        auto& stored = remote<StadiumsDataModel>()->EarnedTrophiesForStadiums[0];
        stored = earned;
        // The stake is taken before the match and given back with the win. From 40, 8 are staked,
        // leaving 32, and a win makes 32 + 8 + 10 = 50. From 5, only 5 can be staked, and from 95
        // the win is cut from 10 to 5 by the maximum of 100.
        EXPECT_EQ(remote<StadiumsDataModel>()->RemoveLossTrophiesForStadium(stadium), staked);
        EXPECT_EQ(remote<StadiumsDataModel>()->AddVictoryTrophiesForStadium(stadium, staked), won);
        EXPECT_EQ(stored, after);
    }
}

TEST_F(ModelsTest, TrophiesAboveAStadiumsMaximumAreRemovedOnlyIfTheRemoteTableIsKnown) {
    ChangesTables = true;
    auto& earned = remote<StadiumsDataModel>()->EarnedTrophiesForStadiums;
    const int most = static_cast<int>(MetaData::Instance->AllStadiums.at(0)->MaxTrophies);
    for (const bool isKnown : {false, true}) {
        // One stadium lies 5 above its maximum and one below zero. The negative number becomes 0
        // in both rounds, while the surplus is cut only once the remote table is known.
        earned = {most + 5, -3};
        MetaData::Instance->HasRemoteStadiums = isKnown;
        Globals::ValidateTrophiesAreCorrect(*remote<WalletDataModel>());
        EXPECT_EQ(earned, (std::vector{isKnown ? most : most + 5, 0}));
        // The wallet's trophies are the sum over the stadiums, and the second stadium adds 0.
        EXPECT_EQ(remote<WalletDataModel>()->Consumables.At(ConsumableType::Trophies).Value, earned[0]);
    }
}

TEST_F(ModelsTest, AnEventAtAStadiumThatThisVersionLacksIsNeitherAnnouncedNorBegun) {
    ChangesTables = true;
    const auto event = MetaData::Instance->AllLimitedAttemptData.at(0);
    const auto model = remote<LimitedAttemptDataModel>();
    for (const bool isAvailable : {false, true}) {
        event->StadiumID = isAvailable ? 5 : 13; // players can't play at stadium 13 yet
        Engine::Clock::Set(event->PreviewDate);
        // The comparison also holds if another event or none is returned for stadium 13; what
        // matters is that it isn't this one.
        EXPECT_EQ(LimitedAttemptDataModel::GetPreviewLimitedAttemptData() == event, isAvailable);
        Engine::Clock::Set(event->StartDate);
        // Moving the clock isn't enough, because an event also needs a suitable date from the
        // service.
        model->ServerDateString = event->StartDate.ToText("dd/MM/yyyy");
        EXPECT_EQ(model->GetCurrentActiveLimitedAttemptData() == event, isAvailable);
    }
}

TEST_F(ModelsTest, ThePlayerUnlocksEachStadiumForWhichHeHasEnoughTrophies) {
    setBalance(ConsumableType::Trophies, 74); // the third stadium needs 25 trophies, the fourth 75
    remote<StadiumsDataModel>()->WasStadiumUnlocked();
    // 74 trophies reach the 25 of the third stadium but miss the 75 of the fourth by one.
    EXPECT_EQ(remote<StadiumsDataModel>()->HighestStadiumOrderUnlocked, 3);
    EXPECT_EQ(remote<PlayerDataModel>()->LevelUnlockRevealID, 3u);
}

TEST_F(ModelsTest, ASaveWithTooFewStadiumsIsExtendedToAllStadiums) {
    // The save uses the names `HighestStadiumUnlocked` and `EarnedStarsForStadiums`, although the
    // model's field speaks of trophies. Reading has to keep accepting the stored name, or the
    // player's trophies would be lost.
    const auto model = read<StadiumsDataModel>(R"({"DataVersion":1,"HighestStadiumUnlocked":2,"EarnedStarsForStadiums":[1,2]})");
    // The elements start at 0, which is what the stadiums missing from the save should get.
    std::vector<int> expected(MetaData::Instance->AllStadiums.size());
    expected[0] = 1;
    expected[1] = 2;
    EXPECT_EQ(model->EarnedTrophiesForStadiums, expected);
}

// ---- statistics

TEST_F(ModelsTest, ANewPlayersRecentResultsHaveTheDefaultWinRate) {
    const auto& results = remote<StatsDataModel>()->WinLossResults;
    ASSERT_EQ(results.size(), 40u);
    // Half of the 40 results are wins, a default win rate of 50%.
    EXPECT_EQ(std::ranges::count(results, true), 20);
    EXPECT_EQ(std::vector(results.begin(), results.begin() + 3), (std::vector{true, false, false})) << "wins and losses aren't mixed";
}

TEST_F(ModelsTest, AMatchCountsAsLostUntilItIsWon) {
    const auto stats = remote<StatsDataModel>();
    stats->CurrentWinStreak = 3;
    // Records the match as lost before it is played, so a match that is broken off stays a loss.
    stats->AddPreGameLost();
    EXPECT_EQ(stats->CurrentWinStreak, 0);
    EXPECT_FLOAT_EQ(stats->WinPercentage, 0);
    EXPECT_FALSE(stats->WinLossResults.front());
    StatsTrackingData match;
    match.WasWin = true;
    // The win replaces the loss recorded in advance instead of adding a result. The streak
    // therefore continues from 3 to 4, although it was 0 in between, and one match is counted, not
    // two.
    stats->HandleData(match);
    EXPECT_EQ(stats->CurrentWinStreak, 4);
    EXPECT_FLOAT_EQ(stats->WinPercentage, 100);
    EXPECT_TRUE(stats->WinLossResults.front());
    EXPECT_EQ(stats->TotalMatches, 1);
}

TEST_F(ModelsTest, RunsAndSixesOfAllMatchesAreAddedUp) {
    const auto stats = remote<StatsDataModel>();
    StatsTrackingData match;
    match.HighestMatchScore = 30;
    match.TotalSixes = 2;
    // The score of each match goes into the total of runs: 2 * 30 = 60, and 2 * 2 = 4 sixes.
    for (int i = 0; i < 2; ++i) stats->HandleData(match);
    EXPECT_EQ(stats->TotalRuns, 60);
    EXPECT_EQ(stats->TotalSixes, 4);
}

TEST_F(ModelsTest, TheWinPercentageIsShownWithOneDecimal) {
    StatsDataModel stats;
    stats.WinPercentage = 56.25f; // 9 wins in 16 matches
    // The half is rounded up. A plain `%.1f` would print 56.2, because 56.25 is exact in binary
    // and the usual rounding goes to the even digit.
    EXPECT_EQ(stats.WinPercentageText(), "56.3%");
}

TEST_F(ModelsTest, AnInvalidNumberOfRecentMatchesIsClamped) {
    ChangesTables = true;
    auto& count = MetaData::Instance->ParsedConstantData->WinRateCalcMatchesCount;
    // The count is kept between 1 and 1000. At least one result has to remain, and a negative
    // count must not turn into a huge unsigned size.
    for (const auto& [inTable, used] : {std::pair(2'000'000'000, 1000u), {1000, 1000u}, {0, 1u}, {-5, 1u}}) {
        count = inTable;
        StatsDataModel stats;
        EXPECT_EQ(stats.WinLossResults.size(), used) << inTable;
        // Makes the list longer than the limit. Adding a result has to shorten it to the limit
        // again, not just drop one entry.
        stats.WinLossResults.resize(2000);
        stats.AddPreGameLost();
        EXPECT_EQ(stats.WinLossResults.size(), used) << inTable;
    }
}

TEST_F(ModelsTest, BallsOfThePracticeLessonArentRecorded) {
    const auto stats = remote<StatsDataModel>();
    // A new player is still in the tutorial, so the timing is ignored.
    stats->AddBallHitTiming(5);
    EXPECT_TRUE(stats->BallRecordTimingWindows.empty());
    // Without recorded balls the average is NaN, not 0, so a caller has to check for it before
    // showing the number.
    EXPECT_TRUE(std::isnan(stats->GetBallRecordTimingAverage()));
}

TEST_F(ModelsTest, AveragesOfRecentBallsAreRoundedToOneDecimal) {
    // Balls are recorded only after the tutorial, so its state has to be set first.
    remote<OnBoardingDataModel>()->OnBoardingState = OnBoardingStates::Tutorial_Complete;
    const auto stats = remote<StatsDataModel>();
    // The average uses the distance from zero: (1 + 2 + 2) / 3 = 1.67, rounded to 1.7. With signs
    // it would be 0.3. Two hits out of three give 66.67, rounded to 66.7.
    for (const int timing : {1, -2, 2}) stats->AddBallHitTiming(timing);
    for (const bool hit : {true, true, false}) stats->AddBallHitSuccess(hit);
    EXPECT_FLOAT_EQ(stats->GetBallRecordTimingAverage(), 1.7f);
    EXPECT_FLOAT_EQ(stats->GetBallRecordHitPercentage(), 66.7f);
}

TEST_F(ModelsTest, OnlyTheLastSixtyTimingsAreKeptAndEachIsAtMostSeven) {
    remote<OnBoardingDataModel>()->OnBoardingState = OnBoardingStates::Tutorial_Complete;
    const auto stats = remote<StatsDataModel>();
    // This is the oldest of 61 timings, so it has to drop out. The others are limited from -9 to
    // -7 and keep their sign.
    stats->AddBallHitTiming(1);
    for (int i = 0; i < 60; ++i) stats->AddBallHitTiming(-9);
    EXPECT_EQ(stats->BallRecordTimingWindows, std::vector<int>(60, -7));
}

// ---- onboarding

TEST_F(ModelsTest, AnInterruptedFirstMatchIsRestarted) {
    using enum OnBoardingStates;
    // Steps within the match go back to its start, while a finished match isn't played again.
    for (const auto& [stored, expected] : {std::pair(OverInterstitialIntroduction, GameStart),
                                           {Tutorial_Match_Gameplay, GameStart},
                                           {Tutorial_Match_Complete, Tutorial_Match_Complete}})
        EXPECT_EQ(readStep(2, static_cast<int>(stored)), expected) << Engine::NameOf(stored);
    EXPECT_EQ(readStep(1, static_cast<int>(Tutorial_Match_Gameplay)), GameStart) << "the step of an old save wasn't set back";
}

/// Version 1 of the model lacked the five steps before `MainMenu_1_Bag_Ready`. Its last step was 17, so 18 is invalid.
TEST_F(ModelsTest, StepsOfTheTutorialFromOldSavesGetTheirNewNumbers) {
    using enum OnBoardingStates;
    // Step 15 moves by the five inserted steps to 20. The invalid 18 is treated as a finished
    // tutorial instead of being refused.
    for (const auto& [stored, expected] : {std::pair(15, MainMenu_1_Bag_Ready), {16, Gacha_Reveal}, {17, Tutorial_Complete}, {18, Tutorial_Complete}})
        EXPECT_EQ(readStep(1, stored), expected) << stored;
}

// ---- profile

TEST_F(ModelsTest, PlayerNamesAreFilteredAndNameChangesAreCounted) {
    const auto player = remote<PlayerDataModel>();
    // The filter puts a star for each of the four letters and accepts the result as a name, so the
    // change counts.
    player->SetPlayerName("damn", false, true, true);
    EXPECT_EQ(player->PlayerName, "****");
    player->SetPlayerName("   ", false, true, true);
    EXPECT_EQ(player->PlayerName, "****") << "a blank name has replaced the old name";
    EXPECT_EQ(player->NameChangeCount, 1u);
    player->SetPlayerName("Asha", true, false, false); // the name from a sign-in, not a change by the player
    EXPECT_EQ(player->NameChangeCount, 1u);
}

TEST_F(ModelsTest, ThePlayersDataForAMatchContainsHisNameAndHisDeck) {
    const auto player = remote<PlayerDataModel>();
    player->PlayerName = "Asha";
    const auto record = player->GetPlayerData();
    EXPECT_EQ(record->PlayerName, "Asha");
    // A new player's deck is the default one, so the record has to match it.
    EXPECT_EQ(record->CardDeck, PlayerCardDeck::CreateDefaultPlayerDeck());
}

TEST_F(ModelsTest, AProfilePictureIsWrittenToTheDiskOnlyIfItHasChanged) {
    const auto player = remote<PlayerDataModel>();
    player->SetAvatar(Engine::Bytes{1, 2, 3});
    int writes = 0;
    // A write is counted by its "rename" step.
    Engine::Files::OnStep([&](std::string_view step, const std::string&) { writes += step == "rename"; });
    // Building the request is what stores the picture. The first call writes it, and the next two
    // find it unchanged.
    for (int i = 0; i < 3; ++i) RemoteDataWebRequestHelper::BuildJsonRequest(*player);
    EXPECT_EQ(writes, 1);
    // A fresh model gets the picture back from the disk, without reading any JSON.
    EXPECT_EQ(std::make_shared<PlayerDataModel>()->GetAvatar(), (Engine::Bytes{1, 2, 3}));
}

// ---- events with dates

TEST_F(ModelsTest, ACampaignsRunsAreKeptUntilTheNextCampaignBeginsAccordingToTheServicesDate) {
    Engine::Clock::Set(DateTime(2024, 3, 1, 12));
    auto& serviceDate = remote<LimitedAttemptDataModel>()->ServerDateString;
    serviceDate = "01/03/2024";
    const auto progress = remote<CampaignDataModel>();
    progress->BeginRunningCampaign();
    ASSERT_EQ(progress->ActiveCampaignID, 2u);
    progress->CurrentTotalRuns = 40;
    // The service's date still says 1 March, so the runs have to stay.
    Engine::Clock::Set(DateTime(2024, 4, 10, 12)); // the player sets the phone's clock ahead, into the next campaign
    progress->BeginRunningCampaign();
    EXPECT_EQ(progress->CurrentTotalRuns, 40);
    // Now the service's date has reached the next campaign too, so it begins and the runs start at
    // 0.
    serviceDate = "10/04/2024";
    progress->BeginRunningCampaign();
    EXPECT_EQ(progress->CurrentTotalRuns, 0);
}

TEST_F(ModelsTest, ACampaignIsActiveFromItsStartDateUntilItsEndDateBegins) {
    const auto& campaign = *MetaData::Instance->AllCampaign.at(0);
    const auto start = DateTimeUtility::FromDateTimeFormatMetaDataFormat(campaign.StartDate);
    const auto end = DateTimeUtility::FromDateTimeFormatMetaDataFormat(campaign.EndDate);
    struct Case {
        DateTime Now;
        bool IsActive, IsLastDays;
    };
    // The bounds are tested to the second. The campaign still runs at the very moment its end date
    // begins and is over one second later, so the end date isn't a full day of play. The last days
    // include the moment three days before the end.
    const auto second = TimeSpan::FromSeconds(1);
    for (const auto& [now, isActive, isLastDays] :
         {Case{start, true, false}, Case{end, true, true}, Case{end - TimeSpan::FromDays(3), true, true},
          Case{start - second, false, false}, Case{end + second, false, false}}) {
        Engine::Clock::Set(now);
        SCOPED_TRACE(DateTimeUtility::FormatToPHPString(now));
        // The service's date moves along with the clock, so that it can't be what ends the
        // campaign.
        remote<LimitedAttemptDataModel>()->ServerDateString = now.ToText("dd/MM/yyyy");
        EXPECT_EQ(CampaignDataModel::IsCampaignActive(), isActive);
        EXPECT_EQ(CampaignDataModel::IsCampaignLastDays(), isLastDays);
    }
}

TEST_F(ModelsTest, TheRemainingAttemptsAtAnEventNeverFallBelowZero) {
    const auto event = MetaData::Instance->AllLimitedAttemptData.at(0);
    Engine::Clock::Set(event->StartDate);
    LimitedAttemptDataModel model;
    // Asking for the current event also begins it and fills `AttemptsRemaining`, so this call has
    // to come before the attempts.
    ASSERT_EQ(model.GetCurrentActiveLimitedAttemptData(), event);
    EXPECT_EQ(model.AttemptsRemaining, event->DefaultAttempts);
    // `<=` makes one attempt more than the player has.
    for (std::uint32_t i = 0; i <= event->DefaultAttempts; ++i) model.MakeAttempt();
    EXPECT_EQ(model.AttemptsRemaining, 0u) << "an attempt too many has wrapped the unsigned number around";
}

TEST_F(ModelsTest, OnlyPlayersWithBoughtAttemptsCanTakePartOnAnEventsLastDay) {
    const auto event = MetaData::Instance->AllLimitedAttemptData.at(0);
    Engine::Clock::Set(event->StartDate);
    LimitedAttemptDataModel model;
    // Begins the event while it is open to everybody. The model then knows it when the last day
    // comes.
    ASSERT_EQ(model.GetCurrentActiveLimitedAttemptData(), event);
    Engine::Clock::Set(event->HardEndDate + TimeSpan::FromHours(12));
    EXPECT_FALSE(model.GetCurrentActiveLimitedAttemptData());
    // The bought attempts open the last day, which the free attempts that are still left did not.
    model.AddAttemptsFromPurchase(2);
    EXPECT_EQ(model.GetCurrentActiveLimitedAttemptData(), event);
    // Half of the last day has passed, so 12 of its 24 hours remain.
    EXPECT_EQ(model.GetEventFinishTime(), TimeSpan::FromHours(12));
    Engine::Clock::Set(event->SoftEndDate + TimeSpan::FromHours(12)); // the day before the last day
    // With bought attempts, the rest of this day and the whole last day count: 12 + 24 = 36 hours.
    EXPECT_EQ(model.GetEventFinishTime(), TimeSpan::FromHours(36));
    model.AttemptsRemaining = 0;
    EXPECT_EQ(model.GetEventFinishTime(), TimeSpan::FromHours(12))
        << "the remaining time includes the last day, although the player has no attempts left";
}

TEST_F(ModelsTest, AnEventDoesntBeginBeforeItsPreviewDateAccordingToTheServicesDate) {
    const auto event = MetaData::Instance->AllLimitedAttemptData.at(0);
    Engine::Clock::Set(event->StartDate);
    LimitedAttemptDataModel model;
    // The clock says that the event has started, but the service's date lies a day before the
    // preview, so the event stays closed and has no remaining time.
    model.ServerDateString = (event->PreviewDate - TimeSpan::FromDays(1)).ToText("dd/MM/yyyy");
    EXPECT_FALSE(model.GetCurrentActiveLimitedAttemptData());
    EXPECT_EQ(model.GetEventFinishTime(), TimeSpan());
    // The service's date may lag behind the clock: the day of the preview is enough to let the
    // event begin.
    model.ServerDateString = event->PreviewDate.ToText("dd/MM/yyyy");
    EXPECT_EQ(model.GetCurrentActiveLimitedAttemptData(), event);
}

TEST_F(ModelsTest, TheNextEventBeginsOnlyAfterThePrizeOfThePreviousEventIsCollected) {
    const auto& events = MetaData::Instance->AllLimitedAttemptData;
    const auto &last = events.at(0), &next = events.at(1);
    Engine::Clock::Set(last->StartDate);
    const auto model = std::make_shared<LimitedAttemptDataModel>();
    ASSERT_EQ(model->GetCurrentActiveLimitedAttemptData(), last);
    // The prize that is waiting blocks the next event until it is collected.
    model->MarkRewardReadyToCollect(3);
    Engine::Clock::Set(next->StartDate);
    model->ServerDateString = next->StartDateString;
    // The refusal must not lose anything: the previous event and its prize, 3, can still be found
    // afterwards.
    EXPECT_FALSE(model->GetCurrentActiveLimitedAttemptData());
    EXPECT_EQ(model->GetLastActiveLimitedAttemptData(), last);
    EXPECT_EQ(model->RewardIDReadyToCollect, 3u);
    model->CollectReward();
    EXPECT_EQ(model->GetCurrentActiveLimitedAttemptData(), next);
    // Beginning the next event replaces the attempts left over from the previous one.
    EXPECT_EQ(model->AttemptsRemaining, next->DefaultAttempts);
}

// ---- daily rewards

TEST_F(ModelsTest, TheStackOfDailyRewardsIsResetWhenItsTimerExpires) {
    const auto daily = remote<DailyRewardsDataModel>();
    daily->StackRewardEarned();
    EXPECT_EQ(daily->RewardStackRefreshTime, UtcNow() + TimeSpan::FromMinutes(720));
    EXPECT_FALSE(daily->CheckStackReset());
    const auto refresh = daily->RewardStackRefreshTime;
    Engine::Clock::Jump(3600);
    // The first video starts the timer of 720 minutes. One watched an hour later leaves it as it
    // is.
    daily->StackRewardEarned();
    EXPECT_EQ(daily->RewardStackRefreshTime, refresh) << "a further video has delayed the next stack of rewards";
    Engine::Clock::Jump(721 * 60);
    // The first check resets the stack and returns true, and the second finds nothing left to
    // reset. The caller thus learns of each expiry once.
    EXPECT_TRUE(daily->CheckStackReset());
    EXPECT_FALSE(daily->CheckStackReset());
}

TEST_F(ModelsTest, FreeCoinsDependOnThePlayersHighestStadium) {
    const auto daily = remote<DailyRewardsDataModel>();
    for (const auto& [stadium, reward] : {std::pair(1, 100), {10, 300}}) {
        remote<StadiumsDataModel>()->HighestStadiumOrderUnlocked = stadium;
        setBalance(ConsumableType::SoftCurrency, 0);
        // Both rounds pay out although the clock stands still, so the method itself doesn't wait
        // for the refresh time.
        daily->CollectFreeRewards();
        EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), reward) << stadium;
    }
}

TEST_F(ModelsTest, TheNextResetOfTheLimitsForAdsIsAtLocalMidnight) {
    const auto daily = remote<DailyRewardsDataModel>();
    daily->CurrentNumberOfWatches = daily->CurrentNumberOfMinutes = 3;
    Engine::Clock::Set(DateTime(2024, 4, 30, 20, 25, 37), TimeSpan::FromMinutes(330)); // 1 May, 01:55:37 local time
    daily->Reset();
    EXPECT_EQ(daily->CurrentNumberOfWatches, 0);
    EXPECT_EQ(daily->CurrentNumberOfMinutes, 0);
    // The time is local. In UTC it is still 30 April, so counting from there would give 1 May
    // instead of 2 May.
    EXPECT_EQ(daily->ResetTime, DateTime(2024, 5, 2, 0, 0, 37)); // `ComingMidnight` keeps the seconds
}

// ---- shop

TEST_F(ModelsTest, AnOfferIsOnSaleOnlyIfThePlayerCanUseAllItsCards) {
    ChangesTables = true;
    const auto& card = remote<CardsDataModel>()->OwnedCards.begin()->second;
    const auto special = MetaData::Instance->AllSpecialOffers.at(0);
    const auto reward = MetaData::Instance->AllRewardOrders.at(0);
    const std::vector<Ref<BundleData>> offers{special, reward};
    Engine::Clock::Set(DateTimeUtility::FromDateTimeFormatMetaDataFormat(special->StartDateTimeString));
    // A reward offer has to be given to the player before it can run, while the special offer
    // depends on its start date.
    remote<ShopDataModel>()->AddRewardedOfferBundle(*reward);
    const auto unlocked = static_cast<int>(reward->StadiumUnlocked);
    // With 0, an offer holds exactly the copies that the card still needs and is on sale. With 1,
    // a single copy would be useless, so the whole offer disappears.
    for (const int tooMany : {0, 1}) {
        for (const auto& offer : offers) {
            offer->CardID = card->CardID;
            offer->CardQuantity = static_cast<std::uint32_t>(card->CopiesNeeded() + tooMany);
        }
        const auto running = Offers::Running();
        for (const auto& offer : offers) EXPECT_EQ(std::ranges::count(running, offer), 1 - tooMany);
        EXPECT_EQ(ShopDataModel::GetRewardOfferForNewStadiumUnlock(unlocked) == reward, tooMany == 0);
    }
}

TEST_F(ModelsTest, TheShopSellsNewCardsEachDay) {
    const auto shop = remote<ShopDataModel>();
    struct Case {
        int Trophies;
        std::size_t Cards;
        int Stadium; // cards of later stadiums aren't sold
    };
    for (const auto& [trophies, count, stadium] : {Case{30, 1, 1}, Case{150, 2, 2}, Case{900, 3, 4}}) {
        setBalance(ConsumableType::Trophies, trophies);
        const auto before = shop->GetCardsforSale();
        Engine::Clock::Jump(86400);
        // The first three counts belong to the daily cards and have to return to 0, while the last
        // belongs to the event's card and has to stay at 7.
        shop->CardPurchaseTallys = {1, 1, 1, 7};
        // Asking for the cards performs the daily reset, so the counts can be checked only after
        // this call.
        const auto cards = shop->GetCardsforSale();
        ASSERT_EQ(cards.size(), count);
        for (std::size_t i = 0; i < count; ++i) {
            EXPECT_LE(cards[i]->CardUnlockLevel, stadium);
            EXPECT_NE(cards[i]->CardRarity, CardRarity::Starter);
            for (std::size_t j = 0; j < i; ++j) EXPECT_NE(cards[i], cards[j]);
            // None of the cards of the day before may be offered again.
            for (const auto& old : before) EXPECT_NE(cards[i], old);
            EXPECT_EQ(shop->CardPurchaseTallys[i], 0);
        }
        EXPECT_EQ(shop->CardPurchaseTallys[ShopDataModel::LimitedAttemptTally], 7)
            << "the daily reset changed the purchase count of the event's card";
    }
    EXPECT_TRUE(shop->HasShopReset);
}

/// Most cards are at their highest level, so a rarity may have no card left to sell.
TEST_F(ModelsTest, TheShopSellsOnlyCopiesOfCardsThatCanStillLevelUp) {
    constexpr std::array<std::uint32_t, 4> growing{5, 11, 17, 23};
    setBalance(ConsumableType::Trophies, 4000);
    const auto cards = remote<CardsDataModel>();
    for (const auto& card : MetaData::Instance->AllCardCharacterUpgradesData) {
        // The card has to be owned before its level can be set. Level 10 is the highest, so the
        // cards in `growing` are the ones that can still use copies.
        cards->AddCards(card->ID, 1);
        cards->OwnedCards.At(card->ID)->CardLevel = std::ranges::find(growing, card->ID) == growing.end() ? 10 : 1;
    }
    const auto shop = remote<ShopDataModel>();
    // Several days are tried, because the selection changes daily. Four cards for three places a
    // day can't avoid repeats, so here cards of the day before have to be allowed.
    for (int day = 0; day < 20; ++day, Engine::Clock::Jump(86400)) {
        const auto shelf = shop->GetCardsforSale();
        ASSERT_EQ(shelf.size(), 3u);
        for (const auto& card : shelf) EXPECT_NE(std::ranges::find(growing, card->ID), growing.end()) << card->CardName();
    }
}

TEST_F(ModelsTest, TheShopSellsOnlyAsManyCopiesOfACardAsItsHighestLevelNeeds) {
    setBalance(ConsumableType::HardCurrency, 100'000);
    const CardSale sale{remote<ShopDataModel>()->GetCardsforSale().at(0), 0};
    const auto cards = remote<CardsDataModel>();
    cards->AddCards(sale.Card->ID, 1);
    // A card of low level needs more copies than the shop sells in a day, so the daily limit
    // decides.
    EXPECT_EQ(sale.Left(), sale.Card->CardStoreLimit);
    auto& card = *cards->OwnedCards.At(sale.Card->ID);
    card.CardLevel = 9;
    // At level 9 one step remains. The card gets all but two of the copies for it, so now the need
    // decides and not the daily limit.
    card.CardsCollected += static_cast<std::uint32_t>(card.CopiesNeeded() - 2);
    EXPECT_EQ(sale.Left(), 2);
    EXPECT_EQ(sale.Buy(), CardSale::End::Bought);
    EXPECT_EQ(sale.Buy(), CardSale::End::Bought);
    EXPECT_EQ(sale.Buy(), CardSale::End::TooLate) << "more copies of a card were sold than its highest level needs";
    // The two bought copies complete the last step, which takes the card to level 10.
    card.LevelUp();
    EXPECT_EQ(sale.Buy(), CardSale::End::TooLate) << "a copy of a card at its highest level was sold";
    EXPECT_EQ((CardSale{sale.Card, ShopDataModel::LimitedAttemptTally}.Left()), 0) << "an event offers a copy of a card at its highest level";
}

/// The game must not ask the player to buy gems for a card that isn't on sale any more.
TEST_F(ModelsTest, AFailedCardPurchaseReturnsTheReasonForTheFailure) {
    const auto shop = remote<ShopDataModel>();
    const CardSale sale{shop->GetCardsforSale().at(0), 0};
    // One gem too few. The exact price has to be enough, which leaves 0 gems.
    setBalance(ConsumableType::HardCurrency, sale.Price() - 1);
    EXPECT_EQ(sale.Buy(), CardSale::End::TooFewGems);
    setBalance(ConsumableType::HardCurrency, sale.Price());
    EXPECT_EQ(sale.Buy(), CardSale::End::Bought);
    EXPECT_EQ(Globals::ConsumablesManager->GetHardCurrencyAmount(), 0);
    // The player has no gems left from here on. `TooLate` therefore also shows that the sale
    // itself is checked before the balance, otherwise the answer would be `TooFewGems`.
    shop->CardPurchaseTallys[0] = sale.Card->CardStoreLimit;
    EXPECT_EQ(sale.Buy(), CardSale::End::TooLate) << "a card was sold beyond its daily limit";
    // The count is below the limit again, so the new day alone is the reason for the refusal.
    shop->CardPurchaseTallys[0] = 1;
    Engine::Clock::Jump(86400);
    EXPECT_EQ(sale.Buy(), CardSale::End::TooLate) << "the shop sold a card that was on sale only the day before";
    EXPECT_EQ(remote<CardsDataModel>()->OwnedCards.At(sale.Card->ID)->CardsCollected, 1u);
}

TEST_F(ModelsTest, TheEventsCardGetsMoreExpensiveWithEachBoughtCopy) {
    auto card = *MetaData::Instance->CardCharacterData.At(1);
    card.CardStoreFirst = 70;
    card.CardStoreBase = 20;
    card.CardStoreIncrease = 0.5f;
    const auto shop = remote<ShopDataModel>();
    EXPECT_EQ(shop->GetPriceForCard(card), 20);
    for (int i = 0; i < 3; ++i) shop->CardPurchased(ShopDataModel::LimitedAttemptTally);
    // The price grows evenly with the copies bought: 20 * (1 + 3 * 0.5) = 50. Compounding would
    // give 67.5.
    EXPECT_EQ(shop->GetPriceForCard(card), 50);
    // For a card that isn't owned, the first price applies, whatever number of copies has been
    // counted.
    remote<CardsDataModel>()->OwnedCards.Remove(1);
    EXPECT_EQ(shop->GetPriceForCard(card), 70) << "a card that the player doesn't own yet has the wrong price";
}

TEST_F(ModelsTest, APendingPurchaseIsDeclinedAfterATimeout) {
    const auto shop = remote<ShopDataModel>();
    const auto slow = std::make_shared<PendingPurchaseData>("slow", 1, "FromStore");
    const auto paid = std::make_shared<PendingPurchaseData>("paid", 2, "FromStore");
    EXPECT_TRUE(shop->AddPendingPurchase(slow));
    EXPECT_TRUE(shop->AddPendingPurchase(paid));
    // A purchase that is already pending isn't added twice.
    EXPECT_FALSE(shop->AddPendingPurchase(slow));
    paid->UpdateState(PendingPurchaseDataState::Authorised);
    // After this jump the stored timeout lies more than 400 days ahead. The next call moves it to
    // 35 minutes from now and returns true because it changed something, although no purchase was
    // declined.
    Engine::Clock::Jump(-400 * 86400.0);
    EXPECT_TRUE(shop->FailTimedOutPurchases()) << "the timeout of a pending purchase wasn't corrected after the clock was set back";
    // The timeout is exact: one second before 35 minutes nothing happens, and at 35 minutes the
    // purchase is declined.
    Engine::Clock::Jump(35 * 60 - 1);
    EXPECT_FALSE(shop->FailTimedOutPurchases());
    Engine::Clock::Jump(1);
    EXPECT_TRUE(shop->FailTimedOutPurchases());
    EXPECT_EQ(slow->State, PendingPurchaseDataState::Declined);
    // An authorised purchase has been paid for, so the timeout doesn't touch it.
    EXPECT_EQ(paid->State, PendingPurchaseDataState::Authorised);
    // A declined purchase also counts as ready to complete, so both remain until they are
    // consumed.
    EXPECT_EQ(shop->GetPurchasesReadyToComplete().size(), 2u);
    shop->ConsumePendingPurchase("slow");
    EXPECT_FALSE(shop->GetPendingPurchase("slow"));
}

// ---- leagues

TEST_F(ModelsTest, TheNewLeagueWeekIsRequestedAgainAfterAFailure) {
    becomeKnown();
    Service.CurrentStatus = Status::Refusing;
    LeagueDataModel::Reset();
    LeagueDataModel::Reset();
    step(5);
    EXPECT_EQ(Requests.size(), 1u) << "a second request for the league's week was sent while the first was running";
    Service.CurrentStatus = Status::Up;
    // The failed request must no longer count as running, or the new week would never be asked for
    // again.
    LeagueDataModel::Reset();
    step(5);
    const auto league = remote<LeagueDataModel>();
    EXPECT_TRUE(league->LeagueState);
    EXPECT_EQ(league->LeagueEndDate, DateTime(2024, 5, 6));
}

TEST_F(ModelsTest, EachOfTheFirstTwentyPlacesOfALeagueWinsAKitBag) {
    LeagueDataModel league;
    league.LeagueID = 1;
    struct Case {
        int Place;
        std::uint32_t Box;
    };
    // It is agreed that place 0 wins the same bag as place 20.
    for (const auto& [place, box] : {Case{1, 31}, Case{2, 21}, Case{3, 11}, Case{10, 5}, Case{15, 1}, Case{20, 1}, Case{0, 1}})
        EXPECT_EQ(league.GetRewardBox(place)->ID, box) << place;
    // Places after the twentieth get null, so a caller has to check the result.
    EXPECT_FALSE(league.GetRewardBox(21));
}

TEST_F(ModelsTest, ALeaguesPlaceWithoutAPrizeInTheTableGetsThePrizeOfTheTwentiethPlace) {
    ChangesTables = true;
    LeagueDataModel league;
    league.LeagueID = 1;
    const auto row = MetaData::Instance->AllLeagueData.front();
    // A prize of 0 means that the table names no bag for the place.
    row->PrizeOne = row->PrizeThree = 0;
    for (const int place : {1, 3}) EXPECT_EQ(league.GetRewardBox(place), league.GetRewardBox(20)) << place;
}

TEST_F(ModelsTest, AnOutdatedLeagueReplyDoesntOverwriteMatchesAndPrizes) {
    becomeKnown();
    // Saves the state that the league reply will be based on: no prize collected and no earnings.
    remote<LeagueDataModel>()->HasCollectedReward = false;
    ASSERT_TRUE(save().DidSucceed);
    Service.Seconds = 1;
    LeagueDataModel::Reset();
    // Sends the request, while the slow service hasn't replied yet. The prize and the match below
    // therefore fall between the request and its reply.
    step(5);
    remote<LeagueDataModel>()->HasCollectedReward = true;
    StatsTrackingData match;
    match.Winnings = 150;
    remote<LeagueDataModel>()->AddMatchStats(match);
    Globals::RemotePlayerData->SaveAsync();
    step(200);
    const auto league = remote<LeagueDataModel>();
    // Shows that the reply has arrived, without which the next two checks would prove nothing.
    EXPECT_TRUE(league->LeagueState);
    EXPECT_TRUE(league->HasCollectedReward);
    EXPECT_EQ(league->CurrentWeeklyEarnings, 150u);

    Service.Seconds = 0;
    // The earnings are now 150 + 150 = 300, but the service knows only the first match when the
    // league is requested again.
    league->AddMatchStats(match);
    saveOffline();
    LeagueDataModel::Reset();
    step(50);
    EXPECT_EQ(remote<LeagueDataModel>()->CurrentWeeklyEarnings, 300u)
        << "a league reply overwrote the earnings of a match that hadn't reached the service yet";
    EXPECT_FALSE(Globals::RemotePlayerData->HasBackUpFile());
}
