// module: engine/ui
// Measures a frame with 150 widgets in three ways: without a painter, only the creation of the draw lists, and with a hidden painter, which draws
// nothing. Compares each result with the minimal code for the same task.
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/device.h"
#include "engine/scene/scenes.h"
#include "engine/ui/surface.h"
#include "tests/bench/measure.h"
#include "tests/blank_painter.h"
#include <cstdio>

using namespace Engine;

namespace {

constexpr int Items = 50; // each item consists of three objects: a card, a text and a button

SceneObject widgets() {
    std::string text =
        "List\n  Rect\n    AnchorMin = 0 0\n    AnchorMax = 1 1\n    Size = 0 0\n  Grid\n    CellSize = 220 200\n    Spacing = 10 10\n";
    for (int i = 0; i < Items; ++i)
        text +=
            "  + Item\n    Image\n      Style = Tile\n    + Name\n      Rect\n        Size = 200 60\n        Position = 0 50\n      Text\n        Value = Bag " +
            std::to_string(i) +
            "\n    + Open\n      Rect\n        Size = 180 90\n        Position = 0 -40\n      Image\n        Style = ButtonGreen\n      Button\n";
    const auto top = Scenes::Create("Top");
    top.Add<Canvas>();
    return Scenes::Create(Template::Read(text, "bench"), top);
}

/// The minimal layout: calculates the position and size of an object from its parent's size.
struct Bare {
    virtual ~Bare() = default;
    virtual void Place(const Bare* above) {
        const Vector2 area = above ? above->Size : Vector2{2436, 1125};
        Size = area * Share + Extra;
        Position = area * Anchor + Shift;
    }
    Vector2 Share, Extra{100, 100}, Anchor{0.5f, 0.5f}, Shift, Size, Position;
};

/// Copies the draw lists into its own buffer, as a driver does.
struct Buffer : BlankPainter {
    void Begin(Vector2) override { Used = 0; }
    void Add(const UiDraw& ui) override {
        Vertices.resize(std::max(Vertices.size(), Used + ui.Vertices.size()));
        std::copy(ui.Vertices.begin(), ui.Vertices.end(), Vertices.begin() + static_cast<std::ptrdiff_t>(Used));
        Used += ui.Vertices.size();
    }
    std::vector<UiVertex> Vertices;
    std::size_t Used = 0;
};

/// Records the draw lists of a frame, to pass them to a painter again without the widgets.
struct Recorder : BlankPainter {
    void Add(const UiDraw& ui) override { Draws.push_back(ui); }
    std::vector<UiDraw> Draws;
};
}

int main() {
    Clock::Set({});
    Display().Size = {2436, 1125};
    const auto list = widgets();
    App::Step(0.01f);

    std::vector<std::unique_ptr<Bare>> bare;
    for (int i = 0; i < Items * 3; ++i) bare.push_back(std::make_unique<Bare>());
    compare("a frame of 150 widgets without drawing", [] { App::Step(0.01f); },
            [&] {
                for (std::size_t i = 0; i < bare.size(); ++i) bare[i]->Place(i ? bare[i / 3].get() : nullptr);
            },
            "a loop that places as many plain rectangles");

    Buffer painter, copy;
    const auto draw = [&] {
        painter.Begin({});
        Surface::Current().Draw(painter);
    };
    draw();
    compare("creating the draw lists of a frame", draw,
            [&] {
                copy.Vertices.resize(painter.Used);
                for (std::size_t i = 0; i < painter.Used; ++i)
                    copy.Vertices[i] = {painter.Vertices[i].Position * 1.5f, painter.Vertices[i].Uv, painter.Vertices[i].Tint};
            },
            "writing as many vertices");
    std::printf("%zu vertices in %zu draw calls\n", painter.Used, Surface::Current().Drawings());

    Recorder record;
    Surface::Current().Draw(record);
    const auto screen = Render::NewPainter("bench", Display().Size, true);
    Render::Use(screen);
    compare("a frame of 150 widgets with a hidden painter", [] { App::Step(0.01f); },
            [&] {
                screen->Begin(Display().Size);
                for (const auto& one : record.Draws) screen->Add(one);
                screen->End();
            },
            "passing the recorded lists to it again", 20);
    Render::Use(nullptr);
    Scenes::Clear();
}
