// Tests the search for an opponent, from the choice of a stadium until the match begins.
#include "logic/data/consumable_manager.h"
#include "logic/game/lobby/opponent_search.h"
#include "tests/journeys/fault.h"
#include "tests/journeys/opponent_device.h"
#include "tests/journeys/way_home.h"

using namespace Engine;
using Logic::Globals;
using Logic::PopUpScreenType;
using Ui::StepUntil;

namespace {

struct LobbyTest : OpponentTest {
    /// A coroutine that throws an exception during a search.
    struct Part {
        std::string Place;
        int Matches = 10; // that the player has played before; 1: he still plays against scripted bots, without the room service
        int Point = 2; // number of the point (see `Fault`) at which the coroutine throws; 1: its beginning
    };
    /// Begins a search for each of the parts, which then throws. Each search must end with a message and lead to the menu, without an entry fee.
    void expectMenuAfterFaultsIn(const std::vector<Part>& parts) {
        if (!Fault::CanHappen) GTEST_SKIP();
        StartInMenu();
        const auto coins = Globals::ConsumablesManager->GetSoftCurrencyAmount();
        for (const auto& [place, matches, point] : parts) {
            SCOPED_TRACE(place);
            const Fault fault(place, point);
            Search();
            Logic::Saved<Logic::StatsDataModel>()->TotalMatches = matches; // replaces the number that `Search` has set
            const bool isTold = StepUntil([] { return Globals::PopUps->IsShowingPopUp(); }, 40);
            EXPECT_TRUE(fault.HasHappened());
            ASSERT_TRUE(isTold) << Ui::Read();
            PressBack();
            ASSERT_TRUE(IsMenuAgain());
            EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), coins);
        }
        EXPECT_TRUE(WayHome::LeadsToMatch());
        Faults.clear();
    }
    static Logic::OpponentSearch& currentSearch() { return *Tech::Transient::IterateOverTransients<Logic::OpponentSearch>().back(); }
    /// In seconds. The time limit applies first until this player is ready, and then again until the match starts.
    static constexpr float LongestWaitForFoundOpponent = 2 * Logic::OpponentSearch::MatchmakingFailTimeoutTime + 1;
    /// Runs frames until the search has found another player or a bot. Returns false if that takes longer than `seconds`.
    static bool findsOpponent(float seconds) {
        return StepUntil([] { return Match()->GameRunner != nullptr; }, seconds);
    }
};

}

TEST_F(LobbyTest, WithoutANetworkNoSearchBegins) {
    StartInMenu();
    Network::SetReach(Reach::None);
    Search(false);
    ASSERT_TRUE(WaitFor(PopUpScreenType::OK, 20));
    EXPECT_NE(Ui::Read().find("No internet"), std::string::npos);
    PressButton("OKButton");
    EXPECT_TRUE(IsMenuAgain());
}

TEST_F(LobbyTest, IfOnlyTheWebServiceIsDownThePlayersConnectionIsntBlamed) {
    StartInMenu();
    Script("web_service", "down");
    Search();
    ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, 20)) << Ui::Read();
    EXPECT_NE(Ui::Read().find("Our server isn’t responding"), std::string::npos) << Ui::Read();
}

TEST_F(LobbyTest, ASearchWithoutAnOpponentCanBeRetriedOrLeft) {
    StartInMenu();
    Search(false);
    ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, 20));
    PressButton("TryAgainButton");
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
    ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, 20)) << "the retry pop-up didn't open again after a second search without an opponent";
    PressButton(InPopUp("CloseButton"));
    EXPECT_TRUE(IsMenuAgain());

    Search(false);
    ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, 20));
    PressBack();
    EXPECT_TRUE(IsMenuAgain());
}

/// The player must not pay the entry fee.
TEST_F(LobbyTest, AnExceptionDuringTheSearchLeadsBackToTheMenu) {
    expectMenuAfterFaultsIn({{"loadScene content_download_manager.cpp", 10, 1}, // 1: if the stadium has loaded, point 2 is the coroutine's end
                             {"prepare lobby_screen_view.cpp"},
                             {"findStatus connectivity.cpp"},
                             {"connect room_server.cpp"},
                             {"connect server_manager.cpp"},
                             {"createOrJoinRoom room_game_creator.cpp"},
                             {"createOrJoinRoom bot_game_creator.cpp", 1},
                             {"AddBotPlayer bot_game_creator.cpp"},
                             {"AddLocalBotPlayer bot_game_creator.cpp", 1}});
}

TEST_F(LobbyTest, AnExceptionWhileTheMatchLoadsLeadsBackToTheMenu) {
    expectMenuAfterFaultsIn({{"LoadBattingActions batting_actions.cpp"},
                             {"LoadGame human_player_view.cpp"},
                             {"LoadGame base_bot_player_view.cpp"},
                             {"loadCamera human_player_view.cpp"},
                             {"loadContent human_player_view.cpp"},
                             {"LoadAllContent gameplay_screen_view.cpp"},
                             {"runCountDownTimerAfterDelay lobby_screen_presenter.cpp", 1},
                             {"waitForAllPlayersToBeReady client_game_runner.cpp", 1}});
}

TEST_F(LobbyTest, ASearchCanBeCancelledEvenIfDeletingItsMatchThrows) {
    StartInMenu();
    Search();
    ASSERT_TRUE(findsOpponent(20));
    Ear ear;
    for (const auto& side : Match()->GameRunner->Players)
        ear.On(std::dynamic_pointer_cast<Tech::Transient>(side)->Deleted, [] { throw std::runtime_error("too late"); });
    ear.On(Match()->GameRunner->Deleted, [] { throw std::runtime_error("too late"); });
    currentSearch().GiveUp();
    ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, 20)) << Ui::Read();
    PressBack();
    EXPECT_TRUE(IsMenuAgain());
    EXPECT_NE(Faults.find("too late"), std::string::npos) << "deleting the match hasn't thrown an exception";
    Faults.clear();
}

TEST_F(LobbyTest, AMatchThatFailedToLoadCanBeRetried) {
    if (!Fault::CanHappen) GTEST_SKIP();
    StartInMenu();
    {
        const Fault fault("loadCamera human_player_view.cpp", 2);
        Search();
        ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, 20)) << Ui::Read();
    }
    PressButton("TryAgainButton");
    EXPECT_TRUE(findsOpponent(20)) << Ui::Read();
    EXPECT_TRUE(WayHome::LeadsToMatch());
    Faults.clear();
}

/// If the search restarted, it would only request another bot from the same slow service, and would never end.
TEST_F(LobbyTest, ASearchForABotWaitsForASlowWebService) {
    StartInMenu();
    Script("web_service.seconds", "6");
    Search();
    EXPECT_TRUE(findsOpponent(60)) << "no bot was found within 60 s, although the web service responds after 6 s";
}

TEST_F(LobbyTest, EachErrorDuringTheSearchForAnOpponentShowsAMatchingMessage) {
    using Logic::ServerError;
    struct Case {
        ServerError Error;
        PopUpScreenType Type;
        const char* Words;
    };
    StartInMenu();
    for (const Case& test : {Case{ServerError::Disconnected, PopUpScreenType::OK, "Connection lost"},
                             Case{ServerError::PlayerCount_TooMany, PopUpScreenType::OK, "Connection lost"},
                             Case{ServerError::None, PopUpScreenType::OK, "Something went wrong"},
                             Case{ServerError::FailedToConnect, PopUpScreenType::TryAgain, "Our server isn’t responding"},
                             Case{ServerError::TimedOut_DataMissing, PopUpScreenType::TryAgain, "find an opponent"},
                             Case{ServerError::IncompatibleVersion, PopUpScreenType::ForceToStore, "This version no longer works"}}) {
        SCOPED_TRACE(NameOf(test.Error));
        Search();
        ASSERT_TRUE(StepUntil([] { return View::GameGlobals::ServerManager->IsConnectedToServer(); }, 20));
        currentSearch().Fail(test.Error);
        ASSERT_TRUE(WaitFor(test.Type, 20));
        EXPECT_NE(Ui::Read().find(test.Words), std::string::npos) << Ui::Read();
        if (test.Type == PopUpScreenType::ForceToStore) break; // the player can't close this pop-up
        Globals::PopUps->DismissCurrentPopup();
        ASSERT_TRUE(IsMenuAgain());
    }
}

TEST_F(LobbyTest, ABotBecomesTheOpponentIfTheSearchFindsNoOtherPlayer) {
    StartInMenu();
    Search();
    ASSERT_TRUE(findsOpponent(60));
    EXPECT_TRUE(Match()->GameRunner->IsOpponentGhost());
    const auto name = Match()->GameRunner->GetTarvelOpponent()->PlayerData->PlayerName;
    EXPECT_TRUE(StepUntil([&] { return Ui::Read().find(name) != std::string::npos; }, 1))
        << "the name of the bot that was found as the opponent isn't shown";
    EXPECT_TRUE(StepUntil([&] { return Match()->GameDeductionComplete; }, 20)) << "the match against a bot doesn't begin within 20 s";
}

TEST_F(LobbyTest, AMatchThatIsStillLoadingIsDeletedIfThePlayerReturnsToTheMenu) {
    StartInMenu();
    Search();
    ASSERT_TRUE(findsOpponent(60));
    const auto match = Match()->GameRunner;
    ASSERT_TRUE(ReturnsToMenu());
    EXPECT_TRUE(match->IsDeleted());
}

/// The opponent already knows that this player has joined. If the search ended now, the opponent would wait for a match that never begins.
TEST_F(LobbyTest, TheSearchContinuesAfterItsTimeLimitIfAnOpponentIsInTheRoom) {
    StartInMenu();
    OpponentDevice other;
    Search();
    Logic::MetaData::Instance->AllStadiums.front()->NoOpponentMax = 1; // the time limit is now exactly 1 s
    ASSERT_TRUE(StepUntil([&] { return other.Rooms->PlayersInRoomCount() == 2; }, 20));
    Wait(1.5f);
    other.Greet();
    ASSERT_TRUE(findsOpponent(2));
    EXPECT_FALSE(Match()->GameRunner->IsOpponentGhost());
}

TEST_F(LobbyTest, TheSearchEndsIfTheOpponentNeverBecomesReady) {
    StartInMenu();
    OpponentDevice other;
    Search();
    other.Greet();
    ASSERT_TRUE(findsOpponent(2));
    ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, LongestWaitForFoundOpponent));
    EXPECT_NE(Ui::Read().find("connection to your opponent"), std::string::npos) << Ui::Read();
    EXPECT_FALSE(Match()->GameRunner);
    EXPECT_FALSE(Match()->GameDeductionComplete) << "the entry fee was taken, although the opponent never became ready";
    Globals::PopUps->DismissCurrentPopup();
    EXPECT_TRUE(IsMenuAgain());
}

/// If the match began, the player would pay for it and play alone.
TEST_F(LobbyTest, NoMatchBeginsIfTheOpponentHasLeft) {
    StartInMenu();
    OpponentDevice other;
    Search();
    other.Greet();
    other.Send(Logic::ReadyForGame{});
    Wait(0.2f);
    other.Rooms->Disconnect();
    ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, LongestWaitForFoundOpponent));
    EXPECT_FALSE(Match()->GameDeductionComplete) << "the entry fee was taken, although the opponent has left before the match";
    Globals::PopUps->DismissCurrentPopup();
    EXPECT_TRUE(IsMenuAgain());
}

/// The opponent's match can begin as soon as he receives `ReadyForGame`.
TEST_F(LobbyTest, ReadyForGameIsSentOnlyWhenTheMatchHasLoaded) {
    StartInMenu();
    OpponentDevice other;
    bool isReadySent = false;
    Ear ear;
    ear.On(other.Packets.MessageReceived, [&](const Tech::Networking::NetworkMessage& message) {
        isReadySent |= Logic::TypeOf(*message.Packet) == Logic::PacketType::ReadyForGame;
    });
    Search();
    other.Greet();
    ASSERT_TRUE(findsOpponent(2));
    Match()->GameRunner->Pause(); // stops loading the match
    EXPECT_FALSE(StepUntil([&] { return isReadySent; }, 6));
    Match()->GameRunner->Resume();
    EXPECT_TRUE(StepUntil([&] { return isReadySent; }, 2));
}

TEST_F(LobbyTest, TimeInTheBackgroundCountsTowardsTheSearchsTimeLimit) {
    StartInMenu();
    Search(false);
    auto& stadium = *Logic::MetaData::Instance->AllStadiums.front();
    stadium.BotFallbackMin = 30;
    stadium.NoOpponentMax = 31;
    ASSERT_TRUE(StepUntil([] { return View::GameGlobals::ServerManager->IsConnectedToServer(); }, 20));
    EXPECT_FALSE(WaitFor(PopUpScreenType::TryAgain, 3));
    BeAway(40);
    EXPECT_TRUE(WaitFor(PopUpScreenType::TryAgain, 1));
}
