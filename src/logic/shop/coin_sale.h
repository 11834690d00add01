#pragma once

namespace Logic {

struct SoftCurrencyData;

/// Decides whether the shop sells coins for gems. Gems cost real money, so coins aren't offered while kit bags give more coins for the same gems.
namespace CoinSale {

/// True if packs of coins give more coins per gem than any kit bag on sale guarantees. If false, players who need coins are sent to the kit bags.
bool IsOn();
/// False if the pack isn't offered, because it doesn't contain more coins than the player's next free reward.
bool Has(const SoftCurrencyData& pack);

}

}
