/*
 * Plays and dresses a kit bag through GachaAnimationView and checks the result by its animation
 * state, the clips that complete and the log. The fixture puts a SkeletalGraphic on the canvas and
 * collects log lines in Log, so an empty Log at the end of a test means that no skin or clip was
 * reported missing. The last test looks at the box tables instead and needs an image for each row.
 */
#include "engine/core/console.h"
#include "generated/meta/built_in_tables.h"
#include "tests/view/view_fixture.h"
#include "view/data/meta_game_data.h"
#include "view/ui/bag_pictures.h"
#include "view/ui/gacha_animation_view.h"

using Engine::SkeletalGraphic;
using Logic::BoxTypes;

namespace {

/// Records the log, where the bag reports missing skins and animations.
struct KitBags : ViewTest, Engine::Listener {
    struct NoAssets : Tech::IAssetMap {
        std::string GetAssetPathFromKey(const Tech::AssetKey&) const override { return ""; }
    };
    KitBags() : ViewTest(std::make_shared<NoAssets>()) {
        On(Engine::Console::Written, [this](const Engine::LogLine& line) { Log += line.Text + "\n"; });
        const auto object =
            Engine::Scenes::Create(Engine::Template::Read("Bag\n  Rect\n  SkeletalGraphic\n    Skeleton = Skeletons/KitBag\n", "test"),
                                   View::GameGlobals::ScreenCanvas->CanvasRect);
        Graphic = object.Get<SkeletalGraphic>();
    }
    static void Wait(float seconds) {
        for (; seconds > 0; seconds -= 0.1f) Engine::App::Step(0.1f);
    }
    std::string Log;
    Engine::Handle<SkeletalGraphic> Graphic;
};

TEST_F(KitBags, ALandedBagStopsMovingAndAnOpenedBagKeepsMoving) {
    View::GachaAnimationView bag(Graphic);
    std::string ended;
    On(Graphic->Completed, [&](const std::string& clip) { ended += clip + " "; });
    bag.Land();
    Wait(3);
    EXPECT_FALSE(bag.CheckAnimationState());
    for (const auto move : {&View::GachaAnimationView::StartOpenAni, &View::GachaAnimationView::OnTap}) {
        // Cleared for each move, so an open_idle from the first can't pass the check for the
        // second.
        ended = "";
        (bag.*move)();
        Wait(4);
        EXPECT_TRUE(bag.CheckAnimationState());
        EXPECT_TRUE(ended.ends_with("open_idle ")) << ended;
    }
    bag.None();
    EXPECT_FALSE(bag.CheckAnimationState());
    EXPECT_EQ(Log, "");
}

TEST_F(KitBags, EveryTypeOfBagHasASkin) {
    View::GachaAnimationView bag(Graphic);
    for (const auto type : Engine::AllOf<BoxTypes>()) bag.SetSkin(type);
    // These numbers are cast without a check and have to get by without a log line as well.
    for (const int type : {-1, 20}) bag.SetSkin(static_cast<BoxTypes>(type));
    Logic::Box own(1);
    own.BoxSkin = "nightwatch";
    bag.SetSkin(own);
    EXPECT_EQ(Log, "");
    own.BoxSkin = "unheard of";
    // The counterpart to the empty log above: a skin that doesn't exist does get reported, so the
    // silence has meaning.
    bag.SetSkin(own);
    EXPECT_NE(Log.find("unheard of"), std::string::npos);
}

TEST_F(KitBags, EveryBagOfTheTablesHasAnImage) {
    for (const char* table : {"Boxes_Game", "CampaignBoxes_Game"})
        for (const auto& box : Logic::ReadRows<View::Box_Game>(Generated::Meta::BuiltInTable(table, false)))
            EXPECT_TRUE(View::BagPicture(box->boxVisualType)) << table << " " << box->ID;
}

}
