#pragma once
#include "view/screens/game/game_ball_score_view.h"
#include "view/screens/game/gameplay_screen_view.h"
#include "view/ui/game_card_view.h"

namespace View {

/// One try at an event: runs against five targets, each with a bag.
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
    /// Won already, and won with the next target.
    One<Image> CurrentPrizeWonImage{this, "CurrentPrizeWonImage"}, NextWinBagImage{this, "NextWinBagImage"};
    /// Stands out for a moment when a target falls.
    One<SceneObject> GainedPrizeContainer{this, "GainedPrizeContainer"};
    One<Image> GainedBagImage{this, "GainedBagImage"};
    /// Instead of a next target, once all have fallen.
    One<SceneObject> AllPrizesWonObject{this, "AllPrizesWonObject"};
};

class LimitedAttemptGameplayScreenView final : public GameplayScreenView {
public:
    using GameplayScreenView::GameplayScreenView;

    void EnteredScreen() override;
    // Also without a match, for something to look at.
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
    /// How many of the targets have fallen.
    void showTargets(int reached);
    Routine celebrate(int reached);
    Routine countBalls(std::uint32_t left);

    Ref<GameCardView> _bowlerCard, _batCard;
    Ref<GameBallScoreView> _ballScore;
    Ref<Tech::Coroutine> _celebration;
    int _reached = 0;
};

}
