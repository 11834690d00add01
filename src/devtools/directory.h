#pragma once
#include <string>
#include <vector>

namespace DevTools {

enum class SearchOption { TopDirectoryOnly, AllDirectories };

struct IDirectory {
    virtual ~IDirectory() = default;
    /// Paths, in order. In the pattern, * stands for any text and ? for one character. A missing folder is an error.
    virtual std::vector<std::string> GetFiles(const std::string& folderPath, const std::string& searchPattern, SearchOption searchOption) const = 0;
};

struct Directory final : IDirectory {
    std::vector<std::string> GetFiles(const std::string& folderPath, const std::string& searchPattern, SearchOption searchOption) const override;
};

}
