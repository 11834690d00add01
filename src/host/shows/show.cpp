#include "host/shows/show.h"

namespace Host {

std::map<std::string, Show::Entry>& Show::All() {
    static std::map<std::string, Entry> all;
    return all;
}

Show::Show(const std::string& name, std::string about, std::function<void()> open) { All()[name] = {std::move(about), std::move(open)}; }

}
