#pragma once
#include "engine/core/maths.h"
#include "engine/render/text_shaper.h"

/// A short log for developers who test on a phone. The developer menu displays this log. Cleared after each match.
namespace View::DevLogs {

/// Connects the logic module's log functions to this log, and sets the font size, which depends on the screen's width.
void Init();
/// Adds a text, wrapped if it is too wide for the screen.
void Log(const std::string& text);
/// Replaces the timer line, which is separate from the log.
void UpdateTime(const std::string& text);
void ResetLogs();

/// Wraps a text at spaces and at the characters , - ; : which are replaced by spaces. A word that is wider than `maxWidth` pixels isn't split.
std::vector<std::string> BreakStringIntoLines(const std::string& text, float maxWidth);

const std::string& Text();
const std::string& TimerText();
inline constexpr Engine::Colour TextColour{0, 1, 1, 1};

}
