#pragma once
// Messages between the game and the room service, over TCP. Nothing here blocks: the sockets are polled once a frame.
#include "engine/core/event.h"
#include "engine/core/files.h"
#include "engine/core/names.h"

namespace Engine {

/// | from the game             | parts                                                                                                           |
/// |---------------------------|-----------------------------------------------------------------------------------------------------------------|
/// | Hello                     | user id; game version; 1: return to the room; number of the last Event received; this client's random secret;   |
/// |                           | then names and values that prove the identity: "PlayerId", id, "Token", token                                   |
/// | JoinRandom                | lobby, number of players, `RoomSearch::Filter`                                                                  |
/// | CreateRoom                | lobby, number of players, PlayerTtl, EmptyTtl; then name and value of each property that a search can filter by |
/// | Leave                     | 1: keep the player's place                                                                                      |
/// | Open                      | 1: other players may join                                                                                       |
/// | PlayerTtl, EmptyTtl       | milliseconds for which a disconnected player's place is kept, or the room while all players are disconnected    |
/// | Raise                     | number, increasing until a Hello that doesn't return to the room; code, `Caching`, `Receivers`, content         |
/// | Ping, Bye                 |                                                                                                                 |
///
/// | from the service          | parts                                                                                                           |
/// |---------------------------|-----------------------------------------------------------------------------------------------------------------|
/// | Pong, Joined              | number of the last Raise received; after a return, the game sends all later Raise messages again                |
/// | Refused                   | reason; the link ends                                                                                           |
/// | all that end in "Failed"  | code (`RoomClient::NoMatchFound`: no room matches, or the old room no longer exists), reason                    |
/// | PlayerEntered, PlayerLeft | the other player's id                                                                                           |
/// | Room                      | number of players; 1: open. Sent before Joined and after each change                                            |
/// | Event                     | number, increasing across all rooms and restarts of the service; code, content                                  |
/// | Master, Created, Left     |                                                                                                                 |
struct RoomMessage {
    enum class Kind : std::uint8_t {
        // Messages from the game.
        Hello, Ping, JoinRandom, CreateRoom, Leave, Open, PlayerTtl, EmptyTtl, Raise, Bye,
        // Messages from the service.
        Pong, Refused, Master, Joined, JoinFailed, JoinRandomFailed, Created, CreateFailed, Left, PlayerEntered, PlayerLeft, Room, Event,
    };
    Kind What = Kind::Ping;
    std::vector<Bytes> Parts;

    RoomMessage() = default;
    template <class... T> explicit RoomMessage(Kind what, const T&... parts) : What(what) { (Add(parts), ...); }
    void Add(const Bytes& bytes) { Parts.push_back(bytes); }
    void Add(const std::string& text) { Parts.push_back(ToBytes(text)); }
    void Add(std::int64_t number);

    // Return a part of the message. Both functions throw if the sender left the part out. `Number` also throws if the part isn't a number.
    std::string Text(std::size_t part) const { return ToString(Parts.at(part)); }
    std::int64_t Number(std::size_t part) const;
};

/// Assembles messages from the received bytes.
class RoomInbox {
public:
    /// In bytes. The game never sends a longer message.
    static constexpr std::size_t LongestMessage = 64 << 10;

    static Bytes Write(const RoomMessage& message);
    void Take(const std::uint8_t* bytes, std::size_t count);
    /// Returns nothing until a message is complete. Throws if the bytes are malformed; then later bytes can't be read either.
    std::optional<RoomMessage> Next();
    std::size_t Size() const { return _bytes.size() - _read; }

private:
    Bytes _bytes;
    std::size_t _read = 0; // bytes already read; the next `Take` removes them all in one step, because thousands of messages may be waiting
};

class RoomLink {
public:
    /// Seconds without received data after which the other side counts as disconnected.
    static constexpr double LongestSilence = 2;

    /// Connects to a service. `address` contains host and port, such as "192.168.1.20:8071".
    static Ref<RoomLink> To(const std::string& address);

    virtual ~RoomLink() = default;
    virtual bool IsOpen() const = 0;
    /// True if the link has ended or couldn't be opened.
    virtual bool IsClosed() const = 0;
    virtual void Send(const RoomMessage& message) = 0;
    virtual std::optional<RoomMessage> Receive() = 0;
    /// Closes the link once the send queue is empty, or immediately if the link isn't open yet.
    virtual void Close() = 0;
    /// Real seconds since the last received data, or since the link was created.
    virtual double SecondsSilent() const = 0;
};

/// Accepts links from clients.
class RoomAcceptor {
public:
    /// Port 0: any free port. Throws if the port is taken.
    static std::unique_ptr<RoomAcceptor> At(int port);
    virtual ~RoomAcceptor() = default;
    virtual int Port() const = 0;
    /// Returns the next waiting link, or null.
    virtual Ref<RoomLink> Accept() = 0;
};

}

NAMES_OF(Engine::RoomMessage::Kind, Hello, Ping, JoinRandom, CreateRoom, Leave, Open, PlayerTtl, EmptyTtl, Raise, Bye, Pong, Refused, Master, Joined,
         JoinFailed, JoinRandomFailed, Created, CreateFailed, Left, PlayerEntered, PlayerLeft, Room, Event);
