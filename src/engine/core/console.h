#pragma once
#include "engine/core/event.h"
#include <exception>
#include <optional>
#include <string>

namespace Engine {

enum class LogKind { Info, Warning, Error, Assertion, Exception };

struct LogLine {
    LogKind Kind;
    std::string Text;
    std::string Stack;
};

/// The engine's log. No kind of line stops the program; the game logs some ordinary steps as errors.
/// Never log an address, a token, a player's id or the body of a request.
namespace Console {

/// Can be called from any thread.
void Write(LogKind kind, const std::string& text);
/// Writes the exception's class and text.
void Write(const std::exception& error);
/// Raised for every line, on the main thread. A handler may write lines itself; it is then called for these lines, too.
extern Event<const LogLine&> Written;
/// From now on, prints lines of this kind and of all later kinds in `LogKind` to standard error. nullopt: prints none.
void ShowFrom(std::optional<LogKind> kind);

}

}
