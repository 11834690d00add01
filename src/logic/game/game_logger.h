#pragma once
#include "tech/general/log.h"

namespace Logic {

/// Stores the log lines of one match, which are sent with the player's feedback. Doesn't write them anywhere else.
class GameLogger : public Tech::BaseLogger {
public:
    static constexpr const char* DefaultFilter = "Match";

    std::vector<std::string> History;

    GameLogger() : BaseLogger(false) {}
    void Info(const std::string& message, const std::string& filter = "", bool = true) override { note(message, filter); }
    void Warning(const std::string& message, const std::string& filter = "", bool = false) override { note(message, filter); }
    void Error(const std::string& message, const std::string& filter = "") override { note(message, filter); }
    /// All lines, joined by commas.
    std::string GetHistory() const {
        std::string all;
        for (const auto& line : History) all += (all.empty() ? "" : ",") + line;
        return all;
    }

private:
    void note(const std::string& message, const std::string& filter) {
        History.push_back(formatLine(message, filter.empty() ? DefaultFilter : filter));
    }
};

}
