#pragma once
#include <functional>
#include <string>

namespace Logic {

/// A short line for developers who play on a phone. The view draws it over the game; without one it goes nowhere.
inline std::function<void(const std::string&)> DevLog = [](const std::string&) {};
/// The one line among them that changes: how long something still has.
inline std::function<void(const std::string&)> DevTime = [](const std::string&) {};

}
