/*
 * Pairs the local player with a bot that has the default deck, then waits for the rest of the
 * matchup time. The bot's data goes to the list of players and to the lobby screen's model.
 */
#include "logic/game/opponents/tutorial_game_creator.h"
#include "engine/core/settings.h"
#include "logic/core/globals.h"
#include "logic/screens/models/lobby_screen_model.h"

namespace Logic {

using Tech::Routine;
using BoolFuture = Engine::Ref<Tech::Future<bool>>;

Routine TutorialGameCreator::createOrJoinRoom(BoolFuture isConnected) {
    addLocalPlayer();
    co_await AddBotPlayer();
    isConnected->SetValue(true);
    const auto wait = remainingMatchupSeconds();
    // The bot is ready after about one frame, so this wait fills the remaining time. Zero or less
    // skips it.
    if (wait > 0) co_await Tech::Seconds(wait);
    OnAllPlayersDataReceived();
}

Routine TutorialGameCreator::AddBotPlayer() {
    co_await Tech::NextFrame();
    BotPlayerData bot;
    bot.PlayerAvatarURI = Engine::Config::Get("content.address") + "profiles/tutorial.png";
    bot.BowlerSelectionIndicies = {0};
    bot.BowlerSelectionTimings = bot.BatterSelectionTimings = {0};
    bot.CardDeck = PlayerCardDeck::CreateDefaultPlayerDeck();
    AddPlayer(bot.ConvertToStandardPlayerData("aa"));
    Globals::ScreenModels->GetDataModel<LobbyScreenModel>()->OpponentSelectionData = bot.ConvertToOpponentSelectionData();
}

}
