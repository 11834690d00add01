/*
 * Passes messages to one installed logger that the whole program shares, and formats and stores
 * lines for loggers that keep a buffer. A `CodeDiagnostic` measures a span of time and reports it
 * once through the logger it took at construction.
 */
#include "tech/general/log.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"

namespace Tech {

namespace {
Ref<ILogger>& installed() {
    // Created at the first use, so that logging already works while other static objects are being
    // initialised.
    static Ref<ILogger> logger = std::make_shared<EngineLogger>();
    return logger;
}
}

namespace Log {
ILogger& Logger() { return *installed(); }
// The logger must not be null, since `Logger` dereferences it unchecked. A running
// `CodeDiagnostic` keeps the previous one.
void Intitialise(Ref<ILogger> logger) { installed() = std::move(logger); }
void Info(const std::string& message, const std::string& filter, bool isVerbose) { Logger().Info(message, filter, isVerbose); }
void Warning(const std::string& message, const std::string& filter, bool isVerbose) { Logger().Warning(message, filter, isVerbose); }
// The filter is dropped, and the installed logger isn't called.
void Error(const std::string& message, const std::string&) { Engine::Console::Write(Engine::LogKind::Error, message); }
}

BaseLogger::BaseLogger(bool doesMaintainLogBuffer, int bufferSize) {
    // With a buffer, a size below 1 throws; without one, the size is ignored.
    if (doesMaintainLogBuffer) _lines.emplace(bufferSize);
}

std::vector<std::string> BaseLogger::GetLogBuffer() {
    if (_lines) return _lines->GetBuffer();
    // Goes to the installed logger, which can be a different one from this.
    Log::Warning("Attempting to get log buffer but logger does not maintain a log buffer.");
    return {};
}

std::string BaseLogger::formatLine(const std::string& message, const std::string& filter) {
    return "[" + Engine::Clock::LocalNow().ToText("HH:mm:ss") + "]" + (filter.empty() ? "" : "[" + filter + "]") + " " + message;
}

void BaseLogger::keep(std::string line) {
    if (_lines) _lines->InsertItem(std::move(line));
}

void EngineLogger::Info(const std::string& message, const std::string& filter, bool) { keep(formatLine(message, filter)); }
void EngineLogger::Warning(const std::string& message, const std::string& filter, bool) { keep(formatLine(message, filter)); }
void EngineLogger::Error(const std::string& message, const std::string& filter) { keep(formatLine(message, filter)); }

CodeDiagnostic::CodeDiagnostic(std::string name, Ref<ILogger> logger)
    : _name(std::move(name)), _logger(logger ? std::move(logger) : installed()), _start(Engine::Clock::Uptime()) {}

void CodeDiagnostic::Dispose() {
    // Only the first call logs, so the destructor adds nothing after an explicit `Dispose`.
    if (!std::exchange(_running, false)) return;
    // The cast cuts fractions: 0.0159 seconds are logged as 15 ms.
    const auto milliseconds = static_cast<std::int64_t>((Engine::Clock::Uptime() - _start) * 1000);
    _logger->Info("CodeDiagnostic. Executed " + _name + " in " + std::to_string(milliseconds) + " ms.", "CodeDiagnostic", true);
}

}
