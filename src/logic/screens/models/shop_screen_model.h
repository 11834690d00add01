#pragma once
#include "engine/core/event.h"
#include "engine/core/names.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

struct RewardOfferData;

/// Types of items in the shop. Each type has its own tab, except `Limited_Attempt_Cards`.
enum class ShopItemType : std::int32_t { SoftCurrency = 0, HardCurrency = 1, Bags = 2, Bundles = 3, Cards = 4, Limited_Attempt_Cards = 5 };

struct ShopScreenModel : EmptyScreenModel {
    /// Raised when a reward offer has begun. The shop then updates its list of offers.
    Engine::Event<const RewardOfferData&> OnAddBundle;

    /// Raised by `GotoShopItems`. If the shop is open, it then switches to this tab. Otherwise, it opens with the tab `EntryShopItemType`.
    Engine::Event<ShopItemType> OnGotoShopItems;
    bool DoShopItemTypeEntry = false;
    ShopItemType EntryShopItemType = ShopItemType::SoftCurrency;
    /// Index of the offer that the tab "Bundles" shows first.
    int GoToBundleShopIndex = 0;

    void OpenOn(ShopItemType type) {
        DoShopItemTypeEntry = true;
        EntryShopItemType = type;
    }
    void GotoShopItems(ShopItemType type) {
        OpenOn(type);
        OnGotoShopItems.Raise(type);
    }
    void CancelFirstEntry() { DoShopItemTypeEntry = false; }
    void AddBundle(const RewardOfferData& offer) { OnAddBundle.Raise(offer); }
};

}

NAMES_OF(Logic::ShopItemType, SoftCurrency, HardCurrency, Bags, Bundles, Cards, Limited_Attempt_Cards);
