#pragma once
#include "engine/ui/widget.h"

namespace Engine {

/// Arranges a screen or a pop-up in the theme's style: title, content, and buttons at the bottom. Its children are called Header, Corner, Body and
/// Footer; each can be missing or hidden.
class HousePanel : public Widget {
public:
    void OnArrange(Rect& rect) override;

private:
    struct Parts {
        SceneObject Header, Corner, Body, Footer;
    };
    /// In canvas units. Heights of missing parts are 0.
    struct Measures {
        Vector2 Size, Corner;
        float Edge = 0, Inner = 0;          // margin at each side, and the width between the margins
        float Title = 0;                    // width of the title's background, with a margin at both ends
        float Strip = 0, Buttons = 0;       // heights of header and footer
        float Above = 0, Below = 0;         // distances of the body from the upper edge and from the lower margin
    };
    Parts parts() const;
    Measures measure(const Rect& rect, const Parts& parts) const;

    Field<bool> _isPopUp{this, "IsPopUp", false}; // true: a pop-up, which is as large as its content
};

}
