#include "host/open_screen.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/connection/game_disconnection_handler.h"
#include "tests/journeys/match_fixture.h"
#include "view/screens/game/head_to_head_gameplay_screen_view.h"

using namespace View;
using Side = HeadToHeadHud::Side;
using enum GameplayBallState;

namespace {

struct MatchHud : MatchFixture {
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
    /// Returns whether a sign on the grass shows "0" or "Out!".
    static bool isGroundSignShown() {
        const auto effects = Engine::Scenes::Find("PlayerEffects");
        for (const char* name : {"Nought/Sign", "Out/Sign"}) // the sign is created when it is first shown
            if (const auto sign = effects.Child(name); sign && isSeen(sign)) return true;
        return false;
    }
    static void tap(bool isLeft) {
        const Engine::Vector2 place = Engine::Display().Size * Engine::Vector2{isLeft ? 0.2f : 0.8f, 0.4f};
        Engine::Input::TouchAt(place, Engine::TouchPhase::Began);
        Wait(0.05f);
        Engine::Input::TouchAt(place, Engine::TouchPhase::Ended);
    }
    /// Waits for the result of the current ball. Its runs must be shown large for 1.5 s, and then be added to the score.
    static void expectResult(bool hasSwung, bool isTappedTooLate) {
        const auto isShown = [] { return std::ranges::any_of(parts().PlayerIndiviadulBallScore->Object().Children(), isSeen); };
        const std::string before = parts().PlayerScoreText->Value();
        bool wasSignShown = false, wasLate = false;
        const auto look = [&] {
            wasSignShown |= isGroundSignShown();
            wasLate |= isSeen(base()._TooLateObject);
            return isShown();
        };
        ASSERT_TRUE(Engine::Ui::StepUntil(look, 20));
        if (!hasSwung) {
            EXPECT_TRUE(wasSignShown);
            EXPECT_EQ(wasLate, isTappedTooLate);
            EXPECT_EQ(Player()->PlayerHitDirections.back(), "") << "a shot was recorded, although the player hasn't swung";
        }
        Wait(0.1f);
        EXPECT_FALSE(isGroundSignShown()) << "the field and the HUD show the result at the same time";
        Wait(1.3f);
        EXPECT_TRUE(isShown());
        EXPECT_EQ(parts().PlayerScoreText->Value(), before);
        Wait(0.2f);
        EXPECT_FALSE(isShown());
        const auto score = Match()->GameScorerModel().GetScoreForPlayer(*Match()->Player);
        EXPECT_EQ(parts().PlayerScoreText->Value(), std::to_string(score->ScoreForCurrentOver()));
    }
    /// Starts a match, and returns when its HUD exists.
    void beginMatch() {
        StartInMenu();
        OpenMatch();
        ASSERT_TRUE(Engine::Ui::StepUntil([] { return screen() && screen()->Hud() && screen()->HumanPlayerView(); }, 60));
    }
    /// Starts a match, and returns at the end of its first over. The player never taps.
    void playFirstOver() {
        beginMatch();
        ASSERT_TRUE(Engine::Ui::StepUntil([] { return Match()->GameRunner->GameModel.CurrentOver == 2; }, 180));
    }
    /// Opens the HUD without a match.
    void openSample() {
        StartInMenu();
        const auto opened = Host::OpenScreen("Gameplay");
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return opened->IsDeleted() && screen() && screen()->Hud(); }));
        Wait(0.1f);
    }
};
}

/// Plays one over: an early, a late and a perfect tap, then three balls without a shot. At the second of them, the tap comes after the ball.
TEST_F(MatchHud, TheHudShowsEachBallOfAnOverAndItsResult) {
    beginMatch();
    int released = 0;
    On(Player()->BallReleased, [&released] { ++released; });

    const struct {
        float Delay; // in seconds; negative: too early
        float Needle; // where the needle of the timing bar stops: -0.5 (bottom) to 0.5 (top)
    } taps[] = {{-0.2f, 0.42f}, {0.2f, -0.42f}, {0, 0}};
    for (int ball = 1; ball <= 6; ++ball) {
        SCOPED_TRACE(ball);
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return released == ball; }, 60));
        EXPECT_EQ(row(), std::string(static_cast<std::size_t>(ball) - 1, 'o') + "*" + std::string(6 - static_cast<std::size_t>(ball), '.'));
        EXPECT_EQ(base()._CurrentovertextText->Value(), "ROUND 1 of 3");
        EXPECT_TRUE(areCardsSeen());
        const auto& delivery = *Match()->GameRunner->GetCurrentDelivery();
        const auto& timing = Logic::TimingOf(delivery.DeliverySpeed);
        if (ball <= 3) {
            const auto& [delay, needle] = taps[ball - 1];
            Wait(timing.BallPerfectTime + delay - 0.05f); // touches 0.05 s earlier, because the game notices a tap a little later
            tap(delivery.CanHitLeft);
            Wait(1.5f);
            EXPECT_FALSE(areCardsSeen()) << "the cards still cover the ball's speed";
            const auto& bar = *base()._TimingLayout;
            EXPECT_NEAR(Engine::Rect::Of(bar.NeedleAnimation->Object()).AnchoredPosition().Y / bar._BackRecttransform->Size().Y, needle, 0.08f);
        } else if (ball == 5) {
            Wait(timing.BallBatTime + 0.2f);
            tap(delivery.CanHitLeft);
        }
        expectResult(ball <= 3, ball == 5);
    }
    EXPECT_EQ(row(), "oooooo");
}

/// The opponent's last shot of the first over is shown as late as possible.
TEST_F(MatchHud, TheNeedleOnTheOpponentsTimingBarDisappearsWhenTheNextOverStarts) {
    playFirstOver();
    const auto needle = base()._OpponentTimingLayout->NeedleAnimation->Object();
    bool isNext = false;
    On(Match()->GameRunner->OverStarted, [&isNext] { isNext = true; });
    Player()->SplitScreenSequence->OpponentBallHit.Raise(Logic::AllBowlingFlights::BowlingFlights().begin()->second, 1);
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return needle.Active(); }, 5));
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return isNext; }, 60));
    EXPECT_FALSE(needle.Active());
}

/// The result of an over appears 1.6 s after its end.
TEST_F(MatchHud, TheResultOfAnOverDoesntCloseTheMessageAboutALostConnection) {
    playFirstOver();
    Player()->GameDisconnectionManager->DisconnectFromTimeout("MatchHud");
    Wait(2);
    EXPECT_TRUE(Logic::Globals::PopUps->IsUp(Logic::PopUpScreenType::NetworkConnection));
}

TEST_F(MatchHud, TheHudShowsWhoHasWonARoundOrTheMatch) {
    openSample();
    struct Case {
        std::uint32_t Overs;
        HeadToHeadHud::OverResult Result;
        std::string Own, Other, Words;
    };
    const Case cases[] = {
        {3, {.NextOver = 2, .OwnOvers = 1, .HasWonOver = true}, "|.", "..", "Round 1 winner"},
        {5, {.NextOver = 4, .OwnOvers = 1, .OtherOvers = 2}, "|..", "||.", "Round 3 winner"},
        {1, {.NextOver = 2, .OwnOvers = 1, .HasWonOver = true, .IsMatchOver = true, .HasWonMatch = true}, "|", ".", "Match winner!"},
        {5, {.NextOver = 5, .OwnOvers = 1, .OtherOvers = 3, .IsMatchOver = true}, "|..", "|||", "You lost! Match winner!"},
        // Both players have won one round, but the opponent has left.
        {3,
         {.NextOver = 3, .OwnOvers = 1, .OtherOvers = 1, .HasWonOver = true, .IsMatchOver = true, .HasWonMatch = true},
         "|.",
         "|.",
         "Match winner!"},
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

TEST_F(MatchHud, TheHudNamesTheCurrentRound) {
    openSample();
    const auto round = [](std::uint32_t over, std::uint32_t overs) {
        screen()->GeneralGameUI()->ShowRound(over, overs);
        return base()._CurrentovertextText->Value();
    };
    EXPECT_EQ(round(1, 3) + ", " + round(3, 3) + ", " + round(4, 3), "ROUND 1 of 3, FINAL ROUND, SUPER BALL");
    round(1, 1);
    EXPECT_FALSE(isSeen(base()._CurrentovertextText->Object())) << "in a match of one round, the HUD shows the round's number";
    screen()->GeneralGameUI()->ShowSuperBall(false);
    EXPECT_TRUE(isSeen(base()._CurrentovertextText->Object()));
    EXPECT_EQ(base()._CurrentovertextText->Value(), "SUPER BALL");
}

TEST_F(MatchHud, TheResultOfABallReplacesAResultThatIsStillShown) {
    openSample();
    auto& hud = *screen()->Hud();
    hud.StartOver();
    hud.ShowBallScore(Side::Opponent, {4, false}, 4);
    Wait(1);
    hud.ShowBallScore(Side::Opponent, {4, false}, 8);
    Wait(1);
    EXPECT_TRUE(isSeen(parts().OpponentIndividualBallScore->_FourscoretextObject));
    EXPECT_EQ(parts().OpponenetScoreText->Value(), "0");
    Wait(0.6f);
    EXPECT_FALSE(isSeen(parts().OpponentIndividualBallScore->_FourscoretextObject));
    EXPECT_EQ(parts().OpponenetScoreText->Value(), "8");
}

TEST_F(MatchHud, AnImpossibleResultOfABallIsAnError) {
    openSample();
    EXPECT_THROW(screen()->Hud()->ShowBallScore(Side::Player, {5, false}, 5), Tech::WendrockException);
}

TEST_F(MatchHud, TheHudShowsWhenTheOpponentDoesntRespond) {
    openSample();
    auto& hud = *screen()->Hud();
    hud.StartOver();
    // If a ball's score is missing, the total becomes provisional after 7.5 s without a packet. After the next packet, the total is final again.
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
