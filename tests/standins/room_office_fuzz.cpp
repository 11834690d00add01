// What somebody who reaches the room service's port may send: before he has said who he is, and as a player.
#include "engine/core/app.h"
#include "engine/core/crypto.h"
#include "standins/rooms/room_office.h"

using namespace Engine;

namespace {

struct Wire final : RoomLink {
    RoomInbox Inbox;
    bool HasEnded = false;
    bool IsOpen() const override { return !HasEnded; }
    bool IsClosed() const override { return HasEnded; }
    void Send(const RoomMessage& message) override { RoomInbox::Write(message); }
    std::optional<RoomMessage> Receive() override {
        try {
            return Inbox.Next();
        } catch (const std::exception&) {
            HasEnded = true;
            return {};
        }
    }
    void Close() override { HasEnded = true; }
    double SecondsSilent() const override { return 0; }
    std::string Peer() const override { return ""; }
};

struct Door final : RoomDoor {
    std::vector<Ref<RoomLink>> Waiting;
    int Port() const override { return 0; }
    Ref<RoomLink> Accept() override {
        if (Waiting.empty()) return nullptr;
        const auto link = Waiting.back();
        Waiting.pop_back();
        return link;
    }
};

}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    auto door = std::make_unique<Door>();
    const auto stranger = std::make_shared<Wire>(), player = std::make_shared<Wire>();
    stranger->Inbox.Take(data, size);
    const auto hello =
        RoomInbox::Write(RoomMessage(RoomMessage::Kind::Hello, std::string("a"), std::string("4"), std::int64_t{0}, std::int64_t{0}, std::string("s"),
                                     std::string("PlayerId"), std::string("a"), std::string("Token"), Crypto::Sha1(ToBytes("salta"))));
    player->Inbox.Take(hello.data(), hello.size());
    door->Waiting = {stranger, player};
    StandIns::RoomOffice office(std::move(door), "salt");
    for (int i = 0; i < 4; ++i) App::Step(0.01f);
    player->Inbox.Take(data, size);
    for (int i = 0; i < 8; ++i) App::Step(0.01f);
    return 0;
}
