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

/// Opens the phone's share dialog with a text and files. On devices without such a dialog, only logs the call.
struct NativeSharePlugin {
    /// Name of the content provider that lets other apps read the files.
    static inline std::string ContentProvider;
    /// Opens the dialog, which doesn't support links. Null: the device has no such dialog.
    static inline std::function<void(const std::string& contentProvider, const std::vector<std::string>& files, const std::string& subject,
                                     const std::string& message)>
        Sheet;

    static void ShareContent(const std::vector<std::string>& files, const std::string& subject, const std::string& message,
                             const std::string& url = "");
    static void ShareContent(const std::string& subject, const std::string& message, const std::string& url = "") {
        ShareContent(std::vector<std::string>(), subject, message, url);
    }

private:
    static inline Engine::Ref<INativeShare> _share; // created on first use
};

}
