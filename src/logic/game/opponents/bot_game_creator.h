#pragma once
#include "logic/game/opponents/base_client_game_creator.h"
#include "logic/game/opponents/bot_player_data.h"

namespace Logic {

/// Creates a match against a bot. In a player's first matches, the bot is scripted; later, its profile is that of a real player, from the web
/// service. It is shown only after a time in which a human opponent could have been found.
class BotGameCreator : public BaseClientGameCreator {
public:
    static constexpr int MatchesAgainstControlledBots = 4;

    using BaseClientGameCreator::BaseClientGameCreator;

protected:
    Tech::Routine createOrJoinRoom(Engine::Ref<Tech::Future<bool>> isConnected) override;

private:
    Tech::Routine AddLocalBotPlayer();
    Tech::Routine AddBotPlayer(Engine::Ref<Tech::Future<bool>> isConnected);
    void addBot(const BotPlayerData& bot, const std::string& playerID);
    std::string buildGhostRequest() const;
};

}
