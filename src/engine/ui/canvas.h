#pragma once
#include "engine/ui/widget.h"

namespace Engine {

/// Lies over the 3D picture. Canvases may lie in each other: a higher order is drawn above and touched first, whatever the order of the
/// objects. The outermost one covers the screen and scales from 2436 x 1125; scaling, touches and drawing of all below it are its work.
/// Squarer than 4:3, as on an opened foldable or half of a split screen, it keeps a tablet's width and is higher instead.
class Canvas final : public Widget {
public:
    static constexpr Vector2 ReferenceSize{2436, 1125};
    static constexpr float Narrowest = 1500;

    /// A nested canvas that was given none has its parent's.
    int Order() const;
    void SetOrder(int order);
    /// 0: as wide as the reference; 1: as high.
    float Match() const { return _match; }
    void SetMatch(float match);
    /// Places everything now; positions hold afterwards.
    void Arrange();

    /// Of the outermost canvas: pixels of a canvas unit, and the screen in canvas units.
    float Scale() const;
    Vector2 ScreenSize() const;
    /// The outermost one above an object; none when it lies on no canvas.
    static Handle<Canvas> Above(const SceneObject& object);

    /// Lays the outermost canvas over the screen as it is now.
    void Fit();

    void OnShow() override;
    void OnHide() override;

private:
    static constexpr int Inherited = -1000000;
    Field<int> _order{this, "Order", +Inherited};
    Field<float> _match{this, "Match", 1.f};
};

}
