#pragma once
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/core/room_client.h"

namespace Engine {

/// Base class of all room clients. Holds the user, the stage of the connection and the listeners. Subclasses add the connection itself.
class StagedRoomClient : public RoomClient {
public:
    bool IsConnected() const override { return _stage >= Stage::Master; }
    bool IsReady() const override { return _stage == Stage::Master || _stage == Stage::InRoom; }
    bool InRoom() const override { return _stage == Stage::InRoom; }
    void SetAuth(const std::string& userId, const std::vector<std::pair<std::string, std::string>>& parameters) override {
        _user = userId;
        _parameters = parameters;
    }
    bool Connect() override { return begin(false); }
    bool Reconnect() override { return !_user.empty() && begin(false); }
    bool ReconnectAndRejoin() override { return hasRoom() && begin(true); }
    void Listen(RoomListener& listener) override {
        Forget(listener);
        _listeners.push_back(&listener);
    }
    void Forget(RoomListener& listener) override { std::erase(_listeners, &listener); }

protected:
    enum class Stage { Off, Connecting, Master, Joining, InRoom };

    /// True if there is a room to which `ReconnectAndRejoin` can try to return.
    virtual bool hasRoom() const = 0;
    virtual void connect(bool intoRoom) = 0;
    /// Called by `JoinRandom` and `CreateRoom`. Returns false if the client isn't connected, is in a room, or is already joining one.
    bool beginToJoin() {
        if (_stage != Stage::Master) return false;
        _stage = Stage::Joining;
        return true;
    }
    /// Listeners may remove themselves or others during the call.
    void tellListeners(const std::function<void(RoomListener&)>& notice) {
        for (auto* listener : std::vector(_listeners))
            if (std::find(_listeners.begin(), _listeners.end(), listener) != _listeners.end()) App::Guard([&] { notice(*listener); });
    }

    Stage _stage = Stage::Off;
    std::string _user;
    std::vector<std::pair<std::string, std::string>> _parameters;

private:
    bool begin(bool intoRoom) {
        if (_stage != Stage::Off || Network::Reach() == Reach::None) return false;
        _stage = Stage::Connecting;
        if (App::Guard([&] { connect(intoRoom); })) return true;
        _stage = Stage::Off; // the attempt couldn't start, for example because the phone has no free socket
        return false;
    }

    std::vector<RoomListener*> _listeners;
};

}
