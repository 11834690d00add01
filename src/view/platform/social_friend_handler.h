#pragma once
#include "framework/services/friend_manager.h"
#include "framework/services/user_login_manager.h"

namespace View {

using Tech::Ref;

/// Friends from the social network. The game doesn't show them yet, and the list stays empty.
class SocialFriendHandler final : public Tech::Transient, public OrvaneFramework::IFriendHandler {
public:
    SocialFriendHandler() : Transient("SocialFriendHandler") {}
    const std::vector<Ref<OrvaneFramework::IFriendData>>& FriendList() const override { return _friendList; }
    void LogInWithFriendsPermission() override;
    void RetreieveUpdatedFriendsData(bool retreiveProfilePictures) override { GetFriendsListFromSocialNetwork(retreiveProfilePictures); }
    void GetFriendsListFromSocialNetwork(bool retreiveProfilePictures);
    /// The result contains the permissions that the player has granted.
    Ref<Tech::Future<std::vector<std::string>>> getPermissionsAsync(const std::string& userID);

protected:
    void Start() override;

private:
    Tech::Routine begin();
    Tech::Routine logIn();
    Tech::Routine askForPermissions(std::string userID, Ref<Tech::Future<std::vector<std::string>>> permissions);

    std::vector<Ref<OrvaneFramework::IFriendData>> _friendList;
};

struct FriendHandlerFactory final : OrvaneFramework::IFriendsHandlerFactory {
    Ref<OrvaneFramework::IFriendHandler> Create() override { return Tech::New<SocialFriendHandler>(); }
};

}
