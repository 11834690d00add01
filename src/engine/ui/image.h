#pragma once
#include "engine/ui/graphic.h"

namespace Engine {

enum class FillKind { Right, Left, Up, Down, Round };

/// A picture, cut into nine parts when it has borders; without one a plain rectangle. It takes the touches that hit it, so a full-screen
/// image holds them off everything below.
class Image : public Graphic {
public:
    const Ref<Sprite>& Picture() const { return _picture; }
    void SetPicture(Ref<Sprite> picture) { _picture = std::move(picture); }
    /// The part that is shown, 0..1, straight or round by the file. A mask cuts its children to it.
    float Fill() const { return _fill; }
    void SetFill(float fill) { _fill = std::clamp(fill, 0.f, 1.f); }
    /// Drawn in place of the fill while there is one, such as a bar on its way.
    std::optional<float> Instead;

    void OnCreate() override;
    void OnArrange(Rect& rect) override;
    void OnDraw(Rect& rect, Brush& brush) override;
    void OnDrawn(Rect& rect, Brush& brush) override;
    bool TakesTouch() const override { return _takesTouch; }

private:
    void paint(const Rect& rect, Brush& brush) const;
    Ref<Sprite> _behind;

    Field<Ref<Sprite>> _picture{this, "Picture", Optional};
    Field<std::string> _style{this, "Style", std::string()}; // a picture of the house style, when there is no other
    Field<std::string> _back{this, "Back", std::string()};   // another one, always whole, behind it
    Field<Colour> _backTint{this, "BackTint", Colour{1, 1, 1, 1}};
    Field<float> _fill{this, "Fill", 1.f};
    Field<FillKind> _fillKind{this, "FillKind", FillKind::Right};
    Field<bool> _takesTouch{this, "TakesTouch", true};
    Field<bool> _isMask{this, "IsMask", false};
    Field<bool> _isShown{this, "IsShown", true};       // a mask may cut without being seen
    Field<float> _corners{this, "Corners", 0.f};        // cuts off those of a portrait, round; a frame goes over them
    Field<float> _begins{this, "Begins", 0.f};          // how much of it is seen however little fills it, 0..1
    Field<float> _light{this, "Light", 0.f};            // by how much its right end is lighter, 0..1
    Field<Colour> _fullTint{this, "FullTint", Optional}; // replaces the tint when all of it is shown
    Field<bool> _keepsShape{this, "KeepsShape", false}; // as large as fits the rect without stretching
    Field<bool> _isBust{this, "IsBust", false};         // somebody's upper half: as wide as the rect, and down to its lower edge
    Field<bool> _hangs{this, "Hangs", false}; // he keeps to its upper edge instead, and is cut at the lower one
    Field<float> _raised{this, "Raised", 0.f}; // by this share of his height he stands higher, and is cut at the upper edge too
    Field<float> _widest{this, "Widest", 1.f};          // in a high rect it is up to so many times as wide, and cut at the sides
};

}

NAMES_OF(Engine::FillKind, Right, Left, Up, Down, Round);
