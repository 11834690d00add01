#pragma once
#include "engine/core/http.h"

namespace Engine {

/// Sends the requests of `Http` over the network while this object exists. Polls them once a frame and never blocks.
class HttpClient {
public:
    HttpClient();
    /// Pending requests end with `NoConnection`.
    ~HttpClient();
    HttpClient(const HttpClient&) = delete;

private:
    Ref<void> _frames;
};

}
