// Keeps graphics drivers loaded. After unloading, their leaks have no library names, so tests/leaks.txt couldn't exclude them.
extern "C" int dlclose(void*) { return 0; }
