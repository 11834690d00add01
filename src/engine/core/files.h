#pragma once
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

using Bytes = std::vector<std::uint8_t>;

inline Bytes ToBytes(std::string_view text) { return {text.begin(), text.end()}; }
inline std::string ToString(const Bytes& bytes) { return {bytes.begin(), bytes.end()}; }

/// A failed file operation. The text names the file and the operation, and can be logged.
struct FileError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Synchronous file access. Relative paths are relative to the data folder.
namespace Files {

const std::string& DataFolder();
void SetDataFolder(std::string folder);

bool Exists(const std::string& path);
Bytes Read(const std::string& path);
std::string ReadText(const std::string& path);
/// Replaces the file atomically: writes a temporary file, flushes it and renames it. After a crash, either the old or the new file exists.
void Write(const std::string& path, const Bytes& bytes);
/// No error if the file doesn't exist.
void Delete(const std::string& path);
/// Sorted names of the files and subfolders in a folder, without temporary files of interrupted writes. Empty if the folder doesn't exist.
std::vector<std::string> List(const std::string& folder);
void MakeFolder(const std::string& path);

/// Calls `hook` before each step: "read", "open", "write", "flush", "rename", "flush folder" or "delete". If `hook` throws, the step fails. Tests use
/// this to simulate crashes and full disks.
void OnStep(std::function<void(std::string_view step, const std::string& path)> hook);

}

}
