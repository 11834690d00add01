#pragma once
#include "generated/assets/asset_keys.h"
#include "view/screens/game/pick_layouts.h"

namespace View {

/// The stats of the card that one side has picked, or a question mark until the card is revealed. Part of a screen's template.
class SelectDetailPanelView {
public:
    void SetDefaultState() const { showDetails(false); }

protected:
    explicit SelectDetailPanelView(SelectDetailPanelLayout& layout) : _layout(layout.Self(&layout)) {}
    void showCard(std::uint32_t cardID, std::uint32_t level, Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles style) const;
    const Engine::Handle<SelectDetailPanelLayout> _layout;

private:
    void showDetails(bool areKnown) const;
};

class BowlerSelectDetailPanelView final : public SelectDetailPanelView {
public:
    explicit BowlerSelectDetailPanelView(BowlerSelectDetailPanelLayout& layout) : SelectDetailPanelView(layout) {}
    void SetBowlerSelectDetails(std::uint32_t cardID, std::uint32_t level) const;
};

class BatterSelectDetailPanelView final : public SelectDetailPanelView {
public:
    explicit BatterSelectDetailPanelView(BatSelectDetailPanelLayout& layout) : SelectDetailPanelView(layout) {}
    void SetBatterSelectDetails(std::uint32_t cardID, std::uint32_t level) const;
};

}
