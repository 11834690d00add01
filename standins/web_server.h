#pragma once
#include <memory>

namespace StandIns {

class WebService;

/// Makes a `WebService` available to other devices over HTTP. Runs in a thread of its own and answers one request at a time.
class WebServer {
public:
    /// Port 0: any free port. Throws if the port is taken. Each connection occupies a worker until its request is answered, or for 5 s if it stays
    /// silent. While all workers are occupied, other clients must wait.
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
