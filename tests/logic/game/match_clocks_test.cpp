// Tests who wins a match that has stalled.
#include "logic/game/connection/match_clocks.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/game/connection/game_disconnection_handler.h"
#include "logic/game/pick_steps.h"
#include "tests/logic/game/room_match_fixture.h"

using namespace Logic;
using Engine::Ref;
using Engine::RoomDisconnect;

namespace {

constexpr float Never = 1000; // seconds; no test takes so long

/// Tests the time limits of one side, in a match in which neither side does anything.
struct VerdictTest : RoomMatchTest, Engine::Listener {
    WatchedSide Side;
    Ref<ScriptedSide> Own, Opponent;
    Ref<MatchClocks> Clocks;
    std::string Verdict;
    float Passed = 0;

    VerdictTest() {
        const auto model = Globals::ScreenModels->GetDataModel<GameScreenModel>();
        model->GameRunner = std::dynamic_pointer_cast<ClientGameRunner>(meet().GameRunner);
        Rooms->UpdateRoomOptionsAfterLobbyCompleted();
        Own = Factory->Made.at(0);
        Opponent = Factory->Made.at(1);
        Side.GameDisconnectionManager = Tech::New<GameDisconnectionHandler>(Side, model, Server);
        Clocks = Tech::New<MatchClocks>(Side, model, Server, ModeType::RoundBased);
        On(Server->Disconnected,
           [this](DisconnectionReason reason) { Verdict += reason == DisconnectionReason::ClientForcedTimeout ? "won" : "lost"; });
    }

    /// From now on, the match ends when its server is disconnected.
    void BeginMatch() {
        Saved<OnBoardingDataModel>()->OnBoardingState = OnBoardingStates::Tutorial_Match_Loading; // in this state, no screen shows the loss
        Side.GameDisconnectionManager->SetGameReady();
    }
    /// Runs until there is a verdict, but not longer than `seconds`. From second `cutOff` to second `back`, this device has no network. `onReturn` is
    /// called when the network returns.
    void Wait(float seconds, float cutOff = Never, float back = Never, const std::function<void()>& onReturn = {}) {
        constexpr float frame = 0.05f;
        bool wasCutOff = false;
        for (Passed = 0; Passed < seconds && Verdict.empty(); Passed += frame) {
            const bool isCutOff = Passed >= cutOff && Passed < back;
            Engine::Network::SetReach(isCutOff ? Engine::Reach::None : Engine::Reach::Local);
            if (isCutOff && Rooms->Client->IsConnected()) Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
            if (std::exchange(wasCutOff, isCutOff) && !isCutOff && onReturn) onReturn();
            step(1, frame);
        }
    }
};

/// A case in which the opponent claims that this side has lost.
struct ClaimCase {
    const char* Name;
    bool HasDropped; // true: the connection is lost for a moment at the start of the over
    float SecondsBatting; // from the over's first ball until the claim; 0: the first ball hasn't begun
    double SecondsStoodStill;
    const char* Verdict;
    float SecondsInBackground = 0, SecondsLoading = 0;
};
struct ClaimTest : VerdictTest, testing::WithParamInterface<ClaimCase> {};

struct PickCase {
    const char* Name;
    float CutOff, Back;
    bool HasOpponentPicked;
    const char* Verdict;
};
struct PickVerdictTest : VerdictTest, testing::WithParamInterface<PickCase> {};

struct OverCase {
    const char* Name;
    bool HasOpponentLeft, IsDecisive;
    float CutOff, Back;
    const char* Verdict;
    float Earliest, Latest;
    bool IsSuperBall = false;
};
struct OverVerdictTest : VerdictTest, testing::WithParamInterface<OverCase> {};

/// The player leaves the app 10 s before the time limit of an over that doesn't decide the match.
struct AbsenceCase {
    const char* Name;
    bool HasBatted, HasOpponentBatted;
    double Seconds;
    /// The opponent's packets arrive after the reconnect.
    bool IsOpponentThere;
    const char* Verdict;
    bool IsReady = false; // true: this side was ready for the next over before the player left
};
struct AbsenceTest : VerdictTest, testing::WithParamInterface<AbsenceCase> {};

template <class Case> std::string nameOf(const testing::TestParamInfo<Case>& info) { return info.param.Name; }

}

INSTANTIATE_TEST_SUITE_P(Claims, ClaimTest,
                         testing::Values(ClaimCase{"NeverAway", false, 0, 0, ""}, ClaimCase{"JustBack", true, 25, 0, "lost"},
                                         ClaimCase{"BackForALongTime", true, 35, 0, ""}, ClaimCase{"FrozeForAMoment", false, 0, 1.5, ""},
                                         ClaimCase{"FreezesRepeatedly", false, 0, 3, "lost"}, ClaimCase{"TookACall", false, 0, 0, "lost", 6},
                                         ClaimCase{"LookedAtAMessage", false, 0, 0, "", 1}, ClaimCase{"StillLoading", false, 0, 0, "lost", 0, 94},
                                         ClaimCase{"LoadedForALongTime", false, 60, 0, "lost", 0, 30},
                                         ClaimCase{"LoadedNormally", false, 80, 0, "", 0, 10},
                                         ClaimCase{"StillLoadingBeforeAWinCanBeClaimed", false, 0, 0, "", 0, 70}),
                         nameOf<ClaimCase>);

/// If a device that has kept the opponent waiting rejected the claim, both players would win. If all devices accepted such claims, cheats could
/// always win.
TEST_P(ClaimTest, TheOpponentsClaimToHaveWonIsAcceptedOnlyIfThisDeviceMayHaveKeptHimWaiting) {
    Globals::ScreenModels->GetDataModel<GameScreenModel>()->Player = Own->PlayerData;
    BeginMatch();
    Side.GameDisconnectionManager->RefreshForRoundStart();
    if (GetParam().HasDropped) Hub.Drop(*Rooms->Client, RoomDisconnect::ServerTimeout);
    Clocks->StartOver();
    Wait(GetParam().SecondsLoading);
    if (GetParam().SecondsBatting > 0) Clocks->StartBalls();
    Wait(GetParam().SecondsBatting);
    const double before = Engine::App::MissedSeconds();
    while (Engine::App::MissedSeconds() - before < GetParam().SecondsStoodStill) Engine::App::StepFor(0.5);
    Side.GameDisconnectionManager->UpdateBackgroundTime(GetParam().SecondsInBackground);
    Other->Send(ToPacket(PlayerStateChange{Own->PlayerData->PlayerSessionID, PlayerState::Disconnected}));
    step(5);
    EXPECT_EQ(Verdict, GetParam().Verdict);
}

TEST_F(VerdictTest, AMatchIsLostIfItsRoomIsGoneAfterAReconnect) {
    BeginMatch();
    Rooms->Client->SetPlayerTtl(1); // ms
    Wait(5, 1, 2);
    EXPECT_EQ(Verdict, "lost");
    EXPECT_LT(Passed, 3);
}

/// The network is lost at `CutOff` and returns at `Back`, in seconds since the beginning of the pick.
INSTANTIATE_TEST_SUITE_P(Picks, PickVerdictTest,
                         testing::Values(PickCase{"TheOpponentIsGone", Never, Never, false, "won"},
                                         PickCase{"DroppedRightAfterThePick", 5.2f, Never, false, "lost"},
                                         PickCase{"DroppedAfterTheFirstCheck", 7.5f, Never, false, "lost"},
                                         PickCase{"AwayAtTheFirstCheckOnly", 6, 8, true, ""}),
                         nameOf<PickCase>);

TEST_P(PickVerdictTest, IfAPickTakesTooLongAConnectedPlayerWinsAndADisconnectedPlayerLosesUnlessHeReconnects) {
    Own->ValidateSelectedBowler(Own->Mode);
    if (GetParam().HasOpponentPicked) Own->SetBowlingDataForRound(Own->SelectedBowlerID, 1);
    Clocks->StartPick(true);
    Wait(PickSteps::SecondsUntilAsked + 4, GetParam().CutOff, GetParam().Back);
    EXPECT_EQ(Verdict, GetParam().Verdict);
}

/// All times are in seconds, counted from 1 s before the over's clock runs out. This side has batted. The packet at the end of the opponent's over
/// arrives when this device reconnects, or never.
INSTANTIATE_TEST_SUITE_P(Overs, OverVerdictTest,
                         testing::Values(OverCase{"TheOpponentIsGone", true, false, Never, Never, "won", 2, 5},
                                         OverCase{"TheOpponentIsGoneInTheLastOver", true, true, Never, Never, "won", 16, 20},
                                         OverCase{"TheOpponentIsGoneInASuperBall", true, false, Never, Never, "won", 16, 20, true},
                                         OverCase{"TheOpponentIsGoneAfterAShortConnectionLoss", true, false, 0.2f, 0.6f, "won", 12, 16},
                                         OverCase{"CutOff", false, false, 0.5f, Never, "lost", 6, 7},
                                         OverCase{"CutOffForAMoment", false, false, 0.5f, 3.5f, "", 0, Never},
                                         OverCase{"CutOffInTheLastOver", false, true, 0.5f, Never, "lost", 16, 17},
                                         OverCase{"BackInTheLastOver", false, true, 0.5f, 14, "", 0, Never}),
                         nameOf<OverCase>);

TEST_P(OverVerdictTest, InTheDecisiveOverADisconnectedPlayerGetsMoreTimeToReconnect) {
    const auto runner = Globals::ScreenModels->GetDataModel<GameScreenModel>()->GameRunner;
    if (GetParam().IsDecisive) // one of three overs is won, so the next one can decide the match
        runner->GameModel.ScoreModel->GetScoreForPlayer(*Own->PlayerData)->UpdateStandingForCurrentOver(1);
    runner->GameModel.InSuperBall = GetParam().IsSuperBall;
    Clocks->StartOver();
    Clocks->StartBalls();
    Own->OversCompleted = {1};
    Side.TotalOverTimer->UpdateTimer(Side.TotalOverTimer->DurationInMilliSeconds() - 1000);
    Wait(25, GetParam().CutOff, GetParam().Back, [this] {
        if (GetParam().HasOpponentLeft) return;
        Opponent->OversCompleted = {1};
        Own->GameIsReadyToContinue = Opponent->GameIsReadyToContinue = true;
    });
    EXPECT_EQ(Verdict, GetParam().Verdict);
    EXPECT_GE(Passed, GetParam().Earliest);
    EXPECT_LE(Passed, GetParam().Latest);
}

INSTANTIATE_TEST_SUITE_P(Absences, AbsenceTest,
                         testing::Values(AbsenceCase{"WhileBatting", false, false, 15, false, "lost"},
                                         AbsenceCase{"AfterTheLastBall", true, false, 15, false, "won"},
                                         AbsenceCase{"AfterTheLastBallForLong", true, false, 40, false, "won"},
                                         AbsenceCase{"AfterTheLastBallUntilShortlyBeforeTheTimeLimit", true, false, 9.5, false, "won"},
                                         AbsenceCase{"WhileThePresentOpponentBats", true, false, 15, true, ""},
                                         AbsenceCase{"WhileTheOpponentWaits", true, true, 31, true, "lost"},
                                         AbsenceCase{"WhileTheOpponentIsntReady", true, true, 31, false, "won", true}),
                         nameOf<AbsenceCase>);

TEST_P(AbsenceTest, APlayerWhoHasBattedDoesntLoseToAnOpponentWhoHasLeft) {
    Clocks->StartOver();
    Clocks->StartBalls();
    if (GetParam().HasBatted) Own->OversCompleted = {1};
    if (GetParam().HasOpponentBatted) Opponent->OversCompleted = {1};
    Own->GameIsReadyToContinue = GetParam().IsReady;
    Side.TotalOverTimer->UpdateTimer(Side.TotalOverTimer->DurationInMilliSeconds() - 10'000);
    Clocks->OnApplicationPause(true);
    Engine::Clock::Advance(GetParam().Seconds);
    Clocks->OnApplicationPause(false);
    EXPECT_LT(Side.TotalOverTimer->RemainingTimeInSeconds(), 1) << "the absence doesn't count towards the over's time limit";
    Wait(60, 0, 3, [this] {
        if (!GetParam().IsOpponentThere) return;
        Opponent->OversCompleted = {1};
        Own->GameIsReadyToContinue = Opponent->GameIsReadyToContinue = true;
    });
    EXPECT_EQ(Verdict, GetParam().Verdict);
}

/// If the packet at the end of the opponent's over arrives in the frame in which the late over is judged, this side is ready only in the next frame.
TEST_F(VerdictTest, AnOverThatTakesTooLongIsJudgedAgainAfterTheOpponentsBallsWereShown) {
    Clocks->StartOver();
    Clocks->StartBalls();
    Own->OversCompleted = Opponent->OversCompleted = {1};
    Side.TotalOverTimer->UpdateTimer(Side.TotalOverTimer->DurationInMilliSeconds() - 1000);
    Side.IsWatching = true;
    Wait(6); // in this time, the over is judged twice
    Side.IsWatching = false;
    Wait(10);
    EXPECT_EQ(Verdict, "lost");
    EXPECT_GE(Passed, 2);
    EXPECT_LE(Passed, 4.5f);
}

/// If both players leave the match after a pick, the one who returns must win, because otherwise both would lose.
TEST_F(VerdictTest, APlayerWhoHasPickedMayLeaveTheAppUntilTheOpponentHasPicked) {
    for (const bool isBowler : {true, false}) {
        SCOPED_TRACE(isBowler ? "the opponent picks a bowler late" : "the opponent never picks a batter");
        if (isBowler) Own->ValidateSelectedBowler(Own->Mode);
        else Own->ValidateSelectedBat(Own->Mode);
        Clocks->StartPick(isBowler);
        Clocks->OnApplicationPause(true);
        Engine::Clock::Advance(31);
        Clocks->OnApplicationPause(false);
        EXPECT_EQ(Verdict, "");
        if (isBowler) Own->SetBowlingDataForRound(Own->SelectedBowlerID, 1);
        Wait(10);
        EXPECT_EQ(Verdict, isBowler ? "" : "won");
    }
}

/// The packet that lets the opponent continue waits on this device until the reconnect. If the player's next pick was shortened nevertheless, he
/// would hardly have time for it.
TEST_F(VerdictTest, AfterAConnectionLossAPickIsShortenedOnlyIfTheOpponentMayHaveContinued) {
    for (const bool isSentOffline : {false, true}) {
        SCOPED_TRACE(isSentOffline ? "the opponent can continue after the reconnect" : "the opponent may have continued during the interruption");
        if (!isSentOffline) Clocks->LetOpponentContinue();
        Wait(1, 0, Never);
        if (isSentOffline) Clocks->LetOpponentContinue();
        Wait(9, 0, 8);
        Clocks->BeginPause(1.7f, 1.7f);
        Wait(1.7f);
        if (isSentOffline) EXPECT_EQ(Clocks->SecondsLeftForPick(), PickSteps::SecondsForPick);
        else EXPECT_LT(Clocks->SecondsLeftForPick(), 1);
        Wait(5); // so that the next case begins a new interruption
    }
}
