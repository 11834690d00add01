#include "host/chores.h"
#include "engine/core/clock.h"
#include "engine/scene/scenes.h"
#include "engine/ui/scroll_area.h"
#include "engine/ui/text.h"
#include "engine/ui/ui.h"
#include "logic/ads/video_rewards.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/card_upgrade.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/menu/stadium_choice.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/shop/card_sale.h"
#include "view/screens/menu/inventory_screen_view.h"
#include <fmt/format.h>
#include <iostream>
#include <set>

namespace Host {

using Engine::SceneObject;
using Engine::Scenes::Find;
using Logic::FrontEndScreenType;
using Logic::GachaSlotState;
using Logic::Globals;
using Logic::InventoryCardData;
using Logic::PopUpScreenType;
namespace Ui = Engine::Ui;

namespace {

constexpr float SecondsToRead = 0.5f; // the robot waits before it presses an object, because a player needs time to read the screen

std::int64_t coins() { return Globals::ConsumablesManager->GetSoftCurrencyAmount(); }
std::int64_t gems() { return Globals::ConsumablesManager->GetHardCurrencyAmount(); }

/// Coins that the player can spend while keeping the entry fees for two matches.
std::int64_t spareCoins() { return coins() - 2 * static_cast<std::int64_t>(Logic::StadiumChoice::Best()->EntryFee); }

// ---- touches

void wait(float seconds) {
    Ui::StepUntil([] { return false; }, seconds);
}

std::string pressAtOnce(const SceneObject& object) { return object.Exists() ? Ui::Press(object.Path()).InTheWay : "there is no such button"; }

std::string press(const SceneObject& object) {
    wait(SecondsToRead);
    return pressAtOnce(object);
}

std::string pressIn(const char* screen, const std::string& part) {
    const auto found = Find(screen);
    const auto fault = press(found ? found.Child(part) : found);
    return fault.empty() ? fault : std::string(screen) + "/" + part + ": " + fault;
}

/// Presses an object. If this fails, scrolls through the page until the object can be pressed.
std::string pressOn(const SceneObject& page, const SceneObject& object) {
    auto fault = press(object);
    for (float place = 1; !fault.empty() && place > -0.01f; place -= 0.05f) {
        page.Get<Engine::ScrollArea>()->SetScrollPosition({0, place});
        wait(0.05f);
        fault = pressAtOnce(object);
    }
    return fault;
}

bool isAt(FrontEndScreenType type) { return Logic::CurrentFrontEndScreen() == type && !Globals::SectionController->IsTransitioning(); }

std::string goTo(FrontEndScreenType type, const char* tab) {
    const auto fault = pressIn("BottomNavigationButtons", tab);
    if (!fault.empty()) return fault;
    return Ui::StepUntil([type] { return isAt(type); }) ? "" : std::string(tab) + " doesn't open its screen";
}

/// Returns to the main menu. Before that, closes the page of a card if it is open.
std::string goHome() {
    for (const auto& [screen, close] : {std::pair("ShopScreen", "CardDetail/CloseButton"), {"CardsScreen", "Detail/BackButton"}})
        if (const auto page = Find(screen); page.Exists() && page.Child(close).IsActiveInScene()) pressIn(screen, close);
    return goTo(FrontEndScreenType::MainMenu, "HomeButton");
}

/// Executes the steps until one fails. Returns its error; empty: success.
template <class... Steps> std::string inTurn(const Steps&... steps) {
    std::string fault;
    (void)((fault = steps()).empty() && ...);
    return fault;
}

std::string waitFor(PopUpScreenType popUp) {
    return Ui::StepUntil([popUp] { return Globals::PopUps->IsShowing(popUp); }, 5) ? "" : Engine::NameOf(popUp) + " doesn't open";
}

// ---- kit bags

const Logic::GachaSlotManager& slots() { return *Globals::GachasManager->GachaSlotManager; }

/// Returns the number, from 1, of the slot whose bag is in this state and takes the longest to unlock; 0: none.
int slotIn(GachaSlotState state) {
    int best = 0;
    float longest = -1;
    for (int i = 0; i < Logic::GachaSlotManager::TotalSlots; ++i) {
        const auto& slot = *slots().Slots()[static_cast<std::size_t>(i)];
        if (!slot.GachaData || slot.SlotState != state || slot.GachaData->Box().UnlockMinutes <= longest) continue;
        longest = slot.GachaData->Box().UnlockMinutes;
        best = i + 1;
    }
    return best;
}

std::string pressSlot(GachaSlotState state, const std::string& button) {
    return pressIn("GachaParent", fmt::format("Slot{}/{}", slotIn(state), button));
}

std::string useBag(GachaSlotState state, const std::string& onSlot, const std::string& onPopUp) {
    return inTurn([&] { return pressSlot(state, onSlot); }, [] { return waitFor(PopUpScreenType::Gacha); },
                  [&] { return pressIn("KitBagContentsPopUp", onPopUp); });
}

bool canHurry() {
    const int slot = slotIn(GachaSlotState::UnlockingGacha);
    return slot > 0 && !slots().CanAddGacha() && gems() >= slots().Slots()[static_cast<std::size_t>(slot - 1)]->GetFastTrackCost();
}

// ---- cards

const Logic::CardsDataModel& cards() { return *Logic::Saved<Logic::CardsDataModel>(); }

float skill(const InventoryCardData& card) {
    const auto& now = Logic::MetaData::Instance->CardCharacterStatsData.At(card.CardID)->Entries.at(card.CardLevel - 1);
    return now.BattingEffectiveness + now.BowlingEffectiveness;
}

using Choice = std::function<bool(const InventoryCardData&)>;

/// Returns the player's best card for which `fits` returns true; null: none.
Engine::Ref<const InventoryCardData> bestCard(const Choice& fits) {
    Engine::Ref<const InventoryCardData> best;
    for (const auto& [id, card] : cards().OwnedCards)
        if (fits(*card) && (!best || skill(*card) > skill(*best))) best = card;
    return best;
}

/// For the first upgrade of a run, the player may also spend the coins for his current stadium, if he can still pay for the stadium below.
Choice canUpgrade(bool isFirst) {
    const auto& below = Logic::MetaData::Instance->AllStadiums.at(static_cast<std::size_t>(std::max(Logic::StadiumsDataModel::PlayerLevel(), 2) - 2));
    const auto spare = isFirst ? std::max(spareCoins(), coins() - 2 * static_cast<std::int64_t>(below->EntryFee)) : spareCoins();
    return [spare](const InventoryCardData& card) { return card.CanCardLevelUp() && spare >= Logic::CardUpgrade::Next(card).CardUpgradeCost; };
}

/// True if the card isn't in the deck, but is better than a card of the same category there.
bool belongsInDeck(const InventoryCardData& card) {
    return !card.IsInDeck && std::ranges::any_of(cards().GetCharacterCardDeck(), [&](const auto& rival) {
        return rival->CardData().CardCategory == card.CardData().CardCategory && skill(*rival) < skill(card);
    });
}

SceneObject tileOf(const InventoryCardData& card) {
    const auto parts = Find("CardsScreen").Get<View::InventoryScreenLayout>();
    if (card.IsInDeck) return parts->PlayerBowlerDeckCardParents->at(static_cast<std::size_t>(card.DeckIndex)).Child("Card");
    for (const auto& group : *parts->Groups)
        for (const auto& tile : *group->cards)
            if (tile.Child("Card/Name/Text").Get<Engine::Text>()->Value() == card.CardData().CardName()) return tile.Child("Card");
    return {};
}

/// Opens the page of the best card for which `which` returns true, and presses a button there. `button` returns the button's path, which differs for
/// cards outside the deck.
std::string useCard(const Choice& which, const std::function<std::string(const InventoryCardData&)>& button) {
    const auto card = bestCard(which); // keeps a reference, because a reload may replace the save in the meantime
    return inTurn([] { return goTo(FrontEndScreenType::CardInventory, "CardsButton"); },
                  [&] { return pressOn(Find("CardsScreen").Child("Cards"), tileOf(*card)); },
                  [&] { return pressIn("CardsScreen", "Detail/" + button(*card)); });
}

// ---- the shop

/// Opens the shop, and presses the button of an item. `place`: the item's position on the shelf of this panel, from 0.
std::string pressInShop(const std::string& panel, int place) {
    return inTurn([] { return goTo(FrontEndScreenType::Shop, "StoreButton"); },
                  [&] {
                      const auto page = Find("ShopScreen").Child("Page");
                      const auto items = page.Child("Content/" + panel + "/Shelf/Content").Children();
                      return pressOn(page, items.at(static_cast<std::size_t>(place)).Child("PurchaseButton"));
                  });
}

/// Position on today's shelf, from 0, of a card that costs at most a quarter of the player's gems; -1: none.
int cardForSale() {
    for (const auto& sale : Logic::CardSale::OfToday())
        if (4 * sale.Price() <= gems()) return static_cast<int>(sale.Place);
    return -1;
}

std::string buyCard() {
    return inTurn([] { return pressInShop("CardsPanel", cardForSale()); },
                  [] { return pressIn("ShopScreen", "CardDetail/BuyObject/PurchaseButton"); });
}

/// Position on the shelf, from 0, of the last bag that the player can pay for; -1: none. Spends no coins while a card can be upgraded.
int bagForSale() {
    std::set<Logic::BoxTypes> shelf; // the table has a row for each type and stadium, sorted by type; the shelf has one item for each type
    int best = -1;
    const auto spare = bestCard([](const InventoryCardData& card) { return card.CanCardLevelUp(); }) ? 0 : spareCoins();
    for (const auto& row : Logic::MetaData::Instance->AllBoxCurrency) {
        if (!row->IsActive) continue;
        shelf.insert(row->Type);
        const auto has = row->Currency == Logic::ConsumableType::SoftCurrency ? spare : gems();
        if (std::cmp_equal(row->StadiumLevelOrder, Logic::StadiumsDataModel::PlayerLevel()) && std::cmp_less_equal(row->Cost, has))
            best = static_cast<int>(shelf.size()) - 1;
    }
    return best;
}

std::string buyBag() {
    return inTurn([] { return pressInShop("BagsPanel", bagForSale()); }, [] { return waitFor(PopUpScreenType::Gacha); },
                  [] { return pressIn("KitBagContentsPopUp", "Panel/Footer/PurchaseButton"); },
                  [] { return Ui::StepUntil([] { return isAt(FrontEndScreenType::GachaReward); }) ? "" : "the bag doesn't open"; });
}

// ---- free rewards

const Logic::DailyRewardsDataModel& gifts() { return *Logic::Saved<Logic::DailyRewardsDataModel>(); }

std::string takeGift(const std::string& button) {
    return inTurn([] { return pressIn("MainMenu", "FreeRewardsButton"); }, [] { return waitFor(PopUpScreenType::FreeRewards); },
                  [&] { return pressIn("FreeRewardsStackPopUp", "Panel/Body/Content/" + button); });
}

std::string watchVideo() {
    const auto before = gifts().CurrentRewardStackNumber;
    const auto fault = takeGift(fmt::format("Stack/Item{}/VideoWatchButton", before + 1));
    if (!fault.empty()) return fault;
    return Ui::StepUntil([before] { return gifts().CurrentRewardStackNumber != before; }, 60) ? "" : "the video gives no reward";
}

/// Watches the video that gives coins, in the stadium selection. Needed if the player can't pay for the first stadium.
std::string watchVideoForCoins() {
    const auto before = coins();
    return inTurn([] { return pressIn("MainMenu", "PlayButton"); },
                  [] { return Ui::StepUntil([] { return isAt(FrontEndScreenType::LevelSelect); }) ? "" : "the stadium selection doesn't open"; },
                  [] { return pressIn("LevelSelectScreen", "DailyReward/FreeSoftAvailableButton"); },
                  [before] { return Ui::StepUntil([before] { return coins() != before; }, 60) ? "" : "the video gives no reward"; });
}

/// False: the tutorial isn't complete, so lessons still cover the menu.
bool isOnboarded() { return Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingComplete(); }

}

Chores::Chores() {
    const auto add = [this](const char* name, std::function<bool()> isDue, std::function<std::string()> act) {
        _all.push_back({name, std::move(isDue), std::move(act)});
    };
    const auto isPenniless = [] { return coins() < Logic::MetaData::Instance->AllStadiums.front()->EntryFee; };
    add("bags", [] { return slots().ReadyToOpen(); }, [] { return pressSlot(GachaSlotState::BoxReadyToOpen, "UnlockedState/OpenBoxButton"); });
    add(
        "free", [] { return Globals::GachasManager->FreeGachaManager->CanCollect(); },
        [] { return pressIn("GachaParent", "Free/DailyFreeReadyPanel/DailyFreeCollectionButton"); });
    add(
        "crown",
        [] {
            return Globals::GachasManager->RoundsGachaManager->CanCollectAnotherGacha() &&
                   Globals::GachasManager->RoundsGachaManager->HasEnoughRoundsToCollect();
        },
        [] { return pressIn("GachaParent", "Rounds/CollectRoundsButton"); });
    add(
        "started", [] { return slots().CanStartUnlocking(); },
        [] { return useBag(GachaSlotState::HasBoxNotUnlocking, "HasBoxNotUnlockingState/StartUnlockingButton", "Panel/Footer/UnlockButton"); });
    add("hurried", canHurry,
        [] { return useBag(GachaSlotState::UnlockingGacha, "UnlockingState/FastTrackBoxButton", "Panel/Footer/FastTrackButton"); });
    add("gifts", [] { return gifts().FreeRewardRefreshTime < Engine::Clock::UtcNow(); }, [] { return takeGift("Coins/CollectFreeRewardButton"); });
    // one video per run, but more while the player can't pay for the first stadium
    add(
        "videos", [=, this] { return gifts().CurrentRewardStackNumber < gifts().VideosInStack && (!hasDone("videos") || isPenniless()); },
        watchVideo);
    add(
        "coin_videos",
        [isPenniless] {
            return isPenniless() && Logic::MetaData::Instance->AdvertisingConstantData->ShowDailyBonus &&
                   Logic::DailyRewardsHelper::CanWatchAnotherAd();
        },
        watchVideoForCoins);
    add(
        "team", [] { return bestCard(belongsInDeck) != nullptr; },
        [] { return useCard(belongsInDeck, [](const auto&) { return "Compare/UseButton"; }); });
    const auto upgradable = [this] { return canUpgrade(!hasDone("upgrades")); };
    add(
        "upgrades", [upgradable] { return bestCard(upgradable()) != nullptr; },
        [upgradable] {
            const auto name = bestCard(upgradable())->CardData().CardName();
            const auto fault = useCard(
                upgradable(), [](const auto& card) { return card.IsInDeck ? "Single/UpgradeButton" : "Compare/Selected/UpgradeButton"; });
            if (fault.empty()) std::cout << "upgrades " << name << std::endl;
            return fault;
        });
    add("bought_bags", [] { return bagForSale() >= 0; }, buyBag);
    add("bought_cards", [] { return cardForSale() >= 0; }, buyCard);
}

bool Chores::hasDone(std::string_view name) const { return std::ranges::find(_all, name, &Chore::Name)->Done > 0; }

bool Chores::HasTicket() {
    const auto event = Logic::Saved<Logic::LimitedAttemptDataModel>();
    return isOnboarded() && event->GetCurrentActiveLimitedAttemptData() && event->AttemptsRemaining > 0;
}

bool Chores::DoNext() {
    if (!isOnboarded()) return false;
    if (isAt(FrontEndScreenType::CardInventory) || isAt(FrontEndScreenType::Shop) || (isAt(FrontEndScreenType::LimitedAttempt) && !HasTicket())) {
        constexpr int Patience = 100; // number of attempts; the first ones can fail, because a bag may be about to open
        const auto fault = goHome();
        if (fault.empty()) _waysHomeTried = 0;
        else if (++_waysHomeTried == Patience) throw std::runtime_error("The robot can't return to the main menu: " + fault);
        return true;
    }
    if (!isAt(FrontEndScreenType::MainMenu)) return false;
    for (auto& chore : _all) {
        constexpr int Patience = 3; // number of attempts; the first ones can fail, because a pop-up may have covered the button
        if (chore.Failed == Patience || !chore.IsDue()) continue;
        const auto fault = chore.Do();
        if (fault.empty()) ++chore.Done;
        else if (++chore.Failed == Patience) std::cout << "can't do " << chore.Name << ": " << fault << std::endl;
        return true;
    }
    return false;
}

void Chores::MatchEnded() {
    for (auto& chore : _all) chore.Failed = 0;
    _matchesWithFullSlots += !slots().CanAddGacha();
}

std::string Chores::Report() const {
    const auto isReady = [](const auto& card) { return card.second->CanCardLevelUp(); };
    const auto waiting = std::ranges::count_if(slots().Slots(), [](const auto& slot) { return slot->GachaData.has_value(); });
    auto text =
        fmt::format("leaves with coins {} gems {} trophies {} stadium {} fee {} waiting {} full {} ready {}", coins(), gems(),
                    Globals::ConsumablesManager->GetTrophiesAmount(), Logic::StadiumsDataModel::PlayerLevel(), Logic::StadiumChoice::Best()->EntryFee,
                    waiting, _matchesWithFullSlots, std::ranges::count_if(cards().OwnedCards, isReady));
    for (const auto& chore : _all) text += fmt::format(" {} {}", chore.Name, chore.Done);
    return text;
}

}
