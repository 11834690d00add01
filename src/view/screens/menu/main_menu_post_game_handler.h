#pragma once
#include "logic/core/rate_game_prompt_handler.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/sections/front_end_section.h"

namespace View {

class MainMenuScreenView;

/// Each time the player enters the menu, shows the most urgent thing, such as a prize, an update or a league's result; at most one. After a match, an
/// ad may come before the league's result.
class MainMenuPostGameHandler final : public Tech::Transient {
public:
    MainMenuPostGameHandler(MainMenuScreenView& view, Logic::FrontEndSection& section);

    /// `free` arrives when the checks have ended. True: nothing was shown, so the menu may show an offer.
    void EnteredScreen(const Tech::Ref<Tech::Future<bool>>& free);
    void ExitScreen();

private:
    struct Arrival {
        bool IsFromMatch = false;
        bool WasDisconnected = false;
        bool HasNewStadium = false;
    };
    Tech::Routine run(Tech::Ref<Tech::Future<bool>> free);
    /// True if something was shown that is more urgent than all other checks, which are then skipped.
    bool showUrgent();
    bool wasAwayForLong() const;
    /// The following functions return true if something is shown, or another screen opens.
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
