#pragma once
#include "engine/core/event.h"
#include <string>
#include <vector>

/// Texts for players, by key and language, except those in tables. Loaded before the first frame.
namespace Engine::Language {

/// `values` replace the placeholders `{0}`, `{1}` and so on. For an unknown key, the result is the key.
std::string Get(const std::string& key, const std::vector<std::string>& values = {});
bool Has(const std::string& key);

/// The names of the languages by index, such as "English (India) (en-IN)".
const std::vector<std::string>& Names();
inline constexpr int English = 0, Hindi = 2; // 1 is English, too
int Selected();
void Select(int index);
extern Event<> Changed;

/// Reads lines of the form "key = text". `language` is an index of `Names`. All errors of the file are logged as one message.
void Load(int language, const std::string& text, const std::string& fileName);

}
