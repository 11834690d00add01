/*
 * Runs the steps of match creation that the derived creators share. `CreateGame` makes the result
 * future, starts the derived class's search coroutine and returns the future, through which the
 * runner or an error arrives. Success, a failed connection, a broken-off search and a disconnect
 * all end in `setCreateGameFutureIfPossible`, so the first of them decides the result. The search
 * fills the list of players, from which `OnAllPlayersDataReceived` then builds the views and the
 * runner.
 */
#include "logic/game/opponents/base_client_game_creator.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/game/game_logger.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/lobby_screen_model.h"

namespace Logic {

using Engine::Ref;
using Tech::WendrockException;
using Tech::Log::Warning;

BaseClientGameCreator::BaseClientGameCreator(Ref<IServer> server, Ref<Logic::PlayerData> playerData, Ref<Logic::GameSettings> gameSettings,
                                             Ref<IPlayerViewFactory> playerViewFactory, std::int32_t playerTrophyCount)
    : Server(std::move(server)), PlayerData(std::move(playerData)), GameSettings(std::move(gameSettings)),
      PlayerViewFactory(std::move(playerViewFactory)), PlayerTrophyCount(playerTrophyCount) {
    On(Server->PacketManager().ClientDisconnected, [this] { onClientDisconnected(); });
}

static auto placeOf(const Players& players, const Logic::PlayerData& player) {
    // Compares the records, not the pointers, so a player is also found through another copy of
    // his data, such as one read from a packet.
    return std::ranges::find_if(players, [&](const auto& other) { return *other == player; });
}

void BaseClientGameCreator::AddPlayer(const Ref<Logic::PlayerData>& player) {
    if (placeOf(_players, *player) != _players.end())
        throw WendrockException("Attempting to add player that is already in Players list: " + player->ToString());
    _players.push_back(player);
    // Raised after the list has changed, so listeners already find the new player in `Players`.
    PlayerJoinedLobby.Raise(*player);
}

void BaseClientGameCreator::RemovePlayer(const Logic::PlayerData& player) {
    const auto place = placeOf(_players, player);
    if (place == _players.end()) throw WendrockException("Attempting to remove player that is not in Players list: " + player.ToString());
    // This reference keeps the record alive for the listeners. `erase` destroys the list's own
    // reference and invalidates `place`.
    const auto leaving = *place;
    _players.erase(place);
    PlayerLeftLobby.Raise(*leaving);
}

GameFuture BaseClientGameCreator::CreateGame() {
    // The future must exist before the search starts, because every outcome of the search is
    // written to it.
    _createGameFuture = NewFuture<GameCreationResult>("Future: CreateGame");
    Tech::Log::Info("ClientGameCreator.CreateGame");
    const auto isConnected = NewFuture<bool>("Future: CreateGame");
    const auto search = NewCoroutine(createOrJoinRoom(isConnected));
    // otherwise, the lobby could wait forever after an exception
    On(search->BrokenOff, [this] { setCreateGameFutureIfPossible({ServerError::TimedOut_Server, nullptr}); });
    On(isConnected->Arrived, [this](bool is) { onConnectionResult(is); });
    return _createGameFuture;
}

void BaseClientGameCreator::onConnectionResult(bool isConnected) {
    // Success needs no action here: the runner is delivered later, by `OnAllPlayersDataReceived`
    // or by an override of this method.
    if (!isConnected) setCreateGameFutureIfPossible({ServerError::TimedOut_Server, nullptr});
}

void BaseClientGameCreator::setCreateGameFutureIfPossible(GameCreationResult result) {
    if (_createGameFuture->HasValueBeenSet)
        return Warning("Future Game data has not been set. The client should be handling a server error.");
    _createGameFuture->SetValue(std::move(result));
}

void BaseClientGameCreator::onClientDisconnected() {
    // Also covers a disconnect before `CreateGame`, when the future is still null and can't take a
    // result.
    if (!isCreating()) return Warning("Game Creator detected client disconnecting but game already created.");
    setCreateGameFutureIfPossible({ServerError::Disconnected, nullptr});
}

void BaseClientGameCreator::Delete() {
    // Keeps a repeated call from clearing the factory's data again.
    if (IsDeleted()) return;
    Warning("BotGameCreator.Delete");
    if (isCreating()) {
        Warning("BotGameCreator.Delete => Clear player data");
        PlayerViewFactory->ClearData();
    } else {
        Warning("Game Creator detected client disconnecting but game already created.");
    }
    Transient::Delete();
}

static Ref<PlayerDataModel> profile() { return Saved<PlayerDataModel>(); }

Ref<PlayerData> BaseClientGameCreator::localPlayer() { return profile()->GetPlayerData(); }

MatchmakingData BaseClientGameCreator::matchmakingData() const {
    const auto highest = MetaData::Instance->StadiumAt(StadiumsDataModel::PlayerLevel());
    const auto& own = *GameSettings->StadiumData;
    // If no highest stadium is found, the match's own stadium sets the range. Negative trophy
    // counts become 0 before the cast, because -1 would turn into 4294967295.
    return MatchmakingData::CreateFromStadiumData(own, highest ? *highest : own, static_cast<std::uint32_t>(std::max(0, PlayerTrophyCount)));
}

float BaseClientGameCreator::remainingMatchupSeconds() {
    const auto lobby = Globals::ScreenModels->GetDataModel<LobbyScreenModel>();
    // A bot timing of 8 with 3 seconds already searched gives 5. The bot's data must already be in
    // the lobby model, otherwise the timing of an earlier opponent is used.
    return lobby->OpponentSelectionData.BotMatchupTiming - static_cast<float>(lobby->LobbyMatchupTiming);
}

void BaseClientGameCreator::OnAllPlayersDataReceived() {
    Ref<GameRunner> runner;
    // Creating a runner also creates views, so this is skipped if an error has already been set.
    // The null runner is then never delivered, because the second result is ignored.
    if (!_createGameFuture->HasValueBeenSet) runner = CreateGameRunner(GameData{"", _players, GameSettings, -1});
    setCreateGameFutureIfPossible({ServerError::None, runner});
}

Ref<GameRunner> BaseClientGameCreator::CreateGameRunner(const GameData& gameData) {
    GameRunnerSettings settings{gameData.GameID, {}, nullptr, std::make_shared<GameLogger>()};
    bool hasBot = false;
    for (const auto& player : gameData.Players) {
        const auto view = PlayerViewFactory->Create(player);
        settings.PlayerViews.push_back(view);
        // The local player in the list may be a different object than `PlayerData`, so his view is
        // found by comparing the data. Only the other players are checked for being bots.
        if (Logic::PlayerData::AreEqual(view->PlayerData, PlayerData))
            settings.HumanPlayerView = view;
        else
            hasBot = hasBot || player->PlayerType == PlayerType::AI;
    }
    // `HumanPlayerView` starts as null and stays null if no player in the list equals
    // `PlayerData`.
    if (!settings.HumanPlayerView) throw std::logic_error("Something went wrong, we should always have a human view");
    if (hasBot && !gameData.Settings->Mode.UsesSinglePlayerRules()) {
        profile()->LastSeenBotID = gameData.UpdatedBotID;
        Globals::RemotePlayerData->SaveAsync();
    }
    return Tech::New<ClientGameRunner>(gameData.Settings, Server, std::move(settings), "Client Game Runner");
}

}
