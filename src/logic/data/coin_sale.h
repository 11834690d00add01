#pragma once

namespace Logic {

struct SoftCurrencyData;

/// Coins for gems. Gems cost money, so nobody is offered coins that he gets for less beside them.
namespace CoinSale {

/// Only while the best pack brings more coins for a gem than each kit bag on sale surely does. Else whoever needs coins is led to the bags.
bool IsOn();
/// Not what the next free gift brings.
bool Has(const SoftCurrencyData& pack);

}

}
