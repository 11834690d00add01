#pragma once
#include "engine/core/maths.h"
#include <optional>
#include <string>

namespace Engine {

/// Lets files name a colour, as in "Tint = grass". Set by who knows the names; none: files say them in numbers.
inline std::optional<Colour> (*ColourNamed)(const std::string&) = nullptr;

}
