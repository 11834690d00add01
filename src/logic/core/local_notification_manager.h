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
    explicit LocalNotificationScheduler(Engine::Event<bool>& appPaused);

    /// How a running match waits for the player.
    struct OverTime {
        float RemainingSeconds = 0, BackgroundSeconds = 0;
    };
    /// The match's view fills it in; none between matches.
    static inline std::function<std::optional<OverTime>()> RunningOver = [] { return std::optional<OverTime>(); };

private:
    void schedule() const;
    static void scheduleLeague();
    static void scheduleReturn();
};

}
