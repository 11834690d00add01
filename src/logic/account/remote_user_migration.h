#pragma once
#include "logic/meta/records/boxes.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Moves a player's save from the standard edition to the partner edition. `CheckUserMigration`, `DeepLinkMigrationCheck` and
/// `SocialLoginMigrationCheck` find the save in different ways, and move it only if the player agrees. After his first migration, the main menu gives
/// him a kit bag.
namespace RemoteUserMigration {
inline constexpr const char* MigrationAPIName = "migration";

/// Called at the app's start. Completes a migration from an earlier run: informs the service of the standard edition, and offers the reward.
void GoOn();
/// Gives the player the reward for the migration, and opens the reward screen.
void GiveReward();
inline constexpr BoxTypes RewardBag = BoxTypes::Bag5;
/// Not used yet. Finds the save with the player id from a link, otherwise with the advertising id of the device.
Tech::Routine CheckUserMigration();
/// Finds the save with the player id from the standard edition's link.
Tech::Routine DeepLinkMigrationCheck(std::string playerIDToMigrate);
/// Finds the save with a sign-in. `migrationOccurs` gets true if the save was moved. Sets `isAnswered` to false if it is unknown whether there is a
/// save, or if the save couldn't be moved. The sign-in must not continue then.
Tech::Routine SocialLoginMigrationCheck(Engine::Ref<Tech::Future<bool>> migrationOccurs, std::string providerID, std::string providerKey,
                                        Engine::Ref<bool> isAnswered = std::make_shared<bool>());

/// True in the standard edition if the player may have moved to the partner edition. A purchase in this edition would then be missing in the save
/// that he uses now.
bool CanHaveMoved();

enum class MoveState { Unknown, NotMoved, Moved };
/// Asks the web service whether the player has moved, because the service knows this earlier than this device. Unknown: no clear reply.
Tech::Routine AskWhetherMoved(Engine::Ref<MoveState> state);
/// Called if the player has moved. Sets `Migrated` in the save, and shows a pop-up that leads to the partner edition and can't be closed.
Tech::Routine SendToOtherEdition();
}

}
