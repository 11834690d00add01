#pragma once
#include <functional>
#include <string>

namespace Logic {

/// Adds a line to the log in the developer menu, for developers who test on a phone. Does nothing until the view module has replaced this function.
inline std::function<void(const std::string&)> DevLog = [](const std::string&) {};
/// Like `DevLog`, but each call replaces the previous line. Use `DevTime` for a time that changes in each frame.
inline std::function<void(const std::string&)> DevTime = [](const std::string&) {};

}
