/*
 * Keeps the picks and deliveries that one side of a match needs to play an over. The side's own
 * picks start as the first card of the deck and become final in the `ValidateSelected...` methods,
 * which share `rest`. The opponent's picks come in through `SetBowlingDataForRound` and
 * `SetBattingDataForRound`. `RunRound` then passes the opponent's bowler and the delivery of the
 * ball to `runRound` of the derived class.
 */
#include "logic/game/ball/batting_action.h"
#include "logic/game/sides/base_player_view.h"
#include "logic/meta/meta_data.h"

namespace Logic {

// `PlayerData` is declared before the selected cards, so it is already set when they read the
// deck. An empty deck makes `at(0)` throw.
BasePlayerView::BasePlayerView(Engine::Ref<Logic::PlayerData> playerData)
    : Service("Base Player View"), PlayerData(std::move(playerData)), SelectedBowlerID(PlayerData->CardDeck.CharacterDeckCardIDs.at(0)),
      SelectedBowlerLevel(PlayerData->CardDeck.CharacterDeckLevels.at(0)), SelectedBatterID(SelectedBowlerID),
      SelectedBatterLevel(SelectedBowlerLevel) {}

const CardCharacter& BasePlayerView::cardOf(std::uint32_t id) { return *MetaData::Instance->CardCharacterData.At(id); }

// The selected cards, the opponent's current picks and the deliveries keep their values.
void BasePlayerView::Reset() {
    for (auto* list : {&PreviousBowlerIDs, &PreviousOpponentBowlerIDs, &PreviousOpponentBowlerLevels, &PreviousBatIDs, &PreviousOpponentBatIDs,
                       &PreviousOpponentBatLevels, &OversCompleted})
        list->clear();
}

BallFuture BasePlayerView::RunRound(std::uint32_t currentRound) {
    // Ball 1 takes entry 0. Without deliveries the pointer is null, but if there are only too few,
    // `at` throws.
    CurrentOpponentDelivery = CurrentDeliveries.empty() ? nullptr : CurrentDeliveries.at(currentRound - 1);
    return runRound(&CurrentOpponentBowler(), CurrentOpponentDelivery, currentRound);
}

void BasePlayerView::SetBowlingDataForRound(std::uint32_t bowlerID, std::uint32_t bowlerLevel) {
    CurrentOpponentBowlerID = bowlerID;
    CurrentOpponentBowlerLevel = bowlerLevel;
    // The lists of IDs and levels grow together, so equal indexes belong to the same pick.
    PreviousOpponentBowlerIDs.push_back(bowlerID);
    PreviousOpponentBowlerLevels.push_back(bowlerLevel);
    Tech::Log::Info("BasePlayerView.SetBowlingDataForRound => For player " + PlayerData->PlayerName + " Set opponent bowler as " +
                    std::to_string(bowlerID) + " with level " + std::to_string(bowlerLevel));
}

std::int32_t BasePlayerView::SkillDifference() const {
    return StatsToTimingWindowHelper::GetSkillDifference(CurrentOpponentBowlerID, CurrentOpponentBowlerLevel, SelectedBatterID, SelectedBatterLevel);
}
std::int32_t BasePlayerView::ForceSkillDifference() const {
    return StatsToTimingWindowHelper::GetForceSkillDifference(CurrentOpponentBowlerID, CurrentOpponentBowlerLevel, SelectedBatterID,
                                                              SelectedBatterLevel);
}

void BasePlayerView::SetBattingDataForRound(std::uint32_t batID, std::uint32_t batLevel) {
    CurrentOpponentBatterID = batID;
    CurrentOpponentBatterLevel = batLevel;
    PreviousOpponentBatIDs.push_back(batID);
    PreviousOpponentBatLevels.push_back(batLevel);
    Tech::Log::Info("BasePlayerView.SetBattingDataForRound => Set opponent bat as " + std::to_string(batID) + " with level " +
                    std::to_string(batLevel));
}

// Only pointers are stored, so the deliveries must exist for as long as they are used here.
void BasePlayerView::SetDeliveriesForRound(std::vector<const BowlingAction*> deliveries) {
    Tech::Log::Info("BasePlayerView.SetDeliveriesForRound => Set deliveries from bowler " + std::to_string(CurrentOpponentBowlerID));
    CurrentDeliveries = std::move(deliveries);
}

// For example, if the deck is 7, 8, 9 and only 7 is resting, the pick 7 becomes 8, with the level
// from the same slot. If all cards rest, the pick stays. Each call adds an entry to `previous`, so
// call it once per over.
void BasePlayerView::rest(const GameMode& gameMode, CardIDs& previous, std::uint32_t& id, std::uint32_t& level) const {
    // The resting cards are determined before the new pick joins `previous`, so the pick doesn't
    // count as its own earlier use.
    const auto rests = [resting = gameMode.Resting(previous)](std::uint32_t card) { return std::ranges::find(resting, card) != resting.end(); };
    const auto& deck = PlayerData->CardDeck;
    if (rests(id))
        for (std::size_t slot = 0; slot < deck.CharacterDeckCardIDs.size(); ++slot)
            if (!rests(deck.CharacterDeckCardIDs[slot])) {
                id = deck.CharacterDeckCardIDs[slot];
                level = deck.CharacterDeckLevels.at(slot);
                break;
            }
    previous.push_back(id);
}

void BasePlayerView::ValidateSelectedBowler(const GameMode& gameMode) {
    rest(gameMode, PreviousBowlerIDs, SelectedBowlerID, SelectedBowlerLevel);
    Tech::Log::Info("BasePlayerView.ValidateSelectedBowler => Validated bowler to id = " + std::to_string(SelectedBowlerID));
}

void BasePlayerView::ValidateSelectedBat(const GameMode& gameMode) { rest(gameMode, PreviousBatIDs, SelectedBatterID, SelectedBatterLevel); }

}
