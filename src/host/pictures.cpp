/*
 * Saves the current painter's captured frame as an image, and derives file names for a series of
 * them.
 */
#include "host/pictures.h"
#include "engine/render/painter.h"
#include "host/output_file.h"
#include <filesystem>
#include <fmt/format.h>

namespace Host {

void WritePicture(const std::string& file) {
    auto* painter = Engine::Render::Current();
    const auto picture = painter ? painter->Capture() : nullptr;
    const bool isBare = std::filesystem::path(file).extension() == ".rgba"; // for tools that need the raw pixels
    if (picture) WriteOutput(file, isBare ? picture->Pixels() : picture->ToPng());
}

std::string NameAt(const std::string& file, double seconds) {
    const std::filesystem::path path(file);
    // The width of 7 includes the point and both decimals: 12.5 becomes 0012.50. Names sort by
    // time below 10000 seconds.
    return (path.parent_path() / fmt::format("{}-{:07.2f}{}", path.stem().string(), seconds, path.extension().string())).string();
}

}
