// The room service as a program of its own, for two people on two devices:  roomservice [port] [late in a hundred] [cuts in a thousand] [seed]
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/settings.h"
#include "standins/rooms/alert_mailer.h"
#include "standins/rooms/room_office.h"
#include <iostream>
#include <thread>

int main(int count, char** arguments) {
    if (count > 1 && arguments[1][0] == '-') {
        std::cout << "usage: roomservice [PORT] [LATE IN A HUNDRED] [CUTS IN A THOUSAND] [SEED]    8071 and a good network, unless they are named"
                  << std::endl;
        return 0;
    }
    const auto number = [&](int place, int absent) { return count > place ? std::atoi(arguments[place]) : absent; };
    try {
        StandIns::RoomOffice office(Engine::RoomDoor::At(number(1, 8071)), Engine::Config::Get("web_service.salt"),
                                    {number(2, 0), number(3, 0), static_cast<std::uint32_t>(number(4, 1))});
        std::cout << "Room service on port " << office.Port() << std::endl;
        while (true) {
            Engine::App::StepMeasured();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        StandIns::ExceptionEmailer::SendExceptionEmail(
            {Engine::Edition::IsStoreBuild(), true, Engine::Clock::LocalNow(), error.what(), "logs", std::to_string(number(1, 8071))});
        return 1;
    }
}
