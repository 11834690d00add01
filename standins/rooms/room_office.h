#pragma once
#include "engine/net/room_hub.h"
#include "engine/net/room_link.h"
#include <memory>
#include <random>

namespace StandIns {

/// Offers a room hub to games on other devices. Frames of the program keep it going.
class RoomOffice {
public:
    /// How bad the network is that it plays.
    struct Weather {
        int LateInAHundred = 0;      // messages to a game that come 0.1 to 0.4 s late, with all behind them
        int CutsInAThousand = 0;     // messages from a game at which its connection breaks for 1 to 10 s
        std::uint32_t Seed = 1;
    };

    /// `salt` is the one by which players prove who they are.
    RoomOffice(std::unique_ptr<Engine::RoomAcceptor> acceptor, std::string salt, Weather weather);
    RoomOffice(std::unique_ptr<Engine::RoomAcceptor> acceptor, std::string salt) : RoomOffice(std::move(acceptor), std::move(salt), Weather()) {}
    ~RoomOffice();

    int Port() const;
    /// Breaks a player's connection, and keeps him out for so long.
    void Cut(const std::string& player, double seconds);
    /// Known players, and links of whom nobody knows yet.
    std::size_t GuestCount() const;
    std::size_t StrangerCount() const;

private:
    struct State;
    std::unique_ptr<State> _state;
};

}
