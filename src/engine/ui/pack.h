#pragma once
#include "engine/ui/text.h"

namespace Engine {

/// Sets what is shown in centred rows, each thing as large as it needs to be, and follows when something is shown, hidden or written.
/// What code moves itself stays where it was put until then.
class Pack : public Widget {
public:
    /// Canvas units that everything here takes when no row may be longer than `width`.
    Vector2 NeededSize(float width);
    /// The same for any object: texts and buttons by what they say, others by their rect.
    static Vector2 NeededSize(const SceneObject& object, float width);

    void OnArrange(Rect& rect) override;

private:
    struct Place {
        Rect* One = nullptr;
        Vector2 Corner, Size; // the upper left one, y up
        bool operator==(const Place&) const = default;
    };
    Vector2 pack(float width);

    Field<Vector4> _margin{this, "Margin", Vector4{}}; // left, top, right, bottom
    Field<float> _gap{this, "Gap", 24.f};
    Field<float> _widest{this, "Widest", 0.f};            // no row gets longer; 0: as long as there is room
    Field<int> _abreast{this, "Abreast", 0};              // so many share a row in equal parts, however wide the screen becomes
    Field<bool> _isColumn{this, "IsColumn", false};       // each thing has a row to itself
    Field<bool> _fitsContent{this, "FitsContent", false}; // its own height follows
    Field<bool> _fillsParent{this, "FillsParent", false}; // and is never less than the parent's
    std::vector<Place> _places, _put;
    std::vector<Rect*> _empty;
};

/// A screen or a pop-up in the house style: a title on a strip of leather, the content below it, the buttons within reach of the thumbs.
/// Its children are called Header, Corner, Body and Footer; each may be missing or hidden.
class HousePanel : public Widget {
public:
    void OnArrange(Rect& rect) override;

private:
    Field<bool> _isPopUp{this, "IsPopUp", false}; // as large as its content, in the middle
};

}
