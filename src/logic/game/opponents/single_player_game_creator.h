#pragma once
#include "logic/game/opponents/base_client_game_creator.h"

namespace Logic {

/// Creates a match in which the player bats alone. The opponent is a placeholder, which only sends the packets that the runner waits for.
class SinglePlayerGameCreator : public BaseClientGameCreator {
public:
    using BaseClientGameCreator::BaseClientGameCreator;

protected:
    Tech::Routine createOrJoinRoom(Engine::Ref<Tech::Future<bool>> isConnected) override;

private:
    Tech::Routine AddSimpleBotPlayer();
};

}
