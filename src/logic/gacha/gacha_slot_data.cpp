/*
 * Moves a slot from empty to holding a box, unlocking, ready, and back to empty once the box is
 * given; InstantOpen cuts this short for gems. Calls that need a certain state or a box check for
 * it before they change anything, and changeState tells the listeners. Unlocking rests on a stored
 * end time that is compared with the clock, not on a countdown. Both ways of opening draw the
 * contents and end in give.
 */
#include "logic/gacha/gacha_slot_data.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/instant_box.h"
#include "logic/meta/meta_data.h"
#include "tech/general/tell.h"

namespace Logic {

const Logic::Box& GachaData::Box() const {
    return *MetaData::Instance->Boxes.At(BoxID);
}

void GachaSlotData::Serialise(ISerialiser& serialiser) const {
    serialiser.WriteUInt(static_cast<std::uint32_t>(SlotState), "GachaSlotState");
    serialiser.WriteString(DateTimeUtility::FormatToPHPString(OpenTime), "OpenTime");
    // An empty slot writes box id 0, so the record has the same fields in every state.
    GachaData.value_or(Logic::GachaData::CreateEmptyData()).Serialise(serialiser);
}

void GachaSlotData::Deserialise(IDeserialiser& deserialiser) {
    SlotState = static_cast<GachaSlotState>(deserialiser.ReadUInt("GachaSlotState"));
    OpenTime = ReadDate(deserialiser, "OpenTime");
    Logic::GachaData box;
    box.Deserialise(deserialiser);
    GachaData.reset();
    // The box is read in every state because it is written in every state. SlotState is set above
    // without changeState, so loading doesn't raise StateChanged.
    if (SlotState != GachaSlotState::Empty) GachaData = box;
}

void GachaSlotData::changeState(GachaSlotState state) {
    SlotState = state;
    Tech::Tell(StateChanged, state);
}

void GachaSlotData::requireState(GachaSlotState state, const char* complaint) const {
    if (SlotState != state) throw std::logic_error(complaint + Engine::NameOf(SlotState));
}

void GachaSlotData::requireBox(const char* complaint) const {
    if (!GachaData) throw std::logic_error(complaint);
}

void GachaSlotData::GiveSlotGacha(Logic::GachaData box) {
    requireState(GachaSlotState::Empty, "GachaSlotData.GiveSlotGacha => Slot not in right state to add gacha : ");
    GachaData = box;
    changeState(GachaSlotState::HasBoxNotUnlocking);
}

void GachaSlotData::StartUnlockingGacha() {
    requireState(GachaSlotState::HasBoxNotUnlocking, "GachaSlotData.StartUnlockingGacha => Box slot not in right state : ");
    // Box() throws for an unknown id, before the state has changed. A box of 180 minutes started
    // at 14:00 gets 17:00 here.
    OpenTime = UtcNow() + TimeSpan::FromMinutes(GachaData->Box().UnlockMinutes);
    changeState(GachaSlotState::UnlockingGacha);
}

void GachaSlotData::Update() {
    if (IsSlotUnlocking() && OpenTime < UtcNow()) changeState(GachaSlotState::BoxReadyToOpen);
}

int GachaSlotData::GetFastTrackCost() const {
    const auto& box = GachaData.value().Box();
    if (box.UnlockMinutesPerUnitCost <= 0) return 1; // the table has no price for opening this box early
    // At 10 minutes per gem, a box of 180 minutes costs 18 before unlocking starts. With 45
    // minutes left it costs 4, as the fraction is cut off, and with 5 minutes left the 0 is raised
    // to 1.
    const double minutes = IsSlotUnlocking() ? GetTimeUntilOpened().TotalMinutes() : box.UnlockMinutes;
    return std::max(1, static_cast<int>(minutes / box.UnlockMinutesPerUnitCost));
}

void GachaSlotData::SpeedUp() {
    requireBox("GachaSlotData.SpeedUp => No gacha to speed up");
    const auto minutes = MetaData::Instance->AdvertisingConstantData->SpeedUpTimeInMinutes;
    const auto before = GetTimeUntilOpened();
    OpenTime = OpenTime - TimeSpan::FromMinutes(minutes);
    const auto after = GetTimeUntilOpened();
    AnalyticsUtility::LogTimeSaved(static_cast<float>(minutes), std::trunc(static_cast<float>(before.TotalMinutes())),
                                   std::trunc(static_cast<float>(after.TotalMinutes())), "speedupkitbag");
}

void GachaSlotData::InstantOpen() {
    requireBox("GachaSlotData.InstantOpen => No gacha to unlock");
    const int cost = GetFastTrackCost();
    // Drawing comes before paying, so if it throws, no gems are gone. If the gems don't suffice,
    // the drawn contents are dropped and the slot keeps its box.
    const auto opened = InstantBox::Draw({*GachaData}, StadiumsDataModel::PlayerLevel());
    if (!Globals::ConsumablesManager->SubtractConsumable(ConsumableType::HardCurrency, cost))
        throw std::logic_error("GachaSlotData.InstantOpen => Not enough gems");
    AnalyticsUtility::LogSpendVirtualCurrency(ConsumableType::HardCurrency, CurrencyBurnType::Bag_Fast_Track, cost);
    give(opened);
}

void GachaSlotData::OpenGacha() {
    requireBox("GachaSlotData.OpenGacha => No gacha to unlock");
    requireState(GachaSlotState::BoxReadyToOpen, "GachaSlotData.OpenGacha => Gacha slot not in right state to open : ");
    give(InstantBox::Draw({*GachaData}, StadiumsDataModel::PlayerLevel()));
}

void GachaSlotData::give(const InstantBox::Opened& opened) {
    // The source name needs the box, so it is built before the call, ahead of the callback that
    // clears the slot.
    InstantBox::Give(opened, "Match_Win_" + Engine::NameOf(GachaData->Box().BoxType), [this] {
        GachaData.reset();
        changeState(GachaSlotState::Empty);
    });
    InstantBox::Show(opened);
}

}
