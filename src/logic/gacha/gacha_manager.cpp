/*
 * Builds the managers for slots, free boxes and rounds on one shared data model, and drives them.
 * At the start, and when the player's data is replaced or updated, new managers are made on the
 * current model and any old ones are deleted. Changes in slots and rounds are passed on through
 * one static event, and pausing the app schedules reminders.
 */
#include "logic/gacha/gacha_manager.h"
#include "logic/core/navigation.h"
#include "logic/core/on_app_pause_utility.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/saved_time.h"
#include "logic/notifications/reminders.h"

namespace Logic {

void GachaManager::Start() {
    Service::Start();
    setUpGachaManagers();
    listenToStore();
    On(Globals::PlayerDataReplaced, [this] {
        refresh();
        // The earlier subscription belongs to the RemotePlayerData object of that time, so the
        // current one needs its own.
        listenToStore();
    });
    On(Globals::OnAppPausedUtility->OnAppPaused, &GachaManager::setGachaNotifications);
}

void GachaManager::listenToStore() {
    On(Globals::RemotePlayerData->Updated, &GachaManager::refresh);
}

void GachaManager::refresh() {
    setUpGachaManagers();
    GachaRefreshed.Raise();
}

void GachaManager::setUpGachaManagers() {
    if (GachaSlotManager) {
        GachaSlotManager->Delete();
        FreeGachaManager->Delete();
        RoundsGachaManager->Delete();
        // This event belongs to the data model, not to a deleted manager. If Saved returned the
        // same model again with the old line in place, one change would raise GachaChanged twice.
        GachaDataModel->RoundsChanged.Remove(_roundsLine);
    }
    GachaDataModel = Saved<Logic::GachaDataModel>();
    GachaSlotManager = AddDependant(Tech::New<Logic::GachaSlotManager>(GachaDataModel));
    FreeGachaManager = AddDependant(Tech::New<Logic::FreeGachaManager>(GachaDataModel));
    RoundsGachaManager = AddDependant(Tech::New<Logic::RoundsGachaManager>(*MetaData::Instance->GachaConstantData, GachaDataModel));
    _roundsLine = On(GachaDataModel->RoundsChanged, [] { GachaChanged.Raise(); });
    On(GachaSlotManager->GachaNeedsSaving, [] { GachaChanged.Raise(); });
}

void GachaManager::Update() {
    Service::Update();
    if (CurrentSectionType() == SectionType::FrontEnd) Count();
}

void GachaManager::Count() {
    MendSavedTimes();
    GachaSlotManager->Update();
    FreeGachaManager->Update();
    RoundsGachaManager->Update();
}

void GachaManager::setGachaNotifications(bool paused) {
    if (!paused || !Globals::LocalNotificationHandler) return;
    const auto remind = [](Reminder reminder, std::optional<TimeSpan> delay = {}) {
        if (const auto* row = RowToSchedule(reminder)) Remind(*row, delay.value_or(TimeSpan::FromMinutes(row->Delay)));
    };
    // If a bag has become ready during a match, its delay is 0 or less. Its notification would then appear each time the player leaves the match for
    // a moment.
    const auto atLeastAMinute = [](TimeSpan delay) { return std::max(delay, TimeSpan::FromMinutes(1)); };
    // With 40 minutes left the delay is 40 minutes, with 10 seconds left it is 1 minute.
    // BagForgotten has no computed delay and takes the one in its table row.
    if (GachaSlotManager->IsUnlocking()) remind(Reminder::BagReady, atLeastAMinute(GachaSlotManager->GetSlotUnlocking().GetTimeUntilOpened()));
    else if (GachaSlotManager->CanStartUnlocking()) remind(Reminder::BagForgotten);
    if (GachaDataModel->CurrentFreeGachaCount == 0) remind(Reminder::FreeBagReady, atLeastAMinute(GachaDataModel->NextFreeGachaTime - UtcNow()));
}

}
