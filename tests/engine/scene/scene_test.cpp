#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/console.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"
#include <gtest/gtest.h>

using namespace Engine;

enum class Side { Off, Leg };
NAMES_OF(Side, {Side::Off, "Off"}, {Side::Leg, "Leg"});

namespace {

std::string story;

struct Teller : Component {
    Field<std::string> Called{this, "Called", std::string("?")};
    Field<Handle<Teller>> Friend{this, "Friend", Optional};
    Field<SceneObject> Thing{this, "Thing", Optional};
    void OnCreate() override { story += "create" + Called.Get() + " "; }
    void OnShow() override { story += "show" + Called.Get() + " "; }
    void OnStart() override { story += "start" + Called.Get() + " "; }
    void OnFrame(float) override { story += Called.Get(); }
    void OnHide() override { story += "hide" + Called.Get() + " "; }
    void OnDestroy() override { story += "destroy" + Called.Get() + " "; }
    Routine Count() {
        story += "a";
        co_yield Seconds(0.25f);
        story += "b";
        co_yield Inner();
        story += "d";
    }
    Routine Inner() {
        co_yield EndOfFrame{};
        story += "c";
    }
};
const Components::Known<Teller> known("Teller");

struct MainTeller : Teller {
    bool IsMain() const override { return true; }
};

struct Shot : Record {
    Field<float> Power{this, "Power"};
    Field<Side> To{this, "To", Side::Off};
};

struct Plan : Component {
    Field<std::vector<Shot>> Shots{this, "Shots"};
    Field<std::vector<Vector2>> Places{this, "Places", Optional};
    Field<Colour> Tint{this, "Tint", Colour{}};
    Field<Curve> Flight{this, "Flight", Optional};
    Field<Gradient> Sky{this, "Sky", Optional};
    Field<Teller> Voice{this, "Voice"};
};
const Components::Known<Plan> planKnown("Plan");

struct SceneTest : testing::Test {
    SceneTest() {
        Clock::Set(DateTime(2027, 1, 1));
        story.clear();
    }
    ~SceneTest() override {
        Scenes::Clear();
        EXPECT_EQ(Scenes::ObjectCount(), 0u);
        App::Reset();
    }
    static std::string take() { return std::exchange(story, ""); }
    static SceneObject make(const std::string& text) { return Scenes::Create(Template::Read(text, "test.txt")); }
};


TEST_F(SceneTest, ComponentsLiveInOrder) {
    const auto root = make("Root\n  Teller\n    Called = A\n  + Child\n    hidden\n    Teller\n      Called = B\n");
    EXPECT_EQ(take(), "createA showA ");
    root.Add<MainTeller>()->Called = "M";
    take();
    root.Child("Child").SetActive(true);
    EXPECT_EQ(take(), "createB showB ");
    App::Step(0.1f);
    EXPECT_EQ(take(), "startA AstartB BstartM M");
    root.SetActive(false);
    root.SetActive(false);
    App::Step(0.1f);
    EXPECT_EQ(take(), "hideA hideM hideB ");
    root.SetActive(true);
    auto gone = root;
    gone.Destroy();
    gone.Destroy();
    EXPECT_EQ(take(), "showA showM showB hideA hideM hideB destroyA destroyM destroyB ");
    EXPECT_FALSE(root.Exists());
    try {
        root.SetActive(true);
        FAIL();
    } catch (const std::runtime_error& error) {
        EXPECT_NE(std::string(error.what()).find("Root"), std::string::npos);
    }
}

TEST_F(SceneTest, RoutinesWaitAndEndWhenHidden) {
    const auto object = Scenes::Create("Object");
    const auto teller = object.Add<Teller>();
    teller->SetEnabled(false);
    take();
    teller->Run(teller->Count());
    EXPECT_EQ(take(), "a") << "the first step runs at once";
    for (int i = 0; i < 4; ++i) App::Step(0.1f);
    EXPECT_EQ(take(), "bcd");
    teller->Run(teller->Count());
    object.SetActive(false);
    object.SetActive(true);
    take();
    for (int i = 0; i < 5; ++i) App::Step(0.1f);
    EXPECT_EQ(take(), "");
}

TEST_F(SceneTest, ACopyPointsIntoItself) {
    const auto outside = make("Outside\n  Teller\n");
    const auto first = make("Root\n  Teller\n    Called = X\n    Friend = Below/Deep\n    Thing = Below\n  + Below\n    + Deep\n      Teller\n");
    const auto original = first.Get<Teller>();
    const auto copy = first.Clone({}).Get<Teller>();
    EXPECT_EQ(copy->Called.Get(), "X");
    EXPECT_EQ(copy->Friend->Object().Parent().Parent(), copy->Object());
    EXPECT_EQ(copy->Thing.Get(), copy->Object().Child("Below"));
    EXPECT_NE(copy->Thing.Get(), original->Thing.Get());
    original->Friend = outside.Get<Teller>();
    EXPECT_EQ(first.Clone({}).Get<Teller>()->Friend->Object(), outside) << "what lies outside stays";
}

TEST_F(SceneTest, FilesCarryEveryKindOfValue) {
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
    EXPECT_EQ(object.Tag(), "Target Trigger");
    EXPECT_EQ(object.Layer(), 17);
    EXPECT_EQ(object.Position(), (Vector3{1, 2, 3}));
    ASSERT_EQ(plan->Shots->size(), 2u);
    EXPECT_EQ(plan->Shots.Get()[0]->To.Get(), Side::Leg);
    EXPECT_EQ(plan->Shots.Get()[1]->Power.Get(), 1);
    EXPECT_EQ(plan->Places.Get()[1], (Vector2{3, 4}));
    EXPECT_NEAR(plan->Tint->A, 0.5f, 0.01f);
    EXPECT_EQ(plan->Flight->After, WrapMode::Loop);
    EXPECT_EQ(plan->Flight->Keys[1].Mode, WeightedMode::Both);
    EXPECT_FLOAT_EQ(plan->Sky->At(0.5f).R, 0.5f);
    EXPECT_TRUE(plan->Voice.Exists()) << "found by the field's own name";
    const auto copy = object.Clone({}).Get<Plan>();
    EXPECT_EQ(copy->Shots.Get()[0]->Power.Get(), 2.5f);
    EXPECT_NE(copy->Shots.Get()[0], plan->Shots.Get()[0]);
}

TEST_F(SceneTest, AllFaultsOfAFileAreToldInOneGo) {
    std::vector<std::string> lines;
    struct Ear : Listener {
        using Listener::On;
    } ear;
    ear.On(Console::Written, [&](const LogLine& line) { lines.push_back(line.Text); });
    const auto object = make("Root\n  Nonsense\n  Plan\n    Tint = red\n    Strength = 5\n  + Child\n");
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_NE(lines[0].find("test.txt:2: \"Nonsense\""), std::string::npos) << lines[0];
    for (const char* fault : {":4: Tint", ":5: there is no field \"Strength\"", "field Voice"})
        EXPECT_NE(lines[1].find(fault), std::string::npos) << fault << lines[1];
    EXPECT_TRUE(object.Child("Child").Exists());
}

TEST_F(SceneTest, PlacesAndParents) {
    const auto parent = Scenes::Create("P"), child = Scenes::Create("C");
    parent.SetPosition({10, 0, 0});
    parent.SetAngles({0, 90, 0});
    child.SetPosition({10, 0, 5});
    child.SetParent(parent);
    const auto near = [](Vector3 a, Vector3 b) { return (a - b).Length() < 1e-4f; };
    EXPECT_TRUE(near(child.Position(), {10, 0, 5}));
    EXPECT_TRUE(near(child.LocalPosition(), {-5, 0, 0}));
    parent.SetPosition({0, 0, 0});
    EXPECT_TRUE(near(child.Position(), {0, 0, 5}));
    child.LookAt({0, 0, -5});
    EXPECT_TRUE(near(child.Rotation() * Vector3{0, 0, 1}, {0, 0, -1}));
    const auto second = Scenes::Create("D", parent);
    second.SetSiblingIndex(0);
    EXPECT_EQ(parent.Children()[0], second);
    second.SetSiblingIndex(99);
    EXPECT_EQ(second.SiblingIndex(), 1);
    EXPECT_EQ(Scenes::Find("P/D"), second);
    EXPECT_EQ(Scenes::Find("D"), second);
    EXPECT_FALSE(Scenes::Find("P/X").Exists());
    EXPECT_THROW(parent.SetParent(second), std::invalid_argument);
}

TEST_F(SceneTest, AnErrorEndsOnlyItsCallback) {
    struct Bad : Component {
        void OnFrame(float) override { throw std::runtime_error("bad"); }
    };
    const auto object = Scenes::Create("O");
    object.Add<Bad>();
    object.Add<Teller>()->Called = "T";
    App::Step(0.1f);
    take();
    App::Step(0.1f);
    EXPECT_EQ(take(), "T");
}

}
