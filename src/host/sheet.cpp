/*
 * Draws a dialog that stands on the lower edge of the screen, and waits for a tap on one of its
 * buttons. `Draw` and `choiceAt` both take the areas from `buttons`, so the picture and the
 * reaction to touches follow the same layout. Y grows upwards, and lengths in the layout are
 * multiplied by `unit`. `Choices` needs at least one entry, because `Draw` reads the first area
 * and `Ask` falls back on the last choice.
 */
#include "host/sheet.h"
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/core/input.h"
#include "engine/input/window_events.h"
#include "engine/render/text_shaper.h"
#include "engine/scene/scenes.h"
#include "engine/ui/brush.h"
#include "host/shows/show.h"
#include <thread>

namespace Host {

using namespace Engine;

namespace {

constexpr Colour Paper{0.98f, 0.98f, 0.98f}, Ink{0.13f, 0.13f, 0.15f}, Main{0.1f, 0.42f, 0.3f}, Other{0.88f, 0.89f, 0.9f};
// sizes in the dialog, in units of 1/360 of the screen's shorter side
constexpr float Width = 340, Edge = 20, TitleHeight = 34, LineHeight = 24, ButtonHeight = 48, Gap = 10;

// Uses the shorter side, so the width of 340 units fits in portrait and landscape. 1080 x 2400
// gives 3, which makes a button 144 high.
float unit() { return std::min(Display().Size.X, Display().Size.Y) / 360; }

void fill(Brush& brush, const Box& box, Colour colour) {
    brush.Use(nullptr, nullptr, colour, box);
    brush.Quad(box, {}, {});
}

void write(Brush& brush, const std::string& text, const Box& box, float size, bool isBold, Colour colour) {
    TextStyle style;
    style.Size = size * unit();
    style.Bold = isBold;
    // Without wrapping, a long text has to stay in its row, so it may shrink to half its size.
    style.SmallestSize = style.Size / 2;
    style.Wrap = false;
    style.Horizontal = TextStyle::Across::Centre;
    style.Vertical = TextStyle::Along::Middle;
    const Vector2 corner{std::round(box.Min.X), std::round(box.Max.Y)};
    for (const Glyph& glyph : ShapeText(text, style, box.Size()).Glyphs) {
        // Set again for each glyph, because the glyphs of one text can be on different pages.
        brush.Use(glyph.Page, nullptr, colour, box, true);
        brush.Quad({glyph.Min + corner, glyph.Max + corner}, glyph.UvMin, glyph.UvMax);
    }
}

}

/// The buttons' areas, in the order of `Choices`. The last button is at the bottom.
std::vector<Box> Sheet::buttons() const {
    std::vector<Box> boxes(Choices.size());
    const float middle = Display().Size.X / 2, half = (Width / 2 - Edge) * unit();
    float bottom = Edge * unit();
    // Goes backwards, because the heights are counted from the bottom. With two choices, the last
    // covers 20 to 68 units and the first 78 to 126.
    for (auto box = boxes.rbegin(); box != boxes.rend(); ++box) {
        *box = {{middle - half, bottom}, {middle + half, bottom + ButtonHeight * unit()}};
        bottom += (ButtonHeight + Gap) * unit();
    }
    return boxes;
}

std::optional<std::size_t> Sheet::choiceAt(Vector2 point) const {
    const auto boxes = buttons();
    const auto box = std::ranges::find_if(boxes, [point](const Box& one) { return one.Holds(point); });
    return box == boxes.end() ? std::nullopt : std::optional(static_cast<std::size_t>(box - boxes.begin()));
}

void Sheet::Draw(Painter& painter) const {
    const Vector2 screen = Display().Size;
    const auto boxes = buttons();
    const float middle = screen.X / 2, half = Width / 2 * unit();
    // Adds up the same heights that the rows below use up. With two choices and two lines: 126 +
    // 48 + 34 + 20 + 10 = 238 units. The last line then ends at 136, one `Gap` above the first
    // button.
    float top = boxes.front().Max.Y + (static_cast<float>(Lines.size()) * LineHeight + TitleHeight + Edge + Gap) * unit();
    Brush brush;
    brush.Begin();
    brush.Clip = {{}, screen};
    fill(brush, brush.Clip, Ink);
    fill(brush, {{middle - half, 0}, {middle + half, top}}, Paper);
    top -= Edge * unit();
    // Each call takes the next row below the last one, so the order of the calls is the order on
    // the screen.
    const auto row = [&](float height) {
        const Box box{{boxes.front().Min.X, top - height * unit()}, {boxes.front().Max.X, top}};
        top = box.Min.Y;
        return box;
    };
    write(brush, Title, row(TitleHeight), 20, true, Ink);
    for (const auto& line : Lines) write(brush, line, row(LineHeight), 14, false, Ink);
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        const bool isMain = i + 1 < boxes.size();
        fill(brush, boxes[i], isMain ? Main : Other);
        write(brush, Choices[i], boxes[i], 16, true, isMain ? Paper : Ink);
    }
    brush.HandTo(painter);
}

std::size_t Sheet::Ask(const std::function<bool()>& isOver) const {
    auto& painter = *Render::Current();
    const std::size_t none = Choices.size() - 1;
    std::optional<std::size_t> touched, chosen;
    App::Pause(true);
    while (!chosen) {
        // The loop reads input and draws by itself, because the caller's frame can't go on until
        // `Ask` returns.
        Input::ReadWindow({});
        Input::BeginFrame();
        if (App::IsQuitting() || Input::Pressed(Key::Back) || (isOver && isOver())) chosen = none;
        for (const Touch& touch : Input::Touches()) {
            // A touch that begins beside the buttons clears `touched`. A choice needs the
            // beginning and the end on the same button, so sliding off cancels it.
            if (touch.Phase == TouchPhase::Began) touched = choiceAt(touch.Position);
            if (touch.Phase == TouchPhase::Ended && touched && touched == choiceAt(touch.Position)) chosen = touched;
        }
        painter.Begin(Display().Size);
        Draw(painter);
        painter.End();
        std::this_thread::sleep_for(std::chrono::milliseconds(16));
    }
    App::Pause(false);
    return *chosen;
}

namespace {

// Only draws the dialog, in each frame that has a painter. Its buttons don't react, because `Ask`
// isn't called.
class Shown final : public Component {
    void OnCreate() override {
        _hook = App::During(Phase::Draw, [](float) {
            if (auto* painter = Render::Current())
                Sheet{"Handful of gems", {"₹89", "This is a test without a real payment."}, {"Pay", "Cancel"}}.Draw(*painter);
        });
    }
    Ref<void> _hook;
};
const Show show("sheet", "a dialog of the phone, such as the app store's payment dialog", [] { Scenes::Create("Sheet").Add<Shown>(); });

}

}
