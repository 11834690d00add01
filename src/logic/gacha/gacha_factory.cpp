#include "logic/gacha/gacha_factory.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/gacha/subtractive_random.h"
#include "logic/meta/meta_data.h"
#include "tech/general/log.h"
#include "tech/general/random.h"

namespace Logic {

using Tech::Random::NextInt;
using Tech::Random::NextUInt;
using IDs = std::vector<std::uint32_t>;

namespace GachaFactory {

/// Uses the kit bag for this stadium level. If there is none, uses the last kit bag of the type.
static GachaData create(BoxTypes boxType, int stadiumLevel, const std::string* skinName) {
    Ref<Box> chosen;
    for (const auto& box : MetaData::Instance->AllBoxes) {
        if (box->BoxType != boxType || (skinName && box->BoxSkin != *skinName)) continue;
        chosen = box;
        if (static_cast<int>(box->LevelOrder) == stadiumLevel) break;
    }
    if (!chosen) {
        Tech::Log::Error("Failed to find box!");
        throw std::invalid_argument("Unable to find box of type " + Engine::NameOf(boxType) + " for stadium level " +
                                    std::to_string(stadiumLevel));
    }
    Tech::Log::Info("GachaFactory.CreateGacha => Box " + std::to_string(chosen->ID));
    return {chosen->ID};
}

GachaData CreateGacha(BoxTypes boxType, int stadiumLevel, const CardsDataModel&) {
    return create(boxType, stadiumLevel, nullptr);
}

GachaData CreateGacha(BoxTypes boxType, int stadiumLevel, const std::string& skinName) {
    return create(boxType, stadiumLevel, &skinName);
}

/// Shuffles the table rows with a stored seed, and returns the next row's type. The seed changes only after a whole cycle, so no row is used twice in
/// a cycle.
BoxTypes NextWon(const GachaDataModel& boxes) {
    SubtractiveRandom random(static_cast<std::int32_t>(boxes.GachaHash));
    std::vector<std::pair<std::int32_t, BoxTypes>> cycle;
    for (const auto& row : MetaData::Instance->AllBoxCycles) cycle.emplace_back(random.Next(), row->BoxType);
    std::ranges::stable_sort(cycle, {}, &std::pair<std::int32_t, BoxTypes>::first);
    return cycle.at(boxes.CurrentGachaCycleIndex()).second;
}

/// Returns random numbers of common, rare and epic cards.
static std::array<int, 3> rollCounts(const Box& box) {
    const double bonus = LeagueDataModel::RecordOf(Saved<LeagueDataModel>()->LeagueID).Bonus;
    const auto withBonus = [bonus](std::uint32_t count) { return static_cast<int>(count) + static_cast<int>(std::ceil(bonus * count)); };
    const auto guaranteed = box.TotalRare + box.TotalEpic;
    int common = 0, rare = withBonus(box.TotalRare), epic = withBonus(box.TotalEpic);
    for (int left = withBonus(box.Total > guaranteed ? box.Total - guaranteed : 0); left > 0; --left) {
        const int roll = NextInt(0, 100); // 1 %: epic, 4 %: rare
        ++(roll == 0 ? epic : roll < 5 ? rare : common);
    }
    return {common, rare, epic};
}

static IDs possibleCards(CardRarity rarity, int level) {
    constexpr std::uint32_t firstSpecialCard = 90; // players can't own special cards, such as `CardsDataModel::EventBatter`
    IDs ids;
    for (const auto& card : MetaData::Instance->AllCardCharacterData)
        if (card->CardRarity == rarity && card->CardUnlockLevel <= level && card->ID < firstSpecialCard) ids.push_back(card->ID);
    return ids;
}

/// Returns the card's weight for the random choice. A card with weight 0, such as a card without a row of upgrades, is never chosen.
static int weightOf(std::uint32_t id, const CardsDataModel& cards) {
    const auto* upgrades = MetaData::Instance->CardCharacterUpgradesData.Find(id);
    return upgrades ? (*upgrades)->GetCardUpgradeForLevel(cards.GetCardLevel(id)).CardProbability : 0;
}

/// Removes a random card from the candidates, weighted by `weightOf`, and returns it. nullopt if all weights are 0.
static std::optional<std::uint32_t> draw(IDs& candidates, const CardsDataModel& cards) {
    int sum = 0;
    for (const auto id : candidates) sum += weightOf(id, cards);
    int left = NextInt(0, sum);
    for (auto at = candidates.begin(); at != candidates.end(); ++at) {
        left -= weightOf(*at, cards);
        if (left >= 0) continue;
        const auto id = *at;
        candidates.erase(at);
        return id;
    }
    return {};
}

static IDs selectRandomCards(IDs candidates, int count, const CardsDataModel& cards) {
    IDs picks;
    while (count-- > 0)
        if (const auto id = draw(candidates, cards)) picks.push_back(*id);
    return picks;
}

/// Chooses random cards, at most one of them new to the player. After a new card, chooses only cards that he owns, of any rarity, and one card more
/// than `count`.
static IDs selectCommonRandomCards(IDs candidates, int count, const CardsDataModel& cards) {
    IDs picks, owned;
    for (const auto& [id, card] : cards.OwnedCards) owned.push_back(id);
    bool hasNew = false;
    while (count-- > 0) {
        const auto id = draw(hasNew ? owned : candidates, cards);
        if (!id) continue;
        picks.push_back(*id);
        if (!hasNew && !cards.OwnedCards.Has(*id)) {
            hasNew = true;
            ++count;
        }
        std::erase(owned, *id);
    }
    return picks;
}

/// Distributes the copies randomly among the chosen cards. The player gets only one copy of a new common card.
static void addCards(std::vector<GachaRewardCard>& rewards, const IDs& picks, int copies, CardRarity rarity, const CardsDataModel& cards) {
    std::vector<GachaRewardCard> shares;
    std::vector<std::size_t> growing; // indices of the cards that can get more copies
    for (const auto id : picks) {
        if (rarity != CardRarity::Common || cards.OwnedCards.Has(id)) growing.push_back(shares.size());
        shares.push_back({id, 1});
    }
    int rest = copies - static_cast<int>(picks.size());
    while (!growing.empty()) {
        const int amount = growing.size() == 1 ? rest : NextInt(0, rest);
        const auto place = static_cast<std::size_t>(NextInt(0, static_cast<int>(growing.size())));
        shares[growing[place]].NumberOfCards = static_cast<std::uint32_t>(1 + amount);
        growing.erase(growing.begin() + static_cast<std::ptrdiff_t>(place));
        rest -= amount;
    }
    // Removes cards without copies. There is one if a new card got the only copy, so that nothing was left for the additional card.
    std::erase_if(shares, [](const auto& share) { return share.NumberOfCards == 0; });
    rewards.insert(rewards.end(), shares.begin(), shares.end());
}

static std::vector<GachaRewardCard> getCards(const Box& box, int level, const CardsDataModel& cards) {
    const auto counts = rollCounts(box);
    Tech::Log::Info("GachaFactory.getCards => Common = " + std::to_string(counts[0]) + ", Rare = " + std::to_string(counts[1]) +
                    ", Epic = " + std::to_string(counts[2]));
    std::vector<GachaRewardCard> rewards;
    for (const auto rarity : {CardRarity::Common, CardRarity::Rare, CardRarity::Epic}) {
        const int copies = counts[static_cast<std::size_t>(rarity)];
        if (copies == 0) continue;
        const int kinds = copies < 20 ? 1 : copies < 70 ? 2 : 3;
        const auto select = rarity == CardRarity::Common ? selectCommonRandomCards : selectRandomCards;
        addCards(rewards, select(possibleCards(rarity, level), kinds, cards), copies, rarity, cards);
    }
    std::vector<std::string> texts;
    for (const auto& card : rewards) texts.push_back(std::to_string(card.CardID) + " x " + std::to_string(card.NumberOfCards));
    Tech::Log::Info("GachaFactory.getCards => CardReward = " + Engine::Join(texts, " / "));
    return rewards;
}

GachaRewardsData GetRewards(const Box& box, int level, const CardsDataModel& cards) {
    GachaRewardsData rewards;
    rewards.SoftCurrencyAmount = NextUInt(box.MinSoftCurrency, box.MaxSoftCurrency);
    rewards.HardCurrencyAmount = NextUInt(box.MinHardCurrency, box.MaxHardCurrency);
    rewards.Cards = getCards(box, level, cards);
    return rewards;
}

GachaRewardsData GetCombinedRewards(const std::vector<Ref<Box>>& boxes, int level, const CardsDataModel& cards) {
    Box sum = *boxes.at(0);
    for (std::size_t i = 1; i < boxes.size(); ++i) {
        const auto& box = *boxes[i];
        sum.Total += box.Total;
        sum.TotalEpic += box.TotalEpic;
        sum.TotalRare += box.TotalRare;
        sum.MinSoftCurrency += box.MinSoftCurrency;
        sum.MaxSoftCurrency += box.MaxSoftCurrency;
        sum.MinHardCurrency += box.MinHardCurrency;
        sum.MaxHardCurrency += box.MaxHardCurrency;
    }
    return GetRewards(sum, level, cards);
}

GachaRewardsData OpenStarterGacha(const Box&, int, const CardsDataModel&) {
    return {500, 10, {{2, 1}, {38, 1}}};
}

}

namespace GachaUtility {

static Ref<Box> find(BoxTypes type, int level, const std::string* skinName) {
    for (const auto& box : MetaData::Instance->AllBoxes)
        if (box->BoxType == type && static_cast<int>(box->LevelOrder) == level && (!skinName || box->BoxSkin == *skinName)) return box;
    return {};
}

Ref<Box> GetBox(BoxTypes type, int level) { return find(type, level, nullptr); }
Ref<Box> GetBox(BoxTypes type, int level, const std::string& skinName) { return find(type, level, &skinName); }

Ref<BoxCurrencyData> GetPrice(BoxTypes type, int level) {
    Ref<BoxCurrencyData> best;
    for (const auto& row : MetaData::Instance->AllBoxCurrency)
        if (row->Type == type && std::cmp_less_equal(row->StadiumLevelOrder, level) && (!best || row->StadiumLevelOrder > best->StadiumLevelOrder))
            best = row;
    return best;
}

}

}
