#pragma once
#include <atomic>

/// While this holds, nobody finds "silent.test", nor hears that there is none.
extern std::atomic<bool> isNameServerSilent;
/// "moved.test" is at 127.0.0.2 until then, and now at 127.0.0.1.
extern std::atomic<bool> hasNameMoved;
/// "two.test" is at 127.0.0.2 and, only then, at 127.0.0.1.
