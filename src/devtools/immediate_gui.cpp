/*
 * Connects Dear ImGui to the engine. In each frame `OnFrame` passes touches and keys to ImGui,
 * raises `Draw` so that listeners build their controls, and finishes the frame. In the draw phase
 * `handTo` converts the finished triangles for the engine's painter. Each GUI has a context of its
 * own, and ImGui works on whichever is current, so code must select the context before it uses
 * ImGui. The static `_writing` points to the GUI whose text field has the focus, and receives the
 * keyboard input.
 */
#include "devtools/immediate_gui.h"
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/core/input.h"
#include "engine/render/debug_gui.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointer_area.h"
#include <imgui.h>
#include <imgui_stdlib.h>

namespace DevTools {

using namespace Engine;
using DebugGui::ColourKind;

namespace {

constexpr int AboveAll = 30000;
constexpr ImGuiKey TextFieldKeys[] = {ImGuiKey_Backspace, ImGuiKey_Enter};

ImVec4 toGui(Colour colour) { return {colour.R, colour.G, colour.B, colour.A}; }
/// Multiplies a control's colour by the current GUI colours.
ImVec4 tinted(Colour look, ColourKind kind) { return toGui(look * DebugGui::Colour(kind) * DebugGui::Colour(ColourKind::Main)); }
void place(const GuiRect& rect) { ImGui::SetCursorScreenPos({rect.X, rect.Y}); }
// Draws straight into the current window's list, so the rectangle is clipped to that window and
// doesn't react to touches.
void fillRect(const GuiRect& rect, const ImVec4& colour) {
    ImGui::GetWindowDrawList()->AddRectFilled({rect.X, rect.Y}, {rect.X + rect.Width, rect.Y + rect.Height}, ImGui::GetColorU32(colour));
}

}

Handle<ImmediateGui> ImmediateGui::Create(const std::string& name) {
    const auto object = Scenes::Create(name);
    object.Add<Canvas>()->SetOrder(AboveAll);
    object.Add<PointerArea>();
    return object.Add<ImmediateGui>();
}

// The font atlas in the context still points into `_fontFile`. Members are destroyed after this
// body, so the context goes first.
ImmediateGui::~ImmediateGui() { ImGui::DestroyContext(_context); }

void ImmediateGui::OnCreate() {
    _context = ImGui::CreateContext();
    ImGui::SetCurrentContext(_context);
    ImGuiIO& io = ImGui::GetIO();
    io.IniFilename = nullptr; // doesn't store window positions
#if IMGUI_VERSION_NUM < 18700 // such as the version in Debian 12, which needs a key map
    // Maps each key to its own number, so `OnFrame` can use that number as the index into
    // `KeysDown`.
    for (const int key : TextFieldKeys) io.KeyMap[key] = key;
#endif
    makeFont();
    ImGuiStyle& style = ImGui::GetStyle();
    // Multiplies the style's present sizes, so a second call would scale them again. A screen 1200
    // pixels high doubles them.
    style.ScaleAllSizes(Display().Size.Y / 600);
    style.WindowRounding = 0;
}

void ImmediateGui::makeFont() {
    ImGuiIO& io = ImGui::GetIO();
    _fontFile = Files::Read(App::HomeFolder() + "/content/fonts/Baloo2-ExtraBold.ttf");
    ImFontConfig config;
    // Otherwise the atlas would free the bytes, which belong to `_fontFile`.
    config.FontDataOwnedByAtlas = false;
    config.OversampleH = 1; // renders glyphs in their final width; otherwise the painter would blur them
    config.PixelSnapH = true;
    io.Fonts->AddFontFromMemoryTTF(_fontFile.data(), static_cast<int>(_fontFile.size()), std::floor(Display().Size.Y / 26), &config);
    unsigned char* pixels = nullptr;
    int width = 0, height = 0;
    io.Fonts->GetTexDataAsRGBA32(&pixels, &width, &height);
    // Copies the pixels, four bytes each, because the atlas owns the buffer.
    _letters = std::make_shared<Texture>(width, height, Bytes(pixels, pixels + 4 * width * height));
}

void ImmediateGui::OnShow() {
    // The function holds `this`, so `OnHide` must drop the hook.
    _hook = App::During(Phase::Draw, [this](float) {
        if (auto* painter = Render::Current()) handTo(*painter);
    });
}

void ImmediateGui::OnHide() {
    _hook.reset();
    // Otherwise `IsWriting` would stay true for a GUI that is no longer shown. The check keeps the
    // focus of another GUI.
    if (_writing == this) _writing = nullptr;
}

// ---- input

void ImmediateGui::readTouches() {
    ImGuiIO& io = ImGui::GetIO();
    const auto& touches = Input::Touches();
    io.MouseDown[0] = !touches.empty() && touches.back().Phase != TouchPhase::Ended;
    // ImGui counts Y from the top, touches from the bottom: at a height of 1000, a touch at 900
    // becomes 100. Without touches the old position stays, so a button still sees the release
    // above itself.
    if (!touches.empty()) io.MousePos = {touches.back().Position.X, Display().Size.Y - touches.back().Position.Y};
}

bool ImmediateGui::IsWriting() { return _writing != nullptr; }
void ImmediateGui::Insert(const std::string& text) {
    if (!_writing) return;
    ImGui::SetCurrentContext(_writing->_context);
    ImGui::GetIO().AddInputCharactersUTF8(text.c_str());
}
void ImmediateGui::EraseLast() { press(ImGuiKey_Backspace); }
void ImmediateGui::EndWriting() { press(ImGuiKey_Enter); }
void ImmediateGui::press(int key) {
    // Holds one key until the next `OnFrame`; a second press before then replaces the first.
    if (_writing) _writing->_keyDown = key;
}

// ---- frames

void ImmediateGui::OnFrame(float seconds) {
    ImGui::SetCurrentContext(_context);
    ImGuiIO& io = ImGui::GetIO();
    io.DisplaySize = {Display().Size.X, Display().Size.Y};
    io.DeltaTime = std::max(seconds, 0.001f); // must not be 0
    readTouches();
    for (const auto key : TextFieldKeys) {
#if IMGUI_VERSION_NUM < 18700
        io.KeysDown[key] = key == _keyDown;
#else
        io.AddKeyEvent(key, key == _keyDown);
#endif
    }
    // The key counts as down for one frame. The next frame reports it as released, so that the
    // same key can be pressed again.
    _keyDown = -1;
    ImGui::NewFrame();
    // `NewFrame` sets this flag from the text fields of the frame before, so `_writing` follows
    // the focus one frame late.
    if (io.WantTextInput) _writing = this;
    else if (_writing == this) _writing = nullptr;
    // The frame must end even if a button throws.
    App::Guard([this] { Draw.Raise(); });
    ImGui::SetCurrentContext(_context); // a listener may have created another GUI
    ImGui::Render();
}

void ImmediateGui::handTo(Painter& painter) {
    ImGui::SetCurrentContext(_context);
    const ImDrawData* data = ImGui::GetDrawData();
    if (!data) return; // the GUI has just been shown and has no frame yet
    const float height = Display().Size.Y;
    _drawing.Picture = _letters;
    for (int i = 0; i < data->CmdListsCount; ++i) {
        const ImDrawList& list = *data->CmdLists[i];
        // The vertices are filled once per list, because its commands share them and differ only
        // in their indices and clip.
        _drawing.Vertices.clear();
        for (const ImDrawVert& corner : list.VtxBuffer) {
            const ImVec4 tint = ImGui::ColorConvertU32ToFloat4(corner.col);
            _drawing.Vertices.push_back({{corner.pos.x, height - corner.pos.y}, {corner.uv.x, corner.uv.y}, {tint.x, tint.y, tint.z, tint.w}});
        }
        for (const ImDrawCmd& command : list.CmdBuffer) {
            const ImVec4 clip = command.ClipRect;
            if (clip.z <= clip.x || clip.w <= clip.y) continue;
            // ImGui gives the left, top, right and bottom edges, measured from the top. At a
            // height of 1000, edges 100 and 300 become a lower edge of 700 and a height of 200.
            _drawing.Clip = {clip.x, height - clip.w, clip.z - clip.x, clip.w - clip.y};
            const auto* first = list.IdxBuffer.Data + command.IdxOffset;
            _drawing.Indices.assign(first, first + command.ElemCount);
            painter.Add(_drawing);
        }
    }
}

// ---- controls

void ImmediateGui::Box(const GuiRect& rect) { fillRect(rect, tinted({0.1f, 0.12f, 0.16f, 0.6f}, ColourKind::Background)); }
void ImmediateGui::Fill(const GuiRect& rect) { fillRect(rect, toGui(DebugGui::Colour(ColourKind::Main))); }

bool ImmediateGui::Button(const GuiRect& rect, const std::string& label) {
    place(rect);
    ImGui::PushStyleColor(ImGuiCol_Button, tinted({0.2f, 0.27f, 0.38f, 0.95f}, ColourKind::Background));
    ImGui::PushStyleColor(ImGuiCol_Text, tinted({1, 1, 1, 1}, ColourKind::Content));
    // The id doesn't depend on the label, which may change while the finger is down.
    ImGui::PushID(static_cast<int>(rect.X) * 10000 + static_cast<int>(rect.Y));
    // ImGui makes the id only from "###" on, so the pushed number alone tells buttons apart: X 120
    // and Y 45 give 1200045. Two buttons in one window need different corners in whole pixels.
    const std::string shown = label + "###button";
    // A label 380 pixels wide on a button of 200 gets the scale 190 / 380 = 0.5. The inner maximum
    // prevents a division by zero for an empty label.
    ImGui::SetWindowFontScale(std::min(1.f, rect.Width * 0.95f / std::max(1.f, ImGui::CalcTextSize(label.c_str()).x))); // shrinks long labels
    const bool isPressed = ImGui::Button(shown.c_str(), {rect.Width, rect.Height});
    ImGui::SetWindowFontScale(1);
    ImGui::PopID();
    ImGui::PopStyleColor(2);
    return isPressed;
}

void ImmediateGui::TextField(const GuiRect& rect, const std::string& id, std::string& text) {
    place(rect);
    ImGui::PushStyleColor(ImGuiCol_FrameBg, tinted({0.05f, 0.06f, 0.08f, 1}, ColourKind::Background));
    ImGui::PushStyleColor(ImGuiCol_Text, tinted({1, 1, 1, 1}, ColourKind::Content));
    // ImGui derives a field's height from the font and the padding. With a font of 24 and a height
    // of 60, 18 pixels above and below fill the rectangle.
    ImGui::PushStyleVar(ImGuiStyleVar_FramePadding, {ImGui::GetFontSize() / 3, std::max(0.f, (rect.Height - ImGui::GetFontSize()) / 2)});
    ImGui::SetNextItemWidth(rect.Width);
    ImGui::InputText(("##" + id).c_str(), &text);
    ImGui::PopStyleVar();
    ImGui::PopStyleColor(2);
}

void ImmediateGui::Label(Vector2 corner, const std::string& text, float size, Colour colour) {
    ImGui::GetWindowDrawList()->AddText(ImGui::GetFont(), size, {corner.X, corner.Y}, ImGui::GetColorU32(tinted(colour, ColourKind::Content)),
                                        text.c_str());
}

}
