/*
 * Adds the local player, waits half a second, adds a bot with the default deck, then reports the
 * connection.
 */
#include "logic/game/opponents/single_player_game_creator.h"
#include "logic/game/opponents/bot_player_data.h"

namespace Logic {

using Tech::Routine;
using BoolFuture = Engine::Ref<Tech::Future<bool>>;

Routine SinglePlayerGameCreator::createOrJoinRoom(BoolFuture isConnected) {
    addLocalPlayer();
    co_await AddSimpleBotPlayer();
    isConnected->SetValue(true);
    // Comes last, because both players must have been added by then.
    OnAllPlayersDataReceived();
}

Routine SinglePlayerGameCreator::AddSimpleBotPlayer() {
    co_await Tech::Seconds(0.5f);
    BotPlayerData bot;
    bot.CardDeck = PlayerCardDeck::CreateDefaultPlayerDeck();
    AddPlayer(bot.ConvertToStandardPlayerData("sp"));
}

}
