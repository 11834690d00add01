#pragma once
#include "logic/screens/popups/league_pop_ups.h"
#include "view/screens/leagues/league_ladder_view.h"
#include "view/screens/popups/pop_up_screen_view.h"
#include "view/ui/base_card_view.h"

namespace View {

struct FriendsStatsPopUpScreenLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    using Thing = Part<Engine::SceneObject>;
    using Words = Part<Engine::Text>;
    Part<Engine::Button> CloseButton{this, "CloseButton"};
    // The player whose profile is shown.
    Part<Engine::Image> FriendProfileProfilePicture{this, "FriendProfileProfilePicture"}, FriendFlag{this, "FriendFlag"};
    Thing Faceless{this, "Faceless"};
    Words FriendNameText{this, "FriendNameText"}, FriendTrophiesText{this, "FriendTrophiesText"};
    // The shown player's statistics.
    Words TotalRunsText{this, "TotalRunsText"}, TotalSixesText{this, "TotalSixesText"}, MatchesPlayedText{this, "MatchesPlayedText"},
        MatchesWonText{this, "MatchesWonText"}, WinPercentText{this, "WinPercentText"}, BallsFacedText{this, "BallsFacedText"},
        DismissalsText{this, "DismissalsText"}, RoundsWonText{this, "RoundsWonText"}, WinStreakText{this, "WinStreakText"},
        LongestStreakText{this, "LongestStreakText"};
    /// The results of the last matches; the latest result is the last. If there are no results, the text is shown instead of the marks.
    Part<std::vector<Engine::Image>> WinLossMarks{this, "WinLossMarks"};
    Words WinLossResultsText{this, "WinLossResultsText"};
    // The shown player's leagues.
    Part<Engine::Image> CurrentLeagueImage{this, "CurrentLeagueImage"}, BestLeagueImage{this, "BestLeagueImage"};
    Words CurrentLeagueText{this, "CurrentLeagueText"}, BestLeagueText{this, "BestLeagueText"},
        BestLeagueEarningsText{this, "BestLeagueEarningsText"};
    /// The shown player's deck of eight cards.
    Part<std::vector<Engine::SceneObject>> CharacterCards{this, "CharacterCards"};
    // For friends, not used yet: how many matches the player and this friend have won against each other.
    Thing FriendStatsPanel{this, "FriendStatsPanel"};
    Part<Engine::Image> FriendHeadToHeadProfilePicutre{this, "FriendHeadToHeadProfilePicutre"},
        UserHeadToHeadProfilePicutre{this, "UserHeadToHeadProfilePicutre"};
    Words FriendVsStatsText{this, "FriendVsStatsText"};
};

/// Shows another player's profile, or the player's own profile as other players see it.
class FriendsStatsPopUpScreenView final : public PopUpScreenView, public Logic::IFriendStatsPopUpScreenView {
public:
    FriendsStatsPopUpScreenView() : PopUpScreenView(PopUpKey::FriendStatsPopUpScreen) {}

    void SetupForFriendPopUp(const Ref<Logic::FriendStatsData>& statsData, bool isOnline) override;
    void SetupForGlobalPlayer(const Ref<Logic::FriendStatsData>& statsData) override;

private:
    void PostLoad() override;
    void setupStats(const Logic::FriendStatsData& stats);
    void showResults(const Logic::StatsDataModel& stats);

    std::vector<Ref<BaseCardView>> _cards;
};

struct LeagueLadderPopUpScreenLayout : Engine::Layout {
    Engine::Field<LeagueLadderLayout> LadderLayout{this, "LadderLayout"};
    Engine::Field<Engine::SceneObject> WaitingPanel{this, "WaitingPanel"};
    Engine::Field<Engine::Button> CloseButton{this, "CloseButton"};
};

/// Shown in the menu after a match or after the app's start, if the player's place in his league has improved. His row moves up.
class LeagueLadderPlaceChangePopupView final : public PopUpScreenView, public Logic::ILeagueLadderPlaceChangeView {
public:
    LeagueLadderPlaceChangePopupView() : PopUpScreenView(Generated::_Assets::_Menus::Leaderboards::LeagueLadderPopUp) {}

    void Setup() override;
    void Update() override;

private:
    void PopUpDeactivating() override { _isWanted = false; }
    void Start() override;
    void CreatePhysicals() override;
    void PostLoad() override;
    void showLadder(bool isReady);
    void close();

    Ref<LeagueLadderView> _ladder;
    // true from `Setup` until the pop-up closes. While false, new data is ignored: it would play animations and sounds, and count as seen.
    bool _isWanted = false;
};

}
