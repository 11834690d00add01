// module: standins/rooms
// Measures how long searches for an opponent block the room service: 300 connections search at the same time among 1,500 rooms, each with the longest
// filter that the service accepts. During a search, the service sends nothing, and the game closes a connection after 2 s without messages. So an
// attacker could end all matches with slow searches.
#include "engine/core/app.h"
#include "engine/core/crypto.h"
#include "standins/rooms/room_office.h"
#include "tests/bench/seconds.h"
#include "tests/standins/wires.h"
#include <algorithm>
#include <cstdio>

using namespace Engine;
using Kind = RoomMessage::Kind;

static void step() {
    for (int i = 0; i < 30; ++i) App::Step(0.001f);
}

static std::vector<Ref<Wire>> enter(WireAcceptor& acceptor, const std::string& name, int count) {
    std::vector<Ref<Wire>> wires;
    for (int i = 0; i < count; ++i) {
        const auto id = name + std::to_string(i);
        const auto wire = acceptor.Waiting.emplace_back(std::make_shared<Wire>());
        wire->Say(RoomMessage(Kind::Hello, id, std::string("4"), std::int64_t{0}, std::int64_t{0}, std::string("secret"), std::string("PlayerId"), id,
                              std::string("Token"), Crypto::Sha1(ToBytes("salt" + id))));
        wires.push_back(wire);
    }
    step();
    return wires;
}

int main() {
    constexpr int Rooms = 1500, Searches = 300;
    constexpr double Longest = 0.2;
    auto entrance = std::make_unique<WireAcceptor>();
    auto& acceptor = *entrance;
    const StandIns::RoomOffice office(std::move(entrance), "salt");
    const auto hosts = enter(acceptor, "host", Rooms), seekers = enter(acceptor, "seeker", Searches);
    const std::string lobby = "l", property = "A";
    for (const auto& host : hosts)
        host->Say(RoomMessage(Kind::CreateRoom, lobby, std::int64_t{2}, std::int64_t{100000}, std::int64_t{100000}, property, std::int64_t{5}));
    step();
    std::string filter = "A<0";
    while (filter.size() < 70) filter = "A>0AND" + filter;
    double spent = Longest;
    std::ptrdiff_t answers = 0;
    const bool isQuick = isOnce(5, [&] {
        for (const auto& seeker : seekers) seeker->Say(RoomMessage(Kind::JoinRandom, lobby, std::int64_t{2}, filter));
        const double start = spentSeconds();
        step();
        spent = spentSeconds() - start;
        answers = std::ranges::count_if(seekers, [](const auto& seeker) { return std::ranges::count(seeker->Heard, Kind::JoinRandomFailed) > 0; });
        return spent < Longest;
    });
    std::printf("%td searches among %d rooms: %.0f ms\n", answers, Rooms, spent * 1000);
    if (!isQuick) std::printf("FAILED: at most %.0f ms are allowed\n", Longest * 1000);
    return isQuick && answers == Searches ? 0 : 1;
}
