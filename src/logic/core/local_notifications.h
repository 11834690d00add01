#pragma once
#include "engine/core/date_time.h"
#include "engine/core/maths.h"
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

}
