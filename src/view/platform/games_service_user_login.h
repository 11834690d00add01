#pragma once
#include "view/platform/base_user_login.h"

namespace View {

/// Sign-in to the phone's games service, which provides no mail address. If the player is also signed in to the social network, the name and the
/// profile image of that account are used.
class GamesServiceUserLogin final : public BaseUserLogin {
public:
    /// Timeout for the profile image. It arrives some frames after the sign-in, or never.
    static constexpr float LongestWaitForPictureInSeconds = 5;

    GamesServiceUserLogin() : BaseUserLogin("GamesServiceUserLogin") {}
    OrvaneFramework::UserLoginTypes LoginType() const override { return OrvaneFramework::UserLoginTypes::GooglePlay; }
    bool ProvidesAvatar() const override { return true; }
    std::string AuthProviderID() const override { return "playgames.google.com"; }
    std::string AnalyticID() const override { return "GooglePlayGames"; }
    const char* ProviderIdKey() const override;
    const char* ProviderEmailKey() const override;
    Ref<Tech::Future<bool>> DoAutoLoginAsync() override;
    void SetPlayerAvatarURI() override;
    PictureFuture GetProfilePicture() override;

protected:
    void Start() override;

private:
    Routine ask(Ref<Answer> answer) override;
    void signOutAtService() override;
    std::string userAtService() const override;
    Routine authenticate(Ref<Tech::Future<bool>> known);
    Routine getPicture(PictureFuture picture);
};

}
