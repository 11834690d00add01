#pragma once
#include "engine/core/files.h"
#include "tech/flow/flow.h"
#include <optional>

namespace OrvaneFramework {

/// A row of a leaderboard, or a friend.
struct IFriendData {
    virtual ~IFriendData() = default;
    std::string PlayerId, Name, CountryCode;
    std::uint32_t Trophies = 0;
    /// Where his picture is; may be empty. It comes from him, so nothing is sure about what lies there.
    std::string AvatarURI;
    /// PNG or JPEG; none before it has been downloaded.
    std::optional<Engine::Bytes> ProfilePicture;
    /// He is the one who plays here.
    bool IsPlayer = false;
};

/// Where the phone or a network keeps the player's friends.
struct IFriendHandler {
    virtual ~IFriendHandler() = default;
    Engine::Event<bool> OnFriendsListReceived; // true: for the first time
    bool HasFriendsPermission = false, FailedToGetFriends = false;
    virtual const std::vector<Engine::Ref<IFriendData>>& FriendList() const = 0;
    virtual void LogInWithFriendsPermission() = 0;
    virtual void RetreieveUpdatedFriendsData(bool retreiveProfilePictures) = 0;
};
struct IFriendsHandlerFactory {
    virtual ~IFriendsHandlerFactory() = default;
    virtual Engine::Ref<IFriendHandler> Create() = 0;
};

class FriendManager final : Engine::Listener {
public:
    explicit FriendManager(Engine::Ref<IFriendHandler> handler) : Handler(std::move(handler)) {
        On(Handler->OnFriendsListReceived, [this](bool isFirstGet) { FriendsListRetreived.Raise(isFirstGet); });
    }
    const Engine::Ref<IFriendHandler> Handler;
    Engine::Event<bool> FriendsListRetreived;

    const std::vector<Engine::Ref<IFriendData>>& GetFriends() const { return Handler->FriendList(); }
    std::size_t GetFriendsCount() const { return GetFriends().size(); }
    void LogInWithFriendsPermission() { Handler->LogInWithFriendsPermission(); }
    void RetreieveUpdatedFriendsData(bool retreiveProfilePictures) { Handler->RetreieveUpdatedFriendsData(retreiveProfilePictures); }
};

}
