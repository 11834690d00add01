#pragma once
#include "logic/meta/meta_data.h"
#include <map>

namespace Logic {

/// All reminders, in the order of the table rows. `GachaManager` schedules the reminders about kit bags, `CampaignReminders` the reminders about
/// campaigns, and `LocalNotificationScheduler` all others.
enum class Reminder : std::size_t {
    FreeBagReady,
    BagReady,
    BagForgotten,
    Churn,
    LeagueEnded,
    LeagueEndsIn12Hours,
    LeagueEndsIn4Hours,
    CampaignTomorrow,
    CampaignInThreeDays,
    CampaignBagWon,
    MatchLeftRunning,
    FreeReward,
    RewardStack
};

/// Null if a remote table lacks the row of this reminder. The reminder is then never shown.
inline const LocalNotificationData* RowOf(Reminder reminder) {
    const auto& rows = MetaData::Instance->AllLocalNotifications;
    const auto place = static_cast<std::size_t>(reminder);
    return place < rows.size() ? rows[place].get() : nullptr;
}

/// Like `RowOf`, but also null if the reminder doesn't apply to this player.
const LocalNotificationData* RowToSchedule(Reminder reminder);

/// Schedules the notification of a row. `values` replace placeholders in its texts: {{"{runs}", "40"}}
void Remind(const LocalNotificationData& row, TimeSpan delay, const std::map<std::string, std::string>& values = {});
}
