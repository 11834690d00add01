#pragma once
#include "engine/core/event.h"
#include "engine/core/maths.h"
#include <string>

namespace Engine {

enum class Platform { Android, IPhone, Other };

/// Properties of the phone.
struct DeviceInfo {
    Engine::Platform Platform = Platform::Other;
    std::string Id;
    std::string AdvertisingId; // empty if the phone doesn't provide it
    std::string Model, OsFamily = "Linux", OsText, LanguageCode = "en";
    int CpuMHz = 2400, CpuCount = 4, MemoryMb = 4096, GraphicsMemoryMb = 1024;
    std::string GraphicsName;
    int ShaderLevel = 45;
    int GraphicsTier = 2;
};
DeviceInfo& Device();

struct DisplayInfo {
    /// Aspect ratio (width / height) below which layouts for narrow screens are used.
    static constexpr float NarrowShape = 1.9f;

    Vector2 Size{2436, 1125};
    Vector2 Dpi{458, 458};
    int RefreshRate = 60;
    float Shape() const { return Size.X / Size.Y; }
};
/// The size can change at any time.
DisplayInfo& Display();

enum class Reach { None, Carrier, Local };
namespace Network {
/// Returns the phone's current type of connection. Called in each frame, so this function must be fast.
Engine::Reach Reach();
void SetReach(Engine::Reach reach);
}

}
