// room: host
// What both cameras take to draw at each stadium: the most of some moments between the run-up and the ball's way over the rope.
// Fails when a phone would have too much to do.
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/core/files.h"
#include "engine/render/painter.h"
#include "host/shows/show.h"
#include "host/start.h"
#include "view/game/stadium/stadium_references.h"
#include <algorithm>
#include <cstdio>
#include <filesystem>

using namespace Engine;

// Plays one show per level, each with a new painter and a newly started game, and samples the
// painter's work at four moments. The limits apply only to the maxima of these samples. The two
// later captures, at quality 0 and 1, are just printed for comparison. Files go to a temporary
// folder that is removed at the end.
int main() {
    constexpr int MostDraws = 60, MostTriangles = 140'000;
    const auto folder = std::filesystem::temp_directory_path() / "stadium_bench";
    std::filesystem::create_directories(folder);
    Files::SetDataFolder(folder.string());
    Display().Size = {1280, 576};
    bool isLight = true;
    for (int level = 1; level <= 10; ++level) {
        Render::Use(Render::NewPainter("bench", Display().Size, true));
        Host::StartServices();
        Host::StartShow();
        Host::Show::Start("stadium" + (level > 1 ? std::to_string(level) : ""));
        Painter::Work most;
        float now = 0;
        for (const float moment : {1.f, 3.5f, 5.f, 6.5f}) {
            // `now` isn't reset between moments, so each pass only steps the difference: about 60
            // frames to 1 s, then about 150 more to 3.5 s.
            for (; now < moment; now += 1 / 60.f) App::Step(1 / 60.f);
            Render::Current()->Capture();
            const auto painted = Render::Current()->Painted();
            // Both maxima are independent and can come from different moments: 50 draws with
            // 90,000 triangles and 40 with 120,000 give 50 and 120,000.
            most = {std::max(most.Draws, painted.Draws), std::max(most.Triangles, painted.Triangles)};
        }
        View::StadiumSceneReferences::Instance->SetStadiumForQuality(0);
        App::Step(1 / 60.f);
        Render::Current()->Capture();
        const auto weak = Render::Current()->Painted();
        View::StadiumSceneReferences::Instance->SetStadiumForQuality(1);
        App::Step(1 / 60.f);
        Render::Current()->Capture();
        const auto strong = Render::Current()->Painted();
        std::printf("stadium %d: %d draws, %d triangles; a weak phone draws %d instead of %d of these, in %d draws instead of %d\n", level,
                    most.Draws, most.Triangles, weak.Triangles, strong.Triangles, weak.Draws, strong.Draws);
        // One level above a limit keeps this false, but the loop goes on, so that every level is
        // printed.
        isLight &= most.Draws <= MostDraws && most.Triangles <= MostTriangles;
        Host::EndGame();
        Render::Use(nullptr);
    }
    std::filesystem::remove_all(folder);
    if (!isLight) std::printf("at most %d draws and %d triangles\n", MostDraws, MostTriangles);
    return isLight ? 0 : 1;
}
