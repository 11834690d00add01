// Kills the app at any moment of a sign-in that asks the player which of two saves to keep. After the next start, one of the two saves must be
// complete.
//   SIGN_IN_KILLS=1000 build/debug/test_journeys --gtest_filter='*TwoGames*'    kills the app after each frame that has changed a file
#include "engine/core/settings.h"
#include "logic/account/account_change.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/kills.h"

using namespace Engine;
using Logic::Globals;

namespace {

struct Decision {
    const char *Name, *Side;
    bool TakesOther;
};

struct TwoGames : GameTest, testing::WithParamInterface<Decision> {
    static std::string id() { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID; }
    static std::int64_t& coins() { return Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value; }
    static void signIn() {
        ASSERT_TRUE(GoTo(Logic::FrontEndScreenType::Settings));
        PressWhenShown("GamesServiceLoginButton");
        ASSERT_TRUE(Ui::StepUntil([] { return Logic::AccountChange::IsUnderWay(); }));
    }
    static void settle() {
        ASSERT_TRUE(Ui::StepUntil([] { return !Logic::AccountChange::IsUnderWay(); }, 30));
        const auto save = Globals::RemotePlayerData->SaveAsync();
        ASSERT_TRUE(Ui::StepUntil([&] { return save->IsDeleted() && !Globals::RemotePlayerData->HasBackUpFile(); }));
    }
    /// Deletes all files except the web service's, as if the player used another phone.
    static void forgetPlayer() {
        const auto folder = Files::DataFolder();
        for (const auto& entry : std::filesystem::directory_iterator(folder))
            if (!entry.path().filename().string().starts_with("webservice")) std::filesystem::remove_all(entry.path());
        Files::SetDataFolder(folder + "/."); // discards the settings in memory, because they belong to a folder's name
        Settings::Has("");
        Files::SetDataFolder(folder);
    }
};

TEST_P(TwoGames, AfterASignInOneOfTheTwoSavesIsCompleteNoMatterWhenTheAppIsKilled) {
    StartInMenu();
    coins() = 1050;
    signIn();
    settle();
    const auto other = id();
    End();
    forgetPlayer();

    StartInMenu();
    coins() = 400;
    settle();
    const auto own = id();
    ASSERT_NE(own, other);
    Moments moments;
    signIn();
    const auto isAsked = [] { return Globals::PopUps->IsShowing(Logic::PopUpScreenType::ProfileSelect); };
    ASSERT_TRUE(Ui::StepUntil(isAsked, 30));
    BeAway(60);
    Wait(1);
    EXPECT_TRUE(isAsked()) << "the reload after a minute in the background has closed the pop-up that asks which save to keep";
    PressWhenShown(SaveButton(GetParam().Side));
    settle();
    EXPECT_EQ(id(), GetParam().TakesOther ? other : own);
    End();

    const auto look = [&](const Moment&) {
        if (!WaitFor(Logic::SectionType::FrontEnd, 60)) return 1;
        if (id() == own) return coins() == 400 ? 0 : 2;
        return id() == other && GetParam().TakesOther ? (coins() == 1050 ? 0 : 3) : 4;
    };
    StartAgainAfter(moments.Take(), KillsWanted("SIGN_IN_KILLS", 6), look,
                    "1: the game doesn't start, 2: this phone's save is damaged, 3: the other save is damaged, "
                    "4: the game uses a save that the player hasn't chosen");
}
INSTANTIATE_TEST_SUITE_P(OfTheSamePerson, TwoGames,
                         testing::Values(Decision{"TakesTheOther", "Other", true}, Decision{"KeepsHisOwn", "Current", false}),
                         [](const auto& one) { return std::string(one.param.Name); });
}
