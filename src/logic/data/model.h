#pragma once
// What every saved model includes.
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

/// A missing text is read as an empty one.
inline std::string ReadText(IDeserialiser& deserialiser, const char* name) {
    return deserialiser.ReadString(name).value_or("");
}

/// A list of records; `write` gets each with the writer.
template <class List, class Write> void WriteRecords(ISerialiser& serialiser, const List& records, Write write, const char* name) {
    std::vector<WriteCallback> callbacks;
    for (const auto& record : records) callbacks.push_back([&record, &write](ISerialiser& writer) { write(record, writer); });
    serialiser.WriteSerializableArray(callbacks, name);
}

/// A date of the form "yyyy-MM-dd HH:mm:ss"; an unreadable or missing one is the first moment, "none".
inline DateTime ReadDate(IDeserialiser& deserialiser, const char* name) {
    return DateTimeUtility::FromFormattedPHPString(ReadText(deserialiser, name));
}

/// The next midnight of the given clock, a few seconds past it: the seconds of `now` are kept.
inline DateTime ComingMidnight(DateTime now) {
    const auto lastHour = now + TimeSpan::FromHours(23 - now.Hour());
    return lastHour + TimeSpan::FromMinutes(60 - lastHour.Minute());
}

}
