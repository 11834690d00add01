#pragma once
#include "logic/game/opponents/base_client_game_creator.h"
#include "logic/game/opponents/bot_player_data.h"

namespace Logic {

/// Creates a match against a bot. In a player's first matches, the bot is scripted. In later matches, the web service sends the bot's profile. The
/// bot appears after a realistic searching time, so that it looks like a human opponent.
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
