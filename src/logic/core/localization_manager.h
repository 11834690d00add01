#pragma once
#include <functional>
#include <string>

namespace Logic {

/// Which language the player reads. Texts of the screens come from the table of texts; those inside the data tables carry both languages as
/// "en-US;Hello;hi-IN;नमस्ते;".
class LocalizationManager {
public:
    static constexpr const char* FIRST_LAUNCH = "FIRST_LAUNCH";
    /// The language of the last run, for what is shown before the player's settings are read.
    static constexpr const char* LastLanguage = "LastLanguage";

    void SelectAtStart();

    /// Chooses the language at the very first launch, and never again.
    void Initialise();
    int GetCurrentLocaleIndex() const;
    std::string GetCurrentLocaleName() const;
    /// An index that doesn't exist selects the first.
    void InitilizeLocale(int localeIndex);
    /// English and Hindi in turn.
    void ChangeLanguage();

    /// Gets the name of each language chosen; the analytics fill it in.
    static inline std::function<void(const std::string&)> LanguageChosen = [](const std::string&) {};

    /// "en" or "hi"
    static std::string GetLanguageIdentifier();
    static bool IsHindiDeviceLanguage();
    static std::string ExtractTranslation(const std::string& inputText);
    /// Falls back to the English part, else to the whole text.
    static std::string ExtractTranslation(const std::string& inputText, const std::string& languageIdentifier);
};

}
