/*
 * Shows the result of a finished match as a row of pages that the player swipes through.
 * `SetupMatchSummaryPanel` fills the headlines and the overview and lets `addOver` clone a page
 * for each over in which both players had picked their cards. The number of pages then decides the
 * row's width, the dots and how far `TurnTo` can go. `_currentIndex` is the page the row should
 * rest at, and `placeOfPages` turns it into a position. Drags and animations both move that same
 * row, so each one stops the other before it takes over.
 */
#include "view/screens/game/match_summary_screen_view.h"
#include "engine/ui/grid.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"
#include "view/screens/game/sample_match.h"
#include "view/ui/avatar.h"
#include "view/ui/country_flag_finder.h"
#include "view/ui/overs_won.h"

namespace View {

using Engine::PointerKind;
using Engine::Vector2;

static const BuiltScreen builtMatchSummary(Logic::GameScreenType::MatchSummary, Pair<Logic::MatchSummaryScreenPresenter, MatchSummaryScreenView>);
static const Sample playedMatch(Logic::GameScreenType::MatchSummary, "", [] { SampleMatch::Close().Play(); });
static const Sample leftSummary(Logic::GameScreenType::MatchSummary, "left", [] {
    auto match = SampleMatch::Close();
    // Differs from the plain sample only in this flag, which must be set on the match before it is
    // played.
    match.HasBrokenOff = true;
    match.Play();
});

static Routine turnPage(MatchSummaryScreenView* screen) { // the screen owns this coroutine
    co_await Tech::Seconds(0.8f); // waits for the overview's animation
    screen->TurnTo(1);
}
static const Sample summaryOfOver(Logic::GameScreenType::MatchSummary, "over", [] {
    SampleMatch::Close().Play();
    Tech::New<Tech::Coroutine>(
        WhenOpen<MatchSummaryScreenView>([](const Ref<MatchSummaryScreenView>& screen) { screen->NewCoroutine(turnPage(screen.get())); }));
});

void MatchSummaryScreenView::CreatePhysicals() {
    SectionScreenView::CreatePhysicals();
    // Serves only as the pattern for `addOver`; it is never filled and isn't in `_pages`.
    _master = Tech::New<MatchSummaryOverPanelView>(*this);
}

void MatchSummaryScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    auto& parts = layout<MatchSummaryScreenLayout>();
    _layout = parts.Self(&parts);
    On(parts.CloseSummaryBGButton->Clicked, [this] {
        AudioManager::PlayInSection(AudioKey::ui_button_back_01);
        Section->TransitionToScreen(Logic::GameScreenType::GameRewards);
    });
    const auto drags = parts.MatchSummaryScrollerEventTrigger->Object().Add<Engine::PointerArea>();
    On(drags->On(PointerKind::BeginDrag), [this] { // stops the automatic movements, because the finger now moves the pages
        // `TurnTo` has already set `_currentIndex` to the new page. Finishing the movement lets
        // the drag start at that page instead of somewhere between two.
        if (_layout->PageSnappingAnimation->IsPlaying()) _layout->PageSnappingAnimation->EndAnimaition(); // the pages jump to their new place
        _layout->PageSnappingAnimation->StopAnimation();
        _layout->MatchSummaryScrollViewAnimation->StopAnimation();
    });
    On(drags->On(PointerKind::EndDrag), &MatchSummaryScreenView::endDrag);
}

// ---- contents

void MatchSummaryScreenView::SetupMatchSummaryPanel(const Logic::PlayerData& player, const Logic::PlayerData& opponent) {
    const auto& parts = *_layout;
    const auto& match = Model->GameRunner->GameModel;
    const auto& standings = *match.ScoreModel->GameStandings();
    const bool hasWon = Logic::PlayerStandingsUtility::GetPositionForPlayer(standings, player) == 1;
    showHeadline(parts.Player, player, Model->PlayersCurrentTrohies);
    showHeadline(parts.Opponent, opponent, Model->OpponentCurrentTrohies);
    // After an early disconnect, the side that hasn't won is the one marked as disconnected.
    parts.Player.DisconnectedObject->SetActive(Model->EarlyDisconnectException && !hasWon);
    parts.Opponent.DisconnectedObject->SetActive(Model->EarlyDisconnectException && hasWon);

    const auto played = match.CurrentOver - 1; // `CurrentOver` is one more than the last over that was played
    // If `CurrentOver` is 4, overs 1 to 3 are added, and only over 3 can be the broken-off one.
    for (std::uint32_t over = 1; over <= played; ++over) addOver(over, player, opponent, over == played && Model->EarlyDisconnectException);
    const auto& lines = *parts.MatchSummaryOverviewPanels;
    for (std::size_t i = 0; i < lines.size(); ++i) {
        // `played` can be higher than `NumberOfOvers`: after a tie, the mode `HeadToHead` has additional overs
        lines[i]->Object().SetActive(i < std::max<std::size_t>(played, match.Mode().NumberOfOvers));
        // In a mode of five overs of which three were played, five lines are visible: the first
        // three as active, the last two as inactive.
        lines[i]->ActivePanel->SetActive(i < played);
        lines[i]->InactivePanel->SetActive(i >= played);
        for (const auto& text : *lines[i]->OverNumberTexts) text->SetKey("round_x", {std::to_string(i + 1)});
    }

    const auto& dots = *parts.PageIndicatorParentObjects;
    // There is one dot more than there are over pages, because the overview has one too: three
    // pages give the dots 0 to 3. The pages must therefore have been added before.
    for (std::size_t i = 0; i < dots.size(); ++i) dots[i].SetActive(i <= _pages.size());
    // Must come before the arrival animation, which reads the row's new width and, through
    // `placeOfPages`, `_pageWidth`.
    fitPages();
    auto& arrival = *parts.MatchSummaryScrollViewAnimation;
    // With three over pages and a width of 1000, the row is 4000 wide, so it starts at -2000 and
    // glides to the overview at -500.
    arrival.FromPosition = Vector2{-parts.OversScrollViewRectTransform->Size().X / 2, 0}; // the middle of all pages
    arrival.ToPosistion = placeOfPages();
    arrival.BeginAnimation();
}

void MatchSummaryScreenView::showHeadline(const MatchSummaryScreenLayout::Side& parts, const Logic::PlayerData& player, int trophies) const {
    const auto& match = Model->GameRunner->GameModel;
    const auto& score = *match.ScoreModel->GetScoreForPlayer(player);
    parts.NameText->SetValue(player.PlayerName);
    parts.Avatar->SetPicture(AvatarOf(player));
    parts.Flag->SetPicture(GameGlobals::CountryFlagFinder->GetFlagForCountryCode(player.PlayerCountryCode));
    parts.ScoreText->SetValue(std::to_string(score.TotalScore));
    parts.TrophiesText->SetValue(std::to_string(trophies));
    const OversWon marks{{parts.RoundWonObject_BO1, parts.roundWinObjects_BO1}, {parts.RoundWonObject_BO3, parts.roundWinObjects_BO3},
                         {parts.RoundWonObject_BO5, parts.roundWinObjects_BO5}};
    marks.Show(match.Mode().NumberOfOvers, Logic::PlayerGameStandings::getTotalRoundsWon(score));
}

/// Finds the card's level in the player's deck.
static MatchSummaryOverPanelView::Card cardOf(const Logic::PlayerData& player, std::uint32_t id, const char* kind) {
    const auto& ids = player.CardDeck.CharacterDeckCardIDs;
    // IDs and levels are parallel lists, so the place of the ID is also the place of its level.
    // With the IDs 31, 7 and 12, card 7 is at place 1 and gets the second level. An unknown ID
    // gives `ids.size()`, which is logged and answered with level 1, so that the page can still be
    // shown.
    const auto place = static_cast<std::size_t>(std::find(ids.begin(), ids.end(), id) - ids.begin());
    if (place < ids.size()) return {id, player.CardDeck.CharacterDeckLevels.at(place)};
    Tech::Log::Error("Unable to find level for " + std::string(kind) + " ID " + std::to_string(id));
    return {id, 1};
}

void MatchSummaryScreenView::addOver(std::uint32_t number, const Logic::PlayerData& player, const Logic::PlayerData& opponent, bool isBrokenOff) {
    const auto& view = *Model->GameRunner->HumanPlayerView;
    // These lists come from the human player's view, so `player` must be the human and `opponent`
    // the other side; otherwise cards and scores would be swapped.
    const auto ownBowlers = view.GetPreviousBowlerIDs(), otherBowlers = view.GetPreviousOpponentBowlerIDs(), ownBats = view.GetPreviousBatIDs(),
               otherBats = view.GetPreviousOpponentBatIDs();
    const auto& scores = *Model->GameRunner->GameModel.ScoreModel;
    const auto &own = *scores.GetScoreForPlayer(player), &other = *scores.GetScoreForPlayer(opponent);
    // The shortest list decides. If the lists hold 3, 3, 3 and 2 picks, over 3 is incomplete and
    // gets a line in the overview but no page. This check also protects the indexing with `number
    // - 1` below.
    const bool isComplete = std::min({ownBowlers.size(), otherBowlers.size(), ownBats.size(), otherBats.size()}) >= number;
    showInOverview(number, own, other, isBrokenOff, isComplete);
    if (!isComplete) return; // the match ended before both players had picked

    const auto page = AddDependant(_master->CloneInstantiate<MatchSummaryOverPanelView>());
    page->SetParent(_layout->MatchSummaryPlayerOverList, false);
    const auto i = number - 1;
    page->SetupOver(number, {own, cardOf(player, ownBowlers[i], "bowler"), cardOf(player, ownBats[i], "bat")},
                    {other, cardOf(opponent, otherBowlers[i], "bowler"), cardOf(opponent, otherBats[i], "bat")}, isBrokenOff);
    // Overs are added in ascending order, so that page n shows over n; index 0 of this list is
    // page 1, because the overview isn't in it.
    _pages.push_back(page);
}

void MatchSummaryScreenView::showInOverview(std::uint32_t number, const Logic::PlayerScore& player, const Logic::PlayerScore& opponent,
                                            bool isBrokenOff, bool hasPage) const {
    const auto& lines = *_layout->MatchSummaryOverviewPanels;
    if (number > lines.size()) return; // an additional over after a match of five overs
    const auto& line = *lines[number - 1];
    // Needs a standing for this over, whereas the over's own page accepts a missing one. The
    // opponent's crown is simply the reverse.
    const bool hasPlayerWon = player.AllStandingsForOvers.at(static_cast<std::int32_t>(number) - 1) == 1;
    line.PlayerCrownObject->SetActive(hasPlayerWon);
    line.OpponentCrownObject->SetActive(!hasPlayerWon);
    if (!hasPage) { // it is agreed that both scores are 0 here, and that the player who has left gets no "X"
        line.SuperBallObject->SetActive(false);
        for (const auto* text : {&line.PlayerScoreText, &line.OpponentScoreText}) text->Get()->SetValue("0");
        return;
    }
    // More balls than the regular number means that a super ball was needed: with 6 regular balls,
    // a seventh score shows the mark. `std::cmp_greater` compares the values correctly even if one
    // type is signed and the other isn't.
    line.SuperBallObject->SetActive(std::cmp_greater(player.GetRoundScoresForOver(number).size(), player.NumberOfRounds));
    line.PlayerScoreText->SetValue(isBrokenOff && !hasPlayerWon ? "X" : std::to_string(player.GetScoreForOver(number)));
    line.OpponentScoreText->SetValue(isBrokenOff && hasPlayerWon ? "X" : std::to_string(opponent.GetScoreForOver(number)));
}

// ---- turning pages

/// Makes each page as wide as the visible area.
void MatchSummaryScreenView::fitPages() {
    // Also tells `Update` that the summary is filled, because the width is 0 until then.
    _pageWidth = Engine::Rect::Of(_layout->MatchSummaryScrollerEventTrigger->Object()).Size().X;
    auto& content = *_layout->OversScrollViewRectTransform;
    auto& pages = *content.Object().Get<Engine::Grid>();
    // The gap is taken off the cell, so that a cell and its gap together are exactly one page
    // wide. With a width of 1000 and a gap of 40, cells are 960 wide.
    pages.SetCellSize({_pageWidth - pages.Spacing().X, pages.CellSize().Y});
    content.SetSize({_pageWidth * static_cast<float>(1 + _pages.size()), content.Size().Y});
    // Puts the row back on the current page, whose position depends on the width that has just
    // changed.
    content.SetAnchoredPosition(placeOfPages());
}

void MatchSummaryScreenView::endDrag(const Engine::Pointer& pointer) {
    const auto& scroller = *_layout->MatchSummaryScrollerEventTrigger;
    if (scroller.IsHeld()) return; // another finger still moves the pages
    const float way = scroller.WayOf(pointer).X, needed = _layout->XAmountBeforeSwipe;
    // Pages lie to the right, so moving the finger left turns forward. If 100 is needed, a way of
    // -100 or less opens the next page, 100 or more the previous one, and 60 leaves the page as it
    // is.
    TurnTo(way <= -needed ? _currentIndex + 1 : way >= needed ? _currentIndex - 1 : _currentIndex);
}

/// Moves the pages until `page` is visible. After a drag that was too short to turn the page, the current page moves back to its place.
void MatchSummaryScreenView::TurnTo(int page) {
    // `endDrag` may ask for -1 on the overview or for one page too many at the end; both are
    // limited here. Without over pages, only 0 remains.
    _currentIndex = std::clamp(page, 0, static_cast<int>(_pages.size()));
    // Otherwise the scroller could go on moving the row while the animation sets its position.
    _layout->MatchSummaryScrollerEventTrigger->StopMovement();
    auto& turn = *_layout->PageSnappingAnimation;
    // Starts where the finger left the row, not at a page's resting place.
    turn.FromPosition = _layout->OversScrollViewRectTransform->AnchoredPosition();
    turn.ToPosistion = placeOfPages();
    turn.BeginAnimation();
}

void MatchSummaryScreenView::Update() {
    SectionScreenView::Update();
    // Also keeps the division below from dividing by 0.
    if (_pageWidth == 0) return; // the summary isn't filled yet
    // the width has changed, for example because a phone was unfolded
    if (Engine::Rect::Of(_layout->MatchSummaryScrollerEventTrigger->Object()).Size().X != _pageWidth) fitPages();
    if (_pages.empty()) return; // it is agreed that the overview's dot stays unmarked if there are no other pages
    // Pages rest at half widths, so the dot changes halfway between two of them. With a width of
    // 1000, the overview rests at -500 and page 1 at -1500; -999 still gives 0, and -1000 gives 1.
    const int page = static_cast<int>(std::abs(_layout->OversScrollViewRectTransform->AnchoredPosition().X) / _pageWidth);
    const auto& active = *_layout->PageIndicatorActiveObjects;
    for (int i = 0; i < static_cast<int>(active.size()); ++i) active[static_cast<std::size_t>(i)].SetActive(i == page);
}

}
