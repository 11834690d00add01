/*
 * Flattens the rewards of several kit bags into one list. The bags keep their order, and only the
 * cards within a bag are sorted.
 */
#include "logic/gacha/reveal_order.h"
#include "logic/meta/meta_data.h"
#include <algorithm>

namespace Logic {

std::vector<Reveal> InOrderOfReveal(const std::vector<GachaRewardsData>& rewards) {
    std::vector<Reveal> all;
    for (const auto& bag : rewards) {
        if (bag.SoftCurrencyAmount != 0) all.push_back({CardType::Soft, bag.SoftCurrencyAmount, nullptr});
        if (bag.HardCurrencyAmount != 0) all.push_back({CardType::Hard, bag.HardCurrencyAmount, nullptr});
        // Sorting starts after the currencies, because their `Card` is null and the comparison
        // dereferences it.
        const auto firstCard = static_cast<std::ptrdiff_t>(all.size());
        for (const auto& [id, copies] : bag.Cards) all.push_back({CardType::CardCharacter, copies, MetaData::Instance->CardCharacterData.At(id)});
        std::stable_sort(all.begin() + firstCard, all.end(), [](const Reveal& a, const Reveal& b) {
            // The amounts are swapped between the pairs, so rarity ascends but copies descend.
            return std::pair(a.Card->CardRarity, b.Amount) < std::pair(b.Card->CardRarity, a.Amount);
        });
    }
    return all;
}

}
