/*
 * Selects the language, stores it for the next start, and picks the matching part of texts that
 * contain several languages. Selections go through `choose`, which keeps the engine and the stored
 * setting in step. `SelectAtStart` restores the stored language, while `Initialise` acts only
 * until `FIRST_LAUNCH` is stored, and in the standard edition replaces the restored language with
 * English.
 */
#include "logic/core/localization_manager.h"
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/core/language.h"
#include "engine/core/settings.h"
#include "engine/core/text.h"

namespace Logic {

// Doesn't check the index. `InitilizeLocale` does that for stored values.
static void choose(int localeIndex) {
    Engine::Language::Select(localeIndex);
    Engine::Settings::Set(LocalizationManager::LastLanguage, std::int64_t{localeIndex});
}

void LocalizationManager::SelectAtStart() {
    // The phone's language counts only while no `LastLanguage` is stored.
    const bool takesPhones = Engine::Edition::IsPartner() && IsHindiDeviceLanguage();
    const int first = takesPhones ? Engine::Language::Hindi : GetCurrentLocaleIndex();
    InitilizeLocale(static_cast<int>(Engine::Settings::Get(LastLanguage, std::int64_t{first})));
}

void LocalizationManager::Initialise() {
    // The presence of the setting decides, not its value.
    if (Engine::Settings::Has(FIRST_LAUNCH)) return;
    const int index = Engine::Edition::IsPartner() ? GetCurrentLocaleIndex() : Engine::Language::English;
    Engine::Settings::Set(FIRST_LAUNCH, std::int64_t{index});
    InitilizeLocale(index);
    LanguageChosen(GetCurrentLocaleName());
}

int LocalizationManager::GetCurrentLocaleIndex() const { return Engine::Language::Selected(); }
std::string LocalizationManager::GetCurrentLocaleName() const {
    return Engine::Language::Names().at(static_cast<std::size_t>(GetCurrentLocaleIndex()));
}

void LocalizationManager::InitilizeLocale(int localeIndex) {
    const int count = static_cast<int>(Engine::Language::Names().size());
    choose(localeIndex >= 0 && localeIndex < count ? localeIndex : Engine::Language::English);
}

void LocalizationManager::ChangeLanguage() {
    choose(GetLanguageIdentifier() == "en" ? Engine::Language::Hindi : 1);
    LanguageChosen(GetCurrentLocaleName());
}

std::string LocalizationManager::GetLanguageIdentifier() {
    return Engine::Language::Selected() == Engine::Language::Hindi ? "hi" : "en";
}

bool LocalizationManager::IsHindiDeviceLanguage() {
    // Phones set to Nepali ("ne") count as Hindi too.
    const auto& code = Engine::Device().LanguageCode;
    return code == "hi" || code == "ne";
}

std::string LocalizationManager::ExtractTranslation(const std::string& inputText) {
    return ExtractTranslation(inputText, GetLanguageIdentifier());
}

std::string LocalizationManager::ExtractTranslation(const std::string& inputText, const std::string& languageIdentifier) {
    std::string fallback = inputText;
    const std::string wanted = Engine::ToLower(languageIdentifier);
    const auto pieces = Engine::Split(inputText, ';');
    // Pieces come in pairs of tag and text; a last piece without a partner is ignored. For
    // "en-US;Hello;hi-IN;नमस्ते;" and "hi", the first pair sets the fallback to "Hello" and the
    // second is returned, because "hi-in" starts with "hi". For "fr", the result is "Hello".
    for (std::size_t i = 0; i + 1 < pieces.size(); i += 2) {
        const std::string tag = Engine::ToLower(Engine::Trim(pieces[i]));
        if (tag.starts_with(wanted)) return Engine::Trim(pieces[i + 1]);
        if (tag.starts_with("en")) fallback = Engine::Trim(pieces[i + 1]);
    }
    return fallback;
}

}
