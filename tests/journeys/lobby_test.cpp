#include "logic/data/base_save_player_data.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/game/client_game_runner.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/game_fixture.h"
#include "view/core/screen_canvas.h"
#include "view/core/game_globals.h"
#include "view/game/server_manager.h"

using Logic::Globals;
using Logic::PopUpScreenType;
using Logic::SectionType;

namespace {

struct LobbyTest : GameTest {
    /// After his first matches a player meets people, and there are none. Searches last a second or two.
    void Search(bool endsInVain) {
        Globals::RemotePlayerData->GetDataModel<Logic::StatsDataModel>()->TotalMatches = 10;
        auto& stadium = *Logic::MetaData::Instance->AllStadiums.front();
        stadium.BotFallbackMin = 1;
        stadium.BotFallbackMax = endsInVain ? 0 : 9;
        stadium.NoOpponentMax = 2;
        Globals::SectionController->TransitionToSection(SectionType::Game, "LobbyTest");
    }
    static bool sees(PopUpScreenType type) {
        return Engine::Ui::StepUntil([&] { return Globals::PopUps->IsShowing(type); }, 20);
    }
    static bool isMenuAgain() {
        const auto nothingStays = [] { return !View::GameGlobals::ServerManager->Server && !Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner; };
        return WaitFor(SectionType::FrontEnd) && nothingStays();
    }
};

}

TEST_F(LobbyTest, WithoutANetworkThereIsNoSearch) {
    StartInMenu();
    Engine::Network::SetReach(Engine::Reach::None);
    Search(true);
    ASSERT_TRUE(sees(PopUpScreenType::OK));
    EXPECT_NE(Engine::Ui::Read().find("No internet"), std::string::npos);
    EXPECT_TRUE(Engine::Ui::Press("OKButton"));
    EXPECT_TRUE(isMenuAgain());
}

TEST_F(LobbyTest, WhoFindsNobodyMayTryAgainOrLeave) {
    StartInMenu();
    Search(true);
    ASSERT_TRUE(sees(PopUpScreenType::TryAgain));
    EXPECT_TRUE(Engine::Ui::Press("TryAgainButton"));
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
    ASSERT_TRUE(sees(PopUpScreenType::TryAgain)) << "it didn't search again";
    Engine::SceneObject popUp;
    for (const auto& child : View::GameGlobals::ScreenCanvas->PopUpScreensContainer.Children())
        if (child.Active() && child.FindBelow("TryAgainButton")) popUp = child;
    const auto left = Engine::Ui::Press(popUp.FindBelow("CloseButton").Path()); // other screens have one too
    EXPECT_TRUE(left) << left.InTheWay;
    EXPECT_TRUE(isMenuAgain());
}

TEST_F(LobbyTest, WhereNobodyIsABotComes) {
    StartInMenu();
    Search(false);
    const auto model = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
    ASSERT_TRUE(Engine::Ui::StepUntil([&] { return model->GameRunner != nullptr; }, 60));
    EXPECT_TRUE(model->GameRunner->IsOpponentGhost());
    const auto name = model->GameRunner->GetTarvelOpponent()->PlayerData->PlayerName;
    EXPECT_TRUE(Engine::Ui::StepUntil([&] { return Engine::Ui::Read().find(name) != std::string::npos; }, 1)) << "the opponent isn't shown";
    EXPECT_TRUE(Engine::Ui::StepUntil([&] { return model->GameDeductionComplete; }, 20)) << "the match doesn't begin";
}
