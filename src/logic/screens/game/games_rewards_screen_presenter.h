#pragma once
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/screen_presenter.h"

namespace Logic {

struct Box;
struct Stadium;

struct IGameRewardsScreenView : virtual OrvaneFramework::IScreenView {
    /// Raised once, when the player leaves the screen for the menu.
    Engine::Event<> OnContinueButtonPressed;
    /// Raised when the screen is shown (true) or hidden (false).
    Engine::Event<bool> RewardsScreenActive;

    /// `startingTrophies`: the player's trophies before this match.
    virtual void SetupPlayerUI(const PlayerData& player, const PlayerData& opponent, int startingTrophies) = 0;
    /// If the player has lost trophies, `playerTrophiesChange` is positive. If the opponent has, `opponentTrophiesChange` is negative.
    virtual void SetupPlayerResultUI(bool playerWin, int playerTrophiesChange, int opponentTrophiesChange) = 0;
    virtual void SetupRewardsScreenUI(std::uint32_t stadiumID, int potSize) = 0;
    virtual void DoEndOfGameAnimation(float duration) = 0;
    /// Shows the winner's kit bag.
    virtual void SetGachaSkin(const Box& box, bool wasWin) = 0;
};

/// Shows the result and the rewards of a match, which are already in the wallet, and leads back to the menu. The player can return here from the
/// match summary; nothing is counted twice then.
class GamesRewardsScreenPresenter final : public GameScreenPresenter<IGameRewardsScreenView, GameScreenModel> {
public:
    /// Duration in seconds of counting the numbers to their new values.
    static constexpr float CountingSeconds = 3;

    GamesRewardsScreenPresenter(Ref<IGameRewardsScreenView> view, GameSection& section);

    int ScreenID() const override { return static_cast<int>(GameScreenType::GameRewards); }

private:
    void onRewardsScreenActive(bool active);
    void onContinueButtonPressed();
    void showKitBag(const Stadium& stadium, bool wasWin);
    /// How many trophies the opponent wins or loses, limited by the minimum and maximum of stadiums.
    int opponentsChange(const Stadium& stadium, bool hasWon) const;

    /// True: the trophies in the model already include this match.
    bool _hasDoneRewards = false;
};

}
