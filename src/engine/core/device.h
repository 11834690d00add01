#pragma once
#include "engine/core/event.h"
#include "engine/core/maths.h"
#include <string>

namespace Engine {

enum class Platform { Android, IPhone, Other };

/// What the game may ask about the phone. Tests and the host set it.
struct DeviceInfo {
    Engine::Platform Platform = Platform::Other;
    std::string Id;
    std::string AdvertisingId; // "" on any failure
    std::string Model, OsFamily = "Linux", OsText, LanguageCode = "en";
    int CpuMHz = 2400, CpuCount = 4, MemoryMb = 4096, GraphicsMemoryMb = 1024;
    std::string GraphicsName;
    int ShaderLevel = 45;
    int GraphicsTier = 2;
};
DeviceInfo& Device();

struct DisplayInfo {
    /// On a screen narrower than this things lie elsewhere: its width in heights.
    static constexpr float NarrowShape = 1.9f;

    Vector2 Size{2436, 1125};
    Vector2 Dpi{458, 458};
    int RefreshRate = 60;
    float Shape() const { return Size.X / Size.Y; }
};
/// The size may change while running.
DisplayInfo& Display();

enum class Reach { None, Carrier, Local };
namespace Network {
/// Cheap: asked several times a second.
Engine::Reach Reach();
void SetReach(Engine::Reach reach);
}

}
