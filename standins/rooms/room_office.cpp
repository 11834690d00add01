#include "standins/rooms/room_office.h"
#include "engine/core/app.h"
#include "engine/core/crypto.h"
#include "engine/core/real_time.h"
#include <deque>
#include <map>

namespace StandIns {

using namespace Engine;
using Kind = RoomMessage::Kind;

namespace {

/// Rate limit: allows up to `most` units at the same moment, and refills `aSecond` units per second.
class Allowance {
public:
    Allowance(double most, double aSecond) : _most(most), _aSecond(aSecond) {}
    bool Take(double amount) {
        const double now = Engine::RealSeconds();
        _left = std::min(_most, _left + (now - std::exchange(_last, now)) * _aSecond) - amount;
        return _left >= 0;
    }

private:
    double _most, _aSecond, _left = _most, _last = Engine::RealSeconds();
};

/// A player who has connected to the service. Holds his client of the `RoomHub` and, while he is connected, his network link.
class Guest final : RoomListener {
public:
    Guest(RoomHub& hub, RoomOffice::NetworkFaults faults) : _hub(hub), _client(hub.NewClient()), _faults(faults), _chance(faults.Seed) {
        _client->Listen(*this);
    }
    ~Guest() override { _client->Forget(*this); }

    /// Called when the player connects. Replaces his old link, if any.
    void Enter(Ref<RoomLink> link, const RoomMessage& hello) {
        if (_link) lose();
        _link = std::move(link);
        const bool wantsToReturn = hello.Number(2) != 0; // to his last room
        if (!wantsToReturn) _heard = _eventsHere = _unanswered = 0; // the game numbers its events from 1 again
        _waiting.clear();
        _seen = hello.Number(3);
        _client->SetAuth(hello.Text(0), {});
        _client->GameVersion = hello.Text(1);
        if (wantsToReturn && _client->ReconnectAndRejoin()) return;
        _client->Connect();
        if (wantsToReturn) say(RoomMessage(Kind::JoinFailed, std::int64_t{RoomClient::NoMatchFound}, std::string("The room is gone")));
    }

    /// Handles the player's messages. Returns false if the player can be removed, because he has been disconnected for too long.
    bool Step() {
        const double now = Engine::RealSeconds();
        while (_link) { // `hear` can end the link
            const auto message = _link->Receive();
            if (!message) break;
            hear(*message);
        }
        if (_link && (_link->IsClosed() || _link->SecondsSilent() > RoomLink::LongestSilence)) lose();
        if (_link) {
            tellRoom();
            for (; !_waiting.empty() && _waiting.front().first <= now; _waiting.pop_front()) _link->Send(_waiting.front().second);
            _gone = now;
        }
        return now - _gone < (_hasBeenInRoom ? SecondsRemembered : SecondsToComeBack);
    }
    /// Priority for keeping the player if the service is full; the player with the lowest value is removed first. Compares whether he or an opponent
    /// in his room is connected, then whether he has an opponent there, then the time at which he was disconnected.
    std::pair<RoomHub::Company, double> Claim() const { return {_link ? RoomHub::Company::Present : _hub.CompanyOf(*_client), _gone}; }
    /// True while the service refuses connections from this player.
    bool IsCutOff() const { return Engine::RealSeconds() < _cutUntil; }
    void Cut(double seconds) {
        _cutUntil = Engine::RealSeconds() + seconds;
        if (_link) lose();
    }

private:
    /// Time for which a disconnected player is remembered: longer than any room keeps his place. The time is shorter for players who were never in a
    /// room, because otherwise clients with invented names could fill the service.
    static constexpr double SecondsRemembered = 120, SecondsToComeBack = 10;
    // Rate limits for a player's messages. Games send a few messages per second, and several hundred in a match. Nearly all have less than 200 bytes.
    // A long message counts as several, because the opponent's phone may have to read all of them within one frame.
    static constexpr double MostAtOnce = 200, MostASecond = 40, BytesOfOne = 256;
    /// Rate limits for searches. Each search checks all rooms, which delays all matches.
    static constexpr double MostSearchesAtOnce = 10, MostSearchesASecond = 1;
    static constexpr std::size_t LongestEvent = 4096, LongestRequest = 100; // bytes; the game's requests have up to 92
    /// Maximum number of packets that a player can send in one room.
    static constexpr int MostEventsInARoom = 3000;
    /// Time for which a player who has exceeded a rate limit can't connect.
    static constexpr double SecondsOutside = 5;

    /// Returns how many bytes the parts take in a message: each part has four more bytes, which contain its length.
    static std::size_t lengthOf(const std::vector<Bytes>& parts) {
        std::size_t length = 0;
        for (const auto& part : parts) length += 4 + part.size();
        return length;
    }
    bool saysTooMuch(const RoomMessage& message) {
        const bool isSearch = message.What == Kind::JoinRandom || message.What == Kind::CreateRoom; // `CreateRoom` repeats a failed search
        if (isSearch) return !_searches.Take(1);
        return !_words.Take(std::max(1.0, static_cast<double>(lengthOf(message.Parts)) / BytesOfOne)) || _eventsHere > MostEventsInARoom;
    }

    void say(RoomMessage message) {
        if (!_link) return;
        double when = _waiting.empty() ? 0 : _waiting.back().first; // messages must not overtake earlier ones
        if (chance(_faults.LateInAHundred, 100)) when = std::max(when, Engine::RealSeconds() + std::uniform_real_distribution(0.1, 0.4)(_chance));
        _waiting.emplace_back(when, std::move(message));
    }
    bool chance(int times, int in) { return times > 0 && std::uniform_int_distribution(1, in)(_chance) <= times; }
    void lose() {
        _link->Close();
        _link.reset();
        _hub.Drop(*_client, RoomDisconnect::ClientTimeout);
    }
    void tellRoom() {
        const std::pair now{_client->PlayerCount(), _client->IsOpen()};
        if (!_client->InRoom() || std::exchange(_told, now) == now) return;
        say(RoomMessage(Kind::Room, std::int64_t{now.first}, std::int64_t{now.second}));
    }

    void hear(const RoomMessage& message) {
        try {
            // A game confirms each packet that it receives, by removing it from the room's cache. These confirmations don't count for its rate limit:
            // otherwise, a player could get his opponent disconnected by sending him many packets.
            const bool isAnswer = _unanswered > 0 && message.What == Kind::Raise && message.Number(2) == static_cast<int>(RoomEvent::Caching::Remove);
            if (isAnswer) --_unanswered;
            else if (saysTooMuch(message)) return Cut(SecondsOutside); // otherwise, the player could win by overloading his opponent's game
            if (message.What != Kind::Ping && chance(_faults.CutsInAThousand, 1000)) return Cut(std::uniform_real_distribution(1.0, 10.0)(_chance));
            follow(message);
        } catch (const std::exception&) { // malformed or forbidden message
            lose();
        }
    }
    void follow(const RoomMessage& message) {
        if (message.What != Kind::Raise && lengthOf(message.Parts) > LongestRequest) throw std::length_error("The request is too long");
        switch (message.What) {
        case Kind::Ping: return say(RoomMessage(Kind::Pong, _heard));
        case Kind::JoinRandom: return void(_client->JoinRandom({message.Text(0), static_cast<int>(message.Number(1)), {}, message.Text(2)}));
        case Kind::CreateRoom: return createRoom(message);
        case Kind::Leave: return _client->Leave(message.Number(0) != 0);
        case Kind::Open: return _client->SetOpen(message.Number(0) != 0);
        case Kind::PlayerTtl: return _client->SetPlayerTtl(limited(message.Number(0)));
        case Kind::EmptyTtl: return _client->SetEmptyTtl(limited(message.Number(0)));
        case Kind::Raise: return raise(message);
        case Kind::Bye: return lose();
        default: throw std::invalid_argument("Only the service sends such messages");
        }
    }
    void createRoom(const RoomMessage& message) {
        RoomOptions options;
        options.Lobby = message.Text(0);
        // In a larger room, one connected player would be enough to keep the places of many disconnected players with invented names. They could fill
        // the service.
        if (message.Number(1) != options.Players) throw std::invalid_argument("A match has two players");
        options.PlayerTtl = limited(message.Number(2));
        options.EmptyTtl = limited(message.Number(3));
        for (std::size_t part = 4; part + 1 < message.Parts.size(); part += 2) {
            options.Properties[message.Text(part)] = message.Number(part + 1);
            options.LobbyProperties.push_back(message.Text(part));
        }
        _client->CreateRoom(options);
    }
    void raise(const RoomMessage& message) {
        if (message.Number(0) <= _heard) return; // already received; games send events again after a reconnection
        RoomEvent event;
        event.Code = static_cast<int>(message.Number(1));
        event.Cache = static_cast<RoomEvent::Caching>(std::clamp<std::int64_t>(message.Number(2), 0, 2));
        event.To = static_cast<RoomEvent::Receivers>(std::clamp<std::int64_t>(message.Number(3), 0, 1));
        event.Content.assign(message.Parts.begin() + 4, message.Parts.end());
        // The receiver's confirmation contains only the first part. It wouldn't remove a packet with several parts from the room's cache.
        if (event.Content.size() != 1) throw std::invalid_argument("A packet must have one part");
        if (lengthOf(event.Content) > LongestEvent) throw std::length_error("The event is too long");
        // The opponent's game confirms each packet, and only confirmations of cached packets don't count for its rate limit. With packets that aren't
        // cached, a player could get his opponent disconnected.
        if (event.Cache == RoomEvent::Caching::None) throw std::invalid_argument("Packets must be cached");
        if (event.Cache == RoomEvent::Caching::Add) ++_eventsHere;
        _heard = message.Number(0);
        _client->Raise(event);
    }
    /// Limits the time to 100 s. No match needs a longer time.
    static int limited(std::int64_t milliseconds) { return static_cast<int>(std::clamp<std::int64_t>(milliseconds, 0, 100000)); }

    void OnMasterReached() override { say(RoomMessage(Kind::Master)); }
    void OnJoined() override {
        _hasBeenInRoom = true;
        _told = {-1, false};
        tellRoom(); // comes before `Joined`, so that the game knows the number of players when it joins
        say(RoomMessage(Kind::Joined, _heard));
    }
    void OnJoinFailed(int code, const std::string& text) override { say(RoomMessage(Kind::JoinFailed, std::int64_t{code}, text)); }
    void OnJoinRandomFailed(int code, const std::string& text) override { say(RoomMessage(Kind::JoinRandomFailed, std::int64_t{code}, text)); }
    void OnCreated() override { say(RoomMessage(Kind::Created)); }
    void OnCreateFailed(int code, const std::string& text) override { say(RoomMessage(Kind::CreateFailed, std::int64_t{code}, text)); }
    void OnLeft() override {
        _eventsHere = 0;
        say(RoomMessage(Kind::Left));
    }
    void OnPlayerEntered(const std::string& user) override { say(RoomMessage(Kind::PlayerEntered, user)); }
    void OnPlayerLeft(const std::string& user) override { say(RoomMessage(Kind::PlayerLeft, user)); }
    void OnEvent(const RoomEvent& event) override {
        if (event.Number <= _seen) return; // an event from the room's cache that the game has already received
        // A `Remove` event confirms a received packet: it only changes the room's cache, and isn't sent to the opponent. Confirmations have no rate
        // limit, so a player could save them up and then flood his opponent.
        if (event.Cache == RoomEvent::Caching::Remove) return;
        ++_unanswered;
        RoomMessage message(Kind::Event, event.Number, std::int64_t{event.Code});
        for (const auto& part : event.Content) message.Add(part);
        say(std::move(message));
    }

    RoomHub& _hub;
    const Ref<RoomClient> _client;
    Ref<RoomLink> _link;
    std::deque<std::pair<double, RoomMessage>> _waiting; // messages to the game, each with the earliest time for sending it
    // `_seen`: number of the last event that the game had received when it connected. `_heard`: number of the last event that the service has
    // received from the game
    std::int64_t _seen = 0, _heard = 0;
    std::pair<int, bool> _told{-1, false}; // last sent to the game: the number of players in the room, and whether the room is open
    double _gone = Engine::RealSeconds(), _cutUntil = 0;
    Allowance _words{MostAtOnce, MostASecond}, _searches{MostSearchesAtOnce, MostSearchesASecond};
    // `_eventsHere`: packets that the player has sent in this room. `_unanswered`: packets sent to his game that it hasn't confirmed yet
    int _eventsHere = 0, _unanswered = 0;
    bool _hasBeenInRoom = false;
    const RoomOffice::NetworkFaults _faults;
    std::mt19937 _chance;
};

}

struct RoomOffice::State {
    static constexpr std::size_t MostGuests = 2000, MostStrangers = 200;
    static constexpr double SecondsToGreet = 2;
    /// Limit for each part of a `Hello`, in bytes. Real ids have 19 characters, tokens 40. Long ids would be a burden for the other players in the
    /// room, because they receive the id.
    static constexpr std::size_t LongestText = 100;

    struct Stranger {
        Ref<RoomLink> Link;
        double Since;
    };
    /// The player's id, and a secret that only his client knows: other clients can't take his place. Two clients with the same id are two players.
    using GuestKey = std::pair<std::string, std::string>;

    std::string Salt;
    RoomOffice::NetworkFaults Faults;
    RoomHub Hub;
    std::unique_ptr<RoomAcceptor> Acceptor;
    std::map<GuestKey, std::unique_ptr<Guest>> Guests;
    std::vector<Stranger> Strangers;
    Ref<void> Frames;

    bool IsKnown(const RoomMessage& hello) const {
        return hello.What == Kind::Hello && hello.Parts.size() == 9 &&
               std::ranges::all_of(hello.Parts, [](const auto& part) { return part.size() <= LongestText; }) && hello.Text(5) == "PlayerId" &&
               hello.Text(6) == hello.Text(0) && hello.Text(7) == "Token" && !hello.Text(0).empty() &&
               Crypto::AreEqual(hello.Text(8), Crypto::Sha1(ToBytes(Salt + hello.Text(0))));
    }
    /// If the service is full, removes a disconnected player, so that clients with invented names can't lock real players out. Prefers players
    /// without an opponent in their room, then players whose opponent is disconnected, too; among these, the player who has been away longest.
    /// Returns false if there is no such player.
    bool MakePlaceFor(const GuestKey& guest) {
        if (Guests.size() < MostGuests || Guests.contains(guest)) return true;
        const auto least = std::ranges::min_element(Guests, {}, [](const auto& one) { return one.second->Claim(); });
        if (least->second->Claim().first == RoomHub::Company::Present) return false;
        Guests.erase(least);
        return true;
    }
    void Greet(const Ref<RoomLink>& link, const RoomMessage& hello) {
        const bool isKnown = IsKnown(hello);
        if (!isKnown || !MakePlaceFor({hello.Text(0), hello.Text(4)})) {
            link->Send(RoomMessage(Kind::Refused, std::string(isKnown ? "The service is full" : "The service does not know this player")));
            return link->Close();
        }
        auto& guest = Guests[{hello.Text(0), hello.Text(4)}];
        if (!guest) guest = std::make_unique<Guest>(Hub, RoomOffice::NetworkFaults{Faults.LateInAHundred, Faults.CutsInAThousand, Faults.Seed++});
        if (guest->IsCutOff()) return link->Close();
        guest->Enter(link, hello);
    }
    /// Accepts new links. If too many links haven't sent their `Hello` yet, closes the oldest link, because games send the `Hello` immediately. There
    /// is no limit per IP address, because thousands of players in a phone network can have the same one. Each frame accepts at most `MostStrangers`
    /// links, because a `Hello` is read only in the next frame.
    void LetIn(double now) {
        for (std::size_t newcomers = 0; newcomers < MostStrangers; ++newcomers) {
            const auto link = Acceptor->Accept();
            if (!link) return;
            if (Strangers.size() == MostStrangers) {
                Strangers.front().Link->Close();
                Strangers.erase(Strangers.begin());
            }
            Strangers.push_back({link, now});
        }
    }
    void Step() {
        const double now = Engine::RealSeconds();
        std::erase_if(Strangers, [&](const Stranger& stranger) {
            const auto& link = stranger.Link;
            const auto hello = link->Receive();
            if (!hello && !link->IsClosed() && now - stranger.Since < SecondsToGreet) return false;
            try {
                hello ? Greet(link, *hello) : link->Close();
            } catch (const std::exception&) { // malformed `Hello`
                link->Close();
            }
            return true;
        });
        LetIn(now);
        std::erase_if(Guests, [](const auto& one) { return !one.second->Step(); });
    }
};

RoomOffice::RoomOffice(std::unique_ptr<RoomAcceptor> acceptor, std::string salt, NetworkFaults faults) : _state(std::make_unique<State>()) {
    _state->Salt = std::move(salt);
    _state->Faults = faults;
    _state->Acceptor = std::move(acceptor);
    _state->Frames = App::During(Phase::Answers, [state = _state.get()](float) { state->Step(); });
}

RoomOffice::~RoomOffice() = default;

int RoomOffice::Port() const { return _state->Acceptor->Port(); }
void RoomOffice::Cut(const std::string& player, double seconds) {
    for (const auto& [key, guest] : _state->Guests)
        if (key.first == player) guest->Cut(seconds);
}
std::size_t RoomOffice::GuestCount() const { return _state->Guests.size(); }
std::size_t RoomOffice::StrangerCount() const { return _state->Strangers.size(); }

}
