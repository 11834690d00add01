#pragma once
#include "engine/core/names.h"
#include "engine/core/ordered_map.h"
#include "tech/flow/flow.h"

namespace OrvaneFramework {

using Engine::Event;
using Engine::Ref;

enum class UserLoginTypes : std::int32_t { Facebook = 0, GooglePlay = 1, Apple = 2 };

/// A service with which the player can sign in.
struct IUserLogin {
    virtual ~IUserLogin() = default;
    Event<UserLoginTypes> OnSuccessfullyLoggedIn, OnSuccessfullyLoggedOut;
    /// Raised when the account was linked to the player's save.
    Event<> AccountLinked;
    virtual bool IsLoggedIn() const = 0;
    virtual UserLoginTypes LoginType() const = 0;
    virtual bool ProvidesAvatar() const = 0;
    /// `inAppPlacementString`: the place in the app where the player signs in. Not used yet.
    virtual void Login(const std::string& inAppPlacementString) = 0;
    virtual void LogOut(const std::string& inAppPlacementString) = 0;
    virtual std::string GetUserID() const = 0;
    /// Signs out if the account is now linked to another save, for example because the player has signed in on another phone.
    virtual void CheckAccount() {}
};

using UserLogins = Engine::OrderedMap<UserLoginTypes, Ref<IUserLogin>>;
struct IUserLoginFactory {
    virtual ~IUserLoginFactory() = default;
    virtual UserLogins Create() = 0;
};

/// All sign-in services. If a service isn't available, queries about it return defaults, but `Login` and `LogOut` throw.
class UserLoginManager final : public Engine::Listener {
public:
    explicit UserLoginManager(OrvaneFramework::UserLogins userLogins);

    const OrvaneFramework::UserLogins UserLogins;
    Event<bool, UserLoginTypes> LogInStatusChanged;
    Event<> AccountLinked;

    /// True if the player is signed in to any service.
    bool IsLoggedIn() const;
    bool IsAvatarProvided() const;
    bool IsLoginTypeLoggedIn(UserLoginTypes type) const;
    /// Empty if the player isn't signed in to this service.
    std::string GetUserIDForLogin(UserLoginTypes type) const;
    Ref<IUserLogin> GetUserLogin(UserLoginTypes type) const;

    void Login(UserLoginTypes type, const std::string& inAppPlacementString) { UserLogins.At(type)->Login(inAppPlacementString); }
    void LogOut(UserLoginTypes type, const std::string& inAppPlacementString);
    void LogOutAll(const std::string& inAppPlacementString);
    void CheckAccounts() {
        for (const auto& [type, login] : UserLogins) login->CheckAccount();
    }
};

}

NAMES_OF(OrvaneFramework::UserLoginTypes, Facebook, GooglePlay, Apple);
