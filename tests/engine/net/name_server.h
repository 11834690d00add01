#pragma once
#include <atomic>

/// While this holds, nobody finds "silent.test", nor hears that there is none.
extern std::atomic<bool> isNameServerSilent;
