#pragma once
// Pop-ups for general use. Texts that the caller sets are keys of content/texts, including texts of buttons, such as "Yes".
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

struct IOKPopUpScreenView : virtual IPopUpScreenView {
    virtual void SetUI(const std::string& titleKey, const std::string& messageKey, const std::string& okButton) = 0;
};

/// A message with one button.
template <PopUpScreenType TType> class BaseOkPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = TType;
    explicit BaseOkPopUpPresenter(Ref<IOKPopUpScreenView> view) : PopUpScreenPresenter(view), _view(std::move(view)) {}
    PopUpScreenType Type() const override { return ID; }

    void SetUI(const std::string& titleKey, const std::string& messageKey, const std::string& okButton) {
        resetDismissedEvent();
        _view->SetUI(titleKey, messageKey, okButton);
    }

private:
    const Ref<IOKPopUpScreenView> _view;
};
using OkPopUpPresenter = BaseOkPopUpPresenter<PopUpScreenType::OK>;
/// An error message with one button.
using OkErrorPopUpPresenter = BaseOkPopUpPresenter<PopUpScreenType::OKError>;

struct IYesNoPopUpScreenView : virtual IPopUpScreenView {
    Event<> Confirmed, Declined;
    virtual void SetUI(const std::string& titleKey, const std::string& descriptionKey, const std::string& yesButton, const std::string& noButton) = 0;
    /// Closes the pop-up in the same way as its close button.
    virtual void ClosePopup() = 0;
};

class YesNoPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::YesNo;
    explicit YesNoPopUpPresenter(Ref<IYesNoPopUpScreenView> view);
    PopUpScreenType Type() const override { return ID; }

    /// Sets the question, and removes the listeners of earlier questions. So subscribe to the events after this call.
    void SetPopUp(const std::string& titleKey, const std::string& descriptionKey, const std::string& yesButton, const std::string& noButton);
    /// Raised after the pop-up has closed.
    Event<> Confirmed;
    /// Raised while the pop-up is still open, so the listener must close it. If there is no listener, the "no" button closes the pop-up.
    Event<> Declined;

private:
    const Ref<IYesNoPopUpScreenView> _view;
};

/// Asks a question in a pop-up above all other pop-ups. The coroutine ends when the player has answered, and the result is in `isYes`. Closing the
/// pop-up means no. If a change of section deletes the pop-up, the question is asked again.
Tech::Routine AskYesNo(std::string titleKey, std::string descriptionKey, std::string yesButton, std::string noButton, Ref<bool> isYes);

/// Blocks all input until the caller closes it with `PopUps::Dismiss`, or the section ends.
class WaitingPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::Waiting;
    using PopUpScreenPresenter::PopUpScreenPresenter;
    PopUpScreenType Type() const override { return ID; }
    bool IsBackEnabled() const override { return false; }
    bool IgnoreLazyLoading() const override { return true; }
};

struct ITryAgainPopUpView : virtual IPopUpScreenView {
    virtual void SetMessage(const std::string& key) = 0;
    Event<> TryAgain;
};

class TryAgainPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::TryAgain;
    explicit TryAgainPopUpPresenter(Ref<ITryAgainPopUpView> view);
    PopUpScreenType Type() const override { return ID; }
    bool EnableGoBackFunctionality() const override { return true; }

    /// Sets the message, and removes all earlier listeners.
    void Setup(const std::string& messageKey);
    /// Both events are raised after the pop-up has closed. `NoPressed`: the player has closed it with the close button or the back key.
    Event<> TryAgainPressed, NoPressed;

private:
    bool dismissesWithView() const override { return false; }

    const Ref<ITryAgainPopUpView> _view;
};

struct IFlagPopUpScreenView : virtual IPopUpScreenView {};

/// Lets the player choose a country's flag. Closes after the choice.
class FlagPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::Flag;
    explicit FlagPopUpScreenPresenter(const Ref<IFlagPopUpScreenView>& view) : PopUpScreenPresenter(view) {}
    PopUpScreenType Type() const override { return ID; }
    void SetupUI() { resetDismissedEvent(); }
};

}
