/*
 * Converts between calendar fields, text and `Ticks`, which counts units of 100 ns from the start
 * of year 1. The constructor checks the fields and computes the ticks; `Year`, `Month` and `Day`
 * go back through `dateOf`. `ToText` and `Parse` both read their pattern with `walk`, so they
 * share the placeholder letters, and `Parse` leaves the check of the date to the constructor.
 */
#include "engine/core/date_time.h"
#include <chrono>
#include <stdexcept>

namespace Engine {

namespace {

constexpr std::int64_t TicksPerDay = 86400 * TimeSpan::PerSecond;
constexpr int DaysToEpoch = 719162; // days from year 1 to 1970

std::chrono::year_month_day dateOf(std::int64_t ticks) {
    // The division drops the time of day. It rounds toward zero, so the ticks must not be
    // negative.
    return std::chrono::sys_days(std::chrono::days(ticks / TicksPerDay - DaysToEpoch));
}

// Pads with zeros but never shortens: 7 with a count of 2 gives "07", 2024 with a count of 1 stays
// "2024".
std::string digits(std::int64_t value, std::size_t count) {
    std::string text = std::to_string(value);
    return text.size() < count ? std::string(count - text.size(), '0') + text : text;
}

/// Splits a pattern: calls `take` for each run of a placeholder letter, such as "yyyy", and `keep` for each other character.
template <class Take, class Keep> bool walk(std::string_view pattern, Take take, Keep keep) {
    for (std::size_t i = 0; i < pattern.size();) {
        const char c = pattern[i];
        if (std::string_view("yMdHhmsf").find(c) == std::string_view::npos) {
            if (!keep(c)) return false;
            ++i;
            continue;
        }
        std::size_t end = i;
        while (end < pattern.size() && pattern[end] == c) ++end;
        if (!take(c, end - i)) return false;
        i = end;
    }
    return true;
}

}

std::string TimeSpan::ToText() const {
    const std::int64_t ticks = Ticks < 0 ? -Ticks : Ticks;
    const std::int64_t seconds = ticks / PerSecond;
    std::string text = Ticks < 0 ? "-" : "";
    // Days appear only from 24 hours on: 90,000 seconds give "1.01:00:00".
    if (seconds >= 86400) text += std::to_string(seconds / 86400) + ".";
    text += digits(seconds / 3600 % 24, 2) + ":" + digits(seconds / 60 % 60, 2) + ":" + digits(seconds % 60, 2);
    if (ticks % PerSecond) text += "." + digits(ticks % PerSecond, 7);
    return text;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                           std::chrono::day(static_cast<unsigned>(day))};
    // `ok` refuses days such as 30 February, but it accepts year 0 and years after 9999, so the
    // year needs its own check.
    if (!date.ok() || year < 1 || year > 9999 || hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59)
        throw std::out_of_range("There is no such date and time");
    // 1 January of year 1 is day -719162 counted from 1970, so the sum is 0 and its midnight has 0
    // ticks.
    const std::int64_t days = std::chrono::sys_days(date).time_since_epoch().count() + DaysToEpoch;
    Ticks = days * TicksPerDay + (hour * 3600LL + minute * 60 + second) * TimeSpan::PerSecond;
}

int DateTime::Year() const { return static_cast<int>(dateOf(Ticks).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(dateOf(Ticks).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(dateOf(Ticks).day())); }

DateTime DateTime::operator+(TimeSpan span) const {
    std::int64_t sum;
    // A sum overflows only if both operands have the same sign, so the sign of the span tells
    // which limit was passed. The clamp below handles sums that fit into 64 bits but lie outside
    // the range of dates.
    if (__builtin_add_overflow(Ticks, span.Ticks, &sum)) return span.Ticks < 0 ? Min() : Max();
    return DateTime(std::clamp(sum, Min().Ticks, Max().Ticks));
}

std::string DateTime::ToText(std::string_view pattern) const {
    std::string text;
    const auto take = [&](char letter, std::size_t count) {
        switch (letter) {
        case 'y': text += digits(count == 2 ? Year() % 100 : Year(), count); break;
        case 'M': text += digits(Month(), count); break;
        case 'd': text += digits(Day(), count); break;
        case 'H': text += digits(Hour(), count); break;
        // Hours 0 and 12 both give 12, and 13 gives 1.
        case 'h': text += digits(Hour() % 12 ? Hour() % 12 : 12, count); break;
        case 'm': text += digits(Minute(), count); break;
        case 's': text += digits(Second(), count); break;
        // Cuts the fraction instead of rounding it: 1,290,000 ticks give "1" for "f" and "129" for
        // "fff".
        default: text += digits(Ticks % TimeSpan::PerSecond, 7).substr(0, count);
        }
        return true;
    };
    walk(pattern, take, [&](char c) {
        text += c;
        return true;
    });
    return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text, std::string_view pattern) {
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    std::int64_t fraction = 0;
    const auto take = [&](char letter, std::size_t count) {
        // Reads exactly as many digits as the pattern has letters. With the pattern "d", the text
        // "12" leaves "2" over, and the check for remaining text then fails.
        if (text.size() < count) return false;
        int value = 0;
        for (std::size_t i = 0; i < count; ++i) {
            if (text[i] < '0' || text[i] > '9') return false;
            value = value * 10 + text[i] - '0';
        }
        text.remove_prefix(count);
        switch (letter) {
        case 'y': year = count == 2 ? 2000 + value : value; break;
        case 'M': month = value; break;
        case 'd': day = value; break;
        case 'H':
        case 'h': hour = value; break;
        case 'm': minute = value; break;
        case 's': second = value; break;
        default:
            fraction = value;
            // Scales the digits to ticks: "25" for "ff" becomes 2,500,000, a quarter of a second.
            for (std::size_t i = count; i < 7; ++i) fraction *= 10;
        }
        return true;
    };
    const bool fits = walk(pattern, take, [&](char c) {
        if (text.empty() || text.front() != c) return false;
        text.remove_prefix(1);
        return true;
    });
    if (!fits || !text.empty()) return {};
    try {
        // Digits that fit the pattern can still form an impossible date, such as month 13; the
        // constructor's exception then becomes nullopt.
        return DateTime(year, month, day, hour, minute, second) + TimeSpan{fraction};
    } catch (const std::out_of_range&) {
        return {};
    }
}

}
