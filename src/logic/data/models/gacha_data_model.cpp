/*
 * Counts what the player earns towards kit bags. `CurrentRoundsTally` and `CurrentRoundsLevels`
 * belong together: methods that change the tally also adjust the list, and `RoundsChanged`
 * follows. Free boxes have their own counter and timer, and the cycle index moves on with each won
 * box. Nothing here saves.
 */
#include "logic/data/models/gacha_data_model.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/meta/meta_data.h"
#include "tech/general/log.h"
#include "tech/general/random.h"
#include <numeric>

namespace Logic {

static std::uint32_t newSeed() {
    return Tech::Random::NextUInt(10000, 99999);
}

GachaDataModel::GachaDataModel() : NextFreeGachaTime(UtcNow() + UntilFirstFreeGacha), GachaHash(newSeed()) {
    for (int i = 0; i < TotalSlots; ++i) Slots.push_back(std::make_shared<GachaSlotData>());
}

void GachaDataModel::Fields(StoredFields& fields) {
    fields("CurrentGachaCycleIndex", _currentGachaCycleIndex)("NextFreeGachaTime", NextFreeGachaTime);
    fields("CurrentRoundsTally", CurrentRoundsTally)("CurrentRoundsNeeded", CurrentRoundsNeeded);
    fields("NumberOfRoundGachasOpened", NumberOfRoundGachasOpened)("RoundsGachaResetTime", RoundsGachaResetTime);
    fields("SlotsData", Slots)("CurrentFreeGachaCount", CurrentFreeGachaCount)("CurrentRoundsLevels", CurrentRoundsLevels)("GachaHash", GachaHash);
    // Trims only without a writer, that is after reading, so that writing doesn't change the
    // model.
    if (!fields.Writer()) dropUncountedRounds();
}

void GachaDataModel::dropUncountedRounds() {
    if (CurrentRoundsLevels.size() <= CurrentRoundsTally) return;
    // Ascending order puts the lowest stadiums in front, where they are erased: with levels 3, 1,
    // 2 and a tally of 2, the 1 goes.
    std::ranges::sort(CurrentRoundsLevels);
    CurrentRoundsLevels.erase(CurrentRoundsLevels.begin(), CurrentRoundsLevels.end() - static_cast<std::ptrdiff_t>(CurrentRoundsTally));
}

std::uint32_t GachaDataModel::CurrentGachaCycleIndex() const {
    const auto rows = static_cast<std::uint32_t>(MetaData::Instance->BoxCycles.size());
    // A saved index can lie beyond a table that has become shorter; it then counts as the last
    // row.
    return std::min(_currentGachaCycleIndex, rows - 1);
}

void GachaDataModel::GachaAdded() {
    // With three rows the index runs 0, 1, 2, 0, and each return to 0 brings a new seed.
    if (++_currentGachaCycleIndex < MetaData::Instance->BoxCycles.size()) return;
    _currentGachaCycleIndex = 0;
    GachaHash = newSeed();
}

void GachaDataModel::AddRounds(int rounds, int maxTally, int stadiumLevel) {
    if (rounds < 1) return;
    // Without this, `resize` would take leftover entries for the new rounds and ignore
    // `stadiumLevel`.
    dropUncountedRounds();
    // With a tally of 8, 5 new rounds and a limit of 10, the tally becomes 10 and only two entries
    // are added.
    CurrentRoundsTally = static_cast<std::uint32_t>(std::min(static_cast<int>(CurrentRoundsTally) + rounds, maxTally));
    CurrentRoundsLevels.resize(CurrentRoundsTally, stadiumLevel);
    Tech::Log::Info("Added rounds: " + std::to_string(rounds) + " Total Rounds: " + std::to_string(CurrentRoundsTally) +
                    " Total Levels: " + std::to_string(CurrentRoundsLevels.size()));
    RoundsChanged.Raise();
}

void GachaDataModel::CollectRoundsBox(int cost) {
    if (cost < 0 || static_cast<std::uint32_t>(cost) > CurrentRoundsTally)
        throw std::logic_error("GachaDataModel.CollectRoundsBox => Too few rounds");
    // Sets the price of the next box. It can throw, so it comes before the counters change.
    setRoundsNeeded();
    ++NumberOfRoundGachasOpened;
    CurrentRoundsTally -= static_cast<std::uint32_t>(cost);
    // The list can be shorter than the tally, so no more entries are erased than exist.
    const auto spent = std::min(static_cast<std::size_t>(cost), CurrentRoundsLevels.size());
    CurrentRoundsLevels.erase(CurrentRoundsLevels.begin(), CurrentRoundsLevels.begin() + static_cast<std::ptrdiff_t>(spent));
    Tech::Log::Info("Total Rounds: " + std::to_string(CurrentRoundsTally) + " Total Levels: " + std::to_string(CurrentRoundsLevels.size()));
    RoundsChanged.Raise();
}

void GachaDataModel::Reset(bool mayCollectAnother) {
    if (!mayCollectAnother) CurrentRoundsTally = 0;
    dropUncountedRounds();
    NumberOfRoundGachasOpened = 0;
    // A price that is already set stays until the next box is collected, even if the player
    // reaches another stadium.
    if (CurrentRoundsNeeded == 0) setRoundsNeeded();
    RoundsGachaResetTime = ComingMidnight(LocalNow());
    RoundsChanged.Raise();
}

void GachaDataModel::setRoundsNeeded() {
    const auto order = StadiumsDataModel::PlayerLevel();
    const auto stadium = MetaData::Instance->StadiumAt(order);
    if (!stadium) throw std::out_of_range("GachaDataModel => No stadium has the order " + std::to_string(order));
    CurrentRoundsNeeded = stadium->CrownBag;
}

int GachaDataModel::GetAverageRoundsStadiumLevel() const {
    if (CurrentRoundsLevels.empty()) throw std::logic_error("GachaDataModel.GetAverageRoundsStadiumLevel => No rounds counted");
    const auto sum = std::accumulate(CurrentRoundsLevels.begin(), CurrentRoundsLevels.end(), std::int64_t{0});
    // Rounds down: levels 2, 3 and 3 give 2.
    return static_cast<int>(sum / static_cast<std::int64_t>(CurrentRoundsLevels.size()));
}

void GachaDataModel::FreeGachaAvailable(int refreshMinutes) {
    if (CurrentFreeGachaCount < MaxFreeGachaCount()) ++CurrentFreeGachaCount;
    // Counts from the time when the box was due, not from now, so time away isn't lost. If a box
    // was due at 10:00 with 60 minutes of refresh, the next is due at 11:00, even if this runs at
    // 13:00.
    NextFreeGachaTime =
        CurrentFreeGachaCount < MaxFreeGachaCount() ? NextFreeGachaTime + TimeSpan::FromMinutes(refreshMinutes) : DateTime::Max();
}

void GachaDataModel::OpenFreeBox(int refreshMinutes) {
    if (CurrentFreeGachaCount == 0) throw std::logic_error("GachaDataModel.OpenFreeBox => No free box is available");
    // The timer stands still only while all free boxes are available, so it restarts here.
    // Otherwise it is already running and opening a box doesn't delay it. The check needs the
    // count before it is lowered.
    if (CurrentFreeGachaCount == MaxFreeGachaCount()) NextFreeGachaTime = UtcNow() + TimeSpan::FromMinutes(refreshMinutes);
    --CurrentFreeGachaCount;
}

}
