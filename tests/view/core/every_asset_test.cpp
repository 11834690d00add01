#include "engine/core/console.h"
#include "engine/media/sound.h"
#include "engine/scene/scenes.h"
#include "generated/assets/asset_map.h"
#include "tests/view/view_fixture.h"

namespace {

struct EveryAsset : ViewTest {
    EveryAsset() : ViewTest(std::make_shared<Generated::AssetMap>()) {}
};

/// Drawn, made from a layout, or not begun: whatever the game asks for by key is there, and its file is sound.
TEST_F(EveryAsset, CanBeUsed) {
    struct Ear : Engine::Listener {
        Ear() {
            On(Engine::Console::Written, [this](const Engine::LogLine& line) {
                if (line.Kind != Engine::LogKind::Info) Heard += line.Text + "\n";
            });
        }
        std::string Heard;
    } ear;
    const auto hidden = Engine::Scenes::Create("Hidden", View::GameGlobals::ScreenCanvas->DefaultScreensContainer);
    hidden.SetActive(false); // components read the whole game when they are shown
    const auto& manager = View::GameGlobals::AssetManager;
    for (const auto& key : Generated::AssetMap().Keys()) {
        const std::string path = Generated::AssetMap().GetAssetPathFromKey(key);
        if (path.ends_with(".wav")) {
            EXPECT_TRUE(Engine::Assets::LoadNow<Engine::Sound>(manager->PathOf(key))) << path;
        } else if (path.ends_with(".png")) {
            EXPECT_TRUE(Engine::Assets::LoadNow<Engine::Texture>(manager->PathOf(key))) << path;
        } else if (!Engine::Assets::IsOfAnotherKind(typeid(Engine::Template), manager->PathOf(key))) { // data have kinds of their own
            const auto load = manager->LoadAsync<Engine::Template>(key);
            for (int i = 0; i < 3; ++i) Engine::App::Step(0.1f);
            ASSERT_TRUE(load->HasValueBeenSet) << path;
            Engine::Scenes::Create(load->Value, hidden).Destroy();
        }
        EXPECT_EQ(std::exchange(ear.Heard, ""), "") << path;
    }
}

}
