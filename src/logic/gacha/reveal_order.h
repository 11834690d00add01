#pragma once
#include "logic/gacha/gacha_rewards_data.h"
#include "logic/meta/records/cards.h"

namespace Logic {

/// One item from a kit bag, as it is revealed.
struct Reveal {
    CardType Type = CardType::Soft;
    std::uint32_t Amount = 0;
    /// Null for coins and gems.
    Ref<CardCharacter> Card;
};

/// For each bag: coins and gems, then cards by rarity, common ones first, and within a rarity the most copies first.
std::vector<Reveal> InOrderOfReveal(const std::vector<GachaRewardsData>& rewards);

}
