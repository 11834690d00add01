/*
 * Lets the player request the deletion of his account, shows the time left, and lets him cancel
 * the request. The request is recorded twice, in the saved player data and on the phone; what is
 * displayed depends on the phone's delete date. The buttons change both records and then call
 * showState, which picks one of three panels. Update keeps texts and countdown current, and starts
 * the deletion when the date is due.
 */
#include "view/screens/popups/delete_information_pop_up_view.h"
#include "logic/account/remote_data_background_loader.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/startup/player_data_boot.h"
#include "tech/general/time_format_utility.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"

namespace View {

static const Engine::Layouts::For<DeleteInformationPopUpLayout> deletion("Menus/PopUps/DeleteInformationPopup");
static const BuiltPopUp builtDeleteInformation(Logic::PopUpScreenType::DeleteInformation,
                                               Pair<Logic::DeleteInformationPopUpScreenPresenter, DeleteInformationPopUpScreenView>);

static const PopUpSample<Logic::DeleteInformationPopUpScreenPresenter> deletionQuestion("", [](auto&) {});
static const PopUpSample<Logic::DeleteInformationPopUpScreenPresenter> requested("requested",
                                                                                 [](auto&) { Logic::ThisPhone()->FlagAccountForDeletion(); });

void DeleteInformationPopUpScreenView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<DeleteInformationPopUpLayout>();
    On(parts.OkButton->Clicked, [this] {
        AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
        // Both records have to be changed before showState, which reads the phone's delete date to
        // choose the panel.
        Logic::Saved<Logic::PlayerDataModel>()->FlagAccountForDeletion();
        Logic::ThisPhone()->FlagAccountForDeletion();
        showState(false);
    });
    On(parts.RestoreButton->Clicked, [this] {
        AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
        Logic::Saved<Logic::PlayerDataModel>()->CancelAccountDeletion();
        Logic::ThisPhone()->CancelAccountDeletion();
        // The argument takes precedence over the date, so the confirmation of the cancellation
        // appears in any case.
        showState(true);
    });
    // Both buttons leave the pop-up, one from the question and one from the confirmation of a
    // cancelled deletion, so they share a handler.
    for (const auto* button : {&parts.CancelButton, &parts.OkCancelledButton})
        On((*button)->Clicked, [this] {
            PlayButtonSound();
            if (Logic::ThisPhone()->AsksAgainAboutDeletion) Logic::ThisPhone()->CancelAccountDeletion();
            Dismissed.Raise();
        });
}

void DeleteInformationPopUpScreenView::EnteredScreen() {
    PopUpScreenView::EnteredScreen();
    _isDeleting = false;
    showState(false);
}

// Exactly one panel becomes visible. After a cancellation it is the cancelled panel; otherwise the
// delete date decides between the countdown and the question. DateTime::Min() stands for "no
// deletion requested".
void DeleteInformationPopUpScreenView::showState(bool wasJustCancelled) {
    const auto& parts = layout<DeleteInformationPopUpLayout>();
    const bool isRequested = Logic::ThisPhone()->AccountDeleteDate != Engine::DateTime::Min();
    parts.AccountDeletionCancelledPanel->SetActive(wasJustCancelled);
    parts.AccountDeletionRequestedPanel->SetActive(!wasJustCancelled && isRequested);
    parts.AccountDeletionPanel->SetActive(!wasJustCancelled && !isRequested);
    showWhetherConfirmed();
    if (isRequested) showTimeLeft();
}

void DeleteInformationPopUpScreenView::showWhetherConfirmed() {
    const bool isConfirmed = !Logic::ThisPhone()->HasPlayerID() || !Logic::RemoteSave().IsUnsent();
    // Sets the texts only when the answer has changed, as Update calls this again and again.
    // _isConfirmed starts empty, which equals neither true nor false, so the first call always
    // sets them.
    if (std::exchange(_isConfirmed, isConfirmed) == isConfirmed) return;
    const auto& parts = layout<DeleteInformationPopUpLayout>();
    parts.RequestedText->SetKey(isConfirmed ? "delete_account_requested" : "delete_account_requested_offline");
    parts.CancelledText->SetKey(isConfirmed ? "delete_account_cancelled" : "delete_account_cancelled_offline");
}

void DeleteInformationPopUpScreenView::showTimeLeft() {
    // The current time comes from ServiceNow, not from Engine::Clock, so the countdown follows the
    // same source as the limited attempts.
    const auto left = Logic::ThisPhone()->AccountDeleteDate - Logic::Saved<Logic::LimitedAttemptDataModel>()->ServiceNow();
    layout<DeleteInformationPopUpLayout>().TimeRemainingUntilDeletionText->SetValue(Tech::TimeFormatUtility::TimeSpanToStringFormat(left));
}

void DeleteInformationPopUpScreenView::Update() {
    PopUpScreenView::Update();
    // HasLoaded has to be tested first, because Physical is used right after it.
    if (!HasLoaded() || !Physical->SceneObject.IsActiveInScene()) return;
    showWhetherConfirmed();
    if (Logic::ThisPhone()->AccountDeleteDate == Engine::DateTime::Min()) {
        // Without a request there is nothing to delete. Clearing the flag lets a later request
        // start its own deletion.
        _isDeleting = false;
        return;
    }
    showTimeLeft();
    // The date stays due in the following updates as well. Without _isDeleting, each of them would
    // start another deletion.
    if (_isDeleting || !Logic::PlayerDataBoot::IsDue(Logic::ThisPhone()->AccountDeleteDate)) return;
    _isDeleting = true;
    Logic::RemoteDataBackgroundLoader::RunBackgroundLoaderDelete();
}

}
