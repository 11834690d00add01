/*
 * Checks how the menus get their background image: downloaded once, kept on disk, and replaced by
 * the built-in one if the download fails. The fixture answers the requests with `Reply` and counts
 * them. `WalkAround` makes the game ask for the image, and the tests then look at the visible
 * picture and the cache folder.
 */
#include "engine/core/http.h"
#include "logic/meta/meta_data.h"
#include "tests/journeys/game_fixture.h"
#include "view/screens/menu_scene_background_view.h"
#include <fstream>

using Logic::FrontEndScreenType;

namespace {

/// Sets the address of a background image for the menus, which normally comes from the remote tables.
struct Backdrop : GameTest {
    // With its `..` and its query, this address can't serve as a file name as it stands, yet the
    // image must end up as one entry in the cache folder.
    static constexpr const char* Address = "https://pictures.example/../menu.png?season=2";

    Backdrop() {
        // `Reply` is read when a request arrives, so a test can change it between two walks.
        AnswerAt("https://pictures.example/", [this](const Engine::HttpRequest&) {
            ++Requests;
            return Reply;
        });
    }

    /// Opens two screens, each for longer than the game waits for the image.
    static void WalkAround() {
        Logic::MetaData::Instance->ParsedConstantData->MenuBackgroundURL = Address;
        for (const auto screen : {FrontEndScreenType::LevelSelect, FrontEndScreenType::MainMenu}) {
            Logic::GotoFrontEndScreen(screen);
            Wait(8);
        }
        EXPECT_FALSE(Engine::Scenes::Find("WendrockMain/ScreenCanvas/LoadingScreen").IsActiveInScene())
            << "the loading screen is still open, 8 s after the background image was requested";
    }
    static bool IsPictureSeen() {
        const auto background = Engine::Scenes::Find("MenuSceneBackground");
        const bool isSeen = background.Child("Loaded").IsActiveInScene();
        EXPECT_NE(isSeen, background.Child("Evening").IsActiveInScene()) << "the downloaded and the built-in image are both visible, or neither is";
        return isSeen;
    }
    static std::size_t Kept() { return Engine::Files::List(View::MenuSceneBackgroundView::CacheFolder).size(); }

    Engine::HttpReply Reply;
    int Requests = 0;
};

TEST_F(Backdrop, ABackgroundImageIsDownloadedOnceAndKeptAfterARestart) {
    std::ifstream file("content/pictures/Flags/JM.png", std::ios::binary);
    Reply = {.Outcome = Engine::HttpOutcome::Ok, .Status = 200, .Body = Engine::ToBytes(std::string{std::istreambuf_iterator<char>(file), {}})};
    StartInMenu();
    WalkAround();
    EXPECT_TRUE(IsPictureSeen());
    EXPECT_EQ(Kept(), 1u);
    End();
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
    WalkAround();
    EXPECT_TRUE(IsPictureSeen());
    // The count belongs to the fixture and survives the restart, so 1 means that the second start
    // used the kept image.
    EXPECT_EQ(Requests, 1);
}

TEST_F(Backdrop, TheBuiltInBackgroundImageStaysIfTheDownloadFails) {
    StartInMenu();
    // Three failures: a successful reply that holds no image, an error status, and a reply that
    // takes 1000 s, far longer than the 16 s of a walk.
    for (const auto& reply : {Engine::HttpReply{.Outcome = Engine::HttpOutcome::Ok, .Status = 200, .Body = Engine::ToBytes("not a picture")},
                              Engine::HttpReply{.Outcome = Engine::HttpOutcome::BadStatus, .Status = 404}, Engine::HttpReply{.Seconds = 1000}}) {
        Reply = reply;
        WalkAround();
        EXPECT_FALSE(IsPictureSeen());
        EXPECT_EQ(Kept(), 0u);
    }
    // Without any request, the checks above would hold for the wrong reason.
    EXPECT_GT(Requests, 0);
}

}
