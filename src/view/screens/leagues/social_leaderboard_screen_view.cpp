/*
 * Hosts two rankings in one screen, the player's league and the world, and shows one at a time.
 * Each ranking is a view of its own, created and loaded along with this one; the tabs switch the
 * layouts, tell the opened view to show itself and mark the matching button. The samples write
 * made-up progress to the saved data first, so that a chosen state of the league view appears.
 */
#include "view/screens/leagues/social_leaderboard_screen_view.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"

namespace View {

using Logic::FrontEndScreenType;

static const Engine::Layouts::For<SocialLeaderboardScreenLayout> socialLeaderboardScreenLayout("Menus/Leaderboards/SocialLeaderboardScreen");
static const BuiltScreen builtSocialLeaderboard(FrontEndScreenType::SocialLeaderboard,
                                                Pair<Logic::SocialLeaderboardScreenPresenter, SocialLeaderboardScreenView>);

// ---- samples

static void havePlayed(std::uint32_t league, std::uint32_t matches, std::uint32_t coins) {
    const auto week = Logic::Saved<Logic::LeagueDataModel>();
    week->LeagueID = league;
    week->CurrentMatchesPlayed = matches;
    week->CurrentWeeklyEarnings = coins;
    // Without this, `LeagueScreenView` would open the introduction instead of the ladder.
    Logic::ThisPhone()->HasSeenLeagueReveal = true;
    Logic::Globals::RemotePlayerData->SaveAsync();
    Logic::LeagueDataModel::Reset(); // loads the data of the league's current week, including the ladder
}
static const Sample inTheMiddle(FrontEndScreenType::SocialLeaderboard, "", [] { havePlayed(4, 9, 12000); });
static const Sample everyLeague(FrontEndScreenType::SocialLeaderboard, "all_leagues", [] { havePlayed(4, 9, 12000); },
                               {"SocialLeaderboardScreen/LeagueLayout/Info/JoinerBit/LeagueHeaderViewAllLeaguesButton_Active"});
static const Sample wholeWorld(FrontEndScreenType::SocialLeaderboard, "world", [] { havePlayed(4, 9, 12000); }, {"SocialLeaderboardScreen/GlobalButton"});
// No matches played leads to the panel for an unplayed week once the manager is active.
static const Sample unplayed(FrontEndScreenType::SocialLeaderboard, "unplayed", [] { havePlayed(1, 0, 0); });

SocialLeaderboardScreenView::SocialLeaderboardScreenView(Logic::FrontEndSection& section)
    : SectionScreenView(section, "SocialLeaderboardScreenView") {}

void SocialLeaderboardScreenView::Start() {
    SectionScreenView::Start();
    // Later calls use both views without a check, so they must exist before `CreatePhysicals` and
    // `PostLoad` run.
    GlobalView = AddDependant(Tech::New<GlobalLeaderboardScreenView>(*this));
    LeagueView = AddDependant(Tech::New<LeagueScreenView>(*this));
}

void SocialLeaderboardScreenView::CreatePhysicals() {
    SectionScreenView::CreatePhysicals();
    GlobalView->CreatePhysicals();
    LeagueView->CreatePhysicals();
}

void SocialLeaderboardScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    auto& parts = layout<SocialLeaderboardScreenLayout>();
    On(parts.GlobalButton->Clicked, &SocialLeaderboardScreenView::showWorld);
    On(parts.LeagueButton->Clicked, &SocialLeaderboardScreenView::showLeague);
    GlobalView->PostLoad(parts.Self(&parts));
    LeagueView->PostLoad(parts.LeagueLayout.Get());
    On(LeagueView->EnteringAllLeaguesScreen, [this](bool) {
        AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
        // 2 matches neither tab, so both highlights go out while the list of all leagues is open.
        setSelectedButton(2);
    });
    AddTips(*this, *this, *parts.onScreenTipsLayouts);
}

void SocialLeaderboardScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    showLeague();
}

void SocialLeaderboardScreenView::showLeague() {
    const auto& parts = layout<SocialLeaderboardScreenLayout>();
    parts.GlobalLayout->Object().SetActive(false);
    parts.LeagueLayout->Object().SetActive(true);
    LeagueView->LeagueEnteredScreen();
    // Must come after `LeagueEnteredScreen`, which can raise `EnteringAllLeaguesScreen`. The
    // handler of that event selects 2, and this line puts the highlight back on the league's tab.
    setSelectedButton(0);
}

void SocialLeaderboardScreenView::showWorld() {
    const auto& parts = layout<SocialLeaderboardScreenLayout>();
    AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
    // An inactive layout also makes `LeagueScreenView::Update` return early, so it opens neither
    // the introduction nor a result while the world's ranking is shown.
    parts.LeagueLayout->Object().SetActive(false);
    parts.GlobalLayout->Object().SetActive(true);
    GlobalView->Show();
    setSelectedButton(1);
}

void SocialLeaderboardScreenView::setSelectedButton(int index) {
    const auto& parts = layout<SocialLeaderboardScreenLayout>();
    parts.LeagueButtonActive->SetActive(index == 0);
    parts.GlobalButtonActive->SetActive(index == 1);
}

}
