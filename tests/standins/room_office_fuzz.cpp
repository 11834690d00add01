// Fuzz test: sends the room service arbitrary data, as an unknown client and as a known player.
#include "engine/core/app.h"
#include "engine/core/crypto.h"
#include "standins/rooms/room_office.h"
#include "tests/standins/wires.h"

using namespace Engine;

// Passes the same bytes to the office twice: as the first data from a stranger, and as data that
// follows a player's valid `Hello`.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    auto acceptor = std::make_unique<WireAcceptor>();
    const auto stranger = std::make_shared<Wire>(), player = std::make_shared<Wire>();
    stranger->Inbox.Take(data, size);
    // The token is the SHA-1 hash of the salt "salt" and the id "a".
    player->Say(RoomMessage(RoomMessage::Kind::Hello, std::string("a"), std::string("4"), std::int64_t{0}, std::int64_t{0}, std::string("s"),
                            std::string("PlayerId"), std::string("a"), std::string("Token"), Crypto::Sha1(ToBytes("salta"))));
    acceptor->Waiting = {stranger, player};
    StandIns::RoomOffice office(std::move(acceptor), "salt");
    for (int i = 0; i < 4; ++i) App::Step(0.01f);
    // Must follow the steps above, in which the office reads the player's `Hello`.
    player->Inbox.Take(data, size);
    for (int i = 0; i < 8; ++i) App::Step(0.01f);
    return 0;
}
