#pragma once
#include "engine/core/event.h"
#include "logic/core/local_notifications.h"
#include <functional>
#include <optional>

namespace Logic {

/// Hands reminders to the phone.
class LocalNotificationManager final : public ILocalNotificationHandler {
public:
    /// Takes away what an earlier run left.
    void Initialise() override;
    void SetNotification(int id, Engine::TimeSpan delay, const std::string& title, const std::string& message,
                         Engine::Colour smallIconColour) override;
    void CancelAll() override;
    void CancelNotifications() override;
    void CancelNotification(int id) override;
    void ClearAll() override;
};

/// Plans the reminders when the app goes to the background, and takes them back when it returns.
class LocalNotificationScheduler final : public Engine::Listener {
public:
    /// How an over waits for the player; none: nothing is lost while he is away.
    struct OverTime {
        float RemainingSeconds = 0, BackgroundSeconds = 0;
    };
    static std::optional<OverTime> RunningOver();

    explicit LocalNotificationScheduler(Engine::Event<bool>& appPaused, std::function<std::optional<OverTime>()> runningOver = RunningOver);

private:
    void schedule() const;
    static void scheduleLeague();
    void scheduleReturn() const;

    const std::function<std::optional<OverTime>()> _runningOver;
};

}
