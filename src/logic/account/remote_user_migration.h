#pragma once
#include "logic/meta/records/boxes.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Brings a player's save from the standard edition into the partner's. Each of the three finds it in another way, and takes it only when
/// the player agrees. The main menu then thanks with a box.
namespace RemoteUserMigration {
inline constexpr const char* MigrationAPIName = "migration";

/// At the start: the last run may have ended before the standard edition's service was told, or before the player was thanked.
void GoOn();
/// What thanks him: opens its screen.
void GiveReward();
inline constexpr BoxTypes RewardBag = BoxTypes::Bag5;
/// By the device's advertising id. Nothing starts it yet.
Tech::Routine CheckUserMigration();
/// By the id that the standard edition's link has brought.
Tech::Routine DeepLinkMigrationCheck(std::string playerIDToMigrate);
/// By a sign-in. `migrationOccurs` always gets a value. False in `isAnswered`: nobody knows whether there is a save, or it could not be
/// taken; the sign-in must not go on.
Tech::Routine SocialLoginMigrationCheck(Engine::Ref<Tech::Future<bool>> migrationOccurs, std::string providerID, std::string providerKey,
                                        Engine::Ref<bool> isAnswered = std::make_shared<bool>());

/// In the standard edition: what is bought here after the move would be paid, and out of reach in the game that he plays now.
bool CanHaveMoved();

enum class MoveState { Unknown, NotMoved, Moved };
/// Asks the service, which hears of a move first. Unknown: it gave no clear answer.
Tech::Routine AskWhetherMoved(Engine::Ref<MoveState> state);
/// The game has moved: a pop-up leads to the other edition, and not back.
Tech::Routine SendToOtherEdition();
}

}
