#pragma once
#include "logic/core/rate_game_prompt_handler.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/sections/front_end_section.h"

namespace View {

class MainMenuScreenView;

/// Whoever comes to the menu first meets what can't wait: at most one thing, the most urgent one. After a match an ad may come before the
/// league's news.
class MainMenuPostGameHandler final : public Tech::Transient {
public:
    MainMenuPostGameHandler(MainMenuScreenView& view, Logic::FrontEndSection& section);

    /// `free` arrives when the menu is the player's; true: nothing else was to be said, so a deal may be offered.
    void EnteredScreen(const Tech::Ref<Tech::Future<bool>>& free);
    void ExitScreen();

private:
    struct Arrival {
        bool IsFromMatch = false;
        bool WasDisconnected = false;
        bool HasNewStadium = false;
    };
    Tech::Routine run(Tech::Ref<Tech::Future<bool>> free);
    /// These come before everything, and end the visit's checks.
    bool showUrgent();
    bool wasAwayForLong() const;
    /// Gives whether something is shown, or leads on to another screen.
    bool showFirst(const Arrival& arrival);
    bool showCampaign();
    bool showEvent(const Arrival& arrival);
    bool showLeague(const Arrival& arrival);
    Tech::Routine showAd();
    void uncover() const;
    void goTo(Logic::FrontEndScreenType screen);
    Tech::Routine leaveFor(Logic::FrontEndScreenType screen);
    Tech::Routine goOnceThere(Logic::FrontEndScreenType screen);

    const Tech::Link<MainMenuScreenView> _view;
    const Tech::Link<Logic::FrontEndSection> _section;
    const Tech::Ref<Logic::MainMenuScreenModel> _model;
    Logic::RateGamePromptHandler _rateGame;
    bool _isFirstVisit = true; // since the menus opened
    Tech::Ref<Tech::Coroutine> _running, _leaving;
    Tech::Ref<Tech::Future<bool>> _free;
};

}
