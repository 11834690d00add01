#pragma once
#include "logic/game/round_score.h"
#include "tech/flow/flow.h"
#include "view/screens/game/gameplay_layouts.h"

namespace View {

/// Shows the result of a ball for `VisibleSeconds`, then updates the score.
class GameBallScoreView final : public Tech::Service {
public:
    static constexpr float VisibleSeconds = 1.5f;
    /// Raised when the score has been updated.
    Engine::Event<> Shown;

    explicit GameBallScoreView(GameplayBallScoreLayout& layout);

    bool ScoreIsAnimating() const { return _showing && !_showing->IsDeleted(); }
    /// Throws for impossible runs, such as 5. Replaces a result that is still visible, because `newSum` includes its runs.
    void ShowBallScore(const Logic::RoundScore& lastScore, const Handle<Text>& scoreText, std::string newSum);

private:
    const Field<SceneObject>& objectFor(const Logic::RoundScore& score) const;
    Tech::Routine showBallScoreText(SceneObject result, Handle<Text> scoreText, std::string newSum);
    void hideAll() const;

    const Handle<GameplayBallScoreLayout> _layout;
    Engine::Ref<Tech::Coroutine> _showing;
};

}
