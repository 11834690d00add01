/*
 * Declares the intro screen of an event together with the widgets that it fills: a card, a style
 * text and a style icon for both bowler and batter.
 */
#pragma once
#include "logic/screens/game/game_intro_screen_presenter.h"
#include "view/screens/screen_view.h"
#include "view/ui/game_card_view.h"

namespace View {

struct LimitedAttemptIntroScreenLayout final : Engine::Layout {
    template <class T> using One = Engine::Field<T>;

    One<BaseCardLayout> BowlerCardLayout{this, "BowlerCardLayout"}, BatCardLayout{this, "BatCardLayout"};
    One<Engine::Text> BowlerStyleText{this, "BowlerStyleText"}, BatterStyleText{this, "BatterStyleText"};
    One<Engine::Image> BowlerStyleIcon{this, "BowlerStyleIcon"}, BatterStyleIcon{this, "BatterStyleIcon"};
};

/// The intro of an event: shows its bowler and its batter.
class LimitedAttemptIntroScreenView final : public SectionScreenView<Logic::GameSection, Logic::GameScreenModel>, public Logic::IGameIntroScreenView {
public:
    explicit LimitedAttemptIntroScreenView(Logic::GameSection& section) : SectionScreenView(section, "Limited Attempt Intro Screen View") {}
    void EnteredScreen() override;

private:
    // Private although it overrides a function of the base class: it is meant to be called through
    // the base.
    Tech::AssetKey TemplateKey() const override;
    void PostLoad() override;

    // Empty until PostLoad has created them; EnteredScreen relies on that order.
    Ref<GameCardView> _bowlerCard, _batCard;
};

}
