#pragma once
#include <string>

namespace Logic {

/// What the connectivity pop-ups tell about the last request for a player id.
struct InternetConnectivityAction {
    static inline std::string LastPlayerIDResponseString;
    static inline int AttemptNumber = 0;
};

}
