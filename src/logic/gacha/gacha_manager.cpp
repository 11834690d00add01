#include "logic/gacha/gacha_manager.h"
#include "logic/core/local_notifications.h"
#include "logic/core/navigation.h"
#include "logic/core/on_app_pause_utility.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/saved_time.h"
#include "logic/meta/meta_data.h"

namespace Logic {

void GachaManager::Start() {
    Service::Start();
    setUpGachaManagers();
    listenToStore();
    On(Globals::PlayerDataReplaced, [this] {
        refresh();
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
        GachaDataModel->RoundsChanged.Remove(_roundsLine);
    }
    GachaDataModel = Saved<Logic::GachaDataModel>();
    GachaSlotManager = AddDependant(Tech::Flow::New<Logic::GachaSlotManager>(GachaDataModel));
    FreeGachaManager = AddDependant(Tech::Flow::New<Logic::FreeGachaManager>(GachaDataModel));
    RoundsGachaManager = AddDependant(Tech::Flow::New<Logic::RoundsGachaManager>(*MetaData::Instance->GachaConstantData, GachaDataModel));
    _roundsLine = On(GachaDataModel->RoundsChanged, [] { GachaChanged.Raise(); });
    On(GachaSlotManager->GachaNeedsSaving, [] { GachaChanged.Raise(); });
}

void GachaManager::Update() {
    Service::Update();
    if (CurrentSectionType() != SectionType::FrontEnd) return;
    MendSavedTimes();
    GachaSlotManager->Update();
    FreeGachaManager->Update();
    RoundsGachaManager->Update();
}

void GachaManager::setGachaNotifications(bool paused) {
    if (!paused || !Globals::LocalNotificationHandler) return;
    const auto remind = [](std::size_t position, TimeSpan delay) {
        const auto& row = *MetaData::Instance->AllLocalNotifications.at(position);
        Globals::LocalNotificationHandler->SetNotification(static_cast<int>(row.ID), delay, row.Title(), row.Description(), {});
    };
    constexpr std::size_t freeBoxReady = 0, boxReady = 1, forgotToUnlock = 2;
    if (GachaSlotManager->IsUnlocking())
        remind(boxReady, GachaSlotManager->GetSlotUnlocking().GetTimeUntilOpened());
    else if (GachaSlotManager->HasGachaWaiting())
        remind(forgotToUnlock, TimeSpan::FromMinutes(MetaData::Instance->AllLocalNotifications.at(forgotToUnlock)->Delay));
    if (GachaDataModel->CurrentFreeGachaCount == 0) remind(freeBoxReady, GachaDataModel->NextFreeGachaTime - UtcNow());
}

}
