// Two players play a match on two devices, and one of them is interrupted at any moment, as in away_test.cpp. Exactly one of the two must win.
//   AWAY_EVERY=1 build/debug/test_journeys --gtest_filter='OnlineMatch*'    tries all interruptions, every 0.5 s; 10: every tenth
//   AWAY_SHARE=1/4                                                        only a quarter of them, so that four processes can share the work
//   AWAY_AT='12.5 31s'                                                    tries only this one, as printed after a failure
#include "logic/game/connection/game_disconnection_handler.h"
#include "standins/rooms/room_office.h"
#include "tests/journeys/interruptions.h"

using namespace Engine;
using Logic::Globals;

/// True in the processes of the devices and of the room service. There, connections measure simulated time, too: a match takes only seconds.
static bool isSimulated = false;

/// Replaces the function of the standard library.
std::chrono::steady_clock::time_point std::chrono::steady_clock::now() noexcept {
    timespec real{};
    if (!isSimulated) clock_gettime(CLOCK_MONOTONIC, &real);
    const auto simulated = std::chrono::duration<double>(isSimulated ? Clock::Uptime() : 0);
    return time_point(std::chrono::seconds(real.tv_sec) + std::chrono::nanoseconds(real.tv_nsec) + std::chrono::duration_cast<duration>(simulated));
}

namespace {

/// A device in a process of its own. It runs a frame whenever `Go` is called, so that both devices and the room service keep the same time.
class Phone {
public:
    /// `Spared`: the match didn't begin for him, or he played a bot. The states after it are faults, see `Faulty`.
    enum State : char { Searches, Plays, IsAway, Won, Lost, Spared, Robbed, Miscounted, SawNoResult, HadErrors };
    enum Order : char { RunATurn, ComeBack, End };

    explicit Phone(const std::function<void(Phone&)>& live) {
        if (::pipe(_orders.data()) != 0 || ::pipe(_states.data()) != 0) throw std::runtime_error("There are no more pipes");
        _process = ::fork();
        const bool isDevice = _process == 0;
        ::close(_orders[isDevice ? 1 : 0]); // otherwise, `get` would wait for ever if the other process has crashed
        ::close(_states[isDevice ? 0 : 1]);
        if (!isDevice) return;
        isSimulated = true;
        live(*this);
        ::_exit(0);
    }
    // in the process of the room service, and `Quit` in the test
    void Go(Order order = RunATurn) const { put(_orders[1], order); }
    void AwaitEndOfTurn() { _state = static_cast<State>(get(_states[0])); }
    State Now() const { return _state; }
    bool IsOver() const { return _state >= Won; }
    void Quit() const {
        Go(End);
        ::waitpid(_process, nullptr, 0);
        ::close(_orders[1]);
        ::close(_states[0]);
    }
    // on the device
    Order Wait() const {
        const auto order = static_cast<Order>(get(_orders[0]));
        if (order == End) ::_exit(0);
        return order;
    }
    void Tell(State state) const { put(_states[1], state); }

private:
    /// If the other process has crashed, the next `get` notices it.
    static void put(int pipe, char word) { std::ignore = ::write(pipe, &word, 1); }
    static char get(int pipe) {
        char word{};
        if (::read(pipe, &word, 1) != 1) ::_exit(Crashed);
        return word;
    }
    static constexpr int Crashed = 255;
    std::array<int, 2> _orders{}, _states{};
    pid_t _process = 0;
    State _state = Searches;
};

struct OnlineMatch : InterruptedTest {
    OnlineMatch() {
        Set("room_service.address", "127.0.0.1:" + std::to_string(_port));
        Set("debug.Matchmaking", "false"); // players meet regardless of their trophies
        StartInMenu();
        ::signal(SIGPIPE, SIG_IGN); // otherwise, this process would also end if a device crashes
    }
    static constexpr float Turn = 4 * Frame; // the devices exchange messages every 0.2 s

    /// Instead of a number of seconds: the first player is interrupted when he has sent his last packet of a decided match. He has more runs.
    static constexpr double InTheEnd = -1;
    static bool hasSentAll() {
        const auto match = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner;
        const auto* side = match && match->IsDecided() ? dynamic_cast<const Logic::LocalSide*>(match->HumanPlayerView.get()) : nullptr;
        return side && side->GameDisconnectionManager->IsReadySent;
    }
    /// Turns this process, a copy of the test's process, into the device of the first or second player.
    void become(int number) {
        const auto own = Files::DataFolder() + "-" + std::to_string(number);
        LogTo(own + ".txt");
        Host::Hand::Seed = static_cast<std::uint32_t>(number); // with equal taps, the match would never end
        Dice::Seed(static_cast<std::uint64_t>(number));
        Tech::Random::Seed(static_cast<std::uint32_t>(number));
        if (number == 1) return; // the copied game already runs with the first player's data
        End();
        std::filesystem::remove_all(own);
        std::filesystem::create_directories(own);
        Files::SetDataFolder(own);
        StartInMenu();
    }
    /// Begins an interruption. Returns whether the player has left the app.
    bool beginInterruption(const Interruption& one) {
        if (one.SecondsAway == 0) {
            DelayReplies(one.SecondsUntilReply);
            return false;
        }
        NoteAbsence(one.SecondsAway);
        App::Pause(true);
        return true;
    }
    /// Plays a match, and returns to the menu. The first player is interrupted `after` seconds in the match.
    void live(const Phone& phone, int number, const Interruption& one, double after) {
        become(number);
        const bool isFirstBetter = after == InTheEnd || static_cast<int>(after) % 2 == 0; // so that winners are interrupted as often as losers
        Host::Robot robot((number == 1) == isFirstBetter ? 20 : 100, 1), next(40, 1);
        const auto match = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
        const auto before = Belongings::Now()["coins"];
        std::optional<double> begun, interrupted;
        std::optional<Phone::State> result;
        bool isAway = false, isSpared = true;
        for (double due = Clock::Uptime();; due += Turn) {
            const bool comesBack = phone.Wait() == Phone::ComeBack;
            if (!begun && match->GameRunner) begun = due;
            if (number == 1 && begun && !interrupted && (after == InTheEnd ? hasSentAll() : due > *begun + after)) {
                interrupted = due;
                isAway = beginInterruption(one);
            }
            if (isAway) {
                const double rest = *interrupted + one.SecondsAway - due; // of the absence
                if (!comesBack && rest >= 0) {
                    Clock::Advance(Turn);
                    phone.Tell(Phone::IsAway);
                    continue;
                }
                if (comesBack) { // skips the rest
                    Clock::Advance(rest);
                    due += rest;
                }
                isAway = false;
                App::Pause(false);
            }
            while (Clock::Uptime() < due) { // a press of the robot takes several frames
                (result ? next : robot).Step();
                StepAndLook();
            }
            if (!result && HasMatchBegun()) isSpared = match->GameRunner->IsOpponentGhost();
            if (!result && begun && !match->GameRunner && WayHome::IsHome()) {
                result = isSpared && Faults.empty() ? Phone::Spared : judge(Belongings::Now()["coins"] - before, interrupted.has_value());
                ShortenSearch();
            }
            // in the end, he must be able to play again
            phone.Tell(!begun ? Phone::Searches : result && HasMatchBegun() ? *result : Phone::Plays);
        }
    }
    /// `coins`: what the player has won or lost.
    Phone::State judge(std::int64_t coins, bool wasInterrupted) const {
        const auto& stadium = *Logic::MetaData::Instance->AllStadiums.front();
        if (!Faults.empty()) return Phone::HadErrors;
        if (!HasSeen("GameRewards") && !HasSeen("NetworkConnection") && !HasSeen("NetworkConnectionBackground")) return Phone::SawNoResult;
        if (coins != std::int64_t{HasWon ? stadium.Prize : 0} - stadium.EntryFee) return Phone::Miscounted;
        if (!HasWon && wasInterrupted && !MayLoseMatch && !MatchEnd.empty()) return Phone::Robbed;
        return HasWon ? Phone::Won : Phone::Lost;
    }

    /// Lets the two players play a match. Returns what is wrong; empty: nothing.
    std::string meet(const Interruption& interruption, double after) {
        Phone one([&](Phone& phone) { live(phone, 1, interruption, after); });
        Phone other([&](Phone& phone) { live(phone, 2, interruption, after); });
        const bool canPreventMatch = after != InTheEnd && after < 10; // the match begins 5 s after the players have met; 10 leaves a margin
        // the room service runs in a third process, because a game runs in this one
        const pid_t service = ::fork();
        if (service == 0) ::_exit(serve(one, other, interruption.SecondsAway, canPreventMatch));
        int status = 0;
        ::waitpid(service, &status, 0);
        one.Quit();
        other.Quit();
        if (status != 0) return WIFEXITED(status) && WEXITSTATUS(status) < static_cast<int>(std::size(Faulty)) ? Faulty[WEXITSTATUS(status)] : "crashes";
        for (const char* number : {"-1", "-2"}) { // after a fault, the logs are kept
            std::filesystem::remove_all(Files::DataFolder() + number);
            std::filesystem::remove(Files::DataFolder() + number + ".txt");
        }
        return "";
    }
    /// Results of `serve`. From `FaultOnPhone` on, they stand for the faults in `Phone::State`, in the same order.
    enum Outcome { NoFault, BothHaveWon, NobodyHasWon, HasNoEnd, FaultOnPhone };
    static constexpr const char* Faulty[] = {"",
                                             "both have won",
                                             "nobody has won",
                                             "the match has no end",
                                             "an interruption costs the match",
                                             "the coins don't fit the result",
                                             "a player sees no result",
                                             "a device reports errors"};
    /// Runs the room service and both devices until the match is over. `canPreventMatch`: true if the interruption comes so early that the players
    /// may not play each other. Returns the index of the fault in `Faulty`.
    int serve(Phone& one, Phone& other, double secondsAway, bool canPreventMatch) {
        isSimulated = true;
        End();
        ::StandIns::RoomOffice office(RoomAcceptor::At(_port), Config::Get("web_service.salt"));
        for (float passed = 0; !(one.IsOver() && other.IsOver()); passed += Turn) {
            if (passed > 900) return HasNoEnd;
            // nothing more happens until he returns
            const bool isSkipped = secondsAway >= 3600 && one.Now() == Phone::IsAway && other.IsOver();
            if (isSkipped) Clock::Advance(secondsAway);
            one.Go(isSkipped ? Phone::ComeBack : Phone::RunATurn);
            other.Go();
            App::Step(Turn);
            one.AwaitEndOfTurn();
            other.AwaitEndOfTurn();
        }
        if (const auto worst = std::max(one.Now(), other.Now()); worst > Phone::Spared) return FaultOnPhone + (worst - Phone::Robbed);
        const int won = (one.Now() == Phone::Won) + (other.Now() == Phone::Won), lost = (one.Now() == Phone::Lost) + (other.Now() == Phone::Lost);
        if (won == 0 && (lost > 0 || !canPreventMatch)) return NobodyHasWon;
        return won == 2 ? BothHaveWon : NoFault;
    }
    const int _port = RoomAcceptor::At(0)->Port(); // a free port
};

}

TEST_F(OnlineMatch, ExactlyOneOfTwoPlayersWinsWheneverOneOfThemIsInterrupted) {
    Plan("30.0 4s");
    int matches = 0;
    for (int moment = 0; moment < 2 * 180; ++moment) // a match takes about three minutes
        for (const auto& one : DueAt(moment)) {
            const auto fault = meet(one, moment / 2.);
            EXPECT_EQ(fault, "") << "AWAY_AT='" << one.Name << "'";
            ++matches;
        }
    ExpectAllTried();
    std::cout << matches << " matches" << std::endl;
}

/// The opponent has all scores, and his match has ended as lost. After an hour, the service no longer knows the room and can't confirm them.
TEST_F(OnlineMatch, AWinnerWhoLeavesTheAppRightAfterHisLastBallStillWins) { EXPECT_EQ(meet({"", 3600}, InTheEnd), ""); }
