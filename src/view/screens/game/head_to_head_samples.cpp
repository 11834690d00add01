// Samples of a match's HUD, for viewing it without a running match: `./play --open Gameplay:ball`.
#include "engine/scene/assets.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "view/screens/built_screens.h"
#include "view/screens/game/head_to_head_gameplay_screen_view.h"
#include "view/screens/game/sample_match.h"

namespace View {

using Logic::BattingShotResult;

namespace {

using Screen = HeadToHeadGameplayScreenView;
using Half = HeadToHeadHud::Side;
using enum GameplayBallState;

/// Cards that are part of the app, without a download.
constexpr std::uint32_t OwnBat = 1, OtherBat = 13, OwnBowler = 31, OtherBowler = 37;

/// Shows an over after `balls` balls on each side.
void play(Screen& screen, std::uint32_t over, std::uint32_t overs, std::uint32_t balls) {
    // MakeHud comes first because the next line dereferences Hud().
    screen.MakeHud(overs);
    auto& hud = *screen.Hud();
    // Name, ID-like strings and default deck are filler: the same text serves for the first three
    // arguments, so a sample needs no more than a name and a country.
    const auto player = [](const std::string& name, const std::string& country) {
        return Logic::PlayerData(name, name, name, "", country, 0, Logic::PlayerCardDeck::CreateDefaultPlayerDeck(), Logic::PlayerType::Human, -1,
                                 Logic::PlayerState::InGame);
    };
    const auto face = [](const char* name) {
        return Engine::Assets::LoadNow<Engine::Sprite>(std::string("Miscellaneous/Players/ProfilePic_") + name);
    };
    hud.ShowPlayer(Half::Player, player("Meera", "IN"), 62, face("default"));
    hud.ShowPlayer(Half::Opponent, player("Kofi", "ZA"), 58, face("other"));
    hud.StartOver();
    // Order of the values is bowler, bowler's level, batter, batter's level. The first group is
    // the player's pairing: his batter 24 at level 2 faces the opponent's bowler 39 at level 1.
    hud.ShowMatchUps({39, 1, 24, 2}, {12, 2, 30, 1});
    screen.GeneralGameUI()->HideSuperBall();
    screen.GeneralGameUI()->SetControls(true);
    screen.GeneralGameUI()->ShowRound(over, overs);
    for (const auto& bar : {screen.TimingBar(), screen.OpponentTimingBar()}) bar->SetLength(0);
    // Without balls the over hasn't begun, so the HUD stays as it is before the first delivery: no
    // ball markers and no scores set here.
    if (balls == 0) return;
    hud.StartBall(false, 0);
    hud.ReleaseBall();
    std::map<std::uint32_t, GameplayBallState> own, other;
    // With `balls` = 3, both sides get balls 1 to 3 as played, and the player alone gets ball 4 as
    // the current one. The opponent thus appears to have finished the same number of balls and to
    // have none in progress.
    for (std::uint32_t ball = 1; ball <= balls; ++ball) own[ball] = other[ball] = Played;
    own[balls + 1] = CurrentBall;
    hud.ShowBalls(Half::Player, own);
    hud.ShowBalls(Half::Opponent, other);
    // The scores don't depend on `balls`. The samples of ball results build on this 14 when they
    // compute the new total.
    hud.SetScore(Half::Player, "14");
    hud.SetScore(Half::Opponent, "9");
}

// Returns the first fast delivery in the container's order, and throws if there is none, so
// `strike` can use the result without a check.
const Logic::BowlingAction& fastBall() {
    for (const auto& [key, delivery] : Logic::AllBowlingFlights::BowlingFlights())
        if (delivery.DeliverySpeed == Logic::BowlerSpeed::Fast) return delivery;
    throw std::logic_error("No fast ball");
}

// Shows a tap that misses the perfect moment by `secondsOff`; negative means too early. The
// opponent's bar gets the opposite sign, so one sample shows both directions: with -0.22 the
// player's mark is 0.22 s before the perfect time and the opponent's is 0.22 s after it.
void strike(Screen& screen, BattingShotResult result, float secondsOff) {
    const auto& ball = fastBall();
    const float moment = Logic::TimingOf(ball.DeliverySpeed).BallPerfectTime;
    screen.GeneralGameUI()->ShowTap(true);
    screen.GeneralGameUI()->ShowMiss(result);
    screen.GeneralGameUI()->ShowMiss(result, true);
    screen.GeneralGameUI()->ShowBallSpeed(ball);
    screen.TimingBar()->ShowStrike(ball, moment + secondsOff);
    screen.OpponentTimingBar()->ShowStrike(ball, moment - secondsOff);
}

// Ties a name to a function that puts an open screen into the wanted state. The function is
// captured by value, because it runs long after the constructor's parameter is gone.
struct Moment : Sample {
    Moment(const std::string& name, std::function<void(Screen&)> state)
        : Sample(Logic::GameScreenType::Gameplay, name, [state] {
              // removes the settings of an event, for which another screen would open
              Logic::Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->GameSettings = nullptr;
              // The state can't be applied at once, since the screen must exist first: the
              // coroutine waits for it, applies the state, and then loads the ground. The camera
              // is placed in a callback because it belongs to the sides that ShowGround hands
              // over.
              Tech::New<Tech::Coroutine>(WhenOpen<Screen>([state](const Ref<Screen>& screen) {
                  state(*screen);
                  ShowGround(screen, screen->SectionScope.Get(), 1, {{OwnBat, OtherBowler}, {OtherBat, OwnBowler}}, {},
                             [screen](const auto& sides) { screen->PlaceOpponentCamera(*sides.back().Camera->Camera()); });
              }));
          }) {}
};

// The numbers are the over, the overs of the match and the balls played: here over 2 of 3 before
// its first ball.
const Moment wait("", [](Screen& s) { play(s, 2, 3, 0); });
const Moment ball("ball", [](Screen& s) { play(s, 2, 3, 3); });
// Five balls are played, so the marker of the current ball is on the sixth.
const Moment lastBall("last_ball", [](Screen& s) { play(s, 2, 5, 5); });
const Moment finalRound("final_round", [](Screen& s) { play(s, 3, 3, 2); });
const Moment bestOf1("best_of_1", [](Screen& s) { play(s, 1, 1, 1); });

// Builds one sample per outcome. A negative number stands for a wicket: -2 gives the name "out",
// sets the wicket flag and lowers the total from 14 to 12, whereas 4 gives "runs_4" and a total of
// 18.
const std::vector<Moment> results = [] {
    std::vector<Moment> all;
    for (const int runs : {-2, 0, 1, 2, 3, 4, 6})
        all.emplace_back(runs < 0 ? "out" : "runs_" + std::to_string(runs), [runs](Screen& s) {
            play(s, 2, 3, 3);
            for (const auto side : {Half::Player, Half::Opponent}) s.Hud()->ShowBallScore(side, {runs, runs < 0}, 14 + runs);
        });
    return all;
}();

const Moment early("early", [](Screen& s) {
    play(s, 2, 3, 3);
    strike(s, BattingShotResult::EarlyMiss, -0.22f);
});
const Moment late("late", [](Screen& s) {
    play(s, 2, 3, 3);
    strike(s, BattingShotResult::LateMiss, 0.22f);
});
const Moment wrongSide("wrong_side", [](Screen& s) {
    play(s, 2, 3, 3);
    // An offset of 0 puts both marks on the perfect time, so that the direction is the one thing
    // wrong with the shot.
    strike(s, BattingShotResult::WrongDirection, 0);
});
const Moment superBall("super_ball", [](Screen& s) {
    play(s, 2, 3, 5);
    s.Hud()->StartSuperBall();
    // Replaces the ordinary ball that `play` has started; 0.05 means that 5% of the hitting power
    // is lost.
    s.Hud()->StartBall(true, 0.05f);
    s.GeneralGameUI()->ShowSuperBall(true);
});
const Moment silence("connection", [](Screen& s) {
    play(s, 2, 3, 3);
    s.Hud()->ShowOverClock(27);
    s.Hud()->OpponentSilent();
    s.Hud()->SetPlayerConnection(true);
});

// Shows the over that precedes `NextOver`, after five balls, so `NextOver` must be at least 2 for
// a valid over number. EndOver goes before ShowOverResult because it makes room for the result.
void end(Screen& screen, std::uint32_t overs, const HeadToHeadHud::OverResult& result) {
    play(screen, result.NextOver - 1, overs, 5);
    screen.Hud()->EndOver();
    screen.GeneralGameUI()->SetControls(false);
    screen.Hud()->ShowOverResult(result);
}
// The values are the next over, overs won by the player, overs won by the opponent, then whether
// he has won the over, whether the match is over and whether he has won it.
const Moment overWon("over_won", [](Screen& s) { end(s, 3, {2, 1, 0, true, false, false}); });
const Moment overLost("over_lost", [](Screen& s) { end(s, 5, {4, 1, 2, false, false, false}); });
const Moment matchWon("match_won", [](Screen& s) { end(s, 3, {4, 2, 1, true, true, true}); });
// Over 4 of 5 has just ended. The match is over before the fifth, since the opponent's 3 overs can
// no longer be caught up.
const Moment matchLost("match_lost", [](Screen& s) { end(s, 5, {5, 1, 3, false, true, false}); });

}

}
