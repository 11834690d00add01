// Who asks for his account to be deleted has seven days to change his mind.
#include "logic/data/models/player_data_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/game_fixture.h"

using Engine::Scenes::Find;
using Logic::Globals;

namespace {

struct Deletion : GameTest {
    static Engine::DateTime atService() { return Logic::Saved<Logic::PlayerDataModel>()->AccountDeleteDate; }
    static Engine::DateTime onDevice() { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->AccountDeleteDate; }
    static void press(const std::string& name) {
        const auto pressed = Engine::Ui::Press(name);
        ASSERT_TRUE(pressed) << name << ": " << pressed.InTheWay;
        Wait(0.5f);
    }
};

TEST_F(Deletion, IsAskedForCountedDownAndTakenBack) {
    StartInMenu();
    Globals::PopUps->Show(Logic::PopUpScreenType::DeleteInformation);
    ASSERT_TRUE(Engine::Ui::StepUntil([] { return Globals::PopUps->IsShowing(Logic::PopUpScreenType::DeleteInformation); }));
    Wait(0.5f);
    PressBack();
    EXPECT_TRUE(Globals::PopUps->IsShowing(Logic::PopUpScreenType::DeleteInformation)) << "only an answer closes it";
    press("OkButton");
    for (const auto date : {atService(), onDevice()}) EXPECT_NEAR((date - Engine::Clock::UtcNow()).TotalDays(), 7, 0.01);
    EXPECT_TRUE(Find("AccountDeletionRequestedPanel").IsActiveInScene());
    EXPECT_FALSE(Find("AccountDeletionPanel").IsActiveInScene());
    press("RestoreButton");
    for (const auto date : {atService(), onDevice()}) EXPECT_EQ(date, Engine::DateTime::Min());
    press("OkCancelledButton");
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
}

TEST_F(Deletion, IsCarriedOutWhileHeWatches) {
    StartInMenu();
    const auto player = Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID;
    Globals::PopUps->Show(Logic::PopUpScreenType::DeleteInformation);
    ASSERT_TRUE(Engine::Ui::StepUntil([] { return Globals::PopUps->IsShowing(Logic::PopUpScreenType::DeleteInformation); }));
    Wait(0.5f);
    press("OkButton");
    Engine::Clock::Jump(7 * 86400 - 2);
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID != player; }, 60)) << Engine::Ui::Read();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd, 60)) << "a new player's";
    EXPECT_EQ(onDevice(), Engine::DateTime::Min());
}

}
