#pragma once
#include "engine/core/maths.h"
#include <optional>
#include <string>

namespace Engine {

/// Looks up a colour that a content file names, such as "Tint = grass". Set by the theme. Null: content files can only contain colours as numbers.
inline std::optional<Colour> (*ColourNamed)(const std::string&) = nullptr;

}
