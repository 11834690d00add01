/*
 * Keeps one table of texts per language and looks texts up by key. `Load` adds the lines of a file
 * to a table; `Get` and `Has` share one lookup, which falls back to other languages. `Select` only
 * changes the index where later lookups start, so texts fetched earlier stay as they were;
 * `Changed` tells listeners when that happens.
 */
#include "engine/core/language.h"
#include "engine/core/console.h"
#include "engine/core/text.h"
#include <unordered_map>
#include <unordered_set>

namespace Engine::Language {

Event<> Changed;

namespace {
int selected = 0;
// Has as many tables as `Names` has entries; `Select` and `Load` check their index against this
// size.
std::vector<std::unordered_map<std::string, std::string>> tables(3);

/// Returns the text in the selected language, or else in the first language that has the key.
const std::string* find(const std::string& key) {
    const auto at = [&](std::size_t language) -> const std::string* {
        const auto place = tables[language].find(key);
        return place == tables[language].end() ? nullptr : &place->second;
    };
    if (const auto* text = at(static_cast<std::size_t>(selected))) return text;
    for (std::size_t i = 0; i < tables.size(); ++i)
        if (const auto* text = at(i)) return text;
    return nullptr;
}
}

std::string Get(const std::string& key, const std::vector<std::string>& values) {
    const std::string* text = find(key);
    if (!text) return key;
    return values.empty() ? *text : Fill(*text, values);
}

bool Has(const std::string& key) { return find(key) != nullptr; }

const std::vector<std::string>& Names() {
    static const std::vector<std::string> names{"English (en)", "English (India) (en-IN)", "Hindi (hi)"};
    return names;
}

int Selected() { return selected; }

void Select(int index) {
    if (index < 0 || static_cast<std::size_t>(index) >= tables.size()) throw std::out_of_range("There is no language " + std::to_string(index));
    // Stores the index first, so that a listener calling `Get` already receives the new language.
    if (std::exchange(selected, index) != index) Changed.Raise();
}

void Load(int language, const std::string& text, const std::string& fileName) {
    // The cast makes a negative index huge, so `at` throws for it as well.
    auto& table = tables.at(static_cast<std::size_t>(language));
    std::string faults;
    std::unordered_set<std::string> seen; // keys of this file, to report duplicates; a key from an earlier file may be replaced
    int number = 0;
    for (const auto& line : Split(text, '\n')) {
        ++number;
        const std::string trimmed = Trim(line);
        if (trimmed.empty() || trimmed.starts_with('#')) continue;
        // Only the first sign separates: "a = b = c" gives the key "a" and the text "b = c".
        const auto sign = trimmed.find('=');
        if (sign == std::string::npos) {
            faults += "\n" + fileName + ":" + std::to_string(number) + ": expected \"key = text\"";
            continue;
        }
        // Trims before replacing, so that a `\n` written at either end of a text survives as a
        // line break.
        const std::string value = Replaced(Trim(trimmed.substr(sign + 1)), "\\n", "\n");
        const std::string key = Trim(trimmed.substr(0, sign));
        table.insert_or_assign(key, value);
        if (!seen.insert(key).second) faults += "\n" + fileName + ":" + std::to_string(number) + ": " + key + " is defined twice";
    }
    if (!faults.empty()) Console::Write(LogKind::Error, "Faults in a table of texts:" + faults);
}

}
