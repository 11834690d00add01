#include "logic/notifications/campaign_reminders.h"
#include "engine/core/language.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/notifications/local_notifications.h"
#include "logic/notifications/reminders.h"
#include "logic/screens/models/screen_models.h"

namespace Logic::CampaignReminders {

namespace {

/// The time at which the last match ended. Kept until the app ends. Not part of a data model, because a load can replace the data models.
struct LastCampaignMatch : EmptyScreenModel {
    std::optional<DateTime> End; // UTC; `nullopt`: no match has ended since the start of the app
};

Ref<LastCampaignMatch> lastMatch() { return Globals::ScreenModels->GetDataModel<LastCampaignMatch>(); }

}

void MatchEnded() {
    lastMatch()->End = UtcNow();
    Schedule();
}

void Schedule() {
    if (!Globals::LocalNotificationHandler) return;
    for (const auto reminder : {Reminder::CampaignTomorrow, Reminder::CampaignInThreeDays, Reminder::CampaignBagWon})
        if (const auto* row = RowOf(reminder)) Globals::LocalNotificationHandler->CancelNotification(static_cast<int>(row->ID));

    const auto progress = Saved<CampaignDataModel>();
    const auto campaign = progress->GetPlayersCampaign();
    const auto next = progress->GetNextCampaignLevelData();
    // Until the current campaign has begun for this player, his runs don't count for it.
    if (!next || campaign->ID != progress->ActiveCampaignID || !progress->HasShownInitialCampaignLaunch) return;

    const auto left = static_cast<std::int64_t>(next->Target) - progress->CurrentTotalRuns;
    const std::map<std::string, std::string> values{{"{name}", Engine::Language::Get(campaign->Name)}, {"{runs}", std::to_string(left)}};
    if (left <= 0) {
        if (const auto* row = RowToSchedule(Reminder::CampaignBagWon)) Remind(*row, TimeSpan::FromMinutes(row->Delay), values);
        return;
    }
    const auto played = lastMatch()->End;
    if (!played) return;
    for (const auto reminder : {Reminder::CampaignTomorrow, Reminder::CampaignInThreeDays}) {
        const auto* row = RowToSchedule(reminder);
        if (!row) continue;
        const auto time = *played + TimeSpan::FromMinutes(row->Delay);
        if (UtcNow() < time && time < CampaignDataModel::EndOf(*campaign)) Remind(*row, time - UtcNow(), values);
    }
}

}
