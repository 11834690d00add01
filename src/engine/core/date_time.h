#pragma once
// Times from year 1 to 9999 in ticks of 100 ns, without a time zone. `Min` also means "none", and `Max` "never".
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

struct TimeSpan {
    std::int64_t Ticks = 0;

    static constexpr std::int64_t PerSecond = 10'000'000;
    static constexpr TimeSpan FromSeconds(double seconds) { return {static_cast<std::int64_t>(seconds * PerSecond)}; }
    static constexpr TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static constexpr TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static constexpr TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

    constexpr double TotalSeconds() const { return static_cast<double>(Ticks) / PerSecond; }
    constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }
    constexpr double TotalDays() const { return TotalSeconds() / 86400; }
    /// The components of the span, rounded toward zero: 25 hours are 1 day and 1 hour.
    constexpr int Days() const { return static_cast<int>(Ticks / (86400 * PerSecond)); }
    constexpr int Hours() const { return static_cast<int>(Ticks / (3600 * PerSecond) % 24); }
    constexpr int Minutes() const { return static_cast<int>(Ticks / (60 * PerSecond) % 60); }
    constexpr int Seconds() const { return static_cast<int>(Ticks / PerSecond % 60); }
    /// "hh:mm:ss", preceded by "d." from one day on, and followed by seven decimals if there is a fraction.
    std::string ToText() const;

    constexpr auto operator<=>(const TimeSpan&) const = default;
    constexpr TimeSpan operator+(TimeSpan other) const { return {Ticks + other.Ticks}; }
    constexpr TimeSpan operator-(TimeSpan other) const { return {Ticks - other.Ticks}; }
    constexpr TimeSpan operator-() const { return {-Ticks}; }
};

struct DateTime {
    std::int64_t Ticks = 0;

    DateTime() = default;
    constexpr explicit DateTime(std::int64_t ticks) : Ticks(ticks) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    static constexpr DateTime Min() { return DateTime(0); }
    static constexpr DateTime Max() { return DateTime(3'155'378'975'999'999'999); }

    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return static_cast<int>(Ticks / (3600 * TimeSpan::PerSecond) % 24); }
    int Minute() const { return static_cast<int>(Ticks / (60 * TimeSpan::PerSecond) % 60); }
    int Second() const { return static_cast<int>(Ticks / TimeSpan::PerSecond % 60); }
    /// 0: Sunday, 6: Saturday.
    int DayOfWeek() const { return static_cast<int>((Ticks / (86400 * TimeSpan::PerSecond) + 1) % 7); }
    DateTime Date() const { return DateTime(Ticks - Ticks % (86400 * TimeSpan::PerSecond)); }

    /// Formats the time: replaces each group of the letters y, M, d, H, h, m, s or f, such as "yyyy" or "MM", and copies all other characters.
    std::string ToText(std::string_view pattern) const;
    /// Returns nothing unless each character matches the pattern and the date exists.
    static std::optional<DateTime> Parse(std::string_view text, std::string_view pattern);

    auto operator<=>(const DateTime&) const = default;
    /// The result is clamped to `Min` and `Max`.
    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const { return *this + -span; }
    TimeSpan operator-(DateTime other) const { return {Ticks - other.Ticks}; }
};

}
