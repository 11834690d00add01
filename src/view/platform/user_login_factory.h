/*
 * Builds the collection of sign-ins, with a new object for each login type at each call.
 */
#pragma once
#include "view/platform/games_service_user_login.h"
#include "view/platform/social_user_login.h"

namespace View {

/// Creates the sign-ins that this game offers.
struct UserLoginFactory final : OrvaneFramework::IUserLoginFactory {
    OrvaneFramework::UserLogins Create() override {
        OrvaneFramework::UserLogins logins;
        // The key is the type that `SocialUserLogin::LoginType` returns, so both identify the same
        // sign-in.
        logins.Add(OrvaneFramework::UserLoginTypes::Facebook, Tech::New<SocialUserLogin>());
        logins.Add(OrvaneFramework::UserLoginTypes::GooglePlay, Tech::New<GamesServiceUserLogin>());
        return logins;
    }
};

}
