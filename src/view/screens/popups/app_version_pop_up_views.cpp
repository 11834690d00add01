/*
 * Builds three pop-ups about the app itself: an optional update, a forced visit to the store, and
 * the notice that the game is retired. The static objects at the top connect each layout and each
 * pop-up type with its presenter and view. The first two views only turn clicks into events. The
 * third also chooses one of three panels from the migration state, the end date and whether the
 * new app is installed, and chooses again when the end date passes.
 */
#include "view/screens/popups/app_version_pop_up_views.h"
#include "engine/core/clock.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"
#include "logic/meta/meta_data.h"
#include "tech/general/date_time_utility.h"
#include "tech/general/time_format_utility.h"
#include "view/screens/built_screens.h"

namespace View {

static const Engine::Layouts::For<SoftUpdatePopUpLayout> softUpdate("Menus/PopUps/SoftUpdatePopUpScreen");
static const Engine::Layouts::For<ForceStorePopUpLayout> forceStore("Menus/PopUps/ForceStorePopUpScreen");
static const Engine::Layouts::For<GameRetiredPopUpScreenLayout> gameRetired("Menus/PopUps/GameRetiredPopup");

// Nothing below refers to these objects again: constructing them is their whole effect, so they
// mustn't be removed as unused.
static const BuiltPopUp builtSoftUpdate(Logic::PopUpScreenType::SoftUpdate, Pair<Logic::SoftUpdatePopUpPresenter, SoftUpdatePopUpView>);
static const BuiltPopUp builtForceToStore(Logic::PopUpScreenType::ForceToStore, Pair<Logic::ForceStorePopUpPresenter, ForceStorePopUpView>);
static const BuiltPopUp builtGameRetired(Logic::PopUpScreenType::GameRetired, Pair<Logic::GameRetiredPopUpScreenPresenter, GameRetiredPopUpView>);
// The two samples cover both values of the argument. Whether they show panel A or one of the B
// panels still depends on the save and the clock.
static const PopUpSample<Logic::GameRetiredPopUpScreenPresenter> retired("", [](auto& popUp) { popUp.SetupPopup(false); });
static const PopUpSample<Logic::GameRetiredPopUpScreenPresenter> newAppThere("installed", [](auto& popUp) { popUp.SetupPopup(true); });

void SoftUpdatePopUpView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<SoftUpdatePopUpLayout>();
    On(parts.GotoStoreButton->Clicked, [this] { GotoStore.Raise(); });
    On(parts.CloseButton->Clicked, [this] { Dismissed.Raise(); });
}

void ForceStorePopUpView::PostLoad() {
    PopUpScreenView::PostLoad();
    // There is no handler that raises Dismissed here, because this layout has no close button.
    On(layout<ForceStorePopUpLayout>().GotoStoreButton->Clicked, [this] { GotoStore.Raise(); });
}

void GameRetiredPopUpView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<GameRetiredPopUpScreenLayout>();
    On(parts.CloseButtonA->Clicked, [this] { Dismissed.Raise(); });
    // Buttons on different panels raise the same event, so a listener needn't know which panel was
    // visible.
    for (const auto& button : {parts.DownloadButtonA.Get(), parts.DownloadButtonB2.Get()}) On(button->Clicked, [this] { GoToDownload.Raise(); });
    for (const auto& button : {parts.DeepLinkButtonA.Get(), parts.OpenButtonB1.Get()}) On(button->Clicked, [this] { GoToDeepLink.Raise(); });
    // Hides everything until SetupPopup has decided which panel fits.
    for (const auto& panel : {parts.GameRetiredAPanel.Get(), parts.GameRetiredB1Panel.Get(), parts.GameRetiredB2Panel.Get()}) panel.SetActive(false);
}

void GameRetiredPopUpView::SetupPopup(bool newAppInstalled) {
    _newAppAlreadyInstalled = newAppInstalled;
    _retirementTime =
        Tech::DateTimeUtility::FromDateTimeFormatMetaDataFormat(Logic::MetaData::Instance->ParsedConstantData->MigrationEndDate.value_or(""));
    const bool hasMigrated = Logic::Saved<Logic::PlayerDataModel>()->Migrated;
    // Waiting needs both conditions. If the end date is tomorrow, a player who hasn't migrated
    // sees panel A with the countdown, but one who has migrated already sees B1 or B2.
    _inWaitingState = !hasMigrated && _retirementTime > Engine::Clock::UtcNow();
    const auto& parts = layout<GameRetiredPopUpScreenLayout>();
    parts.TitleText->SetKey(_inWaitingState ? "game_retired" : "game_has_moved");
    parts.GameRetiredAPanel->SetActive(_inWaitingState);
    parts.GameRetiredB1Panel->SetActive(!_inWaitingState && newAppInstalled);
    parts.GameRetiredB2Panel->SetActive(!_inWaitingState && !newAppInstalled);
    // The rest concerns only parts that matter while panel A is visible.
    if (!_inWaitingState) return;
    showTimeLeft();
    parts.DownloadButtonA->Object().SetActive(!newAppInstalled);
    parts.DeepLinkButtonA->Object().SetActive(newAppInstalled);
}

void GameRetiredPopUpView::showTimeLeft() {
    layout<GameRetiredPopUpScreenLayout>().RetiredRemainingTimeText->SetKey(
        "game_retired_remaining_time", {Tech::TimeFormatUtility::TimeSpanToStringFormat(_retirementTime - Engine::Clock::UtcNow())});
}

// Keeps the countdown current while the pop-up is visible. Once the end date is reached,
// SetupPopup runs again with the remembered argument and clears _inWaitingState. Panel B1 or B2
// then replaces panel A, and later calls return at the first line.
void GameRetiredPopUpView::HandleInput() {
    if (!_inWaitingState || !RootSceneObject.IsActiveInScene()) return;
    showTimeLeft();
    if (Engine::Clock::UtcNow() >= _retirementTime) SetupPopup(_newAppAlreadyInstalled);
}

}
