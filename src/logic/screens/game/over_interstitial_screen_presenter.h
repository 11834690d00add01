#pragma once
#include "logic/game/pick_steps.h"
#include "logic/game/player_standings.h"
#include "logic/game/sides/base_player_view.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/screen_presenter.h"

namespace Logic {

/// Displays the cards while both players pick, and handles the player's taps.
struct IOverInterstitialScreenView : virtual OrvaneFramework::IScreenView {
    /// The player can choose any card of `Deck` that isn't in `Resting`. If he doesn't choose a card, the preselected card is picked.
    struct Choice {
        const PlayerCardDeck& Deck;
        CardIDs Resting;
        std::uint32_t PreselectedID = 0, PreselectedLevel = 0;
    };

    // Each of these functions ends the previous timer. When the time of a pick has elapsed, the selected card is picked.
    virtual void StartBowlerTimer(float seconds) = 0;
    virtual void StartBatterTimer(float seconds) = 0;
    virtual void StartCountdownTimer(float seconds) = 0;

    virtual void SetupLeaderboardUI(const PlayerStandingsData& player) = 0;
    virtual void SetBowlerCardSelectUI(const Choice& choice) = 0;
    virtual void SetOpponentBowlerUI() = 0;
    virtual void SetBatCardSelectUI(const Choice& choice, std::uint32_t usedBowlerID) = 0;
    virtual void SetOpponentBatUI() = 0;
    virtual void OverStartPending() = 0;

    // Lessons call these functions to pick cards for the player. The first two select a card, the last two confirm the selected card.
    virtual void SetPlayerBowlerUI(std::uint32_t cardID, std::uint32_t level, bool forceChange) = 0;
    virtual void SetPlayerBatterUI(std::uint32_t cardID, std::uint32_t level, bool forceChange) = 0;
    virtual void SelectPlayerBowler() = 0;
    virtual void SelectPlayerBatter() = 0;
};

/// Before each over, the player picks his bowler and then his batter on this screen. Events of the match start the later steps.
class OverInterstitialScreenPresenter final : public GameScreenPresenter<IOverInterstitialScreenView, GameScreenModel> {
public:
    OverInterstitialScreenPresenter(Ref<IOverInterstitialScreenView> view, GameSection& section)
        : OrvaneScreenPresenter(std::move(view), section, "OverInterstitialScreenPresenter") {}

    int ScreenID() const override { return static_cast<int>(GameScreenType::OverInterstitial); }
    bool IsBackEnabled() const override { return false; }

private:
    static constexpr float TimeAfterBatSelectInSeconds = 3;

    void EnteredScreen() override;
    float secondsForPick() const;
    void followMatch();
    void setupBowlerSelectUI();
    void SwapToBatSelectUI();
    void DoWaitDelayAfterBatSelect();

    std::weak_ptr<PickSteps> _followed;
};

}
