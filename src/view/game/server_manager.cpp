/*
 * Leads a match from its stadium to its game creator. The settings come first, because their mode
 * helps to decide which kind of server is created. Connecting is asynchronous: the caller gets a
 * future at once, while a coroutine checks the internet, creates the server, connects and
 * exchanges the handshake. The steps share `Server`, which is filled when an attempt creates it,
 * not when the connection succeeds, and emptied after a failure or disconnection. So callers must
 * wait for a successful answer before they ask for a game creator.
 */
#include "view/game/server_manager.h"
#include "engine/core/text.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/game/opponents/bot_game_creator.h"
#include "logic/game/opponents/client_game_creator.h"
#include "logic/game/opponents/room_game_creator.h"
#include "logic/game/opponents/single_player_game_creator.h"
#include "logic/game/opponents/tutorial_game_creator.h"
#include "logic/networking/connectivity.h"
#include "logic/networking/front_end_dev_options_logic.h"
#include "logic/networking/match_type_selector.h"
#include "view/core/dev_logs.h"
#include "view/core/device_capabilities.h"
#include "view/core/game_globals.h"
#include "view/core/quenbar_debug.h"
#include "view/game/sides/networked_player_view_factory.h"

namespace View {

using Engine::Ref;
using Logic::ConnectToServerResponse;
using Logic::Globals;
using Logic::MatchMakingBracketType;
using Logic::ModeType;
using Logic::ServerError;
using Logic::ServerType;
namespace Log = Tech::Log;

namespace {

/// Sent in the handshake with a server on this device, which accepts `LoopbackServer::LowestClientVersion` and higher versions.
constexpr std::uint32_t ClientVersion = 14;

/// True in a player's first matches, which are against scripted bots.
bool shouldUseBeginnerBot() {
    // Evaluated for the bracket and again in `kindFor`. Both answers agree only if the match count
    // and the debug settings don't change between creating the settings and connecting.
    return Logic::FrontEndDevOptionsLogic::Matchmaking && !GameGlobals::Debug->DisablePostTutorialBots &&
           Logic::Saved<Logic::StatsDataModel>()->TotalMatches < Logic::BotGameCreator::MatchesAgainstControlledBots;
}

bool isFirstMatchBot() {
    return !Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete() && !GameGlobals::Debug->DisablePostTutorialBots;
}

// The first condition that holds decides, so a streak outweighs the percentage: a player with a
// high win percentage on a losing streak gets `Assist_Streak`, not `Impede`.
MatchMakingBracketType calculateBracketType() {
    if (shouldUseBeginnerBot()) return MatchMakingBracketType::ManagedMatch;
    Logic::MatchTypeSelector selector;
    selector.CalculateWinPercentage();
    selector.CalculateCurrentStreak();
    if (selector.IsUserOnWinStreak()) return MatchMakingBracketType::Impede_Streak;
    if (selector.IsUserOnLosingStreak()) return MatchMakingBracketType::Assist_Streak;
    if (selector.IsWinPercentageLessThanMin()) return MatchMakingBracketType::Assist;
    if (selector.IsWinPercentageGreaterThanMax()) return MatchMakingBracketType::Impede;
    return MatchMakingBracketType::Neutral;
}

// The mode outranks the requested kind. `FirstMatchMode` is tested before the beginner's check,
// which would otherwise turn its server into a `Local` one.
ServerType kindFor(ModeType mode, ServerType asked) {
    if (mode == ModeType::Tutorial || mode == ModeType::FirstMatchMode) return ServerType::LocalTutorial;
    if (mode == ModeType::Limited_Attempt) return ServerType::SinglePlayer;
    return shouldUseBeginnerBot() || mode == ModeType::ForcedBot ? ServerType::Local : asked;
}

}

Ref<Logic::GameSettings> ServerManager::CreateGameSettings(const Ref<Logic::Stadium>& stadium) {
    const auto bracket = calculateBracketType();
    const auto overs = static_cast<std::uint16_t>(stadium->BestOf);
    // The first match outranks the bracket and has one over, whatever the stadium says. The
    // settings still keep the calculated bracket.
    const auto mode = isFirstMatchBot()                                 ? Logic::ModeFactory::Create(ModeType::FirstMatchMode, 1)
                      : bracket == MatchMakingBracketType::ManagedMatch ? Logic::ModeFactory::Create(ModeType::ForcedBot, overs)
                                                                        : Logic::ModeFactory::Create(GameGlobals::Debug->DefaultGameMode, overs);
    DevLogs::Log("Bracket Type : " + Engine::NameOf(bracket));
    return std::make_shared<Logic::GameSettings>(mode, stadium, bracket);
}

Ref<Tech::Future<ConnectToServerResponse>> ServerManager::AttemptToConnectToServer(ServerType serverType, Ref<Logic::GameSettings> gameSettings) {
    Log::Info("ServerManager.AttemptToConnectToServer", "Networking");
    const auto result = NewFuture<ConnectToServerResponse>("Future: AttemptToConnectToServer");
    if (Server) {
        result->SetValue({true, Server->GameServerID(), ServerError::None});
        Log::Warning("ServerManager => Attempting to connect to server when already connected.");
        return result;
    }
    const auto attempt = NewCoroutine(connect(serverType, std::move(gameSettings), result), false);
    // Without this handler, an error in `connect` would leave the caller waiting forever. The
    // server is removed before the answer is set, so that a caller who immediately tries again
    // doesn't meet the failed connection.
    On(attempt->BrokenOff, [this, result] {
        if (result->IsDeleted()) return;
        cleanUpServer();
        result->SetValue({false, "", ServerError::FailedToConnect});
    });
    return result;
}

/// The caller can cancel at any step by deleting `result`. Then the connection is closed.
Tech::Routine ServerManager::connect(ServerType asked, Ref<Logic::GameSettings> gameSettings, Ref<Tech::Future<ConnectToServerResponse>> result) {
    const auto& mode = gameSettings->Mode;
    // Tests the requested kind, before `kindFor` changes it. So a beginner's match on a `Local`
    // server needs the internet too, unless its mode uses single-player rules.
    if (!mode.UsesSinglePlayerRules() && asked != ServerType::LocalTutorial) {
        const auto status = Logic::InternetAvailabilityChecker::IsInternetConnectionAvailable();
        co_await EndOf(status);
        if (result->IsDeleted()) co_return;
        using Status = Logic::InternetConnectivityStatus;
        if (status->Value != Status::ConnectedToServer) {
            // If a public site can be reached but the server can't, the player's own connection
            // works, so the error must not blame it.
            const bool isServiceDown = status->Value == Status::ConnectedToPublicSite;
            result->SetValue({false, "", isServiceDown ? ServerError::FailedToConnect : ServerError::NoInternet});
            co_return;
        }
    }
    // From here on, deleting `result` disconnects the server through the handler set in
    // `createServer`, so the early returns below don't clean up. The local reference keeps the
    // server alive even if `Server` is emptied during a wait.
    const auto server = createServer(kindFor(mode.Type, asked), *result);
    const auto connection = server->Connect();
    co_await EndOf(connection);
    if (result->IsDeleted()) co_return;
    const bool isConnected = connection->Value;
    Log::Info(std::string("ServerManager.onConnectionResult => result = ") + Engine::ToText(isConnected));
    // This answer is final for the room service and for a failed connection. Otherwise, the
    // outcome of the handshake replaces it.
    ConnectToServerResponse response{isConnected, "", isConnected ? ServerError::None : ServerError::FailedToConnect};
    if (isConnected && server->ServerType() != ServerType::RoomService) { // the room service has no handshake
        Log::Info("ServerManager.onConnectionResult => Send ConnectToServer packet.");
        const auto reply =
            server->SendPacketAndWaitForResponse(Logic::ToPacket(Logic::ConnectToServer{ClientVersion}), Logic::PacketType::ConnectToServerResponse);
        co_await EndOf(reply);
        if (result->IsDeleted()) co_return;
        response =
            reply->Value ? Logic::Read<ConnectToServerResponse>(*reply->Value) : ConnectToServerResponse{false, "", ServerError::TimedOut_Packet};
        Log::Info(std::string("ServerManager.onConnectionResult => Received response from server: ") +
                  (reply->Value ? reply->Value->ToString() : "none"));
    }
    // The server may already have been removed by its `Disconnected` event or replaced by a newer
    // one, which must not be cleaned up here.
    if (!response.IsConnectedToServer && Server == server) cleanUpServer();
    result->SetValue(response);
}

/// Creates the current server. Disconnects it if the caller cancels the attempt by deleting `result`.
Ref<Logic::IServer> ServerManager::createServer(ServerType kind, Tech::Future<ConnectToServerResponse>& result) {
    const auto server = Server = Logic::ServerFactory::Create(kind, GameGlobals::Debug->CreatePacketManagerDebugOptions());
    // Captures a plain pointer, because a counted reference in the server's own event could keep
    // the server alive. The pointer is only compared, so a late event from an old server doesn't
    // remove its successor.
    On(server->Disconnected, [this, disconnected = server.get()] {
        Log::Info("ServerManager.onServerDisconnected");
        if (Server.get() == disconnected) cleanUpServer();
    });
    // Deletion counts as cancelling only if no value was set. A connection that has been reported
    // must outlive its future.
    On(result.Deleted, [this, server, future = &result] {
        if (!future->HasValueBeenSet && Server == server) server->Disconnect(Logic::DisconnectionReason::ClientForced);
    });
    return server;
}

void ServerManager::Disconnect() {
    // The copy keeps the server alive during the call, in which its `Disconnected` event can empty
    // `Server`.
    if (const auto server = Server) server->Disconnect(Logic::DisconnectionReason::ClientForced);
}

void ServerManager::DisconnectAfter(Tech::Transient& section) { On(section.Deleted, &ServerManager::Disconnect); }

void ServerManager::cleanUpServer() {
    Log::Info("ServerManager.cleanUpServer");
    // `Server` is emptied first. If disposing raises `Disconnected`, the handler no longer finds
    // this server as the current one, and nothing is cleaned up twice.
    if (const auto server = std::exchange(Server, nullptr)) {
        server->Dispose();
        server->Delete();
    }
}

Ref<Logic::IGameCreator> ServerManager::GetGameCreator(const Ref<Logic::GameSettings>& gameSettings) {
    if (!Server) throw Tech::WendrockException("Attempting to get a game creator when not connected to a server.");
    const auto kind = Server->ServerType();
    const auto mode = gameSettings->Mode.Type;
    const auto player = Logic::Saved<Logic::PlayerDataModel>()->GetPlayerData();
    Log::Info("ServerManager.GetGameCreator => ServerType = " + Engine::NameOf(kind));
    DevLogs::Log("Server Type : " + Engine::NameOf(kind));
    DevLogs::Log("Mode Type : " + Engine::NameOf(mode));
    const auto views = std::make_shared<NetworkedPlayerViewFactory>(player, Server, gameSettings);
    const int trophies = Globals::ConsumablesManager->GetTrophiesAmount();
    // These modes are tested before the server's kind, because a tutorial runs on a
    // `LocalTutorial` server and would otherwise get the bot creator below. `FirstMatchMode` uses
    // the same kind of server and does get that creator.
    if (mode == ModeType::Tutorial) return Tech::New<Logic::TutorialGameCreator>(Server, player, gameSettings, views, trophies);
    if (mode == ModeType::Limited_Attempt) return Tech::New<Logic::SinglePlayerGameCreator>(Server, player, gameSettings, views, trophies);
    if (kind == ServerType::Local || kind == ServerType::LocalTutorial)
        return Tech::New<Logic::BotGameCreator>(Server, player, gameSettings, views, trophies);
    // In a mode other than `RoundBased`, even a room server gets the general client creator below.
    if (const auto room = std::dynamic_pointer_cast<Logic::RoomServer>(Server); room && mode == ModeType::RoundBased)
        return Tech::New<Logic::RoomGameCreator>(room, player, gameSettings, views, trophies);
    return Tech::New<Logic::ClientGameCreator>(Server, player, gameSettings, views, Logic::Saved<Logic::PlayerDataModel>()->LastSeenBotID,
                                               GameGlobals::DeviceCapabilities->Capabilities->CapabilityLevel(), trophies);
}

}
