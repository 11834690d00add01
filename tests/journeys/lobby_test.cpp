#include "engine/core/json.h"
#include "engine/core/services.h"
#include "engine/net/room_hub.h"
#include "host/robot.h"
#include "logic/networking/front_end_dev_options_logic.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/game/connection/game_disconnection_handler.h"
#include "logic/game/lobby/opponent_search.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/room_connection_manager.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/fault.h"
#include "tests/journeys/match_fixture.h"
#include "tests/journeys/way_home.h"
#include "tests/logic/game/scripted_side.h"
#include "view/core/game_globals.h"
#include "view/game/server_manager.h"
#include "view/screens/game/head_to_head_gameplay_screen_view.h"

using Engine::Ref;
using Logic::Globals;
using Logic::PopUpScreenType;
using Logic::SectionType;

namespace {

/// An opponent on another device. He already waits in a room.
struct Other {
    Ref<Logic::RoomConnectionManager> Rooms = Tech::New<Logic::RoomConnectionManager>(Engine::Services::Get<Engine::RoomService>().NewClient());
    Tech::Networking::RoomPacketManager Packets{Rooms->Client};

    Other() {
        Logic::FrontEndDevOptionsLogic::Matchmaking = false; // players meet regardless of their trophies
        Packets.Connect(0);
        Rooms->Connect("other");
        EXPECT_TRUE(Engine::Ui::StepUntil([&] { return Rooms->Client->IsConnected(); }));
        Rooms->JoinRoom({Logic::MetaData::Instance->AllStadiums.front()->ID, 0, 20, 20});
        EXPECT_TRUE(Engine::Ui::StepUntil([&] { return Rooms->PlayersInRoomCount() == 1; }));
    }
    ~Other() {
        Logic::FrontEndDevOptionsLogic::Matchmaking = true;
        Rooms->Delete();
    }
    static constexpr const char* Session = "session of Ravi";
    void Say(const Ref<Logic::Packet>& packet) { Packets.SendPacket(packet, ""); }
    static std::uint32_t Card() { return Logic::PlayerCardDeck::CreateDefaultPlayerDeck().CharacterDeckCardIDs.front(); }
    static Ref<Logic::Packet> Bowler() { return Logic::ToPacket(Logic::BowlerSelectionData{Session, Card(), 1}); }
    static Ref<Logic::Packet> Batter() { return Logic::ToPacket(Logic::BatSelectionData{Session, Card(), 1}); }
    /// Sends the opponent's picks for the first over: bowler and batter.
    void Pick() {
        Say(Bowler());
        Say(Batter());
    }
    /// Sends the opponent's data as soon as the player has joined the room.
    void Greet() {
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return Rooms->PlayersInRoomCount() == 2; }, 20));
        Say(std::make_shared<Logic::Packet>(static_cast<std::uint32_t>(Logic::PacketType::OpponentData),
                                            ScriptedMatch::player("Ravi", Logic::PlayerType::Human)->ToBytes()));
    }
};

struct Ear : Engine::Listener {
    using Engine::Listener::On;
};

struct LobbyTest : MatchFixture {
    /// Begins a search for an opponent, with a time limit of 1 to 2 s. The player has completed his first matches, so he can meet other people.
    /// `endsInVain`: the search doesn't even find a bot.
    void Search(bool endsInVain) {
        Logic::Saved<Logic::StatsDataModel>()->TotalMatches = 10;
        auto& stadium = *Logic::MetaData::Instance->AllStadiums.front();
        stadium.BotFallbackMin = 1;
        stadium.BotFallbackMax = endsInVain ? 0 : 9;
        stadium.NoOpponentMax = 2;
        Globals::SectionController->TransitionToSection(SectionType::Game, "LobbyTest");
    }
    /// A coroutine that throws an exception during a search. `Matches`: number of matches that the player has played before. `Time`: at which of its
    /// points (see `Fault`) the coroutine throws; 1: when it begins.
    struct Part {
        std::string Place;
        int Matches = 10;
        int Time = 2;
    };
    void EndsInMenuWithoutAnyOf(const std::vector<Part>& parts) {
        if (!Fault::CanHappen) GTEST_SKIP();
        StartInMenu();
        const auto coins = Globals::ConsumablesManager->GetSoftCurrencyAmount();
        for (const auto& [place, matches, time] : parts) {
            SCOPED_TRACE(place);
            const Fault fault(place, time);
            Search(false);
            Logic::Saved<Logic::StatsDataModel>()->TotalMatches = matches;
            const bool isTold = Engine::Ui::StepUntil([] { return Globals::PopUps->IsShowingPopUp(); }, 40);
            EXPECT_TRUE(fault.HasHappened());
            ASSERT_TRUE(isTold) << Engine::Ui::Read();
            PressBack();
            ASSERT_TRUE(isMenuAgain());
            EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), coins);
        }
        EXPECT_TRUE(WayHome::LeadsToMatch());
        Faults.clear();
    }
    /// Searches for an opponent, finds `other`, and begins the match.
    void Meet(Other& other) {
        Search(false);
        other.Greet();
        other.Say(Logic::ToPacket(Logic::ReadyForGame{}));
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return Match()->GameDeductionComplete; }, 20)) << "the match doesn't begin within 20 s";
    }
    /// Plays against `other` in a match with a single over, until the player has batted it.
    Ref<View::HumanPlayerView> BatOnlyOver(Other& other) {
        Meet(other);
        Match()->GameRunner->GameModel.Settings->Mode.NumberOfOvers = 1;
        other.Pick();
        const auto player = Player();
        Host::Robot robot(60, 0); // hits some balls, but not only sixes
        EXPECT_TRUE(Engine::Ui::StepUntil([&] { return robot.Step(), !player->OversCompleted.empty(); }, 180));
        return player;
    }
    /// Runs frames until the search has found another player or a bot. Returns false if that takes longer than `seconds`.
    static bool findsOpponent(float seconds) {
        return Engine::Ui::StepUntil([] { return Match()->GameRunner != nullptr; }, seconds);
    }
    /// Waits for the menu. Returns false if it doesn't open, or if the match still exists.
    static bool isMenuAgain() { return WaitFor(SectionType::FrontEnd) && !View::GameGlobals::ServerManager->Server && !Match()->GameRunner; }
    static bool returnsToMenu() {
        Globals::SectionController->TransitionToSection(SectionType::FrontEnd, "LobbyTest");
        return isMenuAgain();
    }
};
}

TEST_F(LobbyTest, WithoutANetworkNoSearchBegins) {
    StartInMenu();
    Engine::Network::SetReach(Engine::Reach::None);
    Search(true);
    ASSERT_TRUE(WaitFor(PopUpScreenType::OK, 20));
    EXPECT_NE(Engine::Ui::Read().find("No internet"), std::string::npos);
    PressButton("OKButton");
    EXPECT_TRUE(isMenuAgain());
}

TEST_F(LobbyTest, IfOnlyTheWebServiceIsDownThePlayersConnectionIsntBlamed) {
    StartInMenu();
    Script("web_service", "down");
    Search(false);
    ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, 20)) << Engine::Ui::Read();
    EXPECT_NE(Engine::Ui::Read().find("Our server isn’t responding"), std::string::npos) << Engine::Ui::Read();
}

TEST_F(LobbyTest, ASearchWithoutAnOpponentCanBeRetriedOrLeft) {
    StartInMenu();
    Search(true);
    ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, 20));
    PressButton("TryAgainButton");
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
    ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, 20)) << "the retry pop-up didn't open again after a second search without an opponent";
    PressButton(InPopUp("CloseButton"));
    EXPECT_TRUE(isMenuAgain());

    Search(true);
    ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, 20));
    PressBack();
    EXPECT_TRUE(isMenuAgain());
}

/// The player must not pay the entry fee.
TEST_F(LobbyTest, AnExceptionDuringTheSearchLeadsBackToTheMenu) {
    EndsInMenuWithoutAnyOf({{"loadScene content_download_manager.cpp", 10, 1}, // 1: if the stadium has loaded, point 2 is the coroutine's end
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
    EndsInMenuWithoutAnyOf({{"LoadBattingActions batting_actions.cpp"},
                            {"LoadGame human_player_view.cpp"},
                            {"LoadGame base_bot_player_view.cpp"},
                            {"loadCamera human_player_view.cpp"},
                            {"loadAudio human_player_view.cpp"},
                            {"LoadAllContent gameplay_screen_view.cpp"},
                            {"runCountDownTimerAfterDelay lobby_screen_presenter.cpp", 1},
                            {"waitForAllPlayersToBeReady client_game_runner.cpp", 1}});
}

TEST_F(LobbyTest, ASearchCanBeCancelledEvenIfDeletingItsMatchThrows) {
    StartInMenu();
    Search(false);
    ASSERT_TRUE(findsOpponent(20));
    Ear ear;
    for (const auto& side : Match()->GameRunner->Players)
        ear.On(std::dynamic_pointer_cast<Tech::Transient>(side)->Deleted, [] { throw std::runtime_error("too late"); });
    ear.On(Match()->GameRunner->Deleted, [] { throw std::runtime_error("too late"); });
    Engine::App::Guard([] { Tech::Transient::IterateOverTransients<Logic::OpponentSearch>().back()->GiveUp(); });
    ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, 20)) << Engine::Ui::Read();
    PressBack();
    EXPECT_TRUE(isMenuAgain());
    Faults.clear();
}

TEST_F(LobbyTest, AMatchThatFailedToLoadCanBeRetried) {
    if (!Fault::CanHappen) GTEST_SKIP();
    StartInMenu();
    {
        const Fault fault("loadCamera human_player_view.cpp", 2);
        Search(false);
        ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, 20)) << Engine::Ui::Read();
    }
    PressButton("TryAgainButton");
    EXPECT_TRUE(findsOpponent(20)) << Engine::Ui::Read();
    EXPECT_TRUE(WayHome::LeadsToMatch());
    Faults.clear();
}

/// If the search restarted, it would only request another bot from the same slow service, and would never end.
TEST_F(LobbyTest, ASearchForABotWaitsForASlowWebService) {
    StartInMenu();
    Script("web_service.seconds", "6");
    Search(false);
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
                             Case{ServerError::IncompatibleVersion, PopUpScreenType::ForceToStore, ""}}) {
        SCOPED_TRACE(Engine::NameOf(test.Error));
        Search(false);
        ASSERT_TRUE(Engine::Ui::StepUntil([] { return View::GameGlobals::ServerManager->IsConnectedToServer(); }, 20));
        Tech::Transient::IterateOverTransients<Logic::OpponentSearch>().back()->Fail(test.Error);
        ASSERT_TRUE(WaitFor(test.Type, 20));
        EXPECT_NE(Engine::Ui::Read().find(test.Words), std::string::npos) << Engine::Ui::Read();
        if (test.Type == PopUpScreenType::ForceToStore) break; // the player can't close this pop-up
        Globals::PopUps->DismissCurrentPopup();
        ASSERT_TRUE(isMenuAgain());
    }
}

TEST_F(LobbyTest, ABotBecomesTheOpponentIfTheSearchFindsNoOtherPlayer) {
    StartInMenu();
    Search(false);
    ASSERT_TRUE(findsOpponent(60));
    EXPECT_TRUE(Match()->GameRunner->IsOpponentGhost());
    const auto name = Match()->GameRunner->GetTarvelOpponent()->PlayerData->PlayerName;
    EXPECT_TRUE(Engine::Ui::StepUntil([&] { return Engine::Ui::Read().find(name) != std::string::npos; }, 1))
        << "the name of the bot that was found as the opponent isn't shown";
    EXPECT_TRUE(Engine::Ui::StepUntil([&] { return Match()->GameDeductionComplete; }, 20)) << "the match against a bot doesn't begin within 20 s";
}

TEST_F(LobbyTest, AMatchThatIsStillLoadingIsDeletedIfThePlayerReturnsToTheMenu) {
    StartInMenu();
    Search(false);
    ASSERT_TRUE(findsOpponent(60));
    const auto match = Match()->GameRunner;
    Engine::App::Step(1 / 60.f);
    Globals::SectionController->TransitionToSection(SectionType::FrontEnd, "LobbyTest");
    ASSERT_TRUE(WaitFor(SectionType::FrontEnd));
    EXPECT_TRUE(match->IsDeleted());
}

/// The opponent already knows that this player has joined. If the search ended now, the opponent would wait for a match that never begins.
TEST_F(LobbyTest, TheSearchContinuesAfterItsTimeLimitIfAnOpponentIsInTheRoom) {
    StartInMenu();
    Other other;
    Search(false);
    Logic::MetaData::Instance->AllStadiums.front()->NoOpponentMax = 1;
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return other.Rooms->PlayersInRoomCount() == 2; }, 20));
    Wait(1.5f);
    other.Greet();
    ASSERT_TRUE(findsOpponent(2));
    EXPECT_FALSE(Match()->GameRunner->IsOpponentGhost());
}

/// An opponent who has waited too long claims the win. A player who may have caused the delay must accept this claim; otherwise both would win. Any
/// other player must ignore the claim; otherwise the opponent could end the match whenever he likes.
TEST_F(LobbyTest, AnOpponentsClaimToHaveWonIsAcceptedOnlyIfThisPlayerWasInterrupted) {
    StartInMenu();
    const auto drop = [] {
        auto& hub = dynamic_cast<Engine::RoomHub&>(Engine::Services::Get<Engine::RoomService>());
        hub.Drop(*View::GameGlobals::RoomConnectionManager->Client, Engine::RoomDisconnect::ServerTimeout);
    };
    const auto standStill = [] {
        for (int i = 0; i < 10; ++i) Engine::App::StepFor(0.5);
    };
    const auto takeCall = [] { BeAway(4); };
    const auto loseRoom = [drop](double secondsAway) {
        return [=] {
            View::GameGlobals::RoomConnectionManager->Client->SetPlayerTtl(1);
            Engine::Network::SetReach(Engine::Reach::None);
            drop();
            Engine::Clock::Advance(secondsAway);
            Wait(0.2f);
            Engine::Network::SetReach(Engine::Reach::Local);
        };
    };
    const auto sleepAndLoseRoom = [loseRoom] {
        Engine::App::StepFor(101);
        loseRoom(0)();
    };
    for (const auto& [name, happens, words] : {std::tuple<const char*, std::function<void()>, const char*>{"no interruption", [] {}, ""},
                                               {"a lost connection", drop, "Your network was too weak"},
                                               {"a frozen phone", standStill, "You were away"},
                                               {"a phone call", takeCall, "You were away"},
                                               {"a restarted room service", loseRoom(0), "Our server restarted"},
                                               {"a place in the room that has expired", loseRoom(101), "You were away"},
                                               {"a phone that was frozen until its place had expired", sleepAndLoseRoom, "You were away"}}) {
        SCOPED_TRACE(name);
        Other other;
        Meet(other);

        happens();
        const auto own = Logic::Saved<Logic::PlayerDataModel>()->PlayerSessionID;
        other.Say(Logic::ToPacket(Logic::PlayerStateChange{own, Logic::PlayerState::Disconnected}));
        EXPECT_EQ(Engine::Ui::StepUntil([] { return Globals::PopUps->IsShowingPopUp(); }, 3), *words != 0);
        EXPECT_NE(Engine::Ui::Read().find(words), std::string::npos) << Engine::Ui::Read();
        Globals::PopUps->DismissCurrentPopup();
        EXPECT_TRUE(returnsToMenu());
    }
}

TEST_F(LobbyTest, TheSearchEndsIfTheOpponentNeverBecomesReady) {
    StartInMenu();
    Other other;
    Search(false);
    other.Greet();
    ASSERT_TRUE(findsOpponent(2));
    ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, 2 * Logic::OpponentSearch::MatchmakingFailTimeoutTime + 1));
    EXPECT_NE(Engine::Ui::Read().find("connection to your opponent"), std::string::npos) << Engine::Ui::Read();
    EXPECT_FALSE(Match()->GameRunner);
    EXPECT_FALSE(Match()->GameDeductionComplete) << "the entry fee was taken, although the opponent never became ready";
    Globals::PopUps->DismissCurrentPopup();
    EXPECT_TRUE(isMenuAgain());
}

/// If the match began, the player would pay for it and play alone.
TEST_F(LobbyTest, NoMatchBeginsIfTheOpponentHasLeft) {
    StartInMenu();
    Other other;
    Search(false);
    other.Greet();
    other.Say(Logic::ToPacket(Logic::ReadyForGame{}));
    Wait(0.2f);
    other.Rooms->Disconnect();
    ASSERT_TRUE(WaitFor(PopUpScreenType::TryAgain, 2 * Logic::OpponentSearch::MatchmakingFailTimeoutTime + 1));
    EXPECT_FALSE(Match()->GameDeductionComplete) << "the entry fee was taken, although the opponent has left before the match";
    Globals::PopUps->DismissCurrentPopup();
    EXPECT_TRUE(isMenuAgain());
}

/// The opponent's match can begin as soon as he receives `ReadyForGame`.
TEST_F(LobbyTest, ReadyForGameIsSentOnlyWhenTheMatchHasLoaded) {
    StartInMenu();
    Other other;
    bool isTold = false;
    Ear ear;
    ear.On(other.Packets.MessageReceived, [&](const Tech::Networking::NetworkMessage& message) {
        isTold = isTold || Logic::TypeOf(*message.Packet) == Logic::PacketType::ReadyForGame;
    });
    Search(false);
    other.Greet();
    ASSERT_TRUE(findsOpponent(2));
    Match()->GameRunner->Pause(); // stops loading the match
    EXPECT_FALSE(Engine::Ui::StepUntil([&] { return isTold; }, 6));
    Match()->GameRunner->Resume();
    EXPECT_TRUE(Engine::Ui::StepUntil([&] { return isTold; }, 2));
}

TEST_F(LobbyTest, TimeInTheBackgroundCountsTowardsTheSearchsTimeLimit) {
    StartInMenu();
    Search(true);
    auto& stadium = *Logic::MetaData::Instance->AllStadiums.front();
    stadium.BotFallbackMin = 30;
    stadium.NoOpponentMax = 31;
    ASSERT_TRUE(Engine::Ui::StepUntil([] { return View::GameGlobals::ServerManager->IsConnectedToServer(); }, 20));
    EXPECT_FALSE(WaitFor(PopUpScreenType::TryAgain, 3));
    BeAway(40);
    EXPECT_TRUE(WaitFor(PopUpScreenType::TryAgain, 1));
}

/// The game sends a recording of the opponent to the web service. Other players will meet him as a bot that leaves the match at the same ball.
TEST_F(LobbyTest, OnlyTheWinnerReportsThatTheOpponentHasLeft) {
    std::string sent;
    AnswerAt("/api/tarvel/opponent/set", [&](const Engine::HttpRequest& request) {
        sent = Engine::Json::Parse(Engine::ToString(request.Body)).At("DisconnectBall").Text;
        return Engine::HttpReply{Engine::HttpOutcome::Ok, 200, Engine::ToBytes("{}")};
    });
    StartInMenu();
    for (const auto& [hasWon, ball] : {std::pair(true, "2"), {false, "0"}}) {
        SCOPED_TRACE(hasWon);
        sent.clear();
        Other other;
        Meet(other);
        other.Pick();
        Host::Robot robot(30, 0);
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return robot.Step(), Match()->GameRunner->GameModel.CurrentTurn == 2; }, 60));
        for (const std::uint32_t round : {1, 2}) other.Say(Logic::ToPacket(Logic::PlayerRoundScore{Other::Session, round, {}}));
        Wait(0.4f);
        const auto handler = Player()->GameDisconnectionManager;
        hasWon ? handler->DisconnectAndGiveWin("LobbyTest") : handler->DisconnectFromTimeout("LobbyTest");
        Wait(0.4f);
        EXPECT_EQ(sent, ball);
        Globals::PopUps->DismissCurrentPopup();
        ASSERT_TRUE(returnsToMenu());
    }
}

TEST_F(LobbyTest, AnOpponentCantSendScoresInThePlayersName) {
    StartInMenu();
    Other other;
    Meet(other);
    other.Pick();
    Host::Robot robot(30, 0);
    const auto bats = [] { return Match()->GameRunner->GameModel.CurrentTurn == 2; };
    ASSERT_TRUE(PlayUntil(robot, bats, 60));
    other.Say(Logic::ToPacket(Logic::PlayerRoundScore{Player()->PlayerData->PlayerSessionID, 6, {}}));
    Wait(0.4f);
    EXPECT_FALSE(Player()->HasScore(6)) << "a forged packet from the opponent has set this player's score";
}

/// The opponent was slow, so his over ends only at the time limit. His last balls are still being shown when the game first checks who has caused the
/// delay.
TEST_F(LobbyTest, ThePlayerDoesntLoseWhileTheEndOfTheOpponentsOverIsShown) {
    StartInMenu();
    Other other;
    Meet(other);
    other.Pick();
    const auto player = Player();
    Host::Robot robot(30, 0);
    const auto play = [&](const std::function<bool()>& isOver, float seconds) {
        return Engine::Ui::StepUntil([&] { return isOver() || (robot.Step(), false); }, seconds);
    };
    const std::vector<Logic::RoundScore> balls(6);
    const auto sayScore = [&](std::uint32_t ball) { other.Say(Logic::ToPacket(Logic::PlayerRoundScore{Other::Session, ball, balls[ball - 1]})); };
    Match()->GameRunner->GameModel.Settings->Mode.NumberOfOvers = 1;
    bool isToldAtOnce = false;
    Ear ear;
    ear.On(other.Packets.MessageReceived, [&](const Tech::Networking::NetworkMessage& message) {
        if (Logic::TypeOf(*message.Packet) == Logic::PacketType::ReadyToContinueGame) isToldAtOnce = player->IsWatchingOpponent();
    });
    ASSERT_TRUE(play([&] { return Match()->GameRunner->GameModel.CurrentTurn == 2; }, 60));
    for (const std::uint32_t ball : {1, 2, 3, 4, 5}) sayScore(ball);
    ASSERT_TRUE(play([&] { return !player->OversCompleted.empty(); }, 120));
    player->TotalOverTimer->UpdateTimer(player->TotalOverTimer->DurationInMilliSeconds() - 50);
    play([] { return false; }, 0.4f);
    sayScore(6);
    other.Say(Logic::ToPacket(Logic::EndOfPlayerOver{Other::Session, 1, balls}));
    EXPECT_TRUE(play([&] { return Match()->EarlyDisconnectException || player->GameIsReadyToContinue; }, 20));
    EXPECT_FALSE(Match()->EarlyDisconnectException) << "the player has lost the match while the end of the opponent's over was shown";
    EXPECT_TRUE(isToldAtOnce) << "`ReadyToContinueGame` wasn't sent while the player was still watching the opponent's over";
}

/// The opponent's device already has all scores and ends the match as lost. If the winner lost it, too, the match would have no winner.
TEST_F(LobbyTest, TheWinnerOfADecidedMatchMayLeaveTheAppBeforeTheCelebration) {
    StartInMenu();
    for (const bool isRoomGone : {false, true}) {
        SCOPED_TRACE(isRoomGone ? "the player returns when his place in the room has expired" : "the player returns after 31 s");
        Other other;
        const auto player = BatOnlyOver(other);
        const auto runner = Match()->GameRunner;
        other.Say(Logic::ToPacket(Logic::EndOfPlayerOver{Other::Session, 1, std::vector<Logic::RoundScore>(6)}));
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return runner->IsDecided() && player->GameDisconnectionManager->IsReadySent; }, 5));
        if (isRoomGone) View::GameGlobals::RoomConnectionManager->Client->SetPlayerTtl(0);
        BeAway(isRoomGone ? 120 : 31);
        EXPECT_TRUE(Engine::Ui::StepUntil([&] { return runner->IsDeleted(); }, 30)) << "the match doesn't end";
        EXPECT_FALSE(Match()->EarlyDisconnectException);
        EXPECT_TRUE(Logic::Saved<Logic::StatsDataModel>()->WinLossResults.front());
        Wait(3);
        ASSERT_TRUE(returnsToMenu());
    }
}

/// The opponent has closed the app after his last ball, so he has lost. Without him, the match must still have a winner.
TEST_F(LobbyTest, APlayerWithFewerRunsWinsIfTheOpponentHasLeftEvenIfHeLooksAtAnotherApp) {
    StartInMenu();
    Other other;
    const auto player = BatOnlyOver(other);
    const auto runner = Match()->GameRunner;
    other.Say(Logic::ToPacket(Logic::EndOfPlayerOver{Other::Session, 1, std::vector(6, Logic::RoundScore{6})}));
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return runner->IsDecided() && player->GameDisconnectionManager->IsReadySent; }, 5));
    BeAway(31);
    EXPECT_TRUE(Engine::Ui::StepUntil([&] { return runner->IsDeleted(); }, 120)) << "the match doesn't end";
    EXPECT_TRUE(Logic::Saved<Logic::StatsDataModel>()->WinLossResults.front());
}

/// The match must continue soon after the time limit, even if the small camera image still shows the opponent's balls.
TEST_F(LobbyTest, TheResultOfALateOverShowsAllRunsOfTheOpponent) {
    StartInMenu();
    Other other;
    const auto player = BatOnlyOver(other);
    const auto runner = Match()->GameRunner;
    player->TotalOverTimer->UpdateTimer(player->TotalOverTimer->DurationInMilliSeconds() - 50);
    Wait(12);
    other.Say(Logic::ToPacket(Logic::EndOfPlayerOver{Other::Session, 1, std::vector(6, Logic::RoundScore{6})}));
    other.Say(Logic::ToPacket(Logic::ReadyToContinueGame{Other::Session, 1}));
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return runner->IsDeleted(); }, 10));
    Wait(1.7f);
    const auto screens = Tech::Transient::IterateOverTransients<View::HeadToHeadGameplayScreenView>();
    ASSERT_FALSE(screens.empty());
    const auto& parts = View::LayoutOf<View::HeadToHeadGameplayLayout>(screens.back()->Physical->SceneObject);
    EXPECT_EQ(parts.OpponenetScoreText->Value(), "36");
}

/// The opponent claims the win if a pick is missing 14.5 s after the end of an over, 10.5 s after both bowlers were picked, or 9 s after the match
/// has begun, on his device.
TEST_F(LobbyTest, APlayerWhoWasAwayBetweenTwoPicksPicksBeforeTheOpponentClaimsTheWin) {
    StartInMenu();
    Other other;
    Search(false);
    std::map<Logic::PacketType, double> heard; // when the player's last packet of each type arrived at the opponent
    Ear ear;
    ear.On(other.Packets.MessageReceived,
           [&](const Tech::Networking::NetworkMessage& message) { heard[Logic::TypeOf(*message.Packet)] = Engine::Clock::Uptime(); });
    const auto hears = [&](Logic::PacketType type) {
        return Engine::Ui::StepUntil([&, now = Engine::Clock::Uptime()] { return heard[type] >= now; }, 25);
    };
    const auto wait = [](double seconds) { Wait(static_cast<float>(seconds)); };
    using Packet = Ref<Logic::Packet>;
    // Each absence lasts `seconds`. The opponent continues when he sends `packet`. Returns when the player's device continues.
    const auto leaveApp = [&](double seconds, const Packet& packet) {
        Engine::App::Pause(true);
        other.Say(packet);
        Engine::Clock::Advance(seconds);
        Engine::App::Pause(false);
        return Engine::Clock::Uptime();
    };
    const auto loseNetwork = [&](double seconds, const Packet& packet) {
        Engine::Network::SetReach(Engine::Reach::None);
        auto& hub = dynamic_cast<Engine::RoomHub&>(Engine::Services::Get<Engine::RoomService>());
        hub.Drop(*View::GameGlobals::RoomConnectionManager->Client, Engine::RoomDisconnect::ServerTimeout);
        other.Say(packet);
        wait(seconds);
        Engine::Network::SetReach(Engine::Reach::Local);
        return Engine::Clock::Uptime();
    };
    const auto leaveLater = [&](double seconds, const Packet& packet) {
        const double now = Engine::Clock::Uptime();
        other.Say(packet);
        wait(1);
        leaveApp(seconds, Logic::ToPacket(Logic::EmojiMessage{"other", {}}));
        return now;
    };
    const auto freezeLater = [&](double seconds, const Packet& packet) {
        const double now = Engine::Clock::Uptime();
        other.Say(packet);
        wait(4);
        Engine::Clock::Advance(seconds - 0.2); // a simulated clock only advances by the 0.2 s that a long frame counts
        Engine::App::StepFor(seconds);
        return now;
    };

    const auto ready = [](std::uint32_t over) { return Logic::ToPacket(Logic::ReadyToContinueGame{Other::Session, over}); };
    const auto finishOver = [&](std::uint32_t over) {
        other.Say(Other::Batter());
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return Player()->OverSince.has_value(); }, 20));
        EXPECT_TRUE(!Player()->HasScore(1) && Player()->CurrentOverBallStates.empty()) << "the last over's scores are still there";
        EXPECT_FALSE(Player()->DoingEarlyRoundEnds) << "after a late over, all later balls of the player end with 0 runs";
        Player()->GameDisconnectionManager->UpdateBackgroundTime(12); // allowed in each over
        Player()->DoingEarlyRoundEnds = true; // ends all balls of the player with 0 runs
        const std::vector<Logic::RoundScore> balls(6, {over % 2 == 0 ? 1 : -2, over % 2 != 0}); // the players win in turn
        other.Say(Logic::ToPacket(Logic::EndOfPlayerOver{Other::Session, over, balls}));
        ASSERT_TRUE(hears(Logic::PacketType::ReadyToContinueGame)) << Engine::Ui::Read();
    };

    struct Case {
        const char* Name;
        std::function<double(double, const Packet&)> GoAway;
        double Seconds, PickArrives; // `PickArrives`: in seconds after the opponent has continued
    };
    const auto check = [&](const Case& test, const Packet& packet, Logic::PacketType pick, double secondsUntilClaim) {
        SCOPED_TRACE(test.Name);
        const double start = Engine::Clock::Uptime(), continued = test.GoAway(test.Seconds, packet);
        ASSERT_TRUE(hears(pick)) << Engine::Ui::Read();
        EXPECT_NEAR(heard[pick] - start, test.PickArrives, 0.2);
        // If the opponent has continued only when this device did, his pick may arrive this late.
        wait(continued + secondsUntilClaim - 3 - Engine::Clock::Uptime());
        EXPECT_FALSE(Match()->EarlyDisconnectException) << "the player's device has ended the match";
    };
    other.Greet();
    ASSERT_TRUE(hears(Logic::PacketType::ReadyForGame));
    check({"before the first pick", leaveApp, 6, 7.5}, Logic::ToPacket(Logic::ReadyForGame{}), Logic::PacketType::BowlerSelection, 9);
    Match()->GameRunner->GameModel.Settings->Mode.NumberOfOvers = 7;
    check({"between the picks", leaveApp, 6, 9}, Other::Bowler(), Logic::PacketType::BatSelection, 10.5);
    std::uint32_t over = 0;
    for (const Case& test :
         {Case{"left the app before the opponent continued", leaveApp, 8, 13}, Case{"had no network when the opponent continued", loseNetwork, 8, 13},
          Case{"left the app during the pause after the over", leaveLater, 4, 10.7},
          Case{"the app froze during the pause after the over", freezeLater, 4, 13}}) {
        finishOver(++over);
        if (HasFatalFailure()) return;
        check(test, ready(over), Logic::PacketType::BowlerSelection, 14.5);
        check({"the app froze during the batter's pick", freezeLater, 4, 8}, Other::Bowler(), Logic::PacketType::BatSelection, 10.5);
    }

    // If he was away for too long, he must accept the opponent's claim, although a new over has begun for him.
    finishOver(++over);
    leaveApp(13, ready(over));
    wait(1.5);
    EXPECT_FALSE(Match()->EarlyDisconnectException);
    other.Say(Logic::ToPacket(Logic::PlayerStateChange{Player()->PlayerData->PlayerSessionID, Logic::PlayerState::Disconnected}));
    wait(0.2);
    EXPECT_TRUE(Match()->EarlyDisconnectException) << "both players have won";
}

/// If this device was away, it receives the opponent's score before it begins the ball itself.
TEST_F(LobbyTest, AnOpponentsScoreThatArrivesBeforeTheBallBeginsIsCountedOnce) {
    StartInMenu();
    Other other;
    Meet(other);
    const auto until = [](const std::function<bool()>& isReached) { return Engine::Ui::StepUntil(isReached, 60); };
    const auto runner = Match()->GameRunner;
    runner->GameModel.Settings->Mode.NumberOfOvers = 3;
    const auto player = Player();
    std::vector<Logic::RoundScore> balls;
    const auto sayScore = [&](std::uint32_t ball, int runs) {
        balls.push_back({runs});
        other.Say(Logic::ToPacket(Logic::PlayerRoundScore{Other::Session, ball, {runs}}));
    };
    const auto endOver = [&] {
        other.Say(Logic::ToPacket(Logic::EndOfPlayerOver{Other::Session, 1, balls}));
        other.Say(Logic::ToPacket(Logic::ReadyToContinueGame{Other::Session, 1}));
    };

    other.Pick();
    ASSERT_TRUE(until([&] { return player->OverSince.has_value(); }));
    player->DoingEarlyRoundEnds = true; // ends all balls of the player with 0 runs
    for (const std::uint32_t ball : {1, 2, 3, 4, 5, 6}) sayScore(ball, 0);
    endOver();
    ASSERT_TRUE(until([&] { return player->GameIsReadyToContinue; }));
    sayScore(1, 6); // the super ball, which begins on this device only after a pause
    endOver();
    ASSERT_TRUE(until([&] { return runner->GameModel.InSuperBall; }));
    EXPECT_FALSE(player->DoingEarlyRoundEnds) << "the super ball ends with 0 runs before it is bowled";
    ASSERT_TRUE(until([&] { return runner->GameModel.CurrentOver == 2; })) << Engine::Ui::Read();

    other.Say(Other::Bowler());
    ASSERT_TRUE(until([&] { return player->GetPreviousBatIDs().size() == 2; }));
    other.Say(Other::Batter());
    sayScore(1, 4);
    ASSERT_TRUE(until([&] { return player->OverSince && player->BallsSince; }));
    Wait(0.5f);
    const auto score = Match()->GameScorerModel().GetScoreForPlayer(*runner->GetTarvelOpponent()->PlayerData);
    EXPECT_EQ(score->ScoreForCurrentOver(), 4);
    EXPECT_EQ(score->TotalScore, 6 + 4);

    int strikes = 0;
    Ear ear;
    ear.On(View::HumanPlayerView::PlayerHasHitBall,
           [&](const Logic::PlayerBallStrike& strike) { strikes += strike.PlayerSessionID == Other::Session; });
    other.Say(Logic::ToPacket(Logic::PlayerBallStrike{Other::Session, 0, 0, 1, 1, 0, 0, "l"}));
    EXPECT_TRUE(Engine::Ui::StepUntil([&] { return strikes == 1; }, 2)) << "the opponent's shots aren't shown";
}

TEST_F(LobbyTest, APlayerWinsIfHisOpponentLeavesBeforeTheFirstBall) {
    StartInMenu();
    Other other;
    Meet(other);
    other.Rooms->Disconnect();
    Host::Robot robot(30, 0);
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return robot.Step(), Logic::CurrentSectionType() == SectionType::FrontEnd; }, 180)) << Engine::Ui::Read();
    EXPECT_TRUE(Logic::Saved<Logic::StatsDataModel>()->WinLossResults.front());
}
