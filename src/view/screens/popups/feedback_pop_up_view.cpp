/*
 * Collects a name, a mail address and a message, sends them as feedback and shows either a
 * confirmation or the reason for a failure. Each opening fills the form afresh in PopUpActivating.
 * A click on the send button starts the coroutine send, which checks the fields, waits for the
 * result behind a waiting pop-up and ends in showForm. The flag _isSending spans the whole
 * coroutine.
 */
#include "view/screens/popups/feedback_pop_up_view.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"
#include "logic/screens/popups/feedback_sender.h"
#include "logic/screens/popups/pop_ups.h"
#include "view/platform/social_user_login.h"
#include "view/screens/built_screens.h"

namespace View {

using Logic::Globals;
using Logic::PopUpScreenType;

static const Engine::Layouts::For<FeedbackFormPopupLayout> feedback("Menus/PopUps/FeedbackFormPopup");
static const BuiltPopUp builtFeedbackForm(PopUpScreenType::FeedbackForm, Pair<Logic::FeedbackFormPopUpScreenPresenter, FeedbackFormPopUpScreenView>);

void FeedbackFormPopUpScreenView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<FeedbackFormPopupLayout>();
    On(parts.SendFeedbackButton->Clicked, [this] {
        // Sets the flag and reads its old value in one step. A second click while the first is
        // still being handled finds true and does nothing.
        if (!std::exchange(_isSending, true)) NewCoroutine(send());
    });
    closeWith(*parts.CloseButton);
    closeWith(*parts.ConfirmCloseButton);
}

/// Returns the mail address of the player's social network account. Empty if he isn't signed in.
static std::string emailOfAccount() {
    const auto login = Globals::UserLoginManager->GetUserLogin(OrvaneFramework::UserLoginTypes::Facebook);
    // The cast gives null if there is no login or if it is of another class. The address is then
    // empty and the player has to type it.
    const auto social = std::dynamic_pointer_cast<SocialUserLogin>(login);
    return social && social->IsLoggedIn() ? social->GetEmail() : "";
}

void FeedbackFormPopUpScreenView::PopUpActivating() {
    PopUpScreenView::PopUpActivating();
    const auto& parts = layout<FeedbackFormPopupLayout>();
    parts.NameInputField->SetValue(Logic::Saved<Logic::PlayerDataModel>()->PlayerName);
    parts.EmailInputField->SetValue(emailOfAccount());
    // Text from an earlier opening is dropped here, even if it was never sent.
    parts.FeedbackInputField->SetValue("");
    showForm(true);
}

// Switches between form and confirmation without touching the input fields, which is why the text
// survives a failed attempt. An empty key hides the problem line.
void FeedbackFormPopUpScreenView::showForm(bool isForm, const std::string& problemKey) {
    const auto& parts = layout<FeedbackFormPopupLayout>();
    parts.FeedbackPopupSceneObject->SetActive(isForm);
    parts.FeedbackSentConfirmationSceneObject->SetActive(!isForm);
    parts.Problem->Object().SetActive(!problemKey.empty());
    parts.Problem->SetKey(problemKey);
}

/// Sends the feedback. Shows the confirmation only if this has succeeded. Otherwise, the form stays open and keeps the player's text.
Routine FeedbackFormPopUpScreenView::send() {
    const auto& parts = layout<FeedbackFormPopupLayout>();
    // Copies the input before waiting, so later changes in the fields don't affect what is sent.
    const Logic::FeedbackData data{parts.NameInputField->Value(), parts.EmailInputField->Value(), parts.FeedbackInputField->Value()};
    if (data.PlayerName.empty() || data.PlayerEmail.empty() || data.PlayerFeedback.empty()) {
        Tech::Log::Warning("Feedback field(s) empty - feedback not sent");
        showForm(true, "feedback_incomplete");
        // Every way out of the coroutine has to clear the flag, or the send button would stay
        // without effect.
        _isSending = false;
        co_return;
    }
    // Opened only after the check of the fields, so the early return above has no waiting pop-up
    // to close.
    Globals::PopUps->ShowInFront(PopUpScreenType::Waiting);
    const auto sent = Logic::FeedbackSender::SendFeedback(data);
    co_await EndOf(sent);
    // The request can end without a value. This is tested first and counts as a failure.
    const bool isSuccess = sent->HasValueBeenSet && sent->Value == Logic::RemoteDataResult::Success;
    if (isSuccess) Tech::Log::Info("Feedback sent!");
    else Tech::Log::Error("Error sending feedback");
    Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
    showForm(!isSuccess, isSuccess ? "" : "feedback_not_sent");
    _isSending = false;
}

}
