#pragma once
#include "engine/ui/widget.h"

namespace Engine {

/// The root of widgets, drawn over the 3D scene. Canvases can be nested: a canvas with a higher order is drawn on top and receives touches first,
/// regardless of the order of objects. The outermost canvas fills the screen, and handles scaling, touches and drawing for all widgets below it. Its
/// reference size is 2436 x 1125. On screens narrower than 4:3, such as an opened foldable phone, the canvas keeps the width of a tablet and becomes
/// higher.
class Canvas final : public Widget {
public:
    static constexpr Vector2 ReferenceSize{2436, 1125};
    static constexpr float Narrowest = 1500;

    /// A nested canvas without an order uses the order of its parent canvas.
    int Order() const;
    void SetOrder(int order);
    /// How the canvas adapts to the screen. 0: it scales with the screen's width; 1: with the screen's height; values in between mix both.
    float Match() const { return _match; }
    void SetMatch(float match);
    /// Updates the layout immediately, so that the positions of all widgets are valid.
    void Arrange();

    /// Pixels per canvas unit, and the screen's size in canvas units. Both belong to the outermost canvas.
    float Scale() const;
    Vector2 ScreenSize() const;
    /// The outermost canvas that contains an object, or the object's own canvas if no other contains it. Empty if there is none.
    static Handle<Canvas> Outermost(const SceneObject& object);

    /// Adapts the canvas to the screen's current size. Does nothing for a canvas inside another one.
    void Fit();

    void OnShow() override;
    void OnHide() override;

private:
    static constexpr int Inherited = -1000000;
    Field<int> _order{this, "Order", +Inherited};
    Field<float> _match{this, "Match", 1.f};
};

}
