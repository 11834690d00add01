#pragma once
#include <string>
#include <vector>

/// Creates identifiers from words. Only changes the case of the letters A to Z, because the identifiers can't contain other letters.
namespace DevTools::CodeGenerationUtility {

/// fast, BOWLER, one -> _fastBowlerOne. Removes characters that aren't allowed in identifiers.
std::string GetCodeSafeName(const std::vector<std::string>& words);
std::string CamelCaseNameFromWords(const std::vector<std::string>& words);
bool ValidateCodeSafeName(const std::string& name);
bool IsCharacterAllowedInCodeSafeName(char character);

// These functions change the case of the first letter, and convert the rest of the word to lower case.
std::string GetLowercaseWordStartingUppercase(const std::string& word);
std::string GetLowercaseWordStartingLowercase(const std::string& word);
// These functions change the case of the first letter only.
std::string GetWordStartingUppercase(std::string word);
std::string GetWordStartingLowercase(std::string word);

}
