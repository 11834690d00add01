#pragma once
#include <string>

namespace Host {

/// Lists the opaque texts of the last frame that have a contrast below 4.5 : 1 to their background, one per line. An outline counts as background.
/// Empty if nothing is drawn.
std::string FaintTexts();

}
