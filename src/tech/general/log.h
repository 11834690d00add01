#pragma once
#include "engine/core/event.h"
#include "tech/general/circular_buffer.h"
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Tech {

using Engine::Ref;

/// Thrown for errors that the game's code detects. Don't rename it: `EngineExceptionHandler` searches the log for this class name.
struct WendrockException : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct ILogger {
    virtual ~ILogger() = default;
    virtual bool DoesMaintainLogBuffer() const = 0;
    virtual void Info(const std::string& message, const std::string& filter = "", bool isVerbose = true) = 0;
    virtual void Warning(const std::string& message, const std::string& filter = "", bool isVerbose = false) = 0;
    virtual void Error(const std::string& message, const std::string& filter = "") = 0;
    /// Returns the last messages, the oldest first.
    virtual std::vector<std::string> GetLogBuffer() = 0;
};

enum class LogLevel { Info, Warning, Error };

/// Many messages begin with the class and method name and " => ". `Info` and `Warning` go to the installed logger, `Error` directly to the engine's
/// console.
namespace Log {
ILogger& Logger();
void Intitialise(Ref<ILogger> logger);
void Info(const std::string& message, const std::string& filter = "", bool isVerbose = true);
void Warning(const std::string& message, const std::string& filter = "", bool isVerbose = false);
void Error(const std::string& message, const std::string& filter = "");
/// Adds a step to the history in crash reports. Does nothing until the app services have started.
inline std::function<void(const std::string&)> Breadcrumb = [](const std::string&) {};
/// Logs a handled exception, and also sends it to the crash reporter once the app services have started.
inline std::function<void(const std::exception&)> Report = [](const std::exception& error) { Error(error.what()); };
}

class BaseLogger : public ILogger {
public:
    explicit BaseLogger(bool doesMaintainLogBuffer, int bufferSize = 0);
    bool DoesMaintainLogBuffer() const override { return _lines.has_value(); }
    std::vector<std::string> GetLogBuffer() override;

protected:
    /// Returns a line such as "[14:03:09][Networking] message".
    static std::string formatLine(const std::string& message, const std::string& filter);
    void keep(std::string line);

private:
    std::optional<CircularBuffer<std::string>> _lines;
};

/// Keeps the last 20 lines in memory. Doesn't write them to the console.
class EngineLogger : public BaseLogger {
public:
    EngineLogger() : BaseLogger(true, 20) {}
    void Info(const std::string& message, const std::string& filter, bool isVerbose) override;
    void Warning(const std::string& message, const std::string& filter, bool isVerbose) override;
    void Error(const std::string& message, const std::string& filter) override;
};

/// Discards all messages.
class ConsoleLogger : public BaseLogger {
public:
    explicit ConsoleLogger(bool logVerboseMessages) : BaseLogger(false), LogVerboseMessages(logVerboseMessages) {}
    void Info(const std::string&, const std::string&, bool) override {}
    void Warning(const std::string&, const std::string&, bool) override {}
    void Error(const std::string&, const std::string&) override {}
    const bool LogVerboseMessages;
};

/// Discards all messages. `GetLogBuffer` returns an empty list without a warning, which `ConsoleLogger` would log.
class DummyLogger : public ILogger {
public:
    bool DoesMaintainLogBuffer() const override { return false; }
    void Info(const std::string&, const std::string&, bool) override {}
    void Warning(const std::string&, const std::string&, bool) override {}
    void Error(const std::string&, const std::string&) override {}
    std::vector<std::string> GetLogBuffer() override { return {}; }
};

/// Logs the time from its construction to `Dispose` or its destruction, including waits.
class CodeDiagnostic {
public:
    /// `logger` null: uses the installed logger.
    explicit CodeDiagnostic(std::string name, Ref<ILogger> logger = nullptr);
    ~CodeDiagnostic() { Dispose(); }
    CodeDiagnostic(const CodeDiagnostic&) = delete;
    void Dispose();

private:
    std::string _name;
    Ref<ILogger> _logger;
    double _start;
    bool _running = true;
};

}
