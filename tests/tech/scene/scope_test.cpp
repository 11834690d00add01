/*
 * Tests scopes, which load a group of objects over several frames and delete them together, and
 * the asset manager that serves them. A small enum stands for the assets: a map turns its members
 * into paths, and a loader builds a template from the path, so no files are needed. The fixture
 * runs Service::UpdateAll inside the application's frames, which lets frames() drive loading and
 * coroutines.
 */
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/world/body.h"
#include "tech/scene/scope.h"
#include "tests/tech/flow/flow_fixture.h"

using namespace Tech;

enum class Thing { Ball, Bat, Missing };
NAMES_OF(Thing, Ball, Bat, Missing);

namespace {

struct Map : IAssetMap {
    std::string GetAssetPathFromKey(const AssetKey& key) const override {
        // Ball gives test.assets/Ball.txt. The type is checked first, because Member is only
        // meaningful as a Thing if the key was made from one.
        return key.Type == typeid(Thing) && key != AssetKey(Thing::Missing) ? "test.assets/" + Engine::NameOf(static_cast<Thing>(key.Member)) + ".txt"
                                                                            : "";
    }
};

struct Kit : Scope {
    using Scope::Scope;
    Ref<GenericPhysical> Ball, Bat;
    bool Done = false;

protected:
    // Ball and Bat stay null until the scope calls this during loading; one test uses that to see
    // whether loading has begun.
    void CreatePhysicals() override {
        Ball = New<GenericPhysical>(*this, Thing::Ball, AssetManager, "Ball");
        Bat = New<GenericPhysical>(*this, Thing::Bat, AssetManager, "Bat");
    }
    // Done shows that loading ran to its end.
    void PostLoad() override { Done = true; }
};

struct ScopeTest : FlowTest {
    ScopeTest() {
        Engine::Clock::Set(Engine::DateTime(2027, 1, 1));
        // The root is named after the last part of the path and has one child: test.assets/Ball
        // gives Ball with the child Part. For a path without a slash, npos + 1 wraps to 0 and the
        // whole path is used.
        Engine::Assets::AddLoader<Engine::Template>(
            [](const std::string& path) { return Engine::Template::Read(path.substr(path.rfind('/') + 1) + "\n  + Part\n", path); });
        hook = Engine::App::During(Engine::Phase::Components, [](float seconds) { Service::UpdateAll(seconds); });
    }
    // The order matters: flow objects go first, as their deletion may still touch scene objects.
    // Assets are released after the scenes that use them, and the application is reset last. The
    // base destructor would delete the flow objects too late, after all of this.
    ~ScopeTest() override {
        Transient::EndAll();
        Engine::Scenes::Clear();
        Engine::Assets::ReleaseUnused();
        Engine::App::Reset();
    }
    static void frames(int count) {
        for (int i = 0; i < count; ++i) Engine::App::Step(0.1f);
    }
    Ref<void> hook;
    Ref<IAssetManager> manager = std::make_shared<ResourcesAssetManager>(std::make_shared<Map>(), std::make_shared<Map>());
};

TEST_F(ScopeTest, AScopeLoadsInParallelAndDeletesAllItsObjects) {
    const auto before = Engine::Scenes::ObjectCount();
    const auto kit = New<Kit>(manager, "Kit");
    EXPECT_FALSE(kit->Done);
    frames(6);
    ASSERT_TRUE(kit->Done);
    EXPECT_TRUE(kit->Loading->IsDeleted());
    // The coroutine already throws while it is being created, so no frame is needed to see the
    // error.
    EXPECT_THROW(New<Coroutine>(kit->Ball->LoadAsync()), std::logic_error) << "a `Physical` that is already loaded was loaded again without an error";
    kit->Ball->Instantiate();
    EXPECT_EQ(kit->Ball->SceneObject.Path(), "Persistent/Kit/Ball");
    EXPECT_THROW(kit->Ball->Instantiate(), std::logic_error);
    kit->NewSceneObject("Loose");
    // Bat itself was never instantiated; loading is enough to make a copy of it.
    const auto copy = kit->Bat->CloneInstantiate<GenericPhysical>();
    EXPECT_TRUE(copy->IsClone);
    EXPECT_TRUE(copy->SceneObject.Child("Part").Exists());
    EXPECT_EQ(kit->GetPhysicals().size(), 2u) << "a copied object belongs to the scope instead of to the code that copied it";
    copy->Delete();
    EXPECT_FALSE(copy->SceneObject.Exists());
    // Keeps the handle, so that it can be checked after the scope is gone.
    const auto ball = kit->Ball->SceneObject;
    kit->Delete();
    EXPECT_FALSE(ball.Exists());
    frames(1);
    EXPECT_LE(Engine::Scenes::ObjectCount(), before + 1) << "deleting a scope has left scene objects behind";
}

TEST_F(ScopeTest, AScopeCanLoadOnRequestAndBeDeletedWhileItLoads) {
    // The last argument turns off loading at creation, so three frames pass without Ball being
    // created.
    const auto kit = New<Kit>(manager, "Kit", false);
    frames(3);
    EXPECT_FALSE(kit->Ball);
    kit->Load();
    // Two frames are enough to create the objects but not to finish loading, so the deletion falls
    // in between. The frames after it must not resume the loading and call PostLoad.
    frames(2);
    EXPECT_TRUE(kit->Ball);
    kit->Delete();
    frames(5);
    EXPECT_FALSE(kit->Done);
}

TEST_F(ScopeTest, OnlyObjectsWithARigidBodyListenForCollisions) {
    const auto kit = New<Kit>(manager, "Kit");
    const auto plain = Engine::Scenes::Create("Plain"), body = Engine::Scenes::Create("Body");
    body.Add<Engine::RigidBody>();
    // Wraps a scene object that already exists, so it needs no template and its key is empty.
    struct Around : Physical {
        using Physical::Physical;
        bool ListenForCollisions() const override { return true; }
        AssetKey TemplateKey() const override { return {}; }
    };
    // Both ask for collisions, but only body has a rigid body. The last argument marks plain as
    // preserved.
    const auto kept = New<Around>(*kit, plain, manager, true), listening = New<Around>(*kit, body, manager);
    for (const auto& one : {kept, listening}) New<Coroutine>(one->LoadAsync());
    frames(2);
    EXPECT_FALSE(kept->CollisionListener.Exists());
    EXPECT_TRUE(listening->CollisionListener.Exists());
    kit->Delete();
    EXPECT_TRUE(plain.Exists()) << "an object marked as preserved was destroyed with its scope";
    EXPECT_FALSE(body.Exists());
}

TEST_F(ScopeTest, AssetsAreLoadedByKeyAndReleasedAfterTheirLastUse) {
    EXPECT_EQ(manager->PathOf(Thing::Ball), "test.assets/Ball");
    EXPECT_EQ(manager->PathOf(Thing::Missing), "");
    const auto group = manager->LoadGroupAsync<Thing, Engine::Template>();
    frames(5);
    ASSERT_TRUE(group->HasValueBeenSet);
    // The group has an entry for every member of Thing; the one without an asset is present but
    // null.
    EXPECT_EQ(group->Value.size(), 3u);
    EXPECT_TRUE(group->Value.At(Thing::Bat));
    EXPECT_FALSE(group->Value.At(Thing::Missing));
    // Two holders share one asset. The first Unload must leave it loaded for the second, and the
    // second removes it, although the test still has a reference in ball. Adding the same key
    // twice to one holder is an error.
    ManagedAssets first(manager), second(manager);
    const auto ball = group->Value.At(Thing::Ball);
    first.Add(Thing::Ball, ball);
    second.Add(Thing::Ball, ball);
    EXPECT_THROW(first.Add(Thing::Ball, ball), std::logic_error);
    const auto count = Engine::Assets::Count();
    first.Unload();
    EXPECT_EQ(Engine::Assets::Count(), count);
    second.Unload();
    EXPECT_EQ(Engine::Assets::Count(), count - 1);
    // From here only the default asset can be loaded. Ball was unloaded above, so it is loaded
    // anew, its own path fails and it gets the default. Missing has no path at all and ends with a
    // null value instead of the default.
    Engine::Assets::AddLoader<Engine::Template>(
        [](const std::string& path) { return path == "test.assets/Default" ? Engine::Template::Read("Anything\n", path) : nullptr; });
    const auto undrawn = manager->LoadAsync<Engine::Template>(Thing::Ball), missing = manager->LoadAsync<Engine::Template>(Thing::Missing);
    frames(3);
    ASSERT_TRUE(undrawn->Value);
    EXPECT_EQ(undrawn->Value->Root.Name, "Anything");
    EXPECT_TRUE(missing->HasValueBeenSet && !missing->Value);
}

}
