#pragma once
#include "generated/assets/asset_keys.h"
#include "view/ui/base_card_view.h"

namespace View {

struct BowlerCardLayout final : Engine::Layout {
    Engine::Field<Engine::Image> _BowlerAvatarImage{this, "_BowlerAvatarImage"};
    Engine::Field<Engine::Text> _BowlerLevelText{this, "_BowlerLevelText"};
};

/// Shows only the image and the level of a bowler's card. Not used yet.
class BowlerCardView final : public WendrockPhysical {
public:
    explicit BowlerCardView(Tech::Scope& scope) : WendrockPhysical(scope) {}
    void SetupBowler(std::uint32_t bowlerDataID, int bowlerLevel);
    /// Makes the card as large as its parent.
    void AnchorBowlerCard() { Engine::Rect::Of(SceneObject).Fill(); }

private:
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::_Menus::Inventory::CardBowler; }
};

struct EffectivenessGraphLayout final : Engine::Layout {
    Engine::Field<Engine::Image> NextSlowGraphImage{this, "NextSlowGraphImage"}, NextMediumGraphImage{this, "NextMediumGraphImage"},
        NextFastGraphImage{this, "NextFastGraphImage"}, NextSpinGraphImage{this, "NextSpinGraphImage"},
        NextSwingGraphImage{this, "NextSwingGraphImage"};
};

/// A graph of a batter's advantage against each type of bowler. Not used yet: the function only hides the bars.
struct EffectivenessGraphView {
    static void UpdateEffectivenessGraph(const EffectivenessGraphLayout& graph);
};

}
