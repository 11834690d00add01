#pragma once
#include "engine/ui/image.h"

namespace Engine {

/// Highlights its parent tile while active, with dark texts and icons: for the open tab or the player's own row.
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
