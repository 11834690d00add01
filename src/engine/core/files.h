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

/// Its text names the file and what went wrong, fit for a log.
struct FileError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Files, done at once. Relative paths lie in the data folder.
namespace Files {

const std::string& DataFolder();
void SetDataFolder(std::string folder);

bool Exists(const std::string& path);
Bytes Read(const std::string& path);
std::string ReadText(const std::string& path);
/// Replaces the file whole: written beside it, flushed, renamed over it. After a crash at any moment the old or the new one is there.
void Write(const std::string& path, const Bytes& bytes);
/// No error when there is none.
void Delete(const std::string& path);
/// Names in order, without what a broken-off write left behind; nothing when there is no such folder.
std::vector<std::string> List(const std::string& folder);
void MakeFolder(const std::string& path);

/// Called before each single step ("read", "open", "write", "flush", "rename", "flush folder", "delete"); what it throws fails that
/// step. For tests that pull the plug.
void OnStep(std::function<void(std::string_view step, const std::string& path)> hook);

}

}
