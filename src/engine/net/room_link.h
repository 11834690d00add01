#pragma once
// One message at a time between a game and the room service, over TCP. Nothing here ever blocks; everything happens between two frames.
#include "engine/core/event.h"
#include "engine/core/files.h"
#include "engine/core/names.h"

namespace Engine {

/// | the game says             | with these parts                                                                                               |
/// |---------------------------|----------------------------------------------------------------------------------------------------------------|
/// | Hello                     | his id, the game's version, 1: back into his room, number of the last Event that he has, a secret of this run; |
/// |                           | then name and value of what proves who he is: "PlayerId", id, "Token", token                                   |
/// | JoinRandom                | lobby, number of players, `RoomSearch::Filter`                                                                 |
/// | CreateRoom                | lobby, number of players, PlayerTtl, EmptyTtl; then name and number of each property that a search sees        |
/// | Leave                     | 1: his place is kept                                                                                           |
/// | Open                      | 1: others may come in                                                                                          |
/// | PlayerTtl, EmptyTtl       | milliseconds for which his place is kept while he is away, and the room while all are                          |
/// | Raise                     | its number, which goes up until a Hello that wants no room; code, `Caching`, `Receivers`, content              |
/// | Ping, Bye                 |                                                                                                                |
///
/// | the service says          | with these parts                                                                                               |
/// |---------------------------|----------------------------------------------------------------------------------------------------------------|
/// | Pong, Joined              | number of the last Raise that it has: once back, the game says the later ones again                            |
/// | Refused                   | why; the link ends                                                                                             |
/// | all that end in "Failed"  | code (`RoomClient::NoMatchFound`: his room is gone, or none fits), why                                         |
/// | PlayerEntered, PlayerLeft | the other one's id                                                                                             |
/// | Room                      | number of players, 1: it is open; comes before Joined, and when either has changed                             |
/// | Event                     | its number, which goes up through all rooms and restarts; code, content                                        |
/// | Master, Created, Left     |                                                                                                                |
struct RoomMessage {
    enum class Kind : std::uint8_t {
        // From the game.
        Hello, Ping, JoinRandom, CreateRoom, Leave, Open, PlayerTtl, EmptyTtl, Raise, Bye,
        // From the service.
        Pong, Refused, Master, Joined, JoinFailed, JoinRandomFailed, Created, CreateFailed, Left, PlayerEntered, PlayerLeft, Room, Event,
    };
    Kind What = Kind::Ping;
    std::vector<Bytes> Parts;

    RoomMessage() = default;
    template <class... T> explicit RoomMessage(Kind what, const T&... parts) : What(what) { (Add(parts), ...); }
    void Add(const Bytes& bytes) { Parts.push_back(bytes); }
    void Add(const std::string& text) { Parts.push_back(ToBytes(text)); }
    void Add(std::int64_t number);

    // What a stranger has left out throws.
    std::string Text(std::size_t part) const { return ToString(Parts.at(part)); }
    std::int64_t Number(std::size_t part) const;
};

/// Puts messages together from what arrives in pieces.
class RoomInbox {
public:
    /// Longer ones come from no game.
    static constexpr std::size_t LongestMessage = 64 << 10;

    static Bytes Write(const RoomMessage& message);
    void Take(const std::uint8_t* bytes, std::size_t count);
    /// None while it isn't whole. Throws on what no game would send; nothing after it can be trusted.
    std::optional<RoomMessage> Next();
    std::size_t Size() const { return _bytes.size() - _read; }

private:
    Bytes _bytes;
    std::size_t _read = 0; // of them; thousands of messages may lie behind each other
};

class RoomLink {
public:
    /// Whoever says nothing for so long is gone.
    static constexpr double LongestSilence = 2;

    /// "192.168.1.20:8071"
    static Ref<RoomLink> To(const std::string& address);

    virtual ~RoomLink() = default;
    virtual bool IsOpen() const = 0;
    /// It has ended, or never came about.
    virtual bool IsClosed() const = 0;
    virtual void Send(const RoomMessage& message) = 0;
    virtual std::optional<RoomMessage> Receive() = 0;
    /// When all that was sent is on its way.
    virtual void Close() = 0;
    /// Real seconds since something came, or since it was made.
    virtual double SecondsSilent() const = 0;
};

/// Where links come in.
class RoomDoor {
public:
    /// Port 0 takes a free one. Throws when the port is taken.
    static std::unique_ptr<RoomDoor> At(int port);
    virtual ~RoomDoor() = default;
    virtual int Port() const = 0;
    /// The next one; none when nobody waits.
    virtual Ref<RoomLink> Accept() = 0;
};

}

NAMES_OF(Engine::RoomMessage::Kind, Hello, Ping, JoinRandom, CreateRoom, Leave, Open, PlayerTtl, EmptyTtl, Raise, Bye, Pong, Refused, Master, Joined,
         JoinFailed, JoinRandomFailed, Created, CreateFailed, Left, PlayerEntered, PlayerLeft, Room, Event);
