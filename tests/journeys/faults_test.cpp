// Whatever breaks off, he isn't stuck: an evening, an event and a new player's lessons are lived, and at each place where a routine begins, waits,
// goes on or ends a second process goes on with one error there. By touch and back key alone it must come to the menu and play a match.
//   FAULTS_EVERY=1 build/debug/test_journeys --gtest_filter='*FaultSweep*'    at every place, or at every tenth
//   FAULT_AT=watch                                                            only where the place's name holds this
#include "tests/journeys/fault.h"
#ifdef __SANITIZE_ADDRESS__
#include "engine/ui/button.h"
#include "host/robot.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/game_fixture.h"
#include <fcntl.h>
#include <iostream>
#include <random>
#include <set>
#include <sqlite3.h>
#include <sys/wait.h>

using namespace Engine;
using Logic::Globals;

namespace {

constexpr std::size_t Jobs = 4;
enum Outcome { Fine, Stray, Locked, Hangs };
constexpr const char* Outcomes[] = {"fine", "has to look for the way on", "has to lock the phone", "hangs"};

struct Life {
    const char* Name;
    void (*Begin)();
    bool IsNew, IsEvent;
};

struct FaultSweep : GameTest, testing::WithParamInterface<Life> {
    FaultSweep() { sqlite3_vfs_register(sqlite3_vfs_find("memdb"), 1); } // or all processes would share the web service's file
    ~FaultSweep() override { sqlite3_vfs_register(sqlite3_vfs_find("unix"), 1); }

    /// In a process of its own; returns in both.
    void pass(const void* place) {
        if (!_passed.insert(place).second) return;
        const auto& name = Fault::NameOf(place);
        const char *every = std::getenv("FAULTS_EVERY"), *at = std::getenv("FAULT_AT");
        if (at ? name.find(at) == name.npos : _passed.size() % std::stoul(every) != 0) return;
        while (_running.size() >= Jobs) collect();
        const auto own = Files::DataFolder() + "-" + std::to_string(_passed.size());
        std::filesystem::copy(Files::DataFolder(), own, std::filesystem::copy_options::recursive);
        std::cout.flush();
        const pid_t child = ::fork();
        if (child != 0) {
            _running[child] = {name, own};
            return;
        }
        Files::SetDataFolder(own);
        const int log = ::open((own + ".txt").c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
        ::dup2(log, STDOUT_FILENO);
        ::dup2(log, STDERR_FILENO);
        Routine::Passes = nullptr;
        _isBroken = true;
        throw std::runtime_error("thrown at " + name);
    }
    void collect() {
        int status = 0;
        const auto child = ::wait(&status);
        const auto [name, own] = _running.at(child);
        _running.erase(child);
        const bool isKnown = WIFEXITED(status) && WEXITSTATUS(status) >= 10;
        const std::string outcome = isKnown ? Outcomes[WEXITSTATUS(status) - 10] : "crashes";
        ++_outcomes[outcome];
        std::filesystem::remove_all(own);
        if (outcome == Outcomes[Fine]) std::filesystem::remove(own + ".txt");
        else std::cout << outcome << ": " << name << "    " << own << ".txt" << std::endl;
        EXPECT_TRUE(isKnown && WEXITSTATUS(status) <= 10 + Stray) << name;
    }

    // ---- after the error

    static bool isCovered() { return Scenes::Find("WendrockMain/ScreenCanvas/LoadingScreen").IsActiveInScene(); }
    static bool isTaught() { return Globals::IsInitialised && Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingComplete(); }
    static bool isHome() {
        return isTaught() && Globals::SectionController && !Globals::SectionController->IsTransitioning() &&
               Logic::CurrentFrontEndScreen() == Logic::FrontEndScreenType::MainMenu && !isCovered() && !Globals::PopUps->IsShowingPopUp() &&
               !Globals::PopUps->IsLoadingPopup();
    }
    /// The back key, or any button.
    static void stray() {
        static std::mt19937 dice{1};
        if (dice() % 4 == 0) return PressBack();
        for (int tries = 0; tries < 1000; ++tries) {
            const auto size = Display().Size;
            const Vector2 place{size.X * static_cast<float>(dice() % 1000) / 1000, size.Y * static_cast<float>(dice() % 1000) / 1000};
            auto button = Ui::At(place);
            while (button && !button.Get<Button>()) button = button.Parent();
            if (!button) continue;
            std::cout << "touches " << button.Path() << std::endl;
            Input::TouchAt(place, TouchPhase::Began);
            App::Step(1 / 30.f);
            return Input::TouchAt(place, TouchPhase::Ended);
        }
    }
    /// As he knows the game; who strays looks for a way on each second.
    static bool playUntil(const std::function<bool()>& isOver, Host::Robot& robot, float seconds, bool strays) {
        float since = 0;
        for (float passed = 0; passed < seconds; passed += 1 / 30.f) {
            App::Step(1 / 30.f);
            if (isOver()) return true;
            // The robot needs no touch to close a pop-up; only it knows those of the lessons.
            const auto popUp = Globals::PopUps ? Globals::PopUps->CurrentPopUp : nullptr;
            const bool isInTheWay = popUp && popUp->Type() != Logic::PopUpScreenType::Go && isTaught();
            if (!isInTheWay && !strays) robot.Step();
            since = isInTheWay || strays ? since + 1 / 30.f : 0;
            if (since < 1) continue;
            since = 0;
            stray();
        }
        return false;
    }
    Outcome comeHome() {
        const auto outcome = findWayHome();
        std::cout << "\n" << Faults << std::endl;
        return outcome;
    }
    static Outcome findWayHome() {
        const auto playsMatch = [](float seconds) {
            Host::Robot home(40, 0), match(40, 1);
            return playUntil(isHome, home, seconds, false) && playUntil([&] { return match.IsOver(); }, match, 600, false);
        };
        if (playsMatch(240)) return Fine;
        std::cout << "strays at\n" << Ui::Read() << std::endl;
        Host::Robot nobody(40, 0);
        if (playUntil(isHome, nobody, 120, true) && playsMatch(1)) return Stray;
        std::cout << "locks the phone at\n" << Ui::Read() << std::endl;
        App::Pause(true);
        Clock::Advance(60);
        App::Pause(false);
        if (playsMatch(240)) return Locked;
        std::cout << "hangs at\n" << Ui::Read() << std::endl;
        return Hangs;
    }

    std::set<const void*> _passed;
    std::map<pid_t, std::pair<std::string, std::string>> _running; // to the place's name, and its folder
    std::map<std::string, int> _outcomes;
    bool _isBroken = false;
};

void fillHisBags() {
    Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::HardCurrency).Value = 200;
    Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value = 5000;
    const auto& bags = Globals::GachasManager->GachaSlotManager->Slots();
    for (const auto& slot : {bags[0], bags[1]}) {
        slot->SlotState = Logic::GachaSlotState::Empty;
        slot->GiveSlotGacha(Logic::GachaFactory::CreateGacha(Logic::BoxTypes::Bag4, 1, ""));
    }
    bags[0]->SlotState = Logic::GachaSlotState::BoxReadyToOpen;
    Logic::Saved<Logic::LimitedAttemptDataModel>()->AttemptsRemaining = 0; // or he plays the event first
}

}

TEST_P(FaultSweep, LeaveNobodyStuck) {
    if (!std::getenv("FAULTS_EVERY") && !std::getenv("FAULT_AT")) GTEST_SKIP() << "run by hand";
    const auto& life = GetParam();
    if (!life.IsNew) {
        StartInMenu();
        life.Begin();
    }
    Host::Robot robot(40, 1, life.IsEvent);
    if (!life.IsNew && !life.IsEvent) robot.DoChores();
    Routine::Passes = [this](const void* place) { pass(place); };
    if (life.IsNew) Start();
    for (int frame = 0; frame < 30 * 1800 && !robot.IsOver() && !_isBroken; ++frame) {
        if (!App::Guard([&] { robot.Step(); }) && !_isBroken) break;
        App::Step(1 / 30.f);
    }
    if (_isBroken) ::_exit(10 + comeHome());
    Routine::Passes = nullptr;
    EXPECT_TRUE(robot.IsOver()) << Ui::Read();
    while (!_running.empty()) collect();
    std::cout << life.Name << ": " << _passed.size() << " places";
    for (const auto& [outcome, count] : _outcomes) std::cout << ", " << count << " " << outcome;
    std::cout << std::endl;
}
INSTANTIATE_TEST_SUITE_P(Lives, FaultSweep,
                         testing::Values(Life{"Evening", fillHisBags, false, false}, Life{"Event", [] {}, false, true},
                                         Life{"Lessons", [] {}, true, false}),
                         [](const auto& one) { return std::string(one.param.Name); });
#endif
