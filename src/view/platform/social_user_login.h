#pragma once
#include "view/platform/base_user_login.h"

namespace View {

/// Starts the social network once per run, and stores the profile of its user.
class SocialNetworkHandler final : public Tech::Transient {
public:
    SocialNetworkHandler() : Transient("SocialNetworkHandler") {}
    /// True when the initialisation has ended, even if it has failed.
    bool HasCompletedInitialisation() const { return FutureInitialisationResult->HasValueBeenSet; }
    /// The result of `Initialise`. False: the social network hasn't started.
    Ref<Tech::Future<bool>> FutureInitialisationResult;

    Routine Initialise();
    const std::optional<UserProfile>& GetUserProfile() const { return _profile; }
    void UpdateProfile(UserProfile profile) { _profile = std::move(profile); }

protected:
    void Start() override;

private:
    std::optional<UserProfile> _profile;
};

/// Requests the profile of the network's user. If the request fails, all fields of the result are empty. Use a new object for each request.
class SocialProfileRetriever final : public Tech::Service {
public:
    explicit SocialProfileRetriever(Ref<Tech::Future<std::optional<UserProfile>>> futureUserProfile)
        : Service("SocialProfileRetriever"), _futureUserProfile(std::move(futureUserProfile)) {}
    void Retrieve();

private:
    Routine retrieve();
    const Ref<Tech::Future<std::optional<UserProfile>>> _futureUserProfile;
};

class SocialUserLogin final : public BaseUserLogin {
public:
    SocialUserLogin() : BaseUserLogin("SocialUserLogin") {}
    OrvaneFramework::UserLoginTypes LoginType() const override { return OrvaneFramework::UserLoginTypes::Facebook; }
    bool ProvidesAvatar() const override { return true; }
    std::string AuthProviderID() const override { return "facebook.com"; }
    std::string AnalyticID() const override { return "Facebook"; }
    const char* ProviderIdKey() const override;
    const char* ProviderEmailKey() const override;
    void LogOut(const std::string& inAppPlacement) override;
    Ref<Tech::Future<bool>> DoAutoLoginAsync() override;
    void SetPlayerAvatarURI() override;
    PictureFuture GetProfilePicture() override;
    /// Empty if the player isn't signed in.
    std::string GetEmail() const;

private:
    Routine ask(Ref<Answer> answer) override;
    void signOutAtService() override;
    std::string userAtService() const override;
    void signedIn(const UserProfile& profile) override;
    Routine refreshAvatar();
};

}
