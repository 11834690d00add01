#pragma once
#include "logic/gacha/gacha_rewards_data.h"
#include "logic/meta/records/cards.h"

namespace Logic {

/// One thing out of a kit bag, as it is revealed.
struct Reveal {
    CardType Type = CardType::Soft;
    std::uint32_t Amount = 0;
    /// None for money.
    Ref<CardCharacter> Card;
};

/// Money first, then the cards: commons before rare ones, and of each kind most copies first.
std::vector<Reveal> InOrderOfReveal(const std::vector<GachaRewardsData>& rewards);

}
