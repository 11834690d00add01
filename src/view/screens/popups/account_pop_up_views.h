/*
 * Describes the parts and the interface of two pop-ups about a second save: one in which the
 * player chooses between saves, and one that leads him through a migration. Each layout lists the
 * named parts of a pop-up as typed fields, and the view below it fills them. The views inherit
 * their life cycle from PopUpScreenView. They also implement an interface of the Logic namespace,
 * so that the logic can pass data models to them without knowing a button or a text.
 */
#pragma once
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/skeletal_graphic.h"
#include "engine/ui/text.h"
#include "logic/screens/popups/account_pop_ups.h"
#include "view/screens/popups/pop_up_screen_view.h"

namespace View {

struct ProfileSelectPopUpScreenLayout final : Engine::Layout {
    // The alias only shortens the declarations. Each field gets the layout itself and a name as
    // plain text. The compiler can't compare this text with anything, so a typing error in it
    // doesn't show up when building.
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::Text> TitleText{this, "TitleText"};
    /// Shows both saves side by side.
    Part<Engine::SceneObject> ProfileComparisonSceneObject{this, "ProfileComparisonSceneObject"};
    Part<Engine::Text> CurrentPlayerNameText{this, "CurrentPlayerNameText"}, CurrentPlayerTrophiesText{this, "CurrentPlayerTrophiesText"};
    Part<Engine::Text> CurrentPlayerSoftCurrencyText{this, "CurrentPlayerSoftCurrencyText"},
        CurrentPlayerHardCurrencyText{this, "CurrentPlayerHardCurrencyText"};
    Part<Engine::Text> CurrentPlayerProfileDateTimeText{this, "CurrentPlayerProfileDateTimeText"};
    Part<Engine::Button> CurrentPlayerSelectButton{this, "CurrentPlayerSelectButton"};
    // Mirrors the group for the current player part by part. A value added to one side needs a
    // counterpart on the other, or the two saves can no longer be compared line by line.
    Part<Engine::Text> OtherPlayerNameText{this, "OtherPlayerNameText"}, OtherPlayerTrophiesText{this, "OtherPlayerTrophiesText"};
    Part<Engine::Text> OtherPlayerSoftCurrencyText{this, "OtherPlayerSoftCurrencyText"},
        OtherPlayerHardCurrencyText{this, "OtherPlayerHardCurrencyText"};
    Part<Engine::Text> OtherPlayerProfileDateTimeText{this, "OtherPlayerProfileDateTimeText"};
    Part<Engine::Button> OtherPlayerSelectButton{this, "OtherPlayerSelectButton"};
    /// Used if the player signs in during the tutorial: shows only the save that was found, not the save on this device.
    Part<Engine::SceneObject> AccountFoundSceneObject{this, "AccountFoundSceneObject"};
    Part<Engine::Image> AccountFound_ProfilePicImage{this, "AccountFound_ProfilePicImage"};
    Part<Engine::Text> AccountFound_PlayerNameText{this, "AccountFound_PlayerNameText"},
        AccountFound_PlayerTrophyText{this, "AccountFound_PlayerTrophyText"};
    Part<Engine::Text> AccountFound_SoftCurrencyText{this, "AccountFound_SoftCurrencyText"},
        AccountFound_HardCurrencyText{this, "AccountFound_HardCurrencyText"};
    Part<Engine::Text> AccountFound_LastUpdatedText{this, "AccountFound_LastUpdatedText"};
    Part<Engine::Button> AccountFoundAcceptButton{this, "AccountFoundAcceptButton"}, AccountFoundDeclineButton{this, "AccountFoundDeclineButton"};
};

class ProfileSelectPopUpScreenView final : public PopUpScreenView, public Logic::IProfileSelectPopUpScreenView {
public:
    ProfileSelectPopUpScreenView() : PopUpScreenView(PopUpKey::ProfileSelectPopUpScreen) {}
    // Gets the player and wallet models of the other save only. For the player's own save, just
    // the date is passed. Both dates have the same type, so swapped arguments would still compile:
    // the other save's date comes first.
    void SetUI(const Logic::PlayerDataModel& other, const Logic::WalletDataModel& otherWallet, Engine::DateTime otherDateTime,
               Engine::DateTime ownDateTime) override;
    // Has no parameter for the date of the player's own save, in contrast to SetUI, because this
    // variant presents a single save.
    void SetupPopup(const Logic::PlayerDataModel& playerDataModel, const Logic::WalletDataModel& walletDataModel,
                    Engine::DateTime otherDateTime) override;

private:
    // Can be private although the base class declares the hook: a virtual call finds the override
    // whatever its access is here.
    void PostLoad() override;
};

// Has five panels, one for each step: save found, refusal to be confirmed, nothing found, loading
// and reward. They are alternatives, so a further panel also has to be taken into account in
// showOnly.
struct UserMigrationPopUpScreenLayout final : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::SceneObject> AccountFoundPanel{this, "AccountFoundPanel"};
    // The AccountFound_ names also occur in ProfileSelectPopUpScreenLayout, but the fields are
    // independent. A renamed part has to be changed in both layouts if it is renamed in both
    // pop-ups.
    Part<Engine::Image> AccountFound_ProfilePicImage{this, "AccountFound_ProfilePicImage"};
    Part<Engine::Text> AccountFound_PlayerNameText{this, "AccountFound_PlayerNameText"},
        AccountFound_PlayerTrophyText{this, "AccountFound_PlayerTrophyText"};
    Part<Engine::Text> AccountFound_SoftCurrencyText{this, "AccountFound_SoftCurrencyText"},
        AccountFound_HardCurrencyText{this, "AccountFound_HardCurrencyText"};
    Part<Engine::Text> AccountFound_LastUpdatedText{this, "AccountFound_LastUpdatedText"};
    Part<Engine::Text> AccountFoundText{this, "AccountFoundText"};
    Part<Engine::Button> DoMigrationButton{this, "DoMigrationButton"}, CancelMigrationButton{this, "CancelMigrationButton"};
    /// Asks the player to confirm that he doesn't want the save that was found.
    Part<Engine::SceneObject> AccountFoundCancelConfirmationPanel{this, "AccountFoundCancelConfirmationPanel"};
    Part<Engine::Text> CancelConfirmationText{this, "CancelConfirmationText"};
    Part<Engine::Button> YesAccountConfirmationButton{this, "YesAccountConfirmationButton"},
        NoAccountConfirmationButton{this, "NoAccountConfirmationButton"};
    Part<Engine::SceneObject> AccountNotFoundPanel{this, "AccountNotFoundPanel"};
    Part<Engine::Button> AccountNotFoundOkButton{this, "AccountNotFoundOkButton"};
    Part<Engine::SceneObject> MigrationLoadingPanel{this, "MigrationLoadingPanel"};
    Part<Engine::SceneObject> ClaimRewardPanel{this, "ClaimRewardPanel"};
    Part<Engine::SkeletalGraphic> RewardBag{this, "RewardBag"};
    Part<Engine::Button> ClaimRewardButton{this, "ClaimRewardButton"};
};

class UserMigrationPopUpScreenView final : public PopUpScreenView, public Logic::IUserMigrationPopUpScreenView {
public:
    UserMigrationPopUpScreenView() : PopUpScreenView(PopUpKey::UserMigrationPopup) {}
    // Carries the same three values as the method of the same name in
    // ProfileSelectPopUpScreenView, plus the flag for a sign-in. The two belong to different
    // interfaces, so a change of one signature doesn't affect the other.
    void SetupPopup(const Logic::PlayerDataModel& playerDataModel, const Logic::WalletDataModel& walletDataModel, Engine::DateTime otherDateTime,
                    bool isBySignIn) override;
    void SetFailedPopup() override;
    void SetLoadingState() override;
    void ShowRewardPopup() override;
    void CheckGoBackState() override;

private:
    void PostLoad() override;
    /// Shows `panel` and hides all other panels.
    void showOnly(const Engine::Field<Engine::SceneObject>& panel);
    void leave();
    void claim();
};

}
