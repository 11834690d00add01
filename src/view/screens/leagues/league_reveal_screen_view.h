/*
 * Declares the introduction to the leagues: a layout that binds fields to named parts of the
 * screen's template, and a view that moves through the steps. The layout holds no progress; the
 * view keeps the current step and switches the layout's panels to match it.
 */
#pragma once
#include "engine/ui/button.h"
#include "generated/assets/asset_keys.h"
#include "logic/screens/presenters/front_end_presenters.h"
#include "view/screens/leagues/all_leagues.h"
#include "view/screens/screen_view.h"

namespace View {

struct LeagueRevealScreenLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    /// Shown only in the first two steps of this screen, `Welcome` and `Prize`.
    Part<Engine::SceneObject> WelcomeToTextParent{this, "WelcomeToTextParent"};
    Part<Engine::SceneObject> WelcomeScreen{this, "WelcomeScreen"}, PrizeScreen{this, "PrizeScreen"}, LadderScreen{this, "LadderScreen"};
    Part<Engine::Image> PlayerAvatar{this, "PlayerAvatar"};
    Part<Engine::SceneObject> Faceless{this, "Faceless"};
    // Shared by all three steps, so the effect of a click depends on `_currentState`.
    Part<Engine::Button> NextButton{this, "NextButton"};
    Part<std::vector<IndividualLeaguePanelLayout>> LeaguePanels{this, "LeaguePanels"};
    Part<Engine::SceneObject> ScrollerRect{this, "ScrollerRect"};
};

/// Explains the weekly leagues to a player who hasn't seen them on this device yet.
class LeagueRevealScreenView final : public SectionScreenView<Logic::FrontEndSection, Logic::LeagueRevealScreenModel>,
                                     public Logic::ILeagueRevealScreenView {
public:
    // The steps in the order in which `next` runs through them; there is no way back.
    enum class ScreenState : std::int32_t { Welcome = 0, Prize = 1, Ladder = 2 };

    explicit LeagueRevealScreenView(Logic::FrontEndSection& section) : SectionScreenView(section, "LeagueRevealScreenView") {}

private:
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::Menus::LeagueRevealScreen; }
    void PostLoad() override;
    void EnteredScreen() override;
    void show(ScreenState state);
    void next();
    void setupLadder();

    // Changed only by `show`, together with the panels, so that the two can't disagree.
    ScreenState _currentState = ScreenState::Welcome;
};
}

NAMES_OF(View::LeagueRevealScreenView::ScreenState, Welcome, Prize, Ladder);
