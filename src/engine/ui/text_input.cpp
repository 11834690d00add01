/*
 * Keeps an editable string and mirrors it into a `Text` object, or shows the hint there while the
 * string is empty. A tap stores the field in `focused`, which all fields share, so at most one is
 * edited at a time. `Insert` and `EraseLast` work out a new value and pass it to `change`, which
 * limits, stores and shows it before it raises `Changed`. `End` gives up the focus and raises
 * `Ended`.
 */
#include "engine/ui/text_input.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "engine/scene/template.h"
#include "engine/ui/brush.h"
#include "engine/ui/theme.h"

namespace Engine {

static const Components::Known<TextInput> knownTextInput("TextInput");
static Handle<TextInput> focused;

Handle<TextInput> TextInput::Focused() { return focused; }

bool TextInput::IsBeingWritten() const { return focused.Lock().get() == this && !_isMarked; }

void TextInput::OnCreate() {
    if (!_text.Exists()) _text = _object.GetBelow<Text>();
    show();
}

void TextInput::OnHide() {
    // Hiding drops the focus without raising `Ended`, unlike `End`.
    if (focused.Lock().get() == this) focused = {};
}

void TextInput::SetValue(std::string value) {
    _value = std::move(value);
    show();
}

void TextInput::SetInteractable(bool interactable) {
    _interactable = interactable;
    if (!interactable) End();
}

void TextInput::show() {
    if (!_text.Exists()) return;
    Text& text = *_text;
    if (_value->empty())
        text.SetKey(_hint);
    else
        text.SetValue(_value);
    text.FadeTo(_value->empty() ? Colour{1, 1, 1, 0.5f} : Colour{}, 0);
}

void TextInput::change(std::string value) {
    // The selection ends with the first edit, even if the value stays the same and `Changed` isn't
    // raised.
    _isMarked = false;
    if (_limit > 0) value = FirstCharacters(value, static_cast<std::size_t>(*_limit));
    if (value == *_value) return;
    SetValue(std::move(value));
    const std::string now = _value; // copied, because a handler may change the value
    Changed.Raise(now);
}

void TextInput::Insert(const std::string& text) {
    std::string written = ValidUtf8(text);
    // If there are only line breaks, the search returns `npos`; adding 1 wraps to 0, so everything
    // is erased.
    written.erase(written.find_last_not_of("\r\n\t") + 1); // pasted text may end with a line break
    // Must come before the next step, which would delete these characters and join the words:
    // "a\nb" becomes "a b".
    for (char& one : written)
        if (one == '\n' || one == '\t') one = ' ';
    // Without the cast, bytes of UTF-8 letters could count as negative and be erased.
    std::erase_if(written, [](char c) { return static_cast<unsigned char>(c) < ' ' || c == 127; });
    if (!written.empty()) change((_isMarked ? "" : _value.Get()) + written);
}

// Removes a whole UTF-8 character: for "é" (C3 A9) the loop drops A9 and the last step C3. A
// selected text is removed completely.
void TextInput::EraseLast() {
    std::string value = _isMarked ? "" : _value.Get();
    while (!value.empty() && (value.back() & 0xC0) == 0x80) value.pop_back();
    if (!value.empty()) value.pop_back();
    change(std::move(value));
}

void TextInput::End() {
    if (focused.Lock().get() != this) return;
    // Cleared before the event, so a handler that calls `End` again doesn't raise it twice.
    focused = {};
    const std::string now = _value;
    Ended.Raise(now);
}

void TextInput::Touched(const SceneObject& receiver) {
    // Works on a copy of the handle, because `End` resets `focused`.
    if (const auto open = focused; open && !(open->Object() == receiver)) open->End();
}

void TextInput::OnPointer(PointerKind, const Pointer&) {
    if (!_interactable || focused.Lock().get() == this) return;
    focused = Self(this);
    _isMarked = _replaces;
}

void TextInput::paint(Brush& brush, const Box& box, const char* colour) const {
    // `Caret` returns units relative to the text's pivot, so the text's own transform is needed
    // here.
    brush.Place = _text->Place().ToPixels();
    brush.Use(Theme::White()->Picture, nullptr, Theme::ColourOf(colour), box);
    brush.Quad(box, Theme::White()->UvMin, Theme::White()->UvMax);
}

void TextInput::OnDraw(Rect&, Brush& brush) {
    if (focused.Lock().get() != this || !_isMarked || !_text.Exists() || _value->empty()) return;
    paint(brush, {{_text->Caret("").Min.X, _text->Caret(_value).Min.Y}, _text->Caret(_value).Max}, "mine");
}

void TextInput::OnDrawn(Rect&, Brush& brush) {
    // Blinks: visible at an uptime of 12.3, hidden at 12.7.
    if (focused.Lock().get() != this || !_text.Exists() || std::fmod(Clock::Uptime(), 1.0) > 0.6) return;
    paint(brush, _text->Caret(_value), "floodlight");
}

}
