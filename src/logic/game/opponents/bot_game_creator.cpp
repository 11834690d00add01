/*
 * Creates a match against a bot, which comes from a built-in profile or from the web service. The
 * search adds the local player, then the bot, waits for the rest of the apparent searching time
 * and lets the base class build the runner. The bot's data takes two paths: `AddPlayer` puts him
 * in the list of players, and the lobby model receives his picks and timings. The wait reads the
 * timing back from the lobby model, so `addBot` must run before it.
 */
#include "logic/game/opponents/bot_game_creator.h"
#include "logic/core/dev_log.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/game/pick_steps.h"
#include "logic/game/sides/peer_check.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/lobby_screen_model.h"

namespace Logic {

using Engine::Ref;
using Tech::Routine;
using BoolFuture = Ref<Tech::Future<bool>>;

static Ref<StatsDataModel> stats() { return Saved<StatsDataModel>(); }
static Ref<LobbyScreenModel> lobby() { return Globals::ScreenModels->GetDataModel<LobbyScreenModel>(); }

Routine BotGameCreator::createOrJoinRoom(BoolFuture isConnected) {
    // Must come before the web request, which reads the trophies of the first player in the list.
    addLocalPlayer();
    const bool isManaged = GameSettings->MatchmakingBracketType == MatchMakingBracketType::ManagedMatch;
    // With a limit of 4, managed matches use a scripted bot while the total is 0 to 3, and the web
    // service from 4 on. `FirstMatchMode` uses a scripted bot whatever the total is.
    if (GameSettings->Mode.Type == ModeType::FirstMatchMode || (isManaged && stats()->TotalMatches < MatchesAgainstControlledBots)) {
        Logic::DevLog("Total matches played  " + std::to_string(stats()->TotalMatches) + " < " + std::to_string(MatchesAgainstControlledBots));
        co_await AddLocalBotPlayer();
        isConnected->SetValue(true);
    } else {
        co_await AddBotPlayer(isConnected);
    }
    // Both branches have set the value by now. If it is false, only the local player is in the
    // list, so no match may be built.
    if (!isConnected->Value) co_return;

    const auto longest = static_cast<float>(GameSettings->StadiumData->BotFallbackMax) - static_cast<float>(lobby()->LobbyMatchupTiming);
    // The shorter time wins. If the bot's timing is 12, the stadium's maximum 10 and 4 seconds
    // have passed, the wait is min(8, 6) = 6 seconds. At 0 or less, the match is created at once.
    const auto wait = std::min(remainingMatchupSeconds(), longest);
    if (wait > 0) co_await Tech::Seconds(wait);
    OnAllPlayersDataReceived();
}

void BotGameCreator::addBot(const BotPlayerData& bot, const std::string& playerID) {
    // This raises `PlayerJoinedLobby` before the next line runs, so listeners still see the
    // previous opponent's selection data in the lobby model.
    AddPlayer(bot.ConvertToStandardPlayerData(playerID));
    lobby()->OpponentSelectionData = bot.ConvertToOpponentSelectionData();
}

Routine BotGameCreator::AddLocalBotPlayer() {
    co_await Tech::Seconds(0.5f);
    // Scripted bots don't pass through `readGhost` or `runBotDataValidation`, so whoever edits
    // their profiles must keep to the same limits.
    const auto bot = ControlledOpponentSelectionData::GetBotPlayerDataForMatch(static_cast<std::uint32_t>(stats()->TotalMatches));
    Tech::Log::Breadcrumb("ControlledBot = " + bot.PlayerName);
    addBot(bot, bot.BotID);
}

std::string BotGameCreator::buildGhostRequest() const {
    const auto& tables = *MetaData::Instance;
    const auto highest = tables.StadiumAt(StadiumsDataModel::PlayerLevel());
    // The trophy and win rate ranges come from the player's highest stadium, while `StadiumID`
    // below names the one he plays at now.
    const auto& range = highest ? *highest : *GameSettings->StadiumData;

    const auto write = [&](ISerialiser& request) {
        request.WriteUInt(GameSettings->StadiumData->ID, "StadiumID");
        request.WriteInt(Players().at(0)->PlayerTrophiesCount, "TrophyCount");
        // Rounds to two decimals: 0.4567 becomes 45.67, then 46, then 0.46.
        request.WriteFloat(std::nearbyint(stats()->WinPercentage * 100) / 100, "PlayerWinRate");
        request.WriteFloat(stats()->RecentWinRate(), "RecentWinRate");
        request.WriteUInt(static_cast<std::uint32_t>(GameSettings->MatchmakingBracketType), "MatchType");
        request.WriteUInt(range.SearchRangeAbove, "TrophyRangeAbove");
        request.WriteUInt(range.SearchRangeBelow, "TrophyRangeBelow");
        request.WriteInt(static_cast<std::int32_t>(range.WinRateMinPercentage), "WinRateMinPercentage");
        request.WriteInt(static_cast<std::int32_t>(range.WinRateMaxPercentage), "WinRateMaxPercentage");
        request.WriteBool(GameSettings->MatchmakingBracketType == MatchMakingBracketType::ManagedMatch, "IsManagedMatch");
    };
    return RemoteDataWebRequestHelper::BuildJsonRequest(write);
}

/// Limits the bot's search time to the first stadium's `BotFallbackMax`, and its pick times to the player's time for a pick.
static void runBotDataValidation(BotPlayerData& bot) {
    const auto longest = static_cast<std::int64_t>(MetaData::Instance->AllStadiums.at(0)->BotFallbackMax);
    // With a maximum of 10, a timing of 10 stays and 15 becomes 9. The signed 64-bit type lets a
    // maximum of 0 give -1 instead of wrapping; the bot then appears without a wait.
    if (bot.LobbyMatchupTiming > longest) bot.LobbyMatchupTiming = static_cast<std::int32_t>(longest - 1);
    // The loop goes over pointers because a list of the vectors themselves would hold copies, and
    // the changes would be lost.
    for (auto* timings : {&bot.BowlerSelectionTimings, &bot.BatterSelectionTimings})
        for (auto& seconds : *timings) seconds = std::min(seconds, PickSteps::SecondsForPick);
}

/// Returns a description of the first error in the bot's picks; empty if they are valid. Missing times are valid: the recorded match may have ended
/// before the picks, and the bot then uses default times.
static std::string findFaultOfPicks(const BotPlayerData& bot) {
    // The negated comparison also rejects NaN, for which `seconds < 0` would be false.
    for (const auto* timings : {&bot.BowlerSelectionTimings, &bot.BatterSelectionTimings})
        if (std::any_of(timings->begin(), timings->end(), [](float seconds) { return !(seconds >= 0); })) return "a pick before its time";
    const auto isBeyondDeck = [](std::uint32_t slot) { return slot >= PlayerCardDeck::NumberOfCharacterSlots; };
    return std::any_of(bot.BowlerSelectionIndicies.begin(), bot.BowlerSelectionIndicies.end(), isBeyondDeck) ? "a pick beyond its deck" : "";
}

/// Returns the bot's profile; nullopt if the reply contains no valid profile.
static std::optional<BotPlayerData> readGhost(const RemoteDataResponse& reply) {
    if (reply.Result != RemoteDataResult::Success) return {};
    BotPlayerData bot;
    std::string fault;
    // An exception from parsing becomes a fault like the others. It would otherwise break off the
    // search before `isConnected` is set.
    try {
        RemoteDataWebRequestHelper::HandleFromJsonResponse(reply.JsonData, [&bot](IDeserialiser& data) { bot.Deserialise(data); });
        // The first fault found is the one logged, and the picks are checked only if the deck has
        // none.
        fault = FindFaultOfDeck(bot.CardDeck);
        if (fault.empty()) fault = findFaultOfPicks(bot);
    } catch (const std::exception& error) {
        fault = error.what();
    }
    if (fault.empty()) return bot;
    Tech::Log::Warning("BotGameCreator.AddBotPlayer => No match against this ghost: " + fault);
    return {};
}

Routine BotGameCreator::AddBotPlayer(BoolFuture isConnected) {
    const auto request = buildGhostRequest();
    Logic::DevLog("Player stats: " + request);
    const auto reply = RemoteDataWebRequestHelper::MakeGetRequestAsync(request, "opponent");
    co_await reply;
    auto bot = readGhost(reply->Value);
    if (bot) {
        Logic::DevLog("Ghost player stats: " + reply->Value.JsonData);
        runBotDataValidation(*bot);
        // `Deserialise` doesn't set `BotID`, so the name serves as the player ID.
        addBot(*bot, bot->PlayerName);
    }
    // The service has replied, but the reply contains no valid opponent.
    if (!bot && reply->Value.Result == RemoteDataResult::Success) setCreateGameFutureIfPossible({ServerError::TimedOut_DataMissing, nullptr});
    // Must come last. On true, the bot is already in the list. On false, the base class reports
    // `TimedOut_Server`, which has no effect if the more specific `TimedOut_DataMissing` was set
    // first.
    isConnected->SetValue(bot.has_value());
}

}
