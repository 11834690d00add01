#pragma once
#include "logic/leagues/leagues_manager.h"
#include "view/screens/leagues/league_player_panel_screen_view.h"

namespace View {

struct LeagueLadderLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::SceneObject> ScrollerContent{this, "ScrollerContent"};
    // Both values increase the space above the first row. `HeaderPlayerPanelOffset` also increases the space below each header.
    Part<float> YPanelOffset{this, "YPanelOffset", 73.f}, HeaderPlayerPanelOffset{this, "HeaderPlayerPanelOffset", -23.f};
    Part<Engine::SceneObject> PromotionHeader{this, "PromotionHeader"}, RelegationHeader{this, "RelegationHeader"};
    Part<Engine::Image> LeaguesHeaderLeagueIcon{this, "LeaguesHeaderLeagueIcon"};
    Part<Engine::Text> LeagueHeaderTitleText{this, "LeagueHeaderTitleText"}, LeagueTimerText{this, "LeagueTimerText"};
    Part<Engine::SceneObject> LeagueTimerParent{this, "LeagueTimerParent"};
    // Shown if the player's place leads to a promotion or a relegation.
    Part<Engine::SceneObject> GoesUp{this, "GoesUp"}, GoesDown{this, "GoesDown"};
};

/// The ladder: the ranking of the players in the player's weekly league, with zones for promotion and relegation. Used by the league's screen and by
/// a pop-up.
class LeagueLadderView final : public Tech::Service {
public:
    explicit LeagueLadderView(Tech::Scope& scope) : Service("LeagueLadderView"), _scope(scope) {}

    /// True if all rows have been created and placed.
    bool IsReady() const { return !_rows.empty() && !_isBuilding; }
    bool IsBuilding() const { return _isBuilding; }
    Engine::Event<> PlayerPanelsReady;

    /// Creates the template of a row. Must be called while the scope loads.
    void CreatePhysicals() { _master = Tech::New<LeaguePlayerPanelScreenView>(*_scope); }
    void PostLoad(const Engine::Handle<LeagueLadderLayout>& layout);
    /// Deletes all rows and creates them again, a few per frame. If the ranking changes meanwhile, creates the rows once more.
    void Setup(bool isInPopUp);
    void SetupHeader();
    void ScrollToUser();
    void UpdatePlayerPanel();
    /// Returns the time until the league's week ends.
    static std::string TimeLeft();
    void SetTimerText(const std::string& text) { _layout->LeagueTimerText->SetValue(text); }
    void SetTimerActive(bool isActive) { _layout->LeagueTimerParent->SetActive(isActive); }
    /// Animates the player's row: it moves from the place that he saw last to his current place.
    void DoPositionSwapAnimation();

private:
    using Row = Engine::Ref<LeaguePlayerPanelScreenView>;
    Tech::Routine setupPanels();
    void layOut();
    /// Returns the index of the player's row, or -1 if he has no row.
    int indexOfPlayer() const;
    /// Returns the scroll position at which the row with this index is visible, with a number of rows above it.
    Engine::Vector2 getUserScrollPosition(int index, int above) const;
    Tech::Routine scroll(Engine::Vector2 start, Engine::Vector2 target);

    const Tech::Link<Tech::Scope> _scope;
    Engine::Handle<LeagueLadderLayout> _layout;
    Row _master;
    std::vector<Row> _rows;
    bool _isInPopUp = false, _isBuilding = false;
    Tech::Link<Tech::Coroutine> _scroll;
};

}
