/*
 * Connects the layouts for picking a card with their templates and writes a card's stats into
 * them. Each `ShowFigures` passes its layout to a shared template function for its role, which has
 * every `CardFigure` set its number and its bar.
 */
#include "view/screens/game/pick_layouts.h"

namespace View {

// Both panels use one layout type, so the two templates must name their eight positions alike,
// including the "bowler" in the names.
static const Engine::Layouts::For<BowlerSelectPanelLayout> bowlers("Menus/GameTarvel/BowlerSelectPanel"), batters("Menus/GameTarvel/BatSelectPanel");
static const Engine::Layouts::For<BowlerSelectCardPanelLayout> bowlerCard("Menus/GameTarvel/BowlerSelectCard");
static const Engine::Layouts::For<BatterSelectCardPanelLayout> batterCard("Menus/GameTarvel/BatterSelectCard");
static const Engine::Components::Known<BowlerSelectDetailPanelLayout> bowlerDetails("BowlerSelectDetailPanelLayout");
static const Engine::Components::Known<BatSelectDetailPanelLayout> batterDetails("BatSelectDetailPanelLayout");

void CardFigure::Show(const CardStat& stat, const Logic::CardCharacterStatsEntry& card) const {
    ValueText->SetValue(std::to_string(stat.NumberOf(card)));
    Fill->SetFill(stat.ShareOf(card));
}

// A template, because the card and the detail panel have no common base with these figures. It
// only needs members with the same names.
template <class T> static void showBowling(const T& parts, const Logic::CardCharacterStatsEntry& stats) {
    parts.Skill.Show(CardStats::Skill, stats);
    parts.Accuracy.Show(CardStats::Accuracy, stats);
    parts.Variation.Show(CardStats::Variation, stats);
}
template <class T> static void showBatting(const T& parts, const Logic::CardCharacterStatsEntry& stats) {
    parts.Power.Show(CardStats::Power, stats);
    parts.Timing.Show(CardStats::Timing, stats);
}

void BowlerSelectCardPanelLayout::ShowFigures(const Logic::CardCharacterStatsEntry& stats) const { showBowling(*this, stats); }
void BowlerSelectDetailPanelLayout::ShowFigures(const Logic::CardCharacterStatsEntry& stats) const { showBowling(*this, stats); }
void BatterSelectCardPanelLayout::ShowFigures(const Logic::CardCharacterStatsEntry& stats) const { showBatting(*this, stats); }
void BatSelectDetailPanelLayout::ShowFigures(const Logic::CardCharacterStatsEntry& stats) const { showBatting(*this, stats); }

}
