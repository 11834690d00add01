#pragma once
#include "logic/networking/packet_type.h"
#include "tech/general/log.h"

namespace View {

using Logic::DeviceCapabilityLevel;

/// -1 in `MajorOS` or `MinorOS`: unknown.
struct IDeviceCapabilities {
    virtual ~IDeviceCapabilities() = default;
    virtual DeviceCapabilityLevel CapabilityLevel() const = 0;
    virtual int MinorOS() const = 0;
    virtual int MajorOS() const = 0;
    virtual std::string DeviceModel() const = 0;
    virtual std::string ToString() const = 0;
};

class BaseDeviceCapabilities : public IDeviceCapabilities {
public:
    std::string ToString() const override;
};

struct IDeviceCapabilitiesFactory {
    virtual ~IDeviceCapabilitiesFactory() = default;
    virtual Engine::Ref<IDeviceCapabilities> Create() = 0;
};

/// By platform; a desk gets one that is good enough for everything.
struct DeviceCapabilitiesFactory final : IDeviceCapabilitiesFactory {
    Engine::Ref<IDeviceCapabilities> Create() override;
};

/// How much the device can do, found out once at the start: it chooses the stadium's quality and travels to the match server.
class DeviceCapabilities {
public:
    explicit DeviceCapabilities(IDeviceCapabilitiesFactory&& factory);
    const Engine::Ref<const IDeviceCapabilities> Capabilities;
    bool IsHighEndDevice() const { return Capabilities->CapabilityLevel() == DeviceCapabilityLevel::High; }
};

namespace AndroidDeviceCapabilityCalculator {
DeviceCapabilityLevel CalculateCapabilityLevel();
}

namespace DeviceInfo {
/// Pixels an inch along the screen's diagonal.
float GetPPI();
}

}
