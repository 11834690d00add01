// The web service as a program of its own, for two devices:  webservice [port] [database file]
#include "engine/core/settings.h"
#include "standins/web_service.h"
#include <httplib.h>
#include <iostream>
#include <mutex>

int main(int count, char** arguments) {
    const int port = count > 1 ? std::atoi(arguments[1]) : 8070;
    StandIns::WebService service(count > 2 ? arguments[2] : "webservice.db", Engine::Config::Get("web_service.salt"),
                                 Engine::Config::Get("web_service.authorisation"));
    std::mutex oneAtATime;

    httplib::Server server;
    server.set_tcp_nodelay(true);
    server.set_payload_max_length(8 << 20);
    server.Post("/api/tarvel/.*", [&](const httplib::Request& incoming, httplib::Response& outgoing) {
        Engine::HttpRequest request{
            "POST", incoming.path, {incoming.headers.begin(), incoming.headers.end()}, Engine::ToBytes(incoming.body)};
        const std::lock_guard lock(oneAtATime);
        const auto reply = service.Answer(request);
        outgoing.status = reply.Status;
        outgoing.set_content(reply.Text(), "application/json");
    });
    std::cout << "Web service on port " << port << std::endl;
    return server.listen("0.0.0.0", port) ? 0 : 1;
}
