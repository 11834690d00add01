#include "engine/core/json.h"

using namespace Engine;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    try {
        const std::string text = Json::Parse({reinterpret_cast<const char*>(data), size}).Write();
        if (Json::Parse(text).Write() != text) __builtin_trap(); // parsing the written text must give the same text again
    } catch (const JsonError&) {
    }
    return 0;
}
