#pragma once
// Around buying: too little money, coins for gems, and how a purchase for money stands.
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

struct SoftCurrencyData;

struct IGoPopUpScreenView : virtual IPopUpScreenView {
    Event<> GoPressed;
    virtual void SetUI(const std::string& titleKey, const std::string& messageKey, const std::string& goButtonText) = 0;
};

/// Says what is missing, and leads where it can be had.
class GoPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::Go;
    explicit GoPopUpScreenPresenter(Ref<IGoPopUpScreenView> view);
    PopUpScreenType Type() const override { return ID; }

    /// Forgets the last one's listeners and way. `pressedGo` runs once the pop-up has gone.
    void SetUI(const std::string& titleKey, const std::string& messageKey, std::function<void()> pressedGo, const std::string& goButtonText);

private:
    const Ref<IGoPopUpScreenView> _view;
    std::function<void()> _goPressed;
};

struct ISoftCurrencyStorePopUpScreenView : virtual IPopUpScreenView {
    Event<> Purchase;
    virtual void Setup(const SoftCurrencyData& data) = 0;
};

/// Asks before gems become coins. Show it only to who has the gems.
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

/// A purchase for money takes its time.
class PendingTransactionPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::PendingTransaction;
    explicit PendingTransactionPopUpScreenPresenter(Ref<IPendingTransactionPopUPScreenView> view)
        : PopUpScreenPresenter(view), _view(std::move(view)) {}
    PopUpScreenType Type() const override { return ID; }

    /// False: it is an earlier one that keeps the player from buying.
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
