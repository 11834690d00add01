#pragma once
#include "logic/game/opponents/base_client_game_creator.h"
#include "logic/game/opponents/bot_player_data.h"

namespace Logic {

/// A match against a bot: a scripted one in a player's first matches, else the ghost of a real player, whose profile the web service has.
/// The opponent is presented only when a search for a human could have ended.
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
