#include "engine/ui/lit.h"
#include "engine/scene/template.h"
#include "engine/ui/theme.h"

namespace Engine {

static const Components::Known<Lit> knownLit("Lit");

/// Whether the object is a badge with a number, which keeps its colour. A hidden `Image` whose `Picture` is empty counts as a badge, because
/// `Picture` is set only when the object is first shown.
static bool isBadge(const SceneObject& object) {
    const auto image = object.Get<Image>();
    return image && (image->Picture() == Theme::Picture("Badge") || (!image->Picture() && !object.Active()));
}

void Lit::OnShow() {
    const auto above = _object.Parent();
    _tile = above ? above.Get<Image>() : nullptr;
    if (!_tile) return;
    _picture = _tile->Picture();
    _tile->SetPicture(Theme::Picture(_style));
    for (const auto& child : above.Children())
        if (const auto one = child.Get<Graphic>(); one && one->Tint().A > 0 && !isBadge(child)) {
            _before.push_back({one, one->Tint()});
            one->SetTint(Theme::ColourOf("panel"));
        }
}

void Lit::OnHide() {
    for (const auto& [one, tint] : _before)
        if (one) one->SetTint(tint);
    _before.clear();
    if (_tile) _tile->SetPicture(_picture);
    _tile = {};
}

}
