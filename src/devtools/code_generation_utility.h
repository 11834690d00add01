#pragma once
#include <string>
#include <vector>

/// Makes identifiers of words. Letter cases are those of plain Latin letters, since no others are allowed in a name.
namespace DevTools::CodeGenerationUtility {

/// fast, BOWLER, one -> _fastBowlerOne. What no name may hold is left out.
std::string GetCodeSafeName(const std::vector<std::string>& words);
std::string CamelCaseNameFromWords(const std::vector<std::string>& words);
bool ValidateCodeSafeName(const std::string& name);
bool IsCharacterAllowedInCodeSafeName(char character);

// These change the rest of the word to lower case.
std::string GetLowercaseWordStartingUppercase(const std::string& word);
std::string GetLowercaseWordStartingLowercase(const std::string& word);
// These leave it.
std::string GetWordStartingUppercase(std::string word);
std::string GetWordStartingLowercase(std::string word);

}
