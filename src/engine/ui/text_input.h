#pragma once
#include "engine/ui/text.h"

namespace Engine {

/// A line that the player writes. A tap begins it; the enter key or a tap elsewhere ends it.
class TextInput : public Widget {
public:
    /// Setting it from code raises neither event.
    const std::string& Value() const { return _value; }
    void SetValue(std::string value);
    bool Interactable() const { return _interactable; }
    void SetInteractable(bool interactable);
    Event<const std::string&> Changed;
    Event<const std::string&> Ended;

    /// The one being written in; none most of the time. The window shows a keyboard while there is one, and hands it the keys.
    static Handle<TextInput> Focused();
    /// What stands here is half a word.
    bool IsBeingWritten() const;
    void Insert(const std::string& text);
    void EraseLast();
    void End();
    /// A finger went down; `receiver` gets its click.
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
    Field<std::string> _hint{this, "Hint", std::string()}; // a key or a text, shown while nothing is written
    Field<int> _limit{this, "Limit", 0};                    // characters; 0: none
    Field<bool> _interactable{this, "Interactable", true};
    Field<bool> _replaces{this, "Replaces", false}; // the first that is written or erased takes the place of all that stands here
    Field<Handle<Text>> _text{this, "Text", Optional}; // none: the first one below
    bool _isMarked = false; // what stands here goes with the next key
};

}
