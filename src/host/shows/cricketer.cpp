#include "engine/render/mesh_builder.h"
#include "engine/scene/scenes.h"
#include "host/shows/show.h"
#include "view/game/cricketer.h"

using namespace Engine;

namespace {

/// All moves side by side, to look at and to tune in content/data/Figures/Moves.txt.
void open() {
    const auto camera = Scenes::Create("Camera");
    camera.Add<Camera>()->SetFieldOfView(30);
    camera.SetPosition({0, 7.5f, -16});
    camera.SetAngles({17, 0, 0});
    MeshBuilder b;
    b.Tint = {0.28f, 0.55f, 0.22f};
    b.Sheet({-40, 0, -40}, {80, 0, 0}, {0, 0, 80});
    Scenes::Create("Ground").Add<MeshRenderer>()->Shape = b.Take();
    const std::vector<std::vector<const char*>> rows = {
        {"swing_101", "swing_102", "swing_103", "swing_104", "swing_105", "swing_106", "swing_202", "swing_208"},
        {"body_blow_401", "body_blow_402", "body_blow_403", "no_shot", "idle_301", "idle_302", "idle_303", "Brace"},
        {"win_601", "win_602", "win_603", "win_604", "loss_701", "loss_702", "loss_703", "loss_704"},
        {"menu_702", "menu_801", "menu_701", "menu_703", "batter_intro_101", "batter_intro_102", "batter_intro_103", "batter_intro_104"},
        {"bowler_intro_101", "bowler_intro_102", "bowler_intro_103", "bowler_intro_104", "watch", "celebrate", "turn", "501_fast"}};
    std::uint32_t card = 0;
    for (std::size_t row = 0; row < rows.size(); ++row)
        for (std::size_t place = 0; place < rows[row].size(); ++place) {
            const bool bowls = row == 4;
            const auto figure = Scenes::Create(Template::Read(std::string("Figure\n  Cricketer\n    Role = ") + (bowls ? "Bowler" : "Batter") + "\n    Card = " + std::to_string(++card) + "\n", "show"));
            figure.SetPosition({static_cast<float>(place) * 1.75f - 6.1f, 0, static_cast<float>(row) * 3.4f - 1});
            figure.SetAngles({0, row < 2 ? 215.f : 180.f, 0}); // strokes from the side, the rest from the front
            figure.Get<Animator>()->Play(rows[row][place]);
        }
}

const Host::Show cricketer("cricketer", "what cricketers can do", open);

}
