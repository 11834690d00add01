// Runs the stand-in web service as a separate program, for games on several devices.
#include "engine/core/settings.h"
#include "engine/core/text.h"
#include "standins/web_server.h"
#include "standins/web_service.h"
#include <iostream>

int main(int count, char** arguments) {
    // Without arguments, this is the program's own name, and the port falls back to 8070.
    const std::string last = arguments[count - 1];
    const auto port = Engine::ParseInt(count > 1 ? arguments[1] : "8070");
    // `port` is empty if the text isn't a number. Only the last argument is checked for a dash, so
    // "8070 --help" prints the usage instead of naming a database file.
    if (count > 3 || !port || *port < 0 || *port > 65535 || last.starts_with('-')) {
        const bool isHelp = last == "--help" || last == "-h";
        (isHelp ? std::cout : std::cerr) << "usage: webservice [PORT] [DATABASE FILE]    default: port 8070, webservice.db\n"
                                            "PORT: up to 65535; 0: any free port\n";
        return isHelp ? 0 : 2;
    }
    try {
        StandIns::WebService service(count > 2 ? arguments[2] : "webservice.db", Engine::Config::Get("web_service.salt"),
                                     Engine::Config::Get("web_service.authorisation"));
        // Declared after `service`, so it is destroyed first: its thread uses the service by
        // reference.
        StandIns::WebServer server(service, static_cast<int>(*port), 64);
        // Asks the server, because `*port` may be 0. `std::endl` flushes the line before `Wait`
        // blocks.
        std::cout << "Web service on port " << server.Port() << std::endl;
        server.Wait();
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
