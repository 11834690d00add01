// Tests an attempt at an event, from the ticket to the opened bags. If the app is killed at any moment from the last ball on, exactly one ticket must
// be used, and no bag may be given twice. From a second after the attempt's end on, no bag may be lost either.
//   EVENT_KILLS=1000 build/debug/test_journeys --gtest_filter='*EventTest*'    kills the app after each frame that has changed a file
#include "logic/data/consumable_manager.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/gacha/limited_attempt_prize.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "tests/journeys/kills.h"

using namespace Engine;
using Logic::Globals;

namespace {

std::uint32_t prize() { return Logic::Saved<Logic::LimitedAttemptDataModel>()->RewardIDReadyToCollect; }

/// The parameter is the response time of the web service in seconds.
struct EventTest : GameTest, testing::WithParamInterface<const char*> {
    Host::Robot Robot{20, 1, true};

    void Play(const std::function<bool()>& isOver) {
        ASSERT_TRUE(PlayUntil(Robot, isOver, 400)) << "the automatic player is stuck at screen "
                                                   << Globals::CurrentScreenController()->ActiveScreen()->ScreenID();
    }
};

}

TEST_P(EventTest, AnAttemptCostsOneTicketAndGivesItsBagsOnceNoMatterWhenTheAppIsKilled) {
    StartInMenu();
    const auto team = Logic::Saved<Logic::CardsDataModel>()->GetDeckCardIDs();
    const auto before = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    const auto screen = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
    Play([&] { return screen->GameRunner && screen->GameRunner->GameModel.GetTotalBallsRemaining() == 1; });
    const auto runner = screen->GameRunner;

    Script("web_service.seconds", GetParam());
    Moments moments;
    Play([&] { return prize() != 0 && runner->IsDeleted(); });
    const int runs = runner->GameModel.ScoreModel->GetScoreForPlayer(*screen->Player)->TotalScore;
    const auto& event = *Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->ActiveLimitedAttemptData;
    EXPECT_EQ(static_cast<int>(prize()), Logic::LimitedAttemptPrize::ReachedWith(runs, event));
    EXPECT_EQ(Logic::Saved<Logic::LimitedAttemptDataModel>()->HighestScore, runs);
    EXPECT_EQ(Logic::Saved<Logic::CardsDataModel>()->GetDeckCardIDs(), team);
    const int kept = moments.Frames() + 30;
    Play([&] { return Robot.IsOver(); });
    const auto after = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    ASSERT_GT(after, before);
    EXPECT_EQ(prize(), 0u);
    End();
    Script("web_service.seconds", "0");

    const auto look = [&](const Moment& moment) {
        if (!Ui::StepUntil([] { return Globals::IsInitialised; }, 60)) return 1;
        const auto found = Globals::ConsumablesManager->GetSoftCurrencyAmount();
        const bool waits = prize() != 0;
        if (Logic::Saved<Logic::LimitedAttemptDataModel>()->TotalAttempts != 1) return 2;
        if (found != before && (found != after || waits)) return 3;
        if (found == before && !waits && moment.Frame > kept) return 4;
        if (!WaitFor(Logic::SectionType::FrontEnd)) return 1;
        Wait(3);
        return prize() == 0 && (Globals::ConsumablesManager->GetSoftCurrencyAmount() > found) == waits ? 0 : 5;
    };
    StartAgainAfter(moments.Take(), KillsWanted("EVENT_KILLS", 4), look,
                    "1: the game doesn't start, 2: the number of attempts is wrong, "
                    "3: the coins don't match the bags that are still to be opened, 4: the prize is lost, 5: the bags weren't opened exactly once");
}
INSTANTIATE_TEST_SUITE_P(Network, EventTest, testing::Values("0", "1000"),
                         [](const auto& one) { return std::string(one.index == 0 ? "Good" : "Silent"); });
