#pragma once
#include "tech/general/circular_buffer.h"
#include "engine/core/event.h"
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Tech {

using Engine::Ref;

/// Misuse and broken invariants of the game's own. The app shell knows an escaped one by this type's name.
struct WendrockException : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct ILogger {
    virtual ~ILogger() = default;
    virtual bool DoesMaintainLogBuffer() const = 0;
    virtual void Info(const std::string& message, const std::string& filter = "", bool isVerbose = true) = 0;
    virtual void Warning(const std::string& message, const std::string& filter = "", bool isVerbose = false) = 0;
    virtual void Error(const std::string& message, const std::string& filter = "") = 0;
    /// Oldest first.
    virtual std::vector<std::string> GetLogBuffer() = 0;
};

enum class LogLevel { Info, Warning, Error };

/// Messages begin with the class and method name and " => ". Information and warnings go to the installed logger, errors straight to
/// the engine's console.
namespace Log {
ILogger& Logger();
void Intitialise(Ref<ILogger> logger);
void Info(const std::string& message, const std::string& filter = "", bool isVerbose = true);
void Warning(const std::string& message, const std::string& filter = "", bool isVerbose = false);
void Error(const std::string& message, const std::string& filter = "");
/// The crash reporter's list of recent steps; the app shell fills it in.
inline std::function<void(const std::string&)> Breadcrumb = [](const std::string&) {};
/// Tells the crash reporter of an error that was survived; the app shell fills it in.
inline std::function<void(const std::exception&)> Report = [](const std::exception& error) { Error(error.what()); };
}

class BaseLogger : public ILogger {
public:
    explicit BaseLogger(bool doesMaintainLogBuffer, int bufferSize = 0);
    bool DoesMaintainLogBuffer() const override { return _lines.has_value(); }
    std::vector<std::string> GetLogBuffer() override;

protected:
    /// "[14:03:09][Networking] message"
    static std::string formatLine(const std::string& message, const std::string& filter);
    void keep(std::string line);

private:
    std::optional<CircularBuffer<std::string>> _lines;
};

/// Keeps the last 20 lines in memory and writes nowhere.
class EngineLogger : public BaseLogger {
public:
    EngineLogger() : BaseLogger(true, 20) {}
    void Info(const std::string& message, const std::string& filter, bool isVerbose) override;
    void Warning(const std::string& message, const std::string& filter, bool isVerbose) override;
    void Error(const std::string& message, const std::string& filter) override;
};

/// Keeps nothing and writes nothing.
class ConsoleLogger : public BaseLogger {
public:
    explicit ConsoleLogger(bool logVerboseMessages) : BaseLogger(false), LogVerboseMessages(logVerboseMessages) {}
    void Info(const std::string&, const std::string&, bool) override {}
    void Warning(const std::string&, const std::string&, bool) override {}
    void Error(const std::string&, const std::string&) override {}
    const bool LogVerboseMessages;
};

/// The same, and it doesn't complain when asked for its lines.
class DummyLogger : public ILogger {
public:
    bool DoesMaintainLogBuffer() const override { return false; }
    void Info(const std::string&, const std::string&, bool) override {}
    void Warning(const std::string&, const std::string&, bool) override {}
    void Error(const std::string&, const std::string&) override {}
    std::vector<std::string> GetLogBuffer() override { return {}; }
};

/// Logs how long a named step took, waits included.
class CodeDiagnostic {
public:
    /// Without a logger: the one installed when it is made.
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
