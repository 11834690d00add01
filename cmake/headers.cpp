// An empty source file, needed by the targets that precompile the headers cmake/*.h.
