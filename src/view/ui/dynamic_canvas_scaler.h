#pragma once
#include "engine/scene/component.h"

namespace View {

/// Scales the canvas by the screen's height, or by its width if the screen is 9:16 or narrower.
class DynamicCanvasScaler final : public Engine::Component {
public:
    void UpdateScaler();

private:
    void OnStart() override { UpdateScaler(); }
    void OnFrame(float) override;
    Engine::Vector2 _size;
};

}
