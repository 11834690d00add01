#include "view/game/opponents/controlled_bot_player_view.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/opponents/controlled_opponent_run_over_data.h"
#include "logic/meta/meta_data.h"
#include "tech/general/random.h"
#include "view/game/sides/human_player_view.h"

namespace View {

using Logic::ModeType;
using Logic::RoundScore;
using Tech::NextFrame;
using Tech::Random::NextInt;
using Tech::Routine;
namespace Log = Tech::Log;

namespace {

/// In a new player's first match, the fifth ball that the bot faces is always this delivery, and the bot hits it at the perfect moment. The same
/// applies to a super ball that repeats the fifth ball.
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
    if (isPlannedHit(ball)) ball.Delivery = &Logic::AllBowlingFlights::BowlingFlights().At(FirstMatchDelivery);
    play(playBall(ball, future), ball, future);
    return future;
}

/// Plays the bot's ball. Unless it is a super ball, first waits until the player has played the same ball.
Routine ControlledBotPlayerView::playBall(Ball ball, Logic::BallFuture future) {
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
    co_await waitForSecond(ball.ScoreSecond);
    sendScore(ball, score);
    co_await waitForRoundScore(ball.Round, future);
}

int ControlledBotPlayerView::ownRuns() const { return GameModel->GameScorerModel().GetScoreForPlayer(*PlayerData)->ScoreForCurrentOver(); }
int ControlledBotPlayerView::playersRuns() const {
    return GameModel->GameScorerModel().GetScoreForPlayer(*runner().HumanPlayerView->PlayerData)->ScoreForCurrentOver();
}

/// True if the player has tapped, even if he missed the ball.
static bool hasTapped(const HumanPlayerView& player, std::size_t i) { return i < player.BatActionArray.size() && player.BatActionArray[i] != 0; }
/// A missed ball has the angle 0. It is agreed that a hit at exactly 0 degrees also counts as missed.
static bool hasHit(const HumanPlayerView& player, std::size_t i) {
    return hasTapped(player, i) && i < player.PlayerHitAngles.size() && player.PlayerHitAngles[i] != 0;
}

bool ControlledBotPlayerView::isPlannedHit(const Ball& ball) const { return isFirstMatch() && ball.Source + 1 == FirstMatchBall; }

void ControlledBotPlayerView::writeShot(const Ball& ball) {
    const auto& player = human();
    const auto i = ball.Source;
    auto& frames = _currentOverData.BotScoreTimings[i];
    auto& side = _currentOverData.ShotSelectionArray[i];
    if (isPlannedHit(ball)) {
        frames = 0;
        side = ball.Delivery->CanHitLeft ? "l" : "r";
        return;
    }
    const bool botWins = !isFirstMatch() && _currentOverData.BotWinRound;
    if (!botWins && !shouldBotDoValidShot(player, i)) return prepareMissShot(player, ball);
    // If the player has missed, a bot that should win the over still follows the timing of his tap, and may miss, too. Any other bot that gets here
    // must score, so it treats the player's timing as perfect.
    const int playerFrames = i < player.PlayerHitTimings.size() && (botWins || hasHit(player, i)) ? player.PlayerHitTimings[i] : 0;
    frames = botWins ? betterThan(playerFrames, i) : worseThan(playerFrames, i);
    side = ball.Delivery->CanHitLeft ? "l" : "r";
}

/// True if the player has hit this ball. The bot plays a super ball before the player does, so `i` is then a random earlier ball of the over. Also
/// true for the last ball or a super ball if the player has no runs: the bot must then score, because otherwise the over might never have a winner.
bool ControlledBotPlayerView::shouldBotDoValidShot(const HumanPlayerView& player, std::size_t i) const {
    return hasHit(player, i) || ((i + 1 == ballsAnOver() || runner().GameModel.InSuperBall) && playersRuns() <= 0);
}

/// Called if the player hasn't hit the ball. If he has tapped, the bot taps on the wrong side. Otherwise, the bot doesn't tap.
void ControlledBotPlayerView::prepareMissShot(const HumanPlayerView& player, const Ball& ball) {
    const auto i = ball.Source;
    _currentOverData.BotScoreTimings[i] = 0;
    _currentOverData.ShotSelectionArray[i] = !hasTapped(player, i) ? "" : ball.Delivery->CanHitLeft ? "r" : "l";
}

int ControlledBotPlayerView::worseThan(int frames, std::size_t i) const {
    enum { Perfect, Same, OneWorse, TwoWorse, ThreeWorse, FiveWorse };
    static constexpr std::pair<const char*, int> ways[] = {
        {"Perfect Timing", 0},          {"Match Player Timing", 0},       {"One Frame Worse Timing", 1},
        {"Two Frames Worse Timing", 2}, {"Three Frames Worse Timing", 3}, {"Five Frames Worse Timing", 5}};
    const int botRuns = ownRuns(), playerRuns = playersRuns();
    // It is agreed that the bot's tap is at least two frames worse if the player's batter is elegant, even if the bot is far behind.
    const bool isElegant = runner().HumanPlayerView->SelectedBatter().CardCategory == Logic::CardCharacterCategory::Elegant_Batters;
    int way;
    if (i >= 4 && botRuns + 2 >= playerRuns) way = NextInt(ThreeWorse, FiveWorse + 1);
    else if (isElegant || botRuns + 2 >= playerRuns) way = NextInt(TwoWorse, ThreeWorse + 1);
    else if (botRuns + 6 >= playerRuns) way = NextInt(Same, TwoWorse + 1);
    else way = NextInt(Perfect, Same + 1);
    const auto& [name, by] = ways[way];
    Log::Info(std::string("ControlledBotPlayerView.prepareHitShotForBotLoseRound => ") + name);
    return way == Perfect ? 0 : further(frames, by);
}

int ControlledBotPlayerView::betterThan(int frames, std::size_t i) const {
    enum { TwoBetter, OneBetter, Perfect, Same, TwoWorse };
    static constexpr const char* names[] = {"2 frame better timing", "1 frame better timing", "Perfect Timing", " Match Player Timing",
                                            "2 frame worse timing"};
    const int botRuns = ownRuns(), playerRuns = playersRuns();
    int way;
    if (i >= 1 && botRuns > playerRuns + 6) way = NextInt(Same, TwoWorse + 1);
    else if (i >= 4 && botRuns <= playerRuns) way = NextInt(TwoBetter, OneBetter + 1);
    else way = NextInt(TwoBetter, Perfect + 1);
    Log::Info(std::string("ControlledBotPlayerView.prepareHitShotForBotWinRound => ") + names[way]);
    switch (way) { // `TwoBetter` and `OneBetter` improve only late taps
    case TwoBetter: return frames > 2 ? frames - 2 : std::min(frames, 0);
    case OneBetter: return frames > 0 ? frames - 1 : frames;
    case Perfect: return 0;
    case Same: return frames;
    default: return further(frames, 2);
    }
}

}
