#include "engine/core/device.h"
#include "engine/render/mesh_builder.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "host/shows/show.h"
#include "view/game/cricketer.h"

using namespace Engine;
using View::Cricketer;

namespace {

/// Everybody and everything that cricketers do, a page a second. All pages as pictures:
///     ./play --show cricketer --picture cricketer.png --every 1 --seconds 7 --size 1600x1100
class Sheet final : public Component {
    void OnCreate() override { OnFrame(0); }

    void OnFrame(float seconds) override {
        _time += seconds;
        const int page = static_cast<int>(_time + 0.01f) % 7;
        if (std::exchange(_page, page) == page) return;
        if (_all) _all.Destroy();
        _all = Scenes::Create("Page");
        switch (page) {
        case 0: return cards(false);
        case 1: return cards(true);
        case 2: return moves("Batter", {"swing_101", "swing_102", "swing_103", "swing_104", "swing_105", "swing_106", "swing_201"}, 0.15f, 1.0f);
        case 3: return moves("Batter", {"swing_202", "swing_203", "swing_204", "swing_205", "swing_206", "swing_207", "swing_208"}, 0.15f, 1.0f);
        case 4: return moves("Bowler", {"501_fast", "502_medium", "503_slow", "504_finger_spin", "505_wrist_spin"}, 2.75f, 3.65f);
        case 5: return moves("Batter", {"body_blow_401", "body_blow_402", "body_blow_403", "no_shot", "idle_301", "idle_302", "idle_303"}, 0, 1.2f);
        default: return moves("Batter", {"win_601", "win_602", "win_603", "win_604", "loss_702", "loss_703", "menu_701"}, 0, 2);
        }
    }

    /// All cards' players, on the field or as on their cards. Who bowls best bowls.
    void cards(bool asPortraits) {
        constexpr int InRow = 10, FirstBowler = 25;
        const auto& looks = Assets::LoadNow<View::CricketerLooks>("Figures/Cards")->All();
        const int rows = (static_cast<int>(looks.size()) + InRow - 1) / InRow;
        for (int row = 0; row < rows; ++row) {
            strip(row, rows, asPortraits ? 1.52f : 0.98f, asPortraits ? 0.95f : 2.15f, 0);
            for (int i = 0; i < InRow && row * InRow + i < static_cast<int>(looks.size()); ++i) {
                const int card = looks[static_cast<std::size_t>(row * InRow + i)]->Card;
                const auto one = figure(card >= FirstBowler && card < 90 ? "Bowler" : "Batter", card, row, (static_cast<float>(i) - 4.5f) * _width / InRow, 180);
                if (asPortraits) one.Get<Cricketer>()->PoseForPortrait();
                else one.Get<Animator>()->Play(card >= FirstBowler && card < 90 ? "watch" : "menu_703", 0, 0.5f);
            }
        }
    }

    /// One move a row, from one moment to another.
    void moves(const std::string& role, const std::vector<std::string>& names, float from, float to) {
        constexpr int InRow = 10;
        for (int row = 0; row < static_cast<int>(names.size()); ++row) {
            strip(row, static_cast<int>(names.size()), 1.05f, 2.5f, role == "Bowler" ? 0.f : 0.f);
            for (int i = 0; i < InRow; ++i) {
                const auto one = figure(role, role == "Bowler" ? 37 + row : 2 + row * 3, row, (static_cast<float>(i) - 4.5f) * _width / InRow, role == "Bowler" ? 90.f : 215.f);
                const auto animator = one.Get<Animator>();
                animator->Play(names[static_cast<std::size_t>(row)]);
                animator->Play(names[static_cast<std::size_t>(row)], 0, (from + (to - from) * static_cast<float>(i) / (InRow - 1)) / animator->Length());
                animator->Speed = 0;
            }
        }
    }

    SceneObject figure(const std::string& role, int card, int layer, float x, float turn) {
        const auto object = Scenes::Create(Template::Read("Figure\n  Cricketer\n    Role = " + role + "\n    Team = " + (card % 2 || role == "Batter" ? "Mine" : "Theirs") + "\n    Card = " + std::to_string(card) + "\n", "show"), _all);
        object.SetLayer(layer);
        object.SetPosition({x, 0, 0});
        object.SetAngles({0, turn, 0});
        return object;
    }

    /// A part of the screen with a camera and a ground of its own; `height` metres are seen round a middle.
    void strip(int row, int rows, float middle, float height, float) {
        const Vector2 screen = Display().Size;
        _width = height * screen.X / (screen.Y / static_cast<float>(rows));
        const auto camera = Scenes::Create("Camera", _all).Add<Camera>();
        constexpr float Away = 14;
        camera->SetFieldOfView(2 * std::atan(height / 2 / Away) / DegreesToRadians);
        camera->Object().SetPosition({0, middle + 1.2f, -Away});
        camera->Object().LookAt({0, middle, 0});
        camera->SetArea({0, 1 - static_cast<float>(row + 1) / static_cast<float>(rows), 1, 1 / static_cast<float>(rows)});
        for (int layer = 0; layer < 20; ++layer) camera->SetLayer(layer, layer == row);
        MeshBuilder b;
        b.Tint = {0.34f, 0.60f, 0.28f};
        b.Sheet({-40, 0, -20}, {80, 0, 0}, {0, 0, 80});
        const auto ground = Scenes::Create("Ground", _all);
        ground.Add<MeshRenderer>()->Shape = b.Take();
        ground.SetLayer(row);
    }

    SceneObject _all;
    float _time = 0, _width = 0;
    int _page = -1;
};

const Host::Show cricketer("cricketer", "all cards' players and what they can do, a page a second", [] { Scenes::Create("Sheet").Add<Sheet>(); });

}
