#pragma once
#include <memory>

namespace StandIns {

class WebService;

/// Makes a `WebService` available to other devices over HTTP. Runs in its own thread, and handles one request at a time.
class WebServer {
public:
    /// Port 0: any free port. Throws if the port is taken. `workers`: number of connections that can be open at the same time; other clients must
    /// wait. A connection is closed after its reply, or after 5 s without a request.
    WebServer(WebService& service, int port, std::size_t workers = 8);
    ~WebServer();
    int Port() const;
    /// Blocks until the server has ended.
    void Wait();

private:
    struct State;
    std::unique_ptr<State> _state;
};

}
