#pragma once
#include "engine/core/event.h"
#include "logic/notifications/local_notifications.h"
#include <functional>
#include <optional>

namespace Logic {

/// Schedules notifications on the phone.
class LocalNotificationManager final : public ILocalNotificationHandler {
public:
    /// Removes all notifications from earlier runs of the app.
    void Initialise() override;
    void SetNotification(int id, Engine::TimeSpan delay, const std::string& title, const std::string& message,
                         Engine::Colour smallIconColour) override;
    void CancelAll() override;
    void CancelNotifications() override;
    void CancelNotification(int id) override;
    void ClearAll() override;
};

/// Schedules the reminders, except those about kit bags, when the app goes to the background. When the app returns, cancels the reminders with
/// `CancelOnReturn`, and removes the notifications that are already shown.
class LocalNotificationScheduler final : public Engine::Listener {
public:
    /// Time left in the current over, and time for which the app was in the background during this over.
    struct OverTime {
        float RemainingSeconds = 0, BackgroundSeconds = 0;
    };
    static std::optional<OverTime> RunningOver(); // nullopt: no over is running that the player could lose by leaving the app

    explicit LocalNotificationScheduler(Engine::Event<bool>& appPaused, std::function<std::optional<OverTime>()> runningOver = RunningOver);

private:
    void schedule() const;
    static void scheduleLeague();
    void scheduleReturn() const;

    const std::function<std::optional<OverTime>()> _runningOver;
};

}
