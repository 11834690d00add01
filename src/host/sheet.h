#pragma once
#include "engine/render/painter.h"
#include "engine/ui/affine.h"
#include <functional>

namespace Host {

/// Simulates a dialog of the phone that covers the game, such as the app store's payment dialog. Has a plain design, because it isn't part of the
/// game.
struct Sheet {
    std::string Title;
    std::vector<std::string> Lines;
    std::vector<std::string> Choices; // the back key chooses the last choice

    /// Pauses the app until the player has chosen, and returns the index of his choice. Only works with a window. If `isOver` returns true, `Ask`
    /// returns the last choice.
    std::size_t Ask(const std::function<bool()>& isOver = {}) const;
    void Draw(Engine::Painter& painter) const;

private:
    std::vector<Engine::Box> buttons() const;
    std::optional<std::size_t> choiceAt(Engine::Vector2 point) const;
};

}
