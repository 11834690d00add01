/*
 * Puts won boxes into the slots and looks after the slots as a group. AddGacha takes the next box
 * type from the cycle, the onboarding path picks one by the number of wins, and both end in
 * addGacha, which fills the first empty slot and tells the screen models. State changes of the
 * slots come back here and are passed on as GachaNeedsSaving.
 */
#include "logic/gacha/gacha_slot_manager.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/meta/records/boxes.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "tech/general/log.h"

namespace Logic {

GachaSlotManager::GachaSlotManager(Ref<GachaDataModel> gachaDataModel)
    : Transient("GachaSlotManager"), _gachaDataModel(std::move(gachaDataModel)) {
    for (const auto& slot : Slots())
        On(slot->StateChanged, [this](GachaSlotState state) {
            // A slot becomes empty inside the callback given to InstantBox::Give, and no save is
            // asked for at that point.
            if (state != GachaSlotState::Empty) GachaNeedsSaving.Raise();
        });
}

void GachaSlotManager::Update() {
    for (const auto& slot : Slots()) slot->Update();
}

bool GachaSlotManager::hasSlotIn(GachaSlotState state) const {
    return std::ranges::any_of(Slots(), [state](const auto& slot) { return slot->SlotState == state; });
}

bool GachaSlotManager::HasGachaWaiting() const {
    return std::ranges::any_of(Slots(), [](const auto& slot) { return slot->GachaData.has_value(); });
}

GachaSlotData& GachaSlotManager::GetSlotUnlocking() const {
    for (const auto& slot : Slots())
        if (slot->IsSlotUnlocking()) return *slot;
    throw std::logic_error("Not Unlocking A Gacha");
}

static GachaData create(BoxTypes type, int level) { return GachaFactory::CreateGacha(type, level, *Saved<CardsDataModel>()); }

void GachaSlotManager::AddGacha(int stadiumLevel) {
    const auto type = GachaFactory::NextWon(*_gachaDataModel);
    _gachaDataModel->GachaAdded(); // advances the cycle first: if this box can't be created, the next win must not try the same box again
    addGacha(create(type, stadiumLevel));
}

void GachaSlotManager::AddOnBoardingGacha(int stadiumLevel) {
    // Runs before the wins are looked at, so it counts even if they yield no box.
    _gachaDataModel->GachaAdded();
    if (const auto box = getNextOnBoardingGacha(stadiumLevel)) addGacha(*box);
}

void GachaSlotManager::MakeSureOfFirstBag() {
    if (!Slots().front()->GachaData) AddOnBoardingGacha(1);
}

void GachaSlotManager::OpenFirstBag() {
    auto& bag = *Slots().front();
    if (bag.SlotState != GachaSlotState::BoxReadyToOpen) {
        bag.OpenTime = UtcNow();
        // Set directly, so StateChanged is not raised and the unlocking time is skipped.
        bag.SlotState = GachaSlotState::BoxReadyToOpen;
    }
    OpenGacha(0);
}

std::optional<GachaData> GachaSlotManager::getNextOnBoardingGacha(int stadiumLevel) {
    const int wins = Saved<StatsDataModel>()->TotalWins;
    const int level = std::min(2, stadiumLevel);
    if (wins < 0 || wins > 4) return {};
    // With 0 wins a Starter box is added here and OB1 is returned for the caller to add, so this
    // win brings two boxes. 1 to 3 wins return OB1, and 4 return OB2. Stadium 5 counts as level 2.
    if (wins == 0) addGacha(create(BoxTypes::Starter, 1));
    return create(wins == 4 ? BoxTypes::OB2 : BoxTypes::OB1, level);
}

void GachaSlotManager::addGacha(GachaData box) {
    // The result is compared with Slots().end() from another call, so Slots must refer to the same
    // container each time.
    const auto slot = std::ranges::find(Slots(), GachaSlotState::Empty, &GachaSlotData::SlotState);
    if (slot == Slots().end()) {
        Tech::Log::Error("Trying to add gacha but slot not available");
        return;
    }
    (*slot)->GiveSlotGacha(box);
    Globals::ScreenModels->GetDataModel<GameScreenModel>()->AddedBoxType = static_cast<int>(box.Box().BoxType);
    Globals::ScreenModels->GetDataModel<MainMenuScreenModel>()->OnGachaSlotFilled(static_cast<int>(slot - Slots().begin()));
    if (!CanAddGacha()) SlotsFull.Raise();
}

void GachaSlotManager::StartUnlockingGacha(int index) {
    if (IsUnlocking()) Tech::Log::Error("Trying to unlock a gacha but already unlocking one!");
    // A negative index turns into a very large unsigned number, so at() throws for it just as for
    // an index past the last slot.
    Slots().at(static_cast<std::size_t>(index))->StartUnlockingGacha();
}

}
