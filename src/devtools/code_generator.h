#pragma once
#include "engine/core/event.h"
#include <ostream>

namespace DevTools {

/// Writes indented source code. Throws if writing fails.
class CodeGenerator {
public:
    static constexpr const char *OpeningBrace = "{", *ClosingBrace = "}", *SemiColon = ";", *Using = "using ", *Namespace = "namespace ",
                                *PublicClass = "public class ", *Tab = "\t";

    /// Number of tabs before each line.
    std::int32_t IndentLevel = 0;
    const Engine::Ref<std::ostream> Stream;

    explicit CodeGenerator(Engine::Ref<std::ostream> stream);
    ~CodeGenerator();
    CodeGenerator(const CodeGenerator&) = delete;

    void WriteLine(const std::string& line = "", const std::string& extra = "");
    void WriteUsingStatement(const std::string& namespaceName);
    void WriteNamespace(const std::string& namespaceName);
    void WriteClassName(const std::string& className, bool excludeFromCodeCoverage = true);
    /// Indents the following lines by one more level, until `WriteClosingBrace`.
    void WriteOpeningBrace(const std::string& extra = "");
    void WriteClosingBrace(const std::string& extra = "");

    void IncreaseIndent() { ++IndentLevel; }
    void DecreaseIndent() { IndentLevel = std::max(0, IndentLevel - 1); }
    std::string GetIndentAsString() const { return std::string(static_cast<std::size_t>(std::max(0, IndentLevel)), *Tab); }

    /// Flushes the stream, and closes it if it is a file.
    void Dispose();

private:
    bool _isDisposed = false;
};

}
