/*
 * Presents several sign-in services as one: the constructor merges their events, and the queries
 * either scan all services or look one up by its type. A missing service counts as not signed in.
 */
#include "framework/services/user_login_manager.h"

namespace OrvaneFramework {

UserLoginManager::UserLoginManager(OrvaneFramework::UserLogins userLogins) : UserLogins(std::move(userLogins)) {
    for (const auto& [type, login] : UserLogins) {
        // The two events of a service become one, with true for signed in and false for signed
        // out.
        On(login->OnSuccessfullyLoggedIn, [this](UserLoginTypes which) { LogInStatusChanged.Raise(true, which); });
        On(login->OnSuccessfullyLoggedOut, [this](UserLoginTypes which) { LogInStatusChanged.Raise(false, which); });
        On(login->AccountLinked, [this] { AccountLinked.Raise(); });
    }
}

bool UserLoginManager::IsLoggedIn() const {
    return std::any_of(UserLogins.begin(), UserLogins.end(), [](const auto& entry) { return entry.second->IsLoggedIn(); });
}
// A service that offers avatars counts only while the player is signed in to it.
bool UserLoginManager::IsAvatarProvided() const {
    return std::any_of(UserLogins.begin(), UserLogins.end(),
                       [](const auto& entry) { return entry.second->IsLoggedIn() && entry.second->ProvidesAvatar(); });
}

Ref<IUserLogin> UserLoginManager::GetUserLogin(UserLoginTypes type) const {
    const auto* login = UserLogins.Find(type);
    return login ? *login : nullptr;
}
bool UserLoginManager::IsLoginTypeLoggedIn(UserLoginTypes type) const {
    const auto login = GetUserLogin(type);
    return login && login->IsLoggedIn();
}
std::string UserLoginManager::GetUserIDForLogin(UserLoginTypes type) const {
    // The second lookup can't give null, because the check before it has already found the
    // service.
    return IsLoginTypeLoggedIn(type) ? GetUserLogin(type)->GetUserID() : "";
}

void UserLoginManager::LogOut(UserLoginTypes type, const std::string& inAppPlacementString) {
    if (!IsLoggedIn()) Tech::Log::Error("Not Logged In");
    UserLogins.At(type)->LogOut(inAppPlacementString);
}
void UserLoginManager::LogOutAll(const std::string& inAppPlacementString) {
    // Calls every service, signed in or not.
    for (const auto& [type, login] : UserLogins) login->LogOut(inAppPlacementString);
}

}
