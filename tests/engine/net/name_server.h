#pragma once
#include <atomic>

/// true: lookups of "silent.test" get no reply. After 10 s, they fail and set this to false, so that a blocked test ends.
extern std::atomic<bool> isNameServerSilent;
/// Address of "moved.test": 127.0.0.2 (false) or 127.0.0.1 (true).
extern std::atomic<bool> hasNameMoved;
/// "two.test" has two addresses: first 127.0.0.2, then 127.0.0.1.
