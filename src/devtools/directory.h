#pragma once
#include <string>
#include <vector>

namespace DevTools {

enum class SearchOption { TopDirectoryOnly, AllDirectories };

struct IDirectory {
    virtual ~IDirectory() = default;
    /// Returns sorted paths. In the pattern, * matches any text, and ? a single character. Throws if the folder doesn't exist.
    virtual std::vector<std::string> GetFiles(const std::string& folderPath, const std::string& searchPattern, SearchOption searchOption) const = 0;
};

struct Directory final : IDirectory {
    std::vector<std::string> GetFiles(const std::string& folderPath, const std::string& searchPattern, SearchOption searchOption) const override;
};

}
