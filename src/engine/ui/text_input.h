#pragma once
#include "engine/ui/text.h"

namespace Engine {

/// A text field of one line. Editing begins with a tap and ends with the enter key, the back key or a tap elsewhere.
class TextInput : public Widget {
public:
    const std::string& Value() const { return _value; }
    /// Changes the text without raising `Changed`.
    void SetValue(std::string value);
    bool Interactable() const { return _interactable; }
    void SetInteractable(bool interactable);
    Event<const std::string&> Changed;
    Event<const std::string&> Ended;

    /// The text field that is being edited; empty if there is none. During editing, the window shows a keyboard and sends the keys to this field.
    static Handle<TextInput> Focused();
    /// True while the player is typing: `Value` may be incomplete.
    bool IsBeingWritten() const;
    void Insert(const std::string& text);
    void EraseLast();
    void End();
    /// Called for each new touch; `receiver` will get its click. A touch outside the edited text field ends editing.
    static void Touched(const SceneObject& receiver);

    void OnCreate() override;
    void OnHide() override;
    void OnDraw(Rect& rect, Brush& brush) override;
    void OnDrawn(Rect& rect, Brush& brush) override;
    bool TakesTouch() const override { return true; }
    bool Handles(PointerKind kind) const override { return kind == PointerKind::Click; }
    void OnPointer(PointerKind kind, const Pointer& pointer) override;

private:
    void change(std::string value);
    void show();
    void paint(Brush& brush, const Box& box, const char* colour) const;

    Field<std::string> _value{this, "Value", std::string()};
    Field<std::string> _hint{this, "Hint", std::string()}; // a text or its key in the language files, shown while the field is empty
    Field<int> _limit{this, "Limit", 0};                    // maximum number of characters; 0: no limit
    Field<bool> _interactable{this, "Interactable", true};
    Field<bool> _replaces{this, "Replaces", false}; // the first typed character replaces the whole text
    Field<Handle<Text>> _text{this, "Text", Optional}; // empty: the first text on or below this object
    bool _isMarked = false; // true: the whole text is selected, and the next key replaces it
};

}
