#pragma once
#include "logic/gacha/gacha_rewards_data.h"
#include "logic/meta/records/cards.h"

namespace Logic {

/// One item from a kit bag, as the reward screen reveals it.
struct Reveal {
    CardType Type = CardType::Soft;
    std::uint32_t Amount = 0;
    /// Null for coins and gems.
    Ref<CardCharacter> Card;
};

/// Returns the items of each entry of `rewards` in this order: coins, gems, common cards, rare cards, epic cards. Within a rarity, the card with the
/// most copies comes first.
std::vector<Reveal> InOrderOfReveal(const std::vector<GachaRewardsData>& rewards);

}
