/*
 * Signs the player in with the phone's own service and reports the outcome to the shared sign-in
 * steps of `BaseUserLogin`. `AppleUserLogin` creates a nonce and calls an `IAppleSignIn`, which is
 * either the real service or a dummy that refuses. The real one starts a coroutine for each
 * request, waits for the phone's task and passes the outcome on through a future. Failures travel
 * as false or as an empty profile, so a caller must check the value and not only wait for the end.
 */
#include "view/platform/apple_user_login.h"
#include "engine/core/crypto.h"
#include "engine/core/services.h"
#include "engine/core/services/sign_in.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"

namespace View {

using Tech::Log::Error;
using Tech::Log::Info;

static Engine::PhoneSignIn& phone() { return Engine::Services::Get<Engine::PhoneSignIn>(); }

// A length of zero or less throws; otherwise the result has exactly `length` characters.
std::string NonceGenerator::GenerateRawNonce(int length) {
    if (length <= 0) throw Tech::WendrockException("Expected nonce to have positive length");
    constexpr std::string_view alphabet = "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";
    static_assert(alphabet.size() == 64);
    std::string nonce;
    // Only bytes from 0 to 63 are used, as an index into the alphabet: 10 gives "A", 200 is
    // dropped. About a quarter of the bytes pass, so a round yields some 4 characters and a nonce
    // of 32 takes about 8 rounds. The second check of the size stops in the middle of a round once
    // the nonce is full.
    while (nonce.size() < static_cast<std::size_t>(length))
        for (const auto byte : Engine::Crypto::RandomBytes(16))
            if (const auto value = static_cast<std::size_t>(byte); value < alphabet.size() && nonce.size() < static_cast<std::size_t>(length))
                nonce += alphabet[value];
    return nonce;
}

std::string NonceGenerator::GenerateSHA256NonceFromRawNonce(const std::string& rawNonce) {
    return Engine::ToLower(Engine::Crypto::Sha256(Engine::ToBytes(rawNonce)));
}

static std::string newNonce() { return NonceGenerator::GenerateSHA256NonceFromRawNonce(NonceGenerator::GenerateRawNonce()); }

// ---- the phone's sign-in service

Ref<Tech::Future<bool>> AppleSignIn::AttemptAutoSignIn(const std::string& userID, const std::string& nonce) {
    Info("AppleSignIn.AttemptAutoSignIn");
    const auto known = NewFuture<bool>();
    if (userID.empty()) {
        Info("AppleSignIn.AttemptAutoSignIn => No UserID, attempt quick sign in.");
        // The coroutine takes `nonce` by value, because the caller's text may be gone before the
        // phone answers.
        known->EndWith(*NewCoroutine(quickSignIn(nonce, known)));
    } else {
        Info("AppleSignIn.AttemptAutoSignIn => Ask for the credential's state");
        known->EndWith(*NewCoroutine(checkCredentials(userID, known)));
    }
    return known;
}

// Joins two kinds of failure: the task itself can fail, or it can succeed and deliver a credential
// that contains an error. An empty text means success.
static std::string failure(const Engine::Task<Engine::PhoneCredential>& task) { return task.Error() ? task.Error()->Text : task.Result().Error; }

Routine AppleSignIn::checkCredentials(std::string userID, Ref<Tech::Future<bool>> known) {
    const auto task = phone().Credential(userID);
    co_await task;
    const std::string error = failure(task);
    const auto state = task.Result().Credential;
    // The order must match the numeric values of `State`. `at` throws for a value above 3, so a
    // new state also needs a name here.
    constexpr std::array names{"Revoked", "Authorized", "NotFound", "Transferred"};
    if (error.empty()) Info(std::string("AppleSignIn.checkCredentials => Received Credential state: ") + names.at(static_cast<std::size_t>(state)));
    else Error("AppleSignIn.checkCredentials => Failed to get credentials with error: " + error);
    // False also if the account was transferred: the player must then sign in again.
    known->SetValue(error.empty() && state == Engine::PhoneCredential::State::Authorised);
}

Routine AppleSignIn::quickSignIn(std::string nonce, Ref<Tech::Future<bool>> known) {
    Info("AppleSignIn.quickSignIn => Quick Sign In...");
    const auto task = phone().QuickSignIn(nonce);
    co_await task;
    const std::string error = failure(task);
    if (!error.empty()) Error("AppleSignIn.quickSignIn => Quick Signin Failed. Error: " + error);
    // Reports only whether it worked; the user's id isn't passed on.
    known->SetValue(error.empty());
}

Ref<Tech::Future<AppleAuthenticationResult>> AppleSignIn::SignIn(const std::string& nonce) {
    Info("AppleSignIn.SignIn");
    const auto result = NewFuture<AppleAuthenticationResult>();
    result->EndWith(*NewCoroutine(signIn(nonce, result)));
    return result;
}

Routine AppleSignIn::signIn(std::string nonce, Ref<Tech::Future<AppleAuthenticationResult>> result) {
    const std::vector<std::string> options{"full_name", "email"};
    const auto task = phone().SignIn(options, nonce);
    co_await task;
    const std::string error = failure(task);
    const auto& credential = task.Result();
    // Starts as "not authenticated" with empty texts. A failure leaves it so, and it is still
    // delivered below, because `ask` waits for it.
    AppleAuthenticationResult answer;
    if (error.empty()) answer = {true, credential.UserId, credential.GivenName + credential.FamilyName, credential.Email};
    else Error("AppleSignIn.SignIn => Signin Failed. Error: " + error);
    result->SetValue(answer);
}

// The future already has its value when it is returned, so no coroutine is needed.
Ref<Tech::Future<bool>> DummyAppleSignIn::AttemptAutoSignIn(const std::string&, const std::string&) {
    const auto known = Tech::New<Tech::Future<bool>>("Future: AttemptAutoSignIn");
    known->SetValue(false);
    return known;
}

Ref<Tech::Future<AppleAuthenticationResult>> DummyAppleSignIn::SignIn(const std::string&) {
    const auto result = Tech::New<Tech::Future<AppleAuthenticationResult>>("Future: SignIn");
    result->SetValue({});
    return result;
}

// ---- the sign-in

const char* AppleUserLogin::ProviderIdKey() const { return Logic::StandardPlayerIDsData::AppleSignInProviderID; }
const char* AppleUserLogin::ProviderEmailKey() const { return Logic::EnrichedPlayerIDsData::AppleSignInEmail; }

// `BaseUserLogin::askWithTimeout` runs this and gives up after a time limit. On failure `Profile`
// stays empty, and `attempt` then closes the waiting pop-up without an error message or `undo`.
Routine AppleUserLogin::ask(Ref<Answer> answer) {
    const auto signIn = AppleSignIn->SignIn(newNonce());
    co_await EndOf(signIn);
    const auto& result = signIn->Value;
    if (result.DidAuthenticate) {
        Info("AppleUserLogin.doLogin => Apple Sign In logged in successfully");
        answer->Profile = UserProfile{result.UserID, result.FullName, result.Email, ""};
    } else {
        Error("AppleUserLogin.doLogin => Apple Sign In failed to login");
    }
}

// Replaces the base version completely: `_isLoggedIn` stays as it is and no event is raised. When
// `checkAccount` calls this, it has already removed the saved id, and `IsLoggedIn` is false
// without one.
void AppleUserLogin::LogOut(const std::string&) { Error("AppleUserLogin.LogOut => Log Out not supported for Apple Sign In"); }

// Without a saved id the answer is false at once, and the phone isn't asked. If the phone confirms
// the id, `isOwnUser` agrees as well, because `userAtService` returns the same saved id.
Ref<Tech::Future<bool>> AppleUserLogin::DoAutoLoginAsync() {
    const auto id = GetUserID();
    Info("AppleUserLogin.DoAutoLoginAsync => Attempt to sign in");
    if (!id.empty()) return AppleSignIn->AttemptAutoSignIn(id, newNonce());
    const auto known = NewFuture<bool>("Future: DoAutoLoginAsync");
    known->SetValue(false);
    return known;
}

PictureFuture AppleUserLogin::GetProfilePicture() {
    const auto picture = NewFuture<std::optional<Engine::Bytes>>("Future: GetProfilePicture");
    // Returns the avatar that is already in the save, so when `HandleLogin` stores the result, the
    // player keeps his present image.
    picture->SetValue(Logic::Saved<Logic::PlayerDataModel>()->GetAvatar());
    return picture;
}

}
