/*
 * Writes the state of a match between two players into the widgets of the gameplay layout: scores,
 * balls, cards, connection warnings and results. It decides nothing about the match; the gameplay
 * screen calls it when something changes. `partsOf` finds the widgets of a side, so that the same
 * code can serve both. An over goes from `StartOver` and `ShowMatchUps` through `StartBall` and
 * `ReleaseBall` to `EndOver` and `ShowOverResult`. `ShowMatchUps` must come before `StartBall`,
 * which calculates the power from the stored match-ups. `showRow` combines the stored balls, the
 * running score animation and the opponent's silence to decide whether a score is marked as
 * provisional.
 */
#include "view/screens/game/head_to_head_hud.h"
#include "engine/core/text.h"
#include "engine/ui/theme.h"
#include "logic/game/ball/batting_action.h"
#include "view/core/game_globals.h"
#include "view/data/meta_game_data.h"
#include "view/ui/card_sprite_manager.h"
#include "view/ui/country_flag_finder.h"
#include "view/ui/game_card_view.h"
#include "view/ui/overs_won.h"

namespace View {

using namespace Logic::StatsToTimingWindowHelper;
using CardStyles = CardCharacter_Game::CardStyles;

/// The widgets that exist for the player and for the opponent.
struct HeadToHeadHud::Parts {
    Handle<Text> Score, Trophies, Name;
    Handle<Image> Avatar, Flag;
    // Refers to the list in the layout instead of copying it, so a `Parts` must not outlive the
    // layout. The methods therefore ask `partsOf` for a new one whenever they need it.
    const std::vector<Handle<GameplayBallStateLayout>>& Balls;
    SceneObject Provisional;
    OversWon Marks;
};

// The values are matched to the fields of `Parts` by position. Neighbours such as the score,
// trophies and name are all texts, so the compiler wouldn't notice if two of them were swapped.
HeadToHeadHud::Parts HeadToHeadHud::partsOf(Side side) const {
    const auto& l = *_layout;
    if (side == Side::Player)
        return {l.PlayerScoreText,
                l.PlayerTrophiesText,
                l.PlayerNameText,
                l.PlayerAvatar,
                l.PlayerFlag,
                l.PlayerBallStateItems,
                l.PlayerProvisionalScoreObject,
                {{l.RoundWonObjectPlayer_BO1, l.playerRoundWinObjects_BO1},
                 {l.RoundWonObjectPlayer_BO3, l.playerRoundWinObjects_BO3},
                 {l.RoundWonObjectPlayer_BO5, l.playerRoundWinObjects_BO5}}};
    return {l.OpponenetScoreText,
            l.OpponentTrophiesText,
            l.OpponentNameText,
            l.OpponentAvatar,
            l.OpoonentFlag,
            l.OpponentBallStateItems,
            l.OpponentProvisionalScoreObject,
            {{l.RoundWonObjectOpponent_BO1, l.opponentRoundWinObjects_B01},
             {l.RoundWonObjectOpponent_BO3, l.opponentRoundWinObjects_B03},
             {l.RoundWonObjectOpponent_BO5, l.opponentRoundWinObjects_B05}}};
}

static void show(std::initializer_list<SceneObject> objects, bool isShown) {
    for (const auto& object : objects) object.SetActive(isShown);
}
// For the lists that the layout holds. A call with a braced list chooses the overload above.
static void show(const std::vector<SceneObject>& objects, bool isShown) {
    for (const auto& object : objects) object.SetActive(isShown);
}

HeadToHeadHud::HeadToHeadHud(HeadToHeadGameplayLayout& layout, std::uint32_t overs)
    : Service("HeadToHeadHud"), _layout(layout.Self(&layout)), _overs(static_cast<int>(overs)) {
    const auto& l = layout;
    for (const auto side : {Side::Player, Side::Opponent}) partsOf(side).Marks.Show(_overs, 0);
    // If the opponent leaves during the first picks, the HUD is shown without a call of `StartOver`.
    show({l.MatchWinAnimation_Opponent, l.RoundWinAnimation_Player, l.RoundWinAnimation_Opponent, l.ReadyForRoundObject,
          l.opponentProtectedViewObject, l.OpponentConnectionProblemsObject, l.PlayerConnectionProblemsObject, l.ExceptionHandlingPanelObject,
          l.PlayerProvisionalScoreObject, l.OpponentProvisionalScoreObject, l.DevTimersObject},
         false);
}

void HeadToHeadHud::Start() {
    Service::Start();
    for (const auto side : {Side::Player, Side::Opponent}) {
        auto& scores = side == Side::Player ? *_layout->PlayerIndiviadulBallScore : *_layout->OpponentIndividualBallScore;
        // `showRow` asks this object whether a score is animating, so it must exist before the
        // first call of `ShowBalls`, `ShowBallScore` or `StartOver`.
        _ballScores[side] = AddDependant(Tech::New<GameBallScoreView>(scores));
        // While a score is animating, `showRow` holds back the provisional mark, so the row must
        // be drawn again afterwards.
        On(_ballScores[side]->Shown, [this, side] { showRow(side); });
        SetScore(side, "0");
    }
}

// ---- players

void HeadToHeadHud::ShowPlayer(Side side, const Logic::PlayerData& player, int trophies, const Engine::Ref<Engine::Sprite>& avatar) {
    const auto parts = partsOf(side);
    parts.Name->SetValue(player.PlayerName);
    parts.Trophies->SetValue(std::to_string(trophies));
    // A count of 0 is hidden instead of shown as "0".
    parts.Trophies->Object().SetActive(trophies != 0);
    parts.Flag->SetPicture(GameGlobals::CountryFlagFinder->GetFlagForCountryCode(player.PlayerCountryCode));
    parts.Avatar->SetPicture(avatar);
}

// Takes text instead of a number, because the gameplay screen also writes "X" for the opponent
// when the match ends early.
void HeadToHeadHud::SetScore(Side side, const std::string& text) { partsOf(side).Score->SetValue(text); }

// ---- an over

void HeadToHeadHud::StartOver() {
    const auto& l = *_layout;
    for (const auto side : {Side::Player, Side::Opponent}) {
        // Without stored balls, each place in the row becomes blank.
        ShowBalls(side, {});
        SetScore(side, "0");
        for (const auto& ball : partsOf(side).Balls) ball->EndRoundAnimationObject->SetActive(false);
    }
    // Restarts the time of silence, so the pause between two overs doesn't count against the
    // opponent in the new one.
    OpponentHeard();
    SetPlayerConnection(false);
    HideOverResult();
    show(l.MatchUpObjects, true);
    show(l.MatchUpDetails, true);
}

static void showCard(const Handle<Image>& picture, const Handle<Image>& icon, const CardCharacterData& card, CardStyles style) {
    const auto& sprites = *GameGlobals::CardSpriteManager;
    picture->SetPicture(sprites.CollectedCardVisuals.At(card.GameData->CardVisualCollected));
    icon->SetPicture(sprites.GameCardStyles.At(style));
}

static void showBatter(const Handle<Image>& picture, const Handle<Image>& icon, const Handle<Text>& words, std::uint32_t id) {
    const auto& card = *GameGlobals::MetaData->CardCharacterData.At(id);
    showCard(picture, icon, card, card.GameData->BattingStyle);
    words->SetKey(GameCardView::BattingStyleKey(*card.Data));
}

static void showBowler(const Handle<Image>& picture, const Handle<Image>& icon, const Handle<Text>& words, std::uint32_t id) {
    const auto& card = *GameGlobals::MetaData->CardCharacterData.At(id);
    showCard(picture, icon, card, card.GameData->BowlingStyle);
    // The words for bowling are set as they are, whereas those for batting are looked up by a key.
    words->SetValue(card.Data->BowlingStyle());
}

constexpr Engine::Colour Magenta{1, 0.6f, 1}; // for bad values; light enough to be readable on dark blue

static Engine::Colour colourFor(int advantage) { return advantage < 0 ? Magenta : Engine::Theme::ColourOf(advantage > 0 ? "better" : "chalk"); }

static void showDifference(const Handle<Text>& text, int difference) {
    // Only a positive number needs a sign here, because a negative one brings its own: 3 gives
    // "+3", 0 gives "0" and -2 gives "-2".
    text->SetValue((difference > 0 ? "+" : "") + std::to_string(difference));
    text->SetTint(colourFor(difference));
}

/// Shows a batter's value in percent. 100 % is the value if the batter's and the bowler's cards are equally strong. The colour shows whether the
/// value is good for this batter, even if he is the opponent's.
static void showShare(const Handle<Text>& text, float share) {
    // Halves go to the even number: a share of 1.125 is 112.5 and shows 112%, while 1.375 is 137.5
    // and shows 138%. The colour uses the rounded number, so a text of 100% is always neutral,
    // even for a share of 1.004.
    const int percent = static_cast<int>(Engine::RoundHalfToEven(100 * share));
    text->SetValue(std::to_string(percent) + "%");
    text->SetTint(colourFor(percent - 100));
}

// A positive difference favours the batter, here and in `forceOf`.
static int timingOf(const MatchUp& m) { return GetSkillDifference(m.Bowler, m.BowlerLevel, m.Batter, m.BatterLevel); }
static int forceOf(const MatchUp& m) { return GetForceSkillDifference(m.Bowler, m.BowlerLevel, m.Batter, m.BatterLevel); }

void HeadToHeadHud::ShowMatchUps(const MatchUp& own, const MatchUp& other) {
    const auto& l = *_layout;
    // Stored before the call of `showPower` below, which reads both match-ups, as it does again
    // for each later ball.
    _own = own;
    _other = other;
    // Each match-up crosses the sides: `own` is the player's batter against the opponent's bowler,
    // and `other` is the opponent's batter against the player's bowler.
    showBatter(l.PlayerBatterCard, l.PlayerBatterIcon, l.PlayerBatterStyle, own.Batter);
    showBowler(l.OpponentBowlerCard, l.OpponentBowlerIcon, l.OpponentBowlerStyle, own.Bowler);
    showBatter(l.OpponentBatterCard, l.OpponentBatterIcon, l.OpponentBatterStyle, other.Batter);
    showBowler(l.PlayerBowlerCard, l.PlayerBowlerIcon, l.PlayerBowlerStyle, other.Bowler);

    showDifference(l.TimingDifferenceBattingText, timingOf(own));
    showDifference(l.ForceDifferenceBattingText, forceOf(own));
    // The sign is reversed, because here the player bowls: if the opponent's batter is ahead by 3,
    // the text is "-3" in the colour for bad values.
    showDifference(l.TimingDifferenceBowlingText, -timingOf(other));
    showDifference(l.ForceDifferenceBowlingText, -forceOf(other));
    constexpr auto range = Logic::BatterStats::GetCurrentTimingRange;
    // Dividing by the value for equal cards makes that value 100%. If the range were 0.25 for this
    // difference and 0.2 for none, the text would be 125%.
    showShare(l.TimingPercPlayerText, range(timingOf(own)) / range(0));
    showShare(l.TimingPercOpponentText, range(timingOf(other)) / range(0));
    showPower(0);

    const float bat = GetCombinedDifferencePercentage(own.Bowler, own.BowlerLevel, own.Batter, own.BatterLevel, false);
    const float ball = GetCombinedDifferencePercentage(other.Bowler, other.BowlerLevel, other.Batter, other.BatterLevel, true);
    l.PlayerSideFillBar->SetFill(bat);
    l.SplitScreenSideFillBar->SetFill(ball);
    // Batting and bowling have equal weight: 0.75 and 0.25 fill half of the bar.
    l.CombinedFillBar->SetFill((bat + ball) / 2);
}

/// It is agreed that the lost power is subtracted here, although the force of a hit is multiplied by the rest.
void HeadToHeadHud::showPower(float lostPower) {
    constexpr auto force = Logic::BatterStats::GetBonusForceForStats;
    // If the cards give 1.25 and 0.25 of the power is lost, this shows 100%. The same loss is
    // subtracted for both batters.
    showShare(_layout->PowerPercPlayerText, force(forceOf(_own)) / force(0) - lostPower);
    showShare(_layout->PowerPercOpponentText, force(forceOf(_other)) / force(0) - lostPower);
}

void HeadToHeadHud::StartBall(bool isSuperBall, float lostPower) {
    // Set for each ball, so that the first normal ball after a super ball brings the rows back.
    show({_layout->PlayerBallParentObject, _layout->OpponentBallParentObject}, !isSuperBall);
    showPower(lostPower);
}

// `StartBall` doesn't show the details again, so they stay hidden from the first release until the
// next `StartOver`.
void HeadToHeadHud::ReleaseBall() { show(_layout->MatchUpDetails, false); }

/// Hides the warnings about connections, because the scores of both players for the over are final.
void HeadToHeadHud::StartSuperBall() { forgetTroubles(); }

void HeadToHeadHud::ShowBalls(Side side, const std::map<std::uint32_t, GameplayBallState>& balls) {
    // Kept, because the end of a score animation and the silence timer draw the row again without
    // passing the balls.
    _balls[side] = balls;
    showRow(side);
}

void HeadToHeadHud::showRow(Side side) {
    const auto parts = partsOf(side);
    const auto& balls = _balls[side];
    const auto stateOf = [&](std::size_t place) {
        // Places count from 0, but balls from 1, so the first place looks for ball 1. A ball
        // without an entry is blank.
        const auto ball = balls.find(static_cast<std::uint32_t>(place) + 1);
        return ball == balls.end() ? GameplayBallState::Blank : ball->second;
    };
    bool isOpen = false; // true if the result of a ball hasn't been sent, or hasn't arrived
    for (std::size_t i = 0; i < parts.Balls.size(); ++i) {
        parts.Balls[i]->SetupForBallState(stateOf(i));
        isOpen |= stateOf(i) == (side == Side::Player ? GameplayBallState::NotSent : GameplayBallState::NotReceived);
    }
    // An unsent ball marks the player's score at once. A ball missing from the opponent marks his
    // score only after the silence timer has elapsed, so a short delay shows nothing.
    const bool isProvisional = isOpen && !_ballScores[side]->ScoreIsAnimating() && (side == Side::Player || _isOpponentConnectionPoor);
    parts.Provisional.SetActive(isProvisional);
    // The mark takes the place of the opponent's score, whereas the player's score stays visible
    // beside his mark.
    if (side == Side::Opponent) parts.Score->Object().SetActive(!isProvisional);
}

void HeadToHeadHud::ShowBallScore(Side side, const Logic::RoundScore& ball, int overScore) {
    _ballScores[side]->ShowBallScore(ball, partsOf(side).Score, std::to_string(overScore));
    // Comes after the start of the animation, so that the row already takes it into account.
    showRow(side);
}

// ---- connections

void HeadToHeadHud::setGrey(bool isGrey) {
    for (const auto& image : *_layout->ItemsToGreyscaleForOpponent) image->SetShading(isGrey ? _layout->GreyscaleTintMaterial.Get() : nullptr);
}

void HeadToHeadHud::SetOpponentForward(bool isForward) { _layout->OpponentLive->SetForward(isForward); }

void HeadToHeadHud::OpponentHeard() {
    _isOpponentConnectionPoor = false;
    // With the flag cleared, `showRow` would set these two objects in the same way, so the row
    // needn't be drawn again.
    _layout->OpponentProvisionalScoreObject->SetActive(false);
    _layout->OpponenetScoreText->Object().SetActive(true);
    awaitOpponent();
}

/// Hides the warnings about the opponent's connection, and restarts the time after which his score counts as provisional.
void HeadToHeadHud::awaitOpponent() {
    const auto& l = *_layout;
    show({l.opponentProtectedViewObject, l.OpponentConnectionProblemsObject, l.ExceptionHandlingPanelObject}, false);
    setGrey(false);
    // The old timer would otherwise still elapse and report silence. If the opponent is heard at 0
    // s and at 5 s, his score can become provisional at 12.5 s, not at 7.5 s.
    if (_silence) _silence->Delete();
    _silence = NewTimerInSeconds(7.5f);
    On(_silence->Elapsed, [this] {
        // Must be set before the row is drawn, because `showRow` reads it.
        _isOpponentConnectionPoor = true;
        showRow(Side::Opponent);
    });
}

// Shows the warnings but leaves `_isOpponentConnectionPoor` alone: whether the score is
// provisional depends on the silence timer.
void HeadToHeadHud::OpponentSilent() {
    if (_isPlayerConnectionPoor) return awaitOpponent(); // shows no warning about the opponent, because the player's own connection is the cause
    _layout->opponentProtectedViewObject->SetActive(false);
    show({_layout->OpponentConnectionProblemsObject, _layout->ExceptionHandlingPanelObject}, true);
    setGrey(true);
}

void HeadToHeadHud::PauseOpponent() {
    // Stays visible until `OpponentHeard`, `OpponentSilent` or `EndOver` hides it. The silence
    // timer runs on during the pause.
    _layout->opponentProtectedViewObject->SetActive(true);
    setGrey(true);
}

void HeadToHeadHud::SetPlayerConnection(bool isPoor) {
    _isPlayerConnectionPoor = isPoor;
    _layout->PlayerConnectionProblemsObject->SetActive(isPoor);
}

void HeadToHeadHud::ShowOverClock(float secondsLeft) {
    constexpr float FullRing = 100; // in seconds; an over lasts a little less, so its ring is never quite full
    // Rounds to the nearest second, so "0" already appears shortly before the time is up. With 90
    // s left, the text is "90" and the ring is filled to 0.9.
    for (const auto& text : *_layout->PlayerTimerCountdownTexts) text->SetValue(std::to_string(std::lround(secondsLeft)));
    for (const auto& image : *_layout->ExceptionHandlingPanelFillAmountObjects) image->SetFill(secondsLeft / FullRing);
    // Not 0, because the clock no longer exists when it has elapsed.
    if (secondsLeft <= 0.1f) show({_layout->ExceptionHandlingPanelObject, _layout->PlayerConnectionProblemsObject}, false);
}

void HeadToHeadHud::forgetTroubles() {
    // Changes only what is visible. The flags and the silence timer remain, so a warning can
    // return later.
    const auto& l = *_layout;
    show({l.OpponentConnectionProblemsObject, l.OpponentProvisionalScoreObject, l.PlayerProvisionalScoreObject, l.ExceptionHandlingPanelObject,
          l.PlayerConnectionProblemsObject},
         false);
    // `showRow` may have hidden the score behind the provisional mark.
    l.OpponenetScoreText->Object().SetActive(true);
}

// ---- the end of an over

void HeadToHeadHud::EndOver() {
    // Clears the field for the result, which the gameplay screen shows later with
    // `ShowOverResult`, when the score of the last ball has disappeared.
    forgetTroubles();
    SetOpponentForward(false);
    _layout->opponentProtectedViewObject->SetActive(false);
    setGrey(false);
    show(_layout->MatchUpObjects, false);
    // `StartOver` switches these objects off again.
    for (const auto side : {Side::Player, Side::Opponent})
        for (const auto& ball : partsOf(side).Balls) ball->EndRoundAnimationObject->SetActive(true);
}

void HeadToHeadHud::ShowOverResult(const OverResult& result) {
    const auto& l = *_layout;
    forgetTroubles(); // warnings may have appeared again since `EndOver`
    partsOf(Side::Player).Marks.Show(_overs, result.OwnOvers);
    partsOf(Side::Opponent).Marks.Show(_overs, result.OtherOvers);

    if (result.IsMatchOver) {
        l.RoundWinText_Player->SetKey(result.HasWonMatch ? "match_winner!!" : "you_lost!!");
    } else {
        // Both texts are filled, although only the winner's is shown. `NextOver` is already one
        // ahead: after the second over it is 3, and the text names round 2.
        for (const auto& text : {l.RoundWinText_Player.Get(), l.RoundWinText_Opponent.Get()})
            text->SetKey("round_x_winner", {std::to_string(result.NextOver - 1)});
    }
    // The same object announces the result of an over and of the match, so it is moved to the
    // right place each time.
    l.RoundWinAnimation_Player->SetParent(result.IsMatchOver ? l.MatchResultPlace : l.OverResultPlace, false);
    // only the result of an over has a background; the text of a won match is golden
    l.RoundWinAnimation_Player->Get<Engine::Image>()->SetEnabled(!result.IsMatchOver);
    l.RoundWinText_Player->SetTint(Engine::Theme::ColourOf(result.IsMatchOver && result.HasWonMatch ? "floodlight" : "chalk"));
    // The player's object also carries the text of a lost match, so it appears at the end of every
    // match. After a single over, only the winner's side is shown.
    l.RoundWinAnimation_Player->SetActive(result.IsMatchOver || result.HasWonOver);
    l.RoundWinAnimation_Opponent->SetActive(!result.IsMatchOver && !result.HasWonOver);
    l.MatchWinAnimation_Opponent->SetActive(result.IsMatchOver && !result.HasWonMatch);
    (result.HasWonOver ? l.PlayerScoreEndRoundAnimation_Win : l.PlayerScoreEndRoundAnimation_Lose)->BeginAnimation();
    (result.HasWonOver ? l.OpponentScoreEndRoundAnimation_Lose : l.OpponentScoreEndRoundAnimation_Win)->BeginAnimation();

    l.ReadyForRoundObject->SetActive(!result.IsMatchOver);
    l.ReadyForRoundText->SetKey("ready_for_round_x", {std::to_string(result.NextOver)});
}

void HeadToHeadHud::HideOverResult() {
    show({_layout->RoundWinAnimation_Player, _layout->RoundWinAnimation_Opponent, _layout->ReadyForRoundObject}, false);
}

void HeadToHeadHud::ShowDeveloperClock(std::optional<float> secondsLeft) {
    // Without a value, the clock is hidden and its old text remains unseen.
    _layout->DevTimersObject->SetActive(secondsLeft.has_value());
    if (secondsLeft) _layout->DevTimerText->SetValue(Engine::ToText(*secondsLeft, 2) + "sec");
}

}
