#pragma once
#include "tech/general/log.h"

namespace OrvaneFramework {

/// Registers this device for push messages that the developers send. The phone displays the messages.
struct IPushNotificationHandler {
    virtual ~IPushNotificationHandler() = default;
    virtual void Initialise() = 0;
};
struct IPushNotificationFactory {
    virtual ~IPushNotificationFactory() = default;
    virtual Engine::Ref<IPushNotificationHandler> Create() = 0;
};

struct DummyPushNotificationHandler final : IPushNotificationHandler {
    void Initialise() override { Tech::Log::Info("DummyPushNotificationHandler => Initialise"); }
};

}
