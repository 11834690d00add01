#include "view/screens/menu/onboarding_menu_screen_view.h"
#include "engine/core/app.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/gacha_rewards_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "view/core/audio_manager.h"

namespace View {

using Logic::GachaSlotState;
using Logic::Globals;
using States = Logic::OnBoardingStates;

static const Engine::Layouts::For<OnBoardingMenuScreenLayout> onBoardingMenuScreenLayout("Menus/Tutorial/OnBoardingMenuScreen");

static Ref<Logic::OnBoardingDataModel> tutorialSave() { return Logic::Saved<Logic::OnBoardingDataModel>(); }
static States state() { return tutorialSave()->OnBoardingState; }
static Logic::GachaSlotManager& bags() { return *Globals::GachasManager->GachaSlotManager; }
static Logic::GachaSlotData& firstBag() { return *bags().Slots().front(); }
/// Saves each step. Otherwise, if the save is reloaded during a lesson, the lesson's button would do nothing.
static void goTo(States next) {
    tutorialSave()->UpdateOnBoardingState(next, true, false);
    Globals::RemotePlayerData->SaveAsync();
}

void OnBoardingMenuScreenView::PostInstantiate() {
    ScreenPhysical::PostInstantiate();
    const auto& parts = LayoutOf<OnBoardingMenuScreenLayout>(SceneObject);
    _lessons = {{States::MainMenu_1_OpenGachaPopup, parts.UnlockGacha},
                {States::MainMenu_1_StartUnlockingGacha, parts.UnlockGachaPopup},
                {States::MainMenu_1_Bag_Wait, parts.WaitingForGacha},
                {States::MainMenu_1_Bag_Ready, parts.ReadyForGacha},
                {States::Gacha_Reveal, parts.GachaReveal}};
    const auto press = [this](const Engine::Field<LessonLayout>& lesson, States when, void (OnBoardingMenuScreenView::*then)()) {
        On(lesson->StateButton->Clicked, [this, when, then] {
            if (state() != when) return; // ignores the second tap of a double tap
            AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
            (this->*then)();
        });
    };
    press(parts.UnlockGacha, States::MainMenu_1_OpenGachaPopup, &OnBoardingMenuScreenView::openUnlockPopup);
    press(parts.UnlockGachaPopup, States::MainMenu_1_StartUnlockingGacha, &OnBoardingMenuScreenView::startUnlockingGacha);
    press(parts.ReadyForGacha, States::MainMenu_1_Bag_Ready, &OnBoardingMenuScreenView::openReadyGacha);
    // Hides the last lesson when the bag opens, because it would cover the rewards.
    On(Globals::ScreenModels->GetDataModel<Logic::GachaRewardsScreenModel>()->Opened,
       [lesson = parts.GachaReveal.Get()] { lesson->Object().SetActive(false); });
    On(Globals::RemotePlayerData->Updated, &OnBoardingMenuScreenView::closeIfComplete);
}

/// The menu is hidden when the screen with the bag's contents opens. Then only the last lesson stays visible.
void OnBoardingMenuScreenView::SetActive(bool active) {
    const bool reveals = Scope->HasLoaded() && state() == States::Gacha_Reveal; // while the menu loads, a lesson would cover the loading screen
    ScreenPhysical::SetActive(active || reveals);
    if (active) return;
    for (const auto& [own, lesson] : _lessons) lesson->Object().SetActive(reveals && own == state());
}

void OnBoardingMenuScreenView::ShowOnBoardingMenu() {
    if (state() == States::Tutorial_Match_Complete) {
        goTo(States::Menu_Loading); // only for the analytics: the menu is already open, so this step ends below
        // A player who has signed in during the first lesson was in a league before his first match, so its leaderboard lacks this match.
        if (Logic::ThisPhone()->HasPlayerID()) Logic::LeagueDataModel::Reset();
    }
    if (state() == States::Menu_Loading || state() == States::MainMenu_1_StartUnlockingGacha)
        goTo(States::MainMenu_1_OpenGachaPopup); // repeats the first lesson, because the second one needs the bag's pop-up, which has closed
    if (state() == States::MainMenu_1_Bag_Ready && !firstBag().GachaData) goTo(States::Gacha_Reveal); // the player has already opened the bag
    if (state() >= States::MainMenu_1_OpenGachaPopup && state() <= States::MainMenu_1_Bag_Ready) {
        bags().MakeSureOfFirstBag();
        // In this step, the bag is already unlocking, unless it was missing and has just been added.
        if (state() == States::MainMenu_1_Bag_Wait && firstBag().SlotState == GachaSlotState::HasBoxNotUnlocking) bags().StartUnlockingGacha(0);
        if (firstBag().SlotState == GachaSlotState::BoxReadyToOpen) goTo(States::MainMenu_1_Bag_Ready);
    }
    if (state() == States::Gacha_Reveal) goTo(States::Tutorial_Complete);
    NewCoroutine(showLessonAfterLoading());
}

/// Waits for the loading screen to close, because lessons are drawn above it.
Tech::Routine OnBoardingMenuScreenView::showLessonAfterLoading() const {
    while (Globals::LoadingScreenPresenter->IsActive()) co_await Tech::NextFrame();
    showLesson();
}

void OnBoardingMenuScreenView::showLesson() const {
    for (const auto& [own, lesson] : _lessons) lesson->Object().SetActive(own == state());
}

/// Closes the open lesson if the player has chosen an earlier save, in which he has completed the lessons.
void OnBoardingMenuScreenView::closeIfComplete() {
    const bool isLessonOpen = std::ranges::any_of(_lessons, [](const auto& one) { return one.second->Object().Active(); });
    if (!isLessonOpen || !tutorialSave()->IsOnBoardingComplete()) return;
    Globals::PopUps->Dismiss(Logic::GachaPopUpPresenter::ID); // the pop-up with the lesson's bag
    showLesson();
}

void OnBoardingMenuScreenView::Update() {
    ScreenPhysical::Update();
    if (state() != States::MainMenu_1_Bag_Wait || firstBag().SlotState != GachaSlotState::BoxReadyToOpen) return;
    goTo(States::MainMenu_1_Bag_Ready);
    showLesson();
}

void OnBoardingMenuScreenView::openUnlockPopup() {
    goTo(States::MainMenu_1_StartUnlockingGacha);
    const auto pending = Globals::PopUps->GetPopup<Logic::GachaPopUpPresenter>();
    On(pending->Deleted, [this, pending] {
        const auto& bag = pending->Value;
        if (!bag || !Engine::App::Guard([&] { showUnlockPopup(bag); })) closeUnlockPopup();
    });
}

void OnBoardingMenuScreenView::showUnlockPopup(const Ref<Logic::GachaPopUpPresenter>& bag) {
    bag->SetupPopUp(0);
    On(bag->Dismissed, &OnBoardingMenuScreenView::closeUnlockPopup);
    const auto shown = Globals::PopUps->Show(bag);
    On(shown->Deleted, [this, shown] {
        if (!shown->Value) return closeUnlockPopup(); // not shown, because another pop-up is open
        SceneObject.SetSiblingIndex(std::numeric_limits<int>::max()); // above the pop-up
        showLesson();
    });
}

/// Returns to the previous lesson, where the player taps the bag again, if the pop-up couldn't be shown or was closed with the back key.
void OnBoardingMenuScreenView::closeUnlockPopup() {
    if (state() != States::MainMenu_1_StartUnlockingGacha) return;
    goTo(States::MainMenu_1_OpenGachaPopup);
    showLesson();
}

void OnBoardingMenuScreenView::startUnlockingGacha() {
    // For a bag in another state, `StartUnlockingGacha` would throw, and the player couldn't continue the tutorial.
    if (firstBag().SlotState == GachaSlotState::HasBoxNotUnlocking) bags().StartUnlockingGacha(0);
    goTo(States::MainMenu_1_Bag_Wait); // before the pop-up closes: otherwise, `closeUnlockPopup` would return to the previous lesson
    Globals::PopUps->DismissCurrentPopup();
    showLesson();
}

void OnBoardingMenuScreenView::openReadyGacha() {
    goTo(States::Gacha_Reveal);
    for (const auto& [own, lesson] : _lessons) lesson->Object().SetActive(false); // `SetActive` shows the last lesson when the bag's screen opens
    bags().OpenFirstBag();
}

}
