#pragma once
#include "framework/services/native_share.h"

namespace DevTools {

/// On a desk a program beside the data folder takes the place of the phone's share sheet. It gets the files only, and is waited for.
struct WindowsNativeShare final : OrvaneFramework::INativeShare {
    void ShareContent(const std::vector<std::string>& files, const std::string&, const std::string&, const std::string&) override { Share(files); }
    /// The program's exit code; one that can't be started is a `std::system_error`.
    static int Share(const std::vector<std::string>& files);
};

}
