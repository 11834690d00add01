#include "engine/scene/layout.h"
#include "host/shows/show.h"
#include "tests/journeys/game_fixture.h"

namespace {

struct TemplatesTest : GameTest {};

TEST_F(TemplatesTest, EachCanBeLookedAtAlone) {
    On(Engine::Console::Written, [this](const Engine::LogLine& line) {
        if (line.Kind == Engine::LogKind::Error) Faults += line.Text + "\n";
    });
    Host::StartServices();
    Host::StartShow();
    for (const auto& path : Engine::Layouts::Paths()) {
        SCOPED_TRACE(path);
        Host::Show::Start(path);
        Wait(0.1f);
        const auto canvas = Engine::Scenes::Find("ScreenCanvas");
        EXPECT_GT(canvas.Children().size(), 0u);
        canvas.Destroy();
        Wait(0.1f);
        EXPECT_EQ(Faults, "");
        Faults.clear();
    }
    Host::EndGame();
}

}
