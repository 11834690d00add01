#pragma once
#include "generated/assets/asset_keys.h"
#include "view/ui/base_card_view.h"

namespace View {

struct BowlerCardLayout final : Engine::Layout {
    Engine::Field<Engine::Image> _BowlerAvatarImage{this, "_BowlerAvatarImage"};
    Engine::Field<Engine::Text> _BowlerLevelText{this, "_BowlerLevelText"};
};

/// A bowler's picture and level alone. No screen shows one.
class BowlerCardView final : public WendrockPhysical {
public:
    explicit BowlerCardView(Tech::Scope& scope) : WendrockPhysical(scope) {}
    void SetupBowler(std::uint32_t bowlerDataID, int bowlerLevel);
    /// Over its whole parent.
    void AnchorBowlerCard() { Engine::Rect::Of(SceneObject).Fill(); }

private:
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::_Menus::Inventory::CardBowler; }
};

struct EffectivenessGraphLayout final : Engine::Layout {
    Engine::Field<Engine::Image> NextSlowGraphImage{this, "NextSlowGraphImage"}, NextMediumGraphImage{this, "NextMediumGraphImage"},
        NextFastGraphImage{this, "NextFastGraphImage"}, NextSpinGraphImage{this, "NextSpinGraphImage"},
        NextSwingGraphImage{this, "NextSwingGraphImage"};
};

/// What a batter would gain against each kind of bowler. No screen shows one, and it only folds its bars away.
struct EffectivenessGraphView {
    static void UpdateEffectivenessGraph(const EffectivenessGraphLayout& graph);
};

}
