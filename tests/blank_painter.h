#pragma once
#include "engine/render/painter.h"

/// Draws nothing. Tests derive painters from it that record certain draws.
struct BlankPainter : Engine::Painter {
    void Begin(Engine::Vector2) override {}
    void Add(const Engine::CameraDraw&) override {}
    void Add(Engine::MeshDraw) override {}
    void Add(const Engine::Light&) override {}
    void Add(const Engine::UiDraw&) override {}
    void End() override {}
    Engine::Ref<Engine::Texture> Capture() override { return {}; }
};
