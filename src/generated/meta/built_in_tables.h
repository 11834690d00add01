#pragma once
#include <string_view>

/// The files of `content/tables` and `content/texts`, compiled in: the game starts with them even when nothing else is there.
namespace Generated::Meta {

/// Of the partner edition where that has its own; empty when there is no such table.
std::string_view BuiltInTable(std::string_view key, bool partner);
/// "en" or "hi"
std::string_view BuiltInTexts(std::string_view language);

}
