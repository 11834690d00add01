/*
 * Turns compiler symbols into readable class names: `ShortClassName` cuts down the result of
 * `ClassName`, which caches what `PlainName` demangles.
 */
#include "engine/core/names.h"
#include <cxxabi.h>

namespace Engine {

std::string PlainName(const char* symbol) {
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> plain(abi::__cxa_demangle(symbol, nullptr, nullptr, &status), std::free);
    return status == 0 ? plain.get() : symbol;
}

const std::string& ClassName(const std::type_info& type) {
    static thread_local std::unordered_map<std::type_index, std::string> names; // thread_local, because other threads also write to the log
    auto& name = names[type];
    if (!name.empty()) return name;
    name = PlainName(type.name());
    // Must run before the next loop, which would replace the `::` that this pattern contains.
    for (std::size_t at; (at = name.find("(anonymous namespace)::")) != std::string::npos;) name.erase(at, 23);
    for (std::size_t at; (at = name.find("::")) != std::string::npos;) name.replace(at, 2, ".");
    return name;
}

std::string ShortClassName(const std::type_info& type) {
    const std::string& name = ClassName(type);
    const auto end = name.find('<');
    // Searching back from `<` skips dots in template arguments: `Tech.Box<Tech.Flow>` gives
    // `Box<Tech.Flow>`.
    const auto dot = name.rfind('.', end);
    return dot == std::string::npos ? name : name.substr(dot + 1);
}

}
