#pragma once
#include <memory>

namespace StandIns {

class WebService;

/// Offers the web service to other devices over HTTP, from a thread of its own. One request at a time.
class WebServer {
public:
    /// Port 0 takes a free one. Throws when the port is taken. Each link has a worker of its own until it has said what it wants, or nothing for
    /// five seconds: who has all of them keeps everybody else out.
    WebServer(WebService& service, int port, std::size_t workers = 8);
    ~WebServer();
    int Port() const;
    /// Returns when the server has ended.
    void Wait();

private:
    struct State;
    std::unique_ptr<State> _state;
};

}
