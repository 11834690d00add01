#pragma once
#include "engine/core/maths.h"
#include "engine/render/text_shaper.h"

/// Short lines for developers who play on a phone: the developer menu draws them over the game. Cleared after each match.
namespace View::DevLogs {

/// Takes the size of the letters from the screen's width.
void Init();
/// A text too wide for the screen goes on in further lines.
void Log(const std::string& text);
/// The one line that changes: how long something still has.
void UpdateTime(const std::string& text);
void ResetLogs();

/// Cut at blanks and at , - ; : which all become blanks. A word wider than `maxWidth` pixels stays whole.
std::vector<std::string> BreakStringIntoLines(const std::string& text, float maxWidth);

const std::string& Text();
const std::string& TimerText();
inline constexpr Engine::Colour TextColour{0, 1, 1, 1};

}
