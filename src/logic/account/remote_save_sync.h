#pragma once
#include "engine/core/ordered_map.h"
#include "logic/data/player_ids_data.h"
#include "tech/flow/flow.h"

namespace Logic {

class WalletDataModel;

/// Checks whether the web service has another save of this player, and decides which one this device continues with. Runs after a sign-in, and at
/// each start while the device has no game. Only one check runs at a time.
namespace RemoteSaveSync {
inline constexpr const char* FindPlayerAPIName = "player";
inline constexpr const char* UnlinkPlayerAPIName = "playerunlink";

/// Failed: the service gave no clear answer, or a step failed. Refused: the player has left this game to the account that it
/// belongs to. In both cases nothing has changed, and the new account isn't linked to this save.
enum class SignInEnd { Failed, Refused, Linked };

/// `providerID` is stored in the save only after the decision.
Tech::Routine Sync(std::string providerID, std::string providerKey, bool isFromInitialLoad,
                   Engine::Ref<SignInEnd> end = std::make_shared<SignInEnd>());
/// True in `isLost`: another device has linked the account to its own game. False also if that is unknown.
Tech::Routine AskWhetherAccountIsLost(std::string providerID, std::string providerKey, Engine::Ref<bool> isLost);
}

namespace RemoteSaveSyncHelper {
using PlayerIDs = std::vector<PlayerID>;
/// True if a sign-in other than `usedKey`'s leads to the game that has these ids. Analytics and advertising ids don't count.
bool HasOtherSignIn(const PlayerIDs& ids, const std::string& usedKey);
/// If both have an id for the same key, the new one is kept.
Engine::OrderedMap<std::string, std::string> CombinePlayerIDs(const PlayerIDs& oldPlayerIDs, const PlayerIDs& newPlayerIDs);
/// True for the same player with the same balances: he isn't asked which save to keep. False if the service's save has no wallet.
bool AreAccountsEquivalent(const std::string& currentPlayerID, const WalletDataModel& currentWalletDataModel, const std::string& serverPlayerID,
                           const WalletDataModel* serverWalletDataModel);
}

}
