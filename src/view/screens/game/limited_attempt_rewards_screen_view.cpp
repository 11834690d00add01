/*
 * Shows the outcome of an attempt at an event: the final score, the best score, the bowler, and
 * which target scores were reached with which bags. SetupPlayerUI derives all this from the total
 * runs, the active event and the saved attempts. Update separately decides whether the batter fits
 * on the display, and the continue button passes its click on through an event.
 */
#include "view/screens/game/limited_attempt_rewards_screen_view.h"
#include "engine/core/device.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/gacha/limited_attempt_prize.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "view/core/audio_manager.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/ui/bag_pictures.h"

namespace View {

using Logic::Globals;

static const Engine::Layouts::For<LimitedAttemptRewardsScreenLayout>
    limitedAttemptRewardsScreenLayout("Menus/Game/GameRewardsScreen/LimitedAttemptRewardsScreen");

Tech::AssetKey LimitedAttemptRewardsScreenView::TemplateKey() const {
    return Generated::_Assets::_Menus::_Game::GameRewardsScreen::LimitedAttemptRewardsScreen;
}

void LimitedAttemptRewardsScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    const auto& l = layout<LimitedAttemptRewardsScreenLayout>();
    _bowlerCard = AddDependant(Tech::New<GameCardView>(*this, l.BowlerCardLayout->Object()));
    On(l.ContinueButton->Clicked, [this] {
        // Disabled before the event is raised, so that a second tap can't continue twice.
        layout<LimitedAttemptRewardsScreenLayout>().ContinueButton->SetInteractable(false);
        AudioManager::PlayInSection(AudioKey::ui_button_tick_01);
        OnContinueButtonPressed.Raise();
    });
}

void LimitedAttemptRewardsScreenView::Update() {
    SectionScreenView::Update();
    constexpr float narrowest = 1.7f; // minimum width of the screen, relative to its height, so that there is room for the batter between the panels
    // Checked at each update, so a change of the window's shape takes effect at once. A 16:9
    // display (about 1.78) shows the batter, a 4:3 display (about 1.33) doesn't.
    if (HasLoaded() && Physical->SceneObject.IsActiveInScene()) BatterPhysical::ShowAll(Engine::Display().Shape() >= narrowest);
}

void LimitedAttemptRewardsScreenView::SetActive(bool active) {
    SectionScreenView::SetActive(active);
    // Tells subscribers about both showing and hiding, after the base class has made the change.
    RewardsScreenActive.Raise(active);
}

void LimitedAttemptRewardsScreenView::SetupPlayerUI(const Logic::PlayerData& player, const Logic::PlayerData&, int) {
    const auto& l = layout<LimitedAttemptRewardsScreenLayout>();
    const auto& event = *Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->ActiveLimitedAttemptData;
    const auto attempts = Logic::Saved<Logic::LimitedAttemptDataModel>();
    const int runs = Model->GameScorerModel().GetScoreForPlayer(player)->TotalScore;
    l.FinalPlayerScore->SetValue(std::to_string(runs));
    l.HighestScoreText->SetValue(std::to_string(attempts->HighestScore));
    // A best score says nothing new after a first attempt, so the panel needs at least two
    // attempts and a score above 0.
    l.HiScorePanel->SetActive(attempts->HighestScore > 0 && attempts->TotalAttempts >= 2);
    _bowlerCard->SetupCard(event.BowlerID, event.BowlerLevel, false);
    _bowlerCard->UpdateForLimitedAttempt();

    Tech::Log::Info("LimitedAttemptRewardsScreenView.SetupPlayerUI => Check rewards");
    const int reached = Logic::LimitedAttemptPrize::ReachedWith(runs, event);
    if (reached > 0) Tech::Log::Info("LimitedAttemptRewardsScreenView.SetupPlayerUI => Reward " + std::to_string(reached));
    const auto targets = Logic::LimitedAttemptPrize::Targets(event);
    const auto bags = Logic::LimitedAttemptPrize::Bags(event);
    // The number of targets controls the loop, so there must be at least as many bags, texts,
    // images and marker objects.
    for (std::size_t i = 0; i < targets.size(); ++i) {
        l.RequiredScoreTexts->at(i)->SetValue(std::to_string(targets[i]));
        // With `reached` = 2, the objects at 0 and 1 are active and the rest are not.
        // `std::cmp_less` compares the unsigned index with the signed count correctly.
        l.KitJuiceObjects->at(i).SetActive(std::cmp_less(i, reached));
        ShowBag(l.PrizeImages->at(i), bags[i]);
    }
    // For counts from 0 to 5, exactly one of the three texts is active: none reached, 1 to 4
    // reached, or all five. The 5 must match the number of targets of an event.
    l.NoPrizeText->SetActive(reached == 0);
    l.FirstPrizeText->SetActive(reached > 0 && reached < 5);
    l.BestPrizeText->SetActive(reached == 5);
}

}
