#pragma once
#include "view/screens/game/gameplay_screen_view.h"

namespace View {

/// A match of two.
class HeadToHeadGameplayScreenView final : public GameplayScreenView {
public:
    using GameplayScreenView::GameplayScreenView;

protected:
    Tech::AssetKey TemplateKey() const override;
};

}
