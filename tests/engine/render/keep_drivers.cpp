// A driver that was unloaded has no names any more, and its leaks could not be told from ours (see tests/leaks.txt).
extern "C" int dlclose(void*) { return 0; }
