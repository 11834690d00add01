/*
 * Stores box contents as records and hands them to the player. GiveRewards books the currencies
 * first and then the cards, while SetupBundleRewards builds one combined set of contents from a
 * bundle and an optional kit bag. That set goes to InstantBox::Give and then to InstantBox::Show,
 * so both work with the same contents.
 */
#include "logic/gacha/gacha_rewards_data.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/instant_box.h"
#include "logic/meta/meta_data.h"

namespace Logic {

void GachaRewardsData::Serialise(ISerialiser& serialiser) const {
    serialiser.WriteUInt(SoftCurrencyAmount, "SoftCurrencyAmount");
    serialiser.WriteUInt(HardCurrencyAmount, "HardCurrencyAmount");
    const auto write = [](const GachaRewardCard& card, ISerialiser& writer) {
        writer.WriteUInt(card.CardID, "CardID");
        writer.WriteUInt(card.NumberOfCards, "NumberOfCards");
    };
    WriteRecords(serialiser, Cards, write, "Cards");
}

void GachaRewardsData::Desrialise(IDeserialiser& deserialiser) {
    SoftCurrencyAmount = deserialiser.ReadUInt("SoftCurrencyAmount");
    HardCurrencyAmount = deserialiser.ReadUInt("HardCurrencyAmount");
    // The reader below appends, so cards from before the call must go first.
    Cards.clear();
    deserialiser.ReadDeserialisableArray(
        [this](IDeserialiser& reader) {
            const auto id = reader.ReadUInt("CardID");
            Cards.push_back({id, reader.ReadUInt("NumberOfCards")});
        },
        "Cards");
}

static void giveCurrency(ConsumableType type, std::uint32_t amount, const std::string& name, bool log, const std::string& placement) {
    // Runs for an amount of 0 too; just the analytics entry is left out then.
    Globals::ConsumablesManager->AddConsumable(type, static_cast<int>(amount), true);
    if (amount > 0 && log) AnalyticsUtility::LogEarnVirtualCurrency(type, name, amount, placement);
}

void GachaRewardsData::GiveRewards(const GachaRewardsData& rewards, const std::string& analyticsBoxName, bool logAnalytics,
                                   const std::string& placement) {
    giveCurrency(ConsumableType::HardCurrency, rewards.HardCurrencyAmount, analyticsBoxName, logAnalytics, placement);
    giveCurrency(ConsumableType::SoftCurrency, rewards.SoftCurrencyAmount, analyticsBoxName, logAnalytics, placement);
    Engine::Errors errors; // if a card is unknown, the player must still get the other cards
    const auto cards = Saved<CardsDataModel>();
    for (const auto& card : rewards.Cards) {
        errors.Attempt([&] {
            // The lookup comes before AddCards, so an unknown id throws here and never reaches the
            // player's cards.
            const auto id = MetaData::Instance->CardCharacterData.At(card.CardID)->ID;
            cards->AddCards(id, static_cast<int>(card.NumberOfCards));
            if (logAnalytics) AnalyticsUtility::LogEarnCards(id, analyticsBoxName, card.NumberOfCards, placement);
        });
    }
    // Waits until the loop is done. With card 2, an unknown card and card 38, both 2 and 38 are
    // attempted before the error goes to the caller.
    errors.Rethrow();
}

void GachaRewardsData::SetupBundleRewards(const BundleData& bundle, const std::string&, FrontEndScreenType fromScreen) {
    const bool hasKitBag = bundle.KitBagIndex != 0;
    const auto level = StadiumsDataModel::PlayerLevel();
    const auto bag = GachaFactory::CreateGacha(hasKitBag ? bundle.KitBagType : BoxTypes::Offer, level, *Saved<CardsDataModel>());
    // Without a kit bag, a box of type Offer serves as the opened box, but nothing is drawn from
    // it: the rewards start empty and hold just what the bundle adds below.
    auto opened = hasKitBag ? InstantBox::Draw({bag}, level) : InstantBox::Opened{{bag}, {}};
    auto& rewards = opened.Rewards;
    // If the bag drew 300 coins and 5 gems, a bundle with 1000 coins and 50 gems gives 1300 coins
    // and 50 gems. A bundle without gems leaves the bag's 5.
    if (bundle.SoftCurrency > 0) rewards.SoftCurrencyAmount += static_cast<std::uint32_t>(bundle.SoftCurrency);
    if (bundle.HardCurrency > 0) rewards.HardCurrencyAmount = static_cast<std::uint32_t>(bundle.HardCurrency);
    if (bundle.CardID != 0) rewards.Cards.push_back({bundle.CardID, bundle.CardQuantity});
    InstantBox::Give(opened, "Store_" + Engine::NameOf(bundle.Type), [&] { Saved<ShopDataModel>()->PurchaseBundle(bundle); });
    InstantBox::Show(opened, fromScreen);
}

}
