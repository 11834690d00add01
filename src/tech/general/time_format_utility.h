#pragma once
#include "engine/core/date_time.h"
#include <string>

/// Count-downs as a player reads them.
namespace Tech::TimeFormatUtility {

/// Tidies the text of a span: 00:05:30.12 gives 00:05:30, 05:30:00 gives 5:30:00. A span of a day or more keeps its days.
std::string FormatToTimeFormat(const std::string& timeString);
/// The two largest units: 1d 1h, 2m 0s; the last second shows 1s.
std::string TimeSpanToStringFormat(Engine::TimeSpan timeSpan);
/// The same without a second unit of 0: 2m.
std::string MinutesToHoursToDays(Engine::TimeSpan timeSpan);

}
