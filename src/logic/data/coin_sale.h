#pragma once

namespace Logic {

struct SoftCurrencyData;

/// The sale of coins for gems. Gems cost real money, so coins aren't offered while kit bags give more of them for the same gems.
namespace CoinSale {

/// True if the best pack gives more coins per gem than each kit bag on sale is guaranteed to. Otherwise, players who need coins are sent to the bags.
bool IsOn();
/// False for packs that don't contain more coins than the next free reward.
bool Has(const SoftCurrencyData& pack);

}

}
