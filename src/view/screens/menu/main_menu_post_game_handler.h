#pragma once
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/screens/popups/pop_up_screen_presenter.h"
#include "logic/screens/popups/rate_game_prompt_handler.h"
#include "logic/sections/front_end_section.h"

namespace View {

class MainMenuScreenView;

/// Each time the player enters the main menu, shows at most one thing: the most urgent, such as a prize, an update or a league's result. After a
/// match, an ad may be shown before the league's result.
class MainMenuPostGameHandler final : public Tech::Transient {
public:
    MainMenuPostGameHandler(MainMenuScreenView& view, Logic::FrontEndSection& section);

    /// Sets the value of `free` when the checks have ended. True: the menu may show an offer, because nothing was shown, and the player doesn't come
    /// from a match or has lost it by a disconnection. If the checks fail or are cancelled, deletes `free` without a value.
    void EnteredScreen(const Tech::Ref<Tech::Future<bool>>& free);
    void ExitScreen();

private:
    struct Arrival {
        bool IsFromMatch = false;
        bool WasDisconnected = false;
        bool HasNewStadium = false;
        bool HasPlayed() const { return IsFromMatch && !WasDisconnected; }
    };
    Tech::Routine run(Tech::Ref<Tech::Future<bool>> free);
    using OnLoaded = std::function<void(Logic::PopUpScreenPresenter& popUp)>;
    /// Loads the pop-up and then calls `onLoaded`, unless the player opens another screen earlier. Always returns true.
    bool load(Logic::PopUpScreenType type, OnLoaded onLoaded);
    Tech::Routine loadPopUp(Logic::PopUpScreenType type, OnLoaded onLoaded);
    bool show(Logic::PopUpScreenType type);
    /// Returns true if something very urgent is shown. All later checks are then skipped.
    bool showUrgent();
    bool wasAwayForLong() const;
    /// The following functions return true if the menu must not show anything else: something is shown, another screen opens, a stadium was just
    /// unlocked, or the tutorial isn't complete.
    bool showWaitingBags();
    bool showFirst(const Arrival& arrival);
    bool showCampaign();
    bool showEvent(const Arrival& arrival);
    bool showLeague(const Arrival& arrival);
    Tech::Routine showAd();
    void uncover() const;
    void goTo(Logic::FrontEndScreenType screen);
    Tech::Routine leaveFor(Logic::FrontEndScreenType screen);
    Tech::Routine openWhenReady(Logic::FrontEndScreenType screen);

    const Tech::Link<MainMenuScreenView> _view;
    const Tech::Link<Logic::FrontEndSection> _section;
    const Tech::Ref<Logic::MainMenuScreenModel> _model;
    Logic::RateGamePromptHandler _rateGame;
    bool _isFirstVisit = true; // true until all checks have run once since the menus were opened
    Tech::Ref<Tech::Coroutine> _checks, _leaving, _loading;
};

}
