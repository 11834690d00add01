#pragma once
#include "engine/core/date_time.h"
#include <string>

/// Formats countdowns for players.
namespace Tech::TimeFormatUtility {

/// Simplifies a time span: 00:05:30.12 becomes 00:05:30, 05:30:00 becomes 5:30:00, 1.02:03:04 becomes 1d 02:03:04.
std::string FormatToTimeFormat(const std::string& timeString);
/// Returns the two largest units, such as 1d 1h or 2m 0s. Below a minute, returns only seconds, from 60s down to 1s.
std::string TimeSpanToStringFormat(Engine::TimeSpan timeSpan);
/// Like `TimeSpanToStringFormat`, but omits a second unit of 0: 2m instead of 2m 0s.
std::string MinutesToHoursToDays(Engine::TimeSpan timeSpan);

}
