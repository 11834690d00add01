#pragma once
#include "engine/core/files.h"

namespace Host {

/// Writes pictures and sounds directly into the file, so that /dev/null stays a device: `Files::Write` would replace it by a file. Creates missing
/// folders. Throws a `FileError` if the file can't be written. A relative path is relative to the current folder.
void WriteOutput(const std::string& file, const Engine::Bytes& bytes);

}
