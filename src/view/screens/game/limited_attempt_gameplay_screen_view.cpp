/*
 * Drives the HUD of an attempt at an event, in which a batter collects runs to reach target scores
 * that win kit bags. Loading creates the card and score views and subscribes to the runner's
 * events; those handlers fetch the match's data and pass plain values to the Show functions, which
 * therefore also work without a match. After a ball, the total is turned into a number of reached
 * targets and compared with `_reached` to choose between a celebration and a plain refresh.
 * Coroutines delay the visible changes to fit the display of the ball's score.
 */
#include "view/screens/game/limited_attempt_gameplay_screen_view.h"
#include "logic/gacha/limited_attempt_prize.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "view/data/meta_game_data.h"
#include "view/ui/avatar.h"
#include "view/ui/bag_pictures.h"
#include "view/ui/card_sprite_manager.h"

namespace View {

using Logic::Globals;
namespace Prize = Logic::LimitedAttemptPrize;

static const Engine::Layouts::For<LimitedAttemptGameplayScreenLayout>
    limitedAttemptGameplayScreenLayout("Menus/Game/GameplayScreen/LimitedAttemptGameplayScreen");

// Looked up anew at each call rather than stored. An event must be active whenever targets or bags
// are requested, because the pointer is dereferenced.
static const Logic::LimitedAttemptData& event() { return *Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->ActiveLimitedAttemptData; }

Tech::AssetKey LimitedAttemptGameplayScreenView::TemplateKey() const {
    return Generated::_Assets::_Menus::_Game::GameplayScreen::LimitedAttemptGameplayScreen;
}

// ---- loading

void LimitedAttemptGameplayScreenView::PostLoad() {
    // The base class loads first; the views below are then built on the widgets of the layout.
    GameplayScreenView::PostLoad();
    _bowlerCard = AddDependant(Tech::New<GameCardView>(*this, parts().BowlerCardLayout->Object()));
    _batCard = AddDependant(Tech::New<GameCardView>(*this, parts().BatterCardLayout->Object()));
    _ballScore = AddDependant(Tech::New<GameBallScoreView>(*parts().PlayerIndiviadulBallScore));
    // The IDs are read when the event is raised, not when it is subscribed to, so the cards match
    // the current selection of batter and bowler.
    On(Model->OnSetupBowlerCard, [this] {
        const auto& me = *Model->GameRunner->HumanPlayerView;
        ShowCards(me.CurrentOpponentBowlerID, me.CurrentOpponentBowlerLevel, me.SelectedBatterID, me.SelectedBatterLevel);
    });
}

void LimitedAttemptGameplayScreenView::finishLoad() {
    GameplayScreenView::finishLoad();
    auto& runner = *Model->GameRunner;
    // The handler goes through `Model` again instead of using the local reference `runner`, which
    // would no longer be valid when the event is raised after this function has returned.
    On(runner.GameStarted,
       [this] { ShowStart(Model->Player->PlayerName, AvatarOf(*Model->Player), Model->GameRunner->GameModel.GetTotalBallsRemaining()); });
    On(runner.OverStarted, [this] { StartOver(); });
    On(runner.RoundFinished, [this] { endBall(); });
    On(runner.OverFinished, [this] { endOver(); });
}

// ---- the match

void LimitedAttemptGameplayScreenView::ShowStart(const std::string& player, const Ref<Engine::Sprite>& face, std::uint32_t balls) {
    const auto& l = parts();
    l.PlayerScoreText->SetValue("0");
    l.PlayerNameText->SetValue(player);
    l.PlayerAvatar->SetPicture(face);
    l.BallsRemainingText->SetValue(std::to_string(balls));
}

void LimitedAttemptGameplayScreenView::ShowCards(std::uint32_t bowler, std::uint32_t bowlerLevel, std::uint32_t batter, std::uint32_t batterLevel) {
    const auto& l = parts();
    const auto& cards = GameGlobals::MetaData->CardCharacterData;
    const auto& styles = GameGlobals::CardSpriteManager->GameCardStyles;
    // UpdateForLimitedAttempt follows SetupCard here and on the event's other screens, as it
    // adapts a card that has already been filled.
    _bowlerCard->SetupCard(bowler, bowlerLevel, false);
    _bowlerCard->UpdateForLimitedAttempt();
    l.BowlerStyleText->SetValue(cards.At(bowler)->Data->BowlingStyle());
    l.BowlerStyleIcon->SetPicture(styles.At(cards.At(bowler)->GameData->BowlingStyle));
    _batCard->SetupCard(batter, batterLevel, false);
    _batCard->UpdateForLimitedAttempt();
    // The batting style is set as a text key, unlike the bowling style above, which is set as
    // finished text.
    l.BatterStyleText->SetKey(GameCardView::BattingStyleKey(*cards.At(batter)->Data));
    l.BatterStyleIcon->SetPicture(styles.At(cards.At(batter)->GameData->BattingStyle));
}

void LimitedAttemptGameplayScreenView::StartOver() {
    // Starts the count of targets from zero, so that the first target reached in this over is
    // celebrated. `showTargets(0)` below matches it: no won bag, and the first target as the next
    // one.
    _reached = 0;
    GeneralGameUI()->SetControls(true);
    parts().BowlerCardPanel->SetActive(true);
    parts().BatterCardPanel->SetActive(true);
    parts().GainedPrizeContainer->SetActive(false);
    showTargets(0);
}

void LimitedAttemptGameplayScreenView::endBall() {
    const auto score = Model->GameScorerModel().GetScoreForPlayer(*Model->Player);
    // The ball's own score and the total come from the same score object, so they agree with each
    // other.
    ShowBall(score->GetLastRoundScore(), score->TotalScore, Model->GameRunner->GameModel.GetTotalBallsRemaining());
}

void LimitedAttemptGameplayScreenView::ShowBall(const Logic::RoundScore& ball, int total, std::uint32_t ballsLeft) {
    _ballScore->ShowBallScore(ball, parts().PlayerScoreText.Get(), std::to_string(total));
    // Runs beside the score display, so the number of balls changes later than this call returns.
    NewCoroutine(countBalls(ballsLeft));
    const int reached = Prize::ReachedWith(total, event());
    // Compares numbers of targets, not runs. If one ball lifts the count from 1 to 3, there is a
    // single celebration, with the third bag.
    if (reached > _reached) {
        // Ends a celebration that is still waiting; otherwise its remaining steps would show the
        // older targets and hide the new bag too early.
        if (_celebration) _celebration->Delete();
        _celebration = NewCoroutine(celebrate(reached));
    } else if (!_celebration || _celebration->IsDeleted()) {
        showTargets(reached); // a wicket costs runs, so the last target may no longer be reached
    }
    // Also stored when it has fallen. If a wicket takes the count from 2 to 1, reaching the second
    // target again is celebrated again.
    _reached = reached;
}

/// Updates the number of remaining balls when the new score appears.
Routine LimitedAttemptGameplayScreenView::countBalls(std::uint32_t left) {
    co_await Tech::Seconds(GameBallScoreView::VisibleSeconds);
    parts().BallsRemainingText->SetValue(std::to_string(left));
}

void LimitedAttemptGameplayScreenView::showTargets(int reached) {
    const auto& l = parts();
    const auto bags = Prize::Bags(event());
    // The number of reached targets is also the index of the next one, as indices start at 0. With
    // five bags and `reached` = 2, bags[1] is the last one won and bags[2] is next; with 5,
    // nothing is left.
    const auto next = static_cast<std::size_t>(reached);
    const bool isAnyLeft = next < bags.size();
    l.CurrentPrizeWonImage->Object().SetActive(reached > 0);
    if (reached > 0) ShowBag(l.CurrentPrizeWonImage, bags[next - 1]);
    l.NextWinBagImage->Object().SetActive(isAnyLeft);
    l.NextTargetScoreRunText->Object().SetActive(isAnyLeft);
    l.AllPrizesWonObject->SetActive(!isAnyLeft);
    // Needed before the lines below, for which `next` would be past the end of both lists.
    if (!isAnyLeft) return;
    ShowBag(l.NextWinBagImage, bags[next]);
    l.NextTargetScoreRunText->SetValue(std::to_string(Prize::Targets(event())[next]));
}

/// Shows the won bag, and updates the targets when the ball's result has disappeared.
Routine LimitedAttemptGameplayScreenView::celebrate(int reached) {
    constexpr float Lands = 0.47f; // seconds until the bag has landed
    // `reached` is at least 1 here, because ShowBall starts this only when the count has risen, so
    // the index can't fall below 0.
    ShowBag(parts().GainedBagImage, Prize::Bags(event())[static_cast<std::size_t>(reached) - 1]);
    parts().GainedPrizeContainer->SetActive(true);
    // Hidden while the won bag is presented; `showTargets` below brings it back if a target is
    // left.
    parts().NextWinBagImage->Object().SetActive(false);
    AudioManager::PlayInSection(AudioKey::ui_kitbag_drop_01, Lands);
    co_await Tech::Seconds(GameBallScoreView::VisibleSeconds);
    showTargets(reached);
    // The won bag stays a little longer, next to the updated targets, before its container is
    // hidden.
    co_await Tech::Seconds(1.5f);
    parts().GainedPrizeContainer->SetActive(false);
}

// Counterpart of StartOver, which turns the controls and both card panels on again.
void LimitedAttemptGameplayScreenView::endOver() {
    GeneralGameUI()->SetControls(false);
    parts().BowlerCardPanel->SetActive(false);
    parts().BatterCardPanel->SetActive(false);
}

}
