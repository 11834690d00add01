#include "engine/core/app.h"
#include "engine/ui/text.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/player_lost_match_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/game/game_settings.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/game_fixture.h"
#include "view/screens/built_screens.h"
#include "view/screens/placeholder.h"

using Engine::Scenes::Find;
using Engine::Ui::Press;
using Engine::Ui::StepUntil;
using Logic::ConsumableType;
using Logic::FrontEndScreenType;
using Logic::Globals;
using Logic::PopUpScreenType;
using Logic::SectionType;

namespace {

struct Menu : GameTest {
    template <class T> static Engine::Ref<T> saved() { return Globals::RemotePlayerData->GetDataModel<T>(); }
    static void own(int coins) { saved<Logic::WalletDataModel>()->Consumables.At(ConsumableType::SoftCurrency).Value = coins; }
    static std::string text(const std::string& name) { return Find(name).Get<Engine::Text>()->Value(); }
    static std::string strip() { return Find("LevelSelectCarousel").Child("Viewport/Content").Path(); }
    static std::string playAt(int stadium) { return strip() + "/Stadium " + std::to_string(stadium) + "/StandardSceneObject/UnlockedSceneObject/LevelSelectButton"; }
    static bool waitFor(FrontEndScreenType screen) {
        return StepUntil([&] {
            const auto screens = Globals::CurrentScreenController();
            return screens && screens->ActiveScreen() && screens->ActiveScreen()->ScreenID() == static_cast<int>(screen);
        });
    }
    static bool waitFor(PopUpScreenType popUp) {
        return StepUntil([&] { return Globals::PopUps->IsShowing(popUp); });
    }
    static void play() {
        const auto pressed = Press("PlayButton");
        ASSERT_TRUE(pressed) << pressed.InTheWay;
        ASSERT_TRUE(waitFor(FrontEndScreenType::LevelSelect));
        Wait(1); // the strip comes to rest
    }
};

TEST_F(Menu, TwoTouchesLeadIntoAMatchAtTheBestStadium) {
    StartInMenu();
    saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 3;
    own(500); // pays for the second, not for the third
    play();
    const auto pressed = Press(playAt(2));
    ASSERT_TRUE(pressed) << pressed.InTheWay;
    ASSERT_TRUE(StepUntil([] { return Logic::CurrentSectionType() == SectionType::Game; }, 30));
    EXPECT_EQ(Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->GameSettings->StadiumData->Order, 2u);
}

TEST_F(Menu, WhoIsTooPoorGetsAWayToCoins) {
    StartInMenu();
    own(49); // one less than the fee
    play();
    ASSERT_TRUE(Press(playAt(1)));
    ASSERT_TRUE(waitFor(PopUpScreenType::Go));
    Wait(0.5f);
    ASSERT_TRUE(Press("GoButton"));
    ASSERT_TRUE(waitFor(PopUpScreenType::FreeRewards));
    Wait(0.5f);
    ASSERT_TRUE(Press("CollectFreeRewardButton"));
    EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), 49 + saved<Logic::DailyRewardsDataModel>()->GetCurrentRewardData().FreeRewardValue);
    Wait(0.1f);
    EXPECT_FALSE(Press("CollectFreeRewardButton")) << "it comes again after some hours";
}

TEST_F(Menu, TheStripGoesOnByOneCardHoweverFarTheFinger) {
    StartInMenu();
    saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 4;
    own(60);
    play();
    EXPECT_FALSE(Press(playAt(2))) << "a card at the side isn't played by accident";
    const auto middle = Engine::Display().Size * 0.5f;
    const auto inTheMiddle = [&] {
        auto card = Engine::Ui::At(middle);
        while (card && card.Parent().Path() != strip()) card = card.Parent();
        return card ? card.Name() : "nothing";
    };
    EXPECT_EQ(inTheMiddle(), "Stadium 1");
    ASSERT_TRUE(Engine::Ui::Drag(strip() + "/Stadium 1", {-middle.X, 0}));
    Wait(1);
    EXPECT_EQ(inTheMiddle(), "Event") << "it lies behind the stadium that is offered";
    ASSERT_TRUE(Engine::Ui::Drag(strip() + "/Event", {-middle.X * 0.03f, 0}));
    Wait(1);
    EXPECT_EQ(inTheMiddle(), "Event") << "too short a way";
    ASSERT_TRUE(Press("BackButton"));
    EXPECT_TRUE(waitFor(FrontEndScreenType::MainMenu));
}

TEST_F(Menu, ANewStadiumIsShownAndATouchEndsIt) {
    StartInMenu();
    saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 3;
    saved<Logic::PlayerDataModel>()->LevelUnlockRevealID = 3;
    ASSERT_TRUE(Press("PlayButton"));
    ASSERT_TRUE(waitFor(FrontEndScreenType::LevelSelect));
    Wait(0.3f);
    ASSERT_TRUE(Press("RevealBlockerObject"));
    ASSERT_TRUE(StepUntil([] { return Globals::CurrentScreenController()->ActiveScreen()->ScreenID() == 0; }, 1)) << "not after 2 s";
    EXPECT_EQ(saved<Logic::PlayerDataModel>()->LevelUnlockRevealID, 0u);
}

/// What can't wait comes first, and alone. Each case makes due what the one before it did, and one thing that is more urgent.
TEST_F(Menu, TheMostUrgentThingComesFirst) {
    StartInMenu();
    // Nobody has built these yet.
    const auto standIn = [](PopUpScreenType type) { View::BuiltPopUps()[type] = [type] { return View::Placeholders::PopUp(type); }; };
    const auto comeBack = [] {
        Globals::SectionController->CurrentSection->TransitionToScreen(static_cast<int>(FrontEndScreenType::Settings), false);
        ASSERT_TRUE(waitFor(FrontEndScreenType::Settings));
        Globals::SectionController->CurrentSection->TransitionToScreen(static_cast<int>(FrontEndScreenType::MainMenu), false);
        Wait(1);
    };
    const auto menu = Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>();
    menu->HasMigrationRewardToCollect = true;
    comeBack();
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp) << "its pop-up isn't there yet, so it waits";
    menu->HasMigrationRewardToCollect = false;

    const struct {
        PopUpScreenType Shown;
        std::function<void()> MakeDue;
    } cases[] = {
        {PopUpScreenType::MatchReconciliation,
         [] { saved<Logic::PlayerLostMatchDataModel>()->SetMatchEntered(*Logic::MetaData::Instance->AllStadiums.front(), Logic::MatchmakingResult::User); }},
        {PopUpScreenType::UserMigration, [&] { menu->HasMigrationRewardToCollect = true; }},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(Engine::NameOf(one.Shown));
        if (!View::IsBuilt(one.Shown)) standIn(one.Shown);
        one.MakeDue();
        comeBack();
        EXPECT_TRUE(Globals::PopUps->IsShowing(one.Shown));
        Globals::PopUps->DismissCurrentPopup();
        EXPECT_FALSE(Globals::PopUps->CurrentPopUp) << "one thing at a time";
    }
    View::BuiltPopUps().erase(PopUpScreenType::UserMigration);
}

TEST_F(Menu, ALostMatchIsToldUntilItIsClosed) {
    StartInMenu();
    const auto lost = saved<Logic::PlayerLostMatchDataModel>();
    lost->SetMatchEntered(*Logic::MetaData::Instance->AllStadiums.at(2), Logic::MatchmakingResult::User);
    lost->EntryFee = 2500; // of no stadium
    Globals::PopUps->Show(PopUpScreenType::MatchReconciliation);
    ASSERT_TRUE(waitFor(PopUpScreenType::MatchReconciliation));
    Wait(0.5f);
    EXPECT_EQ(text("EntryFee"), "-2.5k");
    PressBack();
    EXPECT_TRUE(lost->HasLostMatchRecorded());
    Globals::PopUps->Show(PopUpScreenType::MatchReconciliation);
    ASSERT_TRUE(waitFor(PopUpScreenType::MatchReconciliation));
    Wait(0.5f);
    ASSERT_TRUE(Press("ConfirmationButton"));
    EXPECT_FALSE(lost->HasLostMatchRecorded());
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
}

}
