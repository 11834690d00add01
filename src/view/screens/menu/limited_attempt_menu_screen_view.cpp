/*
 * Runs the event's menu, where the player sees the bowler, prizes, best score, tickets and time
 * left, starts a match or buys tickets. `EnteredScreen` stores the event's ID, and from then on
 * `event` returns only that event. `Update` asks for it again and again, and switches between
 * `showEvent` and `showOver` when it ends or comes back. `showTickets` refreshes what can change
 * at any time. The two panels share `_backKey`, which is set while one is open and decides whether
 * the back key closes it and whether the tabs return.
 */
#include "view/screens/menu/limited_attempt_menu_screen_view.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/limited_attempt_prize.h"
#include "logic/game/ball/hit_assist.h"
#include "logic/meta/records/events.h"
#include "logic/screens/back_button_handler.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/shop/purchase_manager.h"
#include "tech/general/time_format_utility.h"
#include "view/core/audio_manager.h"
#include "view/core/content_download_manager.h"
#include "view/game/opponents/limited_attempt_game_entry.h"
#include "view/screens/built_screens.h"
#include "view/ui/bag_pictures.h"

namespace View {

using Logic::FrontEndScreenType;
using Logic::Globals;

static const Engine::Layouts::For<LimitedAttemptMenuScreenLayout> limitedAttemptMenuScreenLayout("Menus/LimitedAttemptMenuScreen");
static const BuiltScreen builtLimitedAttempt(FrontEndScreenType::LimitedAttempt,
                                             Pair<Logic::LimitedAttemptMenuScreenPresenter, LimitedAttemptMenuScreenView>);

// The best score is above 0, so that the samples also show the score panel.
static void haveTickets(int tickets) {
    const auto event = Logic::Saved<Logic::LimitedAttemptDataModel>();
    event->GetCurrentActiveLimitedAttemptData(); // begins the event, which would otherwise reset the following values later
    event->AttemptsRemaining = tickets;
    event->HighestScore = 44;
}
static const Sample played(FrontEndScreenType::LimitedAttempt, "", [] { haveTickets(2); });
// Without tickets, `showTickets` shows the request to buy more instead of the number left.
static const Sample noTickets(FrontEndScreenType::LimitedAttempt, "no_tickets", [] { haveTickets(0); });
// The last argument names the button that opens this sample's panel.
static const Sample eventRules(FrontEndScreenType::LimitedAttempt, "rules", [] { haveTickets(2); }, {"LimitedAttemptMenuScreen/GameInfoButton"});
static const Sample eventPrizes(FrontEndScreenType::LimitedAttempt, "prizes", [] { haveTickets(2); }, {"LimitedAttemptMenuScreen/PrizeInfoButton"});

void LimitedAttemptMenuScreenView::PostLoad() {
    SectionScreenView::PostLoad();
    const auto& parts = layout<LimitedAttemptMenuScreenLayout>();
    _bowlerCard = AddDependant(Tech::New<GameCardView>(*this, parts.BowlerCardLayout->Object()));
    // Gives each button the same sound before its own action. The action is moved into the
    // handler, because the handler outlives this call.
    const auto click = [this](const Engine::Field<Engine::Button>& button, std::function<void()> action) {
        On(button->Clicked, [action = std::move(action)] {
            AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
            action();
        });
    };
    click(parts.PlayButton, [this] { play(); });
    click(parts.PurchaseButton_1, [this] { buy(1); });
    click(parts.PurchaseButton_2, [this] { buy(2); });
    click(parts.GameInfoButton, [this] { openPanel(layout<LimitedAttemptMenuScreenLayout>().InfoPopupObject.Get()); });
    click(parts.PrizeInfoButton, [this] { openPanel(layout<LimitedAttemptMenuScreenLayout>().PrizesPopupObject.Get()); });
    click(parts.CloseInfoPopupButton, [this] { closePanels(); });
    click(parts.ClosePrizePopupButton, [this] { closePanels(); });
    click(parts.TimeOutConfirmationButton, [this] { Section->TransitionToScreen(FrontEndScreenType::MainMenu); });
    // The handler stays connected while no panel is open, so it must check `_backKey` and do
    // nothing then.
    On(Globals::BackButtonHandler->OnBackButtonPressed, [this] {
        if (_backKey) closePanels();
    });
    On(Deleted, [this] { _backKey.reset(); }); // needed because `ExitedScreen` isn't called when the section ends
}

void LimitedAttemptMenuScreenView::EnteredScreen() {
    SectionScreenView::EnteredScreen();
    // must come first, because it begins a new event, which changes `LimitedAttemptID`
    const auto running = Logic::Saved<Logic::LimitedAttemptDataModel>()->GetCurrentActiveLimitedAttemptData();
    // Fixes the event that this visit is about. If another one begins while the screen is shown,
    // `event` returns null and the message that the event is over appears.
    _eventID = Logic::Saved<Logic::LimitedAttemptDataModel>()->LimitedAttemptID;
    // Both branches set `_isRunning`, so `Update` switches only after a later change.
    if (running) showEvent(*running);
    else showOver();
    Update(); // otherwise, the first frame wouldn't show the tickets and the time left
}

void LimitedAttemptMenuScreenView::ExitedScreen() {
    SectionScreenView::ExitedScreen();
    // Otherwise, a panel left open would keep the back key and the tabs would stay hidden on the
    // next screen.
    closePanels();
}

// ---- updates

Ref<Logic::LimitedAttemptData> LimitedAttemptMenuScreenView::event() const {
    // Null has two possible reasons: no event is running, or the running one isn't the one this
    // screen was entered for. Callers ask anew instead of keeping the result, because the event
    // can end while the screen is shown.
    const auto running = Logic::Saved<Logic::LimitedAttemptDataModel>()->GetCurrentActiveLimitedAttemptData();
    return running && running->ID == _eventID ? running : nullptr;
}

/// The event may end while the screen is shown. If the player then receives tickets that he has bought, the event continues for him.
void LimitedAttemptMenuScreenView::Update() {
    SectionScreenView::Update();
    // A hidden screen needn't follow the event, since `EnteredScreen` brings it up to date.
    if (!HasLoaded() || !Physical->SceneObject.IsActiveInScene()) return;
    const auto running = event();
    // True only when the event has ended or come back since the last check. Without this
    // condition, `showEvent` would keep closing any panel that the player opens.
    if (_isRunning != (running != nullptr)) {
        if (running) showEvent(*running);
        else showOver();
    }
    if (!running) return;
    showTickets(*running);
    const auto& parts = layout<LimitedAttemptMenuScreenLayout>();
    // This is the time left, not a date: `showTickets` compares it with one minute.
    const auto left = Logic::Saved<Logic::LimitedAttemptDataModel>()->GetEventFinishTime();
    parts.CountdownText->SetValue(Tech::TimeFormatUtility::TimeSpanToStringFormat(left));
}

// Fills in what needn't be refreshed in each frame. It is called on entering and also when bought
// tickets bring an ended event back, so it must undo all that `showOver` did. Prices and the
// number of tickets left are the task of `showTickets`.
void LimitedAttemptMenuScreenView::showEvent(const Logic::LimitedAttemptData& event) {
    _isRunning = true;
    closePanels();
    Section->SetBottomNavigationBarActive(true); // `showOver` may have hidden the tabs before bought tickets extended the event
    const auto& parts = layout<LimitedAttemptMenuScreenLayout>();
    parts.LimitedAttemptTimedOutPopup->SetActive(false);
    parts.DescriptionText->SetValue(event.Description());
    const int best = Logic::Saved<Logic::LimitedAttemptDataModel>()->HighestScore;
    parts.HighestScoreText->SetValue(std::to_string(best));
    // With a best score of 0, there is nothing to boast of yet, so the panel is hidden.
    parts.HighScorePanel->SetActive(best > 0);
    parts.NoLineObject->SetActive(!Logic::HitAssist::HasWonWithout());
    parts.PrizesRemainingObject->SetActive(true);
    _bowlerCard->SetupCard(event.BowlerID, event.BowlerLevel, false);
    showPrizes(event);
    parts.PurchaseAttemptNumberText_1->SetKey("x_tickets", {std::to_string(event.ExtraAttempts1)});
    parts.PurchaseAttemptNumberText_2->SetKey("x_tickets", {std::to_string(event.ExtraAttempts2)});
}

// Target `i`, bag `i` and the layout's entries at `i` belong together, so the layout's lists and
// `bags` need at least as many entries as there are targets. Scores and bags are shown twice, on
// the menu itself and in the prize panel.
void LimitedAttemptMenuScreenView::showPrizes(const Logic::LimitedAttemptData& event) const {
    const auto& parts = layout<LimitedAttemptMenuScreenLayout>();
    const auto targets = Logic::LimitedAttemptPrize::Targets(event);
    const auto bags = Logic::LimitedAttemptPrize::Bags(event);
    const auto cards = Logic::Saved<Logic::CardsDataModel>();
    const auto times = [](std::uint32_t count) { return "x" + std::to_string(count); };
    for (std::size_t i = 0; i < targets.size(); ++i) {
        parts.RequiredScoreTexts->at(i)->SetValue(std::to_string(targets[i]));
        parts.PrizePopupRequiredScoreTexts->at(i)->SetValue(std::to_string(targets[i]));
        ShowBag(parts.PrizeImages->at(i), bags[i]);
        ShowBag(parts.PrizePopupImages->at(i), bags[i]);

        // The numbers of cards are read from a bag created for the player's current level, not
        // from the event.
        const auto bag = Logic::GachaFactory::CreateGacha(bags[i], Logic::StadiumsDataModel::PlayerLevel(), *cards);
        const auto& box = bag.Box();
        // Chooses one of three arrangements, of which exactly one is active. With 30 cards, 5 of
        // them rare and 1 epic, the first shows "x5" and "x1". With 5 rare and no epic cards, the
        // second shows "x5". With neither, the third shows "x30".
        const bool hasEpic = box.TotalEpic > 0, hasRare = box.TotalRare > 0;
        parts.PrizePopupTotalCardsTexts->at(i)->SetValue(std::to_string(box.Total));
        parts.PrizePopupRareEpicParents->at(i).SetActive(hasEpic);
        parts.PrizePopupRareOnlyParents->at(i).SetActive(!hasEpic && hasRare);
        parts.PrizePopupCommonOnlyParents->at(i).SetActive(!hasEpic && !hasRare);
        // The total can stand for the common cards, because this text's parent is active only if
        // the bag has no rare or epic ones.
        parts.PrizePopupCommonOnlyCommonTexts->at(i)->SetValue(times(box.Total));
        parts.PrizePopupRareOnlyRareTexts->at(i)->SetValue(times(box.TotalRare));
        parts.PrizePopupRareEpicRareTexts->at(i)->SetValue(times(box.TotalRare));
        parts.PrizePopupRareEpicEpicTexts->at(i)->SetValue(times(box.TotalEpic));
    }
}

void LimitedAttemptMenuScreenView::showOver() {
    // Keeps `Update` from calling this method again until the event comes back.
    _isRunning = false;
    // Must come before the tabs are hidden, because closing an open panel shows them again.
    closePanels();
    Section->SetBottomNavigationBarActive(false); // the tabs would cover the message's button
    const auto& parts = layout<LimitedAttemptMenuScreenLayout>();
    parts.HighScorePanel->SetActive(false);
    parts.PrizesRemainingObject->SetActive(false);
    parts.LimitedAttemptTimedOutPopup->SetActive(true);
}

/// Called in each frame, because the store's prices and purchases can arrive at any time.
void LimitedAttemptMenuScreenView::showTickets(const Logic::LimitedAttemptData& event) const {
    const auto& parts = layout<LimitedAttemptMenuScreenLayout>();
    parts.PurchasePriceText_1->SetValue(Globals::PurchaseManager->GetPrice(event.ExtraAttemptsProductID1));
    parts.PurchasePriceText_2->SetValue(Globals::PurchaseManager->GetPrice(event.ExtraAttemptsProductID2));
    const auto state = Logic::Saved<Logic::LimitedAttemptDataModel>();
    // too late for a purchase, because the store needs time to reply
    const bool isTooLate = state->GetEventFinishTime() < Engine::TimeSpan::FromMinutes(1);
    // While a purchase is pending, the buttons can't be pressed, so the player can't start a
    // second one from here.
    const bool canBuy = !Logic::Saved<Logic::ShopDataModel>()->ArePurchasesPending();
    // With 59 seconds left, both buttons are hidden. With exactly one minute left, they are still
    // shown.
    for (const auto* button : {&parts.PurchaseButton_1, &parts.PurchaseButton_2}) {
        (*button)->Object().SetActive(!isTooLate);
        (*button)->SetInteractable(canBuy);
    }
    // Doesn't depend on the time left: a player with a ticket can still play in the last minute,
    // when it is too late to buy.
    const bool canPlay = state->AttemptsRemaining > 0;
    parts.AttemptsRemainingPanel->SetActive(canPlay);
    parts.NoAttemptsRemainingPanel->SetActive(!canPlay);
    // Two tickets give "x2". Without tickets, the lack of time is checked before `PurchaseMade`,
    // so the player isn't asked to buy while the buttons are hidden.
    if (canPlay) parts.AttemptsRemainingText->SetValue("x" + std::to_string(state->AttemptsRemaining));
    else if (isTooLate) parts.BuyMoreInstructionText->SetKey("event_over_description");
    // a purchase extends the event by a day for this player
    else parts.BuyMoreInstructionText->SetKey(state->PurchaseMade ? "buy_more_tickets" : "buy_more_tickets_24");
}

/// Opens a panel above the menu. While it is open, the back key closes only the panel.
void LimitedAttemptMenuScreenView::openPanel(const Engine::SceneObject& panel) {
    panel.SetActive(true);
    // Holds the claim on the back key until it is reset. It also tells `closePanels` and the
    // handler in `PostLoad` that a panel is open.
    _backKey = Globals::BackButtonHandler->SetEventOnly();
    Section->SetBottomNavigationBarActive(false); // the tabs would cover the panel
}

// Closes whichever panel is open. It may also be called when none is, as on entering and leaving
// the screen.
void LimitedAttemptMenuScreenView::closePanels() {
    const auto& parts = layout<LimitedAttemptMenuScreenLayout>();
    parts.InfoPopupObject->SetActive(false);
    parts.PrizesPopupObject->SetActive(false);
    // Without this return, leaving the screen after `showOver` would bring back the tabs that it
    // has hidden.
    if (!_backKey) return; // no panel was open
    _backKey.reset();
    Section->SetBottomNavigationBarActive(true);
}

// ---- buttons

void LimitedAttemptMenuScreenView::play() {
    const auto running = event();
    // The event is asked for again at the click, because it may have ended since the last update.
    // A click during a change of screen is ignored.
    if (!running || Logic::Saved<Logic::LimitedAttemptDataModel>()->AttemptsRemaining == 0 || Globals::SectionController->IsTransitioning()) return;
    // If the main menu had to show something more urgent, the player hasn't received the prize of his last attempt yet. Give it now, because the next
    // prize would overwrite it.
    if (Logic::LimitedAttemptPrize::Give(FrontEndScreenType::LimitedAttempt)) {
        // The match doesn't start this time. The player has to press the button again after
        // receiving the prize.
        Section->TransitionToScreen(FrontEndScreenType::LimitedAttemptGachaReward);
        return;
    }
    Globals::LoadingScreenPresenter->SetTipText();
    Globals::LoadingScreenPresenter->SetActive(true);
    auto& downloads = *GameGlobals::ContentDownloadManager;
    downloads.ResetDownloadTime();
    // The callbacks can run after this method has returned, so they hold `running` by value. The
    // match thus belongs to the event that was chosen, even if it ends during the download. They
    // don't use `this`, so they don't need the screen to exist.
    const auto loadStadium = [running] {
        GameGlobals::ContentDownloadManager->LoadSceneAsync(ContentSystem::SceneOf(running->StadiumID),
                                                            [running] { LimitedAttemptGameEntry::Enter(running); });
    };
    // The stadium's loading starts at once if the characters are there. Otherwise, it is handed on
    // as the callback of their download.
    if (downloads.CheckIfCharactersLoaded()) loadStadium();
    // The cricketers are loaded before the stadium. Otherwise, if their download failed, the stadium would remain loaded.
    else downloads.LoadCharacterTemplates(ContentSystem::RemoteCharacters, loadStadium);
}

// `number` is 1 or 2, for the first or second purchase button. Any other value would buy the
// second product.
void LimitedAttemptMenuScreenView::buy(std::uint32_t number) const {
    const auto running = event();
    if (!running) return;
    // The reference points into the event, which `running` holds until the end of the call.
    const auto& product = number == 1 ? running->ExtraAttemptsProductID1 : running->ExtraAttemptsProductID2;
    // Only starts the purchase; no tickets are added here. For the second button, the name passed
    // on is "LimitedAttempt2". `Update` shows the tickets once they have arrived, even if the
    // event has ended meanwhile.
    Globals::PurchaseManager->AttemptPurchase(Logic::PendingPurchaseData(product, number, "LimitedAttempt" + std::to_string(number)));
}

}
