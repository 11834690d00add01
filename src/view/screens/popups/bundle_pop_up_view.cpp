/*
 * Shows bundle offers in a pop-up and passes the player's purchase on as an event. The view itself
 * does little: BundleItemView presents the offers, and BowlerCardBuyView shows the details of a
 * card on top. PostLoad creates both and connects their events, and the activating and
 * deactivating hooks bring them into a defined state for each opening.
 */
#include "view/screens/popups/bundle_pop_up_view.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/shop/purchase_manager.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"
#include "view/screens/shop/shop_campaign_image_handler.h"

namespace View {

using Logic::Globals;

static const Engine::Layouts::For<BundlePopUpScreenLayout> layoutOfOffers("Menus/PopUps/BundlePopUpScreen");
static const BuiltPopUp builtBundle(Logic::PopUpScreenType::Bundle, Pair<Logic::BundlePopUpScreenPresenter, BundlePopUpScreenView>);

static const PopUpSample<Logic::BundlePopUpScreenPresenter> several("", [](auto& popUp) {
    popUp.SetupMultiOfferUpsell(ShopCampaignImageHandler::OffersOnShow());
});
static const PopUpSample<Logic::BundlePopUpScreenPresenter> afterStadium("reward", [](auto& popUp) {
    popUp.SetupForLevelReveal(Logic::MetaData::Instance->AllRewardOrders.front());
});

void BundlePopUpScreenView::PostLoad() {
    PopUpScreenView::PostLoad();
    auto& parts = layout<BundlePopUpScreenLayout>();
    // Both helpers are added as dependants of this view and have to exist before the handlers
    // below are connected to them.
    _bundles = AddDependant(Tech::New<BundleItemView>(*this, *parts.BundleItemLayout));
    _card = AddDependant(Tech::New<BowlerCardBuyView>(*this, parts.CardDetail.Get()));
    On(_bundles->OnPurchaseButtonPressed, [this](const Logic::BundleData& offer) {
        AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
        Purchase.Raise(offer);
    });
    // Opens the card for information only: what is on sale here is the bundle, not the single
    // card.
    On(_bundles->OnCardInfoButtonPressed, [this](const auto& card) { _card->SetupCardPopUp(card, BowlerCardBuyView::ForInformation); });
    On(_bundles->Ended, [this] { Dismissed.Raise(); });
    // The shop can finish its start while the offers are already on screen, so the prices are
    // written again then.
    On(Globals::PurchaseManager->Initialised, [this] { _bundles->UpdatePrices(); });
    closeWith(*parts.CloseButton);
}

void BundlePopUpScreenView::ShowOffers(const std::vector<Ref<Logic::BundleData>>& offers) { _bundles->Show(offers); }

void BundlePopUpScreenView::PopUpActivating() {
    PopUpScreenView::PopUpActivating();
    const auto& parts = layout<BundlePopUpScreenLayout>();
    // The card details appear only after a click on an info button, so each opening begins without
    // them.
    _card->SetActive(false);
    _bundles->Refresh();
    const bool hasBought = Logic::Saved<Logic::ShopDataModel>()->HasMadePurchaseThatDisablesAds;
    // The note needs both: the constant must allow it, and the player mustn't yet have made a
    // purchase that disables ads, as the note would tell him nothing new.
    parts.PurchaseDisablesAds->SetActive(Logic::MetaData::Instance->AdvertisingConstantData->PurchaseDisablesAdsText && !hasBought);
}

void BundlePopUpScreenView::PopUpDeactivating() {
    PopUpScreenView::PopUpDeactivating();
    _card->CloseView();
    _bundles->Clear();
}

}
