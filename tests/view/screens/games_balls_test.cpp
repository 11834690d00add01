/*
 * Checks which marks GamesBallsScreenView turns on in a row of balls for a list of scores. The row
 * is created once and passed through HandleScores again and again, so marks left on by an earlier
 * list would show up in the next result.
 */
#include "tests/view/view_fixture.h"
#include "view/core/layouts.h"
#include "view/screens/game/games_balls_screen_view.h"

namespace {

struct Balls : ViewTest {
    struct NoAssets : Tech::IAssetMap {
        std::string GetAssetPathFromKey(const Tech::AssetKey&) const override { return ""; }
    };
    Balls() : ViewTest(std::make_shared<NoAssets>()) {}
};

TEST_F(Balls, EachBallShowsItsResult) {
    const auto row =
        Engine::Scenes::Create(Engine::Assets::LoadNow<Engine::Template>("Parts/OverBalls"), View::GameGlobals::ScreenCanvas->CanvasRect);
    const auto shown = [&](const std::vector<Logic::RoundScore>& scores) {
        View::GamesBallsScreenView::HandleScores(*row.Get<View::PlayerBallScoreLayout>(), scores);
        std::string all;
        for (const auto& ball : row.Children()) {
            if (!ball.Active()) continue;
            for (const auto& mark : ball.Children())
                if (mark.Active()) all += mark.Name().substr(std::string("BallScore").size()) + " ";
        }
        return all;
    };
    EXPECT_EQ(shown({{0, false}, {1, false}, {2, false}, {3, false}, {4, false}, {6, false}}), "0 1 2 3 4 6 ");
    // A true flag gives Out whatever the number, here -2 and 6, and the two balls without a score
    // show Missing.
    EXPECT_EQ(shown({{1, false}, {-2, true}, {6, true}, {0, false}}), "1 Out Out 0 Missing Missing ");
    const std::vector<Logic::RoundScore> tie(6, {1, false});
    auto settled = tie;
    settled.insert(settled.end(), {{2, false}, {4, false}}); // the second super ball has decided the over
    // Of eight scores the first six keep their places, and the seventh ball shows the last one, 4,
    // not the 2 before it.
    EXPECT_EQ(shown(settled), "1 1 1 1 1 1 4 ");
    EXPECT_EQ(shown(tie), "1 1 1 1 1 1 ");
    EXPECT_THROW(shown({{5, false}}), std::invalid_argument);
}

}
