/*
 * Connects the settings screen's buttons to the saved settings, the login manager, web pages and
 * pop-ups, and redraws the screen from their current state. Handlers are attached once, in
 * PostLoad; what can change later is drawn by the show methods, which run on each entry and again
 * after a change. These methods keep no copy of the state but read it from the models, so a
 * handler must change the model before it redraws. The two overlays are created before loading and
 * hidden again on entry.
 */
#include "view/screens/menu/settings_screen_view.h"
#include "engine/core/app.h"
#include "engine/core/settings.h"
#include "engine/ui/image.h"
#include "framework/services/user_login_manager.h"
#include "generated/assets/asset_keys.h"
#include "logic/account/user_login_utility.h"
#include "logic/core/build_info.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/settings_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/popups/pop_ups.h"
#include "view/core/audio_manager.h"
#include "view/core/vibration_manager.h"
#include "view/screens/built_screens.h"
#include "view/ui/avatar.h"

namespace View {

using Engine::Button;
using Logic::Globals;
using Logic::PopUpScreenType;
using OrvaneFramework::UserLoginTypes;

static const Engine::Layouts::For<SettingsScreenLayout> settings("Menus/SettingsScreen");
static const Engine::Components::Known<LocaleButton> locale("LocaleButton");
static const BuiltScreen builtSettings(Logic::FrontEndScreenType::Settings, Pair<Logic::SettingsScreenPresenter, SettingsScreenView>);

static const Sample withCredits(Logic::FrontEndScreenType::Settings, "credits", [] {}, {"SettingsScreen/Quiet/Words/CreditsButton"});
static const Sample withDisclaimer(Logic::FrontEndScreenType::Settings, "disclaimer", [] {}, {"SettingsScreen/Quiet/Words/DisclaimerButton"});

static constexpr int BuildNumber = 2050; // fixed: new versions of the app don't change it
static constexpr const char* Placement = "FromSettingsScreen";

static Ref<Logic::SettingsDataModel> choices() { return Logic::SavedHere<Logic::SettingsDataModel>(); }
static const std::string& playerId() { return Logic::ThisPhone()->PlayerID; }
static void click() { AudioManager::PlayInSection(AudioKey::ui_generic_button_01); }
static void show(const Engine::Field<Button>& button, bool isShown) { button->Object().SetActive(isShown); }
// Hides the button together with whatever else its parent holds, so it suits only buttons that
// don't share a parent with something that must stay visible.
static void showParent(const Engine::Field<Button>& button, bool isShown) { button->Object().Parent().SetActive(isShown); }

Tech::AssetKey SettingsScreenView::TemplateKey() const { return Generated::_Assets::Menus::SettingsScreen; }

void SettingsScreenView::CreatePhysicals() {
    SectionScreenView::CreatePhysicals();
    // Both presenters must exist before PostLoad, which instantiates their views through these
    // optionals without checking them.
    _credits.emplace(Tech::New<CreditsScreenView>(*this));
    _disclaimer.emplace(Tech::New<DisclaimerScreenView>(*this));
}

void SettingsScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    auto& parts = layout<SettingsScreenLayout>();
    // The build number follows in brackets: a version of 1.2.3 would read "1.2.3 (2050)".
    parts.VersionText->SetValue(Engine::App::Version() + " (" + std::to_string(BuildNumber) + ")");
    On(parts.CloseButton->Clicked, [this] {
        AudioManager::PlayInSection(AudioKey::ui_button_back_01);
        Section->TransitionBackAScreen();
    });
    bindChoices(parts);
    bindAccounts(parts);
    bindLinks(parts);
    _credits->InstantiateViews();
    _disclaimer->InstantiateViews();
}

// ---- settings

void SettingsScreenView::bindChoices(const SettingsScreenLayout& parts) {
    On(parts.SoundOnOffButton->Clicked, [this] {
        choices()->ChangeVolumeSettings();
        click();
        // The displays are redrawn from the saved model, so this has to follow the change; before
        // it, the old state would be drawn again.
        showChoices();
    });
    On(parts.VibrationOnOffButton->Clicked, [this] {
        choices()->ChangeVibrationSettings();
        click();
        // Called whichever way the setting was switched, and after the change, so a setting read
        // during this call is already the new one.
        GameGlobals::VibrationManager->Vibrate();
        showChoices();
    });
    // Exactly one of the two language objects is visible, and the button reacts only in the
    // edition that offers a choice. This is decided once, at loading.
    const bool hasChoice = Logic::BuildInfo::IsKesuBuild();
    parts.LanguageFixed->SetActive(!hasChoice);
    parts.LanguageChoice->SetActive(hasChoice);
    parts.LanguageChangeButton->SetInteractable(hasChoice);
    parts.LanguageText->SetKey("language_name");
    On(parts.LanguageChangeButton->Clicked, [] {
        choices()->ChangeLanguageSettings();
        click();
    });
}

void SettingsScreenView::showChoices() {
    const auto& parts = layout<SettingsScreenLayout>();
    const auto chosen = choices();
    parts.SoundOnDisplay->SetActive(chosen->PlayingSounds);
    parts.SoundOffDisplay->SetActive(!chosen->PlayingSounds);
    parts.VibrationOnDisplay->SetActive(chosen->PlayingVibrations);
    parts.VibrationOffDisplay->SetActive(!chosen->PlayingVibrations);
}

// ---- accounts

void SettingsScreenView::bindAccounts(const SettingsScreenLayout& parts) {
    // The handlers run long after this method has returned, so they keep their own copy of the
    // login type.
    const auto logIn = [this](const Engine::Field<Button>& button, UserLoginTypes type) {
        On(button->Clicked, [type] { Globals::UserLoginManager->Login(type, Placement); });
    };
    const auto logOut = [this](const Engine::Field<Button>& button, UserLoginTypes type) {
        On(button->Clicked, [type] { Globals::UserLoginManager->LogOut(type, Placement); });
    };
    logIn(parts.SocialLoginButton, UserLoginTypes::Facebook);
    logOut(parts.SocialLogoutButton, UserLoginTypes::Facebook);
    logIn(parts.GamesServiceLoginButton, UserLoginTypes::GooglePlay);
    logOut(parts.GamesServiceLogoutButton, UserLoginTypes::GooglePlay);
    // This account has no logout button: once it is signed in, showAccounts puts
    // AppleLoggedInDisplay in the place of the login button.
    logIn(parts.AppleLoginButton, UserLoginTypes::Apple);
    parts.GamesServiceAccount->SetActive(Logic::UserLoginUtility::UseGamesServiceLogin);
    parts.AppleAccount->SetActive(Logic::UserLoginUtility::UseAppleLogin);
    // The argument is the state wanted after the click, not the present one. The "on" button is
    // visible while the picture is on, so it passes false.
    On(parts.ProfilePicOnButton->Clicked, [this] { choosePicture(false); });
    On(parts.ProfilePicOffButton->Clicked, [this] { choosePicture(true); });
    // One method serves both events because it redraws every account row from the login manager,
    // and needn't know which account has changed.
    On(Globals::UserLoginManager->LogInStatusChanged, &SettingsScreenView::showAccounts);
    On(Globals::UserLoginManager->AccountLinked, &SettingsScreenView::showAccounts); // the player's profile image and id may have changed
}

// For the first two services, exactly one button of each login and logout pair is visible
// afterwards. The rows themselves aren't touched here, as bindAccounts has already shown or hidden
// them for this build.
void SettingsScreenView::showAccounts() {
    const auto& parts = layout<SettingsScreenLayout>();
    const auto& logins = *Globals::UserLoginManager;
    const bool isSocial = logins.IsLoginTypeLoggedIn(UserLoginTypes::Facebook);
    Tech::Log::Info(std::string("Settings screen login changed to ") + (isSocial ? "True" : "False"));
    show(parts.SocialLoginButton, !isSocial);
    show(parts.SocialLogoutButton, isSocial);
    const bool isGames = logins.IsLoginTypeLoggedIn(UserLoginTypes::GooglePlay);
    show(parts.GamesServiceLoginButton, !isGames);
    show(parts.GamesServiceLogoutButton, isGames);
    const bool isApple = logins.IsLoginTypeLoggedIn(UserLoginTypes::Apple);
    show(parts.AppleLoginButton, !isApple);
    parts.AppleLoggedInDisplay->SetActive(isApple);
    // Asks about any login rather than combining the three flags above, so the warning and the
    // signed-in display are always opposites.
    parts.GuestWarningDisplay->SetActive(!logins.IsLoggedIn());
    parts.SignedInDisplay->SetActive(logins.IsLoggedIn());
    parts.UserIdText->SetValue("User ID: " + playerId());
    // Has to be part of each refresh, since linking an account can replace the picture without the
    // player touching the picture buttons.
    showPicture();
}

void SettingsScreenView::showPicture() {
    const auto& parts = layout<SettingsScreenLayout>();
    const bool isOn = Logic::Saved<Logic::PlayerDataModel>()->UseSocialLoginAvatar;
    parts.UserLoginAvatarEnabled->SetActive(isOn);
    parts.ProfilePicOn->SetActive(isOn);
    parts.UserLoginAvatarDisabled->SetActive(!isOn);
    parts.ProfilePicOff->SetActive(!isOn);
    // The face is fetched only while it is shown. Switching the picture on passes through here
    // again, so it is then up to date.
    if (isOn) parts.ProfilePicOn->Get<Engine::Image>()->SetPicture(OwnFace());
}

void SettingsScreenView::choosePicture(bool ofAccount) {
    Logic::Saved<Logic::PlayerDataModel>()->TogglePlayerAvatar(ofAccount);
    // Reads the flag back from the saved data instead of using the argument, so the screen shows
    // what was really stored.
    showPicture();
}

// ---- links

void SettingsScreenView::bindLinks(const SettingsScreenLayout& parts) {
    const bool isPartner = Logic::BuildInfo::IsKesuBuild();
    const auto open = [this, isPartner](const Engine::Field<Button>& button, const std::string& page) {
        // The edition picks the prefix: "terms" becomes "pages.partner.terms" in the partner's
        // edition and "pages.standard.terms" otherwise. The key is fixed at loading, but the
        // address behind it is looked up at each click. A new link therefore needs an entry under
        // both prefixes if both editions show it.
        const auto key = (isPartner ? "pages.partner." : "pages.standard.") + page;
        On(button->Clicked, [key] { Engine::App::OpenUrl(Engine::Config::Get(key)); });
    };
    open(parts.TermsButton, "terms");
    open(parts.PrivacyButton, "privacy");
    open(parts.MoreGamesButton, "more_games");
    open(parts.SocialNetworkButton, "social_network");
    open(parts.TwitterButton, "twitter");
    open(parts.InstagramButton, "instagram");
    open(parts.WhatsAppButton, "whatsapp");
    open(parts.DiscordButton, "discord");
    // All these buttons have handlers in both editions; only their visibility differs. The
    // standard edition shows the first two, the partner's edition the other three.
    for (const auto* button : {&parts.SocialNetworkButton, &parts.TwitterButton}) showParent(*button, !isPartner);
    for (const auto* button : {&parts.InstagramButton, &parts.WhatsAppButton, &parts.DiscordButton}) showParent(*button, isPartner);

    // Both buttons open the same form, with nothing that tells it which one was pressed.
    for (const auto* button : {&parts.FeedbackButton, &parts.AbuseButton})
        On((*button)->Clicked, [] { Globals::PopUps->Show(PopUpScreenType::FeedbackForm); });
    On(parts.DeleteInformationButton->Clicked, [] { Globals::PopUps->Show(PopUpScreenType::DeleteInformation); });
    On(parts.CopyUserIDButton->Clicked, [] {
        // The id is read at the click, so after an account has been linked the copied id is the
        // current one.
        Engine::App::SetClipboard(playerId());
        click();
    });
    On(parts.CreditsButton->Clicked, [this] {
        // Goes through the presenter, as does the disclaimer below, where this also takes hold of
        // the back key.
        _credits->CreditsSetActive(true);
        click();
    });
    On(parts.DisclaimerButton->Clicked, [this] {
        _disclaimer->DisclaimerSetActive(true);
        click();
    });
}

void SettingsScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    // The activation of the screen has shown both overlays.
    _credits->CreditsSetActive(false);
    _disclaimer->DisclaimerSetActive(false);
    showChoices();
    showAccounts();
    // Comes after the first drawing, so the screen already shows the known state; a status change
    // reported later redraws it through showAccounts.
    Globals::UserLoginManager->CheckAccounts();
    // Decided at each entry, not at loading, so the row follows the constants as they are at that
    // moment.
    showParent(layout<SettingsScreenLayout>().DeleteInformationButton, Logic::MetaData::Instance->ParsedConstantData->ShowDeleteAccountForAndroid);
}

void SettingsScreenView::ExitedScreen() {
    SectionScreenView::ExitedScreen();
    _disclaimer->DisclaimerSetActive(false); // releases the phone's back key
}

}
