/*
 * Works out how a match has changed both players' trophies and lets the view count to the new
 * numbers. All of this happens in `onRewardsScreenActive`, each time the screen is shown. The
 * player's stored total already includes the result, so his total before the match is calculated
 * backwards from it. `_hasDoneRewards` keeps the totals in the model from being changed twice, and
 * the continue button resets it for the next match.
 */
#include "logic/screens/game/games_rewards_screen_presenter.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/match_currency_deduction_utility.h"
#include "logic/meta/records/boxes.h"
#include "logic/screens/models/level_select_screen_model.h"
#include "logic/screens/models/main_menu_screen_model.h"

namespace Logic {

GamesRewardsScreenPresenter::GamesRewardsScreenPresenter(Ref<IGameRewardsScreenView> view, GameSection& section)
    : OrvaneScreenPresenter(std::move(view), section, "GamesRewardsScreenPresenter") {
    On(View->OnContinueButtonPressed, &GamesRewardsScreenPresenter::onContinueButtonPressed);
    On(View->RewardsScreenActive, &GamesRewardsScreenPresenter::onRewardsScreenActive);
}

void GamesRewardsScreenPresenter::onRewardsScreenActive(bool active) {
    if (!active || !Model->GameRunner) return;
    const auto& match = Model->GameRunner->GameModel;
    if (!match.Mode().UsesHeadToHeadRules() && !match.Mode().UsesSinglePlayerRules())
        throw std::logic_error("Game mode " + Engine::NameOf(match.Mode().Type));

    const auto& stadium = *match.Settings->StadiumData;
    const int stake = MatchCurrencyDeductionUtility::TrophiesDeducted;
    const int trophies = static_cast<int>(Globals::ConsumablesManager->GetTrophiesAmount());
    // Only first place is a win; every other position is treated as a loss.
    const bool wasWin = PlayerStandingsUtility::GetPositionForPlayer(*match.ScoreModel->GameStandings(), *Model->Player) == 1;
    showKitBag(stadium, wasWin);

    // With a stake of 20 and a reward of 50, a win changes the total by 30, so 130 trophies now
    // mean 100 before. After a loss, 80 now plus the stake of 20 also give 100, and the change is
    // passed on as 20, without a sign.
    const int change = wasWin ? Model->TrophiesRewarded - stake : stake;
    if (wasWin) {
        Model->StatsTrackingData.WasWin = true;
        Model->StatsTrackingData.Winnings = stadium.Prize;
    }
    View->SetupPlayerUI(*Model->Player, *Model->GameRunner->GetTarvelOpponent()->PlayerData, wasWin ? trophies - change : trophies + stake);

    const int theirs = opponentsChange(stadium, !wasWin);
    if (!_hasDoneRewards) {
        Model->PlayersCurrentTrohies += wasWin ? change : -stake;
        Model->OpponentCurrentTrohies += theirs;
        if (!Globals::ScreenModels->GetDataModel<LevelSelectScreenModel>()->LevelTitleSprites.empty())
            View->SetupRewardsScreenUI(stadium.ID, static_cast<int>(stadium.Prize));
        Globals::ScreenModels->GetDataModel<MainMenuScreenModel>()->RewardsScreenReachedTimeStamp = Engine::Clock::LocalNow();
    }
    View->SetupPlayerResultUI(wasWin, change, theirs);
    View->DoEndOfGameAnimation(CountingSeconds);
    _hasDoneRewards = true;
}

void GamesRewardsScreenPresenter::showKitBag(const Stadium& stadium, bool wasWin) {
    const auto type = static_cast<BoxTypes>(Model->AddedBoxType);
    // The first bags are looked up with order 1 whatever the stadium; other types depend on the
    // stadium's order.
    const bool isFirstOnes = type == BoxTypes::Starter || type == BoxTypes::OB1 || type == BoxTypes::OB2;
    if (const auto box = GachaUtility::GetBox(type, isFirstOnes ? 1 : static_cast<int>(stadium.Order))) View->SetGachaSkin(*box, wasWin);
}

int GamesRewardsScreenPresenter::opponentsChange(const Stadium& stadium, bool hasWon) const {
    const int has = Model->OpponentCurrentTrohies, most = StadiumsDataModel::GetMaxPossibleTrophies();
    // A win is cut off at the maximum: with 990 of 1000 trophies, a prize of 30 gives only 10.
    if (hasWon) return std::clamp<int>(most - has, 0, stadium.TrophiesWin);
    // An opponent who has fewer trophies than the loss loses none, so his total can't become
    // negative: with a loss of 20, he keeps 15, but 20 become 0.
    return has == most || has < stadium.TrophiesLoss ? 0 : -stadium.TrophiesLoss;
}

void GamesRewardsScreenPresenter::onContinueButtonPressed() {
    Globals::ScreenModels->GetDataModel<MainMenuScreenModel>()->LoadingFromGameTimeStamp = Engine::Clock::LocalNow();
    Globals::SectionController->TransitionToSection(SectionType::FrontEnd, "GamesRewardsScreenPresenter.onContinueButtonPressed");
    _hasDoneRewards = false;
}

}
