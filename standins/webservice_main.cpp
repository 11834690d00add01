// The web service as a program of its own, for several devices:  webservice [port] [database file]
#include "engine/core/settings.h"
#include "standins/web_server.h"
#include "standins/web_service.h"
#include <iostream>

int main(int count, char** arguments) {
    if (count > 1 && arguments[1][0] == '-') {
        std::cout << "usage: webservice [PORT] [DATABASE FILE]    8070 and webservice.db, unless they are named" << std::endl;
        return 0;
    }
    try {
        StandIns::WebService service(count > 2 ? arguments[2] : "webservice.db", Engine::Config::Get("web_service.salt"),
                                     Engine::Config::Get("web_service.authorisation"));
        StandIns::WebServer server(service, count > 1 ? std::atoi(arguments[1]) : 8070, 64);
        std::cout << "Web service on port " << server.Port() << std::endl;
        server.Wait();
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
