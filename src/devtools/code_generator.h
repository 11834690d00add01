#pragma once
#include "engine/core/event.h"
#include <ostream>

namespace DevTools {

/// Writes indented source text. A write that fails is an error.
class CodeGenerator {
public:
    static constexpr const char *OpeningBrace = "{", *ClosingBrace = "}", *SemiColon = ";", *Using = "using ", *Namespace = "namespace ",
                                *PublicClass = "public class ", *Tab = "\t";

    /// Tabs before each line.
    std::int32_t IndentLevel = 0;
    const Engine::Ref<std::ostream> Stream;

    explicit CodeGenerator(Engine::Ref<std::ostream> stream);
    ~CodeGenerator();
    CodeGenerator(const CodeGenerator&) = delete;

    void WriteLine(const std::string& line = "", const std::string& extra = "");
    void WriteUsingStatement(const std::string& namespaceName);
    void WriteNamespace(const std::string& namespaceName);
    void WriteClassName(const std::string& className, bool excludeFromCodeCoverage = true);
    /// What follows lies one level deeper, until the brace is closed.
    void WriteOpeningBrace(const std::string& extra = "");
    void WriteClosingBrace(const std::string& extra = "");

    void IncreaseIndent() { ++IndentLevel; }
    void DecreaseIndent() { IndentLevel = std::max(0, IndentLevel - 1); }
    std::string GetIndentAsString() const { return std::string(static_cast<std::size_t>(std::max(0, IndentLevel)), *Tab); }

    /// Everything is written, and a file closed.
    void Dispose();

private:
    bool _isDisposed = false;
};

}
