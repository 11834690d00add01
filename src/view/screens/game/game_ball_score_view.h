#pragma once
#include "logic/game/round_score.h"
#include "tech/flow/flow.h"
#include "view/screens/game/gameplay_layouts.h"

namespace View {

/// Lets the result of a ball stand out for a moment, and only then counts it.
class GameBallScoreView final : public Tech::Service {
public:
    /// The moment is over.
    Engine::Event<> Shown;

    explicit GameBallScoreView(GameplayBallScoreLayout& layout);

    bool ScoreIsAnimating() const { return _showing && !_showing->IsDeleted(); }
    /// Throws for runs that no ball brings. A result that still stands makes room: the new sum holds its runs.
    void ShowBallScore(const Logic::RoundScore& lastScore, const Handle<Text>& scoreText, std::string newSum);

private:
    const Field<SceneObject>& objectFor(const Logic::RoundScore& score) const;
    Tech::Routine showBallScoreText(SceneObject result, Handle<Text> scoreText, std::string newSum);
    void hideAll() const;

    const Handle<GameplayBallScoreLayout> _layout;
    Engine::Ref<Tech::Coroutine> _showing;
};

}
