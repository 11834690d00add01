/*
 * Photographs every stadium from the batter's camera and shows the pictures together in a grid.
 * OnCreate shrinks the display to one cell and opens level 1. OnFrame then captures, clears the
 * scene and opens the next level, until the last picture restores the display's size and builds
 * the sheet.
 */
#include "engine/core/device.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "host/shows/show.h"
#include "view/core/content_system.h"
#include "view/game/match_layouts.h"

using namespace Engine;

namespace {

/// Shows all stadiums on one screen, each as a batter sees it.
class Stadiums final : public Component {
public:
    static constexpr float SecondsEach = 0.5f;
    static int Places() { return View::ContentSystem::StadiumCount(); }

private:
    static constexpr int Columns = 3; // so that each image has about the shape of a phone's screen

    void OnCreate() override {
        _whole = Display().Size;
        Display().Size = {_whole.X / Columns, _whole.Y / static_cast<float>(_rows)};
        open(1);
    }
    static void open(int level) {
        Scenes::Create(Template::Read("Stadium\n  Stadium\n    Description = Stadiums/Level_" + std::to_string(level) + "\n", "show"));
        // Each level gets a new game camera, because the old one is destroyed with its stadium.
        // Its place and angles come from the layout in the same template, so the view follows
        // changes to the game's camera.
        auto camera = Scenes::Create(Assets::LoadNow<Template>("Game/Game_Camera"));
        const auto layout = camera.Get<View::GameCameraLayout>();
        camera.SetPosition(layout->RightSideStandardCameraPositionRightHand);
        camera.SetAngles(layout->RightSideStandardCameraEulerRightHand);
    }
    void OnFrame(float seconds) override {
        _time += seconds;
        // Once all pictures are there, this returns for good and the sheet stays.
        if (_time < SecondsEach || std::cmp_equal(_pictures.size(), Places())) return;
        _time = 0;
        auto* painter = Render::Current();
        // A missing painter still adds an entry, since the count decides which level comes next.
        _pictures.push_back(painter ? Sprite::From(painter->Capture()) : nullptr);
        for (const auto& top : Scenes::TopLevel())
            if (top != Object() && top.Name() != "WendrockMain") top.Destroy();
        if (std::cmp_less(_pictures.size(), Places())) return open(static_cast<int>(_pictures.size()) + 1);
        // Restored before the canvas is created, so that the sheet covers the whole screen.
        Display().Size = _whole;
        const auto sheet = Scenes::Create("ScreenCanvas");
        sheet.Add<Canvas>();
        for (int i = 0; i < Places(); ++i) {
            const auto image = Scenes::Create("Place", sheet).Add<Image>();
            image->SetPicture(_pictures[static_cast<std::size_t>(i)]);
            auto& rect = Rect::Of(image->Object());
            const float column = static_cast<float>(i % Columns), row = static_cast<float>(_rows - 1 - i / Columns), rows = static_cast<float>(_rows);
            rect.Fill();
            rect.SetAnchorMin({column / Columns, row / rows});
            rect.SetAnchorMax({(column + 1) / Columns, (row + 1) / rows});
        }
    }

    // Rounds up: 7 places in 3 columns need (7 + 2) / 3 = 3 rows.
    const int _rows = (Places() + Columns - 1) / Columns;
    std::vector<Ref<Sprite>> _pictures;
    Vector2 _whole; // the screen's size
    float _time = 0;
};

const Host::Show stadiums(
    "stadiums", "all stadiums on one screen, as a batter sees them", [] { Scenes::Create("Stadiums").Add<Stadiums>(); },
    Stadiums::Places() * Stadiums::SecondsEach + 0.5);

}
