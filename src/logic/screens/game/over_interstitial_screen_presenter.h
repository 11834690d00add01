#pragma once
#include "logic/game/pick_steps.h"
#include "logic/game/player_standings.h"
#include "logic/game/sides/base_player_view.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/screen_presenter.h"

namespace Logic {

/// What a player sees and touches while both sides pick.
struct IOverInterstitialScreenView : virtual OrvaneFramework::IScreenView {
    /// The cards to pick from; those that rest can't be picked. Without a touch the preselected one is.
    struct Choice {
        const PlayerCardDeck& Deck;
        CardIDs Resting;
        std::uint32_t PreselectedID = 0, PreselectedLevel = 0;
    };

    // Each ends the clock before it. When it has run out, the pick is made.
    virtual void StartBowlerTimer(float seconds) = 0;
    virtual void StartBatterTimer(float seconds) = 0;
    virtual void StartCountdownTimer(float seconds) = 0;

    virtual void SetupLeaderboardUI(const PlayerStandingsData& player) = 0;
    virtual void SetBowlerCardSelectUI(const Choice& choice) = 0;
    virtual void SetOpponentBowlerUI() = 0;
    virtual void SetBatCardSelectUI(const Choice& choice, std::uint32_t usedBowlerID) = 0;
    virtual void SetOpponentBatUI() = 0;
    virtual void OverStartPending() = 0;

    // What a lesson does in the player's place: it shows a card, and picks the one that is shown.
    virtual void SetPlayerBowlerUI(std::uint32_t cardID, std::uint32_t level, bool forceChange) = 0;
    virtual void SetPlayerBatterUI(std::uint32_t cardID, std::uint32_t level, bool forceChange) = 0;
    virtual void SelectPlayerBowler() = 0;
    virtual void SelectPlayerBatter() = 0;
};

/// Between overs each side picks who bowls to the other, and then who bats. The match sets the pace; see `PickSteps`.
class OverInterstitialScreenPresenter final : public GameScreenPresenter<IOverInterstitialScreenView, GameScreenModel> {
public:
    OverInterstitialScreenPresenter(Ref<IOverInterstitialScreenView> view, GameSection& section)
        : OrvaneScreenPresenter(std::move(view), section, "OverInterstitialScreenPresenter") {}

    int ScreenID() const override { return static_cast<int>(GameScreenType::OverInterstitial); }
    bool IsBackEnabled() const override { return false; }

private:
    static constexpr float TimeForBowlerSelectInSeconds = PickSteps::SecondsForPick, TimeForBatSelectInSeconds = PickSteps::SecondsForPick,
                           TimeAfterBatSelectInSeconds = 3;

    void EnteredScreen() override;
    void followMatch();
    void setupBowlerSelectUI();
    void SwapToBatSelectUI();
    void DoWaitDelayAfterBatSelect();

    std::weak_ptr<PickSteps> _followed;
};

}
