#pragma once
#include "engine/core/routine.h"
#include <map>
#include <stdexcept>
#include <string>

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/common_interface_defs.h>
#endif

/// Throws one exception at a point where a coroutine begins, waits, continues or ends; `faults_test.cpp` can do so at every such point. Works only in
/// debug builds, so tests that need it begin with `if (!Fault::CanHappen) GTEST_SKIP();`.
class Fault {
public:
#ifdef __SANITIZE_ADDRESS__
    static constexpr bool CanHappen = true;

    /// Throws when points whose names (see `NameOf`) contain `words` have been reached `time` times in total.
    explicit Fault(std::string words, int time = 1) {
        Engine::Routine::Passes = [this, words = std::move(words), time](const void* place) {
            if (NameOf(place).find(words) == std::string::npos || ++_passed != time) return;
            throw std::runtime_error("thrown at " + NameOf(place));
        };
        _time = time;
    }
    ~Fault() { Engine::Routine::Passes = nullptr; }

    /// Returns function, file and line: "findStatus connectivity.cpp:36".
    static const std::string& NameOf(const void* place) {
        static std::map<const void*, std::string> names;
        auto& name = names[place];
        if (name.empty()) {
            name.resize(500);
            __sanitizer_symbolize_pc(const_cast<char*>(static_cast<const char*>(place)) - 1, "%f %S", name.data(), name.size());
            name.resize(name.find('\0'));
            if (const auto folder = name.rfind('/'); folder != name.npos) name.erase(name.find(' ') + 1, folder - name.find(' '));
        }
        return name;
    }
#else
    static constexpr bool CanHappen = false;
    explicit Fault(const std::string&, int = 1) {}
#endif
    bool HasHappened() const { return _passed >= _time; }
    Fault(const Fault&) = delete;

private:
    int _passed = 0, _time = 1;
};
