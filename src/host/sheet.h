#pragma once
#include "engine/render/painter.h"
#include "engine/ui/affine.h"
#include <functional>

namespace Host {

/// What a phone lays over the game when one of its services has a question, such as who pays. Plain on purpose: it isn't the game's.
struct Sheet {
    std::string Title;
    std::vector<std::string> Lines;
    std::vector<std::string> Choices; // the last one is also the back key's

    /// Waits for the player, while the app is paused; gives the index of his choice. Only with a window. Once `isOver` says so, the last
    /// choice is made for him.
    std::size_t Ask(const std::function<bool()>& isOver = {}) const;
    void Draw(Engine::Painter& painter) const;

private:
    std::vector<Engine::Box> buttons() const;
    std::optional<std::size_t> choiceAt(Engine::Vector2 point) const;
};

}
