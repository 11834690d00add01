#pragma once

namespace Logic {

struct SoftCurrencyData;

/// Selling coins for gems. Gems cost real money, so coins aren't offered while kit bags give more coins for the same gems.
namespace CoinSale {

/// True if a pack gives more coins per gem than every kit bag on sale guarantees. If false, players who need coins are sent to the kit bags.
bool IsOn();
/// False if the pack isn't offered, because it doesn't contain more coins than the next free reward.
bool Has(const SoftCurrencyData& pack);

}

}
