/*
 * Runs the parts of an opponent's turn that bots share and reports them to the server as packets.
 * A bot that bats calls `makeBall`, then gives `play` a coroutine that runs `strikeBall`,
 * `sendStrike`, `scoreOf` and `sendScore` in this order. `_currentOverData` must be filled for the
 * over beforehand, as it supplies delivery, timing and side by the index `Ball::Source`.
 * `_ballsBegun` and `_overScores` tie the balls to the end of the over: `ValidateEndOfPlayerOver`
 * holds its packet back until each begun ball has a score and the score model has caught up.
 */
#include "view/game/opponents/base_bot_player_view.h"
#include "logic/core/globals.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/ball_flight.h"
#include "logic/game/ball/batting_action_helper.h"
#include "logic/game/ball/cricket_batting_calculations.h"
#include "logic/game/ball/cricket_gameplay_hit_ball.h"
#include "logic/game/ball/tap_clock.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/opponents/ai_bowler_selection_algorithm.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "tech/general/random.h"
#include "view/game/ball/hit_ball_physical.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/sides/human_player_view.h"

namespace View {

using Logic::BattingShotResult;
using Logic::BowlerHand;
using Logic::ModeType;
using Logic::RoundScore;
using Logic::ScoreType;
using Tech::New;
using Tech::NextFrame;
using Tech::Routine;
namespace Log = Tech::Log;

static constexpr std::uint32_t LessonBowler = 37; // card that bowls to the player in the practice lesson

// The base class is initialised before the members, so `server` is still usable for
// `PacketManager()` and is moved only afterwards. `_selectionData` is a copy, so later changes to
// the lobby's model don't reach this bot.
BaseBotPlayerView::BaseBotPlayerView(Ref<Logic::PlayerData> playerData, Ref<Logic::IServer> server, ModeType modeType, std::string name)
    : WendrockPlayerView(std::move(playerData), server->PacketManager(), std::move(name)), Server(std::move(server)), _modeType(modeType),
      _selectionData(Logic::Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->OpponentSelectionData),
      _scoreGenerator(Logic::ScoreGeneratorFactory::Create(modeType)) {}

HumanPlayerView& BaseBotPlayerView::human() const { return dynamic_cast<HumanPlayerView&>(*runner().HumanPlayerView); }
std::uint32_t BaseBotPlayerView::ballsAnOver() const { return runner().GameModel.Mode().NumberOfRounds; }

Routine BaseBotPlayerView::LoadGame() {
    co_await NextFrame();
    // In the tutorial `_localBotHitBall` stays null, so `strikeBall` and `scoreOf` must not run
    // there.
    if (_modeType != ModeType::Tutorial) {
        _localBotHitBall =
            AddDependant(New<Logic::CricketGameplayHitBall>(AddDependant(New<HitBallPhysical>(*Scope, HitBallPhysical::Key::HitBallObj_Bot))));
        const auto content = Scope->Load();
        co_await content;
        _localBotHitBall->Setup();
    }
    Server->Send(Logic::ReadyForGame{});
    Log::Info("BaseBotPlayerView.LoadGame => done");
}

// ---- picks

/// Returns the deck index of the bowler: as recorded, otherwise the best bowler who may bowl.
std::size_t BaseBotPlayerView::chooseBowler(std::uint32_t over) const {
    const auto& deck = PlayerData->CardDeck;
    const auto& order = _selectionData.BowlerSelectionOrderIndicies;
    // `over` counts from 1. With two recorded entries, over 2 takes `order[1]`, and over 3 falls
    // through to the algorithm.
    if (order.size() >= over) return order[over - 1];
    const auto& game = runner().GameModel;
    const auto& batter = *runner().HumanPlayerView;
    return Logic::AIBowlerSelectionAlgorithm::GetSelectBowlerIndexForOver(
        false, deck, GetPreviousBowlerIDs(), batter.SelectedBatterID, batter.SelectedBatterLevel, over,
        GameModel->GameScorerModel().GetScoreForPlayer(*batter.PlayerData).get(), game.Settings->StadiumData->ID, game.Mode().GetRestOversForMode());
}

Routine BaseBotPlayerView::SelectBowlersForOver(std::uint32_t over) {
    Log::Info("BaseBotPlayerView.SelectBowlersForOver => Start bowler select");
    if (over > 1) co_await Tech::Milliseconds(1500); // the player still sees the result of the last over
    co_await NextFrame();
    if (_modeType == ModeType::Tutorial) {
        SelectedBowlerID = LessonBowler;
        SelectedBowlerLevel = 1;
    } else {
        // The timings repeat: with two of them, over 3 uses the first again, as (3 - 1) % 2 = 0.
        // Without timings the bot takes 3 seconds.
        const auto thinking = NewTimerInSeconds(secondsFor(_selectionData.BowlerSelectionTimings, over, 3));
        co_await EndOf(thinking);
        const auto& deck = PlayerData->CardDeck;
        // Chosen after the pause, so the algorithm sees the human's batter and score as they are
        // now. Card IDs and levels are parallel lists, so one index serves both.
        const auto slot = chooseBowler(over);
        SelectedBowlerID = deck.CharacterDeckCardIDs[slot];
        SelectedBowlerLevel = deck.CharacterDeckLevels[slot];
    }
    // Calls the override below, which also sends the packet; ID and level must be set by now.
    ValidateSelectedBowler(runner().GameModel.Mode());
}

void BaseBotPlayerView::ValidateSelectedBowler(const Logic::GameMode& mode) {
    WendrockPlayerView::ValidateSelectedBowler(mode);
    Server->Send(Logic::BowlerSelectionData{PlayerData->PlayerSessionID, SelectedBowlerID, SelectedBowlerLevel});
}
void BaseBotPlayerView::ValidateSelectedBat(const Logic::GameMode& mode) {
    WendrockPlayerView::ValidateSelectedBat(mode);
    Server->Send(Logic::BatSelectionData{PlayerData->PlayerSessionID, SelectedBatterID, SelectedBatterLevel});
}

void BaseBotPlayerView::chooseBatter(std::uint32_t card, const char* who) {
    const auto& deck = PlayerData->CardDeck;
    SelectedBatterID = card;
    // With the cards 7, 12 and 30, card 12 is found at index 1 and gets the second level. If the
    // card isn't found, the level of the previous selection stays.
    const auto place = std::find(deck.CharacterDeckCardIDs.begin(), deck.CharacterDeckCardIDs.end(), card);
    if (place != deck.CharacterDeckCardIDs.end()) // only a scripted bot can lack the card, if `debug.DefaultGameMode` brings it into a later match
        SelectedBatterLevel = deck.CharacterDeckLevels[static_cast<std::size_t>(place - deck.CharacterDeckCardIDs.begin())];
    Log::Info(std::string(who) + ".SelectBatForOver => Set opponent bat as " + std::to_string(card));
    ValidateSelectedBat(runner().GameModel.Mode());
}

// ---- balls

Routine BaseBotPlayerView::PrepareForStartOfOver(std::uint32_t) {
    // `Ball::Number` restarts at 1 in each over. A score left from the last over would make `play`
    // believe that a failed ball had already been scored.
    _ballsBegun = 0;
    _overScores.clear();
    co_await NextFrame();
}

BaseBotPlayerView::Ball BaseBotPlayerView::makeBall(const Logic::CardCharacter& bowler, std::uint32_t round) {
    Ball ball;
    ball.Round = round;
    const bool isSuperBall = runner().GameModel.InSuperBall;
    // Outside a super ball, round 3 reads index 2 of the over's lists.
    ball.Source = isSuperBall ? Tech::Random::NextUInt(ballsAnOver()) : round - 1;
    if (!isSuperBall) ball.ScoreSecond = _currentOverData.OverHitTimings[ball.Source];
    // Two lookups: the over stores a position in the bowler's own list of deliveries, and that
    // list gives the ID of the flight. The ball only points to the flight and doesn't own it.
    ball.Delivery = &Logic::AllBowlingFlights::BowlingFlights().At(bowler.DeliveryIDs.at(_currentOverData.BallArray.at(ball.Source)));
    // Counted after the checked lookups above. If one of them throws, no ball has begun, and the
    // end of the over doesn't wait for a score that nobody will send.
    ball.Number = ++_ballsBegun;
    return ball;
}

void BaseBotPlayerView::miss(Ball& ball, const Ref<const Logic::BattingAction>& shot, float offset, BattingShotResult result, bool isOut) {
    Log::Warning("The bot misses: " + Engine::NameOf(result));
    ball.IsOut = isOut;
    // A miss never launches the invisible ball. `scoreOf` looks at `isOut` only if the launch has
    // no positive force.
    ball.Launch = Logic::CricketBattingCalculations::GetMissLaunchData(*ball.Delivery, offset, shot, result, isOut);
}

void BaseBotPlayerView::strikeBall(Ball& ball) {
    using namespace Logic::CricketBattingCalculations;
    const auto& over = _currentOverData;
    const auto& delivery = *ball.Delivery;
    // A positive offset is a late tap, a negative one an early tap. At 30 frames a second, 3
    // frames give 0.1 s.
    const float offset = static_cast<float>(over.BotScoreTimings[ball.Source]) * Logic::TapClock::FrameSeconds;
    // Even in a recorded over, the action ID 0 means that this ball has no recorded shot, so one
    // is picked to suit the delivery.
    const bool isRecorded = over.OverFound && over.BattingActionArray[ball.Source] != 0;
    const auto shot = isRecorded
                          ? Logic::BattingActionHelper::GetBattingActionForID(*GameModel, over.BattingActionArray[ball.Source])
                          : Logic::BattingActionHelper::GetBattingAction(*GameModel, SelectedBatter(), delivery.BattingStrikeZone, delivery.BallType);
    // Empty means no tap and "l" means left; any other text counts as right.
    const auto& side = over.ShotSelectionArray[ball.Source];
    if (side.empty()) return miss(ball, shot, offset, BattingShotResult::NoShot, delivery.LeaveShotDismissal);
    if (!(side == "l" ? delivery.CanHitLeft : delivery.CanHitRight))
        return miss(ball, shot, offset, BattingShotResult::WrongDirection, delivery.WrongShotDismissal);

    const int skill = SkillDifference();
    const int force = ForceSkillDifference();
    // The range is the whole window around the perfect moment. A range of 0.2 s allows 0.1 s on
    // either side, and a tap exactly on the edge still hits.
    const float half = Logic::BatterStats::GetCurrentTimingRange(skill) * 0.5f;
    if (std::abs(offset) > half)
        return miss(ball, shot, offset, offset > 0 ? BattingShotResult::LateMiss : BattingShotResult::EarlyMiss, delivery.LeaveShotDismissal);
    const auto release = Logic::BallFlight::ReleasePoint(delivery.BallHand, delivery.DeliveryApproach);
    const bool isLeftHanded = SelectedBatter().BattingHand == BowlerHand::Left;
    ball.Launch =
        isRecorded ? GetLaunchData(*GameModel, delivery, offset, shot, over.ShotAngleArray[ball.Source], release, skill, force)
                   : GetLaunchData(*GameModel, delivery, offset, shot,
                                   isLeftHanded ? BatterPhysical::BatterSpawnPos_Left : BatterPhysical::BatterSpawnPos_Right, release, skill, force);
    // One ball object serves all shots, so `scoreOf` must read its hits before the next launch.
    _localBotHitBall->ResetBall(false, false);
    _localBotHitBall->LaunchBall(ball.Launch);
}

void BaseBotPlayerView::play(Routine routine, const Ball& ball, const Logic::BallFuture& future) {
    // The lambda holds its own copy of the ball from before the shot. That is enough, because the
    // substitute score needs only `Round` and `Number`.
    On(NewCoroutine(std::move(routine), true, "RunRound")->BrokenOff, [this, ball, future] {
        if (future->IsDeleted()) return;
        // If the error came after the score was sent, that score stands and no second one goes
        // out.
        if (!_overScores.contains(ball.Number)) sendScore(ball, {});
        future->SetValue(_overScores.at(ball.Number));
    });
}

RoundScore BaseBotPlayerView::scoreOf(const Ball& ball) const {
    if (ball.Launch.hitForce <= 0) return {_scoreGenerator->GenerateScore(ball.IsOut ? ScoreType::Wicket : ScoreType::Zero), ball.IsOut};
    const int runs = _scoreGenerator->GenerateScore(_localBotHitBall->GetTriggerHitValues());
    if (runs < 4) _localBotHitBall->ignoreTriggersAfterRoundEnd();
    return {runs, false};
}

void BaseBotPlayerView::sendStrike(const Ball& ball) {
    const auto& launch = ball.Launch;
    // Needs the launch data from `strikeBall`. A launch without a batting action is reported with
    // the ID 0.
    Server->Send(Logic::PlayerBallStrike{PlayerData->PlayerSessionID, launch.strikeTimeOffset, launch.TopDownHitAngle,
                                         static_cast<std::uint32_t>(launch.battingAction ? launch.battingAction->BatActionID : 0), ball.Delivery->ID,
                                         SkillDifference(), ForceSkillDifference(), _currentOverData.ShotSelectionArray[ball.Source]});
}

void BaseBotPlayerView::sendScore(const Ball& ball, const RoundScore& score) {
    Log::Info("BaseBotPlayerView.RunRound => RoundScore: " + score.ToString());
    // Keyed by `Number`, because a super ball may share its `Round` with an earlier ball and would
    // overwrite that score.
    _overScores[ball.Number] = score;
    Server->Send(Logic::PlayerRoundScore{PlayerData->PlayerSessionID, ball.Round, score});
}

Routine BaseBotPlayerView::waitForSecond(int second) {
    while (true) {
        const auto clock = human().TotalOverTimer;
        // A missing or deleted clock ends the wait, so the bot can't hang once the player's over
        // is finished. Second 0, as for super balls, passes at once.
        if (!clock || clock->IsDeleted() || clock->ElapsedTimeInSeconds() >= static_cast<float>(second)) co_return;
        co_await NextFrame();
    }
}

Routine BaseBotPlayerView::waitForReplay() {
    while (human().SplitScreenSequence->SequenceIsRunning()) co_await NextFrame();
}

Routine BaseBotPlayerView::waitForSuperBall() {
    if (!runner().GameModel.InSuperBall) co_return;
    co_await waitForReplay();
    // Created only after the replay, so the pause counts in full from its end.
    const auto suspense = NewTimerInSeconds(HumanPlayerView::SuperBallWaitSeconds);
    co_await suspense;
}

void BaseBotPlayerView::OnNetworkMessageReceived(const Tech::Networking::NetworkMessage& message) {
    WendrockPlayerView::OnNetworkMessageReceived(message);
    if (Logic::TypeOf(*message.Packet) != Logic::PacketType::PlayerBallStrike) return;
    const auto strike = Logic::Read<Logic::PlayerBallStrike>(*message.Packet);
    // `sendStrike` doesn't tell the listeners itself; they hear of the bot's shot when its packet
    // arrives here.
    if (strike.PlayerSessionID != PlayerData->PlayerSessionID) return;
    Log::Info(PlayerData->PlayerName + " => Received PlayerBallStrikeOacket: " + message.Packet->ToString());
    NotifyListenersOfBallStrike(strike);
}

// ---- the end of an over

Routine BaseBotPlayerView::ValidateEndOfPlayerOver(std::uint32_t over) {
    if (_modeType == ModeType::Tutorial) co_return;
    if (runner().GameModel.InSuperBall) {
        co_await NextFrame();
    } else {
        // Tests the over's last ball. With 6 balls an over and a disconnect at ball 10, over 1
        // (ball 6) is reported, but over 2 (ball 12) is not.
        if (isSilentFrom(over * ballsAnOver())) co_return;
        co_await waitForSecond(_currentOverData.OverHitTimings.back());
        while (!human().DoingEarlyRoundEnds && human().SplitScreenSequence->SequenceIsRunning()) co_await NextFrame();
    }
    const auto score = GameModel->GameScorerModel().GetScoreForPlayer(*PlayerData);
    // Waits until the scores of all balls have been sent, and have arrived in the score model.
    while (_overScores.size() < _ballsBegun || score->GetRoundScoresForOver(over).size() < _overScores.size()) co_await Tech::Milliseconds(100);
    // Read again after the wait, so that the packet includes the scores that arrived last.
    const auto scores = score->GetRoundScoresForOver(over);
    Log::Info("Send end of over bot score with score " + std::to_string(score->ScoreForCurrentOver()) + " and score count at " +
              std::to_string(scores.size()));
    Server->Send(Logic::EndOfPlayerOver{PlayerData->PlayerSessionID, over, scores});
}

Routine BaseBotPlayerView::CheckGameReadyToContinue(std::uint32_t over) {
    if (isSilentFrom(over * ballsAnOver())) co_return;
    // The match shouldn't continue while the player still watches the replay.
    co_await waitForReplay();
    const auto packet = Logic::ToPacket(Logic::ReadyToContinueGame{PlayerData->PlayerSessionID, over});
    Server->SendPacket(packet);
    Log::Info("BaseBotPlayerView.CheckGameReadyToContinue => Send ready to continue packet: " + packet->ToString());
}

}
