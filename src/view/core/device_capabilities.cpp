/*
 * Determines how powerful the device is and which OS version it runs, and calculates the screen's
 * pixels per inch. The factory chooses a class by platform. That class fills its stored fields in
 * its constructor from `Device()`, so the getters only return finished values. On Android, the
 * level comes from a weighted score of processor, graphics memory and RAM; on iPhones, RAM alone
 * decides. `DeviceCapabilities` runs the factory once and logs the result.
 */
#include "view/core/device_capabilities.h"
#include "engine/core/device.h"
#include "engine/core/text.h"

namespace View {

using Engine::Device;
using Tech::Log::Info;

namespace {

// Numbers outside the range of `int` count as unreadable too, because the cast would change their
// value.
std::optional<int> readInt(const std::string& text) {
    const auto number = Engine::ParseInt(text);
    if (!number || !std::in_range<int>(*number)) return std::nullopt;
    return static_cast<int>(*number);
}

// Throws, so that the single `catch` in the Android `getOSVersion` covers each unreadable part.
int toNumber(const std::string& text) {
    if (const auto number = readInt(text)) return *number;
    throw std::invalid_argument("\"" + text + "\" is not a number");
}

class StoredDeviceCapabilities : public BaseDeviceCapabilities {
public:
    DeviceCapabilityLevel CapabilityLevel() const override { return _level; }
    int MinorOS() const override { return _minorOS; }
    int MajorOS() const override { return _majorOS; }
    std::string DeviceModel() const override { return _deviceModel; }

protected:
    DeviceCapabilityLevel _level = DeviceCapabilityLevel::Low;
    // Both stay at -1 if the constructor can't read the version.
    int _majorOS = -1, _minorOS = -1;
    std::string _deviceModel = Device().Model;
};

class AndroidDeviceCapabilities final : public StoredDeviceCapabilities {
public:
    AndroidDeviceCapabilities() {
        getOSVersion();
        _level = AndroidDeviceCapabilityCalculator::CalculateCapabilityLevel();
    }

private:
    /// Reads the version from a text such as "Android OS 8.1.0 / API-27 ...".
    void getOSVersion() {
        const std::string prefix = "Android OS ", text = Device().OsText;
        Info("AndroidDeviceCapabilities.getOSVersion => OS Version Info: " + text);
        // This runs inside the constructor, where an escaping exception would prevent the object's
        // creation. An unreadable version is therefore only logged, and the level is still
        // calculated.
        try {
            if (!text.starts_with(prefix)) throw std::invalid_argument("Expected Android OS Version Info to start with 'Android OS '");
            // The prefix has 11 characters. In "Android OS 8.1.0 / API-27" the slash is at 17, so
            // 6 characters are taken, trimmed to "8.1.0" and split into 8, 1 and 0. Without a
            // slash, the count is huge and `substr` takes the rest.
            const auto parts = Engine::Split(Engine::Trim(text.substr(prefix.size(), text.find('/') - prefix.size())), '.');
            _majorOS = toNumber(parts.at(0));
            _minorOS = 0; // stays 0 if the version has no second number
            if (parts.size() > 1) _minorOS = toNumber(parts[1]);
        } catch (const std::exception& error) {
            Tech::Log::Error(std::string("AndroidDeviceCapabilities.getOSVersion => Exception while trying to get OS version: ") + error.what());
        }
    }
};

class iOSDeviceCapabilities final : public StoredDeviceCapabilities {
public:
    iOSDeviceCapabilities() {
        // Exactly 1024 MB still gives Medium. Low is never chosen here.
        _level = Device().MemoryMb > 1024 ? DeviceCapabilityLevel::High : DeviceCapabilityLevel::Medium;
        if (_level == DeviceCapabilityLevel::High) Device().GraphicsTier = 3; // agreed, but our own engine doesn't read the tier
        getOSVersion();
    }

private:
    /// It is agreed that only versions with two numbers are read: "17.2.1" counts as unknown.
    void getOSVersion() {
        const auto parts = Engine::Split(Device().OsText, '.');
        // For "17", front and back are the same part and both can be read, so the number of parts
        // must be checked as well. The fields are set only after all checks, so the version is
        // never half known.
        const auto major = readInt(parts.front()), minor = readInt(parts.back());
        if (parts.size() != 2 || !major || !minor) return Tech::Log::Error("Received unexpected OSVersion: " + Device().OsText);
        _majorOS = *major;
        _minorOS = *minor;
    }
};

class DummyDeviceCapabilities final : public StoredDeviceCapabilities {
public:
    DummyDeviceCapabilities() {
        _level = DeviceCapabilityLevel::Medium;
        _deviceModel = "Dummy";
    }
};

}

std::string BaseDeviceCapabilities::ToString() const {
    return Engine::Fill("CapabilityLevel: {0},\nMajor OS Version: {1},\nMinor OS Version: {2},\nDeviceModel: {3}",
                        {Engine::NameOf(CapabilityLevel()), std::to_string(MajorOS()), std::to_string(MinorOS()), DeviceModel()});
}

Engine::Ref<IDeviceCapabilities> DeviceCapabilitiesFactory::Create() {
    switch (Device().Platform) {
    case Engine::Platform::Android: return std::make_shared<AndroidDeviceCapabilities>();
    case Engine::Platform::IPhone: return std::make_shared<iOSDeviceCapabilities>();
    case Engine::Platform::Other: break;
    }
    // Also reached by a platform value that has no case above.
    return std::make_shared<DummyDeviceCapabilities>();
}

DeviceCapabilities::DeviceCapabilities(IDeviceCapabilitiesFactory&& factory) : Capabilities(factory.Create()) {
    Info("DeviceCapabilities => " + Capabilities->ToString());
    Info("DeviceCapabilities => IsHighEndDevice: " + Engine::ToText(IsHighEndDevice()));
}

namespace AndroidDeviceCapabilityCalculator {

// Returns the value unchanged, so that a calculation can be logged within a `return`.
static float logged(const char* step, const char* what, float value) {
    Info(std::string("AndroidDeviceCapabilityCalculator.") + step + " => " + what + " = " + Engine::ToText(value));
    return value;
}

// The clock rates of all cores are added up: 8 cores with 2000 MHz give 16000 / 2500 = 6.4. From
// 25000 on, the score stays at 10.
static float calculateNormalisedCPUScore() {
    const float score = static_cast<float>(Device().CpuMHz * Device().CpuCount) / 2500;
    return logged("calculateNormalisedCPUScore", "standardisedCPUScore", std::min(score, 10.f));
}

// 512 MB give 5, and 1024 MB or more give 10. The shader level is only logged and doesn't change
// the score.
static float calculateNormalisedGPUScore() {
    const auto memory = static_cast<float>(Device().GraphicsMemoryMb);
    logged("calculateNormalisedGPUScore", "SystemInfo.graphicsMemorySize", memory);
    logged("calculateNormalisedGPUScore", "SystemInfo.graphicsShaderLevel", static_cast<float>(Device().ShaderLevel));
    return logged("calculateNormalisedGPUScore", "standardisedGPUScore", std::min(memory / 1024 * 10, 10.f));
}

static float calculateNormalisedRAMScore() {
    return logged("CalculateNormalisedRAMScore", "standardisedRAMScore", std::min(static_cast<float>(Device().MemoryMb) / 6000 * 10, 10.f));
}

// Example: 8 cores with 2000 MHz, 1024 MB of graphics memory and 3000 MB of RAM score 6.4, 10 and
// 5. The total is 32 + 20 + 6 = 58, which means Medium. The highest possible total is 50 + 20 + 11
// = 81.
DeviceCapabilityLevel CalculateCapabilityLevel() {
    const float cpu = calculateNormalisedCPUScore(), gpu = calculateNormalisedGPUScore(), ram = calculateNormalisedRAMScore();
    // The weights are agreed, and so is the additional point, without which the limits below would be 62 and 30.
    const float total = logged("CalculateCapabilityLevel", "Calculated Score", cpu * 5 + gpu * 2 + (ram + 1));
    Info("AndroidDeviceCapabilityCalculator.getDeviceCapabilityLevelForScoreAndDevice => graphicsDeviceName = " + Device().GraphicsName);
    // Overrides the total, however high it is.
    if (Device().GraphicsName == "Mali-T830") return DeviceCapabilityLevel::Low; // slower than its specifications suggest
    return total >= 63 ? DeviceCapabilityLevel::High : total >= 31 ? DeviceCapabilityLevel::Medium : DeviceCapabilityLevel::Low;
}

}

float DeviceInfo::GetPPI() {
    const Engine::Vector2 size = Engine::Display().Size, dpi = Engine::Display().Dpi;
    if (Device().Platform != Engine::Platform::Android) return dpi.X;
    // Divides the diagonal in pixels by the diagonal in inches. 900 x 800 pixels at 300 and 200
    // dpi are 3 x 4 inches, so the result is 1204 / 5, about 241.
    return std::hypot(size.X, size.Y) / std::hypot(size.X / dpi.X, size.Y / dpi.Y);
}

}
