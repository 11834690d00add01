#pragma once
#include "logic/leagues/leagues_manager.h"
#include "view/screens/leagues/league_player_panel_screen_view.h"

namespace View {

struct LeagueLadderLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::SceneObject> ScrollerContent{this, "ScrollerContent"};
    // What lies above the first row of a zone.
    Part<float> YPanelOffset{this, "YPanelOffset", 73.f}, HeaderPlayerPanelOffset{this, "HeaderPlayerPanelOffset", -23.f};
    Part<Engine::SceneObject> PromotionHeader{this, "PromotionHeader"}, RelegationHeader{this, "RelegationHeader"};
    Part<Engine::Image> LeaguesHeaderLeagueIcon{this, "LeaguesHeaderLeagueIcon"};
    Part<Engine::Text> LeagueHeaderTitleText{this, "LeagueHeaderTitleText"}, LeagueTimerText{this, "LeagueTimerText"};
    Part<Engine::SceneObject> LeagueTimerParent{this, "LeagueTimerParent"};
    // What the player's own place means.
    Part<Engine::SceneObject> GoesUp{this, "GoesUp"}, GoesDown{this, "GoesDown"};
};

/// The rows of the week, between those who go up and those who go down. Stands on the league's screen and in a pop-up.
class LeagueLadderView final : public Tech::Service {
public:
    explicit LeagueLadderView(Tech::Scope& scope) : Service("LeagueLadderView"), _scope(scope) {}

    /// Set it before anything else is asked for.
    Engine::Handle<LeagueLadderLayout> Layout;
    /// The rows stand where they belong.
    bool IsReady = false;
    bool IsBuilding() const { return _isBuilding; }
    Engine::Event<> PlayerPanelsReady;

    /// While the scope loads.
    void CreatePhysicals() { _master = Tech::New<LeaguePlayerPanelScreenView>(*_scope); }
    /// Builds the rows anew, over some frames; asked again meanwhile, it ends with the newest ones.
    void Setup(bool isInPopUp);
    void SetupHeader();
    void ScrollToUser();
    void UpdatePlayerPanel();
    /// Until the league's week is over.
    static std::string TimeLeft();
    void SetTimerText(const std::string& text) { Layout->LeagueTimerText->SetValue(text); }
    void SetTimerActive(bool isActive) { Layout->LeagueTimerParent->SetActive(isActive); }
    /// From the place that the player saw last to the one he has now.
    void DoPositionSwapAnimation();

private:
    using Row = Engine::Ref<LeaguePlayerPanelScreenView>;
    Tech::Routine setupPanels();
    void layOut();
    /// None: nobody here is the player.
    int indexOfPlayer() const;
    Engine::Vector2 getUserScrollPosition(int index, int above) const;
    Tech::Routine scroll(Engine::Vector2 start, Engine::Vector2 target);

    const Tech::Link<Tech::Scope> _scope;
    Row _master;
    std::vector<Row> _rows;
    bool _isInPopUp = false, _isBuilding = false, _isSetUp = false;
    Tech::Link<Tech::Coroutine> _scroll;
};

}
