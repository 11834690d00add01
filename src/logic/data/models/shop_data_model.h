#pragma once
#include "engine/core/event.h"
#include "engine/core/ordered_map.h"
#include "logic/data/model.h"
#include "logic/data/pending_purchase_data.h"

namespace Logic {

struct BundleData;
struct CardCharacter;
struct RewardOfferData;
struct SpecialOfferData;

/// The player's shop: today's cards and their prices, current offers, and pending purchases.
class ShopDataModel : public StoredModel {
public:
    /// Index of the event's card in `CardPurchaseTallys`. The count at this index is only reset when a new event begins.
    static constexpr std::size_t LimitedAttemptTally = 3;

    Engine::Event<> OnPurchaseUpdated;
    Engine::Event<const BundleData&> BundleRemoved;

    /// Number of copies that the player has bought today, by the card's slot in the shop. For the event's card: since the event began.
    std::vector<int> CardPurchaseTallys = {0, 0, 0, 0};
    /// When the shop chooses new cards (local time).
    DateTime ResetTime;
    /// True: the shop has new cards that the player hasn't seen.
    bool HasShopReset = false;
    bool HasMadePurchaseThatDisablesAds = false;
    /// End times (UTC) of the current reward offers, by offer id.
    Engine::OrderedMap<std::uint32_t, DateTime> RewardOffersEndUtcTimes;
    std::vector<std::uint32_t> PurchasedBundles;
    std::uint32_t LastBundleUpsellOrder = 0;
    DateTime NextUpsellTime;
    /// Purchases for real money that aren't completed yet, by product id.
    Engine::OrderedMap<std::string, Ref<PendingPurchaseData>> PendingPurchases;
    int NumberOfCardsCanSell = 3;
    /// Transaction ids of purchases whose reward the player has received, newest last. Needed because the app store may report a purchase again, even
    /// after a restart.
    std::vector<std::string> GrantedTransactionIDs;

    int Version() const override { return 4; }
    std::string DataModelName() const override { return "shop"; }
    void Serialise(ISerialiser& serialiser) override;
    void Deserialise(IDeserialiser& deserialiser) override;

    /// Returns today's cards by slot. If a new day has begun, chooses new cards first. An entry is null if its card isn't in the game any more.
    std::vector<Ref<CardCharacter>> GetCardsforSale();
    /// Chooses new cards, and saves.
    void Reset();
    /// These functions return the price of one card in gems.
    int GetPriceForIndex(int index) const;
    int GetPriceForCard(const CardCharacter& eventCard) const;
    /// Only counts the purchase. The caller must add the card, take the gems and save.
    void CardPurchased(int index) { ++CardPurchaseTallys.at(static_cast<std::size_t>(index)); }
    std::string GetTimeLeft() const;

    // These functions don't save their changes.
    bool AddPendingPurchase(const Ref<PendingPurchaseData>& purchase);
    Ref<PendingPurchaseData> GetPendingPurchase(const std::string& productID) const;
    bool ArePurchasesPending() const { return !PendingPurchases.empty(); }
    std::vector<Ref<PendingPurchaseData>> GetPurchasesReadyToComplete() const;
    /// Declines pending purchases that have timed out. Returns true if a purchase has changed and must be saved.
    bool FailTimedOutPurchases();
    void ConsumePendingPurchase(const std::string& productID);
    void NoteGranted(const std::string& transactionID);
    bool WasGranted(const std::string& transactionID) const;
    /// True if the store has already delivered this payment, and the player has got the product or will get it.
    bool KnowsPayment(const std::string& productID, const std::string& transactionID) const;
    void CheckIfPurchaseDisablesAds();
    void PurchaseBundle(const BundleData& bundle);

    /// False if the offer contains more copies of a card than the player can still use. Such an offer must not be sold.
    static bool CanUseCards(const BundleData& offer);
    /// `stadiumUnlockedCount`: the `Order` of the stadium that the player has unlocked. Returns null if there is no offer for this stadium.
    static Ref<RewardOfferData> GetRewardOfferForNewStadiumUnlock(int stadiumUnlockedCount);
    void AddRewardedOfferBundle(const RewardOfferData& offer);
    DateTime GetEndTimeForBundle(const BundleData& bundle) const;
    std::vector<Ref<RewardOfferData>> GetAvailableRewardOffers() const;
    void RemoveRewardedOfferBundle(const BundleData& bundle, bool hasExpired);
    std::vector<Ref<SpecialOfferData>> GetSpecialOffersForSale() const;
    void RecordShownUpsell(const SpecialOfferData& offer);
    void RecordShownRewardOfferUpsell(const RewardOfferData& offer);
    static Ref<ShopDataModel> CreateExampleDataModel();

    /// Called with the offers on sale, to load their images. Set by the view module.
    static inline std::function<void(const std::vector<Ref<SpecialOfferData>>&)> SpecialOffersListed;

private:
    void Fields(StoredFields& fields) override;
    std::uint32_t pickCard(int slot, const std::vector<std::uint32_t>& yesterday, const std::vector<std::uint32_t>& placed) const;
    bool fitsSlot(const CardCharacter& card, int slot, const std::vector<std::uint32_t>& yesterday) const;
    static int price(const CardCharacter& card, int tally);
    bool isOnSale(const SpecialOfferData& offer) const;
    void planNextUpsell();

    /// Ids of today's cards, by slot. If the table of cards lacks an id, the id is kept, because a later table may contain the card again.
    std::vector<std::uint32_t> _currentCardsForSale = {1, 1, 1};
};

}
