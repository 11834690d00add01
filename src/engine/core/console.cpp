#include "engine/core/console.h"
#include "engine/core/app.h"
#include "engine/core/names.h"
#include <dlfcn.h>
#include <iostream>
#include <mutex>
#include <thread>
#include <unwind.h>

namespace Engine::Console {

Event<const LogLine&> Written;

namespace {
std::optional<LogKind> shownFrom = LogKind::Warning;
const std::thread::id mainThread = std::this_thread::get_id();

void show(const LogLine& line) {
    if (!shownFrom || line.Kind < *shownFrom) return;
    static std::mutex one;
    const std::lock_guard hold(one);
    std::cerr << line.Text << '\n';
}

/// Raises `Written`. If a handler throws, prints the exception instead of throwing it to the code that wrote the line. Writing the exception to the
/// log would call the handler again.
void raise(const LogLine& line) {
    try {
        Written.Raise(line);
    } catch (const std::exception& error) {
        show({LogKind::Exception, ShortClassName(typeid(error)) + " in a handler of the log: " + error.what(), ""});
    }
}

void tell(const LogLine& line) {
    if (std::this_thread::get_id() == mainThread)
        raise(line);
    else
        App::Post([line] { raise(line); });
}

/// The names of the calling functions, without addresses, which differ from run to run. Doesn't use `backtrace`, because older phones lack it.
std::string stackText() {
    struct Stack {
        int Depth = 0;
        std::string Names;
    } stack;
    _Unwind_Backtrace(
        [](_Unwind_Context* frame, void* to) {
            auto& [depth, names] = *static_cast<Stack*>(to);
            Dl_info function{};
            // Skips this function and `Write`.
            if (++depth > 2 && dladdr(reinterpret_cast<void*>(_Unwind_GetIP(frame)), &function) && function.dli_sname)
                names += PlainName(function.dli_sname) + "\n";
            return depth < 32 ? _URC_NO_REASON : _URC_END_OF_STACK;
        },
        &stack);
    return stack.Names;
}
}

void Write(LogKind kind, const std::string& text) {
    const LogLine line{kind, text, kind >= LogKind::Assertion ? stackText() : ""};
    show(line);
    tell(line);
}

void Write(const std::exception& error) {
    Write(LogKind::Exception, ShortClassName(typeid(error)) + ": " + error.what());
}

void ShowFrom(std::optional<LogKind> kind) { shownFrom = kind; }

}
