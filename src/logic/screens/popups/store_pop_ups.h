#pragma once
// Pop-ups for purchases: when the player has too few coins or gems, buys coins with gems, or pays with real money.
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

struct SoftCurrencyData;

struct IGoPopUpScreenView : virtual IPopUpScreenView {
    Event<> GoPressed;
    virtual void SetUI(const std::string& titleKey, const std::string& messageKey, const std::string& goButtonText) = 0;
};

/// Informs the player that he has too little of something, such as coins. The button "go" leads to the screen where he can get more.
class GoPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::Go;
    explicit GoPopUpScreenPresenter(Ref<IGoPopUpScreenView> view);
    PopUpScreenType Type() const override { return ID; }

    /// Sets the texts, and removes earlier listeners. `pressedGo` is called after the pop-up has closed, if the player has pressed "go".
    void SetUI(const std::string& titleKey, const std::string& messageKey, std::function<void()> pressedGo, const std::string& goButtonText);

private:
    const Ref<IGoPopUpScreenView> _view;
    std::function<void()> _goPressed;
};

struct ISoftCurrencyStorePopUpScreenView : virtual IPopUpScreenView {
    Event<> Purchase;
    virtual void Setup(const SoftCurrencyData& data) = 0;
};

/// Asks the player to confirm that he buys coins with gems. Only show this pop-up if he has enough gems.
class SoftCurrencyStorePopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::StoreSoftCurrency;
    explicit SoftCurrencyStorePopUpScreenPresenter(Ref<ISoftCurrencyStorePopUpScreenView> view);
    PopUpScreenType Type() const override { return ID; }

    void Setup(Ref<SoftCurrencyData> data);

private:
    void purchase();

    const Ref<ISoftCurrencyStorePopUpScreenView> _view;
    Ref<SoftCurrencyData> _data;
};

struct IPendingTransactionPopUPScreenView : virtual IPopUpScreenView {
    virtual void Open(bool isInitialPurchase) = 0;
};

/// Informs the player that a purchase with real money isn't complete yet.
class PendingTransactionPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::PendingTransaction;
    explicit PendingTransactionPopUpScreenPresenter(Ref<IPendingTransactionPopUPScreenView> view)
        : PopUpScreenPresenter(view), _view(std::move(view)) {}
    PopUpScreenType Type() const override { return ID; }

    /// `isInitialPurchase` false: the player can't buy anything because an earlier purchase is still pending.
    void Setup(bool isInitialPurchase) { _view->Open(isInitialPurchase); }

private:
    const Ref<IPendingTransactionPopUPScreenView> _view;
};

struct IPurchaseConfirmationPopUpScreenView : virtual IPopUpScreenView {
    virtual void Setup(bool wasApproved) = 0;
};

class PurchaseConfirmationPopupScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::PurchaseConfirmation;
    explicit PurchaseConfirmationPopupScreenPresenter(Ref<IPurchaseConfirmationPopUpScreenView> view)
        : PopUpScreenPresenter(view), _view(std::move(view)) {}
    PopUpScreenType Type() const override { return ID; }

    void Setup(bool wasApproved) {
        resetDismissedEvent();
        _view->Setup(wasApproved);
    }

private:
    const Ref<IPurchaseConfirmationPopUpScreenView> _view;
};

}
