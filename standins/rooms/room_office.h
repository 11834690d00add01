#pragma once
#include "engine/net/room_hub.h"
#include "engine/net/room_link.h"
#include <memory>
#include <random>

namespace StandIns {

/// Makes a `RoomHub` available to games on other devices. Runs in the frames of the program.
class RoomOffice {
public:
    /// Simulated network faults.
    struct Weather {
        int LateInAHundred = 0;      // percentage of messages to a game that are delayed by 0.1 to 0.4 s, with all that follow them
        int CutsInAThousand = 0;     // of 1,000 messages from a game, how many break its connection for 1 to 10 s
        std::uint32_t Seed = 1;
    };

    /// `salt`: the secret with which games prove their player's identity.
    RoomOffice(std::unique_ptr<Engine::RoomAcceptor> acceptor, std::string salt, Weather weather);
    RoomOffice(std::unique_ptr<Engine::RoomAcceptor> acceptor, std::string salt) : RoomOffice(std::move(acceptor), std::move(salt), Weather()) {}
    ~RoomOffice();

    int Port() const;
    /// Breaks a player's connection and refuses new ones for this time.
    void Cut(const std::string& player, double seconds);
    /// Number of known players, and of links that haven't sent their `Hello` yet.
    std::size_t GuestCount() const;
    std::size_t StrangerCount() const;

private:
    struct State;
    std::unique_ptr<State> _state;
};

}
