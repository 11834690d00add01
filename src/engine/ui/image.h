#pragma once
#include "engine/ui/graphic.h"

namespace Engine {

enum class FillKind { Right, Left, Up, Down, Round };

/// Shows an image (nine-slice, if it has borders), or a plain rectangle if `Picture` and `Style` are empty. Receives touches by default, so a
/// full-screen image blocks everything below it.
class Image : public Graphic {
public:
    const Ref<Sprite>& Picture() const { return _picture; }
    void SetPicture(Ref<Sprite> picture) { _picture = std::move(picture); }
    /// The visible part, 0..1, in the direction of `FillKind`. If the image is a mask, its children are visible only in this part.
    float Fill() const { return _fill; }
    void SetFill(float fill) { _fill = std::clamp(fill, 0.f, 1.f); }
    /// If set, the image is drawn with this value instead of `Fill`, for example while a bar grows.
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
    Field<std::string> _style{this, "Style", std::string()}; // name of an image of the theme, used if `Picture` is empty
    Field<std::string> _back{this, "Back", std::string()};   // name of an image of the theme that is drawn behind `Picture`; `Fill` doesn't affect it
    Field<Colour> _backTint{this, "BackTint", Colour{1, 1, 1, 1}};
    Field<float> _fill{this, "Fill", 1.f};
    Field<FillKind> _fillKind{this, "FillKind", FillKind::Right};
    Field<bool> _takesTouch{this, "TakesTouch", true};
    Field<bool> _isMask{this, "IsMask", false};
    Field<bool> _isShown{this, "IsShown", true};       // false: the image isn't drawn and only serves as a mask
    Field<float> _corners{this, "Corners", 0.f};        // radius of rounded corners; more than 0: ignores `Fill`
    Field<float> _begins{this, "Begins", 0.f};          // minimum visible part, 0..1, unless `Fill` is 0
    Field<float> _light{this, "Light", 0.f};            // 0..1: brightens the right end of a nine-slice image
    Field<Colour> _fullTint{this, "FullTint", Optional}; // replaces the tint when `Fill` is 1
    Field<bool> _keepsShape{this, "KeepsShape", false}; // true: fits the image into the rect without stretching it
    // True: a portrait of the upper body, as wide as the rect. A low portrait is aligned to the rect's lower edge. The lower part of a high portrait
    // is cut off.
    Field<bool> _isBust{this, "IsBust", false};
    Field<bool> _hangs{this, "Hangs", false}; // with IsBust. True: a low portrait is aligned to the rect's upper edge, not to its lower edge
    Field<float> _raised{this, "Raised", 0.f}; // with IsBust: moves the portrait up by this share of its height; the part above the rect is cut off
    // With IsBust: in a high rect, the portrait can be up to this many times as wide as the rect. The sides are cut off.
    Field<float> _widest{this, "Widest", 1.f};
};

}

NAMES_OF(Engine::FillKind, Right, Left, Up, Down, Round);
