/*
 * Checks how the scores of balls become over results, standings and a match winner, and how score
 * and settings objects are written to bytes and read back. Tests of whole matches build a fresh
 * `GameModel` for two players. Most of them feed it through `over`, which opens an over, adds the
 * balls of both players, closes the over and only then asks whether the match is won. Other tests
 * call `PlayerScore`, the standings functions and the converters directly.
 */
#include "logic/game/match_records.h"
#include "tests/logic/game/match_fixture.h"

using namespace Logic;

namespace {

struct ScoreTest : PlayerTest {
    Players Both{ScriptedMatch::player("Asha", PlayerType::Human), ScriptedMatch::player("Noor", PlayerType::Human)};

    GameModel model(GameMode mode) {
        return GameModel(std::make_shared<GameSettings>(mode, MetaData::Instance->AllStadiums.front(), MatchMakingBracketType::Neutral), Both,
                         std::make_shared<GameLogger>());
    }
    /// Plays an over with these scores. Returns true if the match is won.
    bool over(GameModel& model, std::vector<int> first, std::vector<int> second) {
        auto& scores = *model.ScoreModel;
        scores.StartOver();
        // A negative score is also flagged as a lost wicket, so a test only has to write -2.
        for (const int score : first) scores.AddScoreForPlayer(*Both[0], {score, score < 0});
        for (const int score : second) scores.AddScoreForPlayer(*Both[1], {score, score < 0});
        scores.CalculateEndOfOverResults();
        return scores.IsWinConditionMet();
    }
    static std::string leader(const GameModel& model) {
        return PlayerStandingsUtility::GetPlayerInFirstPlace(*model.ScoreModel->GameStandings())->PlayerName;
    }
};

}

TEST_F(ScoreTest, WinningHalfOfTheOversRoundedUpWinsTheMatch) {
    struct Case {
        std::uint16_t BestOf;
        std::string Winners; // of each over: A for Asha or N for Noor
        bool IsWon;
    };
    // The overs needed are half of `BestOf`, rounded up: 1 of 2, 2 of 3, 2 of 4, 3 of 5. "ANAN"
    // gives each player two of five, so that match goes on.
    for (const auto& [bestOf, winners, expected] : {Case{1, "N", true}, Case{2, "A", true}, Case{3, "A", false}, Case{3, "ANN", true},
                                                    Case{4, "AA", true}, Case{5, "ANAN", false}, Case{5, "ANANN", true}}) {
        auto match = model(RoundBasedMode(bestOf));
        bool isWon = false;
        for (const char winner : winners) {
            EXPECT_FALSE(isWon) << winners;
            isWon = over(match, {winner == 'A' ? 12 : 9}, {winner == 'A' ? 9 : 12});
        }
        EXPECT_EQ(isWon, expected) << bestOf << winners;
        if (isWon) {
            // The match is won by the over just played, so the winner of that over has to lead.
            EXPECT_EQ(leader(match)[0], winners.back());
        }
    }
}

TEST_F(ScoreTest, ATiedOverIsDecidedBySuperBalls) {
    auto match = model(RoundBasedMode(3));
    auto& scores = *match.ScoreModel;
    const auto both = [&](int first, int second) {
        scores.AddScoreForPlayer(*Both[0], {first, first < 0});
        scores.AddScoreForPlayer(*Both[1], {second, second < 0});
        match.EndTurn();
    };
    scores.StartOver();
    std::vector<std::uint32_t> turns;
    // Asha loses a wicket on the first ball and Noor on the fourth. Both end at -2, so the moment
    // of the wicket doesn't break the tie.
    for (int ball = 0; ball < 6; ++ball) both(ball == 0 ? -2 : 0, ball == 3 ? -2 : 0);
    EXPECT_TRUE(scores.GetScoreForPlayer(*Both[0])->GetScoreForOver(1) == -2 && scores.CheckForSuperOver());
    // Super balls with equal scores keep the tie, so six of them can follow each other. Fatigue
    // begins with the second.
    for (int ball = 0; ball < 6; ++ball) {
        match.SetForSuperBall();
        turns.push_back(match.CurrentTurn);
        EXPECT_EQ(match.InSuperBallFatigue(), ball > 0);
        both(1, 1);
    }
    // A super ball repeats the delivery of the ball with the same number. It is agreed that number 6 is left out.
    EXPECT_EQ(turns, (std::vector<std::uint32_t>{1, 2, 3, 4, 5, 1}));
    both(4, 0);
    EXPECT_FALSE(scores.CheckForSuperOver());
    // The super balls gave Asha 6 * 1 + 4 = 10 runs, but the score of the six regular balls stays
    // at -2.
    EXPECT_EQ(scores.GetScoreForPlayer(*Both[0])->GetScoreForOverWithoutSuperBall(1, 6), -2);
    EXPECT_EQ(scores.CalculateEndOfOverResults().OverNumber, 2u);
    EXPECT_EQ(leader(match), "Asha");
    EXPECT_FALSE(match.InSuperBall);
    EXPECT_EQ(match.BallsFacedThisOver, 0u) << "the batter begins the next over tired";
}

TEST_F(ScoreTest, LimitedAttemptsHaveNoSuperBalls) {
    auto match = model(LimitedAttemptMode(1, 2));
    EXPECT_TRUE(over(match, {0}, {0}));
    EXPECT_FALSE(match.ScoreModel->CheckForSuperOver());
}

TEST_F(ScoreTest, AHeadToHeadMatchIsDecidedByTheTotalRuns) {
    auto match = model(HeadToHeadMode(2));
    EXPECT_FALSE(over(match, {6}, {1}));
    EXPECT_FALSE(over(match, {0}, {5})); // 6 runs each after the last over, so another over follows
    // The totals are now 7 and 8, so Noor wins although Asha won the first over by five runs.
    EXPECT_TRUE(over(match, {1}, {2}));
    EXPECT_EQ(leader(match), "Noor");
}

TEST_F(ScoreTest, AForcedWinDoesntReorderTheListOfStandings) {
    auto match = model(RoundBasedMode(3));
    match.ScoreModel->ForceWinForPlayer(*Both[1]);
    const auto& standings = *match.ScoreModel->GameStandings();
    // The list keeps the order of the players. A place has to be asked for and can't be taken from
    // the index: the first entry is in place 2 here.
    EXPECT_EQ(standings[0].Player, Both[0]);
    EXPECT_TRUE(standings[1].PlayerWon && !standings[0].PlayerWon && match.ScoreModel->IsWinConditionMet());
    EXPECT_EQ(PlayerStandingsUtility::GetPositionForPlayer(standings, *Both[0]), 2);
}

TEST_F(ScoreTest, AForcedWinBetweenOversDoesntChangeThePreviousOver) {
    auto match = model(RoundBasedMode(3));
    EXPECT_FALSE(over(match, {6}, {1}));
    match.ScoreModel->ForceWinForPlayer(*Both[1]);
    using Places = std::map<std::int32_t, std::int32_t>;
    const auto first = match.ScoreModel->GetScoreForPlayer(*Both[0]), second = match.ScoreModel->GetScoreForPlayer(*Both[1]);
    // These maps count overs from 0: key 0 is the over that Asha won, and key 1 is the next one,
    // decided by force for Noor. `GetRoundScoresForOver` counts from 1, so its over 2 is the one
    // with key 1, and it has no balls.
    EXPECT_EQ(first->AllStandingsForOvers, (Places{{0, 1}, {1, 2}}));
    EXPECT_EQ(second->AllStandingsForOvers, (Places{{0, 2}, {1, 1}}));
    EXPECT_TRUE(first->GetRoundScoresForOver(2).empty());
}

TEST_F(ScoreTest, ALostWicketIsReportedWithTheNumberOfItsBall) {
    PlayerScore score(0, 6);
    score.AddRoundScore({4, false});
    // The result is -1 as long as no wicket is lost. Balls count from 1, so a wicket on the second
    // ball gives 2.
    EXPECT_EQ(score.GetTurnPlayerLostWicketOn(), -1);
    score.AddRoundScore({-2, true});
    EXPECT_EQ(score.GetTurnPlayerLostWicketOn(), 2);
}

TEST_F(ScoreTest, AddingAWholeOverReplacesTheScoresOfItsBallsButDoesntChangeTheTotalScore) {
    PlayerScore score(0, 6);
    score.AddRoundScore({4, false});
    score.AddRoundScore({-2, true});
    score.AddAllRoundScoresForOver(1, {{6, false}, {6, false}, {1, false}});
    // The over now gives 6 + 6 + 1 = 13, while the total stays at 4 - 2 = 2 from the balls added
    // singly.
    EXPECT_EQ(score.GetScoreForOver(1), 13);
    EXPECT_EQ(score.TotalScore, 2);
    EXPECT_THROW(score.GetScoreForOver(2), std::out_of_range);
}

TEST_F(ScoreTest, ThePlayersWithTheLowestScoreAreInTheLastPlaces) {
    const auto third = ScriptedMatch::player("Ravi", PlayerType::AI);
    Standings standings{{Both[0], 9, {}, 1}, {Both[1], 4, {}, 2}, {third, 4, {}, 2}};
    using namespace PlayerStandingsUtility;
    // Two players share the lowest score, and the later entry of the list comes first in the
    // result.
    EXPECT_EQ(GetPlayersInLastPlaces(standings), (Players{third, Both[1]}));
    EXPECT_TRUE(IsInLastPlacesInOver(standings, *Both[1], 1));
    // Now all three have 4 runs. Nobody is behind, so nobody is in the last places.
    standings[0].Score = 4;
    EXPECT_TRUE(GetPlayersInLastPlaces(standings).empty());
    EXPECT_THROW(GetStandingsForPlayer(standings, *ScriptedMatch::player("Nobody", PlayerType::AI)), Tech::WendrockException);
}

TEST_F(ScoreTest, OutcomesAreConvertedToRuns) {
    const HeadToHeadScoreGenerator runs;
    EXPECT_EQ(runs.GenerateScore(ScoreType::Wicket), -2);
    EXPECT_EQ(runs.GenerateScore(ScoreType::Six), 6);
    EXPECT_THROW(runs.GenerateScore(ScoreType::None), std::invalid_argument);
    EXPECT_THROW(runs.GenerateScore(static_cast<ScoreType>(5)), std::logic_error);
}

TEST_F(ScoreTest, PlacesAreConvertedToOrdinalNumbers) {
    // "21th" is agreed.
    for (const auto& [number, text] : std::map<int, std::string>{{1, "1st"}, {2, "2nd"}, {3, "3rd"}, {4, "4th"}, {11, "11th"}, {21, "21th"}})
        EXPECT_EQ(ScoreUtility::FormatToOrdinalNumber(number), text);
    EXPECT_THROW(ScoreUtility::FormatToOrdinalNumber("0"), std::invalid_argument);
}

TEST_F(ScoreTest, GameSettingsHaveAFixedBinaryFormat) {
    const GameSettings settings(RoundBasedMode(3), MetaData::Instance->StadiumData.At(7), MatchMakingBracketType::Assist);
    // The bytes are written out here, so a change made in the same way to writing and reading
    // still fails the test.
    const Engine::Bytes bytes{8, 0, 0, 0, 2, 0, 2, 0, 3, 0, 6, 0, 7, 0, 0, 0, 1, 0, 0, 0};
    EXPECT_EQ(settings.ToBytes(), bytes);
    EXPECT_EQ(*GameSettings::FromBytes(bytes), settings);
}

TEST_F(ScoreTest, TheModeFactoryIgnoresTheOversOfALimitedAttemptAndRejectsTutorials) {
    EXPECT_EQ(ModeFactory::Create(ModeType::Limited_Attempt, 5), LimitedAttemptMode(1, 1));
    EXPECT_THROW(ModeFactory::Create(ModeType::Tutorial, 1), std::logic_error);
}

TEST_F(ScoreTest, ScoreSheetsCalculateTotalsAndAreReadBackFromTheirBytes) {
    OverScoreData over(6);
    EXPECT_EQ(over.LastScore(), 0);
    const int scores[] = {1, 0, 4, -2, 6, 2};
    for (std::size_t i = 0; i < 6; ++i) over.SetScoreForTurnIndex(i, scores[i]);
    EXPECT_EQ(over.TotalScoreForOver, 11);
    EXPECT_EQ(over.LastScore(), 2);
    EXPECT_EQ(over.ToBytes().size(), 32u);
    EXPECT_EQ(OverScoreData::FromBytes(over.ToBytes()).TotalScoreForOver, 11);
    auto bytes = PlayerScoreData({over, over, over}).ToBytes();
    EXPECT_EQ(bytes.size(), 112u);
    EXPECT_EQ(PlayerScoreData::FromBytes(bytes).GetOverScoreDataForOverIndex(2).LastScore(), 2);
    bytes[3] = 0x7F; // the highest byte of the number of overs
    // The changed byte claims more than two billion overs in 112 bytes, and reading has to end
    // with an error.
    EXPECT_THROW(PlayerScoreData::FromBytes(bytes), std::out_of_range);
}

TEST_F(ScoreTest, TheSkillOfASimpleBotIsReadBackFromItsBytes) {
    const auto& skill = AllAISkillData().At(7);
    // Compares addresses: reading has to return the existing entry of the table, not a copy with
    // the same values.
    EXPECT_EQ(&AISkillData::FromBytes(skill.ToBytes()), &skill);
}
