#pragma once
#include "engine/core/files.h"
#include "engine/core/task.h"
#include "framework/services/user_login_manager.h"
#include "logic/account/account_change.h"
#include "logic/account/remote_save_sync.h"

namespace View {

using Tech::Ref;
using Tech::Routine;

/// What a sign-in service tells of its user. Never logged.
struct UserProfile {
    std::string UserID, DisplayName, Email, ProfilePictureURL;
    bool IsUserIDEmpty() const { return UserID.empty(); }
};
using PictureFuture = Ref<Tech::Future<std::optional<Engine::Bytes>>>;

/// A sign-in ties the player's save to an outside account. The services differ in how they ask who somebody is; what follows from the answer
/// stands here.
class BaseUserLogin : public Tech::Transient, public OrvaneFramework::IUserLogin {
public:
    static constexpr const char* AccountDeletion = "AccountDeletion"; // a place to sign out from
    /// In front of the player. After that he may try again.
    static constexpr float LongestWaitInSeconds = 60;

    bool IsLoggedIn() const override;
    std::string GetUserID() const override;
    void Login(const std::string& inAppPlacement) override;
    void LogOut(const std::string& inAppPlacement) override;
    void CheckAccount() override;

    /// The account's name at services that know players by their sign-in. The game has none of them yet.
    virtual std::string AuthProviderID() const = 0;
    virtual std::string AnalyticID() const = 0;
    /// In the save's standard ids, and among the further ones.
    virtual const char* ProviderIdKey() const = 0;
    virtual const char* ProviderEmailKey() const = 0;
    /// Whether the service still knows him from an earlier run.
    virtual Ref<Tech::Future<bool>> DoAutoLoginAsync() = 0;
    /// Where other players find his picture.
    virtual void SetPlayerAvatarURI() = 0;
    virtual PictureFuture GetProfilePicture() = 0;

protected:
    struct Answer {
        std::optional<UserProfile> Profile; // none: he isn't signed in
    };

    explicit BaseUserLogin(std::string name) : Transient(std::move(name)) {}
    void Start() override;

    /// Asks the service who he is.
    virtual Routine ask(Ref<Answer> answer) = 0;
    virtual void signOutAtService() = 0;
    /// Whose sign-in the service holds on this phone.
    virtual std::string userAtService() const = 0;
    /// The save holds this user's id: another game may have come here since he signed in, or the app ended before he had chosen one.
    bool isOwnUser() const;
    virtual void signedIn(const UserProfile&) {}
    /// The service's own window: should it be answered too late, the answer is taken back there.
    void waitFor(Ref<Engine::TaskState> question) { _question = std::move(question); }

    /// http and https only, at most 1 MB, and only what can be shown.
    static PictureFuture download(const std::string& url);
    /// From the address that the service gave.
    void UpdateProfile(const std::string& profilePictureURL);

private:
    using SignInEnd = Logic::RemoteSaveSync::SignInEnd;

    Routine doAutoLogin();
    void HandleAutoLogIn(bool isLoggedIn);
    Routine attempt(Ref<const Logic::AccountChange> change);
    Routine HandleLogin(UserProfile profile, Ref<SignInEnd> end);
    Routine checkAccount();
    void undo();
    void showError();
    void SetupProfilePicture(const std::optional<Engine::Bytes>& picture);
    Routine updateProfile(std::string url);

    bool _isLoggedIn = false, _isAsking = false;
    Ref<Engine::TaskState> _question;
};

}
