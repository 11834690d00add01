#pragma once
#include "framework/services/native_share.h"

namespace DevTools {

/// Shares files on a desktop: passes them, without the texts, to a program in the folder "Tools" beside the data folder, and waits until the program
/// has ended. The game doesn't use this class yet.
struct WindowsNativeShare final : OrvaneFramework::INativeShare {
    void ShareContent(const std::vector<std::string>& files, const std::string&, const std::string&, const std::string&) override { Share(files); }
    /// Returns the program's exit code. Throws `std::system_error` if the program can't be started.
    static int Share(const std::vector<std::string>& files);
};

}
