/*
 * Converts times to and from text with fixed patterns. Reading tries one or more patterns, and
 * text that fits none is logged and becomes `DateTime::Min()`, so callers have to check for that
 * value instead of catching an error.
 */
#include "tech/general/date_time_utility.h"
#include "engine/core/clock.h"
#include "tech/general/log.h"

namespace Tech::DateTimeUtility {

using Engine::Clock::LocalNow;
using Engine::Clock::UtcNow;

// Underscores replace slashes and colons, which Windows forbids in file names. The day comes
// first, so names don't sort by date: 05_03_2027 sorts before 06_01_2027.
std::string ToFileSafeDateFormat(DateTime dateTime) { return dateTime.ToText("dd_MM_yyyy"); }
std::string ToFileSafeTimeFormat(DateTime dateTime) { return dateTime.ToText("HH_mm_ss"); }
std::string ToFileSafeDateTimeFormat(DateTime dateTime) { return dateTime.ToText("dd_MM_yyyy__HH_mm_ss"); }
std::string GetCurrentDateInFileSafeFormatForUTC() { return ToFileSafeDateFormat(UtcNow()); }
std::string GetCurrentTimeInFileSafeFormatForUTC() { return ToFileSafeTimeFormat(UtcNow()); }
std::string GetCurrentDateInFileSafeFormatForLocalTime() { return ToFileSafeDateFormat(LocalNow()); }
std::string GetCurrentTimeInFileSafeFormatForLocalTime() { return ToFileSafeTimeFormat(LocalNow()); }

std::string FormatToPHPString(DateTime dateTime) { return dateTime.ToText("yyyy-MM-dd HH:mm:ss"); }

// The first pattern that fits wins.
DateTime FromFormattedPHPString(const std::string& text) {
    // The web service can omit the time, use the ISO format, or put the month first.
    for (const char* form : {"yyyy-MM-dd HH:mm:ss", "yyyy-MM-ddTHH:mm:ss", "yyyy-MM-ddTHH:mm:ssZ", "yyyy-MM-dd", "MM/dd/yyyy HH:mm:ss"})
        if (const auto parsed = DateTime::Parse(text, form)) return *parsed;
    Log::Warning("Failed to parse PHP string to Date Time: " + text);
    return DateTime::Min();
}

// The day comes first here: "03/05/2027" is 3 May, while `FromFormattedPHPString` reads
// "03/05/2027 10:00:00" as March 5.
DateTime FromDateTimeFormatMetaDataFormat(const std::string& text) { return FromDateTimeFormat(text, "dd/MM/yyyy"); }

DateTime FromDateTimeFormat(const std::string& text, const std::string& format) {
    if (const auto parsed = DateTime::Parse(text, format)) return *parsed;
    Log::Warning("Failed to parse date time string " + text + " with format " + format);
    return DateTime::Min();
}

// Compares whole seconds, so that a maximum that lost its fraction when it was written as text
// still matches.
bool IsMaxDateTime(DateTime dateTime) { return DateTime::Max().Ticks / Engine::TimeSpan::PerSecond == dateTime.Ticks / Engine::TimeSpan::PerSecond; }

}
