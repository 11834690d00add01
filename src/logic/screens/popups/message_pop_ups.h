#pragma once
// Pop-ups that others fill with their own words. Titles and messages are keys of the table of texts; the words on buttons are text.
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
/// The same for what went wrong.
using OkErrorPopUpPresenter = BaseOkPopUpPresenter<PopUpScreenType::OKError>;

struct IYesNoPopUpScreenView : virtual IPopUpScreenView {
    Event<> Confirmed, Declined;
    virtual void SetUI(const std::string& titleKey, const std::string& descriptionKey, const std::string& yesButton, const std::string& noButton) = 0;
    /// As its close button does.
    virtual void ClosePopup() = 0;
};

class YesNoPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::YesNo;
    explicit YesNoPopUpPresenter(Ref<IYesNoPopUpScreenView> view);
    PopUpScreenType Type() const override { return ID; }

    /// Forgets who listened for an earlier question. Listen for this one's answer afterwards.
    void SetPopUp(const std::string& titleKey, const std::string& descriptionKey, const std::string& yesButton, const std::string& noButton);
    /// After the pop-up has gone.
    Event<> Confirmed;
    /// The pop-up stays: who listens dismisses it. When nobody does, "no" closes it.
    Event<> Declined;

private:
    const Ref<IYesNoPopUpScreenView> _view;
};

/// Asks in front of everything, and is over when he has answered. Closing it is a no; a change of section, which takes it away, isn't.
Tech::Routine AskYesNo(std::string titleKey, std::string descriptionKey, std::string yesButton, std::string noButton, Ref<bool> isYes);

/// Holds everything until who showed it takes it down with `PopUps::Dismiss`, or the section ends.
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

    /// Forgets who listened before.
    void Setup(const std::string& messageKey);
    /// Each after the pop-up has gone. Closing it, also by the back key, means no.
    Event<> TryAgainPressed, NoPressed;

private:
    bool dismissesWithView() const override { return false; }

    const Ref<ITryAgainPopUpView> _view;
};

struct IFlagPopUpScreenView : virtual IPopUpScreenView {};

/// The player chooses a country's flag; choosing closes it.
class FlagPopUpScreenPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::Flag;
    explicit FlagPopUpScreenPresenter(const Ref<IFlagPopUpScreenView>& view) : PopUpScreenPresenter(view) {}
    PopUpScreenType Type() const override { return ID; }
    void SetupUI() { resetDismissedEvent(); }
};

}
