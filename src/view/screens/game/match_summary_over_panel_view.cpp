/*
 * Fills one page of the match summary with the result of a single over. `SetupOver` writes the
 * title, lets `setupSide` fill each side's balls, runs and two cards, then sets the bars that
 * compare each bowler with the batter he faced and marks the winner. Both sides go through the
 * same `setupSide` and differ only in the layout parts and data they are given. `PostInstantiate`
 * must have run first, because all of this writes through `_layout`.
 */
#include "view/screens/game/match_summary_over_panel_view.h"
#include "logic/game/ball/batting_action.h"
#include "view/core/layouts.h"
#include "view/data/meta_game_data.h"
#include "view/screens/game/games_balls_screen_view.h"
#include "view/ui/card_sprite_manager.h"
#include "view/ui/card_stat.h"
#include "view/ui/game_card_view.h"

namespace View {

void MatchSummaryOverPanelView::PostInstantiate() {
    WendrockPhysical::PostInstantiate();
    auto& parts = LayoutOf<MatchSummaryOverPanelLayout>(SceneObject);
    _layout = parts.Self(&parts);
    AddTips(*this, *Scope, *parts.onScreenTipsLayouts);
}

// Standings are keyed from 0 while overs are numbered from 1, so over 3 is looked up under key 2.
// An over without a standing counts as not won.
static bool hasWon(const Logic::PlayerScore& score, std::uint32_t overNumber) {
    const auto place = score.AllStandingsForOvers.find(static_cast<int>(overNumber) - 1);
    return place != score.AllStandingsForOvers.end() && place->second == 1;
}

void MatchSummaryOverPanelView::SetupOver(std::uint32_t overNumber, const Side& player, const Side& opponent, bool isBrokenOff) {
    constexpr std::uint32_t LongestMatch = 5;
    // Over 5 still gets its number; over 6 can only follow a tie-break and gets the fixed title.
    if (overNumber <= LongestMatch) _layout->OverNumberText->SetKey("round_x", {std::to_string(overNumber)});
    else _layout->OverNumberText->SetKey("round_super");
    setupSide(_layout->Player, player, overNumber, isBrokenOff);
    setupSide(_layout->Opponent, opponent, overNumber, isBrokenOff);

    // The last argument is true when the bowler belongs to the player. The top bar takes the
    // player's bowler against the opponent's batter, the bottom bar the opponent's bowler against
    // the player's batter, so the flag changes with the bowler's side.
    const auto duel = [](const Card& bowler, const Card& batter, bool bowlerSide) {
        return Logic::StatsToTimingWindowHelper::GetCombinedDifferencePercentage(bowler.ID, bowler.Level, batter.ID, batter.Level, bowlerSide);
    };
    _layout->CompareFillBarTopContest->SetFill(duel(player.Bowler, opponent.Batter, true));
    _layout->CompareFillBarBottomContest->SetFill(duel(opponent.Bowler, player.Batter, false));

    const bool isPlayers = hasWon(player.Score, overNumber);
    const auto show = [](const Engine::Field<std::vector<Engine::SceneObject>>& objects, bool isShown) {
        for (const auto& one : *objects) one.SetActive(isShown);
    };
    for (const auto* objects : {&_layout->Player.WonRoundObjects, &_layout->Player.WonRecentRoundObjects}) show(*objects, isPlayers);
    // The opponent's marks are the reverse of the player's and aren't looked up in his own
    // standings, so exactly one side is marked.
    for (const auto* objects : {&_layout->Opponent.WonRoundObjects, &_layout->Opponent.WonRecentRoundObjects}) show(*objects, !isPlayers);
}

void MatchSummaryOverPanelView::setupSide(const MatchSummaryOverPanelLayout::Side& parts, const Side& side, std::uint32_t overNumber,
                                          bool isBrokenOff) {
    GamesBallsScreenView::HandleScores(*parts.BallScoresParent, side.Score.GetRoundScoresForOver(overNumber));
    // Both sides receive the same flag, and each checks its own standing, so the winner of a
    // broken-off over keeps his number.
    const bool hasNoRuns = isBrokenOff && !hasWon(side.Score, overNumber);
    parts.OverRunsText->SetValue(hasNoRuns ? "X" : std::to_string(side.Score.GetScoreForOver(overNumber)));

    // Besides filling the card, this returns the character's data, which the caller needs for the
    // style's icon and text.
    const auto showCard = [&](const Engine::Field<Engine::SceneObject>& object, const Card& card) {
        const auto view = AddDependant(Tech::New<GameCardView>(*Scope, object.Get()));
        view->SetupCard(card.ID, card.Level, false);
        return GameGlobals::MetaData->CardCharacterData.At(card.ID);
    };
    const auto statsOf = [](const Card& card) -> const Logic::CardCharacterStatsEntry& {
        return Logic::MetaData::Instance->CardCharacterStatsData.At(card.ID)->GetCardStatForLevel(static_cast<int>(card.Level));
    };
    // Number and bar come from the same stat and entry, so they can't disagree.
    const auto show = [](const CardStat& stat, const Logic::CardCharacterStatsEntry& card, const Field<Text>& text, const Field<Image>& bar) {
        text->SetValue(std::to_string(stat.NumberOf(card)));
        bar->SetFill(stat.ShareOf(card));
    };
    const auto& styles = GameGlobals::CardSpriteManager->GameCardStyles;

    const auto bowler = showCard(parts.OverBowlerCardLayout, side.Bowler);
    parts.OverBowlerCardIcon->SetPicture(styles.At(bowler->GameData->BowlingStyle));
    parts.BowlerStyleText->SetValue(bowler->Data->BowlingStyle());
    const auto& bowling = statsOf(side.Bowler);
    show(CardStats::Skill, bowling, parts.BowlerPowerText, parts.BowlerPowerFillBar);
    show(CardStats::Accuracy, bowling, parts.BowlerTimingText, parts.BowlerTimingBar);
    show(CardStats::Variation, bowling, parts.BowlerVariationText, parts.BowlerVariationFillBar);

    const auto batter = showCard(parts.OverBatCardLayout, side.Batter);
    parts.OverBatCardIcon->SetPicture(styles.At(batter->GameData->BattingStyle));
    // The batter's style is set by key, unlike the bowler's, which is set as a finished value.
    parts.BatterStyleText->SetKey(GameCardView::BattingStyleKey(*batter->Data));
    const auto& batting = statsOf(side.Batter);
    show(CardStats::Power, batting, parts.BatterPowerText, parts.BatterPowerFillBar);
    show(CardStats::Timing, batting, parts.BatterTimingText, parts.BatterTimingBar);
}
}
