#pragma once
#include "tech/general/log.h"
#include <concepts>
#include <exception>

namespace Tech {

/// Calls a listener that only displays or records something. Its exceptions are reported, but don't affect the caller.
template <std::invocable F> void Tell(F&& listener) {
    try {
        listener();
    } catch (const std::exception& error) {
        Log::Report(error);
    }
}
template <class E, class... A> void Tell(E& event, const A&... about) {
    Tell([&] { event.Raise(about...); });
}

}
