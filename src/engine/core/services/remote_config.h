#pragma once
#include "engine/core/task.h"
#include <map>

namespace Engine {

/// Settings that the developers can change without releasing a new version.
class RemoteConfig {
public:
    enum class Source { Static, Remote, Default };
    struct Value {
        RemoteConfig::Source Source = Source::Static;
        std::string_view Data; // valid until the next `Activate` or `SetDefaults`
    };
    /// Values of `Failure::Kind` after `Fetch`. Any other value is an error of the service itself.
    static constexpr const char* Cancelled = "Cancelled";
    static constexpr const char* CompletedBadly = "CompletedBadly";

    virtual ~RemoteConfig() = default;
    virtual void Configure(double timeoutSeconds, double intervalSeconds) = 0;
    virtual void SetDefaults(const std::map<std::string, std::string>& values) = 0;
    virtual Task<> Fetch(double expirySeconds) = 0;
    /// Makes the values of the last `Fetch` current. Returns false if they haven't changed.
    virtual bool Activate() = 0;
    virtual Value Get(const std::string& key) = 0;
};

}
