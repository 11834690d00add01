/*
 * Lists the files of a folder whose names fit a wildcard pattern. GetFiles walks the folder and
 * asks matches about each file name, without its path.
 */
#include "devtools/directory.h"
#include <algorithm>
#include <filesystem>
#include <string_view>

namespace DevTools {

// Compares case-sensitively. After a mismatch it returns to the last * and lets it take one more
// character. For *.cs and a.b.cs, the first dot fits but b doesn't, so the * grows until it covers
// a.b.
static bool matches(std::string_view name, std::string_view pattern) {
    std::size_t at = 0, next = 0, star = std::string_view::npos, resume = 0;
    while (at < name.size()) {
        if (next < pattern.size() && pattern[next] == '*') {
            star = next++;
            resume = at;
        } else if (next < pattern.size() && (pattern[next] == '?' || pattern[next] == name[at])) {
            ++at;
            ++next;
        } else if (star != std::string_view::npos) { // the last * matches one more character
            next = star + 1;
            at = ++resume;
        } else {
            return false;
        }
    }
    // The name is used up, so the rest of the pattern may contain only *.
    return pattern.find_first_not_of('*', next) == std::string_view::npos;
}

std::vector<std::string> Directory::GetFiles(const std::string& folderPath, const std::string& searchPattern, SearchOption searchOption) const {
    std::vector<std::string> found;
    const auto look = [&](const std::filesystem::directory_entry& entry) {
        if (entry.is_regular_file() && matches(entry.path().filename().string(), searchPattern)) found.push_back(entry.path().string());
    };
    if (searchOption == SearchOption::AllDirectories)
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folderPath)) look(entry);
    else
        for (const auto& entry : std::filesystem::directory_iterator(folderPath)) look(entry);
    // The iterators give no guaranteed order.
    std::ranges::sort(found);
    return found;
}

}
