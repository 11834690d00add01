#include "engine/core/console.h"
#include "engine/core/app.h"
#include "engine/core/names.h"
#include <execinfo.h>
#include <iostream>
#include <mutex>
#include <thread>

namespace Engine::Console {

Event<const LogLine&> Written;

namespace {
std::optional<LogKind> shownFrom = LogKind::Error;
const std::thread::id mainThread = std::this_thread::get_id();

void show(const LogLine& line) {
    if (!shownFrom || line.Kind < *shownFrom) return;
    static std::mutex one;
    const std::lock_guard hold(one);
    std::cerr << line.Text << '\n';
}

/// A handler's error may not reach who only wrote a line, nor be written as a line, which would call the handler again.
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

/// Where an error was caught. Function names only: addresses differ from run to run.
std::string stackText() {
    void* frames[32];
    const int count = backtrace(frames, 32);
    const std::unique_ptr<char*, void (*)(void*)> symbols(backtrace_symbols(frames, count), std::free);
    std::string text;
    for (int i = 2; symbols && i < count; ++i) {
        const std::string_view symbol(symbols.get()[i]);
        const auto open = symbol.rfind('('), plus = symbol.find('+', open);
        if (open == symbol.npos || plus == symbol.npos || plus <= open + 1) continue;
        text += PlainName(std::string(symbol.substr(open + 1, plus - open - 1)).c_str()) + "\n";
    }
    return text;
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
