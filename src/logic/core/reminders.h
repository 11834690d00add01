#pragma once
#include "logic/meta/meta_data.h"

namespace Logic {

/// All that the phone may remind of, in the order of their table. `GachaManager` plans those about bags, `CampaignDataModel` those about cups, and
/// `LocalNotificationScheduler` all others.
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

/// None when the table that came from outside is too short for it: then nobody is reminded.
inline const LocalNotificationData* RowOf(Reminder reminder) {
    const auto& rows = MetaData::Instance->AllLocalNotifications;
    const auto place = static_cast<std::size_t>(reminder);
    return place < rows.size() ? rows[place].get() : nullptr;
}

/// `RowOf`, but none if the notification would be untrue for this player whenever it appears.
const LocalNotificationData* RowToSchedule(Reminder reminder);
}
