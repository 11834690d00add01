/*
 * Checks the life of scene objects and their components: creation from text templates, callbacks,
 * coroutines, copying, scenes, assets and layouts. Most components are variants of `Teller`, which
 * append short words to the shared `story`; a test runs frames with `App::Step` and compares what
 * `take` returns, which also empties the story. Templates are written inside the tests as indented
 * text or put into a `ContentFolder` when they have to be loaded by path. The fixture sets the
 * clock and clears the story before a test, and after it removes the objects and checks that none
 * is left.
 */
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/scene/assets.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"
#include "tests/content_folder.h"
#include <gtest/gtest.h>

using namespace Engine;

enum class Side { Off, Leg };
// Gives the values the names by which a template can set them, as in `To = Leg`.
NAMES_OF(Side, Off, Leg);

namespace {

// The log that callbacks and coroutines append to. It is global, so text left by one test would
// reach the next if the fixture didn't clear it.
std::string story;

// Writes each callback together with its name into the story, so that one string shows both which
// components were called and in which order. Its coroutines write single letters or the text of an
// exception.
struct Teller : Component {
    Field<std::string> Called{this, "Called", std::string("?")};
    // `Optional` fields may stay unset. A required field without a value or a matching child is
    // reported as an error of the template.
    Field<Handle<Teller>> Friend{this, "Friend", Optional};
    Field<SceneObject> Thing{this, "Thing", Optional};
    void OnCreate() override { story += "create" + Called.Get() + " "; }
    void OnShow() override { story += "show" + Called.Get() + " "; }
    void OnStart() override { story += "start" + Called.Get() + " "; }
    // Adds no space, unlike the other callbacks: a start followed by the first frame reads "startA
    // A".
    void OnFrame(float) override { story += Called.Get(); }
    void OnHide() override { story += "hide" + Called.Get() + " "; }
    void OnDestroy() override { story += "destroy" + Called.Get() + " "; }
    // Writes "a" at once, "b" after a quarter of a second, "c" from the inner coroutine at the end
    // of a frame and "d" when that has returned. A missing or swapped letter shows which wait went
    // wrong.
    Routine Count() {
        story += "a";
        co_await Seconds(0.25f);
        story += "b";
        co_await Inner();
        story += "d";
    }
    Routine Inner() {
        co_await EndOfFrame{};
        story += "c";
    }
    Routine Fail() {
        // Waits first, so that the exception is thrown when the coroutine is resumed by a later
        // frame and not within the call that created it.
        co_await NextFrame();
        throw std::runtime_error("inside");
    }
    Routine Catch() {
        try {
            co_await Fail();
        } catch (const std::runtime_error& error) {
            story += error.what();
        }
        // This second exception isn't caught here, so it ends the coroutine before the next line.
        co_await Fail();
        story += "never";
    }
};
// Registers the component under the name that templates use for it.
const Components::Known<Teller> known("Teller");

// Starts and runs its frame after the other components, even after those that were created later.
struct MainTeller : Teller {
    bool IsMain() const override { return true; }
};

// An entry of a list in a template. It has fields like a component, but belongs to no object of
// its own.
struct Shot : Record {
    Field<float> Power{this, "Power"};
    Field<Side> To{this, "To", Side::Off};
};

// Has a field for each kind of value that the template test reads: a list of records, a list of
// vectors, a colour, a curve, a gradient and a reference to a component.
struct Plan : Component {
    Field<std::vector<Shot>> Shots{this, "Shots"};
    Field<std::vector<Vector2>> Places{this, "Places", Optional};
    Field<Colour> Tint{this, "Tint", Colour{}};
    Field<Curve> Flight{this, "Flight", Optional};
    Field<Gradient> Sky{this, "Sky", Optional};
    Field<Teller> Voice{this, "Voice"};
};
const Components::Known<Plan> planKnown("Plan");

// The using-declaration makes `On` public, so that tests can subscribe with an object of this
// type.
struct Hearer : Listener {
    using Listener::On;
};

struct SceneTest : testing::Test {
    SceneTest() {
        Clock::Set(DateTime(2027, 1, 1));
        story.clear();
    }
    ~SceneTest() override {
        Scenes::Clear();
        // Fails a test whose objects survive the clearing of the scenes.
        EXPECT_EQ(Scenes::ObjectCount(), 0u);
        App::Reset();
    }
    static std::string take() { return std::exchange(story, ""); }
    // "test.txt" is the file name that appears in the reported errors of the template.
    static SceneObject make(const std::string& text) { return Scenes::Create(Template::Read(text, "test.txt")); }
    /// Adds a `Teller` that is disabled, so that only its coroutines write to the story.
    static Handle<Teller> addSilentTeller(const SceneObject& object) {
        const auto teller = object.Add<Teller>();
        teller->SetEnabled(false);
        // Drops what adding and disabling the component have written, so that the next `take`
        // returns only what follows.
        take();
        return teller;
    }
};

TEST_F(SceneTest, ComponentCallbacksRunInOrder) {
    // The child is hidden, so B is neither created nor shown until the child is activated.
    const auto root = make("Root\n  Teller\n    Called = A\n  + Child\n    hidden\n    Teller\n      Called = B\n");
    EXPECT_EQ(take(), "createA showA ");
    // The name is set after `Add`, when the callbacks have already run with the default name "?".
    // The next line therefore discards their text.
    root.Add<MainTeller>()->Called = "M";
    take();
    root.Child("Child").SetActive(true);
    EXPECT_EQ(take(), "createB showB ");
    App::Step(0.1f);
    // `OnStart` comes directly before a component's first `OnFrame`. M was added before B was
    // created, but runs last, because it is a main component.
    EXPECT_EQ(take(), "startA AstartB BstartM M");
    root.SetActive(false);
    // Hiding a hidden object must not call `OnHide` again; the story below contains each name
    // once.
    root.SetActive(false);
    App::Step(0.1f);
    EXPECT_EQ(take(), "hideA hideM hideB ");
    root.SetActive(true);
    root.Destroy();
    // Destroying an object twice is allowed and has no further effect. Every component is hidden
    // before the first one is destroyed.
    root.Destroy();
    EXPECT_EQ(take(), "showA showM showB hideA hideM hideB destroyA destroyM destroyB ");
}

TEST_F(SceneTest, ACallOfADestroyedObjectThrowsAnExceptionThatNamesTheObject) {
    const auto root = Scenes::Create("Root");
    root.Destroy();
    EXPECT_FALSE(root.Exists());
    try {
        root.SetActive(true);
        FAIL() << "no exception was thrown";
    } catch (const std::runtime_error& error) {
        EXPECT_NE(std::string(error.what()).find("Root"), std::string::npos) << error.what();
    }
}

TEST_F(SceneTest, OnCreateCanChangeTheObjectThatIsBeingCreated) {
    // Changes the tree while it is being created: adds a component, destroys one child, hides
    // another and switches its own object off and on. It calls the base method last, so "createA"
    // marks the end of `OnCreate`, and an earlier "showA" reveals a component that was shown too
    // soon.
    struct Maker : Teller {
        void OnCreate() override {
            Object().Add<Teller>();
            Object().Child("Doomed").Destroy();
            Object().Child("Shy").SetActive(false);
            Object().SetActive(false);
            Object().SetActive(true);
            Teller::OnCreate();
        }
    };
    // The name must be known before the template below is read.
    const Components::Known<Maker> maker("Maker");
    make(
        "Root\n  Maker\n    Called = A\n  + Doomed\n    Teller\n      Called = B\n  + Shy\n    Teller\n      Called = C\n  + Last\n    Teller\n      Called = D\n");
    const std::string told = take();
    ASSERT_NE(told.find("showA"), std::string::npos) << told;
    EXPECT_LT(told.find("createA"), told.find("showA")) << "a component was shown before its `OnCreate` had finished: " << told;
    // The first and the last place are the same if the word occurs once, so switching the object
    // off and on didn't show the component twice.
    EXPECT_EQ(told.find("showA"), told.rfind("showA"));
    // D comes after the destroyed and the hidden child. It would be missing if the removal of a
    // child made the creation skip the next one or stop.
    EXPECT_NE(told.find("showD"), std::string::npos);
    // B was destroyed and C was hidden before their turn came, so neither may be created.
    for (const char* never : {"createB", "createC"}) EXPECT_EQ(told.find(never), std::string::npos) << told;
}

TEST_F(SceneTest, CoroutinesCanWaitAndAreCancelledWhenTheirObjectIsHiddenOrDestroyed) {
    const auto object = Scenes::Create("Object");
    const auto teller = addSilentTeller(object);
    teller->Run(teller->Count());
    EXPECT_EQ(take(), "a") << "the first step of a coroutine didn't run immediately when the coroutine was started";
    // The quarter of a second ends during the third step of 0.1 s. The fourth leaves room for the
    // inner coroutine and the end of the outer one.
    for (int i = 0; i < 4; ++i) App::Step(0.1f);
    EXPECT_EQ(take(), "bcd");
    teller->Run(teller->Count());
    object.SetActive(false);
    // Showing the object again must not revive the cancelled coroutine. The `take` after it
    // discards the "a" that was written before the object was hidden.
    object.SetActive(true);
    take();
    for (int i = 0; i < 5; ++i) App::Step(0.1f);
    EXPECT_EQ(take(), "");
    object.SetActive(false);
    // The object is already hidden, so no later hiding can cancel this coroutine; its destruction
    // has to do so.
    teller->Run(teller->Count());
    object.Destroy();
    take();
    for (int i = 0; i < 5; ++i) App::Step(0.1f);
    EXPECT_EQ(take(), "") << "a coroutine that was started on a hidden object continues after the object was destroyed";
}

TEST_F(SceneTest, ACoroutineReceivesTheExceptionOfAnAwaitedCoroutine) {
    const auto teller = addSilentTeller(Scenes::Create("Object"));
    teller->Run(teller->Catch());
    // `Catch` needs one frame for each of its two calls of `Fail`. The second exception ends the
    // coroutine, so nothing follows "inside".
    for (int i = 0; i < 4; ++i) App::Step(0.1f);
    EXPECT_EQ(take(), "inside");
}

TEST_F(SceneTest, ReferencesInsideACopiedObjectPointToPartsOfTheCopy) {
    const auto outside = make("Outside\n  Teller\n");
    // Values of reference fields are paths that start at the component's own object: `Below/Deep`
    // is a grandchild of Root.
    const auto first = make("Root\n  Teller\n    Called = X\n    Friend = Below/Deep\n    Thing = Below\n  + Below\n    + Deep\n      Teller\n");
    const auto original = first.Get<Teller>();
    const auto copy = first.Clone({}).Get<Teller>();
    EXPECT_EQ(copy->Called.Get(), "X");
    // The friend sits two levels below the root, so its grandparent must be the copied root and
    // not the first one.
    EXPECT_EQ(copy->Friend->Object().Parent().Parent(), copy->Object());
    EXPECT_EQ(copy->Thing.Get(), copy->Object().Child("Below"));
    EXPECT_NE(copy->Thing.Get(), original->Thing.Get());
    original->Friend = outside.Get<Teller>();
    EXPECT_EQ(first.Clone({}).Get<Teller>()->Friend->Object(), outside) << "a copy has lost its reference to an object that wasn't copied";
}

TEST_F(SceneTest, ATemplateCanContainEveryKindOfValue) {
    // Indentation expresses what belongs to what. A line with `+` starts a child object, a `-`
    // starts an entry of a list, and a line that begins with `#` is ignored, although the same
    // sign begins a colour inside a value.
    const auto object = make(R"(Plan (1)
  # a comment
  tag Target Trigger
  layer HitBall_p1
  position 1 2 3
  Plan
    Tint = #ff000080
    Shots =
      -
        Power = 2.5
        To = Leg
      -
        Power = 1
    Places =
      - 1 2
      - 3 4
    Flight =
      - 0 0 0 1
      - 1 2 1 0 0.3 0.3 Both
      after = Loop
    Sky =
      - 0 #000000
      - 1 #ffffff
  + Voice
    Teller
)");
    const auto plan = object.Get<Plan>();
    EXPECT_EQ(object.Name(), "Plan (1)");
    EXPECT_EQ(object.Tag(), "Target Trigger");
    // The template names the layer, and the object stores its number.
    EXPECT_EQ(object.Layer(), 17);
    EXPECT_EQ(object.Position(), (Vector3{1, 2, 3}));
    ASSERT_EQ(plan->Shots->size(), 2u);
    EXPECT_EQ(plan->Shots.Get()[0]->To.Get(), Side::Leg);
    // This entry doesn't set `To`, which therefore keeps its default.
    EXPECT_EQ(plan->Shots.Get()[1]->Power.Get(), 1);
    EXPECT_EQ(plan->Places.Get()[1], (Vector2{3, 4}));
    // The last two digits of the colour are its opacity: 80 is 128 in decimal, and 128 / 255 is
    // about 0.502.
    EXPECT_NEAR(plan->Tint->A, 0.5f, 0.01f);
    EXPECT_EQ(plan->Flight->After, WrapMode::Loop);
    // The second key also gives two weights and a mode, which the first key leaves out.
    EXPECT_EQ(plan->Flight->Keys[1].Mode, WeightedMode::Both);
    EXPECT_FLOAT_EQ(plan->Sky->At(0.5f).R, 0.5f);
    EXPECT_TRUE(plan->Voice.Exists()) << "a field without a value wasn't set to the child that has the field's name";
    const auto copy = object.Clone({}).Get<Plan>();
    EXPECT_EQ(copy->Shots.Get()[0]->Power.Get(), 2.5f);
    // The lists hold pointers to their records. If the copy shared them, changing one object would
    // change the other.
    EXPECT_NE(copy->Shots.Get()[0], plan->Shots.Get()[0]);
}

TEST_F(SceneTest, AllErrorsOfATemplateAreReportedTogether) {
    std::vector<std::string> lines;
    Hearer ear;
    ear.On(Console::Written, [&](const LogLine& line) { lines.push_back(line.Text); });
    const auto object = make("Root\n  Nonsense\n  Plan\n    Tint = red\n    Strength = 5\n    Tint = red\n  + Child\n");
    // All faults arrive as one message of the console, which must contain the line number of each
    // fault.
    ASSERT_EQ(lines.size(), 1u);
    for (const char* fault :
         {"test.txt:2: \"Nonsense\"", ":4: Tint", ":5: there is no field \"Strength\"", ":6: \"Tint\" is set twice", "field Voice"})
        EXPECT_NE(lines[0].find(fault), std::string::npos) << fault << lines[0];
    // Faults don't stop the creation: the parts of the template that could be read exist.
    EXPECT_TRUE(object.Child("Child").Exists());
    const auto later = Template::Read("Root\n  Plan\n    Tint = red\n", "later.txt");
    // Reading alone reports nothing. The message appears when the first object is created from the
    // template, and the next two objects don't repeat it.
    EXPECT_EQ(lines.size(), 1u);
    for (int i = 0; i < 3; ++i) Scenes::Create(later);
    EXPECT_EQ(lines.size(), 2u) << "the errors of a template weren't reported exactly once when three objects were created from it";
}

TEST_F(SceneTest, LinesOfATemplateThatDontLineUpAreReported) {
    // A line must return to an indentation that is still open. In the second text, the child is
    // indented by 2, but only 0 and 4 were used; in the third, 4 lies between the open 2 and 5.
    for (const char* text : {"  Root\n  Plan\n", "Root\n    Plan\n  + Child\n", "Root\n  + Child\n     Plan\n    Plan\n"}) {
        Faults faults("test.txt");
        ReadIndented(text, faults);
        EXPECT_TRUE(faults.Any()) << text;
    }
}

TEST_F(SceneTest, ATemplateCanOverridePartsOfTheTemplateThatItReuses) {
    const ContentFolder content;
    content.Write("templates/Parts/Team.txt", R"(Team
  Teller
    Strength = 5
    Friend = Captain
  Teller
    Called = Spare
  + Captain
    hidden
    Teller
    + Cap
  + Umpire
)");
    std::string faults;
    Hearer ear;
    ear.On(Console::Written, [&](const LogLine& line) { faults += line.Text; });
    // Components are matched by type and order: the first two Tellers override those of the reused
    // template, and the third is added. Children are matched by name, so Captain and Cap are
    // changed, while Bat and Keeper are new.
    const auto team = make(R"(Mine
  like Parts/Team
  without Umpire
  Teller
    Called = First
  Teller
    Called = Second
  Teller
    Called = Third
  + Captain
    shown
    + Cap
      position 1 2 3
    + Bat
  + Keeper
)");

    // The fault lies in the third line of the reused file, so that file must be named and not the
    // text that reuses it.
    EXPECT_NE(faults.find("Parts/Team.txt:3: there is no field \"Strength\""), std::string::npos) << "wrong file or line of the error: " << faults;
    std::string said, names;
    for (const auto& one : team.GetAll<Teller>()) said += one->Called.Get() + " ";
    EXPECT_EQ(said, "First Second Third ");
    const auto captain = team.Child("Captain");
    // The inherited path must be resolved inside the new object and lead to its own captain.
    EXPECT_EQ(team.Get<Teller>()->Friend.Get(), captain.Get<Teller>())
        << "a field of a reused template has lost its value, although it wasn't overridden";
    for (const auto& child : team.Children()) names += child.Name() + " ";
    EXPECT_EQ(names, "Captain Keeper ");
    EXPECT_TRUE(captain.Active());
    // Cap, which was merged with the inherited child instead of being added a second time, and
    // Bat.
    EXPECT_EQ(captain.Children().size(), 2u);
    EXPECT_EQ(captain.Child("Cap").LocalPosition(), (Vector3{1, 2, 3}));
}

TEST_F(SceneTest, ObjectsKeepTheirPositionInANewParent) {
    const auto parent = Scenes::Create("P"), child = Scenes::Create("C");
    parent.SetPosition({10, 0, 0});
    parent.SetAngles({0, 90, 0});
    child.SetPosition({10, 0, 5});
    child.SetParent(parent);
    const auto near = [](Vector3 a, Vector3 b) { return (a - b).Length() < 1e-4f; };
    EXPECT_TRUE(near(child.Position(), {10, 0, 5}));
    // The child is 5 units along Z from the parent. The parent's turn by 90° around Y maps its own
    // negative X axis to that direction, hence -5 on X.
    EXPECT_TRUE(near(child.LocalPosition(), {-5, 0, 0}));
    parent.SetPosition({0, 0, 0});
    // The child keeps its local position and thus moves by -10 on X along with its parent.
    EXPECT_TRUE(near(child.Position(), {0, 0, 5}));
    child.LookAt({0, 0, -5});
    // An object looks along its own positive Z axis. From Z = 5, the target at Z = -5 lies in the
    // negative direction.
    EXPECT_TRUE(near(child.Rotation() * Vector3{0, 0, 1}, {0, 0, -1}));
}

TEST_F(SceneTest, ChildrenCanBeReorderedAndAreFoundByPath) {
    const auto parent = Scenes::Create("P"), first = Scenes::Create("C", parent), second = Scenes::Create("D", parent);
    second.SetSiblingIndex(0);
    EXPECT_EQ(parent.Children()[0], second);
    // An index beyond the end means the last place, which is 1 for two children.
    second.SetSiblingIndex(99);
    EXPECT_EQ(parent.Children()[0], first);
    EXPECT_EQ(second.SiblingIndex(), 1);
    EXPECT_EQ(Scenes::Find("P/D"), second);
    // A single name is also found below the root, without the path that leads to it.
    EXPECT_EQ(Scenes::Find("D"), second);
    EXPECT_FALSE(Scenes::Find("P/X").Exists());
}

TEST_F(SceneTest, AnObjectCantBecomeAChildOfItsOwnChild) {
    const auto parent = Scenes::Create("P"), child = Scenes::Create("C", parent);
    // Such a parent would close a circle that has no root.
    EXPECT_THROW(parent.SetParent(child), std::invalid_argument);
}

TEST_F(SceneTest, ACoroutineThatWaitsNeverContinuesInTheSameFrame) {
    struct Starter : Component {
        void OnFrame(float) override {
            // `exchange` returns the old value, so the coroutine starts in the first frame only.
            if (!std::exchange(_runs, true)) Run(Go());
        }
        Routine Go() {
            story += "a";
            co_await NextFrame();
            story += "b";
            // Lasts exactly one step of the test. The wait must neither end in the frame in which
            // it begins nor need a second one.
            co_await Seconds(0.1f);
            story += "c";
        }
        bool _runs = false;
    };
    Scenes::Create("O").Add<Starter>();
    // Each step may add one letter. Two at once would mean that the frame which began a wait also
    // ended it.
    for (const char* soFar : {"a", "ab", "abc"}) {
        App::Step(0.1f);
        EXPECT_EQ(story, soFar);
    }
}

TEST_F(SceneTest, ComponentsAddedInCodeAreCopied) {
    // Isn't registered under a name and keeps its number in a plain member, so the copy can get
    // the number only through `OnCopied`.
    struct Counter : Component {
        void OnCopied(const Component& from) override { Count = static_cast<const Counter&>(from).Count + 1; }
        int Count = 0;
    };
    const auto object = Scenes::Create("Object");
    object.Add<Counter>();
    EXPECT_EQ(object.Clone({}).Get<Counter>()->Count, 1);
}

TEST_F(SceneTest, ACopyKeepsAReferenceToTheSecondComponentOfAType) {
    const auto object = make("Pair\n  Teller\n    Called = A\n  Teller\n    Called = B\n  + Chooser\n    Teller\n      Called = C\n");
    // The type alone would lead to the first Teller, A. A copied reference must also remember
    // which of the components it meant.
    object.Child("Chooser").Get<Teller>()->Friend = object.GetAll<Teller>()[1];
    const auto copy = object.Clone({});
    EXPECT_EQ(copy.Child("Chooser").Get<Teller>()->Friend->Called.Get(), "B") << "a reference in the copied object points to the wrong component";
    EXPECT_NE(copy.Child("Chooser").Get<Teller>()->Friend, object.GetAll<Teller>()[1]);
}

TEST_F(SceneTest, ObjectsOfASceneFindEachOtherAndAreDestroyedWhenTheSceneIsUnloaded) {
    // Static, because a method of a local class can't use the local variables of the function
    // around it.
    static std::string seen;
    struct Finder : Component {
        void OnCreate() override { seen = Scenes::Find("Pitch/Stumps").Exists() ? "yes" : "no"; }
    };
    const Components::Known<Finder> finder("Finder");
    const ContentFolder content;
    // The bowler comes before the pitch that its component looks for. If each object were created
    // and called in turn, the stumps wouldn't exist yet.
    content.Write("scenes/Levels/Level_1.txt", "Level\n  + Bowler\n    Finder\n    Teller\n      Thing = Pitch/Stumps\n      Friend = Stumps\n"
                                               "  + Pitch\n    + Stumps\n      Teller\n");
    const auto mine = Scenes::Create("Mine");
    const auto load = Scenes::Load("Levels/Level_1"), missing = Scenes::Load("Levels/Level_2");
    // Loading is finished by a later frame, even for a small scene.
    EXPECT_FALSE(load.IsDone());
    App::Step(0.1f);
    ASSERT_TRUE(load.IsDone() && missing.IsDone());
    EXPECT_EQ(missing.Error()->Kind, "InvalidKey");
    EXPECT_EQ(seen, "yes") << "some objects of the scene didn't exist yet when the first `OnCreate` was called";
    const auto bowler = Scenes::Find("Bowler").Get<Teller>();
    EXPECT_EQ(bowler->Thing.Get(), Scenes::Find("Pitch/Stumps"));
    EXPECT_EQ(bowler->Friend->Object().Name(), "Stumps");
    // New objects belong to the active scene, so the ball is created in the loaded scene and goes
    // with it. The other new object is kept because of `KeepAcrossScenes`.
    Scenes::SetActive(load.Result());
    const auto ball = Scenes::Create("Ball"), kept = Scenes::Create("Kept");
    kept.KeepAcrossScenes();
    const auto unload = Scenes::Unload(load.Result());
    App::Step(0.1f);
    EXPECT_TRUE(unload.IsDone() && mine.Exists() && kept.Exists());
    EXPECT_FALSE(ball.Exists() || bowler.Exists());
    // The unloaded scene was the active one, so the first scene has to take over.
    EXPECT_EQ(Scenes::Active().Index, 0);
}

TEST_F(SceneTest, ALoadEndsEvenIfItFails) {
    const ContentFolder content;
    content.Write("templates/Menus/Shop.txt", "Shop\n");
    struct Odd : Asset {};
    // An exception inside a loader must end up in the handle as an error, so that whoever waits
    // for the load isn't left waiting.
    Assets::AddLoader<Odd>([](const std::string&) -> Ref<Asset> { throw std::runtime_error("odd"); });
    const auto odd = Assets::Load<Odd>("x");
    const auto shop = Assets::Load<Template>("Menus/Shop"), none = Assets::Load<Template>("Menus/None"), again = Assets::Load<Template>("Menus/Shop");
    App::Step(0.1f);
    EXPECT_TRUE(odd.IsDone() && odd.Error());
    EXPECT_TRUE(shop.Result() && shop.Result() == again.Result());
    // A template that doesn't exist gives an empty result without an error, unlike a missing
    // scene, which reports `InvalidKey`.
    EXPECT_TRUE(none.IsDone() && !none.Error() && !none.Result());
    // Replaces the loader above. An empty asset counts as an error of its own kind.
    Assets::AddLoader<Odd>([](const std::string&) -> Ref<Asset> { return {}; });
    const auto wrong = Assets::Load<Odd>("Menus/Shop");
    App::Step(0.1f);
    EXPECT_EQ(wrong.Error()->Kind, "InvalidCast");
}

TEST_F(SceneTest, ReleasingAnAssetAlsoReleasesAssetsThatOnlyItHasUsed) {
    struct Chained : Asset {
        Ref<Asset> Next;
    };
    Assets::AddLoader<Chained>([](const std::string& path) {
        const auto made = std::make_shared<Chained>();
        // Each asset loads the one with the preceding letter and keeps it: "d" holds "c", "c"
        // holds "b" and "b" holds "a". One call thus adds four assets.
        if (path != "a") made->Next = Assets::LoadNow<Chained>(std::string(1, static_cast<char>(path[0] - 1)));
        return made;
    });
    Assets::ReleaseUnused(); // releases the assets of earlier tests, so that they don't count
    const auto count = Assets::Count();
    auto last = Assets::LoadNow<Chained>("d");
    const auto second = Assets::LoadNow<Chained>("b");
    EXPECT_EQ(Assets::Count(), count + 4);
    last = nullptr;
    // Nothing refers to "d" any more, and "c" becomes unused only when "d" is gone, so one call
    // has to continue until nothing more can be released. `second` still keeps "b", which keeps
    // "a".
    Assets::ReleaseUnused();
    EXPECT_EQ(Assets::LoadNow<Chained>("b"), second);
    EXPECT_EQ(Assets::Count(), count + 2); // "b" and "a"
}

TEST_F(SceneTest, LayoutsCanContainLayouts) {
    struct Card : Layout {
        Field<Teller> Voice{this, "Voice"};
    };
    struct Hand : Layout {
        Field<std::vector<Card>> Cards{this, "Cards"};
        Field<Card> Best{this, "Best"};
    };
    const Components::Known<Hand> hand("Hand");
    // The entries of the list name child objects. Each of these becomes a Card, whose own field
    // `Voice` is filled from the child of that name.
    const auto object = make("Screen\n  Hand\n    Cards =\n      - First\n      - Second\n    Best = Second\n"
                             "  + First\n    + Voice\n      Teller\n        Called = 1\n  + Second\n    + Voice\n      Teller\n        Called = 2\n");
    // Checks the copy like the first object: the parent test below fails if a card of the copy
    // still points into the first screen.
    for (const auto& screen : {object, object.Clone({})}) {
        const auto& parts = *screen.Get<Hand>();
        ASSERT_EQ(parts.Cards->size(), 2u);
        EXPECT_EQ(parts.Cards.Get()[0]->Voice->Called.Get(), "1");
        EXPECT_EQ(parts.Best->Voice->Called.Get(), "2");
        EXPECT_EQ(parts.Best->Object().Parent(), screen);
    }
}

TEST_F(SceneTest, ADestroyedObjectCantBecomeAParent) {
    const auto gone = Scenes::Create("Gone");
    gone.Destroy();
    App::Step(0.1f); // frees the object's memory
    // The handle outlives the object's memory, so it must notice this and throw instead of using
    // it.
    EXPECT_THROW(Scenes::Create("Child", gone), std::runtime_error);
    EXPECT_THROW(Scenes::Create("Child").SetParent(gone), std::runtime_error);
}

TEST_F(SceneTest, AnExceptionInOneComponentDoesntStopOtherComponents) {
    struct Bad : Component {
        void OnFrame(float) override { throw std::runtime_error("bad"); }
    };
    const auto object = Scenes::Create("O");
    // Added first, so that its exception comes before the Teller's turn in the same frame.
    object.Add<Bad>();
    object.Add<Teller>()->Called = "T";
    take();
    App::Step(0.1f);
    EXPECT_EQ(take(), "startT T");
}

}
