#pragma once
#include "engine/core/ordered_map.h"
#include <string>
#include <vector>

namespace Logic {

using PlayerID = std::pair<std::string, std::string>;

/// The player's ids at sign-in providers and other services, at most one for each. The ids identify a person, so they must not be logged.
class StandardPlayerIDsData {
public:
    static constexpr const char* FacebookAppScopedID = "FacebookAppScopedID";
    static constexpr const char* GooglePlayGamesProviderID = "GooglePlayGamesProviderID";
    static constexpr const char* AppleSignInProviderID = "AppleSignInProviderID";
    static constexpr const char* ByteBrewUserID = "ByteBrewUserID";
    static const std::vector<std::string>& StandardIDKeys();

    void AddID(const std::string& idKey, const std::string& idValue, bool replaceExistingID);
    void RemoveID(const std::string& idKey) { _ids.Remove(idKey); }
    /// Returns an empty string if the player has no id for this key.
    std::string GetID(const std::string& idKey) const;
    std::vector<PlayerID> GetAllIDs() const { return {_ids.begin(), _ids.end()}; }
    void SetNewIDs(const std::vector<PlayerID>& newIDs);

private:
    static void checkKey(const std::string& idKey);
    Engine::OrderedMap<std::string, std::string> _ids;
};

/// Additional ids of the player. Each key can have several ids.
class EnrichedPlayerIDsData {
public:
    static constexpr const char* GAID = "GAID";
    static constexpr const char* FormerPlayerID = "FormerPlayerID";
    static constexpr const char* FacebookEmail = "FacebookEmail";
    static constexpr const char* GooglePlayGamesEmail = "GooglePlayGamesEmail";
    static constexpr const char* AppleSignInEmail = "AppleSignInEmail";
    static constexpr const char* FirebaseCloudMessagingToken = "FirebaseCloudMessagingToken";
    static constexpr const char* FirebaseInstallationID = "FirebaseInstallationID";
    static constexpr const char* FirebaseUserPseudoID = "FirebaseUserPseudoID";
    static constexpr const char* IDFA = "IDFA";
    static constexpr const char* IDFV = "IDFV";
    static constexpr const char* ApplePushNotificationServiceToken = "ApplePushNotificationServiceToken";

    void AddID(const std::string& idKey, const std::string& idValue);
    std::vector<std::string> GetIDs(const std::string& idKey) const;
    const std::vector<PlayerID>& GetAllIDs() const { return _ids; }

private:
    std::vector<PlayerID> _ids;
};

struct PlayerIDsData {
    StandardPlayerIDsData StandardIDs;
    EnrichedPlayerIDsData EnrichedIDs;

    std::vector<PlayerID> GetAllIDs() const;
};

}
