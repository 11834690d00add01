#include "engine/net/room_link.h"
#include "engine/core/app.h"
#include "engine/core/real_time.h"
#include <asio.hpp>
#include <deque>

namespace Engine {

using asio::ip::tcp;

// ---- format of a message: length of the rest, kind (1 byte), then length and content of each part. Little-endian; numbers have 8 bytes, lengths 4.

static void putNumber(Bytes& to, std::uint64_t number, int bytes) {
    for (int i = 0; i < bytes; ++i) to.push_back(static_cast<std::uint8_t>(number >> 8 * i));
}
static std::uint64_t getNumber(const std::uint8_t* from, int bytes) {
    std::uint64_t number = 0;
    for (int i = 0; i < bytes; ++i) number |= std::uint64_t{from[i]} << 8 * i;
    return number;
}

void RoomMessage::Add(std::int64_t number) {
    Bytes bytes;
    putNumber(bytes, static_cast<std::uint64_t>(number), 8);
    Parts.push_back(std::move(bytes));
}

std::int64_t RoomMessage::Number(std::size_t part) const {
    const auto& bytes = Parts.at(part);
    if (bytes.size() != 8) throw std::invalid_argument("A number must have 8 bytes");
    return static_cast<std::int64_t>(getNumber(bytes.data(), 8));
}

Bytes RoomInbox::Write(const RoomMessage& message) {
    Bytes rest{static_cast<std::uint8_t>(message.What)};
    for (const auto& part : message.Parts) {
        putNumber(rest, part.size(), 4);
        rest.insert(rest.end(), part.begin(), part.end());
    }
    if (rest.size() > LongestMessage) throw std::length_error("The message is too long for the room service");
    Bytes all;
    putNumber(all, rest.size(), 4);
    all.insert(all.end(), rest.begin(), rest.end());
    return all;
}

void RoomInbox::Take(const std::uint8_t* bytes, std::size_t count) {
    _bytes.erase(_bytes.begin(), _bytes.begin() + static_cast<std::ptrdiff_t>(std::exchange(_read, 0)));
    _bytes.insert(_bytes.end(), bytes, bytes + count);
}

std::optional<RoomMessage> RoomInbox::Next() {
    if (Size() < 4) return {};
    const std::uint8_t* at = _bytes.data() + _read;
    const std::size_t length = getNumber(at, 4);
    if (length == 0 || length > LongestMessage) throw std::invalid_argument("Invalid message length");
    if (Size() < 4 + length) return {};
    const std::uint8_t* const end = at + 4 + length;
    RoomMessage message;
    message.What = static_cast<RoomMessage::Kind>(at[4]);
    if (!IsKnown(message.What)) throw std::invalid_argument("Unknown kind of message");
    at += 5;
    while (at != end) {
        if (end - at < 4) throw std::invalid_argument("Truncated message part");
        const std::size_t size = getNumber(at, 4);
        at += 4;
        if (size > static_cast<std::size_t>(end - at)) throw std::invalid_argument("Truncated message part");
        message.Parts.emplace_back(at, at + size);
        at += size;
    }
    _read += 4 + length;
    return message;
}

// ---- links

namespace {

/// The I/O context of sockets, polled once a frame. Each link to a service has its own context, because a context looks up host names one after
/// another: after a change of networks, the previous link may still wait for the old network's name server.
struct Sockets : std::enable_shared_from_this<Sockets> {
    asio::io_context Context;
    Ref<void> Frames = App::During(Phase::Answers, [this](float) {
        const auto held = shared_from_this(); // keeps this object alive, because the last link may be released during `poll`
        Context.restart();
        Context.poll();
    });
    /// The context of all acceptors. Links that are still open when their acceptor is destroyed keep the context alive; without the static pointer,
    /// the tests would report both as leaks.
    static Ref<Sockets> OfAcceptors() {
        static std::weak_ptr<Sockets> current;
        auto sockets = current.lock();
        if (!sockets) current = sockets = std::make_shared<Sockets>();
        return sockets;
    }
};

class Link final : public RoomLink, public std::enable_shared_from_this<Link> {
public:
    explicit Link(Ref<Sockets> sockets) : _sockets(std::move(sockets)), _socket(_sockets->Context), _resolver(_sockets->Context) {}
    Link(Ref<Sockets> sockets, tcp::socket socket) : _sockets(std::move(sockets)), _socket(std::move(socket)), _resolver(_sockets->Context) {}

    /// Connects to the service. Allows up to 16 MB of unread data: if the game closed the link because the opponent sends too many messages, the
    /// player would lose the match.
    void Connect(const std::string& host, const std::string& port) {
        _mostUnread = 16 << 20;
        _resolver.async_resolve(host, port, [self = shared_from_this()](const asio::error_code& error, const tcp::resolver::results_type& places) {
            if (error || self->_isClosed) return self->end();
            for (const auto& place : places) self->tryPlace(place);
        });
    }
    void Begin() {
        _isOpen = true;
        asio::error_code ignored;
        _socket.set_option(tcp::no_delay(true), ignored);
        read();
        write();
    }

    bool IsOpen() const override { return _isOpen && !_isClosed; }
    bool IsClosed() const override { return _isClosed; }
    void Send(const RoomMessage& message) override {
        if (_isClosed || _isClosing) return;
        _out.push_back(RoomInbox::Write(message));
        if (_out.size() > MostUnsent) return end(); // closes the link, because the other side doesn't read the messages
        if (_out.size() == 1 && _isOpen) write();
    }
    std::optional<RoomMessage> Receive() override {
        try {
            return _in.Next();
        } catch (const std::exception&) { // not logged: strangers can send malformed data
            _in = {};
            end();
            return {};
        }
    }
    void Close() override {
        _isClosing = true;
        if (_out.empty() || !_isOpen) end();
    }
    double SecondsSilent() const override { return RealSeconds() - _heard; }

private:
    static constexpr std::size_t MostUnsent = 4000; // messages

    /// Tries one address. `Connect` tries all addresses in parallel, because waiting for an unreachable address, such as an IPv6 address without a
    /// route, would use up the timeout.
    void tryPlace(const tcp::endpoint& place) {
        auto& attempt = _attempts.emplace_back(_sockets->Context);
        attempt.async_connect(place, [self = shared_from_this(), &attempt](const asio::error_code& failed) {
            if (self->_isOpen || self->_isClosed) return;
            if (failed) {
                if (++self->_failedAttempts == self->_attempts.size()) self->end();
                return;
            }
            self->_socket = std::move(attempt);
            for (auto& other : self->_attempts) close(other);
            self->Begin();
        });
    }
    static void close(tcp::socket& socket) {
        asio::error_code ignored;
        socket.close(ignored);
    }

    void read() {
        _socket.async_read_some(asio::buffer(_piece), [self = shared_from_this()](const asio::error_code& error, std::size_t count) {
            if (error || self->_isClosed) return self->end();
            self->_heard = RealSeconds();
            self->_in.Take(self->_piece.data(), count);
            if (self->_in.Size() > self->_mostUnread) return self->end();
            self->read();
        });
    }
    void write() {
        if (_out.empty()) return;
        asio::async_write(_socket, asio::buffer(_out.front()), [self = shared_from_this()](const asio::error_code& error, std::size_t) {
            if (error || self->_isClosed) return self->end();
            self->_out.pop_front();
            if (self->_out.empty() && self->_isClosing) return self->end();
            self->write();
        });
    }
    void end() {
        if (std::exchange(_isClosed, true)) return;
        _resolver.cancel();
        close(_socket);
        for (auto& attempt : _attempts) close(attempt);
    }

    Ref<Sockets> _sockets;
    tcp::socket _socket;
    tcp::resolver _resolver;
    std::deque<tcp::socket> _attempts; // connection attempts, one for each address of the service
    std::size_t _failedAttempts = 0;
    std::array<std::uint8_t, 8192> _piece{};
    RoomInbox _in;
    // Maximum amount of unread data in bytes. If there is more, the link is closed. The game sends less than this in a frame.
    std::size_t _mostUnread = 4 * RoomInbox::LongestMessage;
    std::deque<Bytes> _out;
    double _heard = RealSeconds();
    bool _isOpen = false, _isClosing = false, _isClosed = false;
};

class Acceptor final : public RoomAcceptor {
public:
    explicit Acceptor(int port) try : _acceptor(_sockets->Context, tcp::endpoint(tcp::v4(), static_cast<std::uint16_t>(port))) {
        _acceptor.non_blocking(true);
    } catch (const std::system_error& error) {
        if (error.code() == asio::error::address_in_use) throw std::runtime_error("Port " + std::to_string(port) + " is taken");
        // Other errors are thrown again automatically, as always in a constructor's `catch`.
    }
    int Port() const override { return _acceptor.local_endpoint().port(); }
    Ref<RoomLink> Accept() override {
        asio::error_code error;
        tcp::socket socket(_sockets->Context);
        _acceptor.accept(socket, error);
        if (error) return nullptr;
        const auto link = std::make_shared<Link>(_sockets, std::move(socket));
        link->Begin();
        return link;
    }

private:
    Ref<Sockets> _sockets = Sockets::OfAcceptors();
    tcp::acceptor _acceptor;
};

}

Ref<RoomLink> RoomLink::To(const std::string& address) {
    const auto colon = address.rfind(':');
    if (colon == std::string::npos) throw std::invalid_argument("An address of a room service looks like 192.168.1.20:8071");
    const auto link = std::make_shared<Link>(std::make_shared<Sockets>());
    link->Connect(address.substr(0, colon), address.substr(colon + 1));
    return link;
}

std::unique_ptr<RoomAcceptor> RoomAcceptor::At(int port) { return std::make_unique<Acceptor>(port); }

}
