#pragma once
#include "engine/core/maths.h"
#include "engine/render/text_shaper.h"

/// Short log lines for developers who test on a phone. The developer menu draws them over the game. Cleared after each match.
namespace View::DevLogs {

/// Sets the font size, which depends on the screen's width.
void Init();
/// Adds a text, wrapped if it is too wide for the screen.
void Log(const std::string& text);
/// Replaces the timer line, which is separate from the log.
void UpdateTime(const std::string& text);
void ResetLogs();

/// Breaks at spaces and at , - ; : and replaces all of them by spaces. A word wider than `maxWidth` pixels isn't broken.
std::vector<std::string> BreakStringIntoLines(const std::string& text, float maxWidth);

const std::string& Text();
const std::string& TimerText();
inline constexpr Engine::Colour TextColour{0, 1, 1, 1};

}
