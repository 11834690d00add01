#pragma once
// Names and functions that all saved models use.
#include "engine/core/clock.h"
#include "engine/core/event.h"
#include "framework/data/data_model.h"
#include "tech/general/date_time_utility.h"

namespace Logic {

using Engine::DateTime;
using Engine::Ref;
using Engine::TimeSpan;
using Engine::Clock::LocalNow;
using Engine::Clock::UtcNow;
using OrvaneFramework::BaseDataModel;
using OrvaneFramework::IDataModel;
using OrvaneFramework::IDeserialiser;
using OrvaneFramework::ISerialiser;
using OrvaneFramework::ReadCallback;
using OrvaneFramework::WriteCallback;
namespace DateTimeUtility = Tech::DateTimeUtility;

/// Returns an empty string if the value is null.
inline std::string ReadText(IDeserialiser& deserialiser, const char* name) {
    return deserialiser.ReadString(name).value_or("");
}

/// Writes a list of records. `write` is called with each record and its writer.
template <class List, class Write> void WriteRecords(ISerialiser& serialiser, const List& records, Write write, const char* name) {
    std::vector<WriteCallback> callbacks;
    for (const auto& record : records) callbacks.push_back([&record, &write](ISerialiser& writer) { write(record, writer); });
    serialiser.WriteSerializableArray(callbacks, name);
}

/// Reads a date of the form "yyyy-MM-dd HH:mm:ss". Returns `DateTime::Min()`, which means "none", if the date is null or invalid.
inline DateTime ReadDate(IDeserialiser& deserialiser, const char* name) {
    return DateTimeUtility::FromFormattedPHPString(ReadText(deserialiser, name));
}

/// Returns the next midnight after `now`, plus the seconds of `now`: 15:20:30 gives 00:00:30.
inline DateTime ComingMidnight(DateTime now) {
    const auto lastHour = now + TimeSpan::FromHours(23 - now.Hour());
    return lastHour + TimeSpan::FromMinutes(60 - lastHour.Minute());
}

}
