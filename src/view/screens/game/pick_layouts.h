#pragma once
// Layouts: the parts of the templates that the widgets for picking a card use. Most widgets exist twice, for bowlers and for batters, because their
// stats differ.
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "view/ui/card_stat.h"

namespace View {

using Engine::Field;
using Engine::Image;
using Engine::Optional;
using Engine::SceneObject;
using Engine::Text;

/// One stat of a card, as a number and as a bar.
struct CardFigure {
    CardFigure(Engine::Fields* owner, const std::string& fill, const std::string& value) : Fill(owner, fill), ValueText(owner, value) {}
    Field<Image> Fill;
    Field<Text> ValueText;
    void Show(const CardStat& stat, const Logic::CardCharacterStatsEntry& card) const;
};

/// Base of layouts that show a card's stats for one role.
struct CardFiguresLayout : Engine::Layout {
    virtual void ShowFigures(const Logic::CardCharacterStatsEntry& stats) const = 0;
};

// ---- the cards to pick from

/// The positions of the eight cards. Each category has its own position.
struct BowlerSelectPanelLayout final : Engine::Layout {
    Field<SceneObject> _bowlerlocation1Object{this, "_bowlerlocation1Object"}, _bowlerlocation2Object{this, "_bowlerlocation2Object"},
        _bowlerlocation3Object{this, "_bowlerlocation3Object"}, _bowlerlocation4Object{this, "_bowlerlocation4Object"},
        _bowlerlocation5Object{this, "_bowlerlocation5Object"}, _bowlerlocation6Object{this, "_bowlerlocation6Object"},
        _bowlerlocation7Object{this, "_bowlerlocation7Object"}, _bowlerlocation8Object{this, "_bowlerlocation8Object"};
};

/// A card with its stats. `who`: "Bowler" or "Batter", as in the names of its parts.
struct SelectCardPanelLayout : CardFiguresLayout {
    explicit SelectCardPanelLayout(const std::string& who)
        : _SelectButton{this, "_" + who + "SelectButton"}, UnavailableObj{this, who + "UnavailableObj"}, BestObj{this, "Best" + who + "Obj"},
          CategoryText{this, who + "CategoryText"}, StyleIcon{this, who + "StyleIcon"} {}

    Field<SceneObject> _SelectedStateObj{this, "_SelectedStateObj"}, _CardViewParent{this, "_CardViewParent"};
    Field<Engine::Button> _SelectButton;
    /// `UnavailableObj`: covers a resting card, which can't be picked. `BestObj`: marks the best card.
    Field<SceneObject> UnavailableObj, BestObj;
    Field<Text> CategoryText;
    Field<Image> StyleIcon;
};

struct BowlerSelectCardPanelLayout final : SelectCardPanelLayout {
    BowlerSelectCardPanelLayout() : SelectCardPanelLayout("Bowler") {}
    CardFigure Skill{this, "BowlerStatFill_Skill", "BowlerStatValueText_Skill"},
        Accuracy{this, "BowlerStatFill_Accuracy", "BowlerStatValueText_Accuracy"},
        Variation{this, "BowlerStatFill_Variation", "BowlerStatValueText_Variation"};
    void ShowFigures(const Logic::CardCharacterStatsEntry& stats) const override;
};

struct BatterSelectCardPanelLayout final : SelectCardPanelLayout {
    BatterSelectCardPanelLayout() : SelectCardPanelLayout("Batter") {}
    /// Marks the card that bowls in this over.
    Field<SceneObject> BowlingNowObj{this, "BowlingNowObj"};
    CardFigure Power{this, "BatterStatFill_Power", "BatterStatValueText_Power"}, Timing{this, "BatterStatFill_Timing", "BatterStatValueText_Timing"};
    void ShowFigures(const Logic::CardCharacterStatsEntry& stats) const override;
};

// ---- the picked card

struct SelectDetailPanelLayout : CardFiguresLayout {
    SelectDetailPanelLayout(const std::string& who, const std::string& figures)
        : SelectionPendingPanel{this, who + "SelectionPendingPanel"},
          StatParent{this, figures}, StyleText{this, who + "StyleText"}, StyleIcon{this, who + "StyleIcon"} {}

    /// `SelectionPendingPanel`: shown until the card is revealed.
    Field<SceneObject> SelectionPendingPanel, StatParent, NoSelectText{this, "NoSelectText"}, ConfirmButton{this, "ConfirmButton", Optional};
    Field<Text> StyleText;
    Field<Image> StyleIcon;
};

struct BowlerSelectDetailPanelLayout final : SelectDetailPanelLayout {
    BowlerSelectDetailPanelLayout() : SelectDetailPanelLayout("Bowler", "BowlerStatParent") {}
    CardFigure Skill{this, "BowlerSkillFill", "BowlerSkillValueText"}, Accuracy{this, "BowlerAccuracyFill", "BowlerAccuracyValueText"},
        Variation{this, "BowlerVariationFill", "BowlerVariationValueText"};
    void ShowFigures(const Logic::CardCharacterStatsEntry& stats) const override;
};

struct BatSelectDetailPanelLayout final : SelectDetailPanelLayout {
    BatSelectDetailPanelLayout() : SelectDetailPanelLayout("Batter", "BatterStatPanel") {}
    CardFigure Power{this, "BatterPowerFill", "BatterPowerValueText"}, Timing{this, "BatterTimingFill", "BatterTimingValueText"};
    void ShowFigures(const Logic::CardCharacterStatsEntry& stats) const override;
};

}
