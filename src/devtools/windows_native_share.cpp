/*
 * Runs an external program with the list of files and writes the lines that arrive at `tell` to
 * the console.
 */
#include "devtools/windows_native_share.h"
#include "devtools/process_wrapper.h"
#include "engine/core/console.h"
#include "engine/core/files.h"
#include "tech/general/log.h"

namespace DevTools {

int WindowsNativeShare::Share(const std::vector<std::string>& files) {
    const auto tell = [](const std::string& line) { Engine::Console::Write(Engine::LogKind::Info, "Windows Share: " + line); };
    const int code = ProcessWrapper::startAndWaitForProcess({Engine::Files::DataFolder() + "/../Tools/WindowsShare.exe", files}, -1, tell);
    // A failure is logged but not thrown, so callers must check the result.
    if (code != 0) Tech::Log::Error("Windows Share failed with exit code: " + std::to_string(code));
    return code;
}

}
