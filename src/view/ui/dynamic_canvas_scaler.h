#pragma once
#include "engine/scene/component.h"

namespace View {

/// Lets the canvas scale by the screen's height, or by its width on a screen as narrow as 9:16.
class DynamicCanvasScaler final : public Engine::Component {
public:
    void UpdateScaler();

private:
    void OnStart() override { UpdateScaler(); }
    void OnFrame(float) override;
    Engine::Vector2 _size;
};

}
