/*
 * Runs the real front-end section and its presenters with fake views, and checks the tabs, the
 * back key, the reward screen and the time spent in the background. Two factories supply the
 * presenters, one for screens and one for bars, and keep the views and bars that a test needs.
 * Tests raise a view's events in place of taps, let some frames pass for the transition, and then
 * read the active screen or the shared screen models. The section must be linked to both factories
 * before it loads, because they use it to create presenters.
 */
#include "engine/core/input.h"
#include "logic/screens/back_button_handler.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/screens/presenters/front_end_presenters.h"
#include "tests/logic/screens/screens_fixture.h"

using Logic::FrontEndScreenType;

namespace {

struct InventoryView : ViewOf<Logic::IInventoryScreenView> {
    // Reports the card as closed, which is what brings the tabs back.
    void ResetPopups() override { PopupSetActive.Raise(false); }
    void OnCollectedCardClicked(std::uint32_t) override {}
};
/// Records which rewards are shown.
struct RewardView : ViewOf<Logic::IGachaRewardScreenView> {
    int NumberOfRewards() const override { return Rewards; }
    // The first tap is written as "open " and each later reward as its index, so the order of the
    // calls can be compared as one string.
    void FirstTap() override { Story += "open "; }
    void NextCard(int index) override { Story += std::to_string(index) + " "; }
    void ResetAnimation() override {}
    int Rewards = 0;
    std::string Story;
};
struct PlainView : ViewOf<OrvaneFramework::IScreenView> {};
// Gives a presenter base class an empty view and a fixed id, so that screens and bars without
// behaviour of their own can share one template.
template <class TBase> struct PlainScreen : TBase {
    PlainScreen(Logic::FrontEndSection& section, int id) : TBase(New<PlainView>(), section), ID(id) {}
    int ScreenID() const override { return ID; }
    const int ID;
};
using Screen = PlainScreen<Logic::FrontEndScreenPresenter<PlainView, Logic::EmptyScreenModel>>;
using Bar = PlainScreen<Logic::OrvaneScreenPresenter<PlainView, Logic::EmptyScreenModel, Logic::FrontEndSection>>;

struct Factory : OrvaneFramework::IScreenFactory {
    Ref<OrvaneFramework::IScreenPresenter> CreatePresenter(int id) override {
        using enum FrontEndScreenType;
        // The bar ids serve as indices into `Bars`, so they must lie between 0 and 3.
        if (IsOfBars) return Bars[static_cast<std::size_t>(id)] = New<Bar>(*Section, id);
        switch (const auto type = static_cast<FrontEndScreenType>(id)) {
        case CardInventory: return New<Logic::InventoryScreenPresenter>(Inventory = New<InventoryView>(), *Section);
        case GachaReward: return New<Logic::GachaRewardsScreenPresenter>(Reward = New<RewardView>(), *Section, type);
        default: return New<Screen>(*Section, id);
        }
    }
    explicit Factory(bool isOfBars) : IsOfBars(isOfBars) {}
    const bool IsOfBars;
    // Filled in after construction: the section needs its factories first, and the factories need
    // the section later.
    Tech::Link<Logic::FrontEndSection> Section;
    std::array<Ref<Bar>, 4> Bars;
    // The view made last, kept so that a test can raise its events. It is null until the screen
    // has been created.
    Ref<InventoryView> Inventory;
    Ref<RewardView> Reward;
};

struct SectionView : Tech::Transient, OrvaneFramework::ISectionView {
    Routine LoadAsync() override { co_await Tech::NextFrame(); }
    // Both base classes have a `Delete`, so this override sends the section's call to `Transient`.
    void Delete() override { Transient::Delete(); }
};

struct FrontEnd : ScreensTest {
    FrontEnd() {
        // The base fixture has already opened a section of its own, which has to go before the
        // real one takes its place.
        Globals::SectionController->DeleteCurrentSection();
        Section = New<Logic::FrontEndSection>(New<SectionView>(), Made, Bars);
        Made->Section = Bars->Section = Section;
        New<Tech::Coroutine>(Section->LoadAsync());
        // Gives the loading coroutine 30 frames to end before the section becomes the current one.
        step(30);
        Globals::SectionController->CurrentSection = Section;
        go(FrontEndScreenType::MainMenu);
    }
    void go(FrontEndScreenType type) {
        Section->TransitionToScreen(type);
        step(15);
        // A failed `ASSERT_EQ` ends only this function; the calling test goes on with the wrong
        // screen.
        ASSERT_EQ(screen(), type);
    }
    FrontEndScreenType screen() const { return static_cast<FrontEndScreenType>(Section->ScreenController()->ActiveScreen()->ScreenID()); }
    bool showsTabs() const { return Bars->Bars[0]->IsActive(); }

    Ref<Factory> Made = std::make_shared<Factory>(false), Bars = std::make_shared<Factory>(true);
    Ref<Logic::FrontEndSection> Section;
};

TEST_F(FrontEnd, AnOpenCardHidesTheTabsAndIsClosedByTheBackKey) {
    const auto handler = New<Logic::BackButtonHandler>();
    go(FrontEndScreenType::CardInventory);
    EXPECT_TRUE(showsTabs());
    // Stands for a tap that opens a card. The first press of the back key then closes the card,
    // and only the second leaves the screen.
    Made->Inventory->PopupSetActive.Raise(true);
    EXPECT_FALSE(showsTabs());
    Engine::Input::Press(Engine::Key::Back);
    step();
    EXPECT_TRUE(showsTabs());
    EXPECT_EQ(screen(), FrontEndScreenType::CardInventory);
    Engine::Input::Press(Engine::Key::Back);
    step();
    EXPECT_EQ(screen(), FrontEndScreenType::MainMenu);
}

/// After a match that has unlocked a stadium, the menu begins with the choice of stadiums.
TEST_F(FrontEnd, WithoutAnEarlierScreenTheBackKeyOpensTheMainMenu) {
    const auto handler = New<Logic::BackButtonHandler>();
    // The level selection gives way to the main menu, while the reward screen ignores the key and
    // stays open.
    for (const auto& [first, next] : {std::pair(FrontEndScreenType::LevelSelect, FrontEndScreenType::MainMenu),
                                      {FrontEndScreenType::GachaReward, FrontEndScreenType::GachaReward}}) {
        Section->TransitionToScreen(static_cast<int>(first), true);
        step(15);
        Engine::Input::Press(Engine::Key::Back);
        step(15);
        EXPECT_EQ(screen(), next);
    }
}

TEST_F(FrontEnd, EachTapShowsTheNextRewardOfAKitBag) {
    const auto model = Globals::ScreenModels->GetDataModel<Logic::GachaRewardsScreenModel>();
    for (const auto& [rewards, story] : {std::pair(3, "open 1 2 "), std::pair(1, "open "), std::pair(0, "")}) {
        // Two pending entries in each list, so that the last check can tell whether leaving the
        // screen has emptied them.
        model->GachaOpenings.resize(2);
        model->GachaOpeningRewards.resize(2);
        // Tells the reward screen where to go after the last reward.
        model->FromScreen = FrontEndScreenType::Campaign;
        go(FrontEndScreenType::GachaReward);
        EXPECT_FALSE(showsTabs());
        // Read only after `go`, because the view doesn't exist before the factory has made the
        // screen.
        auto& view = *Made->Reward;
        view.Rewards = rewards;
        view.Story.clear();
        // With 3 rewards, the taps give "open ", "1 " and "2 ". With 0, the loop doesn't run, and
        // the tap after it leaves the screen at once.
        for (int taps = 0; taps < rewards; ++taps) view.NextCardButtonPressed.Raise();
        EXPECT_EQ(view.Story, story);
        EXPECT_EQ(screen(), FrontEndScreenType::GachaReward);
        view.NextCardButtonPressed.Raise();
        step(15);
        EXPECT_EQ(screen(), FrontEndScreenType::Campaign);
        EXPECT_TRUE(model->GachaOpenings.empty() && model->GachaOpeningRewards.empty());
    }
}

TEST_F(FrontEnd, TimeInTheBackgroundIsCountedOnlyWhileAMatchLoads) {
    const auto lobby = Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>();
    // The first pause happens while no match loads and adds nothing; the other two add 20 s each,
    // which gives 40.
    for (const bool isLoading : {false, true, true}) {
        lobby->GameLoading = isLoading;
        Engine::App::Pause(true);
        Engine::Clock::Advance(20);
        // Must have no effect on the sum. If the time away were taken from the phone's clock, each
        // pause would be wrong by an hour.
        Engine::Clock::Jump(-3600); // the player changes the phone's clock
        Engine::App::Pause(false);
        step();
    }
    EXPECT_NEAR(lobby->GameBackgroundSeconds, 40, 0.5);
}

}
