/*
 * Shows a ball's result as one of seven prepared objects, then writes the new total into the score
 * text. `ShowBallScore` picks the object and starts a coroutine, which waits, hides the object,
 * updates the text and raises `Shown`. `_showing` holds that coroutine, so a newer ball can stop
 * it.
 */
#include "view/screens/game/game_ball_score_view.h"

namespace View {

GameBallScoreView::GameBallScoreView(GameplayBallScoreLayout& layout) : Service("GameBallScoreView"), _layout(layout.Self(&layout)) { hideAll(); }

void GameBallScoreView::hideAll() const {
    for (const auto* one :
         {&_layout->_OutscoretextObject, &_layout->_ZeroscoretextObject, &_layout->_OnescoretextObject, &_layout->_TwoscoretextObject,
          &_layout->_ThreescoretextObject, &_layout->_FourscoretextObject, &_layout->_SixscoretextObject})
        one->Get().SetActive(false);
}

const Field<SceneObject>& GameBallScoreView::objectFor(const Logic::RoundScore& score) const {
    const auto& l = *_layout;
    // A lost wicket takes precedence over the runs: a score of 4 with `HasLostWicket` shows the
    // wicket's object.
    if (score.HasLostWicket) return l._OutscoretextObject;
    switch (score.Score) {
    case 0: return l._ZeroscoretextObject;
    case 1: return l._OnescoretextObject;
    case 2: return l._TwoscoretextObject;
    case 3: return l._ThreescoretextObject;
    case 4: return l._FourscoretextObject;
    case 6: return l._SixscoretextObject;
    case 7: return l._OutscoretextObject;
    default: throw Tech::WendrockException("Score not found : " + std::to_string(score.Score));
    }
}

void GameBallScoreView::ShowBallScore(const Logic::RoundScore& lastScore, const Handle<Text>& scoreText, std::string newSum) {
    // The lookup comes first because it can throw. An impossible score then leaves the current
    // result and its coroutine untouched.
    const auto& result = objectFor(lastScore);
    // Without this, the older coroutine would wake up later and overwrite the new sum with its
    // own.
    if (_showing) _showing->Delete();
    hideAll();
    _showing = NewCoroutine(showBallScoreText(result, scoreText, std::move(newSum)), true, "GameBallScreenView.ShowBallScore.showBallScoreText");
}

Tech::Routine GameBallScoreView::showBallScoreText(SceneObject result, Handle<Text> scoreText, std::string newSum) {
    result.SetActive(true);
    co_await Tech::Seconds(VisibleSeconds);
    // The text may have been destroyed during the wait.
    if (!scoreText) co_return;
    result.SetActive(false);
    scoreText->SetValue(newSum);
    // Cleared before the event, so listeners find `ScoreIsAnimating()` false and can show another
    // ball without deleting this coroutine while it runs.
    _showing = nullptr;
    Shown.Raise();
}

}
