/*
 * Follows the login state of the social network and reads which permissions a player has granted.
 * At the start, a coroutine polls the shared `GameGlobals::SocialNetworkHandler` once per frame,
 * and goes on to the friends step only with a Facebook login. A login that the player requests
 * ends in the same step. Permission queries run in a coroutine of their own, which hands its
 * result back through a future.
 */
#include "view/platform/social_friend_handler.h"
#include "engine/core/json.h"
#include "engine/core/services.h"
#include "engine/core/services/sign_in.h"
#include "logic/core/globals.h"
#include "view/core/game_globals.h"
#include "view/platform/social_user_login.h"

namespace View {

using Logic::Globals;
using OrvaneFramework::UserLoginTypes;
using Tech::Routine;
using Tech::Log::Error;
using Tech::Log::Info;

static Engine::SocialNetwork& friendsNetwork() { return Engine::Services::Get<Engine::SocialNetwork>(); }

void SocialFriendHandler::Start() {
    Transient::Start();
    On(Globals::UserLoginManager->LogInStatusChanged, [this](bool isLoggedIn, UserLoginTypes type) {
        if (!isLoggedIn && type == UserLoginTypes::Facebook) HasFriendsPermission = false;
    });
    NewCoroutine(begin());
}

Routine SocialFriendHandler::begin() {
    while (true) {
        // Read again in each frame, because the handler may still be null when this coroutine
        // starts. A failed initialisation also counts as completed, so it ends the loop too.
        const auto& handler = GameGlobals::SocialNetworkHandler;
        if (handler && handler->HasCompletedInitialisation()) break;
        co_await Tech::NextFrame();
    }
    if (!Globals::UserLoginManager->IsLoginTypeLoggedIn(UserLoginTypes::Facebook)) co_return;
    Info("Auto login get friends");
    GetFriendsListFromSocialNetwork(false);
}

void SocialFriendHandler::LogInWithFriendsPermission() { NewCoroutine(logIn()); }

Routine SocialFriendHandler::logIn() {
    const std::vector<std::string> permissions{"public_profile", "email"};
    const auto signIn = friendsNetwork().SignIn(permissions);
    co_await signIn;
    GetFriendsListFromSocialNetwork(false);
}

void SocialFriendHandler::GetFriendsListFromSocialNetwork(bool) {
    FailedToGetFriends = false;
    if (Globals::UserLoginManager->IsLoginTypeLoggedIn(UserLoginTypes::Facebook) && !friendsNetwork().IsStarted())
        Info("FriendsList Logged in Not initialised");
}

Ref<Tech::Future<std::vector<std::string>>> SocialFriendHandler::getPermissionsAsync(const std::string& userID) {
    const auto permissions = NewFuture<std::vector<std::string>>("Future: getPermissionAsync");
    permissions->EndWith(*NewCoroutine(askForPermissions(userID, permissions)));
    return permissions;
}

// Takes its arguments by value: the coroutine outlives the call that started it, so references to
// the caller's objects could dangle during the query.
Routine SocialFriendHandler::askForPermissions(std::string userID, Ref<Tech::Future<std::vector<std::string>>> permissions) {
    const auto query = friendsNetwork().Query("/" + userID + "/permissions");
    co_await query;
    std::vector<std::string> granted;
    const auto reply = query.Result().value_or(Engine::SocialReply());
    if (!reply.Error.empty()) {
        Error(reply.Error);
    } else if (reply.IsCancelled) {
        Info("Friends request was cancelled");
    } else {
        try {
            const auto raw = Engine::Json::Parse(reply.Raw); // never logged, because the reply may contain an access token
            for (const auto& entry : raw.At("data").Items) {
                const auto &permission = entry.At("permission").Text, &status = entry.At("status").Text;
                Info("Permission : " + permission + " Status : " + status);
                // For example, `email` with `granted` and `public_profile` with `declined` add
                // only `email`. Entries that were added before a parsing error stay in the list.
                if (status == "granted") granted.push_back(permission);
            }
        } catch (const std::exception&) {
            Error("Error, Check Raw Results");
        }
    }
    // Reached after errors and cancellation too, so that a waiting caller gets a list, possibly an
    // empty one, instead of waiting on.
    permissions->SetValue(granted);
}

}
