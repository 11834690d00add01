#pragma once
#include "view/screens/leagues/all_leagues.h"
#include "view/screens/leagues/league_ladder_view.h"

namespace View {

struct LeaguesScreenLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    using Thing = Part<Engine::SceneObject>;
    // The panels for the states of the screen.
    Thing ActivePanel{this, "ActivePanel"}, WaitingPanel{this, "WaitingPanel"}, LoadingPanel{this, "LoadingPanel"};
    Thing AllPlayersPanel{this, "AllPlayersPanel"}, AllLeaguesPanel{this, "AllLeaguesPanel"}, LeagueErrorPanel{this, "LeagueErrorPanel"};
    Thing LeagueUnplayedPanel{this, "LeagueUnplayedPanel"}, LeagueUnplayedPanel_Beginner{this, "LeagueUnplayedPanel_Beginner"},
        LeagueUnplayedPanel_Standard{this, "LeagueUnplayedPanel_Standard"};
    Part<Engine::Button> ErrorRetryButton{this, "ErrorRetryButton"};
    Part<Engine::Button> LeagueHeaderViewAllLeaguesButton_Active{this, "LeagueHeaderViewAllLeaguesButton_Active"},
        LeagueHeaderViewAllLeaguesButton_Unplayed{this, "LeagueHeaderViewAllLeaguesButton_Unplayed"};
    /// Shown only while the ladder, the ranking of the league's players, is visible.
    Thing JoinerBit{this, "JoinerBit"};
    Thing AllLeaguesRectTransform{this, "AllLeaguesRectTransform"};
    Part<std::vector<IndividualLeaguePanelLayout>> LeaguesPanelArray{this, "LeaguesPanelArray"};
    Part<LeagueLadderLayout> LadderLayout{this, "LadderLayout"};
    Part<Engine::Button> UnplayedInfoButton{this, "UnplayedInfoButton"}, UnplayedInfoCloseButton{this, "UnplayedInfoCloseButton"};
    Thing UnplayedInfoPanel{this, "UnplayedInfoPanel"};
    /// Shows the seconds until the data of the new week is requested again.
    Part<Engine::Text> WaitingText{this, "WaitingText"};
};

/// Shows the ladder of the player's weekly league, or the reason why no ladder can be shown.
class LeagueScreenView final : public Tech::Service {
public:
    enum class ScreenStates { AllPlayers, AllLeagues, Waiting, Loading, Error, Unplayed };

    explicit LeagueScreenView(Tech::Scope& scope) : Service("Service"), _scope(scope) {}

    /// True: the list of all leagues opens. False: the ladder of the league's players opens.
    Engine::Event<bool> EnteringAllLeaguesScreen;

    void CreatePhysicals() { _ladder->CreatePhysicals(); }
    void PostLoad(const Engine::Handle<LeaguesScreenLayout>& layout);
    /// Called when the tab is opened.
    void LeagueEnteredScreen();
    void Update() override;

private:
    void Start() override;
    void setupScreenState(ScreenStates state);
    void openAllLeagues();
    /// Shows the panel for the state of `LeaguesManager`.
    void stateChanged();
    void ladderReady();
    void retry();
    /// If the player hasn't seen last week's result or the introduction to leagues yet, opens the screen for it and returns true.
    bool leadElsewhere();
    Tech::Routine scrollAllLeagues();

    const Tech::Link<Tech::Scope> _scope;
    Engine::Handle<LeaguesScreenLayout> _layout;
    Engine::Ref<LeagueLadderView> _ladder;
    ScreenStates _state = ScreenStates::Loading;
    bool _isLadderCurrent = false; // false: the ladder must be built from the latest leaderboard before it is shown
    bool _hasScrolledLeagues = false;
};

}
