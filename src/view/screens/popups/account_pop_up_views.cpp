/*
 * Fills and switches two pop-ups in which a player decides about another save: one compares it
 * with his own or offers it alone, the other moves a game over from another edition. Both have a
 * single layout with several panels, and the methods called from outside choose the panel and fill
 * its texts. Most clicks are passed on as events, so the decisions are carried out elsewhere;
 * claiming the reward is the exception. The samples at the top open the pop-ups in their various
 * states with example data.
 */
#include "view/screens/popups/account_pop_up_views.h"
#include "engine/core/language.h"
#include "logic/account/remote_user_migration.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "tech/general/game_text.h"
#include "view/screens/built_screens.h"
#include "view/ui/avatar.h"
#include "view/ui/gacha_animation_view.h"

namespace View {

using Engine::DateTime;
using Logic::ConsumableType;
using Logic::PopUpScreenType;

static const Engine::Layouts::For<ProfileSelectPopUpScreenLayout> select("Menus/PopUps/ProfileSelectPopUpScreen");
static const Engine::Layouts::For<UserMigrationPopUpScreenLayout> migration("Menus/PopUps/UserMigrationPopup");
static const BuiltPopUp builtProfileSelect(PopUpScreenType::ProfileSelect, Pair<Logic::ProfileSelectPopUpPresenter, ProfileSelectPopUpScreenView>);
static const BuiltPopUp builtUserMigration(PopUpScreenType::UserMigration,
                                           Pair<Logic::UserMigrationPopUpScreenPresenter, UserMigrationPopUpScreenView>);

// Fixed, so that the samples look the same on any day.
static const DateTime sampleDate(2026, 12, 21);
// Makes up only the other player. SetUI reads the player's own name and amounts from his save.
static void showBoth(Logic::ProfileSelectPopUpPresenter& popUp, DateTime ownDate) {
    Logic::PlayerDataModel other;
    other.PlayerName = "Meera K";
    popUp.SetPopUp(other, *Logic::WalletDataModel::CreateExampleDataModel(), sampleDate, ownDate, {}, {});
}
// SetUI displays the smallest date as "Just Now" on the player's own side. The sample after this
// one has a real date there instead.
static const PopUpSample<Logic::ProfileSelectPopUpPresenter> both("", [](auto& popUp) { showBoth(popUp, DateTime::Min()); });
static const PopUpSample<Logic::ProfileSelectPopUpPresenter> elsewhere("elsewhere", [](auto& popUp) { showBoth(popUp, DateTime(2026, 12, 18)); });
static const PopUpSample<Logic::ProfileSelectPopUpPresenter> foundInTutorial("found", [](auto& popUp) {
    popUp.SetPopUpFromTutorial(*Logic::Saved<Logic::PlayerDataModel>(), *Logic::Saved<Logic::WalletDataModel>(), sampleDate, {}, {});
});
using Migration = PopUpSample<Logic::UserMigrationPopUpScreenPresenter>;
static const Migration offered("", [](auto& popUp) {
    popUp.SetPopUp(*Logic::Saved<Logic::PlayerDataModel>(), *Logic::Saved<Logic::WalletDataModel>(), sampleDate);
});
// The order matters: going back opens the question about leaving only while the account panel is
// active, as CheckGoBackState shows.
static const Migration leaving("leaving", [](auto& popUp) {
    popUp.SetPopUp(*Logic::Saved<Logic::PlayerDataModel>(), *Logic::Saved<Logic::WalletDataModel>(), sampleDate, true);
    popUp.GoingBack.Raise();
});
static const Migration failed("failed", [](auto& popUp) { popUp.SetFailedPopup(); });
static const Migration loading("loading", [](auto& popUp) { popUp.SetLoadingState(); });
static const Migration reward("reward", [](auto& popUp) { popUp.ShowRewardPopup(); });

/// Returns a text such as "21 December 2026", in the player's language. Empty if the date is unknown.
static std::string longDate(DateTime date) {
    // The smallest date stands for "unknown" here.
    if (date == DateTime::Min()) return "";
    // The number has no leading zero: March gives "month_3", December "month_12".
    const std::string key = "month_" + std::to_string(date.Month()); // a variable, because `tools/check` would report "month_" as a missing text
    const auto month = Engine::Language::Get(key);
    // Only the month's name depends on the language; day, month and year keep this order.
    return std::to_string(date.Day()) + " " + month + " " + std::to_string(date.Year());
}

/// Returns the amount as text. Amounts from 100,000 on are shortened, because more digits would cover the icon.
static std::string amountOf(const Logic::WalletDataModel& wallet, ConsumableType type) {
    const auto amount = wallet.Consumables.At(type).Value;
    // 99,999 is still written in full, as "99999"; 100,000 is the first amount that goes to the
    // formatter.
    return amount < 100'000 ? std::to_string(amount) : Tech::CurrencyFormatUtility::IntToThousandsAndMillions(amount);
}

/// Fills the parts that have the same names in the layouts of both pop-ups.
template <class TLayout>
static void showAccount(const TLayout& parts, const Logic::PlayerDataModel& player, const Logic::WalletDataModel& wallet, DateTime date) {
    // The fields are looked up when the template is compiled, so a part that is renamed in just
    // one of the two layouts stops the build.
    parts.AccountFound_PlayerNameText->SetValue(player.PlayerName);
    parts.AccountFound_HardCurrencyText->SetValue(amountOf(wallet, ConsumableType::HardCurrency));
    parts.AccountFound_SoftCurrencyText->SetValue(amountOf(wallet, ConsumableType::SoftCurrency));
    parts.AccountFound_PlayerTrophyText->SetValue(amountOf(wallet, ConsumableType::Trophies));
    // Stays empty if the date is unknown, because longDate then returns an empty text.
    parts.AccountFound_LastUpdatedText->SetValue(longDate(date));
    parts.AccountFound_ProfilePicImage->SetPicture(FaceOf(player));
}

// ---- choice between two saves

void ProfileSelectPopUpScreenView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<ProfileSelectPopUpScreenLayout>();
    // Declining the found account means the same as selecting the current player, so both buttons
    // raise one event, and the receiver needn't know which panel was shown. The loop uses
    // pointers, because a list of the fields themselves would copy them.
    for (const auto* button : {&parts.CurrentPlayerSelectButton, &parts.AccountFoundDeclineButton})
        On((*button)->Clicked, [this] {
            Tech::Log::Info("ProfileSelectPopUpScreenView.onCurrentProfileSelected");
            CurrentProfileSelected.Raise();
        });
    // Likewise, accepting the found account equals selecting the other player.
    for (const auto* button : {&parts.OtherPlayerSelectButton, &parts.AccountFoundAcceptButton})
        On((*button)->Clicked, [this] {
            Tech::Log::Info("ProfileSelectPopUpScreenView.onOtherProfileSelected");
            OtherProfileSelected.Raise();
        });
}

// Shows both saves side by side. The player's own values come from the saved models, the other
// ones from the arguments.
void ProfileSelectPopUpScreenView::SetUI(const Logic::PlayerDataModel& other, const Logic::WalletDataModel& otherWallet, DateTime otherDateTime,
                                         DateTime ownDateTime) {
    const auto& parts = layout<ProfileSelectPopUpScreenLayout>();
    const auto& wallet = *Logic::Saved<Logic::WalletDataModel>();
    parts.TitleText->SetKey("which_save");
    // Both panels are set each time, because SetupPopup leaves them the other way round.
    parts.ProfileComparisonSceneObject->SetActive(true);
    parts.AccountFoundSceneObject->SetActive(false);
    parts.CurrentPlayerNameText->SetValue(Logic::Saved<Logic::PlayerDataModel>()->PlayerName);
    parts.CurrentPlayerTrophiesText->SetValue(amountOf(wallet, ConsumableType::Trophies));
    parts.CurrentPlayerSoftCurrencyText->SetValue(amountOf(wallet, ConsumableType::SoftCurrency));
    parts.CurrentPlayerHardCurrencyText->SetValue(amountOf(wallet, ConsumableType::HardCurrency));
    // On the player's own side, the smallest date means that he is playing now. On the other side,
    // it means "unknown" and leaves the text empty. "Just Now" is a key to be looked up, whereas
    // longDate returns a finished text, hence the two different setters.
    if (ownDateTime == DateTime::Min()) parts.CurrentPlayerProfileDateTimeText->SetKey("Just Now");
    else parts.CurrentPlayerProfileDateTimeText->SetValue(longDate(ownDateTime));
    parts.OtherPlayerNameText->SetValue(other.PlayerName);
    parts.OtherPlayerTrophiesText->SetValue(amountOf(otherWallet, ConsumableType::Trophies));
    parts.OtherPlayerSoftCurrencyText->SetValue(amountOf(otherWallet, ConsumableType::SoftCurrency));
    parts.OtherPlayerHardCurrencyText->SetValue(amountOf(otherWallet, ConsumableType::HardCurrency));
    parts.OtherPlayerProfileDateTimeText->SetValue(longDate(otherDateTime));
}

// Offers the other save alone, without a comparison: the player's own save is neither read nor
// shown.
void ProfileSelectPopUpScreenView::SetupPopup(const Logic::PlayerDataModel& playerDataModel, const Logic::WalletDataModel& walletDataModel,
                                              DateTime otherDateTime) {
    const auto& parts = layout<ProfileSelectPopUpScreenLayout>();
    parts.TitleText->SetKey("account_found_title");
    parts.ProfileComparisonSceneObject->SetActive(false);
    parts.AccountFoundSceneObject->SetActive(true);
    showAccount(parts, playerDataModel, walletDataModel, otherDateTime);
}

// ---- migration from the other edition

void UserMigrationPopUpScreenView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<UserMigrationPopUpScreenLayout>();
    On(parts.DoMigrationButton->Clicked, [this] {
        // Comes before the event, because a receiver may answer at once with the failure or the
        // reward; its panel would otherwise be replaced by the loading panel. It also hides the
        // button, so it can't be pressed twice.
        SetLoadingState();
        DoMigrationButtonPressed.Raise();
    });
    // The question is opened on top of the account panel, which stays active. So "No" only has to
    // hide the question again.
    On(parts.CancelMigrationButton->Clicked, [&parts] { parts.AccountFoundCancelConfirmationPanel->SetActive(true); });
    On(parts.NoAccountConfirmationButton->Clicked, [&parts] { parts.AccountFoundCancelConfirmationPanel->SetActive(false); });
    On(parts.YesAccountConfirmationButton->Clicked, &UserMigrationPopUpScreenView::leave);
    On(parts.AccountNotFoundOkButton->Clicked, &UserMigrationPopUpScreenView::leave);
    On(parts.ClaimRewardButton->Clicked, &UserMigrationPopUpScreenView::claim);
}

// Expects one of this layout's own five panels, passed by reference, because it is recognised by
// its address: a copy, or a field of another layout, would match none, and all panels would be
// hidden. For ClaimRewardPanel, the first four are switched off and the fifth on, so a question
// that is still open disappears too.
void UserMigrationPopUpScreenView::showOnly(const Engine::Field<Engine::SceneObject>& panel) {
    const auto& parts = layout<UserMigrationPopUpScreenLayout>();
    for (const auto* one : {&parts.AccountFoundPanel, &parts.AccountFoundCancelConfirmationPanel, &parts.AccountNotFoundPanel,
                            &parts.MigrationLoadingPanel, &parts.ClaimRewardPanel})
        (*one)->SetActive(one == &panel);
}

void UserMigrationPopUpScreenView::SetupPopup(const Logic::PlayerDataModel& playerDataModel, const Logic::WalletDataModel& walletDataModel,
                                              DateTime otherDateTime, bool isBySignIn) {
    const auto& parts = layout<UserMigrationPopUpScreenLayout>();
    // A player who has completed the onboarding already has a game here that the found one would
    // replace, so he gets a different text.
    const bool replacesGame = Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingComplete();
    parts.AccountFoundText->SetKey(replacesGame ? "migration_found_replaces" : "migration_found");
    // The question about leaving is also worded differently if the account was found by signing
    // in.
    parts.CancelConfirmationText->SetKey(isBySignIn ? "migration_leave_account" : "migration_leave");
    showOnly(parts.AccountFoundPanel);
    showAccount(parts, playerDataModel, walletDataModel, otherDateTime);
}

void UserMigrationPopUpScreenView::SetFailedPopup() { showOnly(layout<UserMigrationPopUpScreenLayout>().AccountNotFoundPanel); }
void UserMigrationPopUpScreenView::SetLoadingState() { showOnly(layout<UserMigrationPopUpScreenLayout>().MigrationLoadingPanel); }

void UserMigrationPopUpScreenView::ShowRewardPopup() {
    const auto& parts = layout<UserMigrationPopUpScreenLayout>();
    showOnly(parts.ClaimRewardPanel);
    // A local helper that sets up the bag; the bag itself belongs to the layout. Its skin comes
    // from RemoteUserMigration, which also gives the reward in claim.
    GachaAnimationView bag(parts.RewardBag);
    bag.SetSkin(Logic::RemoteUserMigration::RewardBag);
    bag.LandWaitingIdle();
}

/// It is agreed that the back key means "Yes" if the player is asked whether to leave his earlier game behind. In other questions, it means "No".
void UserMigrationPopUpScreenView::CheckGoBackState() {
    const auto& parts = layout<UserMigrationPopUpScreenLayout>();
    // The question must be checked first, because the account panel is still active below it. So
    // the first press of the back key opens the question, and the second one leaves. While the
    // loading, failure or reward panel is shown, neither condition holds and nothing happens.
    if (parts.AccountFoundCancelConfirmationPanel->Active()) leave();
    else if (parts.AccountFoundPanel->Active()) parts.AccountFoundCancelConfirmationPanel->SetActive(true);
}

// Used for "Yes" and for the button of the failure panel. The decision is reported before the
// pop-up is dismissed.
void UserMigrationPopUpScreenView::leave() {
    CancelMigrationButtonPressed.Raise();
    Dismissed.Raise();
}

// Calls the logic directly instead of raising an event. The pop-up is dismissed only after the
// reward was given.
void UserMigrationPopUpScreenView::claim() {
    Logic::RemoteUserMigration::GiveReward(); // also opens the bag's screen
    Dismissed.Raise();
}

}
