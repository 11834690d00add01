#pragma once
#include "engine/core/task.h"
#include <map>

namespace Engine {

/// Values that the game's makers change without a new version.
class RemoteConfig {
public:
    enum class Source { Static, Remote, Default };
    struct Value {
        RemoteConfig::Source Source = Source::Static;
        std::string_view Data; // until the next `Activate`
    };
    /// Kinds of a fetch's failure; the third, an error of the service itself, is any other.
    static constexpr const char* Cancelled = "Cancelled";
    static constexpr const char* CompletedBadly = "CompletedBadly";

    virtual ~RemoteConfig() = default;
    virtual void Configure(double timeoutSeconds, double intervalSeconds) = 0;
    virtual void SetDefaults(const std::map<std::string, std::string>& values) = 0;
    virtual Task<> Fetch(double expirySeconds) = 0;
    /// What was fetched counts from here on. False: there is nothing new.
    virtual bool Activate() = 0;
    virtual Value Get(const std::string& key) = 0;
};

}
