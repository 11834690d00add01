#pragma once
#include "logic/networking/packet_type.h"
#include "tech/general/log.h"

namespace View {

using Logic::DeviceCapabilityLevel;

/// `MajorOS` and `MinorOS` return -1 if the version is unknown.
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

/// Creates the implementation for the platform. Desktops count as devices of medium performance.
struct DeviceCapabilitiesFactory final : IDeviceCapabilitiesFactory {
    Engine::Ref<IDeviceCapabilities> Create() override;
};

/// The device's performance level, determined once at the start. It decides the quality of the graphics.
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
/// Pixels per inch: along the diagonal on Android, horizontally elsewhere.
float GetPPI();
}

}
