#pragma once
#include <functional>
#include <string>

namespace Logic {

/// Selects the player's language. Texts of screens come from the table of texts; texts in data tables contain both languages:
/// "en-US;Hello;hi-IN;नमस्ते;".
class LocalizationManager {
public:
    static constexpr const char* FIRST_LAUNCH = "FIRST_LAUNCH";
    /// Setting with the index of the selected language, for the next start.
    static constexpr const char* LastLanguage = "LastLanguage";

    void SelectAtStart();

    /// Selects the language at the first launch after the installation. Does nothing at later launches.
    void Initialise();
    int GetCurrentLocaleIndex() const;
    std::string GetCurrentLocaleName() const;
    /// An invalid index selects the first language.
    void InitilizeLocale(int localeIndex);
    /// Switches between English and Hindi.
    void ChangeLanguage();

    /// Receives the name of the new language, for analytics. Does nothing by default.
    static inline std::function<void(const std::string&)> LanguageChosen = [](const std::string&) {};

    /// Returns "en" or "hi".
    static std::string GetLanguageIdentifier();
    static bool IsHindiDeviceLanguage();
    static std::string ExtractTranslation(const std::string& inputText);
    /// Returns the part of the text in this language. Falls back to the English part, or to the whole text if it has no English part.
    static std::string ExtractTranslation(const std::string& inputText, const std::string& languageIdentifier);
};

}
