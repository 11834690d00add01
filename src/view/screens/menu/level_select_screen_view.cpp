/*
 * Shows the stadiums as cards in a carousel, with one more card for the event, and presents a
 * newly unlocked stadium. Loading fills the pictures and settings first, because cards and
 * carousel are built from them. On entering, the cards are refreshed, `arrange` fills the strip,
 * and the carousel moves to the chosen card. If a stadium is to be revealed, a coroutine then
 * blocks touches, waits, and leads to an offer or the main menu. `HandleInput` rebuilds the strip
 * when the event changes. The event's card must stay last in `_cards`, where the code looks for
 * it.
 */
#include "view/screens/menu/level_select_screen_view.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/menu/stadium_choice.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/screens/popups/bundle_pop_up_presenter.h"
#include "logic/screens/popups/pop_ups.h"
#include "view/core/audio_manager.h"
#include "view/data/meta_game_data.h"
#include "view/screens/built_screens.h"
#include <numeric>

namespace View {

using Logic::FrontEndScreenType;
using Logic::Globals;
using Generated::_Assets::_Miscellaneous::Carousel;
using Generated::_Assets::_Miscellaneous::LevelSelectIcons;
using Generated::_Assets::_Menus::_LevelSelect::StadiumBackgrounds;

static const Engine::Layouts::For<LevelSelectScreenLayout> screenLayout("Menus/LevelSelect/LevelSelectScreen");
static const BuiltScreen builtLevelSelect(FrontEndScreenType::LevelSelect, Pair<Logic::LevelSelectScreenPresenter, LevelSelectScreenView>);

// ---- samples

static void reachStadium(int order, int coins, std::vector<int> trophies) {
    // `trophies` lists what was earned in the stadiums, from the first one on: {20, 42} means 20,
    // then 42, then 0 for the others.
    const auto stadiums = Logic::Saved<Logic::StadiumsDataModel>();
    stadiums->HighestStadiumOrderUnlocked = order;
    trophies.resize(stadiums->EarnedTrophiesForStadiums.size()); // no trophies from the other stadiums
    stadiums->EarnedTrophiesForStadiums = trophies;
    const auto wallet = Logic::Saved<Logic::WalletDataModel>();
    wallet->Consumables.At(Logic::ConsumableType::SoftCurrency).Value = coins;
    // The wallet's total must agree with the stadiums: {20, 42} gives 62, and an empty list gives
    // 0.
    wallet->Consumables.At(Logic::ConsumableType::Trophies).Value = std::accumulate(trophies.begin(), trophies.end(), 0);
}
static const Sample usual(FrontEndScreenType::LevelSelect, "", [] { reachStadium(3, 12450, {20, 42}); });
static const Sample poor(FrontEndScreenType::LevelSelect, "poor", [] { reachStadium(3, 20, {20, 42}); });
static const Sample newcomersStadiums(FrontEndScreenType::LevelSelect, "newcomer", [] { reachStadium(1, 500, {}); });
static const Sample maxed(FrontEndScreenType::LevelSelect, "maxed", [] { reachStadium(2, 500, {20, 50}); });
static const Sample unlocked(FrontEndScreenType::LevelSelect, "unlocked", [] {
    reachStadium(3, 12450, {20, 42});
    // Makes `EnteredScreen` find stadium 3 as the one to reveal, so this sample shows the
    // presentation.
    Logic::Saved<Logic::PlayerDataModel>()->LevelUnlockRevealID = 3;
});

// ---- loading

Routine LevelSelectScreenView::LoadAllContent() {
    // All three loads start before the first wait, so none has to wait for another to finish.
    const auto settings = AssetManager->LoadAsync<CarouselSettingObject>(Carousel::LevelCarouselSettings);
    const auto icons = AssetManager->LoadAsync<LevelSelectIconObject>(LevelSelectIcons::LevelSelectIcon);
    const auto backgrounds = AssetManager->LoadAsync<LevelBackgroundsObject>(StadiumBackgrounds::LevelBackgroundObject);
    co_await EndOf(settings);
    co_await EndOf(icons);
    co_await EndOf(backgrounds);
    // These must be set before `CreatePhysicals` runs, which hands `_settings` to the carousel and
    // picks the stadiums' pictures from the model's lists.
    _settings = Tech::Needed(settings->Value).Settings;
    Model->LevelTitleSprites = Tech::Needed(icons->Value).AllLevelSelectIconSprites;
    Model->LimitedAttemptLevelSprite = Tech::Needed(icons->Value).LimitedAttemptSprite;
    Model->LevelBackgroundSprites = Tech::Needed(backgrounds->Value).AllLevelBackgroundSprites;
    co_await SectionScreenView::LoadAllContent();
}

void LevelSelectScreenView::CreatePhysicals() {
    SectionScreenView::CreatePhysicals();
    const auto strip = Tech::New<CarouselView>(*this, Carousel::LevelSelectCarousel);
    // The cards take the order of `StadiumData`, and `arrange` keeps it.
    for (const auto& [id, stadium] : GameGlobals::MetaData->StadiumData)
        if (stadium->Data->StadiumActive) addCard(strip, stadium->Data);
    // Added after the stadiums, because `arrange`, `HandleInput` and the event button take the
    // last card for the event's.
    addCard(strip, nullptr);
    _carousel = AddDependant(Tech::New<CarouselPresenter>(strip, _settings));
}

void LevelSelectScreenView::addCard(const Ref<CarouselView>& strip, const Ref<Logic::Stadium>& stadium) {
    // Stadium IDs count from 1 and the lists from 0, so stadium 3 gets the picture at 2. Both
    // lists need an entry for each active stadium. The event's card gets null.
    const auto pictureIn = [&](const Pictures& all) { return stadium ? all.at(stadium->ID - 1) : nullptr; };
    const auto view =
        Tech::New<LevelSelectCarouselItemView>(*this, strip, pictureIn(Model->LevelTitleSprites), pictureIn(Model->LevelBackgroundSprites));
    _cards.push_back(AddDependant(Tech::New<LevelSelectCarouselItemPresenter>(view, stadium)));
}

void LevelSelectScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    auto& parts = layout<LevelSelectScreenLayout>();
    // The event's card is instantiated too, even if there is no event. `arrange` later chooses
    // which cards the strip shows.
    _carousel->InstantiateViews({_cards.begin(), _cards.end()});
    _carousel->View->SetParent(parts.CarouselContainer, false);
    AddDependant(Tech::New<DailyRewardAdWatchView>(*parts.DailyRewardLayout));
    On(Logic::DailyRewardsHelper::AdWatchSuccesful, [this] {
        for (const auto& card : _cards) card->EnteredScreen();
    });
    On(parts.BackButton->Clicked, [this] {
        AudioManager::PlayInSection(AudioKey::ui_button_back_01);
        BackButtonPressed.Raise();
    });
    On(parts.SocialButton->Clicked, [this] { // agreed, but the template hides this button, because the bottom bar has the same one
        AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
        Section->TransitionToScreen(FrontEndScreenType::SocialLeaderboard);
    });
    On(parts.LimitedAttemptButton->Clicked, [this] { _carousel->GotoCard(_cards.back()); });
    // Cuts short only the wait in `reveal`. The steps after it still run, so an impatient player
    // also gets the offer.
    On(parts.RevealBlockerObject->Clicked, [this] { _revealTime->Delete(); });
}

// ---- entering

LevelSelectScreenView::Card LevelSelectScreenView::cardOf(std::uint32_t stadiumID) const {
    // The event's card has no stadium, so it must be ruled out before the ID is read. The result
    // is null if no card has this ID, which `EnteredScreen` takes to mean that there is nothing to
    // reveal.
    const auto place = std::ranges::find_if(_cards, [&](const Card& card) { return card->Stadium && card->Stadium->ID == stadiumID; });
    return place == _cards.end() ? nullptr : *place;
}

// Not a mere query: the call also begins an event that is due, which resets the player's tickets
// and best score.
static auto runningEvent() { return Logic::Saved<Logic::LimitedAttemptDataModel>()->GetCurrentActiveLimitedAttemptData(); }
static auto nextEvent() { return Logic::LimitedAttemptDataModel::GetPreviewLimitedAttemptData(); }

void LevelSelectScreenView::arrange(const Card& middle) {
    // Remembered so that `HandleInput` can notice a change. Otherwise, it would rebuild the strip
    // again and again.
    _event = runningEvent();
    _nextEvent = nextEvent();
    std::vector<Ref<CarouselItemPresenter>> inUse;
    for (const auto& card : _cards) {
        if (card->Stadium) inUse.push_back(card);
        // With stadiums 1, 2 and 3 and stadium 2 as `middle`, the strip becomes 1, 2, event, 3. If
        // `middle` is null, the event's card is left out.
        if (card == middle && (_event || _nextEvent)) inUse.push_back(_cards.back());
    }
    _carousel->Show(inUse);
    // An announced event gets a card, but the panel needs one that is running.
    layout<LevelSelectScreenLayout>().LimitedAttemptPanel->SetActive(_event != nullptr);
}

void LevelSelectScreenView::HandleInput() {
    if (_event != runningEvent() || _nextEvent != nextEvent()) { // an event was announced, has begun or has ended
        // The card is refreshed before `arrange` puts it into the strip. `arrange` also stores the
        // new events, so this branch runs once per change.
        _cards.back()->EnteredScreen();
        arrange(cardOf(Logic::StadiumChoice::Best()->ID));
    }
    _carousel->HandleInput();
}

void LevelSelectScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    EndOfReveal(); // the last presentation of a new stadium may have been interrupted
    for (const auto& card : _cards) {
        card->SetReveal(false);
        card->EnteredScreen();
    }
    // A stadium to be revealed takes the middle, ahead of the player's best choice and of the
    // event.
    const auto revealed = cardOf(Logic::Saved<Logic::PlayerDataModel>()->LevelUnlockRevealID);
    const auto middle = revealed ? revealed : cardOf(Logic::StadiumChoice::Best()->ID);
    // Must come before `GotoCard`, which may have to move to the event's card.
    arrange(middle);
    // Always false at present, because no code calls `OnLimitedAttemptButtonPressed`.
    const bool isForEvent = Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>()->SelectedModeType == Logic::ModeType::Limited_Attempt;
    _carousel->GotoCard(isForEvent && !revealed ? _cards.back() : middle, revealed != nullptr);
    Globals::LoadingScreenPresenter->SetActive(false);
    if (!revealed) return;
    // `reveal` takes the card by value, because the coroutine goes on after this method has
    // returned.
    _reveal = NewCoroutine(reveal(revealed), false);
    On(_reveal->BrokenOff, [this] { EndOfReveal(); }); // otherwise, the player couldn't press anything on this screen
}

void LevelSelectScreenView::ExitedScreen() {
    SectionScreenView::ExitedScreen();
    // Otherwise, the coroutine could open the offer or the main menu after the player has gone
    // elsewhere. The pointer is null until the first reveal.
    if (_reveal) _reveal->Delete();
}

/// Presents a new stadium. A touch ends the presentation. If the app ends during the presentation, the stadium is presented again at the next visit.
Routine LevelSelectScreenView::reveal(Card card) {
    layout<LevelSelectScreenLayout>().RevealBlockerObject->Object().SetActive(true);
    card->SetReveal(true);
    GameGlobals::AudioManager->PlayOneShotAudioAsync(AudioKey::ui_unlock_stadium, *SectionScope);
    // Kept in a member so that a touch on the blocker can end it early.
    _revealTime = NewTimerInSeconds(2);
    co_await _revealTime;

    // The offer and the log entry follow the player's level, not the ID of `card`.
    const int order = Logic::StadiumsDataModel::PlayerLevel();
    card->SetReveal(false);
    Globals::SectionController->CancelGotoScreenOnLoad(); // needed if the stadium was unlocked in the menus, as by the developer menu
    const auto offer = Logic::ShopDataModel::GetRewardOfferForNewStadiumUnlock(order);
    // Without an offer, no pop-up is requested. If one was requested but there is none after the
    // wait, `hasOffer` is false and the main menu opens instead.
    const auto popUp = offer ? Globals::PopUps->GetPopup<Logic::BundlePopUpScreenPresenter>() : nullptr;
    if (popUp) co_await EndOf(popUp);
    const bool hasOffer = popUp && popUp->Value;
    // before `EndStadiumReveal`, otherwise the player would lose the offer if the app ends in between
    if (hasOffer) popUp->Value->SetupForLevelReveal(offer);
    // not logged earlier, because the reveal is repeated if the app ends before this moment
    if (const auto highest = Logic::MetaData::Instance->StadiumAt(order)) Logic::AnalyticsUtility::LogLevelUnlocked(order, highest->NameInEnglish());
    // Ends the repetition at later visits, so whatever must not be lost if the app ends has to
    // happen above.
    Model->EndStadiumReveal();
    if (hasOffer) {
        Logic::Saved<Logic::ShopDataModel>()->RecordShownRewardOfferUpsell(*offer);
        Globals::PopUps->Show(popUp->Value);
    } else {
        Section->TransitionToScreen(FrontEndScreenType::MainMenu); // it is agreed that the menu opens if there is no offer
    }
}

// Lets the player use the screen again. It may be called when no reveal is running, as at the
// start of `EnteredScreen`.
void LevelSelectScreenView::EndOfReveal() { layout<LevelSelectScreenLayout>().RevealBlockerObject->Object().SetActive(false); }

}
