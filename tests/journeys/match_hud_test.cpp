#include "host/open_screen.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "tests/journeys/game_fixture.h"
#include "view/screens/game/head_to_head_gameplay_screen_view.h"

using namespace View;
using Logic::Globals;
using Side = HeadToHeadHud::Side;
using enum GameplayBallState;

namespace {

struct MatchHud : GameTest {
    static Ref<HeadToHeadGameplayScreenView> screen() {
        const auto all = Tech::Transient::IterateOverTransients<HeadToHeadGameplayScreenView>();
        return all.empty() ? nullptr : all.back();
    }
    static const HeadToHeadGameplayLayout& parts() { return LayoutOf<HeadToHeadGameplayLayout>(screen()->Physical->SceneObject); }
    static const BaseGameplayScreenLayout& base() { return LayoutOf<BaseGameplayScreenLayout>(screen()->Physical->SceneObject); }
    static bool isSeen(const Engine::SceneObject& object) { return object.IsActiveInScene(); }

    /// Returns the state of the player's balls, for example "oo*...": o: played, *: current, .: still to come.
    static std::string row() {
        std::string row;
        for (const auto& ball : *parts().PlayerBallStateItems)
            row += isSeen(ball->SolidStateObject) ? 'o' : isSeen(ball->CurrentBallObject) ? '*' : '.';
        return row;
    }
    static std::string lit(const std::vector<Engine::SceneObject>& stumps) {
        std::string row;
        for (const auto& stump : stumps) row += isSeen(stump) ? '|' : '.';
        return row;
    }
    /// Returns whether the cards of the two current cricketers (bowler and batter) are visible.
    static bool areCardsSeen() {
        Engine::Motion motion;
        parts().MatchUpObjects->front().Get<Dims>()->OnMove(motion);
        return isSeen(parts().MatchUpObjects->front()) && motion.Alpha > 0;
    }
    /// Returns whether a sign on the field shows "0" or "Out!".
    static bool isSaidInGround() {
        const auto effects = Engine::Scenes::Find("PlayerEffects");
        for (const char* name : {"Nought/Sign", "Out/Sign"}) // the sign is created when it is first shown
            if (const auto sign = effects.Child(name); sign && isSeen(sign)) return true;
        return false;
    }
    void open() {
        StartInMenu();
        const auto opened = Host::OpenScreen("Gameplay");
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return opened->IsDeleted() && screen() && screen()->Hud(); }));
        Wait(0.1f);
    }
};

}

/// Plays one over: an early, a late and a perfect tap, then three balls without a shot. At the second of them, the tap comes after the ball.
TEST_F(MatchHud, TheHudShowsEachBallOfAnOverAndItsResult) {
    StartInMenu();
    OpenMatch();
    const auto model = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return screen() && screen()->Hud() && screen()->HumanPlayerView(); }, 60));
    auto& view = *screen()->HumanPlayerView();
    int released = 0;
    On(view.BallReleased, [&released] { ++released; });
    bool isOver = false;
    On(model->GameRunner->OverFinished, [&isOver] { isOver = true; });

    const auto tap = [](bool isLeft) {
        const Engine::Vector2 place = Engine::Display().Size * Engine::Vector2{isLeft ? 0.2f : 0.8f, 0.4f};
        Engine::Input::TouchAt(place, Engine::TouchPhase::Began);
        Wait(0.05f);
        Engine::Input::TouchAt(place, Engine::TouchPhase::Ended);
    };
    const float off[] = {-0.2f, 0.2f, 0}; // delay of each tap in seconds; negative: too early
    for (int ball = 1; ball <= 6; ++ball) {
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return released == ball; }, 60)) << ball;
        EXPECT_EQ(row(), std::string(static_cast<std::size_t>(ball) - 1, 'o') + "*" + std::string(6 - static_cast<std::size_t>(ball), '.'));
        EXPECT_EQ(base()._CurrentovertextText->Value(), "ROUND 1 of 3");
        EXPECT_TRUE(areCardsSeen()) << ball;
        const auto& delivery = *model->GameRunner->GetCurrentDelivery();
        const auto& timing = Logic::TimingOf(delivery.DeliverySpeed);
        if (ball <= 3) {
            Wait(timing.BallPerfectTime + off[ball - 1] - 0.05f); // touches 0.05 s earlier, because the game notices a tap a little later
            tap(delivery.CanHitLeft);
            Wait(1.5f);
            EXPECT_FALSE(areCardsSeen()) << ball << ": the cards still cover the ball's speed";
            const auto& bar = *base()._TimingLayout;
            const float needle = Engine::Rect::Of(bar.NeedleAnimation->Object()).AnchoredPosition().Y / bar._BackRecttransform->Size().Y;
            EXPECT_NEAR(needle, off[ball - 1] < 0 ? 0.42f : off[ball - 1] > 0 ? -0.42f : 0, 0.08f) << ball;
        } else if (ball == 5) {
            Wait(timing.BallBatTime + 0.2f);
            tap(delivery.CanHitLeft);
        }
        // The ball's runs are shown large for 1.5 s, and then added to the score.
        const std::string before = parts().PlayerScoreText->Value();
        const auto& results = *parts().PlayerIndiviadulBallScore;
        const std::function<bool()> isShown = [&] {
            const auto all = results.Object().Children();
            return std::any_of(all.begin(), all.end(), isSeen);
        };
        bool wasSaid = false, wasLate = false;
        const auto look = [&] {
            wasSaid |= isSaidInGround();
            wasLate |= isSeen(base()._TooLateObject);
            return isShown();
        };
        ASSERT_TRUE(Engine::Ui::StepUntil(look, 20)) << ball;
        EXPECT_TRUE(wasSaid || ball <= 3) << ball;
        if (ball > 3) {
            EXPECT_EQ(wasLate, ball == 5) << ball;
            EXPECT_EQ(view.PlayerHitDirections.back(), "") << ball << ": a tap after the ball has counted";
        }
        Wait(0.1f);
        EXPECT_FALSE(isSaidInGround()) << ball << ": the field and the HUD show the result at the same time";
        Wait(1.3f);
        EXPECT_TRUE(isShown());
        EXPECT_EQ(parts().PlayerScoreText->Value(), before);
        Wait(0.2f);
        EXPECT_FALSE(isShown());
        const auto score = model->GameScorerModel().GetScoreForPlayer(*model->Player);
        EXPECT_EQ(parts().PlayerScoreText->Value(), std::to_string(score->ScoreForCurrentOver()));
    }
    EXPECT_EQ(row(), "oooooo");

    // The opponent's last shot is shown as late as possible. The needle on his timing bar must disappear when the next over starts.
    const auto needle = base()._OpponentTimingLayout->NeedleAnimation->Object();
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return isOver; }, 60));
    bool isNext = false;
    On(model->GameRunner->OverStarted, [&isNext] { isNext = true; });
    view.SplitScreenSequence->OpponentBallHit.Raise(Logic::AllBowlingFlights::BowlingFlights().begin()->second, 1);
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return needle.Active(); }, 5));
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return isNext; }, 60));
    EXPECT_FALSE(needle.Active());
}

TEST_F(MatchHud, TheHudShowsWhoHasWonARoundOrTheMatch) {
    open();
    struct Case {
        std::uint32_t Overs;
        HeadToHeadHud::OverResult Result;
        std::string Own, Other, Words;
    };
    const Case cases[] = {
        {3, {2, 1, 0, true, false, false}, "|.", "..", "Round 1 winner"},
        {5, {4, 1, 2, false, false, false}, "|..", "||.", "Round 3 winner"},
        {1, {2, 1, 0, true, true, true}, "|", ".", "Match winner!"},
        {5, {5, 1, 3, false, true, false}, "|..", "|||", "You lost! Match winner!"},
        // Both players have won one round, but the opponent has left.
        {3, {3, 1, 1, true, true, true}, "|.", "|.", "Match winner!"},
    };
    for (const auto& [overs, result, own, other, words] : cases) {
        screen()->MakeHud(overs);
        screen()->Hud()->StartOver();
        screen()->Hud()->EndOver();
        screen()->Hud()->ShowOverResult(result);
        const auto& l = parts();
        EXPECT_EQ(lit(overs == 1 ? *l.playerRoundWinObjects_BO1 : overs == 3 ? *l.playerRoundWinObjects_BO3 : *l.playerRoundWinObjects_BO5), own);
        EXPECT_EQ(lit(overs == 1   ? *l.opponentRoundWinObjects_B01
                      : overs == 3 ? *l.opponentRoundWinObjects_B03
                                   : *l.opponentRoundWinObjects_B05),
                  other);
        std::string said;
        for (const auto& banner : {l.RoundWinAnimation_Player.Get(), l.RoundWinAnimation_Opponent.Get(), l.MatchWinAnimation_Opponent.Get()})
            if (isSeen(banner)) said += (said.empty() ? "" : " ") + banner.GetBelow<Engine::Text>()->Value();
        EXPECT_EQ(said, words);
        EXPECT_EQ(isSeen(l.ReadyForRoundObject), !result.IsMatchOver);
    }
}

TEST_F(MatchHud, TheHudShowsRoundsResultsAndWhenTheOpponentDoesntRespond) {
    open();
    const auto round = [](std::uint32_t over, std::uint32_t overs) {
        screen()->GeneralGameUI()->ShowRound(over, overs);
        return base()._CurrentovertextText->Value();
    };
    EXPECT_EQ(round(1, 3) + ", " + round(3, 3) + ", " + round(4, 3) + ", " + round(1, 1), "ROUND 1 of 3, FINAL ROUND, SUPER BALL, FINAL ROUND");
    screen()->GeneralGameUI()->ShowSuperBall(false); // the label stays, because a super ball belongs to the round that it decides
    EXPECT_TRUE(isSeen(base()._CurrentovertextText->Object()));
    EXPECT_EQ(base()._CurrentovertextText->Value(), "SUPER BALL");

    auto& hud = *screen()->Hud();
    hud.StartOver();
    EXPECT_THROW(hud.ShowBallScore(Side::Player, {5, false}, 5), Tech::WendrockException);
    // A new result replaces a result that is still shown.
    hud.ShowBallScore(Side::Opponent, {4, false}, 4);
    Wait(1);
    hud.ShowBallScore(Side::Opponent, {4, false}, 8);
    Wait(1);
    EXPECT_TRUE(isSeen(parts().OpponentIndividualBallScore->_FourscoretextObject));
    EXPECT_EQ(parts().OpponenetScoreText->Value(), "0");
    Wait(0.6f);
    EXPECT_FALSE(isSeen(parts().OpponentIndividualBallScore->_FourscoretextObject));
    EXPECT_EQ(parts().OpponenetScoreText->Value(), "8");

    // If a ball's score is missing, the total becomes provisional after 7.5 s without a packet. After the next packet, the total is final again.
    hud.OpponentHeard();
    hud.ShowBalls(Side::Opponent, {{1, Played}, {2, NotReceived}});
    EXPECT_TRUE(isSeen(parts().OpponenetScoreText->Object()));
    Wait(7.6f);
    EXPECT_FALSE(isSeen(parts().OpponenetScoreText->Object()));
    EXPECT_TRUE(isSeen(parts().OpponentProvisionalScoreObject));
    hud.OpponentHeard();
    EXPECT_TRUE(isSeen(parts().OpponenetScoreText->Object()));
    // While the player's own connection is bad, no warning about the opponent's connection is shown.
    hud.SetPlayerConnection(true);
    hud.OpponentSilent();
    EXPECT_FALSE(isSeen(parts().OpponentConnectionProblemsObject));
    Wait(7.6f);
    hud.OpponentSilent();
    EXPECT_TRUE(isSeen(parts().OpponentProvisionalScoreObject)) << "an outdated score of an opponent who doesn't respond is shown instead of dots";
    EXPECT_FALSE(isSeen(parts().OpponenetScoreText->Object()));
    hud.SetPlayerConnection(false);
    hud.OpponentSilent();
    EXPECT_TRUE(isSeen(parts().OpponentConnectionProblemsObject));
}
