#pragma once
#include "engine/core/date_time.h"
#include "engine/core/maths.h"
#include "tech/general/log.h"
#include <string>

namespace Logic {

/// Reminders that the phone shows while the app is away.
struct ILocalNotificationHandler {
    virtual ~ILocalNotificationHandler() = default;
    virtual void Initialise() = 0;
    /// Replaces one of the same id. A delay that has passed is handed on as it is.
    virtual void SetNotification(int id, Engine::TimeSpan delay, const std::string& title, const std::string& message,
                                 Engine::Colour smallIconColour) = 0;
    virtual void CancelAll() = 0;
    /// Those whose table row says so.
    virtual void CancelNotifications() = 0;
    virtual void CancelNotification(int id) = 0;
    /// Removes those already shown.
    virtual void ClearAll() = 0;
};

/// Where the phone shows none.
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
