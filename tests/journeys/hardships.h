#pragma once
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "tests/journeys/game_fixture.h"
#include <algorithm>
#include <set>
#include <utility>

/// Finds texts that are too small or cut off, and buttons that are too small to touch, on the current screen. On a six-inch phone, 36 canvas units
/// are about 12 dp, and 140 about 48 dp.
class Hardships {
public:
    /// Checks the screen in the sizes of a tablet, an opened foldable and a wide phone. Returns a line for each problem.
    static std::set<std::string> OnEveryPhone() {
        Hardships all;
        const auto before = Engine::Display().Size;
        for (const Engine::Vector2 screen : {Engine::Vector2{1000, 750}, Engine::Vector2{1000, 1000}, Engine::Vector2{2400, 1080}}) {
            Engine::Display().Size = screen;
            GameTest::Wait(0.3f); // until widgets that appear with an animation have their final size
            all.look();
        }
        Engine::Display().Size = before;
        return all._found;
    }

private:
    void look() {
        for (const auto& top : Engine::Scenes::TopLevel()) {
            for (const auto& text : top.GetAllBelow<Engine::Text>()) look(*text);
            for (const auto& button : top.GetAllBelow<Engine::Button>()) look(*button);
        }
    }

    std::set<std::string> _found;
    static constexpr float SmallestLetters = 36, SmallestTouch = 140, Tolerance = 1;

    template <class TWidget> static bool isSeen(const TWidget& widget) {
        return widget.Enabled() && widget.Object().IsActiveInScene() && Engine::Canvas::Outermost(widget.Object());
    }
    /// Returns the widget's scale: canvas units per unit of the widget.
    static float scaleOf(const Engine::Widget& widget) {
        return widget.Place().ToPixels().Up.Y / Engine::Canvas::Outermost(widget.Object())->Scale();
    }
    /// Adds a problem. The widget's path is shortened to the part below "Screens".
    void note(const Engine::Widget& widget, const std::string& what) {
        const auto path = widget.Object().Path();
        const auto start = path.find("/Screens/");
        _found.insert((start == path.npos ? path : path.substr(start + 9)) + " " + what);
    }

    void look(Engine::Text& text) {
        if (!isSeen(text) || text.Value().empty() || text.Value() == "{0}" || text.Shown().A == 0) return;
        const auto set = text.Shaped();
        const auto room = text.Place().Size();
        const float scale = scaleOf(text);
        if (scale <= 0) return; // an animation has reduced the widget to nothing
        if (set.LetterSize * scale < SmallestLetters - Tolerance)
            note(text,
                 "has letters with a height (in canvas units) of only " + std::to_string(std::lround(set.LetterSize * scale)) + ": " + text.Value());
        if (room.X > 0 && (set.Size.X > room.X + Tolerance || (set.Lines > 1 && set.Size.Y > room.Y + set.LetterSize / 2)))
            note(text, "is too small for its words: " + text.Value());
        if (const auto words = 1 + std::ranges::count_if(text.Value(), [](char one) { return one == ' ' || one == '\n'; });
            std::cmp_greater(set.Lines, words))
            note(text, "breaks a word: " + text.Value());
        if (const std::string name = text.Value(); isPlayer(name)) {
            text.SetValue("WMWMWMWMWMWMWMWM");
            if (text.Shaped().Size.X > room.X + Tolerance) note(text, "cuts off a wide name");
            text.SetValue(name);
        }
    }
    /// Recognises the names of most players in the sample data of `Host::OpenScreen`.
    static bool isPlayer(const std::string& name) { return name.starts_with("Guest") || name == "Meera" || name == "Kofi"; }

    /// Extends `area` by the widgets inside the button that accept touches, because touching them also presses the button. Skips buttons inside the
    /// button.
    static void widen(Engine::Box& area, const Engine::SceneObject& object) {
        for (const auto& widget : object.GetAll<Engine::Widget>())
            if (widget->Enabled() && widget->TakesTouch()) area = area.Around(widget->Place().OnScreen());
        for (const auto& child : object.Children())
            if (child.Active() && !child.Get<Engine::Button>()) widen(area, child);
    }
    void look(const Engine::Button& button) {
        if (!isSeen(button) || !button.Interactable()) return;
        Engine::Box area = button.Place().OnScreen();
        widen(area, button.Object());
        const auto size = area.Size() * (1 / Engine::Canvas::Outermost(button.Object())->Scale());
        if (size.X > 0 && std::min(size.X, size.Y) < SmallestTouch - Tolerance)
            note(button, "is " + std::to_string(std::lround(size.X)) + " x " + std::to_string(std::lround(size.Y)));
    }
};
