/*
 * Chooses a bag's skin and moves an opened bag on to its idle animation.
 */
#include "view/ui/gacha_animation_view.h"
#include "view/data/meta_game_data.h"

namespace View {

GachaAnimationView::GachaAnimationView(Engine::Handle<Engine::SkeletalGraphic> graphic) : _graphic(std::move(graphic)) {
    On(_graphic->Completed, [this](const std::string& clip) {
        // Both clips leave the bag open, so they share one idle animation. Other clips, such as
        // "land" and "hold", get no successor here.
        if (clip == "open" || clip == "tap") _graphic->Play("open_idle", true);
    });
}

void GachaAnimationView::SetSkin(const Logic::Box& box) {
    if (box.BoxSkin.empty()) SetSkin(box.BoxType);
    else SetSkin(box.BoxSkin);
}

void GachaAnimationView::SetSkin(const Box_Game& box) {
    if (box.AnimationSkinName.empty()) SetSkin(box.boxVisualType);
    else SetSkin(box.AnimationSkinName);
}

void GachaAnimationView::SetSkin(Logic::BoxTypes type) {
    static const std::vector<std::string> skins{"08_Blue",       "02_Green", "05_White_Red", "04_Blue",  "06_Yellow_Blue",
                                                "01_Blue_Green", "09_Pink",  "09_Pink",      "08_Blue",  "02_Green",
                                                "bigshot1",      "bigshot2", "bigshot3",     "bigshot4", "bigshot5"};
    // The type's number is the index into the list, so the order of the skins must match the enum:
    // 2 gives "05_White_Red". Numbers from 15 on get the pink skin, and a negative one would
    // become huge in the cast and get it too.
    const auto place = static_cast<std::size_t>(type);
    SetSkin(place < skins.size() ? skins[place] : "09_Pink");
}

}
