#include "engine/render/mesh_builder.h"
#include "engine/scene/scenes.h"
#include "host/shows/show.h"
#include "view/game/cricketer.h"

using namespace Engine;

namespace {

/// All moves side by side, to look at and to tune in content/data/Figures/Moves.txt.
void open() {
    const auto camera = Scenes::Create("Camera");
    camera.Add<Camera>()->SetFieldOfView(34);
    camera.SetPosition({0, 3.4f, -13.5f});
    camera.SetAngles({12, 0, 0});
    MeshBuilder b;
    b.Tint = {0.28f, 0.55f, 0.22f};
    b.Sheet({-40, 0, -40}, {80, 0, 0}, {0, 0, 80});
    Scenes::Create("Ground").Add<MeshRenderer>()->Shape = b.Take();
    const char* moves[] = {"swing_106", "swing_101", "swing_103", "swing_104", "swing_105", "swing_102", "swing_202", "swing_208", "swing_203", "body_blow_402", "win_601", "loss_702",
                           "501_fast", "504_finger_spin"};
    for (int i = 0; i < 14; ++i) {
        const bool bowls = i >= 12;
        const auto figure = Scenes::Create(Template::Read(std::string("Figure\n  Cricketer\n    Role = ") + (bowls ? "Bowler" : "Batter") + "\n    Card = " + std::to_string(i + 1) + "\n", "show"));
        figure.SetPosition({static_cast<float>(i % 7) * 1.7f - 5.1f, 0, static_cast<float>(i / 7) * 3.2f});
        figure.SetAngles({0, bowls ? 180.f : 215.f, 0});
        figure.Get<Animator>()->Play(moves[i]);
    }
}

const Host::Show cricketer("cricketer", "what cricketers can do", open);

}
