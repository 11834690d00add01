/*
 * Controls the error pop-ups that already lie in the canvas of a scene: no internet, server
 * issues, data issues and forced update. `ScenePopUps` finds them by name, shows and hides them,
 * and joins the two retry buttons into one `RetryButtonPressed`, so that its user needn't know
 * which pop-up was open. The server pop-up holds back retries until a waiting time is over. The
 * data pop-up leads from a form through sending to a thank-you or back to the form, and limits how
 * often a player can report.
 */
#include "view/screens/scene_pop_ups.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/settings.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/remote/remote_save_backup_handler.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/popups/app_version_pop_ups.h"
#include "logic/screens/popups/feedback_sender.h"
#include "tech/general/time_format_utility.h"

namespace View {

using Engine::Clock::UtcNow;
using Engine::DateTime;
using Engine::Layouts::For;
using Logic::Globals;

static const For<InternetConnectivityPopup> noInternet("Menus/PopUps/InternetConnectivityPopup");
static const For<ServerIssuesPopUp> serverIssues("Menus/PopUps/ServerIssuesPopup");
static const For<DataIssuesErrorPopup> dataIssues("Menus/PopUps/DataIssuesErrorPopup");
static const For<ForceStorePopUp> forceStoreAtStart("Menus/ForceStoreScreen");

void BaseErrorPopUp::SetPopupActive(bool setActive) {
    if (setActive) {
        // Written at each showing, before the object becomes visible, because the player may have
        // received an ID since the last time. Without an ID the text stays as it is.
        if (Logic::ThisPhone()->HasPlayerID()) _userIDText->SetValue("[" + Logic::ThisPhone()->PlayerID + "]");
        _versionText->SetValue("v" + Engine::App::Version());
    }
    Object().SetActive(setActive);
}

// ---- connection

void ConnectionPopUp::OnCreate() {
    // The press is only reported; the pop-up stays open until `HideConnectionPopUps` is called.
    On(_retryButton->Clicked, [this] { RetryButtonPressed.Raise(); });
}

void InternetConnectivityPopup::SetPopupActive(const std::string& analyticLocation, const std::string& lostConnectionReason, int attemptCount) {
    // The overload with one argument does the showing. Hiding uses that overload directly, so it
    // logs nothing.
    SetPopupActive(true);
    Logic::AnalyticsUtility::LogConnectionError("Internet_Connectivity", analyticLocation, lostConnectionReason, attemptCount);
}

void ServerIssuesPopUp::SetPopupActive(const std::string& analyticLocation, const std::string& lostConnectionReason, int attemptCount) {
    // Set before the pop-up becomes active, so that `OnFrame` can't see the end of an earlier
    // wait.
    _retryAt = Engine::Clock::Uptime() + Logic::MetaData::Instance->ParsedConstantData->ServerIssuesRetrySeconds;
    SetPopupActive(true);
    // Needed even for a wait of 0 seconds: `OnFrame` returns early if the time is up and the
    // button is enabled, and would then not set the text to "retry".
    _retryButton->SetInteractable(false);
    Logic::AnalyticsUtility::LogConnectionError("Server_Issue", analyticLocation, lostConnectionReason, attemptCount);
}

void ServerIssuesPopUp::OnFrame(float) {
    const double left = _retryAt - Engine::Clock::Uptime();
    const bool mayRetry = left <= 0;
    // Example with a wait of 10 seconds: after 4 seconds `left` is 6, so the button is off and the
    // text counts down. When `left` reaches 0, the button goes on and the text changes once; from
    // the next frame on, this line ends the method.
    if (mayRetry && _retryButton->Interactable()) return;
    _retryButton->SetInteractable(mayRetry);
    if (mayRetry)
        _retryTimerText->SetKey("retry");
    else
        _retryTimerText->SetKey("retry_in", {Tech::TimeFormatUtility::TimeSpanToStringFormat(Engine::TimeSpan::FromSeconds(left))});
}

/// Retries automatically when the player returns to the app.
void ServerIssuesPopUp::OnPause(bool paused) {
    // The limit of the button holds here too: a return before the time is up raises nothing.
    if (!paused && Engine::Clock::Uptime() >= _retryAt) RetryButtonPressed.Raise();
}

// ---- data

void DataIssuesErrorPopup::OnCreate() {
    // Both fields have the same handler because the button depends on both.
    On(_emailInputField->Changed, &DataIssuesErrorPopup::updateSendButton);
    On(_nameInputField->Changed, &DataIssuesErrorPopup::updateSendButton);
    On(_sendFeedbackButton->Clicked, [this] { Run(sendFromButton()); });
    // `save` is null if a developer shows only this template. The save has no models yet if the startup has failed early.
    if (const auto& save = Globals::RemotePlayerData; save && save->HasDateModel(typeid(Logic::PlayerDataModel)))
        _nameInputField->SetValue(save->GetDataModel<Logic::PlayerDataModel>()->PlayerName);
    // Gives the button its first state; the handlers above run only after a change.
    updateSendButton();
    // Whether a report is allowed is decided here, at creation. Showing the pop-up doesn't test it
    // again.
    show(mayReport() ? State::SendFeedback : State::AlreadySentFeedback);
}

void DataIssuesErrorPopup::SetPopupActive(bool setActive, const std::string& errorMessage) {
    // Kept until the player taps the send button, because the report includes it.
    _errorMessage = errorMessage;
    SetPopupActive(setActive);
}

void DataIssuesErrorPopup::updateSendButton() {
    // Tests only that something was entered, not whether the e-mail address has a valid form.
    _sendFeedbackButton->SetInteractable(!_emailInputField->Value().empty() && !_nameInputField->Value().empty());
}

/// Format of the saved time of the last report, independent of the device's country. If the saved time can't be read, the player can send a report.
static constexpr const char* TimePattern = "yyyy-MM-ddTHH:mm:ss";

bool DataIssuesErrorPopup::mayReport() {
    // If no report was ever sent, the setting is an empty text, which can't be parsed, so the
    // player may report.
    const auto last = DateTime::Parse(Engine::Settings::Get(LastUTCTImeDataSentKey, std::string()), TimePattern);
    if (!last || *last > UtcNow()) return true; // a time in the future: the phone's clock was corrected after the report
    // The time must be exceeded: with a minimum of 24 hours, a report exactly 24 hours after the
    // last one would still be too early.
    return UtcNow() - *last > Engine::TimeSpan::FromHours(MinimumNumberOfHoursBetweenFeedback);
}

void DataIssuesErrorPopup::show(State state) {
    // Each container is compared with the same state, so exactly one of the four is visible.
    _sendFeedbackContainer->SetActive(state == State::SendFeedback);
    _sendingFeedbackContainer->SetActive(state == State::SendingFeedback);
    _feedbackSentContainer->SetActive(state == State::SentFeedback);
    _feedbackSentPreviouslyContainer->SetActive(state == State::AlreadySentFeedback);
}

/// It is agreed that the report has exactly this text, including the misspelled word.
static std::string reportOf(const std::string& errorMessage) {
    // The saves are read when the report is made, so it contains their state at that moment.
    // `LocalPlayerData` must exist by then.
    return "The user was unable to load in to the game and received the data issues popup with error: " + errorMessage +
           ". Their local save data is as follows: " + Globals::LocalPlayerData->GetSaveDataAsText() +
           ". Theit remote backup file is as follows: " + Logic::RemoteSaveBackUpHandler::GetBackUpFileAsText();
}

Engine::Routine DataIssuesErrorPopup::sendFromButton() {
    const auto sent = Logic::FeedbackSender::SendFeedback({_nameInputField->Value(), _emailInputField->Value(), reportOf(_errorMessage)});
    // Hides the form together with its button, so a second tap can't send the report twice while
    // this one is under way.
    show(State::SendingFeedback);
    while (!sent->IsDeleted()) co_await Engine::NextFrame(); // coroutines of components can't await a future
    // A request that ended without a value counts as failed, like a result other than `Success`.
    const bool arrived = sent->HasValueBeenSet && sent->Value == Logic::RemoteDataResult::Success;
    // Only a report that arrived starts the waiting time. After a failure the form returns and the
    // player can try again at once.
    if (arrived) Engine::Settings::Set(LastUTCTImeDataSentKey, UtcNow().ToText(TimePattern));
    show(arrived ? State::SentFeedback : State::SendFeedback);
}

// Doesn't wait for the result and changes neither the panels nor the saved time, so it doesn't use
// up the player's own report.
void DataIssuesErrorPopup::SendFeedback(const std::string& playerName, const std::string& playerEmail, const std::string& errorMessage) {
    Logic::FeedbackSender::SendFeedback({playerName, playerEmail, reportOf(errorMessage)});
}

void ForceStorePopUp::OnCreate() { On(_gotoStoreButton->Clicked, Logic::OpenStorePage); }

// ---- ScenePopUps

ScenePopUps::ScenePopUps(const Engine::SceneObject& canvas)
    : _serverIssues(canvas.Child("ServerIssuesPopup").Get<ServerIssuesPopUp>()),
      _noInternet(canvas.Child("InternetConnectivityPopup").Get<InternetConnectivityPopup>()),
      _dataIssues(canvas.Child("DataIssuesErrorPopup").Get<DataIssuesErrorPopup>()), _forcedUpdate(canvas.Child("ForceStorePopUpScreen")) {
    // The handlers keep `this`, so the object must stay at its address while the pop-ups can raise
    // events.
    On(_serverIssues->RetryButtonPressed, [this] { RetryButtonPressed.Raise(); });
    On(_noInternet->RetryButtonPressed, [this] { RetryButtonPressed.Raise(); });
}

void ScenePopUps::ShowServerIssues(const std::string& analyticLocation, const std::string& reason, int attemptCount) {
    _serverIssues->SetPopupActive(analyticLocation, reason, attemptCount);
}
void ScenePopUps::ShowNoInternet(const std::string& analyticLocation, const std::string& reason, int attemptCount) {
    _noInternet->SetPopupActive(analyticLocation, reason, attemptCount);
}
void ScenePopUps::HideConnectionPopUps() {
    // Both are hidden, whichever is open. With `false`, the ID and version texts aren't touched.
    _serverIssues->SetPopupActive(false);
    _noInternet->SetPopupActive(false);
}
void ScenePopUps::ShowDataIssues(const std::string& errorMessage) { _dataIssues->SetPopupActive(true, errorMessage); }
// No form is involved, so name and e-mail address are left blank.
void ScenePopUps::SendDataIssuesFeedback(const std::string& errorMessage) { DataIssuesErrorPopup::SendFeedback("", "", errorMessage); }
void ScenePopUps::ShowForcedUpdate() { _forcedUpdate.SetActive(true); }

}
