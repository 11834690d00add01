/*
 * Passes share requests to one sharer, which the first call of `ShareContent` picks and later
 * calls reuse: either the phone's dialog behind `Sheet`, or a logger.
 */
#include "framework/services/native_share.h"
#include "tech/general/log.h"

namespace OrvaneFramework {

namespace {

struct AndroidNativeShare final : INativeShare {
    // The unnamed last parameter is the link, which is dropped here.
    void ShareContent(const std::vector<std::string>& files, const std::string& subject, const std::string& message, const std::string&) override {
        NativeSharePlugin::Sheet(NativeSharePlugin::ContentProvider, files, subject, message);
    }
};

struct DummyNativeShare final : INativeShare {
    void ShareContent(const std::vector<std::string>&, const std::string& subject, const std::string& message, const std::string& url) override {
        Tech::Log::Info("DummyNativeShare.ShareContent => Share Content with subject " + subject + ", message " + message + " and url " + url);
    }
};

}

void NativeSharePlugin::ShareContent(const std::vector<std::string>& files, const std::string& subject, const std::string& message,
                                     const std::string& url) {
    // `Sheet` must be set before the first call: once the logger is chosen, it stays.
    if (!_share && Sheet) _share = std::make_shared<AndroidNativeShare>();
    if (!_share) _share = std::make_shared<DummyNativeShare>();
    _share->ShareContent(files, subject, message, url);
}
}
