#include "engine/render/picture_page.h"
#include "engine/core/clock.h"
#include <algorithm>
#include <unordered_map>

namespace Engine {

namespace {

using Spot = PicturePage::Spot;

constexpr int LargestSide = 512;
/// A freed image keeps its place on the page for this long after it was last shown, because it may still fade out.
constexpr double KeptSeconds = 1;

std::unordered_map<const Texture*, Ref<Spot>>& spots() {
    static auto& all = *new std::unordered_map<const Texture*, Ref<Spot>>;
    return all;
}

/// Returns x of the first gap in the row that is wide enough; -1: none.
int roomIn(PicturePage::Row& row, int width, std::size_t& index) {
    std::erase_if(row.Spots, [](const auto& spot) { return spot.expired(); });
    int x = 0;
    for (index = 0; index < row.Spots.size(); ++index) {
        const auto next = row.Spots[index].lock();
        if (next->X - PicturePage::Edge - x >= width) return x;
        x = next->X - PicturePage::Edge + next->Width;
    }
    return PicturePage::Side - x >= width ? x : -1;
}

Ref<Spot> takeIn(const Ref<PicturePage>& page, int width, int height) {
    static std::uint64_t number = 0;
    auto& rows = page->Rows;
    const auto isEmpty = [](const PicturePage::Row& row) { return std::ranges::all_of(row.Spots, [](const auto& spot) { return spot.expired(); }); };
    while (!rows.empty() && isEmpty(rows.back())) rows.pop_back();
    const int end = rows.empty() ? 0 : rows.back().Y + rows.back().Height;
    // a new row; if another row has space for the image, this row stays empty, and the next call removes it
    if (end + height <= PicturePage::Side) rows.push_back({end, height, {}});
    for (auto& row : rows) {
        std::size_t index = 0;
        const int x = row.Height < height || row.Height > height * 2 ? -1 : roomIn(row, width, index);
        if (x < 0) continue;
        const auto spot = std::make_shared<Spot>(Spot{{}, page, x + PicturePage::Edge, row.Y + PicturePage::Edge, width, ++number, 0});
        row.Spots.insert(row.Spots.begin() + static_cast<std::ptrdiff_t>(index), spot);
        page->Newest = number;
        return spot;
    }
    return nullptr;
}

Ref<Spot> take(const Ref<const Texture>& picture) {
    std::erase_if(spots(), [](const auto& entry) { return entry.second->Of.expired() && Clock::Uptime() > entry.second->LastShown + KeptSeconds; });
    const int width = PicturePage::WithEdges(picture->Width), height = PicturePage::WithEdges(picture->Height);
    static std::vector<std::weak_ptr<PicturePage>> pages;
    std::erase_if(pages, [](const auto& page) { return page.expired(); });
    Ref<Spot> spot;
    for (std::size_t i = 0; !spot && i < pages.size(); ++i) spot = takeIn(pages[i].lock(), width, height);
    if (!spot) {
        const auto page = std::make_shared<PicturePage>();
        pages.push_back(page);
        spot = takeIn(page, width, height);
    }
    spot->Of = picture;
    return spot;
}

}

PicturePlace PicturePlace::Of(const Ref<const Texture>& picture) {
    if (!picture || std::max(picture->Width, picture->Height) > LargestSide) return {picture};
    auto known = spots().find(picture.get());
    if (known == spots().end() || known->second->Of.expired()) { // the image is new, or a freed image had the same address
        // returns the image itself if it can't be read, or is a live picture
        if (picture->Pixels().size() != std::size_t(4) * picture->Width * picture->Height) return {picture};
        known = spots().insert_or_assign(picture.get(), take(picture)).first;
    }
    Spot& spot = *known->second;
    spot.LastShown = Clock::Uptime();
    constexpr float Side = PicturePage::Side;
    return {spot.Page, Vector2{static_cast<float>(spot.X), static_cast<float>(spot.Y)} / Side,
            Vector2{static_cast<float>(picture->Width), static_cast<float>(picture->Height)} / Side};
}

}
