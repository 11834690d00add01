/*
 * Shows the player's coins, gems and trophies in a bar and announces gains with a short-lived
 * label. HandleInput compares the wallet with the amounts last shown, which are kept in the model
 * and not in the view, and hands each difference to show. While the bar is held or covered the
 * comparison is put off, so the gains of that time appear together afterwards.
 */
#include "view/screens/menu/top_consumables_screen_view.h"
#include "engine/core/clock.h"
#include "framework/screens/screen_controller.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/game_text.h"
#include "view/core/audio_manager.h"
#include "view/screens/built_screens.h"

namespace View {

using Engine::Text;
using Logic::Globals;

static const Engine::Layouts::For<TopConsumablesScreenLayout> topConsumables("Menus/TopConsumablesScreen");
static const BuiltScreen builtTopConsumables(Logic::CommonScreenType::TopConsumables,
                                             Pair<Logic::TopConsumablesScreenPresenter, TopConsumablesScreenView>);

constexpr double HoldsSeconds = 0.4;
constexpr float EarnedSeconds = 2;

static std::string words(std::int64_t amount) { return Tech::CurrencyFormatUtility::AddThousandAndMillionsCommas(amount); }

void TopConsumablesScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    const auto& parts = layout<TopConsumablesScreenLayout>();
    const auto press = [this](const Engine::Field<Engine::Button>& button, Engine::Event<>& pressed) {
        // The event is captured by reference, so it must live as long as this handler. Until
        // onboarding is complete, a click has no effect at all, not even a sound.
        On(button->Clicked, [&pressed] {
            if (!Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingComplete()) return;
            AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
            pressed.Raise();
        });
    };
    press(parts.SoftCurrencyButton, GotoSoftShopButtonPressed);
    press(parts.HardCurrencyButton, GotoHardShopButtonPressed);
    press(parts.SettingsButton, SettingsButtonPressed);
    AddTips(*this, *this, *parts.onScreenTipsLayouts);
    for (const auto& earned : {parts.SoftCurrencyEarnedText.Get(), parts.HardCurrencyEarnedText.Get()}) earned->Object().SetActive(false);
    // Starts from the amount last shown, if there is one, so that a gain made meanwhile is still
    // counted up later. The wallet's amount is used only when nothing has been shown yet.
    parts.SoftCurrencyText->SetValue(words(Model->ShownCoins.value_or(Globals::ConsumablesManager->GetSoftCurrencyAmount())));
    parts.HardCurrencyText->SetValue(words(Model->ShownGems.value_or(Globals::ConsumablesManager->GetHardCurrencyAmount())));
}

void TopConsumablesScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    // Entering at an uptime of 10.0 seconds holds the coins and gems until 10.4.
    _holdsUntil = Engine::Clock::Uptime() + HoldsSeconds;
}

/// Reads the wallet in each frame, because a reload may replace it at any time.
void TopConsumablesScreenView::HandleInput() {
    if (!Physical->SceneObject.IsActiveInScene()) return;
    const auto& parts = layout<TopConsumablesScreenLayout>();
    const auto& wallet = *Globals::ConsumablesManager;
    // Trophies have no earned label, so they are updated before the waits below and never held
    // back.
    parts.MainTrophyCountText->SetValue(std::to_string(wallet.GetTrophiesAmount()));
    // Waiting loses nothing, because the shown amounts stay as they are: if coins go from 100 to
    // 150 and then 180 meanwhile, a single "+80" follows.
    if (Engine::Clock::Uptime() < _holdsUntil) return;
    if (OrvaneFramework::ScreenController::IsScreenLoaderShown()) return; // the next screen may open a bag, and must reveal its coins first
    // Waits while the bar is covered, such as after a video or behind the free rewards: the player wouldn't see the amounts change.
    if (Globals::LoadingScreenPresenter->IsActive() || Globals::PopUps->IsShowingPopUp()) return;
    show(*parts.SoftCurrencyText, *parts.SoftCurrencyEarnedText, Model->ShownCoins, wallet.GetSoftCurrencyAmount());
    show(*parts.HardCurrencyText, *parts.HardCurrencyEarnedText, Model->ShownGems, wallet.GetHardCurrencyAmount());
}

/// Shows an amount. The text counts up to a new amount by itself, because the template contains this animation.
void TopConsumablesScreenView::show(Text& text, Text& earned, std::optional<std::int64_t>& shown, std::int64_t amount) {
    // Stores the new amount in the model at once, so the next frame finds no difference. From 1200
    // to 1500, the text gets the new amount and the label "+300".
    const auto before = std::exchange(shown, amount);
    if (before == amount) return;
    text.SetValue(words(amount));
    // A first amount or a loss changes only the text. The test for an empty value must come first,
    // as the comparison reads it.
    if (!before || amount < *before) return;
    earned.SetValue("+" + words(amount - *before));
    earned.Object().SetActive(true);
    // The timer's handler keeps its own copy of the object, since the reference to the text ends
    // with this call.
    On(NewTimerInSeconds(EarnedSeconds)->Elapsed, [object = earned.Object()] { object.SetActive(false); });
}

}
