/*
 * Moves the player past parts of the tutorial, or a match to a later screen. Both skips take the
 * same path: they request a player id if the phone has none, enter match statistics, advance the
 * onboarding state, ask for the background music and change to the front-end section. The id
 * request is a coroutine of this object, so the skips need an instance, while the other actions
 * are static.
 */
#include "devtools/game_dev_options_logic.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/game/ball/batting_dev_tools.h"
#include "view/core/audio_manager.h"
#include "view/core/game_globals.h"

namespace DevTools {

using namespace Logic;

// Does nothing between sections, when none is current. The cast drops the enum's type, so call
// this only while the section that `GameScreenType` numbers is current.
static void goTo(GameScreenType screen) {
    if (Globals::SectionController->CurrentSection) Globals::SectionController->CurrentSection->TransitionToScreen(static_cast<int>(screen), false);
}

static void leaveFor(OnBoardingStates state) { Saved<OnBoardingDataModel>()->UpdateOnBoardingState(state, false, true); }

// Starts the request and returns; the skips go on without waiting for the id.
void GameDevOptionsLogic::becomeKnown() {
    if (!ThisPhone()->HasPlayerID()) NewCoroutine(Globals::AssignPlayerIDDoRemoteSave(false));
}

void GameDevOptionsLogic::SkipOnBoarding() {
    becomeKnown();
    leaveFor(OnBoardingStates::Tutorial_Complete);
    View::GameGlobals::AudioManager->PlayBackgroundMusic(true);
    Globals::SectionController->TransitionToSection(SectionType::FrontEnd, "GameDevOptions.SkipOnBoarding");
    const auto stats = Saved<StatsDataModel>();
    for (const bool isWin : {false, false, true, true}) { // counts four matches, because only the first four have scripted opponents
        stats->AddPreGameLost();
        stats->HandleData({.WasWin = isWin});
    }
    // Comes after the loop, so the save starts with all four results entered.
    Globals::RemotePlayerData->SaveAsync();
}

void GameDevOptionsLogic::SkipOnBoardingGame() {
    becomeKnown();
    Saved<StatsDataModel>()->AddPreGameLost();
    leaveFor(OnBoardingStates::Menu_Loading);
    Globals::GachasManager->GachaSlotManager->AddOnBoardingGacha(1);
    View::GameGlobals::AudioManager->PlayBackgroundMusic(true);
    Globals::SectionController->TransitionToSection(SectionType::FrontEnd, "GameDevOptions.SkipOnBoardingGame");
}

void GameDevOptionsLogic::ToggleGameTimers() { BattingDevTools::ShowGameTimers = !BattingDevTools::ShowGameTimers; }
void GameDevOptionsLogic::WinGame() { goTo(GameScreenType::GameRewards); }
void GameDevOptionsLogic::WinRound() { goTo(GameScreenType::OverInterstitial); }

}
