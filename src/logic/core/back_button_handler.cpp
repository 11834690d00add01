/*
 * Decides who reacts to a press of the back key. In `_eventOnly` mode only the listeners of the
 * event do; otherwise an open pop-up comes first, and then the current section. The front end goes
 * back a screen or asks whether to quit, while the game reacts only on the match summary.
 */
#include "logic/core/back_button_handler.h"
#include "engine/core/input.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/screens/presenters/front_end_presenters.h"

namespace Logic {

void BackButtonHandler::Update() {
    Service::Update();
    if (Engine::Input::Pressed(Engine::Key::Back)) back();
}

void BackButtonHandler::back() {
    if (!Globals::PopUps) return; // still starting
    if (_eventOnly) return OnBackButtonPressed.Raise();
    if (const auto popUp = Globals::PopUps->CurrentPopUp) {
        if (popUp->EnableGoBackFunctionality()) return popUp->GoingBack.Raise();
        if (popUp->IsBackEnabled()) popUp->DismissPopUp();
        // An open pop-up uses up the press even if it can't be dismissed, so the screen behind it
        // doesn't move.
        return;
    }
    switch (CurrentSectionType()) {
    case SectionType::FrontEnd: return backInFrontEnd();
    case SectionType::Game: {
        const auto screen = Globals::CurrentScreenController()->ActiveScreen();
        if (screen && screen->ScreenID() == static_cast<int>(GameScreenType::MatchSummary))
            Globals::SectionController->CurrentSection->TransitionBackAScreen();
        return;
    }
    default: return;
    }
}

void BackButtonHandler::backInFrontEnd() {
    const auto screens = Globals::CurrentScreenController();
    const auto active = screens->ActiveScreen();
    // An open pop-up of the inventory is closed first; leaving the screen takes another press.
    if (const auto inventory = std::dynamic_pointer_cast<InventoryScreenPresenter>(active); inventory && inventory->PopupIsOpen)
        return inventory->ResetPopups();
    const bool isMenu = active && active->ScreenID() == static_cast<int>(FrontEndScreenType::MainMenu);
    // During onboarding the main menu isn't a special case, and the press continues to the check
    // below.
    if (isMenu && Globals::RemotePlayerData->GetDataModel<OnBoardingDataModel>()->IsOnBoardingComplete()) return askToQuit();
    if (screens->CanGoBackAScreen()) Globals::SectionController->CurrentSection->TransitionBackAScreen();
}

void BackButtonHandler::askToQuit() {
    const auto question = Globals::PopUps->GetPopup<YesNoPopUpPresenter>();
    On(question->Arrived, [this](const Ref<YesNoPopUpPresenter>& popUp) {
        popUp->SetPopUp("exit_game", "exit_confirm", "Yes", "No");
        On(popUp->Confirmed, [] { Engine::App::Quit(); });
        Globals::PopUps->ShowInFront(popUp);
    });
}

}
