/*
 * Exchanges collected rounds for a box, up to a daily limit. The counts, the cost and the reset
 * time are in the shared `GachaDataModel`; this class checks them, and pays through the model when
 * `InstantBox` gives the contents.
 */
#include "logic/gacha/rounds_gacha_manager.h"
#include "logic/gacha/instant_box.h"
#include "logic/meta/meta_data.h"
#include "tech/general/time_format_utility.h"

namespace Logic {

RoundsGachaManager::RoundsGachaManager(const GachaConstant& constants, Ref<GachaDataModel> gachaDataModel)
    : Transient("RoundsGachaManager"), MaxGachasCanCollect(constants.MaxRoundsGachasCanCollect),
      _gachaDataModel(std::move(gachaDataModel)) {}

void RoundsGachaManager::Update() {
    if (LocalNow() > ResetTime()) Reset();
}

void RoundsGachaManager::AddRounds(int rounds, int level) {
    if (rounds <= 0) return;
    Update(); // if the day has ended, resets the daily values first
    // The cost is read after `Update`, so it is the one that applies after a possible reset. With
    // a cost of 10, the model receives 20 as its second argument.
    _gachaDataModel->AddRounds(rounds, static_cast<int>(2 * CollectCost()), level);
}

void RoundsGachaManager::CollectBox() {
    const auto cost = CollectCost();
    // A cost of 0 is refused separately, because any tally would be enough for it.
    if (cost == 0 || !HasEnoughRoundsToCollect() || !CanCollectAnotherGacha())
        throw std::logic_error("Not enough Rounds to collect box : " + std::to_string(CurrentRoundsTally()) + " / " + std::to_string(cost));
    GachaOpened.Raise();
    const auto opened = InstantBox::Draw(BoxTypes::Rounds, _gachaDataModel->GetAverageRoundsStadiumLevel());
    InstantBox::Give(opened, "Bag_Crowns", [&] { _gachaDataModel->CollectRoundsBox(static_cast<int>(cost)); });
    InstantBox::Show(opened);
}

std::string RoundsGachaManager::GetCooldownTimerString() const {
    return Tech::TimeFormatUtility::FormatToTimeFormat((ResetTime() - LocalNow()).ToText());
}

}
