#pragma once
#include "engine/core/event.h"
#include "engine/core/picture.h"
#include "engine/render/painter.h"
#include "engine/scene/component.h"

struct ImGuiContext;

namespace DevTools {

/// A rectangle in pixels, relative to the screen's upper left corner.
struct GuiRect {
    float X = 0, Y = 0, Width = 0, Height = 0;
    bool operator==(const GuiRect&) const = default;
};

/// Controls for developers, drawn above everything else. Listeners of `Draw` draw the controls again in each frame. While the object is shown, it
/// blocks all touches to objects below. Uses the colours of `Engine::DebugGui`.
class ImmediateGui final : public Engine::Component {
public:
    /// Raised each frame. Call the functions that draw controls, those below and those of Dear ImGui, only in listeners of this event.
    Engine::Event<> Draw;

    static Engine::Handle<ImmediateGui> Create(const std::string& name);
    ~ImmediateGui() override;

    static void Box(const GuiRect& rect);
    static void Fill(const GuiRect& rect);
    /// Draws a button. Returns true for one frame if it was pressed.
    static bool Button(const GuiRect& rect, const std::string& label);
    /// `id`: must be unique; not shown.
    static void TextField(const GuiRect& rect, const std::string& id, std::string& text);
    /// Bold text. `corner`: its upper left corner, in pixels from that of the screen. `size`: the height of a line, in pixels.
    static void Label(Engine::Vector2 corner, const std::string& text, float size, Engine::Colour colour);

    // Keyboard input for the text field that has the focus.
    static bool IsWriting();
    static void Insert(const std::string& text);
    static void EraseLast();
    static void EndWriting();

    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;
    void OnFrame(float seconds) override;

private:
    void makeFont();
    void readTouches();
    void handTo(Engine::Painter& painter);
    static void press(int key);

    static inline ImmediateGui* _writing = nullptr;
    ImGuiContext* _context = nullptr;
    Engine::Bytes _fontFile;
    Engine::Ref<Engine::Texture> _letters;
    Engine::UiDraw _drawing;
    Engine::Ref<void> _hook;
    int _keyDown = -1;
};

}
