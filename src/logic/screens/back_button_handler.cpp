/*
 * Turns a press of the back key into at most one action. `Update` polls the key every time it
 * runs, and `back` asks the possible receivers in a fixed order: the holder of a reservation, the
 * front pop-up, then the screen of the current section. The first one that applies ends the
 * handling, even if it ignores the press, so nothing behind it reacts.
 */
#include "logic/screens/back_button_handler.h"
#include "engine/core/app.h"
#include "engine/core/input.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/screens/presenters/front_end_presenters.h"

namespace Logic {

/// Returns false if there is no earlier screen, or if the player can't leave the current screen.
static bool backAScreen() {
    if (!Globals::CurrentScreenController()->CanGoBackAScreen()) return false;
    Globals::SectionController->CurrentSection->TransitionBackAScreen();
    return true;
}

static bool isScreenCovered() {
    const auto& cover = Globals::LoadingScreenPresenter;
    return (cover && cover->IsActive()) || OrvaneFramework::ScreenController::IsScreenLoaderShown();
}

// All holders share one token, and the handler keeps only a weak pointer to it. The reservation
// thus ends by itself with the last copy; the `char` is merely something to own.
Engine::Ref<void> BackButtonHandler::SetEventOnly() {
    Engine::Ref<void> token = _token.lock();
    if (!token) _token = token = std::make_shared<char>();
    return token;
}

void BackButtonHandler::Update() {
    Service::Update();
    if (Engine::Input::Pressed(Engine::Key::Back)) back();
}

void BackButtonHandler::back() {
    if (!Globals::PopUps) return; // the app is still starting
    if (IsEventOnly()) {
        if (!isScreenCovered()) OnBackButtonPressed.Raise();
        return;
    }
    // A pop-up can handle the key itself, be dismissed, or refuse. A refusal still uses up the
    // press, so the screen behind it stays.
    if (const auto popUp = Globals::PopUps->CurrentPopUp) {
        if (popUp->EnableGoBackFunctionality()) return popUp->GoingBack.Raise();
        if (popUp->IsBackEnabled()) popUp->DismissPopUp();
        return;
    }
    // Checked after the pop-ups, so a pop-up can still be closed while a loading screen is shown.
    if (isScreenCovered()) return;
    if (CurrentSectionType() == SectionType::FrontEnd) return backInFrontEnd();
    if (CurrentSectionType() != SectionType::Game) return;
    const auto active = Globals::CurrentScreenController()->ActiveScreen();
    if (active && active->ScreenID() == static_cast<int>(GameScreenType::MatchSummary)) backAScreen();
}

void BackButtonHandler::backInFrontEnd() {
    const auto active = Globals::CurrentScreenController()->ActiveScreen();
    if (const auto inventory = std::dynamic_pointer_cast<InventoryScreenPresenter>(active); inventory && inventory->PopupIsOpen)
        return inventory->ResetPopups();
    // Until the onboarding is complete, the main menu doesn't offer to quit, and the press is
    // treated as an ordinary step back.
    if (CurrentFrontEndScreen() == FrontEndScreenType::MainMenu && Saved<OnBoardingDataModel>()->IsOnBoardingComplete()) return askToQuit();
    if (backAScreen()) return;
    // After a match, the front end can begin with another screen than the main menu.
    if (active && active->IsBackEnabled() && CurrentFrontEndScreen() != FrontEndScreenType::MainMenu)
        GotoFrontEndScreen(FrontEndScreenType::MainMenu);
}

void BackButtonHandler::askToQuit() {
    const auto question = Globals::PopUps->GetPopup<YesNoPopUpPresenter>();
    // The pop-up may arrive later, so its texts and its listener are set up only then, before it
    // is shown.
    On(question->Arrived, [this](const Ref<YesNoPopUpPresenter>& popUp) {
        popUp->SetPopUp("exit_game", "exit_confirm", "Yes", "No");
        On(popUp->Confirmed, [] { Engine::App::Quit(); });
        Globals::PopUps->ShowInFront(popUp);
    });
}

}
