#pragma once
#include <string_view>

/// The files of `content/tables` and `content/texts`, compiled into the program, so that the game starts even without other files.
namespace Generated::Meta {

/// `partner`: returns the partner edition's version, if there is one. Empty if the table doesn't exist.
std::string_view BuiltInTable(std::string_view key, bool partner);
/// `language` is "en" or "hi".
std::string_view BuiltInTexts(std::string_view language);

}
