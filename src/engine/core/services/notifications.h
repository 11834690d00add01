#pragma once
#include "engine/core/date_time.h"
#include "engine/core/maths.h"
#include "engine/core/task.h"

namespace Engine {

/// Scheduled notifications, which the phone shows even if the app no longer runs.
class Notifications {
public:
    virtual ~Notifications() = default;
    virtual void SetChannel(const std::string& id, const std::string& name, const std::string& text, bool high) = 0;
    /// Replaces a notification with the same id. If `utcTime` is in the past, it appears immediately. The time is in UTC, so that it
    /// stays right if summer time begins or the player flies to another time zone.
    virtual void Schedule(int id, const std::string& title, const std::string& text, DateTime utcTime, Colour colour) = 0;
    virtual void Cancel(int id) = 0;
    virtual void CancelAll() = 0;
    virtual void ClearShown() = 0;
    virtual Task<> RequestPermission() = 0;
};

/// Push messages, which the developers send.
class Push {
public:
    virtual ~Push() = default;
    virtual void Start() = 0;
    Event<const std::string&> TokenReceived;
};

}
