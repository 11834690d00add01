/*
 * Chooses the view class for each side of a match by mode and kind of player. The local view is
 * built once, in the constructor, and `Create` hands out that same object whenever it is asked for
 * the local player. For another player each call builds a new view, which the factory doesn't
 * keep, so `ClearData` deletes the local view alone.
 */
#include "view/game/sides/networked_player_view_factory.h"
#include "view/game/opponents/controlled_bot_player_view.h"
#include "view/game/opponents/empty_bot_player_view.h"
#include "view/game/opponents/local_bot_player_view.h"
#include "view/game/sides/human_player_view.h"
#include "view/game/sides/remote_player_view.h"
#include "view/game/sides/single_player_human_player_view.h"
#include "view/game/sides/tutorial_human_player_view.h"

namespace View {

using Logic::ModeType;
using Tech::New;

NetworkedPlayerViewFactory::NetworkedPlayerViewFactory(Engine::Ref<Logic::PlayerData> localPlayerData, Engine::Ref<Logic::IServer> server,
                                                       Engine::Ref<Logic::GameSettings> gameSettings)
    : _localPlayerData(std::move(localPlayerData)), _server(std::move(server)), _gameSettings(std::move(gameSettings)) {
    const auto mode = _gameSettings->Mode.Type;
    if (mode == ModeType::Limited_Attempt) _humanPlayerView = New<SinglePlayerHumanPlayerView>(_localPlayerData, _server, mode);
    else if (mode == ModeType::Tutorial) _humanPlayerView = New<TutorialHumanPlayerView>(_localPlayerData, _server, mode);
    else _humanPlayerView = New<HumanPlayerView>(_localPlayerData, _server, mode);
}

Engine::Ref<Logic::IPlayerView> NetworkedPlayerViewFactory::Create(const Engine::Ref<Logic::PlayerData>& player) {
    // Players are compared by value, so a different object that equals the local player still gets
    // the local view. This comes before the test for bots, which would otherwise make him a remote
    // player.
    if (*player == *_localPlayerData) {
        Tech::Log::Warning("Create Human Player");
        return _humanPlayerView;
    }
    const auto mode = _gameSettings->Mode.Type;
    if (player->PlayerType != Logic::PlayerType::AI) {
        Tech::Log::Warning("Create Remote Player");
        return New<RemotePlayerView>(player, _server->PacketManager());
    }
    // From here on the opponent is a bot, and the mode decides how it plays. Modes not named here,
    // the tutorial among them, get the controlled bot.
    if (mode == ModeType::Limited_Attempt) return New<EmptyBotPlayerView>(player, _server, mode);
    if (mode == ModeType::HeadToHead || mode == ModeType::RoundBased) return New<LocalBotPlayerView>(player, _server, mode);
    return New<ControlledBotPlayerView>(player, _server, mode);
}

void NetworkedPlayerViewFactory::ClearData() {
    if (_humanPlayerView) _humanPlayerView->Delete();
}

}
