/*
 * Declares the layouts and views of the pop-ups for an optional update, a forced store visit and
 * the retired game. The two store pop-ups share one logic interface and differ in their parts:
 * only the optional one can be closed. The view of the retired game keeps state between calls,
 * because it has to switch panels by itself when a date passes.
 */
#pragma once
#include "engine/core/date_time.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "logic/screens/popups/app_version_pop_ups.h"
#include "view/screens/popups/pop_up_screen_view.h"

namespace View {

struct SoftUpdatePopUpLayout : Engine::Layout {
    Engine::Field<Engine::Button> GotoStoreButton{this, "GotoStoreButton"}, CloseButton{this, "CloseButton"};
};
struct ForceStorePopUpLayout : Engine::Layout {
    Engine::Field<Engine::Button> GotoStoreButton{this, "GotoStoreButton"};
};
struct GameRetiredPopUpScreenLayout : Engine::Layout {
    Engine::Field<Engine::Text> TitleText{this, "TitleText"};
    // Panel A is for the time before the end date, B1 for afterwards with the new app installed,
    // and B2 for afterwards without it. SetupPopup shows exactly one of them.
    Engine::Field<Engine::SceneObject> GameRetiredAPanel{this, "GameRetiredAPanel"};
    Engine::Field<Engine::Text> RetiredRemainingTimeText{this, "RetiredRemainingTimeText"};
    Engine::Field<Engine::Button> DownloadButtonA{this, "DownloadButtonA"}, DeepLinkButtonA{this, "DeepLinkButtonA"},
        CloseButtonA{this, "CloseButtonA"};
    Engine::Field<Engine::SceneObject> GameRetiredB1Panel{this, "GameRetiredB1Panel"};
    Engine::Field<Engine::Button> OpenButtonB1{this, "OpenButtonB1"};
    Engine::Field<Engine::SceneObject> GameRetiredB2Panel{this, "GameRetiredB2Panel"};
    Engine::Field<Engine::Button> DownloadButtonB2{this, "DownloadButtonB2"};
};

class SoftUpdatePopUpView final : public PopUpScreenView, public Logic::IStorePopUpView {
public:
    SoftUpdatePopUpView() : PopUpScreenView(PopUpKey::SoftUpdatePopUpScreen) {}

private:
    void PostLoad() override;
};

class ForceStorePopUpView final : public PopUpScreenView, public Logic::IStorePopUpView {
public:
    ForceStorePopUpView() : PopUpScreenView(PopUpKey::ForceStorePopUpScreen) {}

private:
    void PostLoad() override;
};

class GameRetiredPopUpView final : public PopUpScreenView, public Logic::IGameRetiredPopUpView {
public:
    GameRetiredPopUpView() : PopUpScreenView(PopUpKey::GameRetiredPopup) {}
    void SetupPopup(bool newAppInstalled) override;
    void HandleInput() override;

private:
    void PostLoad() override;
    void showTimeLeft();

    // Both are set by SetupPopup. HandleInput needs the first to repeat the setup, and the second
    // to know whether a countdown is running.
    bool _newAppAlreadyInstalled = false, _inWaitingState = false;
    Engine::DateTime _retirementTime; // UTC
};

}
