#pragma once
#include "engine/ui/image.h"

namespace Engine {

/// While this object is shown, the tile above it is lit, and its words and icons are dark: the open tab, the chosen one of several.
class Lit : public Widget {
public:
    void OnShow() override;
    void OnHide() override;

private:
    struct Before {
        Handle<Graphic> One;
        Colour Tint;
    };
    Field<std::string> _style{this, "Style", std::string("TileWillow")};
    Handle<Image> _tile;
    Ref<Sprite> _picture;
    std::vector<Before> _before;
};

}
