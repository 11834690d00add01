#include "engine/core/device.h"

namespace Engine {

DeviceInfo& Device() {
    static DeviceInfo device;
    return device;
}

DisplayInfo& Display() {
    static DisplayInfo display;
    return display;
}

namespace Network {
namespace {
Engine::Reach reach = Engine::Reach::Local;
}
Engine::Reach Reach() { return reach; }
void SetReach(Engine::Reach to) { reach = to; }
}

}
