// Runs a fuzz target with each file of the given folders, and with truncated and modified copies of it.
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <vector>

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size);

static void tryAll(std::vector<std::uint8_t> bytes) {
    LLVMFuzzerTestOneInput(bytes.data(), bytes.size());
    for (std::size_t i = 0; i < bytes.size(); i += 1 + bytes.size() / 200) {
        std::vector<std::uint8_t> cut(bytes.begin(), bytes.begin() + static_cast<std::ptrdiff_t>(i));
        LLVMFuzzerTestOneInput(cut.data(), cut.size());
        for (const int change : {0x01, 0x80, 0xFF}) {
            auto changed = bytes;
            changed[i] = static_cast<std::uint8_t>(changed[i] ^ change);
            LLVMFuzzerTestOneInput(changed.data(), changed.size());
        }
    }
}

int main(int argc, char** argv) {
    int files = 0;
    tryAll({});
    for (int i = 1; i < argc; ++i)
        for (const auto& entry : std::filesystem::directory_iterator(argv[i])) {
            std::ifstream in(entry.path(), std::ios::binary);
            tryAll({std::istreambuf_iterator<char>(in), {}});
            ++files;
        }
    std::cout << files << " seeds\n";
    return files > 0 ? 0 : 1; // without seed files, nothing was tested
}
