#pragma once
#include <functional>
#include <string>

namespace Logic {

/// Shows a short line over the game, for developers who play on a phone. Does nothing until the view module sets it.
inline std::function<void(const std::string&)> DevLog = [](const std::string&) {};
/// Like `DevLog`, but each call replaces the previous line: for times that change.
inline std::function<void(const std::string&)> DevTime = [](const std::string&) {};

}
