#include "logic/notifications/reminders.h"
#include "engine/core/text.h"
#include "logic/core/build_info.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/notifications/local_notifications.h"

namespace Logic {

const LocalNotificationData* RowToSchedule(Reminder reminder) {
    // The standard edition doesn't remind players who have moved to the partner edition. In the partner edition, `Migrated` means that the player has
    // come from the standard edition.
    if (!BuildInfo::IsKesuBuild() && Saved<PlayerDataModel>()->Migrated) return nullptr;
    // Until his first match is over, a player has neither kit bags nor a league.
    if (reminder != Reminder::Churn && !Saved<OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete()) return nullptr;
    return RowOf(reminder);
}

void Remind(const LocalNotificationData& row, TimeSpan delay, const std::map<std::string, std::string>& values) {
    std::string title = row.Title(), text = row.Description();
    for (const auto& [placeholder, value] : values) {
        title = Engine::Replaced(title, placeholder, value);
        text = Engine::Replaced(text, placeholder, value);
    }
    Globals::LocalNotificationHandler->SetNotification(static_cast<int>(row.ID), delay, title, text, {});
}

}
