#pragma once
// The pop-ups of the first scene. They work before anything has loaded, and without the pop-up manager.
#include "engine/core/date_time.h"
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "engine/ui/text_input.h"
#include "logic/core/scene_pop_ups.h"
#include "tech/flow/flow.h"

namespace View {

using Engine::Field;

/// Base class of error pop-ups. Shows the game's version and the player's id, which customer support needs.
class BaseErrorPopUp : public Engine::Layout {
public:
    void SetPopupActive(bool setActive);

private:
    Field<Engine::Text> _versionText{this, "VersionText"};
    Field<Engine::Text> _userIDText{this, "UserIDText"};
};

/// A pop-up with a retry button.
class ConnectionPopUp : public BaseErrorPopUp {
public:
    Engine::Event<> RetryButtonPressed;

protected:
    Field<Engine::Button> _retryButton{this, "RetryButton"};

private:
    void OnCreate() override;
};

/// Shown if the device has no internet connection, or if a lesson or an event can't be started.
class InternetConnectivityPopup final : public ConnectionPopUp {
public:
    using BaseErrorPopUp::SetPopupActive;
    void SetPopupActive(const std::string& analyticLocation, const std::string& lostConnectionReason, int attemptCount);
};

/// Shown if the web service has a problem. The retry button is disabled for a while, which reduces the load on the service.
class ServerIssuesPopUp final : public ConnectionPopUp {
public:
    using BaseErrorPopUp::SetPopupActive;
    void SetPopupActive(const std::string& analyticLocation, const std::string& lostConnectionReason, int attemptCount);

private:
    void OnFrame(float) override;
    void OnPause(bool paused) override;
    Field<Engine::Text> _retryTimerText{this, "RetryTimerText"};
    double _retryAt = 0; // when the retry button is enabled again, in seconds of `Clock::Uptime`: a change of the device's clock has no effect
};

/// Shown if the game can't continue, for example because the save can't be read. The player can send one report per day.
class DataIssuesErrorPopup final : public BaseErrorPopUp {
public:
    enum class State { SendFeedback = 0, SendingFeedback = 1, SentFeedback = 2, AlreadySentFeedback = 3 };
    static constexpr const char* LastUTCTImeDataSentKey = "LastUTCTimeDataSent";
    static constexpr int MinimumNumberOfHoursBetweenFeedback = 24;

    using BaseErrorPopUp::SetPopupActive;
    void SetPopupActive(bool setActive, const std::string& errorMessage);
    /// Sends a report. The name and the mail address can be empty. `errorMessage` can differ from the error that the pop-up shows.
    static void SendFeedback(const std::string& playerName, const std::string& playerEmail, const std::string& errorMessage);

private:
    void OnCreate() override;
    static bool mayReport();
    void updateSendButton();
    void show(State state);
    Engine::Routine sendFromButton();

    Field<Engine::SceneObject> _sendFeedbackContainer{this, "SendFeedbackContainer"};
    Field<Engine::SceneObject> _sendingFeedbackContainer{this, "SendingFeedbackContainer"};
    Field<Engine::SceneObject> _feedbackSentContainer{this, "FeedbackSentContainer"};
    Field<Engine::SceneObject> _feedbackSentPreviouslyContainer{this, "FeedbackSentPreviouslyContainer"};
    Field<Engine::TextInput> _emailInputField{this, "EmailInputField"};
    Field<Engine::TextInput> _nameInputField{this, "NameInputField"};
    Field<Engine::Button> _sendFeedbackButton{this, "SendFeedbackButton"};
    std::string _errorMessage;
};

/// Shown if this version of the game is no longer supported.
class ForceStorePopUp final : public Engine::Layout {
private:
    void OnCreate() override;
    Field<Engine::Button> _gotoStoreButton{this, "GotoStoreButton"};
};

/// Controls the pop-ups, which are part of the first scene.
class ScenePopUps final : public Logic::IScenePopUps, Engine::Listener {
public:
    explicit ScenePopUps(const Engine::SceneObject& canvas);
    void ShowServerIssues(const std::string& analyticLocation, const std::string& reason, int attemptCount) override;
    void ShowNoInternet(const std::string& analyticLocation, const std::string& reason, int attemptCount) override;
    void HideConnectionPopUps() override;
    void ShowDataIssues(const std::string& errorMessage) override;
    void SendDataIssuesFeedback(const std::string& errorMessage) override;
    void ShowForcedUpdate() override;

private:
    Engine::Handle<ServerIssuesPopUp> _serverIssues;
    Engine::Handle<InternetConnectivityPopup> _noInternet;
    Engine::Handle<DataIssuesErrorPopup> _dataIssues;
    Engine::SceneObject _forcedUpdate;
};

}
