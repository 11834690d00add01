#pragma once
#include "tech/general/log.h"

namespace Logic {

/// Collects the log lines of one match, which are later sent with the player's feedback. They don't appear in the normal log.
class GameLogger : public Tech::BaseLogger {
public:
    static constexpr const char* DefaultFilter = "Match";

    std::vector<std::string> History;

    GameLogger() : BaseLogger(false) {}
    void Info(const std::string& message, const std::string& filter = "", bool = true) override { note(message, filter); }
    void Warning(const std::string& message, const std::string& filter = "", bool = false) override { note(message, filter); }
    void Error(const std::string& message, const std::string& filter = "") override { note(message, filter); }
    /// Returns all lines, joined by commas.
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
