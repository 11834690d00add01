/*
 * Takes a section of six small screens through loading, opening, tapping and deletion, with views
 * and presenters made for the test. ClubFactory builds a ClubView and a ClubPresenter for an ID;
 * the view turns a click into PlayPressed, and the presenter answers by sending the section to the
 * next screen. open() steps the app until the loading coroutine has ended. The screens' template
 * is written to disk by the fixture before a section is opened.
 */
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "logic/screens/screen_presenter.h"
#include "tests/content_folder.h"
#include "tests/view/view_fixture.h"
#include "view/screens/screen_view.h"

using namespace Logic;
using Tech::New;

enum class ClubKeys { Club };

namespace {

// The strings are the names of objects in the template that the fixture writes, so the two have to
// change together.
struct ClubLayout : Engine::Layout {
    Engine::Field<Engine::Text> NameText{this, "NameText"};
    Engine::Field<Engine::Button> PlayButton{this, "PlayButton"};
};
const Engine::Layouts::For<ClubLayout> club("Test/Club");

struct Map : Tech::IAssetMap {
    std::string GetAssetPathFromKey(const Tech::AssetKey& key) const override { return key == ClubKeys::Club ? "Test/Club.txt" : ""; }
};

struct ClubModel : EmptyScreenModel {
    std::string Name = "Asha";
};

struct IClubView : virtual OrvaneFramework::IScreenView {
    Engine::Event<> PlayPressed;
};

class ClubView final : public View::SectionScreenView<GameSection, ClubModel>, public IClubView {
public:
    ClubView(GameSection& section, int id) : SectionScreenView(section, "ClubView"), _id(id) {}
    static inline int FailingID = -1; // the screen that fails to load; -1: none
    // The name is read on entry and not in PostLoad, so a change to the model after loading still
    // shows when the screen is opened.
    void EnteredScreen() override {
        SectionScreenView::EnteredScreen();
        layout<ClubLayout>().NameText->SetValue(Model->Name);
    }

protected:
    Tech::AssetKey TemplateKey() const override { return ClubKeys::Club; }
    void PostLoad() override {
        SectionScreenView::PostLoad();
        // The throw comes before the object is named and the button connected, so a failing screen
        // gets neither.
        if (_id == FailingID) throw std::runtime_error("no button");
        Physical->SceneObject.SetName("Club" + std::to_string(_id));
        On(layout<ClubLayout>().PlayButton->Clicked, [this] { PlayPressed.Raise(); });
    }

private:
    const int _id;
};

/// The button of each of the section's six screens opens the next screen; the last one opens the first.
class ClubPresenter final : public GameScreenPresenter<IClubView, ClubModel> {
public:
    ClubPresenter(Ref<IClubView> view, GameSection& section, int id) : OrvaneScreenPresenter(std::move(view), section), _id(id) {
        On(View->PlayPressed, [this] { Section->TransitionToScreen(static_cast<GameScreenType>((_id + 1) % 6)); });
    }
    int ScreenID() const override { return _id; }

private:
    const int _id;
};

struct ClubFactory : IScreenFactory {
    Ref<IScreenPresenter> CreatePresenter(int id) override { return New<ClubPresenter>(New<ClubView>(*Section, id), *Section, id); }
    Tech::Link<GameSection> Section;
};

struct SectionView final : View::WendrockScope, ISectionView {
    Routine LoadAsync() override { co_await Tech::NextFrame(); }
    void Delete() override { WendrockScope::Delete(); }
};

struct ScreenViews : ViewTest {
    ScreenViews() : ViewTest(std::make_shared<Map>()) {
        Globals::SectionController = New<WendrockSectionController>();
        _content.Write("templates/Test/Club.txt", R"(Club
  Rect
    Inset = 0 0 0 0
  ClubLayout
  + NameText
    Rect
      Position = 0 300
    Text
  + PlayButton
    Rect
    Image
    Button
)");
    }
    static Ref<GameSection> open() {
        const auto factory = std::make_shared<ClubFactory>();
        const auto section = New<GameSection>(New<SectionView>(), factory);
        // The section needs the factory in its constructor, so the link back is set afterwards. It
        // has to be there before the first CreatePresenter, which dereferences it.
        factory->Section = section;
        const auto loading = New<Tech::Coroutine>(section->LoadAsync());
        EXPECT_TRUE(Engine::Ui::StepUntil([&] { return loading->IsDeleted(); }));
        return section;
    }

private:
    const ContentFolder _content;
};

TEST_F(ScreenViews, AScreenCanBeShownAndTappedAndIsDeletedWithItsSection) {
    open()->Delete(); // the first scope creates the parent of all scopes, which stays
    // The counts are taken one step after a deletion, here and at the end, so that work left for
    // the next step is done in both.
    Engine::App::Step(0.1f);
    const auto objects = Engine::Scenes::ObjectCount();
    const auto living = Tech::Transient::Count();

    const auto section = open();
    EXPECT_EQ(Engine::Ui::Read(), "") << "a screen is visible before it was opened";
    Globals::ScreenModels->GetDataModel<ClubModel>()->Name = "Meera";
    section->TransitionToScreen(GameScreenType::Lobby);
    EXPECT_NE(Engine::Ui::Read().find("Meera"), std::string::npos);
    const auto lobby = Engine::Scenes::Find("Club" + std::to_string(static_cast<int>(GameScreenType::Lobby)));
    EXPECT_TRUE(Engine::Ui::Press(lobby.FindBelow("PlayButton").Path()));
    // Under the rule (_id + 1) % 6, reaching 0 from the lobby means that Lobby is 5, so this press
    // also covers the way round from the last screen to the first.
    EXPECT_EQ(section->ScreenController()->ActiveScreen()->ScreenID(), 0);
    int shown = 0;
    // An active child adds 1, so the sum also catches the lobby staying visible behind the new
    // screen.
    for (const auto& screen : View::GameGlobals::ScreenCanvas->DefaultScreensContainer.Children()) shown += screen.IsActiveInScene();
    EXPECT_EQ(shown, 1);

    section->Delete();
    Engine::App::Step(0.1f);
    EXPECT_EQ(Engine::Scenes::ObjectCount(), objects);
    EXPECT_EQ(Tech::Transient::Count(), living);
}

TEST_F(ScreenViews, AScreenThatFailsToLoadDoesntCountAsLoaded) {
    // PostLoad reads this static ID while the section loads, so it is set before open() and put
    // back right after, before another test can see it.
    ClubView::FailingID = 1;
    const auto section = open();
    ClubView::FailingID = -1;
    const auto& screens = *section->ScreenController();
    EXPECT_TRUE(screens.GetScreenPresenterOfType(0)->HasLoaded());
    EXPECT_FALSE(screens.GetScreenPresenterOfType(1)->HasLoaded() || screens.GetScreenPresenterOfType(1)->IsLoading());
    section->Delete();
}

}
