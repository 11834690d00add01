/*
 * Fills one player's half of the rewards screen and then counts the winnings up. The setup calls
 * store what the animation needs: `SetupPlayerUI` the trophies before the match, `SetupResultUI`
 * the result and the signed change, and `SetGachaSkin` whether there is a bag.
 * `DoEndOfGameAnimation` reads all of these, so it must come last. It also sets
 * `_hasShownRewards`, after which a repeated setup leaves the final numbers alone.
 */
#include "view/screens/game/rewards_screen_player_view.h"
#include "engine/ui/theme.h"
#include "logic/core/globals.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/game/ball/hit_assist.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "tech/general/game_text.h"
#include "view/core/audio_manager.h"
#include "view/data/meta_game_data.h"
#include "view/ui/avatar.h"
#include "view/ui/count_up.h"
#include "view/ui/country_flag_finder.h"
#include "view/ui/overs_won.h"

namespace View {

using Tech::CurrencyFormatUtility::FloatToThousandsAndMillions;

static std::string coins(const std::string& amount) { return Tech::RichTextIconUtility::GetSoftCurrencyIcon() + amount; }

static void showAll(const std::vector<SceneObject>& objects, bool isShown) {
    for (const auto& one : objects) one.SetActive(isShown);
}

RewardsScreenPlayerView::RewardsScreenPlayerView(Tech::Scope& scope, bool isPlayer)
    : _scope(scope), _isPlayer(isPlayer), _model(Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()) {}

void RewardsScreenPlayerView::PostLoad(RewardsScreenPlayerLayout& layout) {
    _layout = layout.Self(&layout);
    _bag = std::make_unique<GachaAnimationView>(layout.BagAnimationWidget.Get());
}

void RewardsScreenPlayerView::SetupPlayerUI(const Logic::PlayerData& data, int startingTrophies) {
    _startingTrophies = startingTrophies;
    _layout->NameText->SetValue(data.PlayerName);
    _layout->PlayerIcon->SetPicture(AvatarOf(data));
    _layout->FlagIcon->SetPicture(GameGlobals::CountryFlagFinder->GetFlagForCountryCode(data.PlayerCountryCode));
    showOversWon(data);
}

void RewardsScreenPlayerView::showOversWon(const Logic::PlayerData& data) const {
    const auto& match = _model->GameRunner->GameModel;
    const auto& l = *_layout;
    const OversWon marks{
        {l.RoundWonObject_BO1, l.RoundWinObjects_BO1}, {l.RoundWonObject_BO3, l.RoundWinObjects_BO3}, {l.RoundWonObject_BO5, l.RoundWinObjects_BO5}};
    marks.Show(match.Mode().NumberOfOvers, Logic::PlayerGameStandings::getTotalRoundsWon(*match.ScoreModel->GetScoreForPlayer(data)));
}

void RewardsScreenPlayerView::SetupResultUI(bool wasWin, int trophyChange) {
    showAll(_layout->WinAnimationObjects, false);
    _layout->WinResultObject->SetActive(wasWin);
    // When the screen is shown again, the texts below would go back to their starting values, and
    // no second animation would count them up.
    if (_hasShownRewards) return;
    _wasWin = wasWin;
    // Only a defeat of the local player arrives as a positive number, so only this case is
    // negated: 8 becomes -8. The opponent's change already has its sign.
    _trophyChange = !wasWin && _isPlayer ? -trophyChange : trophyChange;
    if (wasWin) _layout->WinAnimation->BeginAnimation();
    _layout->RewardsTrophiesText->SetValue((_trophyChange > 0 ? "+" : "") + std::to_string(_trophyChange));
    _layout->RewardsTrophiesText->SetTint(Engine::Theme::ColourOf(_trophyChange < 0 ? "worse" : "better"));
    _layout->RewardsTrophiesText->Object().SetActive(_trophyChange != 0); // hides a change of 0, which would be confusing beside the other numbers
    _layout->TrophyTextAnimation->BeginAnimation();
    _layout->CurrentSoftText->SetValue(coins("0"));
    _layout->CurrentTrophiesText->SetValue(std::to_string(_startingTrophies));
}

void RewardsScreenPlayerView::SetGachaSkin(const Logic::Box& box) {
    // Stored for the later animation. Without this call it stays false and no bag appears.
    _showBox = _model->IsBoxAdded;
    if (!_showBox) return;
    _bag->Reset();
    _bag->SetSkin(*GameGlobals::MetaData->BoxesData.At(box.ID)->GameData);
    if (_layout->BagNameText.Exists()) _layout->BagNameText->SetValue(box.BoxName());
}

/// True if the player has no runs although a line on the pitch has shown when to tap. He may not have noticed the line.
bool RewardsScreenPlayerView::hasMetNoBall() const {
    const auto& match = _model->GameRunner->GameModel;
    // After an early end, a score of 0 says nothing about the player's timing. The trophies from
    // before the match are used because they applied while he was playing.
    return !_model->EarlyDisconnectException && match.ScoreModel->GetScoreForPlayer(*_model->Player)->TotalScore <= 0 &&
           Logic::HitAssist::IsShownAt(*match.Settings->StadiumData, _startingTrophies);
}

void RewardsScreenPlayerView::showOtherWinnings() const {
    if (_layout->BagNameText.Exists()) _layout->BagNameText->Object().SetActive(_wasWin && _showBox);
    const bool hasRoom = Logic::Globals::GachasManager->GachaSlotManager->CanAddGacha();
    if (_layout->SlotsFullObject.Exists()) _layout->SlotsFullObject->SetActive(_wasWin && !_showBox && !hasRoom);
    if (_layout->NextTimeObject.Exists()) {
        const bool isAboutLine = hasMetNoBall();
        _layout->NextTimeObject->SetActive(!_wasWin);
        // The advice about the line comes first, even if the slots are full. Otherwise the text
        // depends on whether there is room for another bag.
        _layout->NextTimeObject->Get<Engine::Text>()->SetKey(isAboutLine ? "rewards_tap_at_line"
                                                             : hasRoom   ? "rewards_next_time"
                                                                         : "rewards_slots_full");
        // These two fields are optional but are used without a test, so a template that has
        // `NextTimeObject` needs them too.
        _layout->NextBagObject->SetActive(!isAboutLine);
        _layout->TapAtLineObject->SetActive(isAboutLine);
    }

    const bool hasNewStadium = Logic::Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>()->DidJustUnlockNewStadium;
    if (!_layout->NewStadiumText.Exists()) return;
    // Switches the parent, so that everything around the text appears and disappears with it.
    _layout->NewStadiumText->Object().Parent().SetActive(hasNewStadium);
    if (!hasNewStadium) return;
    if (const auto stadium = Logic::MetaData::Instance->StadiumAt(Logic::StadiumsDataModel::PlayerLevel()))
        _layout->NewStadiumText->SetKey("rewards_new_stadium", {stadium->Name()});
}

void RewardsScreenPlayerView::DoEndOfGameAnimation(float duration) {
    if (std::exchange(_hasShownRewards, true)) return;
    showAll(_layout->WinAnimationObjects, true);
    _layout->BagAnimationWidget->Object().SetActive(_wasWin && _showBox && _isPlayer);
    showOtherWinnings();
    _layout->GachaAnimation->ResetAnimation();
    _layout->GachaAnimation->BeginAnimation();

    const float prize = _wasWin ? static_cast<float>(_model->GameRunner->GameModel.Settings->StadiumData->Prize) : 0;
    // Trophies can't fall below 0: 5 with a change of -8 ends at 0, although the change is still
    // shown as -8.
    const auto before = static_cast<float>(_startingTrophies), after = static_cast<float>(std::max(0, _startingTrophies + _trophyChange));
    NewCoroutine(CountUp(duration, [=, this, hasDropped = false](float share) mutable {
        constexpr float BagDrops = 0.5f;
        // `share` runs up to 1, so the product is the time passed. With a duration of 2, the sound
        // plays once `share` exceeds 0.25. `exchange` must stay last in the condition: it marks
        // the sound as played, which may only happen when the bag is visible and the time has
        // come.
        if (share * duration > BagDrops && _layout->BagAnimationWidget->Object().IsActiveInScene() && !std::exchange(hasDropped, true))
            GameGlobals::AudioManager->PlayOneShotAudioAsync(AudioKey::ui_kitbag_drop_01, *_scope);
        if (_wasWin) _layout->CurrentSoftText->SetValue(coins(FloatToThousandsAndMillions(share * prize)));
        // Rounds to whole trophies on the way: from 100 to 108, a share of 0.3 gives 102.4 and
        // shows 102. A share of 1 gives exactly `after`.
        _layout->CurrentTrophiesText->SetValue(std::to_string(std::lround(std::lerp(before, after, share))));
    }));
}

}
