/*
 * Writes bytes to a file, and reports a failure to open, write or close it as one exception.
 */
#include "host/output_file.h"
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <fstream>

namespace Host {

void WriteOutput(const std::string& file, const Engine::Bytes& bytes) {
    const auto path = std::filesystem::absolute(file);
    std::error_code none; // if a folder can't be created, opening the file fails
    std::filesystem::create_directories(path.parent_path(), none);
    std::ofstream out(path, std::ios::binary);
    out.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    // Closing flushes the buffer, so the test below also notices a disk that is full.
    out.close();
    if (!out) throw Engine::FileError("Could not write " + path.string() + ": " + std::strerror(errno));
}

}
