/*
 * Paints one row of ball results from a list of scores. HandleScores first clears every place and
 * marks those without a score as missing, then shows one mark per score, chosen by markFor.
 * Nothing is kept between calls, so each call redraws the row from the whole list.
 */
#include "view/screens/game/games_balls_screen_view.h"

namespace View {

namespace {

void hideAll(const Ballscorepanellayout& ball) {
    // A layout may leave out some marks, so only those that exist are touched.
    for (const auto* mark :
         {&ball.ballscorenullObject, &ball.ballscore6Object, &ball.ballscore4Object, &ball.ballscore3Object, &ball.ballscore2Object,
          &ball.ballscore1Object, &ball.ballscore0Object, &ball.ballscoreoutObject, &ball.ballScoreMissingObject})
        if (mark->Exists()) mark->Get().SetActive(false);
}

const SceneObject& markFor(const Ballscorepanellayout& ball, const Logic::RoundScore& score) {
    // The wicket is tested before the runs, so a ball with 1 run and a lost wicket shows the out
    // mark.
    if (score.HasLostWicket) return ball.ballscoreoutObject;
    switch (score.Score) {
    case 0: return ball.ballscore0Object;
    case 1: return ball.ballscore1Object;
    case 2: return ball.ballscore2Object;
    case 3: return ball.ballscore3Object;
    case 4: return ball.ballscore4Object;
    case 6: return ball.ballscore6Object;
    case 7: return ball.ballscorenullObject;
    default: throw std::invalid_argument("Couldnt Find Score : " + std::to_string(score.Score));
    }
}

}

void GamesBallsScreenView::HandleScores(const PlayerBallScoreLayout& row, const std::vector<Logic::RoundScore>& roundScores) {
    const std::vector<const Ballscorepanellayout*> balls{&*row.BallScoreContainer_1,        &*row.BallScoreContainer_2, &*row.BallScoreContainer_3,
                                                         &*row.BallScoreContainer_4,        &*row.BallScoreContainer_5, &*row.BallScoreContainer_6,
                                                         &*row.BallScoreContainer_SuperBall};
    // This is 6 of the 7 places. Six scores leave the super ball's place hidden, and a seventh
    // shows it.
    const std::size_t overBalls = balls.size() - 1;
    balls.back()->Object().SetActive(roundScores.size() > overBalls);
    for (std::size_t i = 0; i < balls.size(); ++i) {
        hideAll(*balls[i]);
        if (i >= roundScores.size() && balls[i]->ballScoreMissingObject.Exists()) balls[i]->ballScoreMissingObject->SetActive(true);
    }
    for (std::size_t i = 0; i < roundScores.size(); ++i) {
        const auto& ball = *balls[std::min(i, overBalls)];
        hideAll(ball); // all super balls share one place in the row, which shows the last of them
        markFor(ball, roundScores[i]).SetActive(true);
    }
}

}
