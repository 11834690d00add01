/*
 * Writes lines of C# source to a stream, each with the current indent. The brace functions move
 * the indent, so they must be called in pairs.
 */
#include "devtools/code_generator.h"
#include "engine/core/app.h"
#include <fstream>

namespace DevTools {

CodeGenerator::CodeGenerator(Engine::Ref<std::ostream> stream) : Stream(std::move(stream)) {
    // Throws right here if the stream has already failed, for example a file that couldn't be
    // opened.
    Stream->exceptions(std::ios::failbit | std::ios::badbit);
}

CodeGenerator::~CodeGenerator() {
    Engine::App::Guard([this] { Dispose(); });
}

void CodeGenerator::WriteLine(const std::string& line, const std::string& extra) { *Stream << GetIndentAsString() << line << extra << '\n'; }
void CodeGenerator::WriteUsingStatement(const std::string& namespaceName) { WriteLine(Using + namespaceName + SemiColon); }
void CodeGenerator::WriteNamespace(const std::string& namespaceName) { WriteLine(Namespace + namespaceName); }

void CodeGenerator::WriteClassName(const std::string& className, bool excludeFromCodeCoverage) {
    if (excludeFromCodeCoverage) WriteLine("[System.Diagnostics.CodeAnalysis.ExcludeFromCodeCoverage]");
    WriteLine(PublicClass + className);
}

void CodeGenerator::WriteOpeningBrace(const std::string& extra) {
    WriteLine(OpeningBrace, extra);
    IncreaseIndent();
}

void CodeGenerator::WriteClosingBrace(const std::string& extra) {
    // Comes before the write, so that the brace lines up with its opening brace.
    DecreaseIndent();
    WriteLine(ClosingBrace, extra);
}

void CodeGenerator::Dispose() {
    // The flag is set before flushing, so the destructor does nothing after an explicit Dispose.
    if (std::exchange(_isDisposed, true)) return;
    Stream->flush();
    if (auto* file = dynamic_cast<std::ofstream*>(Stream.get())) file->close();
}

}
