#pragma once
#include "engine/core/maths.h"
#include <optional>
#include <string>

namespace Engine {

/// Looks up a named colour in content files, such as "Tint = grass". Null: only numbers are accepted.
inline std::optional<Colour> (*ColourNamed)(const std::string&) = nullptr;

}
