// Carries the precompiled headers of cmake/*.h.
