#pragma once
#include "engine/core/files.h"
#include "tech/flow/flow.h"
#include <optional>

namespace OrvaneFramework {

/// A friend, or a row of a leaderboard.
struct IFriendData {
    virtual ~IFriendData() = default;
    std::string PlayerId, Name, CountryCode;
    std::uint32_t Trophies = 0;
    /// URL of this player's avatar image; can be empty. Untrusted input: each player sets his own URL.
    std::string AvatarURI;
    /// The avatar image as PNG or JPEG, or a default image if the download has failed; nullopt before the download.
    std::optional<Engine::Bytes> ProfilePicture;
    /// True: the player of this device.
    bool IsPlayer = false;
};

/// Fetches the player's friends from a social network. Not used yet, because no screen shows them.
struct IFriendHandler {
    virtual ~IFriendHandler() = default;
    Engine::Event<bool> OnFriendsListReceived; // argument true: this is the first list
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
