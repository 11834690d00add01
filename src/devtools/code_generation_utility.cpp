/*
 * Builds identifiers from lists of words and checks whether a name can serve as one. The joining
 * functions rest on the case functions at the end, and the check and the clean-up share one rule
 * for allowed characters.
 */
#include "devtools/code_generation_utility.h"
#include "engine/core/text.h"
#include <algorithm>

namespace DevTools::CodeGenerationUtility {

static bool isDigit(char c) { return c >= '0' && c <= '9'; }

bool IsCharacterAllowedInCodeSafeName(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || isDigit(c) || c == '_'; }

bool ValidateCodeSafeName(const std::string& name) {
    return !name.empty() && !isDigit(name[0]) && std::ranges::all_of(name, IsCharacterAllowedInCodeSafeName);
}

std::string GetCodeSafeName(const std::vector<std::string>& words) {
    // The underscore makes names valid that would otherwise start with a digit: 4, runs becomes
    // _4Runs. Without any words the result is just the underscore.
    std::string name = "_" + CamelCaseNameFromWords(words);
    std::erase_if(name, [](char c) { return !IsCharacterAllowedInCodeSafeName(c); });
    return name;
}

std::string CamelCaseNameFromWords(const std::vector<std::string>& words) {
    std::string name;
    for (std::size_t i = 0; i < words.size(); ++i) name += i == 0 ? Engine::ToLower(words[i]) : GetLowercaseWordStartingUppercase(words[i]);
    return name;
}

// An empty word stays empty, because both substr and replace accept position 0 there.
std::string GetWordStartingUppercase(std::string word) { return word.replace(0, 1, Engine::ToUpper(word.substr(0, 1))); }
std::string GetWordStartingLowercase(std::string word) { return word.replace(0, 1, Engine::ToLower(word.substr(0, 1))); }
std::string GetLowercaseWordStartingUppercase(const std::string& word) { return GetWordStartingUppercase(Engine::ToLower(word)); }
std::string GetLowercaseWordStartingLowercase(const std::string& word) { return Engine::ToLower(word); }

}
