/*
 * Signs the player in through the phone's games service and passes the outcome to the base class.
 * A normal sign-in goes through `ask`, which fills the shared answer, while the silent attempt for
 * a returning player goes through `DoAutoLoginAsync`, which ends a future instead. Id, name and
 * picture are read from the one global service object, so they describe whoever is signed in on
 * the device, not necessarily the owner of the loaded save.
 */
#include "view/platform/games_service_user_login.h"
#include "engine/core/picture.h"
#include "engine/core/services.h"
#include "engine/core/services/sign_in.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"

namespace View {

using Logic::Globals;

static Engine::GamesService& service() { return Engine::Services::Get<Engine::GamesService>(); }

const char* GamesServiceUserLogin::ProviderIdKey() const { return Logic::StandardPlayerIDsData::GooglePlayGamesProviderID; }
const char* GamesServiceUserLogin::ProviderEmailKey() const { return Logic::EnrichedPlayerIDsData::GooglePlayGamesEmail; }

void GamesServiceUserLogin::Start() {
    BaseUserLogin::Start();
    service().Start({{"request_server_auth_code", "true"}, {"force_refresh", "false"}});
}

Routine GamesServiceUserLogin::ask(Ref<Answer> answer) {
    bool isSignedIn = service().IsSignedIn();
    if (!isSignedIn) {
        const auto signIn = service().SignIn(false);
        // Must come before the wait: the base class needs the request in order to handle a reply
        // that arrives after the timeout.
        waitFor(signIn.State());
        co_await signIn;
        isSignedIn = signIn.Result();
    }
    // The mail and picture addresses stay empty; the image is obtained through
    // `GetProfilePicture`. Without a sign-in, `Profile` stays nullopt.
    if (isSignedIn) answer->Profile = UserProfile{service().UserId(), service().UserName(), "", ""};
    else Tech::Log::Error("GamesServiceUserLogin.doLogin => The games service failed to sign the player in");
}

void GamesServiceUserLogin::signOutAtService() { service().SignOut(); }
std::string GamesServiceUserLogin::userAtService() const { return service().UserId(); }

Ref<Tech::Future<bool>> GamesServiceUserLogin::DoAutoLoginAsync() {
    const auto known = NewFuture<bool>("Future: DoAutoLoginAsync");
    Tech::Log::Info("GamesServiceUserLogin.DoAutoLoginAsync => Attempt to sign in");
    // A save without a linked id never starts a sign-in, and an existing session needs no request.
    // In both cases the future has its value before it is returned.
    if (GetUserID().empty()) known->SetValue(false);
    else if (service().IsSignedIn()) known->SetValue(true);
    else known->EndWith(*NewCoroutine(authenticate(known)));
    return known;
}

Routine GamesServiceUserLogin::authenticate(Ref<Tech::Future<bool>> known) {
    const auto signIn = service().SignIn(true);
    co_await signIn;
    known->SetValue(signIn.Result());
}

void GamesServiceUserLogin::SetPlayerAvatarURI() {
    if (!IsLoggedIn()) return; // the service may still name a user who isn't linked to this save
    if (Globals::UserLoginManager && Globals::UserLoginManager->IsLoginTypeLoggedIn(OrvaneFramework::UserLoginTypes::Facebook)) return;
    // An empty address is skipped, so that it can't overwrite the saved one.
    if (const auto url = service().PictureUrl(); !url.empty()) Logic::Saved<Logic::PlayerDataModel>()->SetPlayerAvatarURI(url);
}

PictureFuture GamesServiceUserLogin::GetProfilePicture() {
    const auto picture = NewFuture<std::optional<Engine::Bytes>>("Future: GetProfilePicture");
    picture->EndWith(*NewCoroutine(getPicture(picture)));
    return picture;
}

Routine GamesServiceUserLogin::getPicture(PictureFuture picture) {
    // Checks once per frame and subtracts the frame time: at 0.02 s per frame, it gives up after
    // about 250 frames. An image that is already there is taken without waiting.
    for (float left = LongestWaitForPictureInSeconds; !service().Picture() && left > 0; left -= Tech::Service::DeltaTimeInSeconds)
        co_await Tech::NextFrame();
    const auto image = service().Picture();
    picture->SetValue(image ? std::optional(image->ToPng()) : std::nullopt);
}

}
