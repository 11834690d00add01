#pragma once
#include "engine/core/files.h"
#include "engine/core/task.h"
#include "framework/services/user_login_manager.h"
#include "logic/account/account_change.h"
#include "logic/account/remote_save_sync.h"

namespace View {

using Tech::Ref;
using Tech::Routine;

/// A user's data at a sign-in service. Never logged.
struct UserProfile {
    std::string UserID, DisplayName, Email, ProfilePictureURL;
    bool IsUserIDEmpty() const { return UserID.empty(); }
};
using PictureFuture = Ref<Tech::Future<std::optional<Engine::Bytes>>>;

/// Links the player's save to an account of a sign-in service. Derived classes talk to the service; this class handles the results.
class BaseUserLogin : public Tech::Transient, public OrvaneFramework::IUserLogin {
public:
    // passed to `LogOut` as `inAppPlacement` if the player is signed out because his account is deleted
    static constexpr const char* AccountDeletion = "AccountDeletion";
    /// Timeout of a sign-in. Afterwards the player can try again.
    static constexpr float LongestWaitInSeconds = 60;

    bool IsLoggedIn() const override;
    std::string GetUserID() const override;
    void Login(const std::string& inAppPlacement) override;
    void LogOut(const std::string& inAppPlacement) override;
    void CheckAccount() override;

    /// The id of the sign-in provider, such as "apple.com". Not used yet.
    virtual std::string AuthProviderID() const = 0;
    virtual std::string AnalyticID() const = 0;
    /// The keys under which the save contains the user's id (in `StandardIDs`) and his mail address (in `EnrichedIDs`).
    virtual const char* ProviderIdKey() const = 0;
    virtual const char* ProviderEmailKey() const = 0;
    /// The result is true if the player is still signed in from an earlier run.
    virtual Ref<Tech::Future<bool>> DoAutoLoginAsync() = 0;
    /// Saves the web address of the player's profile image, from which other players' devices download the image. Keeps the old
    /// address if the player isn't signed in, because it may belong to another sign-in service.
    virtual void SetPlayerAvatarURI() = 0;
    virtual PictureFuture GetProfilePicture() = 0;

protected:
    struct Answer {
        std::optional<UserProfile> Profile; // nullopt: the player has cancelled, or the sign-in has failed
    };

    explicit BaseUserLogin(std::string name) : Transient(std::move(name)) {}
    void Start() override;

    /// Signs the player in at the service, and fills `answer`.
    virtual Routine ask(Ref<Answer> answer) = 0;
    virtual void signOutAtService() = 0;
    /// The id of the user who is signed in at the service on this device.
    virtual std::string userAtService() const = 0;
    /// True if the save is linked to the user who is signed in at the service. False, for example, if another save was loaded after the sign-in, or
    /// if the app ended before the player had chosen a save.
    bool isOwnUser() const;
    virtual void signedIn(const UserProfile&) {}
    /// Stores the request that opens the service's sign-in window. If the request ends after the timeout, the player is signed out at the service,
    /// unless another sign-in is running or has succeeded.
    void waitFor(Ref<Engine::TaskState> question) { _question = std::move(question); }

    /// Downloads an image. The result is nullopt if the address doesn't begin with http(s), if the download fails, or if the file is larger than 1 MB
    /// or can't be decoded quickly.
    static PictureFuture download(const std::string& url);
    /// Downloads the player's profile image from the service, and saves it.
    void UpdateProfile(const std::string& profilePictureURL);

private:
    using SignInEnd = Logic::RemoteSaveSync::SignInEnd;

    Routine doAutoLogin();
    void HandleAutoLogIn(bool isLoggedIn);
    Routine attempt(Ref<const Logic::AccountChange> change);
    Routine requestPlayerID(Ref<bool> isKnown);
    /// Calls `ask`. If the service doesn't reply within `LongestWaitInSeconds`, `answer` stays empty.
    Routine askWithTimeout(Ref<Answer> answer);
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
