#include "engine/net/room_hub.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "engine/net/staged_room_client.h"

namespace Engine {

namespace {

/// One term of a filter such as "C1 > 200 AND C3 = 4".
struct Condition {
    std::string Property;
    bool MayBeLess = false, MayBeEqual = false, MayBeMore = false;
    std::int64_t Value = 0;
    bool Fits(std::int64_t have) const { return have < Value ? MayBeLess : have > Value ? MayBeMore : MayBeEqual; }
};

/// Parses a filter, once for each search. Returns nothing if a term is malformed; then no room matches.
std::optional<std::vector<Condition>> conditionsOf(const std::string& filter) {
    std::vector<Condition> conditions;
    std::string rest = filter;
    while (!Trim(rest).empty()) {
        const auto end = rest.find("AND");
        const std::string term = rest.substr(0, end);
        rest = end == std::string::npos ? "" : rest.substr(end + 3);
        const auto sign = term.find_first_of("<=>");
        if (sign == std::string::npos) return {};
        const auto last = term.find_last_of("<=>");
        const auto value = ParseInt(term.substr(last + 1));
        const std::string relation = term.substr(sign, last - sign + 1);
        if (!value || (relation != "<" && relation != ">" && relation != "=" && relation != "<=" && relation != ">=")) return {};
        const auto has = [&](char c) { return relation.find(c) != std::string::npos; };
        conditions.push_back({Trim(term.substr(0, sign)), has('<'), has('='), has('>'), *value});
    }
    return conditions;
}

}

struct RoomHub::State {
    struct Seat {
        std::string User;
        std::weak_ptr<Client> Holder; // expired while the player is disconnected
        double AwaySince = 0;
        int Ttl = 0; // how long the place is kept while the player is disconnected, in milliseconds
    };
    struct Cached {
        std::string Sender;
        RoomEvent Event;
    };
    struct Room {
        std::string Version;
        RoomOptions Options;
        bool Open = true;
        std::vector<Seat> Seats;
        std::vector<Cached> Cache;
        double LastUsed = 0; // when a player was last connected
    };

    void Advance(double seconds);
    void Vacate(const std::shared_ptr<Room>& room, const std::string& user);

    std::vector<std::shared_ptr<Room>> Rooms;
    std::vector<std::weak_ptr<Client>> Clients;
    /// Number of the last event. The initial value is the current time, so that numbers keep increasing after a restart: clients ignore events up to
    /// the highest number that they have received.
    std::int64_t Events = Clock::UtcNow().Ticks;
    double Now = 0, LastFrame = Clock::Uptime();
    Ref<void> Frames;
};

/// Connects, joins, leaves and raises events in the next frame. All notifications go through one queue, which `Hold` can stop.
class RoomHub::Client final : public StagedRoomClient, public std::enable_shared_from_this<Client> {
public:
    using Room = RoomHub::State::Room;

    explicit Client(std::shared_ptr<RoomHub::State> hub) : _hub(std::move(hub)) {}
    ~Client() override { forgetLastRoom(); }

    bool IsAllConfirmed() const override { return true; }
    bool Disconnect() override {
        if (_stage == Stage::Off) {
            forgetLastRoom();
            return false;
        }
        later([this] { drop(RoomDisconnect::ByClient); });
        return true;
    }

    bool JoinRandom(const RoomSearch& search) override {
        if (!beginToJoin()) return false;
        unlessDropped([this, search] {
            if (const auto room = find(search)) return enter(room);
            _search = search;
            _stage = Stage::Master;
            tell([](RoomListener& one) { one.OnJoinRandomFailed(NoMatchFound, "No match found"); });
        });
        return true;
    }
    bool CreateRoom(const RoomOptions& options) override {
        if (!beginToJoin()) return false;
        unlessDropped([this, options] {
            // Repeats the failed search: two players who search at the same time would otherwise each create a room, and wait there in vain.
            if (const auto search = std::exchange(_search, std::nullopt))
                if (const auto other = find(*search)) return enter(other);
            const auto room = std::make_shared<Room>();
            room->Version = GameVersion;
            room->Options = options;
            _hub->Rooms.push_back(room);
            tell([](RoomListener& one) { one.OnCreated(); });
            enter(room);
        });
        return true;
    }
    void Leave(bool stayInactive) override {
        later([this, stayInactive] {
            if (!_room) return;
            const auto room = std::exchange(_room, nullptr);
            if (stayInactive)
                goAway(*room);
            else {
                _lastRoom.reset();
                _hub->Vacate(room, _user);
            }
            _stage = Stage::Master;
            tell([](RoomListener& one) { one.OnLeft(); });
            tell([](RoomListener& one) { one.OnMasterReached(); });
        });
    }

    bool IsOpen() const override { return _room && _room->Open; }
    void SetOpen(bool open) override {
        if (_room) _room->Open = open;
    }
    // A player can't shorten the time for which his opponent's place is kept. Otherwise the opponent would lose the match the next time his
    // connection is lost.
    void SetPlayerTtl(int milliseconds) override {
        if (!_room) return;
        for (auto& seat : _room->Seats)
            if (seat.User == _user || milliseconds > seat.Ttl) seat.Ttl = milliseconds;
    }
    void SetEmptyTtl(int milliseconds) override {
        if (_room && (_room->Seats.size() == 1 || milliseconds > _room->Options.EmptyTtl)) _room->Options.EmptyTtl = milliseconds;
    }
    int PlayerCount() const override { return _room ? static_cast<int>(_room->Seats.size()) : 0; }

    bool Raise(const RoomEvent& event) override {
        if (_stage != Stage::InRoom) return false;
        later([this, room = _room, event] {
            // After a `Leave` in the same frame, the event would stay in the room's cache for the next opponent.
            if (seatIn(*room)) spread(*room, event);
        });
        return true;
    }

    Company company() const {
        auto most = Company::None;
        if (const auto room = _lastRoom.lock())
            for (const auto& seat : room->Seats)
                if (seat.User != _user) most = std::max(most, seat.Holder.expired() ? Company::Away : Company::Present);
        return most;
    }
    /// Notifies the listeners, which may change any room. Loops that call this function therefore use copies of the lists.
    void tell(std::function<void(RoomListener&)> notice) {
        _notices.push_back(std::move(notice));
        flush();
    }
    void hold(bool on) {
        _held = on;
        if (!on) later([this] { flush(); });
    }
    void drop(RoomDisconnect cause) {
        if (const auto room = std::exchange(_room, nullptr)) goAway(*room);
        if (cause == RoomDisconnect::ByClient) forgetLastRoom();
        if (_stage == Stage::Off) return;
        _stage = Stage::Off;
        ++_drops;
        tell([cause](RoomListener& one) { one.OnDisconnected(cause); });
    }

private:
    void later(std::function<void()> work) {
        App::Post([weak = weak_from_this(), work = std::move(work)] {
            if (const auto self = weak.lock()) work();
        });
    }
    /// Runs `work` in the next frame, unless the connection is lost before that frame. Without this check, the client could enter a room after it has
    /// reported the lost connection.
    void unlessDropped(std::function<void()> work) {
        later([this, drops = _drops, work = std::move(work)] {
            if (drops == _drops) work();
        });
    }
    void flush() {
        while (!_held && !_notices.empty()) {
            const auto notice = std::move(_notices.front());
            _notices.erase(_notices.begin());
            tellListeners(notice);
        }
    }
    bool hasRoom() const override { return !_lastRoom.expired(); }
    void connect(bool intoRoom) override {
        unlessDropped([this, intoRoom] {
            _stage = Stage::Master;
            tell([](RoomListener& one) { one.OnConnected(); });
            if (!intoRoom) return tell([](RoomListener& one) { one.OnMasterReached(); });
            if (const auto room = _lastRoom.lock(); room && seatIn(*room)) return enter(room);
            tell([](RoomListener& one) { one.OnJoinFailed(NoMatchFound, "The room is gone"); });
            tell([](RoomListener& one) { one.OnMasterReached(); });
        });
    }
    RoomHub::State::Seat* seatIn(Room& room) {
        for (auto& seat : room.Seats)
            if (seat.User == _user) return &seat;
        return nullptr;
    }
    void goAway(Room& room) {
        if (auto* seat = seatIn(room)) {
            seat->Holder.reset();
            seat->AwaySince = _hub->Now;
        }
    }
    std::shared_ptr<Room> find(const RoomSearch& search) {
        const auto conditions = conditionsOf(search.Filter);
        if (!conditions) return nullptr;
        const auto place = std::ranges::find_if(_hub->Rooms, [&](const auto& room) { return fits(*room, search, *conditions); });
        return place == _hub->Rooms.end() ? nullptr : *place;
    }
    bool fits(Room& room, const RoomSearch& search, const std::vector<Condition>& conditions) {
        const auto& options = room.Options;
        if (!room.Open || room.Version != GameVersion || options.Lobby != search.Lobby || seatIn(room)) return false;
        // A larger room would admit a third player, whose events would count as those of the opponent.
        if (options.Players != search.Players || static_cast<int>(room.Seats.size()) >= options.Players) return false;
        return std::ranges::all_of(conditions, [&](const Condition& one) {
            const auto property = options.Properties.find(one.Property);
            return property != options.Properties.end() && one.Fits(property->second) &&
                   std::ranges::count(options.LobbyProperties, one.Property) > 0;
        });
    }
    /// Forgets the client's last room. Deletes the room if no other player has a place there and this player isn't connected. Otherwise each search
    /// would still check the unused room.
    void forgetLastRoom() {
        const auto room = std::exchange(_lastRoom, {}).lock();
        if (room && std::ranges::all_of(room->Seats, [this](const auto& seat) { return seat.User == _user && seat.Holder.expired(); }))
            std::erase(_hub->Rooms, room);
    }
    void enter(const std::shared_ptr<Room>& room) {
        const bool isReturn = seatIn(*room);
        if (isReturn) {
            seatIn(*room)->Holder = weak_from_this();
        } else {
            room->Seats.push_back({_user, weak_from_this(), 0, room->Options.PlayerTtl});
            forgetLastRoom(); // after `push_back`, because the client may enter its last room again, which would be deleted if it was empty
        }
        _room = room;
        _lastRoom = room;
        _stage = Stage::InRoom;
        tell([](RoomListener& one) { one.OnJoined(); });
        for (const auto& cached : std::vector(room->Cache))
            if (cached.Sender != _user) tell([event = cached.Event](RoomListener& one) { one.OnEvent(event); });
        if (isReturn) return;
        for (const auto& seat : std::vector(room->Seats))
            if (const auto other = seat.Holder.lock(); other && other.get() != this)
                other->tell([user = _user](RoomListener& one) { one.OnPlayerEntered(user); });
    }
    void spread(Room& room, RoomEvent event) {
        event.Number = ++_hub->Events;
        if (event.Cache == RoomEvent::Caching::Add) room.Cache.push_back({_user, event});
        if (event.Cache == RoomEvent::Caching::Remove) {
            const auto same = std::ranges::find_if(room.Cache, [&](const auto& one) {
                // both players may have sent the same content; a player removes only the opponent's event
                return one.Sender != _user && one.Event.Content == event.Content;
            });
            if (same != room.Cache.end()) room.Cache.erase(same);
        }
        for (const auto& seat : std::vector(room.Seats))
            if (const auto other = seat.Holder.lock(); other && (other.get() != this || event.To == RoomEvent::Receivers::All))
                other->tell([event](RoomListener& one) { one.OnEvent(event); });
    }

    std::shared_ptr<RoomHub::State> _hub;
    int _drops = 0;
    std::shared_ptr<Room> _room;
    std::weak_ptr<Room> _lastRoom;
    std::optional<RoomSearch> _search; // the last search that found no room; `CreateRoom` repeats it
    std::vector<std::function<void(RoomListener&)>> _notices;
    bool _held = false;
};

void RoomHub::State::Vacate(const std::shared_ptr<Room>& room, const std::string& user) {
    std::erase_if(room->Seats, [&](const Seat& seat) { return seat.User == user; });
    std::erase_if(room->Cache, [&](const Cached& cached) { return cached.Sender == user; });
    for (const auto& seat : std::vector(room->Seats))
        if (const auto other = seat.Holder.lock()) other->tell([user](RoomListener& one) { one.OnPlayerLeft(user); });
}

void RoomHub::State::Advance(double seconds) {
    Now += seconds;
    const double uptime = Clock::Uptime(), gap = uptime - std::exchange(LastFrame, uptime); // `seconds` excludes time in the background
    std::erase_if(Clients, [](const auto& client) { return client.expired(); });
    for (const auto& weak : std::vector(Clients))
        if (const auto client = weak.lock(); client && gap > client->KeepAliveSeconds) client->drop(RoomDisconnect::ClientTimeout);
    for (const auto& room : std::vector(Rooms)) {
        bool empty = true;
        for (const auto& seat : std::vector(room->Seats))
            if (!seat.Holder.expired())
                empty = false;
            else if ((Now - seat.AwaySince) * 1000 >= seat.Ttl)
                Vacate(room, seat.User);
        if (!empty) room->LastUsed = Now;
        else if ((Now - room->LastUsed) * 1000 >= room->Options.EmptyTtl) std::erase(Rooms, room);
    }
}

RoomHub::RoomHub() : _state(std::make_shared<State>()) {
    _state->Frames = App::During(Phase::Answers, [state = std::weak_ptr(_state)](float seconds) {
        if (const auto here = state.lock()) here->Advance(seconds);
    });
}

Ref<RoomClient> RoomHub::NewClient() {
    auto client = std::make_shared<Client>(_state);
    _state->Clients.push_back(client);
    return client;
}

void RoomHub::Drop(RoomClient& client, RoomDisconnect cause) { static_cast<Client&>(client).drop(cause); }
void RoomHub::Hold(RoomClient& client, bool on) { static_cast<Client&>(client).hold(on); }
std::size_t RoomHub::RoomCount() const { return _state->Rooms.size(); }
RoomHub::Company RoomHub::CompanyOf(const RoomClient& client) const { return static_cast<const Client&>(client).company(); }
}
