/*
 * Shortens time texts and turns time spans into countdown texts. `FormatToTimeFormat` works on the
 * characters alone, while the two countdown functions share `countDown` and differ only in how
 * they treat a second unit of 0.
 */
#include "tech/general/time_format_utility.h"

namespace Tech::TimeFormatUtility {

std::string FormatToTimeFormat(const std::string& timeString) {
    const auto colon = timeString.find(':'), day = timeString.find('.');
    // A dot before the first colon ends the days; a dot after it starts the fraction of a second.
    const bool hasDays = day != std::string::npos && colon != std::string::npos && day < colon;
    // With days, the search starts at the colon, so that the dot of the days isn't taken for the
    // fraction.
    std::string text = timeString.substr(0, timeString.find('.', hasDays ? colon : 0));
    if (hasDays) return text.replace(day, 1, "d ");
    text.erase(0, text.find_first_not_of('0'));
    // 00:05:30 has become :05:30 here, so the hours are put back.
    return text.starts_with(':') ? "00" + text : text;
}

static std::string countDown(Engine::TimeSpan span, bool showZero) {
    const auto pair = [&](int first, const char* unit, int second, const char* smaller) {
        std::string text = std::to_string(first) + unit;
        if (second != 0 || showZero) text += " " + std::to_string(second) + smaller;
        return text;
    };
    if (span.Days() >= 1) return pair(span.Days(), "d", span.Hours(), "h");
    if (span.Hours() >= 1) return pair(span.Hours(), "h", span.Minutes(), "m");
    if (span.Minutes() >= 1) return pair(span.Minutes(), "m", span.Seconds(), "s");
    // Adds 1 so that the last second shows 1s instead of 0s; 59 seconds show 60s.
    return std::to_string(span.Seconds() + 1) + "s";
}

std::string TimeSpanToStringFormat(Engine::TimeSpan timeSpan) { return countDown(timeSpan, true); }
std::string MinutesToHoursToDays(Engine::TimeSpan timeSpan) { return countDown(timeSpan, false); }

}
