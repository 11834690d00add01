#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace Tech {

/// Formats amounts of coins, gems and other currencies.
namespace CurrencyFormatUtility {
/// 999, 1k, 12.3k, 1.5m
std::string IntToThousandsAndMillions(std::int64_t amount);
std::string FloatToThousandsAndMillions(float amount);
std::string UIntToThousandsAndMillions(std::uint32_t amount);
/// 1,234,567
std::string AddThousandAndMillionsCommas(std::int64_t amount);
}

namespace RoundTextUtility {
/// 1st, 2nd, 13th
std::string GetRoundText(int round);
}

/// Tags that text widgets replace by icons.
namespace RichTextIconUtility {
inline std::string GetSoftCurrencyIcon() { return "<sprite=\"soft_currency_icon\" index=0>"; }
inline std::string GetHardCurrencyIcon() { return "<sprite=\"hard_currency_icon\" index=0>"; }
}

namespace WinLossRecordUtility {
/// Returns the latest results as "WLW" (won, lost, won), the latest one last; "N/A" if there are none. `record` has the latest result first.
std::string WinLossRecordToString(const std::vector<bool>& record, int totalMatches, int displayedWinLossResultsSize = 10);
}

}
