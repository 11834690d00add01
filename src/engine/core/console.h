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

/// The engine's log. Kinds are mere levels: none stops anything, and the game logs ordinary steps as errors.
/// Never write an address, a token, a player's id or a body.
namespace Console {

/// From any thread.
void Write(LogKind kind, const std::string& text);
/// Writes the thrown type's name and the error's text.
void Write(const std::exception& error);
/// Every line, on the main thread. A handler may write lines itself, and gets those too.
extern Event<const LogLine&> Written;
/// Lines also go to standard error from this kind on; nothing at `none`.
void ShowFrom(std::optional<LogKind> kind);

}

}
