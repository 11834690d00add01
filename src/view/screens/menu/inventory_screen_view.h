#pragma once
#include "engine/ui/scroll_area.h"
#include "generated/assets/asset_keys.h"
#include "logic/screens/presenters/front_end_presenters.h"
#include "view/screens/menu/card_detail_views.h"
#include "view/screens/screen_view.h"

namespace View {

struct InventoryGroupLayout : Engine::Layout {
    Engine::Field<Engine::Text> groupNameText{this, "groupNameText"}, tipText{this, "tipText"};
    /// The template contains only the first card. The screen clones it for the other cards.
    Engine::Field<std::vector<Engine::SceneObject>> cards{this, "cards"};
};

struct InventoryScreenLayout : Engine::Layout {
    Engine::Field<std::vector<Engine::SceneObject>> PlayerBowlerDeckCardParents{this, "PlayerBowlerDeckCardParents"};
    Engine::Field<Engine::ScrollArea> List{this, "List"};
    /// The categories of cards, from top to bottom.
    Engine::Field<std::vector<InventoryGroupLayout>> Groups{this, "Groups"};
    Engine::Field<Engine::SceneObject> Detail{this, "Detail"};
    /// The material for the images of cards that the player doesn't own.
    Engine::Field<Engine::Ref<Engine::Material>> GreyscaleTintMaterial{this, "GreyscaleTintMaterial"};
};

/// Shows the player's deck of eight cards, and below it all cards that can be collected, by category.
class InventoryScreenView final : public SectionScreenView<Logic::FrontEndSection, Logic::InventoryScreenModel>, public Logic::IInventoryScreenView {
public:
    explicit InventoryScreenView(Logic::FrontEndSection& section) : SectionScreenView(section, "InventoryScreenView") {}

    void ResetPopups() override;
    void OnCollectedCardClicked(std::uint32_t cardID) override;

private:
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::_Menus::Inventory::CardsScreen; }
    void PostLoad() override;
    void EnteredScreen() override;

    /// Creates the cards of a category, in the order in which they are unlocked.
    void makeGroup(InventoryGroupLayout& group, std::uint32_t category);
    Ref<BaseCardView> makeCard(const Engine::SceneObject& place, void (InventoryScreenView::*clicked)(std::uint32_t));
    void update();
    void scrollToCardToShow();
    Ref<BaseCardView> cardToShow() const;
    void scrollTo(const Engine::SceneObject& card);
    void onCardClicked(std::uint32_t cardID);
    void onDeckCardClicked(std::uint32_t cardID);
    void compare(std::uint32_t cardID);

    std::vector<Ref<BaseCardView>> _deck;
    /// Card id and view, in the order of the screen.
    std::vector<std::pair<std::uint32_t, Ref<BaseCardView>>> _collection;
    Ref<CardDetailPopupView> _detail;
    /// Ids of the cards that the shop sells today. Requested only once per update, because a request can start a new day in the shop.
    std::set<std::uint32_t> _onSale;
};

}
