/*
 * Starts the social network, requests the profile of its user, and signs the player in and out.
 * Initialisation and sign-in get the profile in the same way: a single-use retriever sends the
 * query and completes a future, which the calling coroutine awaits. The profile is then kept in
 * the shared `GameGlobals::SocialNetworkHandler`, where the email and the refreshed avatar address
 * are read. `SocialNetworkHandler::Start` must run before `Initialise`, because it creates the
 * future that `Initialise` completes.
 */
#include "view/platform/social_user_login.h"
#include "engine/core/clock.h"
#include "engine/core/json.h"
#include "engine/core/services.h"
#include "engine/core/services/sign_in.h"
#include "engine/core/settings.h"
#include "engine/core/text.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "view/core/game_globals.h"

namespace View {

using Tech::Log::Info;

static Engine::SocialNetwork& network() { return Engine::Services::Get<Engine::SocialNetwork>(); }

// Needs only the ID, so it works without a stored profile. The ID 42 gives the path
// `/42/picture?type=large` on the configured host.
static std::string pictureAddressOf(const std::string& id) {
    return "https://" + Engine::Config::Get("social.graph_host") + "/" + id + "/picture?type=large";
}

static Ref<Tech::Future<std::optional<UserProfile>>> askForProfile(const char* name) {
    const auto profile = Tech::New<Tech::Future<std::optional<UserProfile>>>(name);
    // No reference to the retriever is kept here: it calls `Delete` on itself after it has set the
    // future.
    Tech::New<SocialProfileRetriever>(profile)->Retrieve();
    return profile;
}

// ---- the social network

void SocialNetworkHandler::Start() {
    Transient::Start();
    FutureInitialisationResult = NewFuture<bool>("Future: FutureInitialisationOnResult");
}

Routine SocialNetworkHandler::Initialise() {
    if (FutureInitialisationResult->HasValueBeenSet)
        throw Tech::WendrockException("Initialise should only be called once and the initialisation future has already been set!");
    if (!network().IsStarted()) {
        const auto start = network().Start();
        co_await start;
    }
    // Asks the network itself, so that a network that was already running and one that was started
    // just now take the same path.
    const bool isStarted = network().IsStarted();
    if (isStarted) {
        network().Activate();
        const auto profile = askForProfile("Future: retrieveUserProfile");
        co_await EndOf(profile);
        if (!_profile) _profile = profile->Value; // already set if the player has signed in meanwhile
    } else {
        Tech::Log::Error("SocialNetworkHandler.Initialise => The social network failed to initialise");
    }
    // Set after the profile has been stored, because `refreshAvatar` reads the profile as soon as
    // the initialisation counts as completed. A failure sets false, which ends that wait as well.
    FutureInitialisationResult->SetValue(isStarted);
}

void SocialProfileRetriever::Retrieve() {
    if (_futureUserProfile->HasValueBeenSet) throw Tech::WendrockException("Please create a new instance of this class for each call to Retrieve.");
    _futureUserProfile->EndWith(*NewCoroutine(retrieve()));
}

// The picture field is a JSON text of its own, with the address under `data` and `url`. If reading
// it throws, the address is empty and the rest of the profile is still used.
static std::string addressInPictureField(const std::string& json) {
    try {
        return Engine::Json::Parse(json).At("data").At("url").Text;
    } catch (const std::exception&) {
        return "";
    }
}

Routine SocialProfileRetriever::retrieve() {
    const auto query = network().Query("me?fields=id,name,picture,email");
    co_await query;
    UserProfile profile;
    const auto reply = query.Result();
    if (reply && reply->Error.empty()) {
        // A field that the reply lacks, for example the email, becomes an empty text instead of
        // making the whole profile fail.
        const auto value = [&reply](const char* key) {
            const auto place = reply->Values.find(key);
            return place == reply->Values.end() ? std::string() : place->second;
        };
        profile = {value("id"), value("name"), value("email"), addressInPictureField(value("picture"))};
    } else {
        Info("user profile is null");
    }
    // After a failed request, this is a profile with empty fields, not an empty optional. Callers
    // therefore can't recognise a failure by a missing value and must look at the fields.
    _futureUserProfile->SetValue(profile);
    Delete();
}

// ---- the sign-in

const char* SocialUserLogin::ProviderIdKey() const { return Logic::StandardPlayerIDsData::FacebookAppScopedID; }
const char* SocialUserLogin::ProviderEmailKey() const { return Logic::EnrichedPlayerIDsData::FacebookEmail; }

// Fills `answer` only after a successful sign-in. The other outcomes are logged and leave it as
// the caller passed it.
Routine SocialUserLogin::ask(Ref<Answer> answer) {
    const std::vector<std::string> permissions{"public_profile", "email"};
    const auto signIn = network().SignIn(permissions);
    waitFor(signIn.State());
    co_await signIn;
    const auto reply = signIn.Result();
    if (!reply) {
        Info("SocialUserLogin.handleResult => No result");
    } else if (!reply->Error.empty()) {
        Info("SocialUserLogin.handleResult => Error response: " + reply->Error);
    } else if (reply->IsCancelled) {
        Info("SocialUserLogin.handleResult => Cancelled response");
    } else if (reply->Values.empty() && reply->Raw.empty()) {
        Info("SocialUserLogin.handleResult => Empty response");
    } else {
        Info("SocialUserLogin.handleResult => Success response");
        // The sign-in's reply isn't used as the profile. A second query fetches it, so `answer` is
        // filled only after both requests have ended.
        const auto profile = askForProfile("Future: handleResult");
        co_await EndOf(profile);
        answer->Profile = profile->Value.value_or(UserProfile());
    }
}

void SocialUserLogin::signedIn(const UserProfile& profile) { GameGlobals::SocialNetworkHandler->UpdateProfile(profile); }

void SocialUserLogin::signOutAtService() { network().SignOut(); }
std::string SocialUserLogin::userAtService() const { return network().TokenUser(); }

void SocialUserLogin::LogOut(const std::string& inAppPlacement) {
    Logic::Saved<Logic::PlayerDataModel>()->HasLoggedInToSocial = false;
    BaseUserLogin::LogOut(inAppPlacement);
}

// The returned future is already set. It tells only whether the network has a user, and doesn't
// wait for the avatar, which is refreshed in a separate coroutine.
Ref<Tech::Future<bool>> SocialUserLogin::DoAutoLoginAsync() {
    const bool isSignedIn = network().IsSignedIn();
    Info("SocialUserLogin.DoAutoLoginAsync => The network has a user: " + Engine::ToText(isSignedIn));
    // Refreshes only for the player's own network user, and only after the saved time has passed,
    // so not at each automatic login.
    if (isSignedIn && isOwnUser() && Engine::Clock::UtcNow() > Logic::ThisPhone()->NextProfileUpdateTime) NewCoroutine(refreshAvatar());
    const auto known = NewFuture<bool>("Future: DoAutoLoginAsync");
    known->SetValue(isSignedIn);
    return known;
}

Routine SocialUserLogin::refreshAvatar() {
    const auto handler = GameGlobals::SocialNetworkHandler;
    while (!handler->HasCompletedInitialisation()) co_await Tech::NextFrame();
    // If the initialisation has failed and no sign-in has stored a profile, there is no value
    // here, and an empty address is passed on.
    UpdateProfile(handler->GetUserProfile() ? handler->GetUserProfile()->ProfilePictureURL : "");
}

void SocialUserLogin::SetPlayerAvatarURI() {
    if (IsLoggedIn()) Logic::Saved<Logic::PlayerDataModel>()->SetPlayerAvatarURI(pictureAddressOf(GetUserID()));
}

PictureFuture SocialUserLogin::GetProfilePicture() { return download(pictureAddressOf(GetUserID())); }

std::string SocialUserLogin::GetEmail() const {
    const auto& profile = GameGlobals::SocialNetworkHandler->GetUserProfile();
    // Checks the login as well as the profile, because `Initialise` stores a profile without
    // asking whether the player is logged in to the game.
    return IsLoggedIn() && profile ? profile->Email : "";
}

}
