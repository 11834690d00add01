/*
 * Checks that the text keys in the layout templates have a text, and that a change of language
 * reaches texts which are already on the screen. The first check loads the templates and walks
 * through their nodes without opening the menu. The second opens the pop-up of the back button and
 * compares the visible texts in English, in Hindi, and after the change back.
 */
#include "engine/core/text.h"
#include "engine/scene/layout.h"
#include "engine/scene/template.h"
#include "logic/core/localization_manager.h"
#include "logic/meta/meta_data.h"
#include "tests/journeys/game_fixture.h"
#include <set>

namespace {

struct LanguageTest : GameTest {};

/// Collects the text keys in this part of a template that have no text in any language.
void collectMissing(const Engine::Template::Node& node, std::set<std::string>& missing) {
    for (const auto& part : node.Components)
        for (const auto& line : part.Lines)
            if ((line.Name == "Key" || line.Name == "Hint") && !Engine::Language::Has(line.Text)) missing.insert(line.Text);
    for (const auto& child : node.Children) collectMissing(child, missing);
}

/// Runs some frames, then returns the texts of the pop-up and of the menu's bars.
std::string texts() {
    GameTest::Wait(0.1f);
    std::string all;
    // Cuts off the path before ": ", because its Latin letters would be counted as untranslated
    // text in the Hindi check.
    for (const auto& line : Engine::Split(Engine::Ui::Read(), '\n'))
        if (line.find("/PopUp/") != std::string::npos || line.find("/Common/") != std::string::npos) all += line.substr(line.find(": ") + 2) + "\n";
    return all;
}

TEST_F(LanguageTest, EachTextKeyOfATemplateHasAText) {
    Host::StartServices();
    std::set<std::string> missing;
    for (const auto& path : Engine::Layouts::Paths()) collectMissing(Engine::Assets::LoadNow<Engine::Template>(path)->Root, missing);
    std::string all;
    // Joins the missing keys, so that a failure names them all at once.
    for (const auto& key : missing) all += key + "\n";
    EXPECT_EQ(all, "");
    Host::EndGame();
}

TEST_F(LanguageTest, AChangeOfLanguageUpdatesAllVisibleTexts) {
    StartInMenu();
    PressBack();
    ASSERT_TRUE(Engine::Ui::StepUntil([] { return Engine::Ui::Read().find("Leaving?") != std::string::npos; }));
    const std::string english = texts();

    Logic::LocalizationManager().InitilizeLocale(Engine::Language::Hindi);
    const std::string hindi = texts();
    // The bytes of Devanagari letters in UTF-8 are all above 127, so `isalpha` finds just Latin
    // letters here. `unsigned char` keeps these bytes from becoming negative, which `isalpha`
    // doesn't allow.
    EXPECT_EQ(std::count_if(hindi.begin(), hindi.end(), [](unsigned char letter) { return std::isalpha(letter); }), 0) << hindi;
    const auto& stadium = Logic::MetaData::Instance->AllStadiums.front();
    EXPECT_EQ(stadium->Name(), "केसरपुर");

    Logic::LocalizationManager().ChangeLanguage();
    EXPECT_EQ(texts(), english);
    EXPECT_EQ(stadium->Name(), "Kesarpur");
}

}
