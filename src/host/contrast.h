#pragma once
#include <string>

namespace Host {

/// Texts of the last frame whose letters stand out from what lies around them by less than 4.5 : 1, a line for each. An outline counts as
/// lying around. Nothing in a run without drawing.
std::string FaintTexts();

}
