// Empty source of the targets that precompile the headers cmake/*.h.
