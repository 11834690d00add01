#pragma once
#include "engine/core/ordered_map.h"
#include "logic/data/player_ids_data.h"
#include "tech/flow/flow.h"

namespace Logic {

class WalletDataModel;

/// After a sign-in, and at each start of a phone that has no game yet: looks whether the web service has another save of this person, and settles
/// which one this device goes on with. One at a time.
namespace RemoteSaveSync {
inline constexpr const char* FindPlayerAPIName = "player";
inline constexpr const char* UnlinkPlayerAPIName = "playerunlink";

/// Failed: nobody knows whether there is another save, or it could not be taken. Refused: the player left this game to the account that it
/// belongs to. After both nothing has changed, and the account doesn't belong to this save.
enum class SignInEnd { Failed, Refused, Linked };

/// `providerID` reaches the save only when all is settled.
Tech::Routine Sync(std::string providerID, std::string providerKey, bool isFromInitialLoad,
                   Engine::Ref<SignInEnd> end = std::make_shared<SignInEnd>());
/// Another phone may have tied it to its game since. False also when nobody knows.
Tech::Routine AskWhetherAccountIsLost(std::string providerID, std::string providerKey, Engine::Ref<bool> isLost);
}

namespace RemoteSaveSyncHelper {
using PlayerIDs = std::vector<PlayerID>;
/// A sign-in other than `usedKey`'s leads to the game that has these ids. An analytics or advertising id among them is no sign-in.
bool HasOtherSignIn(const PlayerIDs& ids, const std::string& usedKey);
/// The new ones win.
Engine::OrderedMap<std::string, std::string> CombinePlayerIDs(const PlayerIDs& oldPlayerIDs, const PlayerIDs& newPlayerIDs);
/// The same player with the same balances: nobody has to be asked. Without a wallet there they are not.
bool AreAccountsEquivalent(const std::string& currentPlayerID, const WalletDataModel& currentWalletDataModel, const std::string& serverPlayerID,
                           const WalletDataModel* serverWalletDataModel);
}

}
