/*
 * Loads the assets of the generated map one by one and fails if loading or creating one writes
 * anything but information to the console. The file's ending decides how an asset is loaded:
 * sounds and pictures at once, templates over a few frames. A second test asks for a path that
 * doesn't exist and checks the replacement for several asset types.
 */
#include "engine/core/console.h"
#include "engine/media/sound.h"
#include "engine/scene/scenes.h"
#include "generated/assets/asset_map.h"
#include "tests/view/view_fixture.h"
#include "view/core/content_system.h"
#include "view/game/cricketers/cricketer.h"
#include "view/ui/sprite_lists.h"

namespace {

struct EveryAsset : ViewTest {
    EveryAsset() : ViewTest(std::make_shared<Generated::AssetMap>()) {}
};

/// All assets of `AssetMap`, except data files, must load without a warning.
TEST_F(EveryAsset, CanBeLoadedWithoutAWarning) {
    // Collects warnings and errors for as long as the test runs; lines of the kind `Info` are
    // ignored.
    struct Ear : Engine::Listener {
        Ear() {
            On(Engine::Console::Written, [this](const Engine::LogLine& line) {
                if (line.Kind != Engine::LogKind::Info) Heard += line.Text + "\n";
            });
        }
        std::string Heard;
    } ear;
    const auto hidden = Engine::Scenes::Create("Hidden", View::GameGlobals::ScreenCanvas->DefaultScreensContainer);
    hidden.SetActive(false); // hidden, because visible components may need the whole game
    const auto& manager = View::GameGlobals::AssetManager;
    for (const auto& key : Generated::AssetMap().Keys()) {
        const std::string path = Generated::AssetMap().GetAssetPathFromKey(key);
        if (path.ends_with(".wav")) {
            EXPECT_TRUE(Engine::Assets::LoadNow<Engine::Sound>(manager->PathOf(key))) << path;
        } else if (path.ends_with(".png")) {
            const auto picture = Engine::Assets::LoadNow<Engine::Texture>(manager->PathOf(key));
            // A picture without pixels counts as not loaded.
            EXPECT_TRUE(picture && !picture->Pixels().empty()) << path;
        } else if (!Engine::Assets::IsOfAnotherKind(typeid(Engine::Template), manager->PathOf(key))) { // skips data files, which have other types
            const auto load = manager->LoadAsync<Engine::Template>(key);
            for (int i = 0; i < 3; ++i) Engine::App::Step(0.1f);
            // Stops the test if the template hasn't arrived, because the next line creates an
            // object from it.
            ASSERT_TRUE(load->HasValueBeenSet) << path;
            // Creating the object brings out warnings that loading alone wouldn't. It is destroyed
            // at once, so objects don't pile up.
            Engine::Scenes::Create(load->Value, hidden).Destroy();
        }
        // `exchange` empties the collected text, so a warning is blamed on the asset that caused
        // it and not on those after it.
        EXPECT_EQ(std::exchange(ear.Heard, ""), "") << path;
    }
    // Stadiums are loaded by a path made from their number, from 1 up to the count, and not by a
    // key of the map.
    for (int id = 1; id <= View::ContentSystem::StadiumCount(); ++id)
        EXPECT_TRUE(Engine::Assets::LoadNow<Engine::Template>("scenes/Levels/Level_" + std::to_string(id))) << id;
}

TEST_F(EveryAsset, IsReplacedByTheDefaultOfItsTypeIfItIsMissing) {
    const std::string path = "Game/Batter/Characters/Nobody";
    // The type is passed as an argument because a lambda's template parameter can't be written in
    // an ordinary call.
    const auto load = [&]<class T>(std::type_identity<T>) {
        const auto task = Engine::Assets::LoadOrDefault<T>(path);
        // Runs one frame, so that the task can finish before its result is read.
        Engine::App::Step(0.02f);
        return task.Result();
    };
    const auto batter = load(std::type_identity<Engine::Template>());
    EXPECT_TRUE(Engine::Scenes::Create(batter).GetBelow<View::Cricketer>()) << "the default for a missing batter isn't a batter";
    EXPECT_TRUE(load(std::type_identity<Engine::Sprite>()));
    EXPECT_TRUE(load(std::type_identity<Engine::Texture>()));
    EXPECT_TRUE(load(std::type_identity<Engine::Sound>()));
    // The default list must also have an entry for 3; an empty list wouldn't do.
    EXPECT_TRUE(load(std::type_identity<View::RaritySpriteList>())->GetData(3));
    EXPECT_FALSE(Engine::Assets::LoadNow<Engine::Sprite>(path)) << "`LoadNow` has returned a default for a missing asset";
}

}
