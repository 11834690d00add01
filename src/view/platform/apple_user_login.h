#pragma once
#include "view/platform/base_user_login.h"

namespace View {

/// Creates the nonce that each sign-in with the phone's service must contain: the hash of a random text.
namespace NonceGenerator {
std::string GenerateRawNonce(int length = 32);
std::string GenerateSHA256NonceFromRawNonce(const std::string& rawNonce);
}

struct AppleAuthenticationResult {
    bool DidAuthenticate = false;
    std::string UserID, FullName, Email;
};

struct IAppleSignIn {
    virtual ~IAppleSignIn() = default;
    virtual Ref<Tech::Future<bool>> AttemptAutoSignIn(const std::string& userID, const std::string& nonce) = 0;
    virtual Ref<Tech::Future<AppleAuthenticationResult>> SignIn(const std::string& nonce) = 0;
};

/// Uses the phone's sign-in service. Ids, names and addresses are never logged.
class AppleSignIn final : public Tech::Service, public IAppleSignIn {
public:
    AppleSignIn() : Service("Service") {}
    Ref<Tech::Future<bool>> AttemptAutoSignIn(const std::string& userID, const std::string& nonce) override;
    Ref<Tech::Future<AppleAuthenticationResult>> SignIn(const std::string& nonce) override;

private:
    Routine checkCredentials(std::string userID, Ref<Tech::Future<bool>> known);
    Routine quickSignIn(std::string nonce, Ref<Tech::Future<bool>> known);
    Routine signIn(std::string nonce, Ref<Tech::Future<AppleAuthenticationResult>> result);
};

/// For devices without this sign-in service: every sign-in fails.
struct DummyAppleSignIn final : IAppleSignIn {
    Ref<Tech::Future<bool>> AttemptAutoSignIn(const std::string& userID, const std::string& nonce) override;
    Ref<Tech::Future<AppleAuthenticationResult>> SignIn(const std::string& nonce) override;
};

/// Sign-in with the phone's service. No screen offers it, because `UserLoginUtility::UseAppleLogin` is false. The player can't sign out.
class AppleUserLogin final : public BaseUserLogin {
public:
    AppleUserLogin() : BaseUserLogin("AppleUserLogin") {}
    Ref<IAppleSignIn> AppleSignIn = std::make_shared<DummyAppleSignIn>();

    OrvaneFramework::UserLoginTypes LoginType() const override { return OrvaneFramework::UserLoginTypes::Apple; }
    bool ProvidesAvatar() const override { return false; }
    std::string AuthProviderID() const override { return "apple.com"; }
    std::string AnalyticID() const override { return "AppleSignIn"; }
    const char* ProviderIdKey() const override;
    const char* ProviderEmailKey() const override;
    void LogOut(const std::string& inAppPlacement) override;
    Ref<Tech::Future<bool>> DoAutoLoginAsync() override;
    void SetPlayerAvatarURI() override {}
    PictureFuture GetProfilePicture() override;

private:
    Routine ask(Ref<Answer> answer) override;
    void signOutAtService() override {}
    std::string userAtService() const override { return GetUserID(); } // the phone doesn't report which user is signed in
};

}
