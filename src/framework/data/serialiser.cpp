/*
 * Converts dates to text and back with one pattern shared by both directions.
 */
#include "framework/data/serialiser.h"
#include "tech/general/log.h"

namespace OrvaneFramework::SerialisationUtility {

// After a change here, dates stored earlier may fail to parse and become the default.
static constexpr const char* Pattern = "MM/dd/yyyy HH:mm:ss";

std::string GetInvariantCultureSerializableForm(DateTime dateTime) { return dateTime.ToText(Pattern); }

DateTime GetDateTimeFromSerialisedString(const NullableText& text, DateTime defaultDateTime) {
    if (const auto parsed = DateTime::Parse(text.value_or(""), Pattern)) return *parsed;
    Tech::Log::Error("Failed to parse DateTime for invariant date time: " + text.value_or(""));
    return defaultDateTime;
}

}
