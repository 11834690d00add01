/*
 * Chooses the cards on sale each day, prices them, and keeps the player's records of real-money
 * purchases, reward offers and upsells. `GetCardsforSale` drives the daily cycle: once `ResetTime`
 * has passed it calls `Reset`, which fills the slots through `pickCard` and `fitsSlot`. The slot
 * index joins `_currentCardsForSale` to `CardPurchaseTallys`, so both must keep the same order. A
 * payment enters through `AddPendingPurchase`, changes its state and leaves through
 * `ConsumePendingPurchase`, while `NoteGranted` keeps its transaction id. Some methods save by
 * themselves, others leave that to the caller.
 */
#include "logic/data/models/shop_data_model.h"
#include "logic/core/globals.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/foreign_save.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/local_shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/saved_time.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/shop_screen_model.h"
#include "tech/general/log.h"
#include "tech/general/random.h"
#include "tech/general/time_format_utility.h"

namespace Logic {

static Ref<CardCharacter> findCard(std::uint32_t id) {
    const auto* card = MetaData::Instance->CardCharacterData.Find(id);
    return card ? *card : nullptr;
}

static bool has(const std::vector<std::uint32_t>& ids, std::uint32_t id) {
    return std::ranges::find(ids, id) != ids.end();
}

void ShopDataModel::Fields(StoredFields& fields) {
    fields("CardPurchaseTallys", CardPurchaseTallys)("ResetTime", ResetTime)("CurrentCardsForSale", _currentCardsForSale);
    fields("HasShopReset", HasShopReset);
    fields("HasMadePurchaseThatDisablesAds", HasMadePurchaseThatDisablesAds);
    std::vector<std::uint32_t> offers;
    std::vector<DateTime> ends;
    // The map is stored as two parallel arrays: entry i of `ends` belongs to entry i of `offers`.
    for (const auto& [id, end] : RewardOffersEndUtcTimes) {
        offers.push_back(id);
        ends.push_back(end);
    }
    fields.Since(2)("RewardOffersEndUtcTimesIDArray", offers)("RewardOffersEndUtcTimesDateTimeArray", ends);
    // Only when reading: rebuilds the map from the two arrays. `at` throws if there are fewer end
    // times than ids, so an incomplete save can't give an offer an end time from outside the
    // array.
    if (!fields.Writer()) {
        RewardOffersEndUtcTimes.Clear();
        for (std::size_t i = 0; i < offers.size(); ++i) RewardOffersEndUtcTimes.Add(offers[i], ends.at(i));
    }
    fields("PurchasedBundles", PurchasedBundles)("LastBundleUpsellOrder", LastBundleUpsellOrder)("NextUpsellTime", NextUpsellTime);
    fields.Since(1)("PendingPurchases", PendingPurchases, &PendingPurchaseData::ProductID);
    fields.Since(4)("GrantedTransactionIDs", GrantedTransactionIDs);
}

void ShopDataModel::Serialise(ISerialiser& serialiser) {
    // If a new event has begun, this call resets the count of bought event cards. Without the call, the old count would be saved, because the event's
    // model is written after the shop.
    Saved<LimitedAttemptDataModel>()->GetCurrentActiveLimitedAttemptData();
    StoredModel::Serialise(serialiser);
}

void ShopDataModel::Deserialise(IDeserialiser& deserialiser) {
    StoredModel::Deserialise(deserialiser);
    // Example: a list of three counts grows to four, and the new count is 0. A longer list keeps
    // its length.
    CardPurchaseTallys.resize(std::max(CardPurchaseTallys.size(), LimitedAttemptTally + 1)); // old saves lack the event's card
    // Only a save of version 1 takes these four values from the local shop model. They replace
    // what was just read, so this must come after `StoredModel::Deserialise`.
    if (DeserialisedVersion != 1) return;
    const auto local = SavedHere<LocalShopDataModel>();
    RewardOffersEndUtcTimes = local->RewardOffersEndUtcTimes;
    PurchasedBundles = local->PurchasedBundles;
    LastBundleUpsellOrder = local->LastBundleUpsellOrder;
    NextUpsellTime = local->NextUpsellTime;
    if (!ForeignSave::IsBeingRead()) Globals::RemotePlayerData->SaveAsync();
}

// Asking for the cards can change and save the model, because it may call `Reset`. The result has
// the same order and length as `_currentCardsForSale`, so its indexes also fit `GetPriceForIndex`
// and `CardPurchased`.
std::vector<Ref<CardCharacter>> ShopDataModel::GetCardsforSale() {
    if (ResetTime < LocalNow()) Reset();
    std::vector<Ref<CardCharacter>> cards;
    for (const auto id : _currentCardsForSale) cards.push_back(findCard(id));
    return cards;
}

/// Returns the table row for the player's trophies. If there are several, the last row applies. Null if there is none.
static Ref<CardShopData> currentRow() {
    const auto trophies = Globals::ConsumablesManager->GetConsumableAmount(ConsumableType::Trophies);
    Ref<CardShopData> current;
    for (const auto& row : MetaData::Instance->AllCardShop)
        if (row->TrophyMin <= trophies && trophies <= row->TrophyMax) current = row;
    return current;
}

void ShopDataModel::Reset() {
    // Must come first, because `pickCard` and `fitsSlot` read this number. If no row matches the
    // player's trophies, the previous number stays.
    if (const auto row = currentRow()) NumberOfCardsCanSell = static_cast<int>(row->Cards);
    if (ResetTime != DateTime::Min()) HasShopReset = true; // not for the first cards of a new player
    ResetTime = ComingMidnight(LocalNow());

    const auto count = static_cast<std::size_t>(NumberOfCardsCanSell);
    // Empties the list, but keeps the old ids so that `pickCard` can avoid yesterday's cards.
    // Example: after five cards yesterday and with three slots today, only the first three are
    // avoided.
    auto yesterday = std::exchange(_currentCardsForSale, {});
    yesterday.resize(std::min(yesterday.size(), count)); // agreed: if the shop had more cards yesterday, the others can be sold again
    std::vector<std::uint32_t> placed;
    // Fills the slots from the last to the first. `placed` grows with each choice, which prevents
    // the same card in two slots. With three slots it holds the cards of slots 2, 1 and 0, so the
    // next line copies it backwards to get the order 0, 1, 2.
    for (int slot = NumberOfCardsCanSell - 1; slot >= 0; --slot) placed.push_back(pickCard(slot, yesterday, placed));
    _currentCardsForSale.assign(placed.rbegin(), placed.rend());
    // Clears the counts of the daily slots only. With two cards these are indexes 0 and 1. The
    // minimum protects the event's count at index 3, however many cards the table allows.
    std::fill_n(CardPurchaseTallys.begin(), std::min(count, LimitedAttemptTally), 0);
    Globals::RemotePlayerData->SaveAsync();
}

// The condition depends on the number of slots. With three, the number of the rarity must equal
// the slot. With two, the first slot takes rarities up to `Rare`, and the second compares with
// yesterday. With another number of slots, every card fits.
bool ShopDataModel::fitsSlot(const CardCharacter& card, int slot, const std::vector<std::uint32_t>& yesterday) const {
    if (NumberOfCardsCanSell == 3) return static_cast<int>(card.CardRarity) == slot;
    if (NumberOfCardsCanSell != 2) return true;
    if (slot == 0) return card.CardRarity <= CardRarity::Rare;
    // It is agreed that the second card must be rarer than yesterday's first card, not than today's.
    const auto first = yesterday.empty() ? nullptr : findCard(yesterday.front());
    // If yesterday's first card is unknown, any rarity fits. If it was `Rare`, only rarities above
    // `Rare` do.
    return !first || card.CardRarity > first->CardRarity;
}

/// True if the player needs more copies of the card.
static bool canGrow(const CardCharacter& card) {
    const auto* mine = Saved<CardsDataModel>()->OwnedCards.Find(card.ID);
    // A card that the player doesn't own has no entry and counts as needed.
    return !mine || (*mine)->CopiesNeeded() > 0;
}

// Loosens its demands step by step: a useful card that meets a slot condition and wasn't sold
// yesterday, then any useful card, then any card in `all`. The last step needs a candidate, so the
// table must contain at least as many permitted cards as the shop has slots.
std::uint32_t ShopDataModel::pickCard(int slot, const std::vector<std::uint32_t>& yesterday, const std::vector<std::uint32_t>& placed) const {
    const auto row = currentRow();
    // If no row matches, the player's own highest stadium limits the choice.
    const int level = row ? static_cast<int>(row->StadiumLevel) : StadiumsDataModel::PlayerLevel();
    std::vector<Ref<CardCharacter>> all, useful;
    for (const auto& card : MetaData::Instance->AllCardCharacterData) {
        // These cards are excluded from both lists, so even the last resort can't choose them.
        // `all` ignores the unlock level and the copies needed, while `useful` respects both.
        if (card->CardRarity == CardRarity::Starter || card->ID == CardsDataModel::EventBatter || has(placed, card->ID)) continue;
        all.push_back(card);
        if (card->CardUnlockLevel <= level && canGrow(*card)) useful.push_back(card);
    }
    for (int i = 0; i < NumberOfCardsCanSell; ++i) {
        // Example with three slots: slot 1 tries the conditions 1, 0, 2, and slot 2 tries 2, 1, 0.
        // Each condition is tried once.
        const int k = i <= slot ? slot - i : i; // tries the slot's own condition first, then those of lower slots, then those of higher slots
        std::vector<Ref<CardCharacter>> candidates;
        for (const auto& card : useful)
            if (fitsSlot(*card, k, yesterday) && !has(yesterday, card->ID)) candidates.push_back(card);
        if (!candidates.empty()) return Tech::Random::RandomItem(candidates)->ID;
    }
    // From here on, yesterday's cards are allowed again: repeating a card is preferred to offering
    // one that the player can't use yet or doesn't need.
    if (!useful.empty()) return Tech::Random::RandomItem(useful)->ID;
    Tech::Log::Info("Couldnt find a card, picking a random one");
    return Tech::Random::RandomItem(all)->ID;
}

// The first copy of a card has its own price. Later copies start at the base price and rise with
// the number bought in the current period. Example: with base 100 and increase 0.5, the tallies 0,
// 1 and 2 give 100, 150 and 200. The conversion to int cuts off any fraction.
int ShopDataModel::price(const CardCharacter& card, int tally) {
    if (!Saved<CardsDataModel>()->OwnedCards.Has(card.ID)) return card.CardStoreFirst;
    return static_cast<int>((card.CardStoreIncrease * static_cast<float>(tally) + 1) * static_cast<float>(card.CardStoreBase));
}

// Meant for slots whose card is still in the table: unlike `findCard`, this has no null result for
// a missing card. `at` throws if the slot is outside either list.
int ShopDataModel::GetPriceForIndex(int index) const {
    const auto slot = static_cast<std::size_t>(index);
    return price(*MetaData::Instance->CardCharacterData.At(_currentCardsForSale.at(slot)), CardPurchaseTallys.at(slot));
}

// The event's card has no slot in `_currentCardsForSale`, so the caller passes the card itself.
int ShopDataModel::GetPriceForCard(const CardCharacter& eventCard) const { return price(eventCard, CardPurchaseTallys.at(LimitedAttemptTally)); }

// Doesn't choose new cards when the time is up. Call `GetCardsforSale` first, otherwise the
// difference can be negative.
std::string ShopDataModel::GetTimeLeft() const {
    return Tech::TimeFormatUtility::TimeSpanToStringFormat(ResetTime - LocalNow());
}

// Allows one pending purchase per product. A second one is refused and leaves the first unchanged.
// The event is raised after the insertion, so its handlers already find the purchase.
bool ShopDataModel::AddPendingPurchase(const Ref<PendingPurchaseData>& purchase) {
    if (PendingPurchases.Has(purchase->ProductID)) {
        Tech::Log::Error("ShopDataModel.AddPendingPurchase => There is already a pending purchase with ID: " + purchase->ProductID);
        return false;
    }
    Tech::Log::Info("ShopDataModel.AddPendingPurchase => Add pending purchase: " + purchase->ToString());
    PendingPurchases.Add(purchase->ProductID, purchase);
    OnPurchaseUpdated.Raise();
    return true;
}

Ref<PendingPurchaseData> ShopDataModel::GetPendingPurchase(const std::string& productID) const {
    if (const auto* purchase = PendingPurchases.Find(productID)) return *purchase;
    Tech::Log::Error("Failed to find pending purchase for product ID: " + productID);
    return {};
}

// Every state except `Pending` counts as ready. Purchases declined by `FailTimedOutPurchases` are
// therefore returned too, and stay in the map until `ConsumePendingPurchase` removes them.
std::vector<Ref<PendingPurchaseData>> ShopDataModel::GetPurchasesReadyToComplete() const {
    std::vector<Ref<PendingPurchaseData>> ready;
    for (const auto& [product, purchase] : PendingPurchases)
        if (purchase->State != PendingPurchaseDataState::Pending) ready.push_back(purchase);
    return ready;
}

bool ShopDataModel::FailTimedOutPurchases() {
    bool changed = false;
    for (const auto& [product, purchase] : PendingPurchases) {
        if (purchase->State != PendingPurchaseDataState::Pending) continue;
        // The time-out is limited before it is compared with the current time. A change made here
        // counts even if the purchase stays pending, so that the caller saves it.
        changed |= BringWithin(TimeSpan::FromMinutes(PendingPurchaseData::DefaultGooglePlayTimeOutTimeInMinutes), purchase->TimeOutUTCTime);
        if (purchase->TimeOutUTCTime > UtcNow()) continue;
        Tech::Log::Info("ShopDataModel.FailTimedOutPurchases => Fail timed out purchase: " + purchase->ToString());
        purchase->UpdateState(PendingPurchaseDataState::Declined);
        changed = true;
    }
    return changed;
}

void ShopDataModel::ConsumePendingPurchase(const std::string& productID) {
    const auto* purchase = PendingPurchases.Find(productID);
    if (!purchase) {
        Tech::Log::Error("ShopDataModel.ConsumePendingPurchase => Unable to consume purchase with product id: " + productID);
        return;
    }
    // Must be logged before the removal, because `purchase` points into the map.
    Tech::Log::Info("ShopDataModel.ConsumePendingPurchase => Consume purchase: " + (*purchase)->ToString());
    PendingPurchases.Remove(productID);
    OnPurchaseUpdated.Raise();
}

void ShopDataModel::NoteGranted(const std::string& transactionID) {
    // Maximum number of stored ids. Must be far above the 10 purchases in `LocalPlayerDataModel::GivenPurchases`: if a purchase is only in that list,
    // the player gets its reward again.
    constexpr std::size_t kept = 1000;
    // Empty and repeated ids are not added, so a repeated report can't push older ids out of the
    // list.
    if (transactionID.empty() || WasGranted(transactionID)) return;
    GrantedTransactionIDs.push_back(transactionID);
    // One id was added, so removing the oldest one is enough to restore the limit.
    if (GrantedTransactionIDs.size() > kept) GrantedTransactionIDs.erase(GrantedTransactionIDs.begin());
}

bool ShopDataModel::KnowsPayment(const std::string& productID, const std::string& transactionID) const {
    const auto* pending = PendingPurchases.Find(productID);
    // The test for an empty id prevents a match between a report without an id and a pending
    // purchase that has none either.
    return WasGranted(transactionID) || (pending && !transactionID.empty() && (*pending)->TransactionID == transactionID);
}

bool ShopDataModel::WasGranted(const std::string& transactionID) const {
    return std::ranges::find(GrantedTransactionIDs, transactionID) != GrantedTransactionIDs.end();
}

// Only ever sets the flag. If the constant is switched off later, a player who has the flag keeps
// it.
void ShopDataModel::CheckIfPurchaseDisablesAds() {
    if (MetaData::Instance->AdvertisingConstantData->PurchaseDisablesAds) HasMadePurchaseThatDisablesAds = true;
}

void ShopDataModel::PurchaseBundle(const BundleData& bundle) {
    if (!has(PurchasedBundles, bundle.ID)) PurchasedBundles.push_back(bundle.ID);
}

// The first suitable offer in table order wins. An offer with too many copies is skipped, so a
// later one for the same stadium can take its place.
Ref<RewardOfferData> ShopDataModel::GetRewardOfferForNewStadiumUnlock(int stadiumUnlockedCount) {
    for (const auto& offer : MetaData::Instance->AllRewardOrders)
        if (static_cast<int>(offer->StadiumUnlocked) == stadiumUnlockedCount && CanUseCards(*offer)) return offer;
    return {};
}

void ShopDataModel::AddRewardedOfferBundle(const RewardOfferData& offer) {
    // An offer that is added again keeps its first end time, so repeating the call doesn't extend
    // it. The screen model still receives the offer, and the data is saved, in both cases.
    if (RewardOffersEndUtcTimes.Has(offer.ID))
        Tech::Log::Info("Already have Reewarded Offer. ID: " + std::to_string(offer.ID));
    else
        RewardOffersEndUtcTimes.Add(offer.ID, UtcNow() + TimeSpan::FromMinutes(offer.AvailableMinutes));
    Globals::ScreenModels->GetDataModel<ShopScreenModel>()->AddBundle(offer);
    Globals::RemotePlayerData->SaveAsync();
}

DateTime ShopDataModel::GetEndTimeForBundle(const BundleData& bundle) const {
    const auto* end = RewardOffersEndUtcTimes.Find(bundle.ID);
    // An unknown offer gets the earliest possible time, so a comparison with the current time
    // treats it as expired.
    return end ? *end : DateTime::Min();
}

// Doesn't check the end times: an expired offer is returned until `RemoveRewardedOfferBundle` is
// called. Ids that the table lacks are left out here, but stay in the map.
std::vector<Ref<RewardOfferData>> ShopDataModel::GetAvailableRewardOffers() const {
    std::vector<Ref<RewardOfferData>> offers;
    for (const auto& [id, end] : RewardOffersEndUtcTimes)
        if (const auto* offer = MetaData::Instance->RewardOfferData.Find(id)) offers.push_back(*offer);
    return offers;
}

void ShopDataModel::RemoveRewardedOfferBundle(const BundleData& bundle, bool) {
    RewardOffersEndUtcTimes.Remove(bundle.ID);
    Globals::RemotePlayerData->SaveAsync();
    // Raised last, so that handlers no longer find the offer in the map.
    BundleRemoved.Raise(bundle);
}

bool ShopDataModel::CanUseCards(const BundleData& offer) {
    const auto* mine = Saved<CardsDataModel>()->OwnedCards.Find(offer.CardID);
    // Example: if five more copies are needed, an offer of five passes and one of six doesn't. A
    // card that the player doesn't own passes with any quantity. `cmp_greater_equal` compares by
    // value, so a negative number isn't taken for a huge unsigned one.
    return !mine || std::cmp_greater_equal((*mine)->CopiesNeeded(), offer.CardQuantity);
}

bool ShopDataModel::isOnSale(const SpecialOfferData& offer) const {
    // For a repeatable offer, earlier purchases don't matter, but the limit on copies still
    // applies.
    return offer.IsForSale() && (offer.RepeatPurchase || !has(PurchasedBundles, offer.ID)) && CanUseCards(offer);
}

std::vector<Ref<SpecialOfferData>> ShopDataModel::GetSpecialOffersForSale() const {
    std::vector<Ref<SpecialOfferData>> offers;
    for (const auto& offer : MetaData::Instance->AllSpecialOffers)
        if (isOnSale(*offer)) offers.push_back(offer);
    // Calling an empty `std::function` would throw, so the offers are only passed on if a handler
    // is set.
    if (SpecialOffersListed) SpecialOffersListed(offers);
    return offers;
}

void ShopDataModel::planNextUpsell() {
    NextUpsellTime = UtcNow() + TimeSpan::FromMinutes(MetaData::Instance->ParsedConstantData->MinutesForUpsellPopup);
    Globals::RemotePlayerData->SaveAsync();
}

void ShopDataModel::RecordShownUpsell(const SpecialOfferData& offer) {
    // Set before `planNextUpsell`, because that call starts the save.
    LastBundleUpsellOrder = offer.BundlePopupOrder;
    planNextUpsell();
}

void ShopDataModel::RecordShownRewardOfferUpsell(const RewardOfferData&) {
    // Returns to the initial value, as if no special offer had been shown yet.
    LastBundleUpsellOrder = 0;
    planNextUpsell();
}

Ref<ShopDataModel> ShopDataModel::CreateExampleDataModel() {
    auto model = std::make_shared<ShopDataModel>();
    model->CardPurchaseTallys = {1, 0, 2};
    model->ResetTime = DateTime(2019, 7, 8, 12, 30);
    model->_currentCardsForSale = {1, 3, 5};
    model->PendingPurchases.Add("product1", std::make_shared<PendingPurchaseData>("product1", 1, "FromStore", DateTime(2020, 1, 1, 12),
                                                                                  PendingPurchaseDataState::Pending));
    return model;
}

}
