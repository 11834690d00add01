// Runs the stand-in room service as a separate program, for matches between several devices.
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/settings.h"
#include "engine/core/text.h"
#include "standins/rooms/alert_mailer.h"
#include "standins/rooms/room_office.h"
#include <iostream>
#include <limits>
#include <thread>

int main(int count, char** arguments) {
    // Port, late, cuts and seed, in the order of the arguments; `Highest` has the same order.
    // Omitted arguments keep these defaults: `roomservice 0 5` takes any free port, delays 5 of
    // 100 messages, and leaves cuts at 0 and the seed at 1.
    int numbers[] = {8071, 0, 0, 1};
    constexpr int Highest[] = {65535, 100, 1000, std::numeric_limits<int>::max()};
    for (int i = 0; i + 1 < count; ++i) {
        const std::string word = arguments[i + 1];
        // A fifth argument counts as invalid, so the check below stops before it reads past the
        // end of `Highest`.
        const auto number = i < 4 ? Engine::ParseInt(word) : std::nullopt;
        if (!number || *number < 0 || *number > Highest[i]) {
            const bool isHelp = word == "--help" || word == "-h";
            (isHelp ? std::cout : std::cerr)
                << "usage: roomservice [PORT] [LATE] [CUTS] [SEED]    default: port 8071, no simulated network faults\n"
                   "PORT: up to 65535; 0: any free port\n"
                   "LATE: how many of 100 messages to a game are delayed\n"
                   "CUTS: how many of 1000 messages from a game break its connection\n"
                   "SEED: the same seed gives the same random faults\n";
            return isHelp ? 0 : 2;
        }
        numbers[i] = static_cast<int>(*number);
    }
    const auto [port, late, cuts, seed] = numbers;
    try {
        StandIns::RoomOffice office(Engine::RoomAcceptor::At(port), Engine::Config::Get("web_service.salt"),
                                    {late, cuts, static_cast<std::uint32_t>(seed)});
        std::cout << "Room service on port " << office.Port() << std::endl;
        // Ends only through an exception. The pause limits the loop to 200 frames per second.
        while (true) {
            Engine::App::StepMeasured();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    } catch (const std::exception& error) {
        // Printed first, because sending the email can block for up to a minute. `office` has
        // already been destroyed here.
        std::cerr << error.what() << std::endl;
        StandIns::ExceptionEmailer::SendExceptionEmail(
            {Engine::Edition::IsStoreBuild(), true, Engine::Clock::LocalNow(), error.what(), "logs", std::to_string(port)});
        return 1;
    }
}
