#pragma once
#include "engine/core/ordered_map.h"
#include "logic/data/player_ids_data.h"
#include "tech/flow/flow.h"

namespace Logic {

class WalletDataModel;

/// Checks whether the web service has another save of this player, and decides with which save he continues on this device. Runs after a sign-in, and
/// as a search by the advertising id before this device gets a player id. Only one check runs at a time.
namespace RemoteSaveSync {
inline constexpr const char* FindPlayerAPIName = "player";
inline constexpr const char* UnlinkPlayerAPIName = "playerunlink";

/// Failed: the service gave no clear reply, or a step has failed. Refused: the save of this device belongs to another account, and the player doesn't
/// want to change that; or the player has declined the account's save in the tutorial; or this device has no space for the save that he has chosen. In
/// both cases, the new account isn't linked to the save of this device. After a search by the advertising id, `Refused` means that there is no earlier
/// save, or that the player doesn't want it.
enum class SignInEnd { Failed, Refused, Linked };

/// `providerKey`: which kind of id `providerID` is. The id is stored in the save only after the decision. `isSearch`: true for a search by the
/// advertising id.
Tech::Routine Sync(std::string providerID, std::string providerKey, bool isSearch, Engine::Ref<SignInEnd> end = std::make_shared<SignInEnd>());
/// Sets `isLost` to true if the account is now linked to another save, for example by another device. Doesn't change `isLost` if this can't be found
/// out now.
Tech::Routine AskWhetherAccountIsLost(std::string providerID, std::string providerKey, Engine::Ref<bool> isLost);
}

namespace RemoteSaveSyncHelper {
using PlayerIDs = std::vector<PlayerID>;
/// True if `ids` contain a sign-in other than `used`, at the same service or at another. Analytics and advertising ids don't count.
bool HasOtherSignIn(const PlayerIDs& ids, const PlayerID& used);
/// If both lists have an id for the same key, the new id is kept.
Engine::OrderedMap<std::string, std::string> CombinePlayerIDs(const PlayerIDs& oldPlayerIDs, const PlayerIDs& newPlayerIDs);
/// True if both saves belong to the same player and have the same balances. He then isn't asked which save to keep. False if the save of the service
/// has no wallet.
bool AreAccountsEquivalent(const std::string& currentPlayerID, const WalletDataModel& currentWalletDataModel, const std::string& serverPlayerID,
                           const WalletDataModel* serverWalletDataModel);
}

}
