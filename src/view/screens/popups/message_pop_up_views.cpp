/*
 * Connects the general message pop-ups to the rest of the program: it registers their templates,
 * builders and samples and turns clicks into events. A builder creates a presenter together with
 * its view. After loading, `PostLoad` binds each button to an event such as `Dismissed` or
 * `Confirmed`; the handlers only raise it and leave the reaction to whoever listens. Texts go the
 * other way, as string keys that `SetUI` passes on to the text fields of the layout.
 */
#include "view/screens/popups/message_pop_up_views.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"

namespace View {

// Two templates share one layout type, so a path changed in `OKPopUpScreenLayout` has to fit both.
static const Engine::Layouts::For<OKPopUpScreenLayout> ok("Menus/PopUps/OKPopUpScreen"), okError("Menus/PopUps/OKErrorPopUpScreen");
static const Engine::Layouts::For<YesNoPopUpScreenLayout> yesNo("Menus/PopUps/YesNoPopUpScreen");
static const Engine::Layouts::For<TryAgainPopUpScreenLayout> tryAgain("Menus/PopUps/TryAgainPopUpScreen");
static const Engine::Layouts::For<FlagPopUpLayout> flag("Menus/PopUps/FlagPopUp");

using Logic::PopUpScreenType;
// The key is passed in here because `OkPopUpScreenView` serves two templates. `Pair` suits the
// views that choose their key in their own constructor.
static const BuiltPopUp builtOK(PopUpScreenType::OK,
                                [] { return Tech::New<Logic::OkPopUpPresenter>(Tech::New<OkPopUpScreenView>(PopUpKey::OKPopUpScreen)); });
static const BuiltPopUp builtOKError(PopUpScreenType::OKError, [] {
    return Tech::New<Logic::OkErrorPopUpPresenter>(Tech::New<OkPopUpScreenView>(PopUpKey::OKErrorPopUpScreen));
});
static const BuiltPopUp builtYesNo(PopUpScreenType::YesNo, Pair<Logic::YesNoPopUpPresenter, YesNoPopUpScreenView>);
static const BuiltPopUp builtTryAgain(PopUpScreenType::TryAgain, Pair<Logic::TryAgainPopUpPresenter, TryAgainPopUpView>);
static const BuiltPopUp builtWaiting(PopUpScreenType::Waiting, Pair<Logic::WaitingPopUpPresenter, WaitingPopUpScreenView>);
static const BuiltPopUp builtFlag(PopUpScreenType::Flag, Pair<Logic::FlagPopUpScreenPresenter, FlagPopUpScreenView>);

static const PopUpSample<Logic::OkPopUpPresenter> news("", [](auto& popUp) { popUp.SetUI("stadium_ready", "stadium_ready_description", "OK"); });
static const PopUpSample<Logic::OkErrorPopUpPresenter> error("",
                                                             [](auto& popUp) { popUp.SetUI("error_purchase", "error_purchase_description", "OK"); });
static const PopUpSample<Logic::YesNoPopUpPresenter> question("", [](auto& popUp) {
    popUp.SetPopUp("change_name", "change_name_description", "Yes", "No");
});
static const PopUpSample<Logic::YesNoPopUpPresenter> fullDisk("full_disk", [](auto& popUp) {
    popUp.SetPopUp("not_saved", "not_saved_description", "Retry", "Later");
});

void OkPopUpScreenView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<OKPopUpScreenLayout>();
    // Close and OK have the same effect, so a listener can't tell which of them was pressed.
    On(parts.CloseButton->Clicked, [this] { Dismissed.Raise(); });
    On(parts.OKButton->Clicked, [this] { Dismissed.Raise(); });
}

void OkPopUpScreenView::SetUI(const std::string& titleKey, const std::string& messageKey, const std::string& okButton) {
    const auto& parts = layout<OKPopUpScreenLayout>();
    parts.TitleStringEvent->SetKey(titleKey);
    parts.DescriptionStringEvent->SetKey(messageKey);
    parts.OKButtonText->SetKey(okButton);
}

void YesNoPopUpScreenView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<YesNoPopUpScreenLayout>();
    // Closing is a third outcome next to yes and no: it raises `Dismissed`, not `Declined`. It
    // also plays a sound, which the handlers of the two answer buttons don't.
    On(parts.CloseButton->Clicked, &YesNoPopUpScreenView::ClosePopup);
    On(parts.NoButton->Clicked, [this] { Declined.Raise(); });
    On(parts.YesButton->Clicked, [this] { Confirmed.Raise(); });
}

void YesNoPopUpScreenView::SetUI(const std::string& titleKey, const std::string& descriptionKey, const std::string& yesButton,
                                 const std::string& noButton) {
    const auto& parts = layout<YesNoPopUpScreenLayout>();
    parts.TitleStringEvent->SetKey(titleKey);
    parts.DescriptionStringEvent->SetKey(descriptionKey);
    parts.YesButtonText->SetKey(yesButton);
    parts.NoButtonText->SetKey(noButton);
}

// Public, so that code outside the view can close the pop-up just as the close button does, sound
// included.
void YesNoPopUpScreenView::ClosePopup() {
    PlayButtonSound();
    Dismissed.Raise();
}

void TryAgainPopUpView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<TryAgainPopUpScreenLayout>();
    On(parts.TryAgainButton->Clicked, [this] {
        // This button has the generic sound; the close button below gets its own from `closeWith`.
        AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
        TryAgain.Raise();
    });
    closeWith(*parts.CloseButton);
}

void FlagPopUpScreenView::CreatePhysicals() {
    PopUpScreenView::CreatePhysicals();
    // `PostLoad` and `EnteredScreen` use `_flagList` without a check, so this step has to run
    // before both.
    _flagList.emplace(Tech::New<FlagListScreenView>(*this));
}

void FlagPopUpScreenView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<FlagPopUpLayout>();
    On(parts.CloseButton->Clicked, [this] { Dismissed.Raise(); });
    // The list creates its views first; only then is its view hung below `FlagsObject`.
    _flagList->InstantiateViews();
    _flagList->View->SetParent(parts.FlagsObject, false);
    On(_flagList->Close, [this] { Dismissed.Raise(); });
}

// Done on entry and not in `PostLoad`, so the list is activated again if the pop-up is entered
// again.
void FlagPopUpScreenView::EnteredScreen() { _flagList->ActivateFlagList(); }

}
