#pragma once
#include "framework/services/native_share.h"

namespace DevTools {

/// On a desktop, a program in the folder "Tools" beside the data folder replaces the phone's share dialog. The program receives only the files, not
/// the texts.
/// `ShareContent` returns when the program has ended.
struct WindowsNativeShare final : OrvaneFramework::INativeShare {
    void ShareContent(const std::vector<std::string>& files, const std::string&, const std::string&, const std::string&) override { Share(files); }
    /// Returns the program's exit code. Throws `std::system_error` if the program can't be started.
    static int Share(const std::vector<std::string>& files);
};

}
