#include "name_server.h"
#include <chrono>
#include <dlfcn.h>
#include <netdb.h>
#include <string_view>
#include <thread>

std::atomic<bool> isNameServerSilent = false, hasNameMoved = false;

/// Replaces the system's name lookup in this program.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found) {
    if (name && std::string_view(name) == "silent.test") {
        for (int i = 0; isNameServerSilent; ++i) {
            if (i == 1000) isNameServerSilent = false; // after 10 s, so that a blocked test ends
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        return EAI_AGAIN;
    }
    if (name && std::string_view(name) == "moved.test") name = hasNameMoved ? "127.0.0.1" : "127.0.0.2";
    static const auto system = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (!name || std::string_view(name) != "two.test") return system(name, service, hints, found);
    if (const int failed = system("127.0.0.2", service, hints, found)) return failed;
    return system("127.0.0.1", service, hints, &(*found)->ai_next);
}
