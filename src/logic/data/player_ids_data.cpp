/*
 * Holds the player's ids as pairs of key and value: one store keeps a single value for each key,
 * the other can keep several. `PlayerIDsData` joins both into one list for callers that need all
 * of them. Failed lookups give an empty result and a warning instead of an exception.
 */
#include "logic/data/player_ids_data.h"
#include "tech/general/log.h"
#include <algorithm>

namespace Logic {

const std::vector<std::string>& StandardPlayerIDsData::StandardIDKeys() {
    static const std::vector<std::string> keys{FacebookAppScopedID, GooglePlayGamesProviderID, AppleSignInProviderID, ByteBrewUserID};
    return keys;
}

void StandardPlayerIDsData::checkKey(const std::string& idKey) {
    const auto& keys = StandardIDKeys();
    // Only logs. `AddID` still stores an id with an unknown key, and `GetID` still looks for it.
    if (std::ranges::find(keys, idKey) == keys.end()) Tech::Log::Error(idKey + " is not a valid Standard Player ID Key.");
}

void StandardPlayerIDsData::AddID(const std::string& idKey, const std::string& idValue, bool replaceExistingID) {
    checkKey(idKey);
    if (_ids.Has(idKey) && !replaceExistingID)
        Tech::Log::Warning("StandardPlayerIDsData.AddID => Standard ID already exists for key: " + idKey);
    else
        _ids.Set(idKey, idValue);
}

std::string StandardPlayerIDsData::GetID(const std::string& idKey) const {
    checkKey(idKey);
    if (const auto* id = _ids.Find(idKey)) return *id;
    Tech::Log::Warning("StandardPlayerIDsData.GetID => Failed to find value for key: " + idKey);
    return "";
}

void StandardPlayerIDsData::SetNewIDs(const std::vector<PlayerID>& newIDs) {
    // The old ids go first, so keys that aren't in `newIDs` disappear. Since `AddID` doesn't
    // replace here, the first of two pairs with the same key wins: "a" and then "b" for one key
    // leaves "a" and logs a warning.
    _ids.Clear();
    for (const auto& [key, value] : newIDs) AddID(key, value, false);
}

void EnrichedPlayerIDsData::AddID(const std::string& idKey, const std::string& idValue) {
    const auto first = std::ranges::find(_ids, idKey, &PlayerID::first);
    if (first == _ids.end() || first->second != idValue) _ids.emplace_back(idKey, idValue);
}

std::vector<std::string> EnrichedPlayerIDsData::GetIDs(const std::string& idKey) const {
    std::vector<std::string> values;
    for (const auto& [key, value] : _ids)
        if (key == idKey) values.push_back(value);
    if (values.empty()) Tech::Log::Warning("EnrichedPlayerIDsData.GetIDs => Failed to find values for key: " + idKey);
    return values;
}

std::vector<PlayerID> PlayerIDsData::GetAllIDs() const {
    // `ids` is a copy, so appending to it leaves the standard ids themselves unchanged.
    auto ids = StandardIDs.GetAllIDs();
    const auto& further = EnrichedIDs.GetAllIDs();
    ids.insert(ids.end(), further.begin(), further.end());
    return ids;
}

}
