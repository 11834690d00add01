/*
 * Turns numbers and match results into short display text. The currency functions for other number
 * types convert their amount and share the 64-bit version.
 */
#include "tech/general/game_text.h"
#include "engine/core/text.h"

namespace Tech {

std::string CurrencyFormatUtility::IntToThousandsAndMillions(std::int64_t amount) {
    // Negative amounts also end here and are never shortened: -5000 gives "-5000".
    if (amount < 1000) return std::to_string(amount);
    const bool millions = amount >= 1'000'000;
    // Millions get a decimal only from a remainder of 50,000, so 1,049,999 gives "1m". Thousands
    // get one for any remainder, such as 300 in 12,300.
    const bool decimal = millions ? amount % 1'000'000 >= 50'000 : amount % 1000 != 0;
    const float value = static_cast<float>(amount) / (millions ? 1'000'000.0f : 1000.0f);
    return Engine::ToText(static_cast<double>(value), decimal ? 1 : 0) + (millions ? "m" : "k");
}

std::string CurrencyFormatUtility::FloatToThousandsAndMillions(float amount) {
    // The limits lie within the 64-bit range, because converting a larger float is undefined. The
    // cast cuts the fraction.
    return IntToThousandsAndMillions(static_cast<std::int64_t>(std::clamp(amount, -9e18f, 9e18f)));
}
std::string CurrencyFormatUtility::UIntToThousandsAndMillions(std::uint32_t amount) { return IntToThousandsAndMillions(amount); }
std::string CurrencyFormatUtility::AddThousandAndMillionsCommas(std::int64_t amount) { return Engine::WithCommas(amount); }

std::string RoundTextUtility::GetRoundText(int round) {
    static constexpr const char* suffixes[] = {"th", "st", "nd", "rd"};
    const int last = round % 10;
    // Numbers ending in 10 to 19 take "th": 112 / 10 % 10 is 1, so 112 gives "112th", but 22 gives
    // "22nd".
    const bool teen = round > 9 && round / 10 % 10 == 1;
    return std::to_string(round) + (!teen && last >= 1 && last <= 3 ? suffixes[last] : "th");
}

std::string WinLossRecordUtility::WinLossRecordToString(const std::vector<bool>& record, int totalMatches, int displayedWinLossResultsSize) {
    // Negative limits become 0 before the cast, which would otherwise turn them into huge counts.
    const auto count = std::min(static_cast<std::size_t>(std::max(0, std::min(displayedWinLossResultsSize, totalMatches))), record.size());
    std::string text;
    // Runs backwards, because `record` starts with the latest result: {true, false, false} gives
    // "LLW".
    for (std::size_t i = count; i-- > 0;) text += record[i] ? 'W' : 'L';
    return text.empty() ? "N/A" : text;
}

}
