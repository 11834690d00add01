#include "view/screens/game/pick_layouts.h"

namespace View {

static const Engine::Layouts::For<BowlerSelectPanelLayout> bowlers("Menus/GameTarvel/BowlerSelectPanel"), batters("Menus/GameTarvel/BatSelectPanel");
static const Engine::Layouts::For<BowlerSelectCardPanelLayout> bowler("Menus/GameTarvel/BowlerSelectCard");
static const Engine::Layouts::For<BatterSelectCardPanelLayout> batter("Menus/GameTarvel/BatterSelectCard");
static const Engine::Components::Known<BowlerSelectDetailPanelLayout> bowlerDetails("BowlerSelectDetailPanelLayout");
static const Engine::Components::Known<BatSelectDetailPanelLayout> batterDetails("BatSelectDetailPanelLayout");

void CardFigure::Show(int value, float share) const {
    ValueText->SetValue(std::to_string(value));
    Fill->SetFill(share);
}

template <class T> static void showBowling(const T& parts, const Logic::CardCharacterStatsEntry& stats) {
    parts.Skill.Show(stats.BowlingSkill, static_cast<float>(stats.BowlingSkill) / 100);
    parts.Accuracy.Show(stats.BowlingAccuracy, static_cast<float>(stats.BowlingAccuracy) / 100);
    parts.Variation.Show(stats.BowlingVariation / 10, static_cast<float>(stats.BowlingVariation) / 80);
}
template <class T> static void showBatting(const T& parts, const Logic::CardCharacterStatsEntry& stats) {
    parts.Power.Show(stats.BattingPower, static_cast<float>(stats.BattingPower) / 100);
    parts.Timing.Show(stats.BattingTiming, static_cast<float>(stats.BattingTiming) / 100);
}

void BowlerSelectCardPanelLayout::ShowFigures(const Logic::CardCharacterStatsEntry& stats) const { showBowling(*this, stats); }
void BowlerSelectDetailPanelLayout::ShowFigures(const Logic::CardCharacterStatsEntry& stats) const { showBowling(*this, stats); }
void BatterSelectCardPanelLayout::ShowFigures(const Logic::CardCharacterStatsEntry& stats) const { showBatting(*this, stats); }
void BatSelectDetailPanelLayout::ShowFigures(const Logic::CardCharacterStatsEntry& stats) const { showBatting(*this, stats); }

}
