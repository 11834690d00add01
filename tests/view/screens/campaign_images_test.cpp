/*
 * Tests how ShopCampaignImageHandler downloads, stores and approves the two images of a campaign
 * offer. The fixture answers requests below Base itself and moves the data folder into a temporary
 * directory. A run creates a handler, lists the offer, steps the app and deletes the handler, so
 * stored files are what links one run to the next. Tests vary the main image's reply through Main,
 * while the menu image gets a good picture throughout.
 */
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/core/http.h"
#include "engine/core/picture.h"
#include "logic/data/models/shop_data_model.h"
#include "tests/tech/flow/flow_fixture.h"
#include "view/screens/shop/shop_campaign_image_handler.h"
#include <filesystem>

using Engine::Bytes;
using Engine::HttpOutcome;
using Engine::HttpReply;
using View::ShopCampaignImageHandler;
namespace Files = Engine::Files;

namespace {

struct CampaignImages : FlowTest {
    CampaignImages() {
        Engine::App::Reset();
        Engine::Network::SetReach(Engine::Reach::Local);
        std::filesystem::create_directories(_folder);
        Files::SetDataFolder(_folder);
        offer->BundleStyle = Logic::BundleStyles::Campaign;
        offer->BundleCampaignURL = Base + "/main.png";
        offer->BundleCampaignMenuURL = Base + "/menu.png";
        // The callback holds a pointer to the fixture, so the destructor has to stop the
        // answering. Main is read when a request arrives, which lets a test change the reply
        // between runs.
        Engine::Http::Answer(Base, [this](const Engine::HttpRequest& request) {
            ++Asked;
            return request.Url.ends_with("main.png") ? Main : HttpReply{HttpOutcome::Ok, 200, Picture};
        });
    }
    ~CampaignImages() override {
        Engine::Http::StopAnswering(Base);
        // SpecialOffersListed is static, so whatever it holds would outlive the fixture unless it
        // is reset here.
        Logic::ShopDataModel::SpecialOffersListed = {};
        std::filesystem::remove_all(_folder);
    }
    /// Lists the offers, as the menu does. Returns whether the campaign can be shown after `seconds`.
    bool list(float seconds = 40) {
        const auto hook = Engine::App::During(Engine::Phase::Components, [](float passed) { Tech::Service::UpdateAll(passed); });
        Logic::ShopDataModel::SpecialOffersListed({offer});
        for (float passed = 0; passed < seconds; passed += 0.5f) Engine::App::Step(0.5f);
        return ShopCampaignImageHandler::CanShow(*offer);
    }
    /// Simulates a start of the app in which the offers are listed.
    bool run(float seconds = 40) {
        const auto images = Tech::New<ShopCampaignImageHandler>();
        const bool canShow = list(seconds);
        images->Delete();
        return canShow;
    }

    const std::string Base = "https://pictures.example";
    const Bytes Picture = Engine::Texture(8, 8, Bytes(8 * 8 * 4, 200)).ToPng();
    // Main starts from Picture, so Picture has to stay declared before it: members are initialised
    // in the order of their declaration.
    HttpReply Main{HttpOutcome::Ok, 200, Picture};
    int Asked = 0;
    const Engine::Ref<Logic::SpecialOfferData> offer = std::make_shared<Logic::SpecialOfferData>(1);

private:
    const std::string _folder = std::filesystem::temp_directory_path() / ("wendrock-images-" + std::to_string(getpid()));
};

TEST_F(CampaignImages, ImagesAreDownloadedOnceAndThenReadFromTheDevice) {
    EXPECT_TRUE(run());
    EXPECT_EQ(Asked, 2);
    EXPECT_TRUE(run());
    // Asked staying at two for a new handler means that both images came from stored files.
    EXPECT_EQ(Asked, 2);
    Files::Write("CampaignImages/old.png", Picture);
    run();
    EXPECT_EQ(Files::List("CampaignImages"), (std::vector<std::string>{"main.png", "menu.png"}))
        << "the image of an offer that has ended is still stored";
}

TEST_F(CampaignImages, IncompleteOrInvalidImagesAreNeitherShownNorStored) {
    const Bytes half(Picture.begin(), Picture.begin() + static_cast<std::ptrdiff_t>(Picture.size() / 2));
    Bytes huge = Picture;
    // 30 << 20 is 31,457,280 bytes. The start is still the whole PNG, with zeros after it, so the
    // size is what sets this reply apart.
    huge.resize(30 << 20);
    for (const auto& [name, reply] :
         std::vector<std::pair<std::string, HttpReply>>{{"half a file", {HttpOutcome::Ok, 200, half}},
                                                        {"a web page", {HttpOutcome::Ok, 200, Engine::ToBytes("<html>Sign in</html>")}},
                                                        {"an error status with an image", {HttpOutcome::BadStatus, 404, Picture}},
                                                        {"30 MB", {HttpOutcome::Ok, 200, huge}},
                                                        {"no reply", {HttpOutcome::Ok, 200, Picture, 1000}}}) {
        SCOPED_TRACE(name);
        Main = reply;
        EXPECT_FALSE(run());
        EXPECT_EQ(Files::List("CampaignImages"), std::vector<std::string>{"menu.png"});
    }
    Files::Write("CampaignImages/main.png", half); // an incomplete file, as an older version may have left it
    // The loop leaves its last reply in Main, so the good one has to be set again before the
    // download.
    Main = {HttpOutcome::Ok, 200, Picture};
    EXPECT_TRUE(run()) << "a damaged image file wasn't downloaded again";
    EXPECT_EQ(Files::Read("CampaignImages/main.png"), Picture);
}

TEST_F(CampaignImages, OnlyALostConnectionIsRetriedInTheSameRun) {
    for (const auto& [outcome, isRetried] : {std::pair{HttpOutcome::NoConnection, true}, {HttpOutcome::BadStatus, false}}) {
        // The first pass ends with main.png stored; without this, the second pass could find it
        // and show the campaign without a download.
        std::filesystem::remove_all(Files::DataFolder() + "/CampaignImages");
        const auto images = Tech::New<ShopCampaignImageHandler>();
        Main = {outcome, 0, {}};
        EXPECT_FALSE(list());
        Main = {HttpOutcome::Ok, 200, Picture};
        EXPECT_EQ(list(), isRetried);
        images->Delete();
    }
}

TEST_F(CampaignImages, ImagesAreStoredOnlyInTheirFolder) {
    // The first three URLs end in no usable file name: nothing after the slash, the parent folder
    // and the folder itself. The last case has no URL at all.
    for (const std::string end : {"/", "/..", "/.", ""}) {
        offer->BundleCampaignURL = end.empty() ? "" : Base + end;
        EXPECT_FALSE(run(1)) << end;
    }
    EXPECT_EQ(Files::List("CampaignImages"), std::vector<std::string>{"menu.png"});
}

}
