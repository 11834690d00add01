#pragma once
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "logic/screens/popups/store_pop_ups.h"
#include "view/screens/popups/pop_up_screen_view.h"

namespace View {

using Engine::Field;

struct GoPopUpScreenLayout : Engine::Layout {
    Field<Engine::Button> GoButton{this, "GoButton"};
    Field<Engine::Text> GoButtonText{this, "GoButtonText"};
    Field<Engine::Button> CloseButton{this, "CloseButton"};
    Field<Engine::Text> TitleTextKey{this, "TitleTextKey"}, DescriptionTextKey{this, "DescriptionTextKey"};
};

struct SoftStorePopUpLayout : Engine::Layout {
    Field<Engine::Button> CloseButton{this, "CloseButton"}, PurchaseButton{this, "PurchaseButton"};
    Field<Engine::Text> QuantityText{this, "QuantityText"}, CostText{this, "CostText"};
};

struct PendingTransactionPopUpScreenLayout : Engine::Layout {
    Field<Engine::SceneObject> InitialPurchasePanel{this, "InitialPurchasePanel"};
    Field<Engine::Button> InitialPurchaseCloseButton{this, "InitialPurchaseCloseButton"};
    Field<Engine::SceneObject> WarningPurchasePanel{this, "WarningPurchasePanel"};
    Field<Engine::Button> WarningPurchaseCloseButton{this, "WarningPurchaseCloseButton"};
};

struct PurchaseConfirmationScreenLayout : Engine::Layout {
    Field<Engine::SceneObject> ApprovedPanel{this, "ApprovedPanel"};
    Field<Engine::Button> ApprovedCloseButton{this, "ApprovedCloseButton"};
    Field<Engine::SceneObject> DeclinedPanel{this, "DeclinedPanel"};
    Field<Engine::Button> DeclinedCloseButton{this, "DeclinedCloseButton"};
};

class GoPopUpScreenView final : public PopUpScreenView, public Logic::IGoPopUpScreenView {
public:
    GoPopUpScreenView() : PopUpScreenView(PopUpKey::GoPopUpScreen) {}
    void SetUI(const std::string& titleKey, const std::string& messageKey, const std::string& goButtonText) override;

private:
    void PostLoad() override;
};

class SoftCurrencyStorePopUpScreenView final : public PopUpScreenView, public Logic::ISoftCurrencyStorePopUpScreenView {
public:
    SoftCurrencyStorePopUpScreenView() : PopUpScreenView(PopUpKey::ConfirmSoftPurchasePopUpScreen) {}
    void Setup(const Logic::SoftCurrencyData& data) override;

private:
    void PostLoad() override;
};

class PendingTransactionPopUpScreenView final : public PopUpScreenView, public Logic::IPendingTransactionPopUPScreenView {
public:
    PendingTransactionPopUpScreenView() : PopUpScreenView(PopUpKey::PendingTransactionPopUp) {}
    void Open(bool isInitialPurchase) override;

private:
    void PostLoad() override;
};

class PurchaseConfirmationPopUpScreenView final : public PopUpScreenView, public Logic::IPurchaseConfirmationPopUpScreenView {
public:
    PurchaseConfirmationPopUpScreenView() : PopUpScreenView(PopUpKey::PurchaseConfirmationPopUp) {}
    void Setup(bool wasApproved) override;

private:
    void PostLoad() override;
};

/// Returns the colour of a price: white if the player can pay it, otherwise red.
Engine::Colour PriceColour(bool canPay);
/// Shows a price with the icon of its currency, in the colour of `PriceColour`.
void ShowPriceWithIcon(Engine::Text& text, int cost, Logic::ConsumableType currency);

/// Replaces the top pop-up by one that says that the player has too few coins or gems, and leads to the shop. `showOverPopup`: true if another pop-up
/// may be open below the replaced one; it stays open.
namespace GoToStorePopUpHelper {
void DisplayGoToStoreForCoinsPopUp(bool showOverPopup);
void DisplayGoToStoreForGemsPopUp(bool showOverPopup);
}

}
