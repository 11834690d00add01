// Checks that no exception leaves the player stuck. Plays four scenarios. Starts a child process at each point where a coroutine begins, waits,
// continues or ends. The child throws an exception at this point. Afterwards, it must be possible to return to the menu and play a match. If a point
// is reached often, exceptions are thrown only at the 1st, 2nd, 3rd, 5th, 9th, 17th ... time: "show pop_ups.cpp:76 #5".
//   FAULTS_EVERY=1 build/debug/test_journeys --gtest_filter='*FaultSweep*'    throws at every point; 10: at every tenth
//   FAULT_AT='lobby|connect'                                                  throws only at points whose names match
//   FAULTS_TWICE=a                                                            with one of the above: also throws a second exception later.
//                                                                             Another word instead of `a` chooses another place.
#include "tests/journeys/fault.h"
#ifdef __SANITIZE_ADDRESS__
#include "devtools/front_end_dev_options_logic.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/game/client_game_runner.h"
#include "tests/journeys/child_processes.h"
#include "tests/journeys/way_home.h"
#include "view/core/game_globals.h"
#include "view/core/quenbar_debug.h"
#include <bit>
#include <regex>
#include <sqlite3.h>

using namespace Engine;
using Logic::Globals;

namespace {

constexpr std::size_t Jobs = 4;
enum Outcome { Fine, Stray, Restarts, Locked, Hangs }; // ordered by severity; the test fails from `Locked` on
constexpr int FirstCode = 10; // the child's exit code for `Fine`; crashes end with other codes
constexpr const char* Outcomes[] = {"fine", "must press random buttons", "must restart the game", "must lock the phone", "hangs"};

struct FaultSweep;
struct Life {
    const char* Name;
    void (FaultSweep::*Live)();
};

struct FaultSweep : ForkingTest, testing::WithParamInterface<Life> {
    /// Called at each point. If an exception is due there, starts a child process that throws it, and returns in the parent.
    void pass(const void* place) {
        const auto time = ++_passed[place];
        if (time > 1 && !std::has_single_bit(time - 1)) return;
        const auto name = Fault::NameOf(place) + " #" + std::to_string(time);
        const char *every = std::getenv("FAULTS_EVERY"), *at = std::getenv("FAULT_AT");
        if (at && !std::regex_search(name, std::regex(at))) return;
        if (++_reached % (every ? std::stoul(every) : 1) != 0) return;
        while (RunningChildren.size() >= Jobs) collect();
        if (!StartChild(name)) return;
        On(Console::Written, [](const LogLine& line) {
            if (line.Kind != LogKind::Info) std::cout << line.Text << std::endl;
        });
        Routine::Passes = nullptr;
        _isBroken = true;
        if (const char* word = std::getenv("FAULTS_TWICE")) breakAgain(std::hash<std::string>()(name + word) % 120);
        throw std::runtime_error("thrown at " + name);
    }
    /// Throws a second exception after `others` different points have been reached, at the next new point.
    void breakAgain(std::size_t others) {
        _passed.clear();
        Routine::Passes = [this, others](const void* place) {
            if (++_passed[place] > 1 || _passed.size() != others + 1) return;
            throw std::runtime_error("thrown again at " + Fault::NameOf(place));
        };
    }
    void collect() {
        const auto [child, status] = AwaitChild();
        const int result = WIFEXITED(status) ? WEXITSTATUS(status) - FirstCode : -1;
        const bool isKnown = result >= Fine && result <= Hangs;
        const std::string outcome = isKnown ? Outcomes[result] : "crashes";
        ++_outcomes[outcome];
        if (outcome == Outcomes[Fine]) std::filesystem::remove(child.Folder + ".txt");
        else std::cout << outcome << ": " << child.Name << "    " << child.Folder << ".txt" << std::endl;
        EXPECT_TRUE(isKnown && result <= Restarts) << child.Name;
    }

    // ---- after the exception

    /// Copies the web service's data, so that the service knows the player after a restart. The data is in memory, stored under the path of the data
    /// folder, and the child has another data folder than its parent.
    void keepService() const {
        sqlite3 *from = nullptr, *to = nullptr; // never closed, because the data would be lost
        sqlite3_open((_service + "/webservice.db").c_str(), &from);
        sqlite3_open((Files::DataFolder() + "/webservice.db").c_str(), &to);
        sqlite3_backup_step(sqlite3_backup_init(to, "main", from, "main"), -1);
    }
    Outcome findWayHome() {
        if (WayHome::LeadsToMatch()) return Fine;
        if (WayHome::IsToldToRestart()) {
            std::cout << "restarts" << std::endl;
            Routine::Passes = nullptr;
            keepService();
            End();
            Start();
            return WayHome::LeadsToMatch() ? Restarts : Hangs;
        }
        std::cout << "presses random buttons at\n" << Ui::Read() << std::endl;
        if (WayHome::IsFoundByStraying() && WayHome::LeadsToMatch()) return Stray;
        std::cout << "locks the phone at\n" << Ui::Read() << std::endl;
        BeAway(60);
        if (WayHome::LeadsToMatch()) return Locked;
        std::cout << "hangs at\n" << Ui::Read() << std::endl;
        return Hangs;
    }

    // ---- the scenarios

    void spendAnEvening() {
        StartInMenu();
        Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::HardCurrency).Value = 200;
        Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value = 5000;
        const auto& bags = Globals::GachasManager->GachaSlotManager->Slots();
        for (const auto& slot : {bags[0], bags[1]}) {
            slot->SlotState = Logic::GachaSlotState::Empty;
            slot->GiveSlotGacha(Logic::GachaFactory::CreateGacha(Logic::BoxTypes::Bag4, 1, ""));
        }
        bags[0]->SlotState = Logic::GachaSlotState::BoxReadyToOpen;
        Logic::Saved<Logic::LimitedAttemptDataModel>()->AttemptsRemaining = 0; // otherwise the robot plays only the event
        beginErrors();
        Host::Robot robot(40, 1);
        robot.DoChores();
        play(robot);
    }
    void tryAnEvent() {
        StartInMenu();
        Logic::Saved<Logic::LimitedAttemptDataModel>()->AttemptsRemaining = 3; // enough for the failed attempt and for another one after it
        beginErrors();
        Host::Robot robot(40, 1, true);
        play(robot);
    }
    void learn() {
        Start(); // no exceptions are thrown yet, because the robot needs the game's first scene
        beginErrors();
        Host::Robot robot(40, 1);
        play(robot);
    }
    /// A player with much progress returns. While he bats, first an event ends, then a league week, then a cup.
    void comeBack() {
        StartInMenu();
        View::GameGlobals::Debug->DisableTutorial = false; // `true` would also suppress offers and the announcement of cups
        DevTools::FrontEndDevOptionsLogic::FillStadiums();
        DevTools::FrontEndDevOptionsLogic::MaxAllCards();
        const auto cards = Logic::Saved<Logic::CardsDataModel>();
        for (const auto& [id, card] : cards->OwnedCards)
            while (card->CanCardLevelUp()) card->LevelUp();
        // each category has six cards, from the starter card to the best
        for (const auto beginner : cards->GetDeckCardIDs()) cards->PutCardInDeck(Logic::CardType::CardCharacter, beginner + 5, beginner);
        Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = 10;
        Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value = 1'000'000;
        const auto event = [] { return Logic::Saved<Logic::LimitedAttemptDataModel>(); };
        event()->AttemptsRemaining = 3;
        beginErrors();

        press("StoreButton");
        press("GemsButton");
        press("CurrencyItemHard 1/PurchaseButton");
        until([] { return Globals::PopUps->IsShowing(Logic::PopUpScreenType::PurchaseConfirmation); });
        press("HomeButton");
        press("SettingsButton");
        press("GamesServiceLoginButton");
        until([] { return IsShown("GamesServiceLogoutButton") && !Globals::PopUps->IsShowingPopUp(); });
        BeAway(3600);

        playOverEnd(true, [&] { return event()->GetEventFinishTime(); });
        playOverEnd(false, [] { return Logic::Saved<Logic::LeagueDataModel>()->LeagueEndDate - Clock::UtcNow(); });
        playOverEnd(false, TimeLeftOfCup);
        Host::Robot robot(40, 1); // sees what the menu shows after the cup's end, and does its chores
        robot.DoChores();
        play(robot);
    }

    void beginErrors() {
        Routine::Passes = [this](const void* place) { pass(place); };
    }
    void until(const std::function<bool()>& isOver) {
        bool hasEnded = false;
        for (int frame = 0; !hasEnded; ++frame) {
            if (frame == 30 * 1800) throw std::runtime_error("makes no progress at\n" + Ui::Read());
            hasEnded = isOver();
            App::Step(1 / 30.f);
            if (_isBroken) ::_exit(FirstCode + findWayHome());
        }
    }
    void play(Host::Robot& robot) {
        until([&] { return robot.Step(), robot.IsOver(); });
    }
    void playOverEnd(bool isEvent, const std::function<TimeSpan()>& left) {
        Host::Robot robot(40, 1, isEvent);
        const auto match = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
        until([&] { return robot.Step(), match->GameRunner && match->GameRunner->GameModel.CurrentTurn == 2; });
        Clock::Jump(left().TotalSeconds() + 1);
        LearnDate();
        play(robot);
    }
    void press(const std::string& path) {
        const double begun = Clock::Uptime();
        until([&] {
            if (Globals::PopUps->CurrentPopUp) Globals::PopUps->DismissCurrentPopup();
            const auto button = FindObject(path);
            return Clock::Uptime() > begun + 1 && button && Ui::Press(button.Path());
        });
    }

    std::map<const void*, std::size_t> _passed; // point -> how often it was reached
    std::size_t _reached = 0; // number of possible exceptions; FAULTS_EVERY leaves out some of them
    std::map<std::string, int> _outcomes;
    const std::string _service = Files::DataFolder(); // the parent's data folder, under whose path the web service's data is stored
    bool _isBroken = false;
};
}

TEST_P(FaultSweep, NoExceptionLeavesThePlayerStuck) {
    if (!std::getenv("FAULTS_EVERY") && !std::getenv("FAULT_AT")) GTEST_SKIP() << "runs only if FAULTS_EVERY or FAULT_AT is set";
    EXPECT_TRUE(App::Guard([this] { (this->*GetParam().Live)(); }));
    if (_isBroken) ::_exit(FirstCode + findWayHome()); // in a child process whose exception has ended the scenario
    Routine::Passes = nullptr;
    while (!RunningChildren.empty()) collect();
    std::cout << GetParam().Name << ": " << _passed.size() << " points, " << StartedChildren << " exceptions";
    for (const auto& [outcome, count] : _outcomes) std::cout << ", " << count << " " << outcome;
    std::cout << std::endl;
}
INSTANTIATE_TEST_SUITE_P(Lives, FaultSweep,
                         testing::Values(Life{"Evening", &FaultSweep::spendAnEvening}, Life{"Event", &FaultSweep::tryAnEvent},
                                         Life{"Lessons", &FaultSweep::learn}, Life{"Return", &FaultSweep::comeBack}),
                         [](const auto& one) { return std::string(one.param.Name); });
#endif
