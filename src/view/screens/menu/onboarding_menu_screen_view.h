#pragma once
#include "generated/assets/asset_keys.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/screens/popups/gacha_pop_up_presenter.h"
#include "view/screens/game/onboarding_game_screen_view.h"

namespace View {

struct OnBoardingMenuScreenLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    Part<LessonLayout> UnlockGacha{this, "UnlockGacha"}, UnlockGachaPopup{this, "UnlockGachaPopup"}, WaitingForGacha{this, "WaitingForGacha"};
    Part<LessonLayout> ReadyForGacha{this, "ReadyForGacha"}, GachaReveal{this, "GachaReveal"};
};

/// Shows lessons above the menu, until a new player has opened his first kit bag.
class OnBoardingMenuScreenView final : public ScreenPhysical {
public:
    explicit OnBoardingMenuScreenView(Tech::Scope& scope)
        : ScreenPhysical(scope, GameGlobals::ScreenCanvas->PopUpScreensContainer, std::string("OnBoardingMenuScreenView")) {}

    /// Called each time the menu is entered.
    void ShowOnBoardingMenu();
    void Update() override;
    /// The last lesson stays visible above the screen that shows the bag's contents, until the player opens the bag.
    void SetActive(bool active) override;

private:
    using States = Logic::OnBoardingStates;

    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::_Menus::Tutorial::OnBoardingMenuScreen; }
    void PostInstantiate() override;
    Tech::Routine showLessonAfterLoading() const;
    void showLesson() const;
    void openUnlockPopup();
    void showUnlockPopup(const Ref<Logic::GachaPopUpPresenter>& bag);
    void closeUnlockPopup();
    void closeIfComplete();
    void startUnlockingGacha();
    void openReadyGacha();

    std::vector<std::pair<States, Engine::Handle<LessonLayout>>> _lessons;
};

}
