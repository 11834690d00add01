/*
 * Looks for campaign pictures first in memory, then on disk, then on the network. A new list of
 * offers arrives through the callback set in Start and goes to loadAll, which cleans the folder
 * once and calls get for each campaign address; get reads the file or starts download. The static
 * queries load nothing: they look into _pictures of the linked handler, so their answers change as
 * downloads finish.
 */
#include "view/screens/shop/shop_campaign_image_handler.h"
#include "engine/core/http.h"
#include "logic/core/texture_utility.h"
#include "logic/data/models/shop_data_model.h"
#include "tech/general/log.h"
#include <set>

namespace View {

using Engine::Bytes;
using Engine::Ref;
using Engine::Sprite;
using Logic::BundleData;
using Logic::BundleStyles;
namespace Files = Engine::Files;

// The slash at the end matters, since paths are made by plain concatenation.
static const std::string folder = "CampaignImages/";

/// Returns the path of an image in the cache. Empty if the web address doesn't end with a file name.
static std::string fileOf(const std::string& url) {
    // Without a slash, rfind returns npos, and npos + 1 wraps to 0, so the whole text is the name.
    // "a/b/shop.png" gives "CampaignImages/shop.png", and "a/b/" gives an empty name.
    const auto name = url.substr(url.rfind('/') + 1);
    return name.empty() || name == "." || name == ".." ? "" : folder + name;
}

/// Decodes an image. Returns null if the file is too large or isn't a complete PNG or JPEG.
static Ref<Sprite> read(const Bytes& bytes) {
    return bytes.size() <= ShopCampaignImageHandler::LargestPicture && Logic::TextureUtility::IsValidImageFile(bytes)
               ? Logic::TextureUtility::SpriteFromEncodedPNG(bytes)
               : nullptr;
}

void ShopCampaignImageHandler::Start() {
    Transient::Start();
    _current = Tech::Link<ShopCampaignImageHandler>(*this);
    Logic::ShopDataModel::SpecialOffersListed = [](const Offers& offers) {
        if (_current) _current->loadAll(offers);
    };
}

// ---- queries

Ref<Sprite> ShopCampaignImageHandler::GetLoadedCampaignOfferImages(const BundleData& offer, bool isMainGraphic) {
    if (!_current) return nullptr;
    // Uses find rather than [], which would add an empty entry that get takes for a download
    // already started.
    const auto find = [](const std::string& url) {
        const auto place = _current->_pictures.find(url);
        return place == _current->_pictures.end() ? nullptr : place->second;
    };
    const auto main = find(offer.BundleCampaignURL), menu = find(offer.BundleCampaignMenuURL);
    return !main || !menu ? nullptr : isMainGraphic ? main : menu;
}

bool ShopCampaignImageHandler::CanShow(const BundleData& offer) {
    return offer.BundleStyle != BundleStyles::Campaign || GetLoadedCampaignOfferImages(offer, true);
}

std::vector<Ref<BundleData>> ShopCampaignImageHandler::OffersOnShow() {
    auto offers = Logic::Offers::Running();
    std::erase_if(offers, [](const auto& offer) { return !CanShow(*offer); });
    return offers;
}

// ---- loading

void ShopCampaignImageHandler::loadAll(const Offers& offers) {
    // exchange returns the old value, so only the first list triggers the clean-up.
    if (!std::exchange(_hasDoneCampaignCheck, true)) removeOld(offers);
    for (const auto& offer : offers) {
        if (offer->BundleStyle != BundleStyles::Campaign) continue;
        get(offer->BundleCampaignURL);
        get(offer->BundleCampaignMenuURL);
    }
}

void ShopCampaignImageHandler::removeOld(const Offers& offers) {
    std::set<std::string> used;
    for (const auto& offer : offers) used.insert({fileOf(offer->BundleCampaignURL), fileOf(offer->BundleCampaignMenuURL)});
    try {
        for (const auto& name : Files::List(folder))
            if (!used.contains(folder + name)) Files::Delete(folder + name);
    } catch (const Engine::FileError& error) {
        Tech::Log::Warning(std::string("Old campaign images stay: ") + error.what());
    }
}

void ShopCampaignImageHandler::get(const std::string& url) {
    const auto file = fileOf(url);
    if (file.empty() || _pictures.contains(url)) return;
    // The entry is added before the file is read, so later calls for this address stop at the
    // check above.
    auto& picture = _pictures[url];
    try {
        if (Files::Exists(file)) picture = read(Files::Read(file));
        if (picture) return Tech::Log::Info("Read image from disk at " + file);
        // Reached if the file is missing or read has refused it. An exception here or above only
        // gives a warning, and the download still starts.
        Files::Delete(file);
    } catch (const Engine::FileError& error) {
        Tech::Log::Warning(std::string("A campaign image can't be read: ") + error.what());
    }
    NewCoroutine(download(url));
}

// The address is taken by value because the coroutine can outlive the caller's string.
Tech::Routine ShopCampaignImageHandler::download(std::string url) {
    Engine::HttpRequest request;
    request.Url = url;
    request.MaxReplyBytes = LargestPicture;
    const auto reply = Engine::Http::Send(std::move(request));
    co_await reply;
    const auto& bytes = reply.Result().Body;
    const auto picture = reply.Result().Outcome == Engine::HttpOutcome::Ok ? read(bytes) : nullptr;
    if (!picture) {
        Tech::Log::Warning("Failed to download campaign image at url: " + url);
        // Removing the entry lets get try again; after other failures the null entry stays and
        // blocks it.
        if (reply.Result().Outcome == Engine::HttpOutcome::NoConnection) _pictures.erase(url);
        co_return;
    }
    // Stored before the file is written, so a failed write doesn't keep the offer from being
    // shown.
    _pictures[url] = picture;
    try {
        Files::MakeFolder(folder);
        Files::Write(fileOf(url), bytes);
    } catch (const Engine::FileError& error) {
        Tech::Log::Error(std::string("Failed to save image to disk: ") + error.what());
    }
}

}
