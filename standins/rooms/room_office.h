#pragma once
#include "engine/net/room_hub.h"
#include "engine/net/room_link.h"
#include <memory>
#include <random>

namespace StandIns {

/// Makes a `RoomHub` available to games on other devices. Receives and sends messages once per frame of the program.
class RoomOffice {
public:
    /// Simulated network faults.
    struct NetworkFaults {
        int LateInAHundred = 0;      // percentage of messages to a game that are delayed by 0.1 to 0.4 s; messages after a delayed one wait for it
        int CutsInAThousand = 0;     // how many of 1,000 messages from a game, except pings, break its connection for 1 to 10 s
        std::uint32_t Seed = 1;
    };

    /// `salt`: the secret with which games prove the identity of their player.
    RoomOffice(std::unique_ptr<Engine::RoomAcceptor> acceptor, std::string salt, NetworkFaults faults);
    /// Without faults. A default argument isn't possible here, because `NetworkFaults` has default values and belongs to this class.
    RoomOffice(std::unique_ptr<Engine::RoomAcceptor> acceptor, std::string salt)
        : RoomOffice(std::move(acceptor), std::move(salt), NetworkFaults()) {}
    ~RoomOffice();

    int Port() const;
    /// Breaks the connection of a player, and refuses new connections from him for `seconds`.
    void Cut(const std::string& player, double seconds);
    /// `GuestCount`: number of known players, including disconnected ones. `StrangerCount`: number of links that haven't sent their `Hello` yet.
    std::size_t GuestCount() const;
    std::size_t StrangerCount() const;

private:
    struct State;
    std::unique_ptr<State> _state;
};

}
