#pragma once
#include "view/screens/game/game_ball_score_view.h"
#include "view/screens/game/gameplay_screen_view.h"
#include "view/ui/game_card_view.h"

namespace View {

/// The widgets of an attempt at an event. An event has five target scores, each with a kit bag as its prize.
struct LimitedAttemptGameplayScreenLayout final : Engine::Layout {
    template <class T> using One = Field<T>;

    One<Text> PlayerNameText{this, "PlayerNameText"}, PlayerScoreText{this, "PlayerScoreText"};
    One<Image> PlayerAvatar{this, "PlayerAvatar"};
    One<GameplayBallScoreLayout> PlayerIndiviadulBallScore{this, "PlayerIndiviadulBallScore"};
    One<SceneObject> BowlerCardPanel{this, "BowlerCardPanel"}, BatterCardPanel{this, "BatterCardPanel"};
    One<BaseCardLayout> BowlerCardLayout{this, "BowlerCardLayout"}, BatterCardLayout{this, "BatterCardLayout"};
    One<Text> BowlerStyleText{this, "BowlerStyleText"}, BatterStyleText{this, "BatterStyleText"};
    One<Image> BowlerStyleIcon{this, "BowlerStyleIcon"}, BatterStyleIcon{this, "BatterStyleIcon"};
    One<Text> BallsRemainingText{this, "BallsRemainingText"}, NextTargetScoreRunText{this, "NextTargetScoreRunText"};
    /// The last bag won, and the bag for the next target.
    One<Image> CurrentPrizeWonImage{this, "CurrentPrizeWonImage"}, NextWinBagImage{this, "NextWinBagImage"};
    /// Shown briefly when a target is reached.
    One<SceneObject> GainedPrizeContainer{this, "GainedPrizeContainer"};
    One<Image> GainedBagImage{this, "GainedBagImage"};
    /// Shown instead of the next target when all targets have been reached.
    One<SceneObject> AllPrizesWonObject{this, "AllPrizesWonObject"};
};

class LimitedAttemptGameplayScreenView final : public GameplayScreenView {
public:
    using GameplayScreenView::GameplayScreenView;

    // Samples call the following functions without a match.
    void ShowStart(const std::string& player, const Ref<Engine::Sprite>& face, std::uint32_t balls);
    void StartOver();
    void ShowBall(const Logic::RoundScore& ball, int total, std::uint32_t ballsLeft);
    void ShowCards(std::uint32_t bowler, std::uint32_t bowlerLevel, std::uint32_t batter, std::uint32_t batterLevel);

protected:
    Tech::AssetKey TemplateKey() const override;
    void PostLoad() override;
    void finishLoad() override;

private:
    LimitedAttemptGameplayScreenLayout& parts() const { return layout<LimitedAttemptGameplayScreenLayout>(); }
    void endBall();
    void endOver();
    /// `reached`: the number of targets reached.
    void showTargets(int reached);
    Routine celebrate(int reached);
    Routine countBalls(std::uint32_t left);

    Ref<GameCardView> _bowlerCard, _batCard;
    Ref<GameBallScoreView> _ballScore;
    Ref<Tech::Coroutine> _celebration;
    int _reached = 0;
};

}
