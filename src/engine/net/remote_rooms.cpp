#include "engine/net/remote_rooms.h"
#include "engine/core/crypto.h"
#include "engine/core/real_time.h"
#include "engine/net/room_link.h"
#include "engine/net/staged_room_client.h"
#include <deque>

namespace Engine {

namespace {

using Kind = RoomMessage::Kind;

class Client final : public StagedRoomClient {
public:
    explicit Client(std::string address) : _address(std::move(address)) {
        _frames = App::During(Phase::Answers, [this](float) { step(); });
    }

    ~Client() override {
        if (_link) _link->Close();
    }

    bool IsAllConfirmed() const override { return _unconfirmed.empty(); }
    bool Disconnect() override {
        _hasRoom = false;
        if (_stage == Stage::Off) {
            _realTime.reset();
            return false;
        }
        send(RoomMessage(Kind::Bye));
        _link->Close();
        _hasLeft = true; // listeners are called in the next frame
        return true;
    }

    bool JoinRandom(const RoomSearch& search) override {
        if (!beginToJoin()) return false;
        send(RoomMessage(Kind::JoinRandom, search.Lobby, std::int64_t{search.Players}, search.Filter));
        return true;
    }
    bool CreateRoom(const RoomOptions& options) override {
        if (!beginToJoin()) return false;
        RoomMessage message(Kind::CreateRoom, options.Lobby, std::int64_t{options.Players}, std::int64_t{options.PlayerTtl},
                            std::int64_t{options.EmptyTtl});
        for (const auto& name : options.LobbyProperties) {
            message.Add(name);
            message.Add(options.Properties.at(name));
        }
        send(message);
        return true;
    }
    void Leave(bool stayInactive) override {
        if (!InRoom()) return;
        if (!stayInactive) _hasRoom = false;
        send(RoomMessage(Kind::Leave, std::int64_t{stayInactive}));
    }

    bool IsOpen() const override { return InRoom() && _isOpen; }
    void SetOpen(bool open) override {
        if (!InRoom()) return;
        _isOpen = open;
        send(RoomMessage(Kind::Open, std::int64_t{open}));
    }
    void SetPlayerTtl(int milliseconds) override {
        if (InRoom()) send(RoomMessage(Kind::PlayerTtl, std::int64_t{milliseconds}));
    }
    void SetEmptyTtl(int milliseconds) override {
        if (InRoom()) send(RoomMessage(Kind::EmptyTtl, std::int64_t{milliseconds}));
    }
    int PlayerCount() const override { return InRoom() ? _playerCount : 0; }

    bool Raise(const RoomEvent& event) override {
        if (!InRoom() || _hasLeft) return false;
        RoomMessage message(Kind::Raise, ++_lastRaised, std::int64_t{event.Code}, static_cast<std::int64_t>(event.Cache),
                            static_cast<std::int64_t>(event.To));
        for (const auto& part : event.Content) message.Add(part);
        send(message);
        _unconfirmed.push_back(std::move(message));
        return true;
    }

private:
    static constexpr double SecondsBetweenPings = 0.5;
    /// Maximum number of links that `Connect` tries, one after another. On a bad connection, the DNS query for the service may get lost, and a new
    /// link repeats the query sooner than the old link would. `ReconnectAndRejoin` tries one link, because its caller retries anyway.
    static constexpr int MostLinks = 4;

    bool hasRoom() const override { return _hasRoom; }
    void connect(bool intoRoom) override {
        openLink(); // called before the changes below: if no socket is free, it throws, and the unconfirmed events must be kept
        _linksLeft = intoRoom ? 0 : MostLinks - 1;
        _wantsRoom = intoRoom;
        _hasLeft = false;
        if (!intoRoom) {
            _unconfirmed.clear();
            _lastRaised = 0;
        }
        _realTime = App::KeepRealTime();
    }
    void openLink() {
        _link = RoomLink::To(_address);
        _hasGreeted = false;
    }
    void send(const RoomMessage& message) { _link->Send(message); }
    void drop(RoomDisconnect cause) {
        _stage = Stage::Off;
        _link->Close();
        _link.reset();
        // A run without a window can be faster than real time. It is limited to real time while the player can still return to the room.
        if (!_hasRoom || !CanRecover(cause)) _realTime.reset();
        tellListeners([cause](RoomListener& one) { one.OnDisconnected(cause); });
    }

    void step() {
        if (_stage == Stage::Off) return;
        if (_hasLeft) return drop(RoomDisconnect::ByClient);
        const auto link = _link; // a listener can disconnect the client, or connect it again with another link
        greetOrPing();
        while (_link == link && !_hasLeft) {
            const auto message = link->Receive();
            if (!message) break;
            try {
                hear(*message);
            } catch (const std::exception&) { // malformed message
                return drop(RoomDisconnect::Exception);
            }
        }
        if (_link != link || _hasLeft) return;
        if (link->IsClosed() || Network::Reach() == Reach::None) return drop(RoomDisconnect::Exception);
        if (link->SecondsSilent() <= RoomLink::LongestSilence) return;
        link->Close();
        if (_stage == Stage::Connecting && _linksLeft > 0) {
            --_linksLeft;
            if (App::Guard([this] { openLink(); })) return;
        }
        drop(RoomDisconnect::ClientTimeout);
    }

    /// Sends `Hello` first, and pings later. `Hello` is queued before the link is open, because a crowded service closes links that send nothing.
    /// `Connect` doesn't queue it, because `GameVersion` may be set right after that call.
    void greetOrPing() {
        const double now = RealSeconds();
        if (!std::exchange(_hasGreeted, true)) {
            RoomMessage hello(Kind::Hello, _user, GameVersion, std::int64_t{_wantsRoom}, _lastEvent, _secret);
            for (const auto& [name, value] : _parameters) {
                hello.Add(name);
                hello.Add(value);
            }
            send(hello);
        } else if (_link->IsOpen() && now - _pinged > SecondsBetweenPings) {
            send(RoomMessage(Kind::Ping));
        } else {
            return;
        }
        _pinged = now;
    }

    void hear(const RoomMessage& message) {
        switch (message.What) {
        case Kind::Refused:
            tellListeners([text = message.Text(0)](RoomListener& one) { one.OnAuthFailed(text); });
            return drop(RoomDisconnect::AuthFailed);
        case Kind::Master:
            if (_stage == Stage::Connecting) tellListeners([](RoomListener& one) { one.OnConnected(); });
            _stage = Stage::Master;
            return tellListeners([](RoomListener& one) { one.OnMasterReached(); });
        case Kind::Pong: return confirm(message.Number(0));
        case Kind::Joined:
            _stage = Stage::InRoom;
            _hasRoom = true;
            confirm(message.Number(0));
            // Sends the unconfirmed events before `OnJoined` is reported, because the listeners then raise newer events.
            for (const auto& lost : _unconfirmed) send(lost);
            return tellListeners([](RoomListener& one) { one.OnJoined(); });
        case Kind::Left:
            _stage = Stage::Master;
            return tellListeners([](RoomListener& one) { one.OnLeft(); });
        case Kind::Room:
            _playerCount = static_cast<int>(message.Number(0));
            _isOpen = message.Number(1) != 0;
            return;
        case Kind::Event: return hearEvent(message);
        case Kind::JoinFailed:
            if (message.Number(0) == NoMatchFound) _unconfirmed.clear(); // the unconfirmed events belong to the old room
            fail(message, &RoomListener::OnJoinFailed);
            // A retry needs a new link, so this one is closed, unless a listener has already closed it with `Disconnect`.
            if (message.Number(0) != NoMatchFound && !_hasLeft) drop(RoomDisconnect::ServerLogic);
            return;
        case Kind::JoinRandomFailed: return fail(message, &RoomListener::OnJoinRandomFailed);
        case Kind::CreateFailed: return fail(message, &RoomListener::OnCreateFailed);
        case Kind::Created: return tellListeners([](RoomListener& one) { one.OnCreated(); });
        case Kind::PlayerEntered: return tellListeners([user = message.Text(0)](RoomListener& one) { one.OnPlayerEntered(user); });
        case Kind::PlayerLeft: return tellListeners([user = message.Text(0)](RoomListener& one) { one.OnPlayerLeft(user); });
        default: return;
        }
    }
    /// Forgets the raised events up to this number, because the service has received them.
    void confirm(std::int64_t number) {
        while (!_unconfirmed.empty() && _unconfirmed.front().Number(0) <= number) _unconfirmed.pop_front();
    }
    void fail(const RoomMessage& message, void (RoomListener::*listener)(int, const std::string&)) {
        if (_stage == Stage::Joining) _stage = Stage::Master;
        tellListeners(
            [listener, code = static_cast<int>(message.Number(0)), text = message.Text(1)](RoomListener& one) { (one.*listener)(code, text); });
    }
    void hearEvent(const RoomMessage& message) {
        const auto number = message.Number(0);
        if (number <= _lastEvent) return; // the event was already received before the connection was lost
        _lastEvent = number;
        RoomEvent event;
        event.Code = static_cast<int>(message.Number(1));
        event.Content.assign(message.Parts.begin() + 2, message.Parts.end());
        tellListeners([&event](RoomListener& one) { one.OnEvent(event); });
    }

    const std::string _address;
    /// Required to return to this player's place. Opponents know his id, and can calculate his token from it.
    const std::string _secret = Crypto::NewUuid();
    Ref<void> _frames, _realTime;
    Ref<RoomLink> _link;
    int _linksLeft = 0; // how many more links `Connect` may try
    bool _wantsRoom = false, _hasGreeted = false, _hasLeft = false, _hasRoom = false, _isOpen = false;
    int _playerCount = 0;
    std::int64_t _lastEvent = 0; // number of the last received event; increases across all rooms
    std::int64_t _lastRaised = 0;
    std::deque<RoomMessage> _unconfirmed; // raised events that the service hasn't confirmed yet; sent again when the player returns to the room
    double _pinged = 0;
};

}

Ref<RoomClient> RemoteRooms::NewClient() { return std::make_shared<Client>(_address); }

}
