// Two players play a match on two devices, and one of them leaves the app at any moment. Exactly one of the two must win.
//   AWAY_EVERY=1 build/debug/test_journeys --gtest_filter='OnlineMatch*' leaves after each 0.5 s of the match; 10: after each 5 s
//   AWAY_SHARE=1/4                                                     only a quarter of the absences, so that four processes can share the work
//   AWAY_AT='12.5 31'                                                  only this absence, as printed after a failure
#include "engine/core/services.h"
#include "logic/data/models/player_data_model.h"
#include "standins/rooms/room_office.h"
#include "tests/journeys/interruptions.h"
#include <arpa/inet.h>
#include <netinet/in.h>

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

/// How the first player leaves the app: how many seconds after he has found his opponent, and for how many seconds.
struct Absence {
    double After = 0, Seconds = 0;
    /// Whether he bats better than the opponent.
    bool IsBetter = true;
};

/// A device in a process of its own. It runs a frame whenever `Go` is called, so that both devices and the room service keep the same time.
class Phone {
public:
    /// `Robbed`: the player has lost because of a short absence that the rules allow. `PlayedBot`: the match didn't begin, and he played a bot instead.
    enum State : char { Searches, Plays, IsAway, Won, Lost, Robbed, Undecided, PlayedBot };

    explicit Phone(const std::function<void(Phone&)>& live) {
        if (::pipe(_orders.data()) != 0 || ::pipe(_states.data()) != 0) throw std::runtime_error("There are no more pipes");
        _process = ::fork();
        if (_process != 0) return;
        isSimulated = true;
        live(*this);
        ::_exit(0);
    }
    // in the test
    void Go() const { put(_orders[1], Searches); }
    State Ran() { return _state = get(_states[0]); }
    State Now() const { return _state; }
    bool IsOver() const { return _state >= Won; }
    void End() const {
        put(_orders[1], Won); // the device's process ends
        ::waitpid(_process, nullptr, 0);
        for (const int end : {_orders[0], _orders[1], _states[0], _states[1]}) ::close(end);
    }
    // on the device
    void Wait() const {
        if (get(_orders[0]) == Won) ::_exit(0);
    }
    void Tell(State state) const { put(_states[1], state); }

private:
    static void put(int pipe, State state) {
        if (::write(pipe, &state, 1) != 1) ::_exit(1);
    }
    static State get(int pipe) {
        State state{};
        if (::read(pipe, &state, 1) != 1) ::_exit(1); // the other process has ended
        return state;
    }
    std::array<int, 2> _orders{}, _states{};
    pid_t _process = 0;
    State _state = Searches;
};

struct OnlineMatch : InterruptedTest {
    static constexpr float Turn = 4 * Frame; // the devices exchange messages every 0.2 s

    static int freePort() {
        const int door = ::socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        ::bind(door, reinterpret_cast<sockaddr*>(&address), size);
        ::getsockname(door, reinterpret_cast<sockaddr*>(&address), &size);
        ::close(door);
        return ntohs(address.sin_port);
    }

    /// Plays a match, and returns to the menu. Leaves the app once, if `absence` is set.
    void live(const Phone& phone, int number, const Absence& absence) {
        const auto own = Files::DataFolder() + "-" + std::to_string(number);
        std::filesystem::remove_all(own);
        std::filesystem::create_directories(own);
        const int log = ::open((own + ".txt").c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
        ::dup2(log, STDOUT_FILENO);
        ::dup2(log, STDERR_FILENO);
        ShowLog();
        Host::Hand::Seed = static_cast<std::uint32_t>(number); // with equal taps, the match would never end
        Dice::Seed(static_cast<std::uint64_t>(number));
        Tech::Random::Seed(static_cast<std::uint32_t>(number));
        if (number == 2) { // another player
            End();
            Files::SetDataFolder(own);
            StartInMenu();
        }
        Host::Robot robot((number == 1) == absence.IsBetter ? 20 : 100, 1);
        const auto match = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
        const auto before = Belongings::Now()["coins"];
        std::optional<double> begun, left;
        bool hasReturned = false, isAgainstBot = false;
        for (double due = Clock::Uptime();; due += Turn) {
            phone.Wait();
            if (!begun && match->GameRunner) begun = due;
            if (number == 1 && absence.Seconds > 0 && begun && !left && due > *begun + absence.After) {
                left = due;
                NoteAbsence(absence.Seconds);
                App::Pause(true);
            }
            if (left && !hasReturned && due > *left + absence.Seconds) {
                hasReturned = true;
                App::Pause(false);
            }
            if (left && !hasReturned) {
                Clock::Advance(Turn);
                phone.Tell(Phone::IsAway);
                continue;
            }
            while (Clock::Uptime() < due) { // a press of the robot takes several frames
                robot.Step();
                StepAndLook();
            }
            const auto change = Belongings::Now()["coins"] - before;
            const bool isOver = begun && !match->GameRunner && WayHome::IsHome();
            const auto loss = left && !MayLoseMatch && !MatchEnd.empty() ? Phone::Robbed : Phone::Lost;
            if (match->GameRunner) isAgainstBot = match->GameRunner->IsOpponentGhost();
            phone.Tell(!begun         ? Phone::Searches
                       : !isOver      ? Phone::Plays
                       : isAgainstBot ? Phone::PlayedBot
                       : change > 0   ? Phone::Won
                       : change < 0   ? loss
                                      : Phone::Undecided);
        }
    }

    /// Lets the two players play a match. Returns what is wrong; empty: nothing.
    std::string meet(const Absence& absence) {
        Phone one([&](Phone&phone) { live(phone, 1, absence); }), other([&](Phone&phone) { live(phone, 2, absence); });
        // the room service runs in a third process, because a game runs in this one
        const pid_t service = ::fork();
        if (service == 0) ::_exit(serve(one, other));
        int status = 0;
        ::waitpid(service, &status, 0);
        one.End();
        other.End();
        return !WIFEXITED(status) || WEXITSTATUS(status) >= static_cast<int>(std::size(Faulty)) ? "crashes" : Faulty[WEXITSTATUS(status)];
    }
    static constexpr const char* Faulty[] = {
        "", "both have won", "both have lost", "the match has no end", "a short absence costs the match", "the coins are the same as before"};
    int serve(Phone& one, Phone& other) {
        isSimulated = true;
        End();
        ::StandIns::RoomOffice office(RoomAcceptor::At(_port), Config::Get("web_service.salt"));
        for (float passed = 0; !(one.IsOver() && other.IsOver()); passed += Turn) {
            if (passed > 900) return 3;
            one.Go();
            other.Go();
            App::Step(Turn);
            one.Ran(); // if the app is suspended, the service notices its silence
            other.Ran();
        }
        const auto is = [&](Phone::State state) { return (one.Now() == state) + (other.Now() == state); };
        return is(Phone::Robbed) ? 4 : is(Phone::Undecided) ? 5 : is(Phone::Won) == 2 ? 1 : is(Phone::Lost) == 2 ? 2 : 0;
    }
    const int _port = freePort();
};

}

TEST_F(OnlineMatch, ExactlyOneOfTwoPlayersWinsWheneverOneOfThemLeavesTheApp) {
    Set("room_service.address", "127.0.0.1:" + std::to_string(_port));
    Set("debug.Matchmaking", "false"); // players meet regardless of their trophies
    StartInMenu();
    const char *every = std::getenv("AWAY_EVERY"), *at = std::getenv("AWAY_AT"), *share = std::getenv("AWAY_SHARE");
    int part = 0, parts = 1, number = 0;
    if (share) std::sscanf(share, "%d/%d", &part, &parts);
    std::vector<Absence> all{{30, 4}};
    if (at) std::sscanf(at, "%lf %lf", &all[0].After, &all[0].Seconds);
    else if (every) {
        all = {{}};
        for (int moment = 0; moment < 2 * 180; moment += std::stoi(every)) // a match takes about three minutes
            for (const double seconds : {4, 31, 200})
                if (number++ % parts == part % parts) all.push_back({moment / 2., seconds});
    }
    for (auto& one : all) {
        one.IsBetter = static_cast<int>(one.After) % 2 == 0;
        const auto fault = meet(one);
        EXPECT_EQ(fault, "") << "AWAY_AT='" << one.After << " " << one.Seconds << "'";
    }
    if (every) std::cout << all.size() << " matches" << std::endl;
}
