#pragma once
#include "engine/core/event.h"
#include <functional>
#include <string>
#include <vector>

namespace OrvaneFramework {

struct INativeShare {
    virtual ~INativeShare() = default;
    virtual void ShareContent(const std::vector<std::string>& files, const std::string& subject, const std::string& message,
                              const std::string& url) = 0;
};

/// Hands a text and files to the phone's share sheet. Where there is none, that is only logged.
struct NativeSharePlugin {
    /// By whose name the phone lets other apps read the files.
    static inline std::string ContentProvider;
    /// The sheet, which takes no link; the phone's host fills it in.
    static inline std::function<void(const std::string& contentProvider, const std::vector<std::string>& files, const std::string& subject,
                                     const std::string& message)>
        Sheet;

    static void ShareContent(const std::vector<std::string>& files, const std::string& subject, const std::string& message,
                             const std::string& url = "");
    static void ShareContent(const std::string& subject, const std::string& message, const std::string& url = "") {
        ShareContent(std::vector<std::string>(), subject, message, url);
    }

private:
    static inline Engine::Ref<INativeShare> _share; // from the first use on
};

}
