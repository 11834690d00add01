/*
 * Receives HTTP requests on a pool of worker threads and passes them to the `WebService` one at a
 * time. The constructor binds the port, starts the listening thread and returns once the server is
 * running; the destructor stops it and waits for the thread.
 */
#include "standins/web_server.h"
#include "standins/web_service.h"
#include <httplib.h>
#include <mutex>
#include <thread>

namespace StandIns {

struct WebServer::State {
    httplib::Server Http;
    std::mutex OneAtATime;
    int Port = 0;
    std::thread Thread;
};

WebServer::WebServer(WebService& service, int port, std::size_t workers) : _state(std::make_unique<State>()) {
    auto& http = _state->Http;
    // httplib takes ownership of the pool and deletes it.
    http.new_task_queue = [workers] { return new httplib::ThreadPool(workers); };
    http.set_tcp_nodelay(true);
    http.set_socket_options([](int socket) { // the library's defaults would allow a second service to use the same port
        const int on = 1;
        // A restarted service can use the port immediately, not only after a minute.
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    });
    http.set_keep_alive_max_count(1); // open idle connections would delay the end of the server
    // 8 MiB; httplib rejects larger bodies itself.
    http.set_payload_max_length(8 << 20);
    // Holds a reference to `service`, which must therefore outlive the server.
    const auto answer = [this, &service](const httplib::Request& incoming, httplib::Response& outgoing) {
        const Engine::HttpRequest request{
            incoming.method, incoming.path, {incoming.headers.begin(), incoming.headers.end()}, Engine::ToBytes(incoming.body)};
        // Requests arrive on several threads; the lock keeps calls of `Answer` from overlapping.
        const std::lock_guard lock(_state->OneAtATime);
        const auto reply = service.Answer(request);
        outgoing.status = reply.Status;
        outgoing.set_content(reply.Text(), incoming.method == "GET" ? "image/png" : "application/json");
    };
    http.Post("(/partner)?/api/tarvel/.*", answer);
    http.Get("(/partner)?/pictures/.*", answer);
    http.Get("(/partner)?/api/tarvel/.*", answer); // portraits of generated players
    // For port 0 the system chooses a port, which `Port` then returns.
    const bool isBound = port == 0 ? (_state->Port = http.bind_to_any_port("0.0.0.0")) > 0 : http.bind_to_port("0.0.0.0", port);
    if (!isBound) throw std::runtime_error("Port " + std::to_string(port) + (errno == EADDRINUSE ? " is taken" : " can't be opened"));
    if (port != 0) _state->Port = port;
    _state->Thread = std::thread([state = _state.get()] { state->Http.listen_after_bind(); });
    while (!http.is_running()) std::this_thread::yield();
}

// The thread uses `_state`, so it must have ended before the members are destroyed.
WebServer::~WebServer() {
    _state->Http.stop();
    Wait();
}

int WebServer::Port() const {
    return _state->Port;
}

void WebServer::Wait() {
    if (_state->Thread.joinable()) _state->Thread.join();
}

}
