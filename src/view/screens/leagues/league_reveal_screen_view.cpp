/*
 * Leads the player through a welcome, the prizes and the ladder of leagues on a single screen. One
 * button drives it: each click looks at the current step and shows the following one, and after
 * the ladder it moves on to the social leaderboard. The step and the visible panels change
 * together in one method, and the list of leagues is filled on the way into the last step.
 */
#include "view/screens/leagues/league_reveal_screen_view.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"
#include "view/ui/avatar.h"

namespace View {

using Logic::FrontEndScreenType;

static const Engine::Layouts::For<LeagueRevealScreenLayout> leagueRevealScreenLayout("Menus/LeagueRevealScreen");
static const BuiltScreen builtLeagueReveal(FrontEndScreenType::LeagueReveal, Pair<Logic::LeagueRevealScreenPresenter, LeagueRevealScreenView>);

static const std::string revealNext = "LeagueRevealScreen/NextButton";
static const Sample leaguePrizes(FrontEndScreenType::LeagueReveal, "prizes", [] {}, {revealNext});
// The first press leads to the prizes and the second to the ladder, which then scrolls to league
// 8.
static const Sample leagueLadder(FrontEndScreenType::LeagueReveal, "ladder", [] { Logic::Saved<Logic::LeagueDataModel>()->LeagueID = 8; },
                                 {revealNext, revealNext});

void LeagueRevealScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    On(layout<LeagueRevealScreenLayout>().NextButton->Clicked, &LeagueRevealScreenView::next);
}

void LeagueRevealScreenView::show(ScreenState state) {
    _currentState = state;
    const auto& parts = layout<LeagueRevealScreenLayout>();
    parts.WelcomeScreen->SetActive(state == ScreenState::Welcome);
    parts.PrizeScreen->SetActive(state == ScreenState::Prize);
    parts.LadderScreen->SetActive(state == ScreenState::Ladder);
    parts.WelcomeToTextParent->SetActive(state != ScreenState::Ladder);
}

void LeagueRevealScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    // Each entry starts over, whatever step was stored before.
    show(ScreenState::Welcome);
}

void LeagueRevealScreenView::next() {
    AudioManager::PlayInSection(AudioKey::ui_button_tick_01);
    switch (_currentState) {
    case ScreenState::Welcome: return show(ScreenState::Prize);
    // The list is filled and scrolled while its panel is still hidden, so the player doesn't see
    // it jump.
    case ScreenState::Prize: setupLadder(); return show(ScreenState::Ladder);
    case ScreenState::Ladder: Section->TransitionToScreen(FrontEndScreenType::SocialLeaderboard);
    }
}

void LeagueRevealScreenView::setupLadder() {
    const auto& parts = layout<LeagueRevealScreenLayout>();
    ShowLarge(PhotoIn(*Logic::Saved<Logic::PlayerDataModel>()), *parts.PlayerAvatar, parts.Faceless);
    AllLeagues::Fill(*parts.LeaguePanels);
    // If no panel belongs to the player's league, the list stays where it is.
    if (const auto own = AllLeagues::PanelOfPlayer(*parts.LeaguePanels))
        Engine::Rect::Of(parts.ScrollerRect).SetAnchoredPosition({0, AllLeagues::ScrollTo(*own, parts.ScrollerRect)});
    AudioManager::PlayInSection(AudioKey::league_moved);
}

}
