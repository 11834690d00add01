#pragma once
#include "engine/core/date_time.h"
#include "engine/core/maths.h"
#include "tech/general/log.h"
#include <string>

namespace Logic {

/// Notifications that the phone shows while the app is closed or in the background.
struct ILocalNotificationHandler {
    virtual ~ILocalNotificationHandler() = default;
    virtual void Initialise() = 0;
    /// Schedules a notification, and replaces an earlier one with the same id. `delay` must not be negative.
    virtual void SetNotification(int id, Engine::TimeSpan delay, const std::string& title, const std::string& message,
                                 Engine::Colour smallIconColour) = 0;
    virtual void CancelAll() = 0;
    /// Cancels the notifications whose table row has `CancelOnReturn`.
    virtual void CancelNotifications() = 0;
    virtual void CancelNotification(int id) = 0;
    /// Removes notifications that are already shown.
    virtual void ClearAll() = 0;
};

/// For platforms without notifications: only logs the calls. Not used yet.
struct DummyLocalNotificiationHandler final : ILocalNotificationHandler {
    void Initialise() override {}
    void SetNotification(int, Engine::TimeSpan, const std::string&, const std::string&, Engine::Colour) override { log("Set Notification"); }
    void CancelAll() override { log("Cancel Notification"); }
    void CancelNotifications() override { log("Cancel Notification"); }
    void CancelNotification(int id) override { log("Cancel Notification " + std::to_string(id)); }
    void ClearAll() override { log("ClearAll Notification"); }

private:
    static void log(const std::string& what) { Tech::Log::Info("DummyLocalNotificationHandler => " + what); }
};

}
