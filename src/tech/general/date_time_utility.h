#pragma once
#include "engine/core/date_time.h"
#include <string>

/// Date formats of the web service, the data tables and file names.
namespace Tech::DateTimeUtility {

using Engine::DateTime;

std::string ToFileSafeDateFormat(DateTime dateTime);     // day, month and year: 05_03_2027
std::string ToFileSafeTimeFormat(DateTime dateTime);     // hour, minute and second: 07_08_09
std::string ToFileSafeDateTimeFormat(DateTime dateTime); // date and time: 05_03_2027__07_08_09
std::string GetCurrentDateInFileSafeFormatForUTC();
std::string GetCurrentTimeInFileSafeFormatForUTC();
std::string GetCurrentDateInFileSafeFormatForLocalTime();
std::string GetCurrentTimeInFileSafeFormatForLocalTime();

/// Returns the time in the format "yyyy-MM-dd HH:mm:ss".
std::string FormatToPHPString(DateTime dateTime);
/// If the text can't be read, logs a warning and returns `DateTime::Min()`, which means "no date".
DateTime FromFormattedPHPString(const std::string& text);
/// Reads a date in the format of the data tables, "dd/MM/yyyy".
DateTime FromDateTimeFormatMetaDataFormat(const std::string& text);
DateTime FromDateTimeFormat(const std::string& text, const std::string& format);

/// True if the time is in the last second of year 9999, which means "never".
bool IsMaxDateTime(DateTime dateTime);

}
