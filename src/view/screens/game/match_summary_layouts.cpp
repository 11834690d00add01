/*
 * Connects the layouts of the match summary with their templates, and forms the names by which the
 * parts of both sides are found. Each `Side` constructor joins a prefix with fixed names, so that
 * one type serves the player and the opponent. The names must match those in the templates
 * exactly.
 */
#include "view/screens/game/match_summary_layouts.h"
#include "engine/scene/template.h"

namespace View {

// `For` takes the path of a whole template, while `Known` takes the name of a component.
static const Engine::Layouts::For<MatchSummaryScreenLayout> matchSummaryScreenLayout("Menus/GameTarvel/MatchSummaryScreen");
static const Engine::Layouts::For<MatchSummaryOverPanelLayout> over("Menus/GameTarvel/MatchSummaryOver");
static const Engine::Components::Known<MatchSummaryOverviewOverPanelLayout> line("MatchSummaryOverviewOverPanelLayout");
static const Engine::Components::Known<PlayerBallScoreLayout> balls("PlayerBallScoreLayout");

// With "Player" as `who`, the first field looks for "PlayerOverRunsText", and with "Opponent" for
// "OpponentOverRunsText". The fields get the layout as their owner, not the `Side`. Only the last
// two lists are optional.
MatchSummaryOverPanelLayout::Side::Side(Layout* owner, const std::string& who)
    : OverRunsText(owner, who + "OverRunsText"), BallScoresParent(owner, who + "BallScoresParent"),
      OverBowlerCardLayout(owner, who + "OverBowlerCardLayout"), OverBatCardLayout(owner, who + "OverBatCardLayout"),
      OverBowlerCardIcon(owner, who + "OverBowlerCardIcon"), OverBatCardIcon(owner, who + "OverBatCardIcon"),
      BowlerPowerText(owner, who + "BowlerPowerText"), BowlerTimingText(owner, who + "BowlerTimingText"),
      BowlerStyleText(owner, who + "BowlerStyleText"), BowlerVariationText(owner, who + "BowlerVariationText"),
      BatterPowerText(owner, who + "BatterPowerText"), BatterTimingText(owner, who + "BatterTimingText"),
      BatterStyleText(owner, who + "BatterStyleText"), BowlerPowerFillBar(owner, who + "BowlerPowerFillBar"),
      BowlerTimingBar(owner, who + "BowlerTimingBar"), BowlerVariationFillBar(owner, who + "BowlerVariationFillBar"),
      BatterPowerFillBar(owner, who + "BatterPowerFillBar"), BatterTimingBar(owner, who + "BatterTimingBar"),
      WonRoundObjects(owner, who + "WonRoundObjects", Optional), WonRecentRoundObjects(owner, who + "WonRecentRoundObjects", Optional) {}

// The player's arguments give "SummaryPlayerNameText" and "playerRoundWinObjects_BO1". The
// opponent's give "opponentRoundWinObjects_B01", with a zero. `letter` is used only for these
// lists: the single objects have the letter O on both sides, as in "RoundWonObjectOpponent_BO1".
MatchSummaryScreenLayout::Side::Side(Layout* owner, const std::string& who, const std::string& list, char letter)
    : NameText(owner, "Summary" + who + "NameText"), Avatar(owner, "Summary" + who + "Avatar"), Flag(owner, "Summary" + who + "Flag"),
      TrophiesText(owner, "Summary" + who + "TrophiesText"), ScoreText(owner, "Summary" + who + "ScoreText"),
      DisconnectedObject(owner, "Summary" + who + "DisconnectedObject"), RoundWonObject_BO1(owner, "RoundWonObject" + who + "_BO1"),
      RoundWonObject_BO3(owner, "RoundWonObject" + who + "_BO3"), RoundWonObject_BO5(owner, "RoundWonObject" + who + "_BO5"),
      roundWinObjects_BO1(owner, list + "RoundWinObjects_B" + letter + "1"), roundWinObjects_BO3(owner, list + "RoundWinObjects_B" + letter + "3"),
      roundWinObjects_BO5(owner, list + "RoundWinObjects_B" + letter + "5") {}

}
