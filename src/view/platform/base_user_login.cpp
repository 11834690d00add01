#include "view/platform/base_user_login.h"
#include "engine/core/picture.h"
#include "engine/core/text.h"
#include "engine/render/fonts.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/startup/player_data_boot.h"
#include "tech/networking/image_download_utility.h"

namespace View {

using Logic::Globals;
using Logic::PopUpScreenType;
using OrvaneFramework::UserLoginTypes;
using Tech::Log::Info;

static bool isSocialLoggedIn() { return Globals::UserLoginManager->IsLoginTypeLoggedIn(UserLoginTypes::Facebook); }

void BaseUserLogin::showError() {
    On(Globals::PopUps->GetPopup<Logic::OkErrorPopUpPresenter>()->Arrived, [](const Ref<Logic::OkErrorPopUpPresenter>& popUp) {
        popUp->SetUI("fb_profile_error", "fb_profile_error_description", "OK");
        Globals::PopUps->ShowInFront(popUp);
    });
}

bool BaseUserLogin::IsLoggedIn() const { return _isLoggedIn && isOwnUser(); }

bool BaseUserLogin::isOwnUser() const {
    const auto own = GetUserID();
    return !own.empty() && own == userAtService();
}

std::string BaseUserLogin::GetUserID() const { return Logic::Saved<Logic::PlayerDataModel>()->PlayerIDs.StandardIDs.GetID(ProviderIdKey()); }

// ---- at the start

void BaseUserLogin::Start() {
    Transient::Start();
    if (!Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingComplete()) return;
    Info("BaseUserLogin => DoAutoLogin");
    NewCoroutine(doAutoLogin(), false); // `false`: starts in the next frame, so that other objects can first subscribe to the events
}

Routine BaseUserLogin::doAutoLogin() {
    const auto known = DoAutoLoginAsync();
    co_await EndOf(known);
    Info("BaseUserLogin.doAutoLogin => is Logged In: " + Engine::ToText(known->Value));
    if (_isAsking || _isLoggedIn) co_return; // the player has pressed a sign-in button meanwhile
    const bool isOwn = known->Value && isOwnUser();
    if (known->Value && !isOwn) signOutAtService();
    HandleAutoLogIn(isOwn);
}

void BaseUserLogin::HandleAutoLogIn(bool isLoggedIn) {
    Info("BaseUserLogin.HandleAutoLogIn => isLoggedIn: " + Engine::ToText(isLoggedIn));
    _isLoggedIn = isLoggedIn;
    SetPlayerAvatarURI();
    (isLoggedIn ? OnSuccessfullyLoggedIn : OnSuccessfullyLoggedOut).Raise(LoginType());
}

// ---- signing in

void BaseUserLogin::Login(const std::string&) {
    if (IsLoggedIn()) return Info("Already Logged In");
    if (std::exchange(_isAsking, true)) return;
    _isLoggedIn = false;
    // Another player may have signed in on this phone, perhaps in an earlier run. Without this sign-out, the service would return him instead of
    // showing its sign-in window. If only the automatic sign-in has failed, the window isn't needed.
    if (const auto own = GetUserID(), known = userAtService(); own.empty() || (!known.empty() && known != own)) signOutAtService();
    const auto signIn = NewCoroutine(attempt(std::make_shared<const Logic::AccountChange>()), false);
    On(signIn->BrokenOff, [this] {
        _isAsking = false;
        Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
        if (_isLoggedIn) return; // the account is linked; only a later step has failed
        undo();
        showError();
    });
}

/// Requests a player id from the web service. If that fails, `isKnown` stays false.
Routine BaseUserLogin::requestPlayerID(Ref<bool> isKnown) {
    const auto request = NewCoroutine(Logic::PlayerDataBoot::TryToBecomeKnown(isKnown));
    while (!request->IsDeleted()) {
        co_await Tech::NextFrame();
        // the search for an earlier save has closed the pop-up
        if (!Globals::PopUps->IsShowingPopUp()) Globals::PopUps->ShowInFront(PopUpScreenType::Waiting);
    }
}

Routine BaseUserLogin::askWithTimeout(Ref<Answer> answer) {
    const auto asking = NewCoroutine(ask(answer));
    for (float left = LongestWaitInSeconds; !asking->IsDeleted() && left > 0; left -= Tech::Service::DeltaTimeInSeconds) co_await Tech::NextFrame();
    if (!asking->IsDeleted()) {
        Info("BaseUserLogin.attempt => No answer");
        asking->Delete();
        if (_question && !_question->IsDone)
            On(_question->Done, [this] {
                if (!_isLoggedIn && !_isAsking) signOutAtService();
            });
    }
    asking->ThrowIfBrokenOff();
}

/// Runs a sign-in. The unused parameter exists until the coroutine ends: meanwhile, the loading screen can't close the pop-ups of the sign-in.
Routine BaseUserLogin::attempt(Ref<const Logic::AccountChange>) {
    Globals::PopUps->ShowInFront(PopUpScreenType::Waiting);
    const auto isKnown = std::make_shared<bool>(Logic::ThisPhone()->HasPlayerID());
    if (!*isKnown) co_await requestPlayerID(isKnown);
    if (!*isKnown) { // only a save with a player id can be linked to an account
        _isAsking = false;
        Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
        showError();
        co_return;
    }

    const auto answer = std::make_shared<Answer>();
    co_await askWithTimeout(answer);
    const auto end = std::make_shared<SignInEnd>(SignInEnd::Failed);
    if (answer->Profile && !answer->Profile->IsUserIDEmpty()) co_await HandleLogin(*answer->Profile, end);
    Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
    if (answer->Profile) {
        if (*end != SignInEnd::Linked) undo();
        if (*end == SignInEnd::Failed) showError();
    }
    _isAsking = false;
    SetPlayerAvatarURI();
}

/// Signs the player out again. Called if the account wasn't linked to the save.
void BaseUserLogin::undo() {
    signOutAtService();
    OnSuccessfullyLoggedOut.Raise(LoginType());
}

Routine BaseUserLogin::HandleLogin(UserProfile profile, Ref<SignInEnd> end) {
    Info("BaseUserLogin.HandleLogin => Handle the sign-in");
    co_await Logic::RemoteSaveSync::Sync(profile.UserID, ProviderIdKey(), false, end);
    if (*end != SignInEnd::Linked) co_return;
    _isLoggedIn = true;
    OnSuccessfullyLoggedIn.Raise(LoginType());
    Logic::Saved<Logic::PlayerDataModel>()->PlayerIDs.EnrichedIDs.AddID(ProviderEmailKey(), profile.Email);
    Logic::AnalyticsUtility::LogLogin(AnalyticID());
    signedIn(profile);
    if (LoginType() == UserLoginTypes::Facebook || !isSocialLoggedIn()) { // name and image of the social network have priority
        // removes emojis first: only the first word is used as the player's name, and this word could be an emoji
        const auto name = Engine::Trim(Engine::Fonts::Readable(profile.DisplayName));
        if (Logic::Saved<Logic::PlayerDataModel>()->NameChangeCount == 0)
            Logic::Saved<Logic::PlayerDataModel>()->SetPlayerName(name.substr(0, name.find(' ')), true, false, false);
        const auto picture = GetProfilePicture();
        co_await EndOf(picture);
        if (IsLoggedIn()) SetupProfilePicture(picture->Value); // the player may have signed out or loaded another save meanwhile
    }
    AccountLinked.Raise();
}

void BaseUserLogin::SetupProfilePicture(const std::optional<Engine::Bytes>& picture) {
    Logic::Saved<Logic::PlayerDataModel>()->SetAvatar(picture);
    Logic::Saved<Logic::PlayerDataModel>()->HasLoggedInToSocial = true; // agreed: for all sign-in services, even without an image
    Logic::ThisPhone()->ScheduleNextProfileUpdate();
    Globals::RemotePlayerData->SaveAsync();
}

// ---- profile images

static Routine downloadPicture(std::string url, PictureFuture picture) {
    const auto download = Tech::Networking::ImageDownloadUtility::DownloadImage(url);
    co_await EndOf(download);
    const auto& bytes = download->Value;
    picture->SetValue(bytes && Engine::Texture::Decode(*bytes) ? bytes : std::nullopt);
}

PictureFuture BaseUserLogin::download(const std::string& url) {
    const auto picture = Tech::New<Tech::Future<std::optional<Engine::Bytes>>>("Future: GetProfilePicture");
    if (url.starts_with("https://") || url.starts_with("http://")) picture->EndWith(*Tech::New<Tech::Coroutine>(downloadPicture(url, picture)));
    else picture->SetValue({});
    return picture;
}

/// Agreed, but looks like a mistake: the size is appended with "?" even if the address already has parameters.
void BaseUserLogin::UpdateProfile(const std::string& profilePictureURL) { NewCoroutine(updateProfile(profilePictureURL + "?type=large")); }

Routine BaseUserLogin::updateProfile(std::string url) {
    Logic::ThisPhone()->ScheduleNextProfileUpdate();
    const auto picture = download(url);
    co_await EndOf(picture);
    if (picture->Value && IsLoggedIn()) SetupProfilePicture(picture->Value);
}

// ---- signing out

void BaseUserLogin::CheckAccount() {
    if (IsLoggedIn() && !_isAsking) NewCoroutine(checkAccount());
}

Routine BaseUserLogin::checkAccount() {
    const auto isLost = std::make_shared<bool>(false);
    co_await Logic::RemoteSaveSync::AskWhetherAccountIsLost(GetUserID(), ProviderIdKey(), isLost);
    if (!*isLost || !IsLoggedIn()) co_return;
    Info("BaseUserLogin.checkAccount => The account belongs to another game by now");
    Logic::Saved<Logic::PlayerDataModel>()->PlayerIDs.StandardIDs.RemoveID(ProviderIdKey());
    LogOut("AccountLost");
}

void BaseUserLogin::LogOut(const std::string& inAppPlacement) {
    signOutAtService();
    _isLoggedIn = false;
    const bool isDeletion = inAppPlacement == AccountDeletion;
    if (!isDeletion && !isSocialLoggedIn()) {
        Logic::Saved<Logic::PlayerDataModel>()->SetDefaultAvatar();
        Logic::Saved<Logic::PlayerDataModel>()->SetPlayerAvatarURI("");
    }
    OnSuccessfullyLoggedOut.Raise(LoginType());
    if (!Globals::UserLoginManager->IsLoggedIn()) Logic::AnalyticsUtility::SetLoggedIn(false);
    if (!isDeletion) Globals::RemotePlayerData->SaveAsync();
}

}
