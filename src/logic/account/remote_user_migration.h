#pragma once
#include "logic/meta/records/boxes.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Moves a player's save from the standard edition to the partner edition. The three checks look for it in different ways, and take it over only if
/// the player agrees. The main menu then gives him a kit bag.
namespace RemoteUserMigration {
inline constexpr const char* MigrationAPIName = "migration";

/// Called at the start. Completes a move of the last run: informs the standard edition's service, and offers the reward.
void GoOn();
/// Gives the reward for a move, and opens its screen.
void GiveReward();
inline constexpr BoxTypes RewardBag = BoxTypes::Bag5;
/// Finds the save by the device's advertising id. Not used yet.
Tech::Routine CheckUserMigration();
/// Finds the save by the player id from the standard edition's link.
Tech::Routine DeepLinkMigrationCheck(std::string playerIDToMigrate);
/// Finds the save by a sign-in. `migrationOccurs` always gets a value. False in `isAnswered`: it's unknown whether there is a save, or it couldn't be
/// taken over; the sign-in must not continue.
Tech::Routine SocialLoginMigrationCheck(Engine::Ref<Tech::Future<bool>> migrationOccurs, std::string providerID, std::string providerKey,
                                        Engine::Ref<bool> isAnswered = std::make_shared<bool>());

/// True in the standard edition if the player may have moved to the partner edition: a purchase made here would then be missing in the game that he
/// plays now.
bool CanHaveMoved();

enum class MoveState { Unknown, NotMoved, Moved };
/// Asks the web service, which knows of a move before this device does. Unknown: no clear answer.
Tech::Routine AskWhetherMoved(Engine::Ref<MoveState> state);
/// Called if the game has moved. Shows a pop-up that leads to the partner edition and can't be closed.
Tech::Routine SendToOtherEdition();
}

}
