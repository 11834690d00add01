/*
 * Keeps two texts in memory, a log that grows until it is reset and a timer line that is
 * overwritten. `Init` must run before the first `Log`, because the wrapping measures text with the
 * font style that is set there.
 */
#include "view/core/dev_logs.h"
#include "engine/core/device.h"
#include "engine/core/text.h"
#include "logic/core/dev_log.h"

namespace View::DevLogs {

static std::string devLogs, timerLog;
static Engine::TextStyle fontStyle;

static float widthOf(const std::string& text) { return Engine::MeasureText(text, fontStyle, {}).X; }

void Init() {
    Logic::DevLog = Log;
    Logic::DevTime = UpdateTime;
    fontStyle = {};
    fontStyle.Bold = true;
    fontStyle.Wrap = false;
    // Whole-number division: a width of 1100 pixels gives size 36, not 36.67.
    fontStyle.Size = static_cast<float>(static_cast<int>(Engine::Display().Size.X) / 30);
}

void Log(const std::string& text) {
    const float maxWidth = 0.9f * Engine::Display().Size.X;
    devLogs += "- ";
    if (widthOf(text) <= maxWidth) {
        devLogs += text + "\n";
        return;
    }
    // Only the first line follows the dash, so wrapped lines can be told from new entries.
    for (const auto& line : BreakStringIntoLines(text, maxWidth)) devLogs += line + "\n";
}

void UpdateTime(const std::string& text) { timerLog = text; }

void ResetLogs() {
    devLogs.clear();
    timerLog.clear();
}

std::vector<std::string> BreakStringIntoLines(const std::string& text, float maxWidth) {
    std::string pieces = text;
    for (char& c : pieces)
        if (std::string_view(",-;:").find(c) != std::string_view::npos) c = ' ';
    std::vector<std::string> lines;
    std::string line;
    for (const auto& piece : Engine::Split(pieces, ' ')) {
        if (widthOf(line + piece) > maxWidth) lines.push_back(std::exchange(line, ""));
        line += piece + " ";
    }
    if (!line.empty()) lines.push_back(line);
    return lines;
}

const std::string& Text() { return devLogs; }
const std::string& TimerText() { return timerLog; }

}
