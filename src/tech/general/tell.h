#pragma once
#include "tech/general/log.h"
#include <concepts>
#include <exception>

namespace Tech {

/// For whoever only shows or counts what happens: what goes wrong there is reported, and costs the teller nothing.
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
