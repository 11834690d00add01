/*
 * Hands the phone a set of reminders each time the app is paused and withdraws them when it
 * returns. The pause event leads to `schedule`, which takes every delay from a table row, a saved
 * point in time or the running over. `plan` and `scheduleReturn` then drop what doesn't apply or
 * is already too late, and the rest goes through `Globals::LocalNotificationHandler` to the phone.
 * Table rows tie both directions together: a reminder is scheduled and cancelled under its row's
 * `ID`. The global handler must therefore exist before the first pause event arrives.
 */
#include "logic/notifications/local_notification_manager.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/core/services.h"
#include "engine/core/services/notifications.h"
#include "logic/core/build_info.h"
#include "logic/core/edition_settings.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/connection/game_disconnection_handler.h"
#include "logic/notifications/campaign_reminders.h"
#include "logic/notifications/reminders.h"
#include "tech/general/log.h"

namespace Logic {

using Engine::DateTime;
using Engine::TimeSpan;

static Engine::Notifications& phone() { return Engine::Services::Get<Engine::Notifications>(); }

void LocalNotificationManager::Initialise() {
    phone().SetChannel(EditionSettings::StoreID(), "Default Channel", "Generic notifications", true);
    ClearAll();
    CancelAll();
}

void LocalNotificationManager::SetNotification(int id, TimeSpan delay, const std::string& title, const std::string& message,
                                               Engine::Colour smallIconColour) {
    // The phone expects a point in time, so the delay is added to the current UTC time. The log
    // below repeats the same moment in UTC and in local time.
    phone().Schedule(id, title, message, Engine::Clock::UtcNow() + delay, smallIconColour);
    for (const auto& [kind, now] : {std::pair("UTC", Engine::Clock::UtcNow()), {"Local", Engine::Clock::LocalNow()}})
        Tech::Log::Info(std::string(kind) + " Notification : " + title + ": " + message + " | To Show at : " +
                        (now + delay).ToText("yyyy-MM-dd HH:mm:ss") + " Current Time is : " + now.ToText("yyyy-MM-dd HH:mm:ss"));
}

void LocalNotificationManager::CancelAll() { phone().CancelAll(); }
void LocalNotificationManager::ClearAll() { phone().ClearShown(); }
void LocalNotificationManager::CancelNotification(int id) {
    phone().Cancel(id);
    Tech::Log::Info("Cancel Notification: " + std::to_string(id));
}
// Goes by the table and not by what was really scheduled, so it also cancels ids that have nothing
// pending. Rows without `CancelOnReturn` stay pending while the player is in the app.
void LocalNotificationManager::CancelNotifications() {
    for (const auto& row : MetaData::Instance->AllLocalNotifications)
        if (row->CancelOnReturn) CancelNotification(static_cast<int>(row->ID));
}

// ---- scheduling

namespace {

using enum Reminder;

void plan(Reminder reminder, TimeSpan delay) {
    const auto* data = RowToSchedule(reminder);
    // If the time was in the past, the notification would appear immediately, and again each time the app is paused.
    if (data && delay > TimeSpan()) Remind(*data, delay);
}

// Table delays are in minutes. A missing row gives zero, which does no harm, because `plan` finds
// no row either and schedules nothing.
TimeSpan delayOf(Reminder reminder) {
    const auto* data = RowOf(reminder);
    return TimeSpan::FromMinutes(data ? data->Delay : 0);
}

}

std::optional<LocalNotificationScheduler::OverTime> LocalNotificationScheduler::RunningOver() {
    const auto& runner = Globals::ScreenModels->GetDataModel<GameScreenModel>()->GameRunner;
    // The first match never counts as an over that can be lost, so no reminder to return is
    // scheduled for it.
    if (!runner || runner->GameModel.Mode().Type == ModeType::FirstMatchMode) return {};
    const auto* side = dynamic_cast<const LocalSide*>(runner->HumanPlayerView.get());
    if (!side || !side->GameDisconnectionManager || !side->TotalOverTimer || side->TotalOverTimer->IsDeleted()) return {};
    return OverTime{side->TotalOverTimer->RemainingTimeInSeconds(), side->GameDisconnectionManager->TotalSecondsBackgrounded()};
}

// `runningOver` is a parameter so that the scheduler can work without a real match; by default it
// asks the current one.
LocalNotificationScheduler::LocalNotificationScheduler(Engine::Event<bool>& appPaused, std::function<std::optional<OverTime>()> runningOver)
    : _runningOver(std::move(runningOver)) {
    On(appPaused, [this](bool paused) {
        Engine::Console::Write(Engine::LogKind::Info, paused ? "LocalNotificationScheduler => scheduleNotifications"
                                                             : "LocalNotificationScheduler => Clear all notifications");
        if (paused) return schedule();
        Globals::LocalNotificationHandler->CancelNotifications();
        Globals::LocalNotificationHandler->ClearAll();
    });
}

void LocalNotificationScheduler::schedule() const {
    // This delay counts from the moment of leaving. Each pause schedules the same id again and so
    // moves the reminder further away.
    plan(Churn, delayOf(Churn));
    scheduleLeague();
    scheduleReturn();
    const auto now = Engine::Clock::UtcNow();
    const auto rewards = Saved<DailyRewardsDataModel>();
    // Refresh times are points in time, so the delay is what remains: a refresh at 15:00 gives 40
    // minutes at 14:20. If it has already passed, the difference is negative and `plan` drops it.
    plan(FreeReward, rewards->FreeRewardRefreshTime - now);
    plan(RewardStack, rewards->RewardStackRefreshTime - now);
    CampaignReminders::Schedule();
}

void LocalNotificationScheduler::scheduleLeague() {
    const auto league = Saved<LeagueDataModel>();
    if (!league->LeagueState || league->LeagueEndDate == DateTime::Min()) return;
    const auto left = league->LeagueEndDate - Engine::Clock::UtcNow();
    // The row's delay is added here, but subtracted for the two warnings below. With 10 hours
    // left, a warning whose row says 720 minutes would be 2 hours late and is dropped, while one
    // with 240 minutes appears in 6 hours.
    if (league->CurrentMatchesPlayed > 0) plan(LeagueEnded, left + delayOf(LeagueEnded));
    plan(LeagueEndsIn12Hours, left - delayOf(LeagueEndsIn12Hours));
    plan(LeagueEndsIn4Hours, left - delayOf(LeagueEndsIn4Hours));
}

/// Schedules the reminder to return to a running match. The player loses the match if he is away for too long during an over.
void LocalNotificationScheduler::scheduleReturn() const {
    constexpr float Longest = GameDisconnectionHandler::MaximumAllowedBackgroundTimeInSeconds, Delay = 5;
    const auto over = _runningOver();
    const auto* data = RowToSchedule(MatchLeftRunning);
    if (!over || !data) return;
    // Seconds that the player has left when the notification appears.
    const float left = std::min(over->RemainingSeconds, Longest - over->BackgroundSeconds) - Delay;
    // The shorter limit counts: with 60 s left in the over and 30 s of absence still allowed, 30 -
    // 5 = 25 s remain. At zero or below, the player would read the notification too late.
    if (left <= 0) return;
    // Rounded down, because a player who returns within this time must be able to continue. Without the additional 0.1 s, a time one frame below a
    // full second would lose a whole second.
    const int seconds = static_cast<int>(left + 0.1f);
    const auto delay = TimeSpan::FromSeconds(Delay);
    // With 25 s, `{time}` in the row's texts becomes 25. From 10 s down to 0 a fixed text without
    // a number is sent, directly to the handler, because `Remind` would use the row's description.
    if (seconds > 10) return Remind(*data, delay, {{"{time}", std::to_string(seconds)}});
    Globals::LocalNotificationHandler->SetNotification(static_cast<int>(data->ID), delay, data->Title(),
                                                       "Return to Wendrock Tarvel now, or you forfeit!", {});
}

}
