/*
 * Runs the screen between overs, where the player picks a bowler and then a batter while the
 * opponent picks too. Loading builds the card lists, the cards of both duels and the detail
 * panels, and then publishes the view in the shared model. The picks themselves live in the
 * match's human player: functions here store a pick there first and then draw the cards from it. A
 * bowler pick is opened, timed and completed, then the opponent's bowler is revealed, the batter
 * pick follows in the same way, and a countdown leads into the over. The three clocks share one
 * coroutine, which follows the match's timer.
 */
#include "view/screens/game/over_interstitial_screen_view.h"
#include "logic/game/ball/batting_action.h"
#include "logic/game/client_game_runner.h"
#include "view/core/audio_manager.h"
#include "view/game/sides/human_player_view.h"
#include "view/screens/built_screens.h"
#include "view/ui/avatar.h"
#include "view/ui/country_flag_finder.h"

namespace View {

using Logic::StatsToTimingWindowHelper::GetCombinedDifferencePercentage;
using Tech::New;
namespace Log = Tech::Log;

static const Engine::Layouts::For<OverInterstitialScreenLayout> overInterstitialScreenLayout("Menus/GameTarvel/OverInterstitialScreen");
static const Engine::Components::Known<SimplePlayerPanelLayout> playerPanel("SimplePlayerPanelLayout");
static const BuiltScreen builtOverInterstitial(Logic::GameScreenType::OverInterstitial,
                                               Pair<Logic::OverInterstitialScreenPresenter, OverInterstitialScreenView>);

static void tick() { AudioManager::PlayInSection(AudioKey::ui_button_tick_01); }
// Switches the object that carries a component or a layout. A `SceneObject` is switched directly
// by the overload below, which the compiler prefers because it is not a template.
template <class T> static void showPart(const Field<T>& part, bool isShown) { part->Object().SetActive(isShown); }
static void showPart(const Field<SceneObject>& part, bool isShown) { part->SetActive(isShown); }

Tech::AssetKey OverInterstitialScreenView::TemplateKey() const { return Generated::_Assets::_Menus::GameTarvel::OverInterstitialScreen; }

// `PostLoad` instantiates these two views and listens to their events, so they have to be created
// here, before it runs.
void OverInterstitialScreenView::CreatePhysicals() {
    SectionScreenView::CreatePhysicals();
    _bowlerSelectView = New<GameBowlerSelectView>(*this);
    _batSelectView = New<GameBatterSelectView>(*this);
}

// Fills the template with what the other functions rely on. `EnteredScreen` and the functions for
// the picks use the cards and panels without a check, so none of them may run before this one.
void OverInterstitialScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    auto& l = layout<OverInterstitialScreenLayout>();
    _layout = l.Self(&l);
    // Both lists get the same parent and take up the same place. `beginPick` activates the one
    // that is needed and deactivates the other.
    for (const auto& cards : std::initializer_list<Ref<GameSelectView>>{_bowlerSelectView, _batSelectView}) {
        cards->Instantiate();
        cards->SetParent(l._BowlerSelectPanelObj, false);
    }
    // The event comes from the list itself, so `forceChange` is false: the list does not have to
    // be told about a card that was selected in it.
    On(_bowlerSelectView->OnCharacterCardSelected,
       [this](SelectCardPanelView& card) { SetPlayerBowlerUI(card.CurrentCharacterDataID, card.CurrentCharacterDataLevel, false); });
    On(_batSelectView->OnCharacterCardSelected,
       [this](SelectCardPanelView& card) { SetPlayerBatterUI(card.CurrentCharacterDataID, card.CurrentCharacterDataLevel, false); });
    const auto cardOn = [this](const SceneObject& place, bool isPlayers) {
        const auto card = New<GameCardView>(*this, place);
        card->ShowSide(isPlayers);
        return card;
    };
    _currentComparisonPlayerBowlerView = cardOn(l._CurrentPlayerBowlerObj, true);
    _currentComparisonPlayerBatView = cardOn(l._CurrentPlayerBatObj, true);
    _opponentBowlerComparisonView = cardOn(l._CurrentOpponentBowlerObj, false);
    _opponentBatComparisonView = cardOn(l._CurrentOpponentBatObj, false);
    On(l.PlayerBowlerSelectButton->Clicked, &OverInterstitialScreenView::SelectPlayerBowler);
    On(l.PlayerBatterSelectButton->Clicked, &OverInterstitialScreenView::SelectPlayerBatter);
    _playerBowlerSelectPanel.emplace(*l.PlayerBowlerDetailLayout);
    _opponentBowlerSelectPanel.emplace(*l.OpponentBowlerDetailLayout);
    _playerBatterSelectPanel.emplace(*l.PlayerBatDetailLayout);
    _opponentBatterSelectPanel.emplace(*l.OpponentBatDetailLayout);
    // Comes last, so that whoever reaches the view through the model finds its cards and panels
    // already built.
    Model->OverInterstitialView = std::static_pointer_cast<OverInterstitialScreenView>(shared_from_this());
}

// Null while no match runs, or if the human player has another type of view. `runClock` copes with
// null, but the functions that store or show a pick dereference the result, so they need a running
// match.
Ref<HumanPlayerView> OverInterstitialScreenView::player() const {
    return Model->GameRunner ? std::dynamic_pointer_cast<HumanPlayerView>(Model->GameRunner->HumanPlayerView) : nullptr;
}
bool OverInterstitialScreenView::isFirstMatch() const { return match().GameModel.Mode().Type == Logic::ModeType::FirstMatchMode; }

// ---- the next over

void OverInterstitialScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    setOverText();
    updateOverResults();
    // A bar needs both cards of its duel, and those of the new over are not known yet.
    // `showPlayerBatter` and `SetOpponentBatUI` show the bars again.
    showPart(_layout->PlayerBowlerCompareObject, false);
    showPart(_layout->PlayerBatterCompareObject, false);
    _playerBowlerSelectPanel->SetDefaultState();
    _opponentBowlerSelectPanel->SetDefaultState();
    _playerBatterSelectPanel->SetDefaultState();
    _opponentBatterSelectPanel->SetDefaultState();
    if (isFirstMatch()) followLessons();
}

// In the first match the player cannot confirm a pick with the buttons. The screen also pauses and
// resumes with the signals of the human player.
void OverInterstitialScreenView::followLessons() {
    _layout->PlayerBowlerSelectButton->SetInteractable(false);
    _layout->PlayerBatterSelectButton->SetInteractable(false);
    const auto side = player();
    // The screen can be entered several times with the same human player. Without this check, the
    // handlers would be added again on each visit, and one signal would then call `Pause` or
    // `Resume` repeatedly.
    if (_followed.lock() == side) return;
    _followed = side;
    On(side->OverInterstitialPaused, [this] { Pause(); });
    On(side->PlayerResumed, [this] { Resume(); });
}

// Overs count from 1. In a match of 3 overs, overs 1 and 2 show their number, over 3 is the final
// round, and over 4 is a super over. With a single over, the panel is hidden, although its text is
// still set.
void OverInterstitialScreenView::setOverText() {
    const auto& game = match().GameModel;
    const std::uint32_t overs = game.Mode().NumberOfOvers;
    showPart(_layout->RoundPanel, overs > 1);
    if (game.CurrentOver == overs) _layout->OverText->SetKey("final_round");
    else if (game.CurrentOver > overs) _layout->OverText->SetKey("super_over");
    else _layout->OverText->SetKey("round_x", {std::to_string(game.CurrentOver)});
}

/// Moves a light, not a text: `RoundTextPanel` is behind the icon of the current pick.
void OverInterstitialScreenView::MoveRoundText(float x) {
    const SceneObject& panel = _layout->RoundTextPanel;
    // The height is read back from the panel, so that the place set in the template is kept and
    // the light moves just sideways.
    panel.SetLocalPosition({x, panel.LocalPosition().Y, 0});
}

void OverInterstitialScreenView::updateOverResults() {
    const auto &own = *_layout->PlayerRoundWinObjects, &others = *_layout->OpponentRoundWinObjects;
    // hides the marks of both players, because they have the same parents
    for (std::size_t over = 0; over < own.size(); ++over) own[over].Parent().SetActive(over < match().GameModel.Mode().NumberOfOvers);
    // The standings are looked up by an index from 0, unlike `CurrentOver`, which counts from 1. A
    // mark lights up for first place. With the places {0: 1, 1: 2}, the first mark is on, the
    // second is off because the over was lost, and the third is off because it has no entry yet.
    // Whoever is not the model's own player is drawn as the opponent, so this suits two players.
    for (const auto& player : Model->GameScorerModel().AllPlayers()) {
        const auto& places = Model->GameScorerModel().GetScoreForPlayer(*player)->AllStandingsForOvers;
        const auto& marks = *player == *Model->Player ? own : others;
        for (std::size_t over = 0; over < marks.size(); ++over) {
            const auto place = places.find(static_cast<std::int32_t>(over));
            marks[over].SetActive(place != places.end() && place->second == 1);
        }
    }
}

// Fills the panel of one player per call, so both players need a call of their own.
void OverInterstitialScreenView::SetupLeaderboardUI(const Logic::PlayerStandingsData& data) {
    const auto& panel = *data.Player == *Model->Player ? _layout->PlayerDetailPanel : _layout->OpponentDetailPanel;
    panel->PlayerNameText->SetValue(data.Player->PlayerName);
    panel->PlayerFlagImage->SetPicture(GameGlobals::CountryFlagFinder->GetFlagForCountryCode(data.Player->PlayerCountryCode));
    panel->PlayerAvatarImage->SetPicture(AvatarOf(*data.Player));
}

// ---- timers

/// Draws a timer. It stops while the match's own timer is paused or missing.
Routine OverInterstitialScreenView::runClock(float seconds, std::function<void(float passed)> draw, std::function<void()> complete) {
    // The time is read from the match's timer, not summed up from frames, so the clock cannot
    // drift away from the match. The timer is looked up again in each frame because it can
    // disappear or be replaced; until there is one, `passed` keeps its value and the loop waits.
    // If `seconds` is 0, the loop is skipped and `complete` runs at once.
    for (float passed = 0; passed < seconds;) {
        co_await Tech::NextFrame();
        const auto side = player();
        const auto timer = side ? side->TotalCharacterSelectionTimer : nullptr;
        if (!timer || timer->IsDeleted()) continue;
        passed = timer->ElapsedTimeInSeconds();
        draw(passed);
    }
    // The countdown to the over has no `complete`, and calling an empty `std::function` would
    // throw.
    if (complete) complete();
}

void OverInterstitialScreenView::startClock(float seconds, std::function<void(float passed)> draw, std::function<void()> complete) {
    // The old clock has to go first. Otherwise two coroutines would read the same match timer, and
    // the old one could still complete a pick that is over.
    if (_activeCountdownTimer) _activeCountdownTimer->Delete();
    draw(0); // otherwise the time of the last pick would be visible until the next frame
    // `draw` is moved away here, so the call with 0 must stay above. The coroutine takes its
    // parameters by value, which keeps both functions alive after this function has returned.
    _activeCountdownTimer = NewCoroutine(runClock(seconds, std::move(draw), std::move(complete)), false, "Timer");
}

// The opponent picks his batter at the same time, so his clock shows the player's time as well.
// When the time is up, the current bowler is confirmed as if the button had been pressed.
void OverInterstitialScreenView::StartBowlerTimer(float seconds) {
    const auto draw = [this, seconds](float passed) {
        for (const auto* clock : {&_layout->BowlerSelectTimer, &_layout->OpponentBatterSelectTimer, &_layout->BowlerSelectButtonTimer})
            clock->Get()->UpdateTime(passed, seconds, true);
    };
    startClock(seconds, draw, [this] { BowlerSelectCompleted(); });
}

// Works like `StartBowlerTimer`, but here the opponent's clock is the one for his bowler, matching
// the clocks that `beginPick` shows for this duel. Call it after `SetBatCardSelectUI`, which
// deletes the running clock.
void OverInterstitialScreenView::StartBatterTimer(float seconds) {
    const auto draw = [this, seconds](float passed) {
        for (const auto* clock : {&_layout->BatterSelectTimer, &_layout->OpponentBowlerSelectTimer, &_layout->BatterSelectTimerButton})
            clock->Get()->UpdateTime(passed, seconds, true);
    };
    startClock(seconds, draw, [this] { BatSelectCompleted(); });
}

// With 5 seconds, of which 1.5 have passed, the number is 2 and the ring is filled to (5 - 1.5) /
// 5 = 0.7. `seconds` must be above 0, because the first drawing divides by it immediately.
void OverInterstitialScreenView::StartCountdownTimer(float seconds) {
    startClock(seconds, [this, seconds](float passed) { // it is agreed that the number counts up while the ring empties
        _layout->OverPendingTimerText->SetValue(std::to_string(std::lround(passed)));
        _layout->OverPendingTimerRadialImage->SetFill((seconds - passed) / seconds);
    });
}

// ---- picks

/// Hides the buttons that confirm a pick. `showPlayerBowler` and `showPlayerBatter` show them again, because the buttons are also the `ConfirmButton`
/// of the panels with the cards' details. So call these functions after `beginPick`.
void OverInterstitialScreenView::beginPick(Duel duel) {
    Engine::Surface::Current().Change();
    const auto& l = *_layout;
    const bool isBowl = duel == Duel::Bowl;
    _bowlerSelectView->SetActive(isBowl);
    _batSelectView->SetActive(!isBowl);
    showPart(l.PlayerBowlerSelectButton, false);
    showPart(l.PlayerBatterSelectButton, false);
    showPart(l.BowlerSelectTimer, isBowl);
    showPart(l.OpponentBatterSelectTimer, isBowl);
    showPart(l.BatterSelectTimer, !isBowl);
    showPart(l.OpponentBowlerSelectTimer, !isBowl);
    showPart(l.OverPendingTimerObject, false);
    // Both duels get a new parent for each pick, so it does not matter where `endPick` has left
    // them. The duel that is not being picked for waits under `InPlaceOfCards`, which is hidden
    // until the pick ends.
    l.BowlDuel->SetParent(isBowl ? l.BesideCards : l.InPlaceOfCards, false);
    l.BatDuel->SetParent(isBowl ? l.InPlaceOfCards : l.BesideCards, false);
    showPart(l.InPlaceOfCards, false);
    showPart(l.Waiting, false);
    showPart(l.NextPick, false);
    constexpr float IconX = 215; // distance of both icons from the middle
    // The light goes to x = -215 for bowlers and to x = 215 for batters.
    MoveRoundText(isBowl ? -IconX : IconX);
}

/// Hides the buttons that confirm a pick. Call it after `showPlayerBowler` and `showPlayerBatter`, which show them.
void OverInterstitialScreenView::endPick() {
    Engine::Surface::Current().Change();
    const auto& l = *_layout;
    _bowlerSelectView->SetActive(false);
    _batSelectView->SetActive(false);
    showPart(l.PlayerBowlerSelectButton, false);
    showPart(l.PlayerBatterSelectButton, false);
    // The opponent's clocks are not switched off here, because he may still be picking. The next
    // `beginPick` or `OverStartPending` hides them.
    showPart(l.BowlerSelectTimer, false);
    showPart(l.BatterSelectTimer, false);
    // After the bowler pick, `BowlDuel` is beside the cards and moves, while `BatDuel` is already
    // in the place of the cards and is skipped. If `endPick` runs again, as in `OverStartPending`
    // after a confirmed pick, neither duel is beside the cards, so no animation restarts.
    for (const auto* duel : {&l.BowlDuel, &l.BatDuel}) {
        if ((*duel)->Parent() != l.BesideCards.Get()) continue;
        (*duel)->SetActive(false); // restarts the duel's animation, so that both duels move at the same time
        (*duel)->SetParent(l.InPlaceOfButton, false);
        (*duel)->SetActive(true);
    }
    showPart(l.InPlaceOfCards, true);
    showPart(l.Waiting, true);
    showPart(l.NextPick, false);
    MoveRoundText(0);
}

static void showBowler(GameCardView& card, const BowlerSelectDetailPanelView& details, std::uint32_t id, std::uint32_t level) {
    card.SetupCard(id, level, true);
    card.HideCardCharacterMetaDetails();
    card.UpdateCardBowlTitleText(id);
    details.SetBowlerSelectDetails(id, level);
}
static void showBatter(GameCardView& card, const BatterSelectDetailPanelView& details, std::uint32_t id, std::uint32_t level) {
    card.SetupCard(id, level, true);
    card.HideCardCharacterMetaDetails();
    card.UpdateCardBatTitleText(id);
    details.SetBatterSelectDetails(id, level);
}

// Draws what the human player holds, so a new pick must be stored there before this call.
void OverInterstitialScreenView::showPlayerBowler() {
    const auto& side = *player();
    showBowler(*_currentComparisonPlayerBowlerView, *_playerBowlerSelectPanel, side.SelectedBowlerID, side.SelectedBowlerLevel);
}
void OverInterstitialScreenView::showPlayerBatter() {
    const auto& side = *player();
    showBatter(*_currentComparisonPlayerBatView, *_playerBatterSelectPanel, side.SelectedBatterID, side.SelectedBatterLevel);
    showPart(_layout->PlayerBatterCompareObject, true);
    // The bowler comes first in both calls of this function, whoever owns him. The last argument
    // is false here because the player bats in this duel, and true in `SetOpponentBatUI`, where he
    // bowls.
    _layout->PlayerBatterFillBar->SetFill(GetCombinedDifferencePercentage(side.CurrentOpponentBowlerID, side.CurrentOpponentBowlerLevel,
                                                                          side.SelectedBatterID, side.SelectedBatterLevel, false));
}

void OverInterstitialScreenView::SetBowlerCardSelectUI(const Choice& choice) {
    beginPick(Duel::Bowl);
    showPart(_layout->_BlackoutOpponentBatterObj, true);
    _bowlerSelectView->SetupBowlers(choice.Deck, choice.Resting, choice.PreselectedID);
    // Stores the preselected card as the pick, so that there is a bowler to confirm if the time
    // runs out before the player taps a card. `showPlayerBowler` reads it from there.
    player()->SetNewBowler(choice.PreselectedID, choice.PreselectedLevel);
    showPlayerBowler();
}

// The opponent's bowler is set up before `beginPick`, because that step shows `NextPick` and
// `beginPick` hides it again. In the other order, it would stay visible during the pick.
void OverInterstitialScreenView::SetBatCardSelectUI(const Choice& choice, std::uint32_t usedBowlerID) {
    SetOpponentBowlerUI(); // already called when the players had picked their bowlers; it is agreed that the sound is repeated
    beginPick(Duel::Bat);
    _batSelectView->SetupBatters(choice.Deck, choice.Resting, choice.PreselectedID, usedBowlerID);
    player()->SetNewBat(choice.PreselectedID, choice.PreselectedLevel);
    showPlayerBatter();
}

// Takes a pick from a tap in the list or from other code. In the second case `forceChange` is
// true, and the list is switched to the card too.
void OverInterstitialScreenView::SetPlayerBowlerUI(std::uint32_t cardID, std::uint32_t level, bool forceChange) {
    player()->SetNewBowler(cardID, level);
    showPlayerBowler();
    if (forceChange) _bowlerSelectView->ForceChange(cardID);
    // Tells `BowlerSelectCompleted` that the tick for this choice has been played.
    _bowlerSelected = true;
    tick();
    _layout->BowlerSelectedAnimation->BeginAnimation();
}
void OverInterstitialScreenView::SetPlayerBatterUI(std::uint32_t cardID, std::uint32_t level, bool forceChange) {
    player()->SetNewBat(cardID, level);
    // Also redraws the strength bar, so the player can compare batters with the opponent's bowler
    // before he confirms one.
    showPlayerBatter();
    if (forceChange) _batSelectView->ForceChange(cardID);
    _batterSelected = true;
    tick();
    _layout->BatterSelectedAnimation->BeginAnimation();
}

// It is agreed that these two functions select the marked card once more. This resets `IsBowlerSent` and `IsBatSent`, so they are checked first.
void OverInterstitialScreenView::SelectPlayerBowler() {
    const auto* card = _bowlerSelectView->GetSelectedCardView();
    if (match().IsBowlerSent || !card) return;
    player()->SetNewBowler(card->CurrentCharacterDataID, card->CurrentCharacterDataLevel);
    BowlerSelectCompleted();
    AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
}
void OverInterstitialScreenView::SelectPlayerBatter() {
    const auto* card = _batSelectView->GetSelectedCardView();
    if (match().IsBatSent || !card) return;
    player()->SetNewBat(card->CurrentCharacterDataID, card->CurrentCharacterDataLevel);
    BatSelectCompleted();
    AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
}

void OverInterstitialScreenView::BowlerSelectCompleted() {
    // The button and the clock both end up here. Confirming with the button does not stop the
    // clock, so a later call from the clock must have no effect once the bowler is sent.
    if (match().IsBowlerSent) return;
    if (!_bowlerSelected) tick();
    // The card is drawn after this step, so that it shows the bowler the human player holds at the
    // end of the pick.
    player()->ValidateSelectedBowler(match().GameModel.Mode());
    showPlayerBowler();
    endPick();
}

void OverInterstitialScreenView::BatSelectCompleted() {
    if (match().IsBatSent) return;
    if (!_batterSelected) tick();
    player()->ValidateSelectedBat(match().GameModel.Mode());
    showPlayerBatter();
    endPick();
    // The player's last pick is made, so the opponent's batter can no longer influence it and may
    // be seen.
    showPart(_layout->_BlackoutOpponentBatterObj, false);
}

// ---- the opponent's picks

void OverInterstitialScreenView::SetOpponentBowlerUI() {
    // Both players have picked. The match's timer now measures the wait until the next pick, which the clocks must not show.
    if (_activeCountdownTimer) _activeCountdownTimer->Delete();
    const auto& side = *player();
    Log::Info("OverInterstitialScreen.SetOpponentBowlerUI => Set opp card to " + std::to_string(side.CurrentOpponentBowlerID) + " at level " +
              std::to_string(side.CurrentOpponentBowlerLevel));
    // No strength bar is shown yet: the opponent's bowler meets the player's batter, who is picked
    // next. `showPlayerBatter` adds the bar.
    showBowler(*_opponentBowlerComparisonView, *_opponentBowlerSelectPanel, side.CurrentOpponentBowlerID, side.CurrentOpponentBowlerLevel);
    showPart(_layout->Waiting, false); // hides the waiting indicator, because the opponent has picked
    showPart(_layout->NextPick, true);
    tick();
}

// Completes the duel of the player's bowler, whose strength could not be shown during his own pick
// because the opponent's batter was unknown.
void OverInterstitialScreenView::SetOpponentBatUI() {
    const auto& side = *player();
    Log::Info("OverInterstitialScreen.SetOpponentBatterUI => Set opp card to " + std::to_string(side.CurrentOpponentBatterID) + " at level " +
              std::to_string(side.CurrentOpponentBatterLevel));
    showBatter(*_opponentBatComparisonView, *_opponentBatterSelectPanel, side.CurrentOpponentBatterID, side.CurrentOpponentBatterLevel);
    showPart(_layout->PlayerBowlerCompareObject, true);
    _layout->PlayerBowlerFillBar->SetFill(GetCombinedDifferencePercentage(side.SelectedBowlerID, side.SelectedBowlerLevel,
                                                                          side.CurrentOpponentBatterID, side.CurrentOpponentBatterLevel, true));
    tick();
}

void OverInterstitialScreenView::OverStartPending() {
    // Also closes a pick that is still open. It must come before the next line, because `endPick`
    // shows the waiting indicator.
    endPick();
    showPart(_layout->Waiting, false);
    showPart(_layout->OpponentBowlerSelectTimer, false); // hides the opponent's timer, because it has stopped
    showPart(_layout->OverPendingTimerObject, true);
    SetOpponentBatUI();
}

}
