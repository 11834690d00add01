/*
 * Turns the passing of time into free boxes and opens them. The count and the next time live in
 * the data model. The code here compares that time with the clock, tells the model of a new or
 * opened box, and raises events for listeners.
 */
#include "logic/gacha/free_gacha_manager.h"
#include "logic/core/globals.h"
#include "logic/core/on_app_pause_utility.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/instant_box.h"
#include "logic/meta/meta_data.h"
#include "tech/general/log.h"
#include "tech/general/time_format_utility.h"

namespace Logic {

FreeGachaManager::FreeGachaManager(Ref<GachaDataModel> gachaDataModel)
    : Transient("FreeGachaManager"),
      RefreshTimeInMinutes(static_cast<int>(MetaData::Instance->GachaConstantData->FreeRefreshTimeInMinutes)),
      _gachaDataModel(std::move(gachaDataModel)) {
    On(Globals::OnAppPausedUtility->OnAppPaused, [this](bool paused) {
        if (!paused) Update();
    });
}

std::string FreeGachaManager::GetTimeLeftString() const {
    return Tech::TimeFormatUtility::TimeSpanToStringFormat(NextGachaTime() - UtcNow());
}

void FreeGachaManager::Update() {
    // With the maximum in hand, a time that has passed has no effect until the count changes.
    if (NextGachaTime() < UtcNow() && !isFull()) isReady();
}

void FreeGachaManager::isReady() {
    _gachaDataModel->FreeGachaAvailable(RefreshTimeInMinutes);
    NextFreeGachaReady.Raise();
}

void FreeGachaManager::Open() {
    if (!CanCollect()) {
        Tech::Log::Error("Gacha not ready to open until : " + NextGachaTime().ToText("MM/dd/yyyy HH:mm:ss"));
        return;
    }
    // The contents are drawn first, so if that throws, the model still has the box.
    const auto opened = InstantBox::Draw(BoxTypes::Bag1, StadiumsDataModel::PlayerLevel());
    InstantBox::Give(opened, "Bag_Free", [this] { _gachaDataModel->OpenFreeBox(RefreshTimeInMinutes); });
    InstantBox::Show(opened);
    GachaOpened.Raise();
}

}
