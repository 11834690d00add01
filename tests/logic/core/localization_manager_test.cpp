/*
 * Checks which language is selected at the first launch, at a later start and when the player
 * switches. The manager works on global state: the settings hold the first-launch mark and the
 * last choice, and the engine holds the edition, the selected language and the phone's code. The
 * tests therefore set that state before a call and put it back afterwards.
 */
#include "logic/core/localization_manager.h"
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/core/language.h"
#include "engine/core/settings.h"
#include "tests/logic/player_fixture.h"

using Engine::Language::Selected;
using Logic::LocalizationManager;

struct LocalizationTest : PlayerTest {
    void SetUp() override { Engine::Settings::Delete(LocalizationManager::FIRST_LAUNCH); }
    void TearDown() override {
        // Deletes the mark again, since `Initialise` acts differently once it has run.
        SetUp();
        Engine::Edition::Set(false, false);
        Engine::Language::Select(Engine::Language::English);
        // `LanguageChosen` is static, and a test's callback refers to a local string that is gone
        // by now.
        LocalizationManager::LanguageChosen = [](const std::string&) {};
    }
    LocalizationManager Manager;
};

TEST_F(LocalizationTest, TheFirstLaunchSelectsEnglishExceptInThePartnersEdition) {
    Engine::Language::Select(Engine::Language::Hindi);
    Manager.Initialise();
    EXPECT_EQ(Selected(), 0);
    Engine::Language::Select(Engine::Language::Hindi);
    Manager.Initialise();
    EXPECT_EQ(Selected(), 2) << "a later launch changed the language";

    SetUp();
    Engine::Edition::Set(false, true);
    Manager.Initialise();
    EXPECT_EQ(Selected(), 2) << "the first launch of the partner's edition changed the language";
}

TEST_F(LocalizationTest, TheLanguageAtStartDependsOnTheLastChoiceTheEditionAndThePhone) {
    struct Case {
        bool IsPartner;
        const char* Phone;
        int Last, Expected;
    };
    // A `Last` of -1 means that no choice was stored. So {true, "hi", -1, 2} follows the phone to
    // Hindi, while {false, "en", 2, 2} keeps the stored Hindi on an English phone.
    for (const auto& [isPartner, phone, last, expected] : {Case{false, "en", 2, 2}, {false, "hi", 1, 1}, {true, "hi", -1, 2}, {true, "en", -1, 0}}) {
        Engine::Settings::Delete(LocalizationManager::LastLanguage);
        if (last != -1) Manager.InitilizeLocale(last);
        // `InitilizeLocale` also selects its language, so English is put back to let
        // `SelectAtStart` alone produce the result.
        Engine::Language::Select(Engine::Language::English);
        Engine::Edition::Set(false, isPartner);
        Engine::Device().LanguageCode = phone;
        Manager.SelectAtStart();
        EXPECT_EQ(Selected(), expected) << phone << last;
    }
    Engine::Device().LanguageCode = "en";
    Engine::Settings::Delete(LocalizationManager::LastLanguage);
}

TEST_F(LocalizationTest, ChangeLanguageSwitchesBetweenEnglishAndHindi) {
    std::string chosen;
    LocalizationManager::LanguageChosen = [&](const std::string& name) { chosen = name; };
    for (const auto& [index, name] : {std::pair(2, "Hindi"), {1, "English"}, {2, "Hindi"}}) {
        Manager.ChangeLanguage();
        EXPECT_EQ(Selected(), index);
        EXPECT_NE(chosen.find(name), std::string::npos) << chosen;
        EXPECT_EQ(LocalizationManager::GetLanguageIdentifier(), index == 2 ? "hi" : "en");
    }
    // An index outside the list falls back to 0.
    Manager.InitilizeLocale(7);
    EXPECT_EQ(Selected(), 0);
}
