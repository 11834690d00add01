/*
 * Shows the outcome of a finished match and registers sample matches for this screen. The factory
 * chooses the view by the rules of the mode, and the presenter fills it through the
 * `IGameRewardsScreenView` methods. `Start` creates one panel for each player and `PostLoad`
 * connects them to the layout; the setup and animation methods use `_layout`, so they need
 * `PostLoad` first. `_backKey` is also the sign that the screen may still be left, and both ways
 * out go through `leave`. `_hasShownRewards` lets the rewards count up once, although the player
 * can visit the match summary and return.
 */
#include "view/screens/game/head_to_head_game_rewards_screen_view.h"
#include "engine/core/device.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/gacha/gacha_slot_manager.h"
#include "logic/game/client_game_runner.h"
#include "logic/meta/records/events.h"
#include "logic/screens/back_button_handler.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/game_text.h"
#include "view/core/audio_manager.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/screens/built_screens.h"
#include "view/screens/game/limited_attempt_rewards_screen_view.h"
#include "view/screens/game/sample_match.h"
#include "view/ui/count_up.h"

namespace View {

using Logic::Globals;

static const BuiltScreen builtGameRewards(Logic::GameScreenType::GameRewards, [](Logic::GameSection& section) {
    return Tech::New<Logic::GamesRewardsScreenPresenter>(GameRewardScreenViewFactory::Create(section), section);
});

static void fillSlots() {
    // Adds one gacha for each slot, whatever the slots held before. Samples call this before they
    // play the match, so that the slots are already taken when the match ends.
    for (int i = 0; i < Logic::GachaSlotManager::TotalSlots; ++i) Globals::GachasManager->GachaSlotManager->AddGacha(1);
}
using Logic::GameScreenType;
using Match = SampleMatch;
static const Sample won(GameScreenType::GameRewards, "", [] { Match::Close().Play(); });
static void lose() { Match{.Stadium = 1, .Trophies = 12, .Overs = {Match::Bad, Match::Bad}}.Play(); }
static const Sample lostMatch(GameScreenType::GameRewards, "lost", lose), lostWithoutRoom(GameScreenType::GameRewards, "lost_full", [] {
    fillSlots();
    lose();
});
// Six balls without a run against 4 + 1 + 0 + 2 + 1 + 6 = 14 runs, so the over is clearly lost.
static const Match::Over OverWithoutRuns{{0, 0, 0, 0, 0, 0}, {4, 1, 0, 2, 1, 6}};
static const Sample noughts(GameScreenType::GameRewards, "noughts", [] { Match{.Stadium = 1, .Trophies = 0, .Overs = {OverWithoutRuns}}.Play(); });
/// This match didn't show when to tap, because the player had too many trophies. After the defeat, he has few enough.
static const Sample noughtsWithoutLine(GameScreenType::GameRewards, "noughts_without_line", [] {
    Match{.Stadium = 3, .Trophies = 11, .Overs = {OverWithoutRuns, OverWithoutRuns, OverWithoutRuns}}.Play();
});
static const Sample leftByOther(GameScreenType::GameRewards, "left", [] { Match{.Overs = {Match::Good, Match::Bad}, .HasBrokenOff = true}.Play(); });
static const Sample full(GameScreenType::GameRewards, "full", [] {
    fillSlots();
    Match{.Overs = {Match::Good, Match::Good, Match::Good}}.Play();
});
static const Sample unlockedStadium(GameScreenType::GameRewards, "stadium", [] {
    Match{.Stadium = 2, .Trophies = 23, .Overs = {Match::Good, Match::Tied}}.Play();
});

// Missing settings count as head to head, so the null test must stay in front of the first access
// to `Mode`. A mode with neither kind of rules throws with its name, so the presenter never gets
// an empty view from here.
Ref<Logic::IGameRewardsScreenView> GameRewardScreenViewFactory::Create(Logic::GameSection& section) {
    const auto& settings = Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->GameSettings; // null in some samples
    if (!settings || settings->Mode.UsesHeadToHeadRules()) return Tech::New<HeadToHeadGameRewardsScreenView>(section);
    if (settings->Mode.UsesSinglePlayerRules()) return Tech::New<LimitedAttemptRewardsScreenView>(section);
    throw std::logic_error("Game Rewards Screen View : " + Engine::NameOf(settings->Mode.Type));
}

Tech::AssetKey HeadToHeadGameRewardsScreenView::TemplateKey() const {
    return Generated::_Assets::_Menus::_Game::GameRewardsScreen::HeadToHeadGameRewardsScreen;
}

void HeadToHeadGameRewardsScreenView::Start() {
    SectionScreenView::Start();
    // Gives up the reservation as soon as the view is deleted, without waiting for its destructor.
    On(Deleted, [this] { _backKey.reset(); });
    // The panels learn only their side here. Their widgets follow in `PostLoad`, which relies on
    // both panels being there.
    _player = AddDependant(Tech::New<RewardsScreenPlayerView>(*this, true));
    _opponent = AddDependant(Tech::New<RewardsScreenPlayerView>(*this, false));
}

void HeadToHeadGameRewardsScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    auto& parts = layout<RewardsScreenLayout>();
    _layout = parts.Self(&parts);
    _player->PostLoad(*parts.PlayerPanel);
    _opponent->PostLoad(*parts.OpponenetPanel);
    On(parts.ContinueButton->Clicked, [this] {
        AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
        leave();
    });
    // The listener stays attached while the screen is hidden, so only `_backKey` tells whether a
    // press is meant for this screen.
    On(Globals::BackButtonHandler->OnBackButtonPressed, [this] {
        if (!_backKey) return; // another screen has reserved the key
        // Closes a pop-up, such as the message that a lost connection has ended the match.
        if (Globals::PopUps->CurrentPopUp) Globals::PopUps->DismissCurrentPopup();
        else leave();
    });
    On(parts.MatchSummaryButton->Clicked, &HeadToHeadGameRewardsScreenView::openMatchSummary);
}

const Logic::GameModel& HeadToHeadGameRewardsScreenView::match() const { return Model->GameRunner->GameModel; }

// ---- entering and leaving

void HeadToHeadGameRewardsScreenView::Update() {
    SectionScreenView::Update();
    // The shape is read in each frame, so a change of the display takes effect while the screen is
    // open. `ShowAll` isn't called on an object of this view, so a hidden screen must not call it
    // for the screen that has replaced it.
    if (HasLoaded() && Physical->SceneObject.IsActiveInScene())
        BatterPhysical::ShowAll(Engine::Display().Shape() >= Engine::DisplayInfo::NarrowShape);
}

void HeadToHeadGameRewardsScreenView::SetActive(bool active) {
    SectionScreenView::SetActive(active);
    // Each activation makes a new reservation, so the screen can still be left after a visit to
    // the match summary. Hiding the screen releases the key for the next one.
    _backKey = active ? Globals::BackButtonHandler->SetEventOnly() : nullptr;
    RewardsScreenActive.Raise(active);
}

void HeadToHeadGameRewardsScreenView::leave() {
    // Tests and clears the key in one step: the first press finds the reservation and goes on, a
    // second one finds null and returns. So the event is raised at most once for each reservation.
    if (!std::exchange(_backKey, nullptr)) return; // the button or the back key was already pressed
    _layout->ContinueButton->SetInteractable(false);
    OnContinueButtonPressed.Raise();
}

void HeadToHeadGameRewardsScreenView::openMatchSummary() {
    // Nothing in this view switches the prize on again, so it stays hidden.
    _layout->PotPrize->Object().SetActive(false); // the prize isn't shown again when the player returns
    AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
    Section->TransitionToScreen(Logic::GameScreenType::MatchSummary);
}

// ---- contents

void HeadToHeadGameRewardsScreenView::SetupPlayerUI(const Logic::PlayerData& player, const Logic::PlayerData& opponent, int startingTrophies) {
    // `startingTrophies` applies to the player alone; the opponent's panel begins with the count
    // in his own data.
    _player->SetupPlayerUI(player, startingTrophies);
    _opponent->SetupPlayerUI(opponent, opponent.PlayerTrophiesCount);
    showCampaign();
}

void HeadToHeadGameRewardsScreenView::showCampaign() const {
    const auto progress = Logic::Saved<Logic::CampaignDataModel>();
    const bool isShown = progress->HasPlayerSeenCampaign();
    _layout->CampaignRootObject->SetActive(isShown);
    if (!isShown) return;
    // Wickets can make a score negative. The lower limit turns -4 into "+0" instead of "+-4",
    // while 34 gives "+34".
    _layout->CampaignRunsAddedText->SetValue("+" + std::to_string(std::max(0, Model->StatsTrackingData.HighestMatchScore)));
    // the runs aren't shown again when the player returns from the match summary
    _layout->RunsObject->SetActive(progress->GetNextRunsMilestone() != 0 && !_hasShownRewards);
    _layout->OrderedCampaignObjects->Show(progress->GetCurrentActiveCampaign().get());
}

// Knows no draw: the opponent's result is the opposite of `playerWin`. If the match was broken
// off, exactly one of the two disconnect notes appears, otherwise none.
void HeadToHeadGameRewardsScreenView::SetupPlayerResultUI(bool playerWin, int playerTrophiesChange, int opponentTrophiesChange) {
    _player->SetupResultUI(playerWin, playerTrophiesChange);
    _opponent->SetupResultUI(!playerWin, opponentTrophiesChange);
    showOvers();
    if (!playerWin) _layout->PotPrize->Object().SetActive(false); // hides the prize, because the opponent gets it
    _layout->DisconnectPlayerWinObj->SetActive(Model->EarlyDisconnectException && playerWin);
    _layout->DisconnectOpponentWinObj->SetActive(Model->EarlyDisconnectException && !playerWin);
}

void HeadToHeadGameRewardsScreenView::showOvers() const {
    const auto& standings = match().ScoreModel->GetScoreForPlayer(*Model->Player)->AllStandingsForOvers;
    const auto& indicators = *_layout->roundWonIndicators;
    indicators.front()->Object().Parent().SetActive(match().Mode().NumberOfOvers > 1); // a single mark beside text would look like a stray line
    for (int i = 0; i < static_cast<int>(indicators.size()); ++i) {
        auto& indicator = *indicators[static_cast<std::size_t>(i)];
        indicator.SetActive(i < match().Mode().NumberOfOvers);
        // Overs and marks both count from 0, and a standing of 1 means that the player won the
        // over. If a match of three overs ends after two, places 0 and 1 are found and place 2
        // stays empty; later marks are switched off.
        const auto place = standings.find(i);
        if (place == standings.end()) indicator.SetEmpty(); // the match ended before this over
        else indicator.SetWinner(place->second == 1, false); // the match is over, so no over is the current one
    }
}

static std::string coins(float amount) {
    return Tech::RichTextIconUtility::GetSoftCurrencyIcon() + Tech::CurrencyFormatUtility::FloatToThousandsAndMillions(amount);
}

void HeadToHeadGameRewardsScreenView::SetupRewardsScreenUI(std::uint32_t, int potSize) {
    // Shows the full pot. `DoEndOfGameAnimation` counts down from the stadium's `Prize`, so the
    // text continues without a jump only if both amounts are equal.
    _layout->PotText->SetValue(coins(static_cast<float>(potSize)));
}

void HeadToHeadGameRewardsScreenView::DoEndOfGameAnimation(float duration) {
    // The flag is set when the animation begins, not when it ends. `showCampaign` reads it too.
    if (std::exchange(_hasShownRewards, true)) return;
    _player->DoEndOfGameAnimation(duration);
    _opponent->DoEndOfGameAnimation(duration);
    const auto pot = static_cast<float>(match().Settings->StadiumData->Prize);
    // The coroutine goes on after this method has returned, so `pot` is captured by value. With a
    // prize of 200, a share of 0.25 leaves 150 in the pot and a share of 1 leaves 0.
    NewCoroutine(CountUp(duration, [this, pot](float share) {
        _layout->PotText->SetValue(coins(pot * (1 - share)));
        _layout->PotPrize->SetDimmed(share >= 1); // fades out the pot when it is empty
    }));
}

void HeadToHeadGameRewardsScreenView::SetGachaSkin(const Logic::Box& box, bool wasWin) {
    if (wasWin) _player->SetGachaSkin(box); // the opponent's bag isn't shown
}

}
