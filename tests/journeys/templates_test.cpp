#include "engine/scene/layout.h"
#include "engine/ui/text.h"
#include "host/shows/show.h"
#include "tests/journeys/game_fixture.h"

namespace {

struct TemplatesTest : GameTest {
    std::string Warnings;
    static void ShowAll(const Engine::SceneObject& object) {
        object.SetActive(true);
        for (const auto& child : object.Children()) ShowAll(child);
    }
};

/// A misspelled style or clip causes only a warning, and only when its object is shown.
TEST_F(TemplatesTest, ShowingAllObjectsOfATemplateCausesNoWarning) {
    On(Engine::Console::Written, [this](const Engine::LogLine& line) {
        if (line.Kind == Engine::LogKind::Warning) Warnings += line.Text + "\n";
        if (line.Kind == Engine::LogKind::Error) Faults += line.Text + "\n";
    });
    Host::StartServices();
    Host::StartShow();
    auto all = Engine::Layouts::Paths();
    all.insert({"Shows/Parts", "Shows/Widgets"});
    const std::filesystem::path top = Engine::Assets::Folder() + "/templates";
    for (const char* folder : {"Menus", "Miscellaneous", "Parts"}) // templates in other folders may start a match
        for (const auto& entry : std::filesystem::recursive_directory_iterator(top / folder))
            if (entry.path().extension() == ".txt") all.insert(std::filesystem::relative(entry, top).replace_extension().string());
    for (const auto& path : all) {
        SCOPED_TRACE(path);
        Host::Show::Start(path);
        Wait(0.1f);
        const auto canvas = Engine::Scenes::Find("ScreenCanvas");
        EXPECT_GT(canvas.Children().size(), 0u);
        ShowAll(canvas);
        for (const auto& text : canvas.GetAllBelow<Engine::Text>()) text->NeededSize(); // loads the text's style, as drawing would
        Wait(0.1f);
        canvas.Destroy();
        Wait(0.1f);
        EXPECT_EQ(Warnings, "");
        if (Engine::Layouts::Paths().contains(path)) { // other templates may need objects around them, or the whole game
            EXPECT_EQ(Faults, "");
        }
        Warnings.clear();
        Faults.clear();
    }
    Host::EndGame();
}
}
