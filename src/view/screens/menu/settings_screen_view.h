#pragma once
#include "engine/ui/text.h"
#include "logic/screens/menu/settings_presenters.h"
#include "view/screens/menu/settings_overlays.h"
#include "view/screens/screen_view.h"

namespace View {

/// Marks objects that belong to the language setting. Has no effect.
struct LocaleButton final : Engine::Component {};

struct SettingsScreenLayout final : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::Button> CloseButton{this, "CloseButton"};
    Part<Engine::Button> SoundOnOffButton{this, "SoundOnOffButton"};
    Part<Engine::SceneObject> SoundOnDisplay{this, "SoundOnDisplay"}, SoundOffDisplay{this, "SoundOffDisplay"};
    Part<Engine::Button> VibrationOnOffButton{this, "VibrationOnOffButton"};
    Part<Engine::SceneObject> VibrationOnDisplay{this, "VibrationOnDisplay"}, VibrationOffDisplay{this, "VibrationOffDisplay"};
    Part<Engine::Button> LanguageChangeButton{this, "LanguageChangeButton"};
    /// `LanguageChoice`: shown in the partner's edition, where the player can choose the language. `LanguageFixed`: shown in the standard edition.
    Part<Engine::SceneObject> LanguageFixed{this, "LanguageFixed"}, LanguageChoice{this, "LanguageChoice"};
    Part<Engine::Text> LanguageText{this, "LanguageText"}, VersionText{this, "VersionText"}, UserIdText{this, "UserIdText"};
    Part<Engine::Button> CopyUserIDButton{this, "CopyUserIDButton"};
    /// Shown while the player isn't signed in to any account.
    Part<Engine::SceneObject> GuestWarningDisplay{this, "GuestWarningDisplay"};
    Part<Engine::Button> SocialLoginButton{this, "SocialLoginButton"}, SocialLogoutButton{this, "SocialLogoutButton"};
    Part<Engine::Button> GamesServiceLoginButton{this, "GamesServiceLoginButton"}, GamesServiceLogoutButton{this, "GamesServiceLogoutButton"};
    Part<Engine::Button> AppleLoginButton{this, "AppleLoginButton"};
    Part<Engine::SceneObject> AppleLoggedInDisplay{this, "AppleLoggedInDisplay"};
    /// The account's profile image, and the object that is shown instead if the player has switched this image off.
    Part<Engine::SceneObject> ProfilePicOn{this, "ProfilePicOn"}, ProfilePicOff{this, "ProfilePicOff"};
    /// The buttons are named after the current state: `ProfilePicOnButton` is shown while the profile image is on, and switches it off.
    /// `UserLoginAvatarEnabled` and `UserLoginAvatarDisabled` are their parents, which are shown or hidden.
    Part<Engine::SceneObject> UserLoginAvatarEnabled{this, "UserLoginAvatarEnabled"}, UserLoginAvatarDisabled{this, "UserLoginAvatarDisabled"};
    Part<Engine::Button> ProfilePicOnButton{this, "ProfilePicOnButton"}, ProfilePicOffButton{this, "ProfilePicOffButton"};
    Part<Engine::Button> AbuseButton{this, "AbuseButton"}, FeedbackButton{this, "FeedbackButton"};
    Part<Engine::Button> TermsButton{this, "TermsButton"}, PrivacyButton{this, "PrivacyButton"};
    Part<Engine::Button> DisclaimerButton{this, "DisclaimerButton"}, CreditsButton{this, "CreditsButton"};
    Part<Engine::Button> MoreGamesButton{this, "MoreGamesButton"};
    /// Each button has its own parent, which is shown or hidden depending on the edition.
    Part<Engine::Button> SocialNetworkButton{this, "SocialNetworkButton"}, TwitterButton{this, "TwitterButton"};
    Part<Engine::Button> InstagramButton{this, "InstagramButton"}, WhatsAppButton{this, "WhatsAppButton"}, DiscordButton{this, "DiscordButton"};
    Part<Engine::Button> DeleteInformationButton{this, "DeleteInformationButton"}; // has its own parent, which is shown or hidden

    /// Shown instead of `GuestWarningDisplay` while the player is signed in.
    Part<Engine::SceneObject> SignedInDisplay{this, "SignedInDisplay"};
    /// The rows of sign-in services that not every build has.
    Part<Engine::SceneObject> GamesServiceAccount{this, "GamesServiceAccount"}, AppleAccount{this, "AppleAccount"};
};

class SettingsScreenView final : public SectionScreenView<Logic::FrontEndSection, Logic::SettingsScreenModel>, public Logic::ISettingsScreenView {
public:
    explicit SettingsScreenView(Logic::FrontEndSection& section) : SectionScreenView(section, "SettingsScreenView") {}

private:
    void CreatePhysicals() override;
    void PostLoad() override;
    Tech::AssetKey TemplateKey() const override;
    void EnteredScreen() override;
    void ExitedScreen() override;

    void bindChoices(const SettingsScreenLayout& parts);
    void bindAccounts(const SettingsScreenLayout& parts);
    void bindLinks(const SettingsScreenLayout& parts);
    void showChoices();
    void showAccounts();
    void showPicture();
    void choosePicture(bool ofAccount);

    std::optional<CreditsScreenPresenter> _credits;
    std::optional<DisclaimerScreenPresenter> _disclaimer;
};

}
