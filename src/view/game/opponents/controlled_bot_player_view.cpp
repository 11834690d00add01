#include "view/game/opponents/controlled_bot_player_view.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/batting_action_helper.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/opponents/controlled_opponent_run_over_data.h"
#include "logic/meta/meta_data.h"
#include "logic/game/ball/cricket_gameplay_hit_ball.h"
#include "tech/general/random.h"
#include "view/game/sides/human_player_view.h"

namespace View {

using Logic::Globals;
using Logic::ModeType;
using Logic::RoundScore;
using Tech::NextFrame;
using Tech::Random::NextInt;
using Tech::Routine;
namespace Log = Tech::Log;

namespace {

bool isFirstMatch() { return !Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete(); }

/// In a new player's first match, the fifth ball that the bot faces is always this delivery.
constexpr int FirstMatchBall = 5, FirstMatchDelivery = 48;

int further(int frames, int by) { return frames < 0 ? frames - by : frames + by; }

}

Routine ControlledBotPlayerView::SelectBatForOver(std::uint32_t over) {
    co_await NextFrame();
    auto batter = SelectedBatterID;
    if (_modeType != ModeType::Tutorial) {
        // `TotalMatches` already includes the current match.
        const int match = Logic::Saved<Logic::StatsDataModel>()->TotalMatches - 1;
        _currentOverData = Logic::ControlledOpponentRunOverData::GetControlledOverDataForRound(match, static_cast<int>(over));
        batter = _currentOverData.SelectedBatterID;
        _currentOverData.FitTo(Logic::MetaData::Instance->CardCharacterData.At(batter)->BattingHand, false);
    }
    chooseBatter(batter, "ControlledBotPlayerView");
}

Logic::BallFuture ControlledBotPlayerView::runRound(const Logic::CardCharacter* bowler, const Logic::BowlingAction*, std::uint32_t round) {
    Log::Info("ControlledBotPlayerView.RunRound => Start round");
    const auto future = NewFuture<RoundScore>("Future: RunRound");
    if (_modeType == ModeType::Tutorial) {
        future->SetValue({});
        return future;
    }
    auto ball = makeBall(*bowler, round);
    if (isFirstMatch() && ball.Source + 1 == FirstMatchBall) ball.Delivery = &Logic::AllBowlingFlights::BowlingFlights().At(FirstMatchDelivery);
    play(playBall(std::move(ball), future), round, future);
    return future;
}

/// Plays the bot's ball. Unless it is a super ball, first waits until the player has played the same ball.
Routine ControlledBotPlayerView::playBall(Ball ball, Logic::BallFuture future) {
    const bool isSuperBall = runner().GameModel.InSuperBall;
    co_await waitForSuperBall();
    Log::Info("ControlledBotPlayerView.runRound => Round " + std::to_string(ball.Round));
    co_await NextFrame();
    while (human().BatActionArray.size() <= ball.Source && !human().RoundsToScores.contains(ball.Round)) co_await NextFrame();
    writeShot(ball);
    strikeBall(ball);
    sendStrike(ball);
    if (!human().DoingEarlyRoundEnds) { // no delay if the player's time is up; otherwise, the player would win while the bot still bats
        const auto travel = NewTimerInSeconds(5, "Hit Ball Travel Timer");
        co_await travel;
    }
    const auto score = scoreOf(ball);
    const int second = isSuperBall ? SuperBallSecond : _currentOverData.OverHitTimings[ball.Source];
    co_await waitForSecond(second);
    sendScore(ball.Round, score);
    co_await waitForRoundScore(ball.Round, future);
}

int ControlledBotPlayerView::ownRuns() const { return GameModel->GameScorerModel().GetScoreForPlayer(*PlayerData)->ScoreForCurrentOver(); }
int ControlledBotPlayerView::playersRuns() const {
    return GameModel->GameScorerModel().GetScoreForPlayer(*runner().HumanPlayerView->PlayerData)->ScoreForCurrentOver();
}

static bool hasBatted(const HumanPlayerView& player, std::size_t i) {
    return i < player.BatActionArray.size() && player.BatActionArray[i] != 0 && i < player.PlayerHitAngles.size() && player.PlayerHitAngles[i] != 0 &&
           (player.PlayerHitTimings[i] != 0 || !player.PlayerHitDirections[i].empty());
}

void ControlledBotPlayerView::writeShot(const Ball& ball) {
    const auto& player = human();
    const auto i = ball.Source;
    auto& frames = _currentOverData.BotScoreTimings[i];
    auto& side = _currentOverData.ShotSelectionArray[i];
    const bool isFirst = isFirstMatch();
    if (isFirst && i + 1 == FirstMatchBall) {
        frames = 0;
        side = ball.Delivery->CanHitLeft ? "l" : "r";
        return;
    }
    const bool botWins = !isFirst && _currentOverData.BotWinRound;
    if (!botWins && !shouldBotDoValidShot(player, i)) return prepareMissShot(player, ball);
    const int players = i < player.PlayerHitTimings.size() && (botWins || hasBatted(player, i)) ? player.PlayerHitTimings[i] : 0;
    frames = botWins ? betterThan(players, i) : worseThan(players, i);
    side = ball.Delivery->CanHitLeft ? "l" : ball.Delivery->CanHitRight ? "r" : side;
}

/// True if the player has hit this ball. Also true for the last ball or a super ball if the player has no runs: the bot must then score, because
/// otherwise the over might never have a winner.
bool ControlledBotPlayerView::shouldBotDoValidShot(const HumanPlayerView& player, std::size_t i) const {
    return hasBatted(player, i) || ((i == 5 || runner().GameModel.InSuperBall) && playersRuns() <= 0);
}

void ControlledBotPlayerView::prepareMissShot(const HumanPlayerView& player, const Ball& ball) {
    const auto i = ball.Source;
    auto& frames = _currentOverData.BotScoreTimings[i];
    auto& side = _currentOverData.ShotSelectionArray[i];
    const std::string wrong = ball.Delivery->CanHitLeft ? "r" : ball.Delivery->CanHitRight ? "l" : side;
    const auto at = [i](const auto& list) { return i < list.size() ? list[i] : typename std::decay_t<decltype(list)>::value_type(); };
    frames = 0;
    if (at(player.BatActionArray) != 0 && at(player.PlayerHitAngles) == 0) side = wrong;
    else side.clear();
}

int ControlledBotPlayerView::worseThan(int frames, std::size_t i) const {
    const int bots = ownRuns(), players = playersRuns();
    const bool isElegant = runner().HumanPlayerView->SelectedBatter().CardCategory == Logic::CardCharacterCategory::Elegant_Batters;
    int way;
    if (i >= 4 && bots + 2 >= players) way = NextInt(4, 6);
    else if (isElegant || bots + 2 >= players) way = NextInt(3, 5);
    else if (bots + 6 >= players) way = NextInt(1, 4);
    else way = NextInt(0, 2);
    static constexpr const char* names[] = {"Perfect Timing",          "Match Player Timing",       "One Frame Worse Timing",
                                            "Two Frames Worse Timing", "Three Frames Worse Timing", "Five Frames Worse Timing"};
    static constexpr int by[] = {0, 0, 1, 2, 3, 5};
    Log::Info(std::string("ControlledBotPlayerView.prepareHitShotForBotLoseRound => ") + names[way]);
    return way == 0 ? 0 : further(frames, by[way]);
}

int ControlledBotPlayerView::betterThan(int frames, std::size_t i) const {
    const int bots = ownRuns(), players = playersRuns();
    int way;
    if (i >= 1 && bots > players + 6) way = NextInt(13, 15);
    else if (i >= 4 && bots <= players) way = NextInt(10, 12);
    else if (i == 5 && players == 30 && frames == 0) way = 14;
    else way = NextInt(10, 13);
    static constexpr const char* names[] = {"2 frame better timing", "1 frame better timing", "Perfect Timing", " Match Player Timing",
                                            "2 frame worse timing"};
    Log::Info(std::string("ControlledBotPlayerView.prepareHitShotForBotWinRound => ") + names[way - 10]);
    switch (way) {
    case 10: return frames > 2 ? frames - 2 : std::min(frames, 0);
    case 11: return frames > 0 ? frames - 1 : frames;
    case 12: return 0;
    case 13: return frames;
    default: return further(frames, 2);
    }
}

}
