#pragma once
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/screen_presenter.h"

namespace Logic {

struct Box;
struct Stadium;

struct IGameRewardsScreenView : virtual OrvaneFramework::IScreenView {
    /// Raised once, when the player wants to return to the menu.
    Engine::Event<> OnContinueButtonPressed;
    /// Raised when the screen is shown (true) or hidden (false).
    Engine::Event<bool> RewardsScreenActive;

    /// `startingTrophies`: number of the player's trophies before the match.
    virtual void SetupPlayerUI(const PlayerData& player, const PlayerData& opponent, int startingTrophies) = 0;
    /// `playerTrophiesChange` is the number of trophies that the player has won or lost, always without a sign. `opponentTrophiesChange` is negative
    /// if the opponent has lost trophies.
    virtual void SetupPlayerResultUI(bool playerWin, int playerTrophiesChange, int opponentTrophiesChange) = 0;
    virtual void SetupRewardsScreenUI(std::uint32_t stadiumID, int potSize) = 0;
    virtual void DoEndOfGameAnimation(float duration) = 0;
    /// Prepares the winner's kit bag. `wasWin` true: the winner is the player; false: the opponent, whose bag stays hidden.
    virtual void SetGachaSkin(const Box& box, bool wasWin) = 0;
};

/// Shows the result and the rewards of a match, and leads back to the menu. The player already has his rewards, except the kit bags of an event. He
/// can return to this screen from the match summary; the rewards aren't counted again then.
class GamesRewardsScreenPresenter final : public GameScreenPresenter<IGameRewardsScreenView, GameScreenModel> {
public:
    /// Duration of the animation in which the numbers count to their new values, in seconds.
    static constexpr float CountingSeconds = 3;

    GamesRewardsScreenPresenter(Ref<IGameRewardsScreenView> view, GameSection& section);

    int ScreenID() const override { return static_cast<int>(GameScreenType::GameRewards); }

private:
    void onRewardsScreenActive(bool active);
    void onContinueButtonPressed();
    void showKitBag(const Stadium& stadium, bool wasWin);
    /// Returns how many trophies the opponent wins (positive) or loses (negative). A win never raises his total above `GetMaxPossibleTrophies`.
    int opponentsChange(const Stadium& stadium, bool hasWon) const;

    /// True: the numbers of trophies in the model already include the result of this match.
    bool _hasDoneRewards = false;
};

}
