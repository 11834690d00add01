/*
 * Plays the bot's side of a match, over by over. Before an over, it asks the web service for a
 * batter and a prepared over, and invents an over if the reply is missing, unreadable or names a
 * card that may not bat. The result stays in `_currentOverData`, from which the balls then take
 * their shots and scores. So the selection must be complete before the first ball is bowled, and
 * the data must stay unchanged until the finished over has been logged and, if it wasn't a
 * recording, sent to the service.
 */
#include "view/game/opponents/local_bot_player_view.h"
#include "engine/core/app.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/opponents/ghost_data.h"
#include "logic/game/player_standings.h"
#include "logic/game/style_codes.h"
#include "logic/meta/meta_data.h"
#include "tech/general/maths.h"
#include "view/game/sides/human_player_view.h"

namespace View {

using Logic::OpponentRunOverData;
using Logic::RoundScore;
using Tech::NextFrame;
using Tech::Routine;
namespace Log = Tech::Log;

namespace {

/// Maximum time in seconds in which the bot picks its batter. The player's time for his own pick ends at the same moment.
constexpr float LongestPick = Logic::PickSteps::SecondsBeforeBatter + Logic::PickSteps::SecondsForPick;

/// Reads an over from the web service's reply. Without a readable reply, returns an over that can't be played.
OpponentRunOverData readOver(const Logic::RemoteDataResponse& reply) {
    if (reply.Result != Logic::RemoteDataResult::Success) return {};
    // An error halfway through discards the partly filled over, so that no mixture of read and
    // default values is played.
    try {
        OpponentRunOverData over;
        Logic::RemoteDataWebRequestHelper::HandleFromJsonResponse(reply.JsonData,
                                                                  [&](OrvaneFramework::IDeserialiser& from) { over.Deserialise(from); });
        return over;
    } catch (const std::exception& error) {
        Log::Warning(std::string("The over that came can't be read: ") + error.what());
        return {};
    }
}
}

// Returns positions instead of card IDs, because the deck keeps IDs and levels in separate lists
// with the same order. With the deck 11, 12, 13, 14, the bowler 12 and an earlier batter 11, the
// result is 2 and 3.
std::vector<std::size_t> LocalBotPlayerView::freeSlots() const {
    std::vector<std::size_t> slots;
    const auto used = GetPreviousBatIDs();
    const auto& cards = PlayerData->CardDeck.CharacterDeckCardIDs;
    for (std::size_t slot = 0; slot < cards.size(); ++slot)
        if (cards[slot] != SelectedBowlerID && std::find(used.begin(), used.end(), cards[slot]) == used.end()) slots.push_back(slot);
    return slots;
}

// The human player bowls in this over and the bot bats. So the bowler, trophies and win rates are
// the human's, while the batters and the number of rounds won are the bot's.
std::string LocalBotPlayerView::buildRequest(std::uint32_t over) const {
    const auto& data = *Logic::MetaData::Instance;
    const auto& game = runner().GameModel;
    const auto& player = *runner().HumanPlayerView;
    const auto& bowler = player.SelectedBowler();
    std::vector<std::uint32_t> ids, levels, styles;
    std::vector<std::string> hands;
    // The four lists run parallel. If slots 0 and 2 are free, the card of slot 2 becomes entry 1
    // in each list, so its level must be looked up by slot.
    for (const auto slot : freeSlots()) {
        const auto& card = *data.CardCharacterData.At(PlayerData->CardDeck.CharacterDeckCardIDs[slot]);
        ids.push_back(card.ID);
        levels.push_back(PlayerData->CardDeck.CharacterDeckLevels[slot]);
        hands.emplace_back(card.BattingHand == Logic::BowlerHand::Left ? "l" : "r");
        styles.push_back(std::max(Logic::StyleCodes::OfBatter(card), 1u)); // sends an unknown style as 1, the standard style
    }
    // The search limits come from the stadium for the player's level, which can differ from the
    // one played in. If there is none, the match's own stadium supplies them.
    const auto highest = data.StadiumAt(Logic::StadiumsDataModel::PlayerLevel());
    const auto& bounds = highest ? *highest : *game.Settings->StadiumData;
    const auto ownScore = GameModel->GameScorerModel().GetScoreForPlayer(*PlayerData);
    return Logic::RemoteDataWebRequestHelper::BuildJsonRequest([&](OrvaneFramework::ISerialiser& to) {
        to.WriteUInt(game.Settings->StadiumData->ID, "StadiumID");
        to.WriteUInt(bowler.ID, "BowlerID");
        to.WriteUInt(player.SelectedBowlerLevel, "BowlerLevel");
        to.WriteUIntArray(ids, "BatterIDArray");
        to.WriteUIntArray(levels, "BatterLevelArray");
        to.WriteStringArray(hands, "BatterHandArray");
        to.WriteUIntArray(styles, "BatterStyleArray");
        to.WriteInt(static_cast<std::int32_t>(bowler.CardCategory), "BowlerCategory");
        to.WriteUInt(Logic::StyleCodes::OfBowler(bowler), "BowlerStyle");
        to.WriteInt(player.PlayerData->PlayerTrophiesCount, "TrophyCount");
        to.WriteUInt(bounds.SearchRangeAbove, "TrophyRangeAbove");
        to.WriteUInt(bounds.SearchRangeBelow, "TrophyRangeBelow");
        to.WriteInt(static_cast<std::int32_t>(bounds.WinRateMinPercentage), "WinRateMinPercentage");
        to.WriteInt(static_cast<std::int32_t>(bounds.WinRateMaxPercentage), "WinRateMaxPercentage");
        to.WriteFloat(Logic::Saved<Logic::StatsDataModel>()->RecentWinRate(), "RecentWinRate");
        to.WriteFloat(Logic::Saved<Logic::StatsDataModel>()->WinPercentage, "PlayerWinRate");
        to.WriteUInt(static_cast<std::uint32_t>(game.Settings->MatchmakingBracketType), "MatchType");
        // Both "round" fields count overs here, not balls.
        to.WriteUInt(over, "CurrentRound");
        to.WriteUInt(game.Settings->StadiumData->BestOf, "MaxRounds");
        to.WriteInt(Logic::PlayerGameStandings::getTotalRoundsWon(*ownScore), "OpponentWinCount");
        to.WriteBool(game.Settings->MatchmakingBracketType == Logic::MatchMakingBracketType::ManagedMatch, "IsManagedMatch");
        to.WriteString(Engine::App::Version(), "AppVersion");
    });
}

// The timers start before the request, so waiting for the service counts towards the bot's
// thinking time: with 8 s of thinking and a reply after 3 s, the bot picks 5 s later. `patience`
// only limits the wait for the reply.
Routine LocalBotPlayerView::SelectBatForOver(std::uint32_t over) {
    co_await NextFrame();
    const auto thinking = NewTimerInSeconds(secondsFor(_selectionData.BatterSelectionTimings, over, 5) + Logic::PickSteps::SecondsBeforeBatter);
    const auto patience = NewTimerInSeconds(LongestPick);
    const auto reply = AddDependant(Logic::RemoteDataWebRequestHelper::MakeGetRequestAsync(buildRequest(over), "over"));
    while (!reply->IsDeleted() && !patience->IsDeleted()) co_await NextFrame();

    _currentOverData = readOver(reply->Value);
    const auto free = freeSlots(); // can be empty if a forged deck contains the same card several times
    const auto& deck = PlayerData->CardDeck.CharacterDeckCardIDs;
    // The service's choice counts only if its card is still free. Otherwise, an earlier batter or
    // the bot's own bowler could bat.
    const bool canBat = std::ranges::any_of(free, [&](auto slot) { return deck[slot] == _currentOverData.SelectedBatterID; });
    // An invented over uses the first free card, or slot 0 if none is free. The deck itself must
    // not be empty.
    if (!canBat || !_currentOverData.CanBePlayed(ballsAnOver()))
        _currentOverData = OpponentRunOverData::Invent(deck[free.empty() ? 0 : free.front()], ballsAnOver());
    co_await EndOf(thinking);

    const auto& card = *Logic::MetaData::Instance->CardCharacterData.At(_currentOverData.SelectedBatterID);
    // True for an over from a version below 1.6.1, such as 1.6.0, but not for 1.6.1 itself.
    const bool isOld = Tech::VersionChecker::IsVersionGreaterThan("1.6.1", _currentOverData.AppVersion);
    _currentOverData.FitTo(card.BattingHand, isOld);
    chooseBatter(card.ID, "BaseBotPlayerView");
}

// Returns before the ball has been played; the score arrives later through the future. The over's
// lists are read at `ball.Source`, not at `ball.Round`.
Logic::BallFuture LocalBotPlayerView::runRound(const Logic::CardCharacter* bowler, const Logic::BowlingAction*, std::uint32_t round) {
    Log::Info("LocaBotPlayerView.RunRound => Start round");
    const auto future = NewFuture<RoundScore>("Future: RunRound");
    auto ball = makeBall(*bowler, round);
    // Without a recording, the bot chooses a side on which the ball can be hit.
    if (!_currentOverData.OverFound && !_currentOverData.ShotSelectionArray[ball.Source].empty())
        _currentOverData.ShotSelectionArray[ball.Source] = ball.Delivery->CanHitLeft ? "l" : "r";
    play(playBall(ball, future), ball, future);
    return future;
}

Routine LocalBotPlayerView::playBall(Ball ball, Logic::BallFuture future) {
    co_await waitForSuperBall();
    // Converts the ball's number within the over to its number within the match: with six balls an
    // over, ball 3 of over 2 is 3 + 1 * 6 = 9. If the bot is silent, the future gets no value
    // here.
    if (isSilentFrom(ball.Round + (runner().GameModel.CurrentOver - 1) * ballsAnOver())) co_return;
    Log::Info("LocalBotPlayerView.runRound => Round " + std::to_string(ball.Round));
    co_await NextFrame();
    const auto clock = human().TotalOverTimer;
    const int runs = _currentOverData.BallScoreArray[ball.Source];
    RoundScore score{runs, runs < 0}; // as recorded
    // If the over's time is up, sends the score immediately. Otherwise, the player would win while the bot still bats.
    if (!clock || clock->IsDeleted() || human().DoingEarlyRoundEnds) {
        sendScore(ball, score);
        if (!future->IsDeleted()) future->SetValue(score);
        co_return;
    }
    strikeBall(ball);
    constexpr float Travel = 5; // seconds until a hit ball has reached the boundary or stopped
    // With a clock of 40 s, `latest` is 35. A ball due at second 36 keeps its recorded score,
    // while one due at second 20 gets 5 s to travel and is then scored by `scoreOf`.
    const float latest = clock->DurationInSecnods() - Travel;
    // The over would end before the ball has stopped, so the recorded score counts. Agreed, although `CanBePlayed` accepts no over with such a ball.
    if (static_cast<float>(ball.ScoreSecond) >= latest) {
        Log::Warning("Set early score because " + std::to_string(ball.ScoreSecond) + " >= " + Engine::ToText(latest));
    } else {
        const auto travel = NewTimerInSeconds(Travel, "Hit Ball Travel Timer");
        co_await travel;
        score = scoreOf(ball);
    }
    // The ball may have stopped before its recorded moment. Waiting for this moment keeps the bot
    // at the recording's pace. The strike is sent before the score that belongs to it.
    co_await waitForSecond(ball.ScoreSecond);
    sendStrike(ball);
    sendScore(ball, score);
    co_await waitForRoundScore(ball.Round, future);
}

Routine LocalBotPlayerView::ValidateEndOfPlayerOver(std::uint32_t over) {
    co_await BaseBotPlayerView::ValidateEndOfPlayerOver(over);
    // The product is the match number of the over's last ball, for example 12 for over 2 with six
    // balls an over.
    if (runner().GameModel.InSuperBall || isSilentFrom(over * ballsAnOver())) co_return; // a silent bot doesn't finish its over
    logOver(over);
    if (!_currentOverData.OverFound) sendInventedOver(over);
}

/// Reports to analytics how closely the over matched its recording.
void LocalBotPlayerView::logOver(std::uint32_t over) const {
    const auto& stadium = *runner().GameModel.Settings->StadiumData;
    const int runs = GameModel->GameScorerModel().GetScoreForPlayer(*PlayerData)->GetScoreForOverWithoutSuperBall(over, ballsAnOver());
    Logic::AnalyticsUtility::LogGhostRoundScore(_currentOverData.OverFound, _currentOverData.RoundScore, runs, static_cast<int>(stadium.Order),
                                                stadium.NameInEnglish());
}

/// Sends an over that isn't a recording to the web service.
void LocalBotPlayerView::sendInventedOver(std::uint32_t over) const {
    if (!Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingComplete()) return;
    Logic::GhostOverData data(*this, runner().GameModel, over);
    // Negative trophies are raised to 0 before the conversion, because they would wrap: -5 would
    // become 4294967291.
    data.Trophies = static_cast<std::uint32_t>(std::max(PlayerData->PlayerTrophiesCount, 0));
    data.BallArray = _currentOverData.BallArray;
    data.TimingArray = _currentOverData.BotScoreTimings;
    data.OverTimingArray = _currentOverData.OverHitTimings;
    data.ShotSelectionArray = _currentOverData.ShotSelectionArray;
    // Angles and actions aren't copied from the over. Their lists are only brought to one entry
    // per ball.
    data.ShotAngleArray.resize(ballsAnOver());
    data.BatActionArray.resize(ballsAnOver());
    data.IsPlayer = false;
    data.Send();
}

}
