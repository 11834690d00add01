// Kills the app at any moment while a kit bag is opened. After the next start, the player must have either the unopened bag or its contents.
//   OPENING_KILLS=1000 build/debug/test_journeys --gtest_filter='*Opening*'    kills the app after each frame that has changed a file
#include "engine/scene/scenes.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/meta/records/boxes.h"
#include "tests/journeys/kills.h"

using namespace Engine;
using Logic::GachaDataModel;
using Logic::Globals;

namespace {

// Returns the bags of the current save by reference, so that the test's changes go into the state
// which is saved below.
GachaDataModel& bags() { return *Logic::Saved<GachaDataModel>(); }

// One way to get a bag: its name in the test's output, the button that opens it, the web service's
// response time in seconds, and a check whether the bag is still unopened.
struct Bag {
    const char *Name, *Button, *AnswersAfter;
    std::function<bool()> IsThere;
};

struct Opening : GameTest, testing::WithParamInterface<Bag> {};

TEST_P(Opening, ABagsContentsAreGivenExactlyOnceNoMatterWhenTheAppIsKilled) {
    StartInMenu();
    for (const auto& slot : bags().Slots) slot->SlotState = Logic::GachaSlotState::Empty;
    bags().Slots[0]->GiveSlotGacha(Logic::GachaFactory::CreateGacha(Logic::BoxTypes::Bag3, 1, ""));
    bags().Slots[0]->SlotState = Logic::GachaSlotState::BoxReadyToOpen;
    bags().CurrentFreeGachaCount = 1;
    Globals::GachasManager->RoundsGachaManager->AddRounds(static_cast<int>(bags().CurrentRoundsNeeded), 1);
    // The save must be finished before the recording starts. Otherwise an early kill could leave
    // files without the bag, and the test would report a loss that no opening has caused.
    const auto save = Globals::RemotePlayerData->SaveAsync();
    ASSERT_TRUE(Ui::StepUntil([&] { return save->IsDeleted(); }));
    Wait(1);

    const auto before = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    ASSERT_TRUE(GetParam().IsThere());
    // Set after the save above, which therefore doesn't have to wait for a service that answers
    // after 1000 s.
    Script("web_service.seconds", GetParam().AnswersAfter);
    Moments moments;
    PressButton(GetParam().Button);
    for (int i = 0; i < 20 && !Scenes::Find("MainMenu").IsActiveInScene(); ++i) {
        Ui::Press("NextButton");
        Wait(0.5f);
    }
    ASSERT_TRUE(Scenes::Find("MainMenu").IsActiveInScene());
    const auto after = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    ASSERT_GT(after, before);
    ASSERT_FALSE(GetParam().IsThere());
    End();
    Script("web_service.seconds", "0");

    const auto look = [&](const Moment&) {
        if (!Ui::StepUntil(HasStarted, 60)) return 1;
        if (Globals::ConsumablesManager->GetSoftCurrencyAmount() != before && Globals::ConsumablesManager->GetSoftCurrencyAmount() != after) return 2;
        // With 100 coins before and 150 after, an unopened bag must go with 100 and an opened one
        // with 150. An unopened bag with 150 gives 3, an opened one with 100 gives 4.
        return GetParam().IsThere() == (Globals::ConsumablesManager->GetSoftCurrencyAmount() == before) ? 0 : GetParam().IsThere() ? 3 : 4;
    };
    // Kills twice by default: 9 recorded moments give a step of 9 / 2 = 4, so the game restarts
    // from the 4th and the 8th.
    StartAgainAfter(moments.Take(), KillsWanted("OPENING_KILLS", 2), look,
                    "1: the game doesn't start, 2: the number of coins is wrong, 3: the player has the bag and its coins, 4: he has neither");
}
INSTANTIATE_TEST_SUITE_P(Bags, Opening,
                         testing::Values(Bag{"InASlot", "OpenBoxButton", "0", [] { return bags().Slots[0]->GachaData.has_value(); }},
                                         Bag{"OnASilentNetwork", "OpenBoxButton", "1000", [] { return bags().Slots[0]->GachaData.has_value(); }},
                                         Bag{"Free", "DailyFreeCollectionButton", "0", [] { return bags().CurrentFreeGachaCount == 1; }},
                                         Bag{"ForRounds", "CollectRoundsButton", "1000", [] { return bags().NumberOfRoundGachasOpened == 0; }}),
                         [](const auto& one) { return std::string(one.param.Name); });

}
