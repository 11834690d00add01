#include "engine/core/files.h"
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>

namespace Engine::Files {

namespace {

std::string dataFolder = "saves";
constexpr const char* Unfinished = ".unfinished";
std::function<void(std::string_view, const std::string&)> stepHook;

std::string full(const std::string& path) { return path.starts_with('/') ? path : dataFolder + "/" + path; }

[[noreturn]] void fail(const std::string& what, const std::string& path) {
    throw FileError("Could not " + what + " " + std::filesystem::path(path).filename().string() + ": " + std::strerror(errno));
}

void step(std::string_view name, const std::string& path) {
    if (stepHook) stepHook(name, path);
}

struct Descriptor {
    int Number;
    ~Descriptor() {
        if (Number >= 0) close(Number);
    }
};

template <class Content> Content readAs(const std::string& path) {
    const std::string name = full(path);
    step("read", name);
    const Descriptor file{open(name.c_str(), O_RDONLY | O_CLOEXEC)};
    struct stat about {};
    if (file.Number < 0 || fstat(file.Number, &about) != 0) fail("read", name);
    if (!S_ISREG(about.st_mode)) {
        errno = EISDIR;
        fail("read", name);
    }
    Content content;
    content.resize(static_cast<std::size_t>(about.st_size));
    for (std::size_t done = 0; done < content.size();) {
        const auto count = read(file.Number, content.data() + done, content.size() - done);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) fail("read", name);
        if (count == 0) content.resize(done); // the file was truncated while it was read
        done += static_cast<std::size_t>(count);
    }
    return content;
}

void flushFolder(const std::string& path) {
    const std::string folder = std::filesystem::path(path).parent_path().string();
    step("flush folder", folder);
    const Descriptor handle{open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)};
    if (handle.Number < 0 || fsync(handle.Number) != 0) fail("flush the folder of", path);
}

void writeFlushed(const std::string& path, const Bytes& bytes) {
    step("open", path);
    const Descriptor file{open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600)};
    if (file.Number < 0) fail("open", path);
    step("write", path);
    for (std::size_t done = 0; done < bytes.size();) {
        const auto count = write(file.Number, bytes.data() + done, bytes.size() - done);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) fail("write", path);
        done += static_cast<std::size_t>(count);
    }
    step("flush", path);
    if (fsync(file.Number) != 0) fail("flush", path);
}

}

const std::string& DataFolder() { return dataFolder; }
void SetDataFolder(std::string folder) { dataFolder = std::move(folder); }

bool Exists(const std::string& path) { return access(full(path).c_str(), F_OK) == 0; }

Bytes Read(const std::string& path) { return readAs<Bytes>(path); }
std::string ReadText(const std::string& path) { return readAs<std::string>(path); }

void Write(const std::string& path, const Bytes& bytes) {
    const std::string name = full(path), beside = name + Unfinished;
    // made absolute, because `MakeFolder` would add the data folder to a relative path, and `name` already includes it
    MakeFolder(std::filesystem::absolute(name).parent_path().string());
    try {
        writeFlushed(beside, bytes);
        step("rename", name);
        if (rename(beside.c_str(), name.c_str()) != 0) fail("replace", name);
    } catch (...) {
        unlink(beside.c_str());
        throw;
    }
    flushFolder(name);
}

void Delete(const std::string& path) {
    const std::string name = full(path);
    step("delete", name);
    if (unlink(name.c_str()) != 0) {
        if (errno == ENOENT) return;
        fail("delete", name);
    }
    flushFolder(name);
}

std::vector<std::string> List(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code none;
    for (const auto& entry : std::filesystem::directory_iterator(full(folder), none)) {
        const std::string name = entry.path().filename().string();
        if (!name.ends_with(Unfinished)) names.push_back(name);
    }
    std::sort(names.begin(), names.end());
    return names;
}

void MakeFolder(const std::string& path) {
    if (path.empty()) return;
    std::error_code error;
    std::filesystem::create_directories(full(path), error);
    if (error) throw FileError("Could not make the folder " + std::filesystem::path(path).filename().string() + ": " + error.message());
}

void OnStep(std::function<void(std::string_view, const std::string&)> hook) { stepHook = std::move(hook); }

}
