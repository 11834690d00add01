#pragma once
#include "tech/general/log.h"
#include <exception>

namespace Tech {

/// For listeners that only show what happens: what goes wrong there is reported, and costs the teller nothing.
template <class E, class... A> void Tell(E& event, const A&... about) {
    try {
        event.Raise(about...);
    } catch (const std::exception& error) {
        Log::Report(error);
    }
}

}
