/*
 * Puts small screens on the game's canvas and checks where they end up, which scene object becomes
 * their root and what is left once they are deleted. `Board` stands for three cases through its
 * constructor arguments: a screen in the default container, one in a given container, and one that
 * adopts an existing scene object. The tests step the engine by 0.1 s at a time and check
 * placement after several frames.
 */
#include "engine/scene/scenes.h"
#include "tests/view/view_fixture.h"
#include "view/core/screen_physical.h"

enum class BoardKeys { Board };

namespace {

using Engine::SceneObject;
using Tech::New;

struct Map : Tech::IAssetMap {
    std::string GetAssetPathFromKey(const Tech::AssetKey& key) const override { return key == BoardKeys::Board ? "Test/Board.txt" : ""; }
};

struct Board final : View::ScreenPhysicalScope {
    explicit Board(SceneObject adopted = {}, SceneObject container = {}) : _adopted(std::move(adopted)), _container(std::move(container)) {}
    Tech::AssetKey TemplateKey() const override { return BoardKeys::Board; }
    SceneObject PhysicalSceneObject() const override { return _adopted; }
    // An empty `_container` means that the base class chooses the parent.
    SceneObject ScreenParentContainer() const override { return _container ? _container : ScreenPhysicalScope::ScreenParentContainer(); }

private:
    const SceneObject _adopted, _container;
};

struct OnCanvas : ViewTest {
    OnCanvas() : ViewTest(std::make_shared<Map>()) {}
    static void frames(int count) {
        for (int i = 0; i < count; ++i) Engine::App::Step(0.1f);
    }
    const View::ScreenCanvas& Canvas = *View::GameGlobals::ScreenCanvas;
};

TEST_F(OnCanvas, PopUpsAreInFrontOfTheScenesOwnObjects) {
    const auto own = Engine::Scenes::Create("Own", Canvas.CanvasRect);
    // Two containers can share index 0 only because their parents differ.
    EXPECT_EQ(Canvas.PopUpScreensContainer.SiblingIndex(), 0);
    EXPECT_EQ(Canvas.DefaultScreensContainer.SiblingIndex(), 0);
    EXPECT_EQ(Canvas.CommonScreensContainer.SiblingIndex(), 1);
    frames(2);
    // The index has gone from 0 to 2 without a call from the test, so the order is updated during
    // the frames.
    EXPECT_EQ(Canvas.PopUpScreensContainer.SiblingIndex(), 2);
    Engine::Display().Size = {960, 640};
    frames(1);
    EXPECT_EQ(Engine::Rect::Of(Canvas.PopUpScreensContainer).Size(), Engine::Rect::Of(Canvas.CanvasRect).Size());
}

TEST_F(OnCanvas, AScreenBecomesTheRootOfItsScope) {
    const auto objects = Engine::Scenes::ObjectCount();
    const auto first = New<Board>(), above = New<Board>(SceneObject(), Canvas.PopUpScreensContainer);
    const auto oldRoot = first->RootSceneObject;
    frames(6);
    EXPECT_EQ(first->RootSceneObject, first->Physical->SceneObject);
    EXPECT_EQ(first->RootSceneObject.Parent(), Canvas.DefaultScreensContainer);
    EXPECT_EQ(above->RootSceneObject.Parent(), Canvas.PopUpScreensContainer);
    EXPECT_EQ(first->Physical->Name, "Board");

    const auto there = Engine::Scenes::Create("There", Canvas.CanvasRect);
    const auto adopting = New<Board>(there);
    frames(6);
    EXPECT_EQ(adopting->RootSceneObject, there) << "a screen has replaced the scene object that it was given";
    EXPECT_EQ(adopting->Physical->State(), Tech::Physical::PhysicalState::Instantiated);

    for (const auto& scope : {first, above, adopting}) scope->Delete();
    // `there` was created by the test, but a screen that adopts an object also takes over its
    // destruction.
    EXPECT_FALSE(there.Exists() || oldRoot.Exists());
    frames(1);
    // One extra object is tolerated; one left by each of the three screens would exceed that.
    EXPECT_LE(Engine::Scenes::ObjectCount(), objects + 1) << "deleting the screens has left scene objects behind";
}

}
