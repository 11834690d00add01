#pragma once
#include "engine/core/event.h"
#include <string>
#include <vector>

/// The table of all texts, one column a language. Ready before the first frame.
namespace Engine::Language {

/// Placeholders as `{0}`. An unknown key shows itself, never an error.
std::string Get(const std::string& key, const std::vector<std::string>& values = {});
bool Has(const std::string& key);

/// The languages in order: two with "English" in the name, one with "Hindi".
const std::vector<std::string>& Names();
int Selected();
void Select(int index);
extern Event<> Changed;

/// "key = text" lines; `language` is the index it belongs to. All faults of a file are reported in one go.
void Load(int language, const std::string& text, const std::string& fileName);

}
