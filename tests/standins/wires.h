/*
 * Replaces the network between a client and the room service with objects in memory. `Say` queues
 * a client's message as bytes, which the service reads with `Receive`, and `Heard` records the
 * kinds of its answers. A test puts links into `Waiting`, and `Accept` hands them out in that
 * order.
 */
#pragma once
#include "engine/net/room_link.h"

/// A simulated link to the room service, without sockets.
struct Wire final : Engine::RoomLink {
    Engine::RoomInbox Inbox;
    std::vector<Engine::RoomMessage::Kind> Heard;
    bool HasEnded = false;

    /// Sends a message from the client to the service.
    void Say(const Engine::RoomMessage& message) {
        const auto bytes = Engine::RoomInbox::Write(message);
        Inbox.Take(bytes.data(), bytes.size());
    }
    bool IsOpen() const override { return !HasEnded; }
    bool IsClosed() const override { return HasEnded; }
    void Send(const Engine::RoomMessage& message) override {
        // The bytes aren't needed, but every answer still passes through the real encoding.
        Engine::RoomInbox::Write(message);
        Heard.push_back(message.What);
    }
    std::optional<Engine::RoomMessage> Receive() override {
        try {
            return Inbox.Next();
        } catch (const std::exception&) {
            // A message that can't be read ends the link instead of throwing into the service.
            HasEnded = true;
            return {};
        }
    }
    void Close() override { HasEnded = true; }
    double SecondsSilent() const override { return 0; }
};

struct WireAcceptor final : Engine::RoomAcceptor {
    std::vector<Engine::Ref<Wire>> Waiting;
    int Port() const override { return 0; }
    Engine::Ref<Engine::RoomLink> Accept() override {
        if (Waiting.empty()) return nullptr;
        const auto link = Waiting.front();
        Waiting.erase(Waiting.begin());
        return link;
    }
};
