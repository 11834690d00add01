#pragma once
#include "engine/ui/text.h"

namespace Engine {

/// Arranges its visible children in centred rows. Each child is as large as its content needs. Moves the children only if the calculated layout
/// changes, for example after a child was shown or hidden. Until then, children moved by code keep their position.
class Pack : public Widget {
public:
    /// The size needed by all children if no row is longer than `width`, in canvas units.
    Vector2 NeededSize(float width);
    /// The size needed by any object: for packs, texts and buttons it depends on the content, for other objects only on the rect.
    static Vector2 NeededSize(const SceneObject& object, float width);

    void OnArrange(Rect& rect) override;

private:
    struct Place {
        Rect* One = nullptr;
        Vector2 Corner, Size; // `Corner`: the child's upper left corner relative to that of the pack; y is negative downwards
        bool operator==(const Place&) const = default;
    };
    Vector2 pack(float width);

    Field<Vector4> _margin{this, "Margin", Vector4{}}; // left, top, right, bottom
    Field<float> _gap{this, "Gap", 24.f};
    Field<float> _widest{this, "Widest", 0.f};            // maximum length of a row; 0: the available width
    Field<int> _abreast{this, "Abreast", 0};              // number of children per row, of equal width; 0: as many as fit
    Field<bool> _isColumn{this, "IsColumn", false};       // true: one child per row
    Field<bool> _fitsContent{this, "FitsContent", false}; // true: the object's height follows its content
    Field<bool> _fillsParent{this, "FillsParent", false}; // with FitsContent: at least as high as the parent
    std::vector<Place> _places, _put;
    std::vector<Rect*> _empty;
};

}
