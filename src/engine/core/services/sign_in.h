#pragma once
#include "engine/core/picture.h"
#include "engine/core/task.h"
#include <map>

namespace Engine {

/// Result of a sign-in or of a request to the social network. `Raw` can contain a token: never log it.
struct SocialReply {
    std::map<std::string, std::string> Values;
    std::string Error;
    bool IsCancelled = false;
    std::string Raw;
};

/// A social network. The player stays signed in after a restart of the app.
class SocialNetwork {
public:
    virtual ~SocialNetwork() = default;
    virtual bool IsStarted() const = 0;
    virtual Task<> Start() = 0;
    virtual void Activate() = 0;
    virtual bool IsSignedIn() const = 0;
    virtual Task<std::optional<SocialReply>> SignIn(const std::vector<std::string>& permissions) = 0;
    virtual void SignOut() = 0;
    virtual Task<std::optional<SocialReply>> Query(const std::string& path) = 0;
    /// The signed-in user's id, which is known even before `Start` ends.
    virtual std::string TokenUser() const = 0;
};

class GamesService {
public:
    virtual ~GamesService() = default;
    virtual void Start(const std::map<std::string, std::string>& options) = 0;
    /// `UserId` is known when the task ends. `silent`: fails instead of showing a window.
    virtual Task<bool> SignIn(bool silent) = 0;
    /// Signs the user out, even one of an earlier run. Afterwards, a silent sign-in fails, even after a restart.
    virtual void SignOut() = 0;
    virtual bool IsSignedIn() const = 0;
    virtual std::string UserId() const = 0;
    virtual std::string UserName() const = 0;
    /// The player's profile image. Null until it has loaded, which may never happen.
    virtual Ref<Texture> Picture() const = 0;
    virtual std::string PictureUrl() const = 0;
};

struct PhoneCredential {
    enum class State { Revoked = 0, Authorised = 1, NotFound = 2, Transferred = 3 };
    State Credential = State::NotFound;
    std::string UserId, Token, Error, GivenName, FamilyName, Email;
};

class PhoneSignIn {
public:
    virtual ~PhoneSignIn() = default;
    virtual Task<PhoneCredential> Credential(const std::string& userId) = 0;
    virtual Task<PhoneCredential> QuickSignIn(const std::string& nonce) = 0;
    virtual Task<PhoneCredential> SignIn(const std::vector<std::string>& options, const std::string& nonce) = 0;
};

}
