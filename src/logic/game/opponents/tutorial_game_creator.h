#pragma once
#include "logic/game/opponents/base_client_game_creator.h"

namespace Logic {

/// Creates a new player's practice match. Its opponent is a bot that doesn't bat.
class TutorialGameCreator : public BaseClientGameCreator {
public:
    using BaseClientGameCreator::BaseClientGameCreator;

protected:
    Tech::Routine createOrJoinRoom(Engine::Ref<Tech::Future<bool>> isConnected) override;

private:
    Tech::Routine AddBotPlayer();
};

}
