#pragma once
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/screen_presenter.h"

namespace Logic {

struct Box;
struct Stadium;

struct IGameRewardsScreenView : virtual OrvaneFramework::IScreenView {
    /// The player goes on; raised once.
    Engine::Event<> OnContinueButtonPressed;
    /// It is shown (true) or hidden.
    Engine::Event<bool> RewardsScreenActive;

    /// `startingTrophies`: the player's, before this match.
    virtual void SetupPlayerUI(const PlayerData& player, const PlayerData& opponent, int startingTrophies) = 0;
    /// A player's loss is told as a positive number, an opponent's as a negative one.
    virtual void SetupPlayerResultUI(bool playerWin, int playerTrophiesChange, int opponentTrophiesChange) = 0;
    virtual void SetupRewardsScreenUI(std::uint32_t stadiumID, int potSize) = 0;
    virtual void DoEndOfGameAnimation(float duration) = 0;
    /// The winner's kit bag.
    virtual void SetGachaSkin(const Box& box, bool wasWin) = 0;
};

/// What a match has brought. The wallet holds it already: this screen only tells, and leads back to the menu. From the summary one comes back
/// here, and nothing is counted again.
class GamesRewardsScreenPresenter final : public GameScreenPresenter<IGameRewardsScreenView, GameScreenModel> {
public:
    /// Seconds in which the numbers run to their new values.
    static constexpr float CountingSeconds = 3;

    GamesRewardsScreenPresenter(Ref<IGameRewardsScreenView> view, GameSection& section);

    int ScreenID() const override { return static_cast<int>(GameScreenType::GameRewards); }

private:
    void onRewardsScreenActive(bool active);
    void onContinueButtonPressed();
    void showKitBag(const Stadium& stadium, bool wasWin);
    /// Of the trophies that the other side had, within what stadiums give.
    int opponentsChange(const Stadium& stadium, bool hasWon) const;

    /// The model's trophies hold this match.
    bool _hasDoneRewards = false;
};

}
