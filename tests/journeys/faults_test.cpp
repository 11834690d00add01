// Whatever breaks off, he isn't stuck: an evening, an event and a new player's lessons are lived, and at each place where a routine begins, waits,
// goes on or ends a second process goes on with one error there. By touch and back key alone it must come to the menu and play a match.
//   FAULTS_EVERY=1 build/debug/test_journeys --gtest_filter='*FaultSweep*'    at every place, or at every tenth
//   FAULT_AT='lobby|connect'                                                  only where the place's name holds one of these
//   FAULTS_TWICE=a                                                            a second error on the way home; another word, other places
#include "tests/journeys/fault.h"
#ifdef __SANITIZE_ADDRESS__
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/gacha_manager.h"
#include "tests/journeys/way_home.h"
#include <fcntl.h>
#include <regex>
#include <set>
#include <sqlite3.h>
#include <sys/wait.h>

using namespace Engine;
using Logic::Globals;

namespace {

constexpr std::size_t Jobs = 4;
enum Outcome { Fine, Stray, Restarts, Locked, Hangs };
constexpr const char* Outcomes[] = {"fine", "has to look for the way on", "is told to restart", "has to lock the phone", "hangs"};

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
        if (at ? !std::regex_search(name, std::regex(at)) : _passed.size() % std::stoul(every) != 0) return;
        while (_running.size() >= Jobs) collect();
        const auto own = Files::DataFolder() + "-" + std::to_string(_passed.size());
        std::filesystem::copy(Files::DataFolder(), own, std::filesystem::copy_options::recursive);
        std::cout.flush();
        const pid_t child = ::fork();
        if (child != 0) {
            _running[child] = {name, own};
            return;
        }
        _service = Files::DataFolder();
        Files::SetDataFolder(own);
        const int log = ::open((own + ".txt").c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
        ::dup2(log, STDOUT_FILENO);
        ::dup2(log, STDERR_FILENO);
        On(Console::Written, [](const LogLine& line) {
            if (line.Kind != LogKind::Info) std::cout << line.Text << std::endl;
        });
        Routine::Passes = nullptr;
        _isBroken = true;
        if (const char* word = std::getenv("FAULTS_TWICE")) breakAgain(std::hash<std::string>()(name + word) % 120);
        throw std::runtime_error("thrown at " + name);
    }
    /// At the first place after so many others.
    void breakAgain(std::size_t others) {
        _passed.clear();
        Routine::Passes = [this, others](const void* place) {
            if (!_passed.insert(place).second || _passed.size() != others + 1) return;
            throw std::runtime_error("thrown again at " + Fault::NameOf(place));
        };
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
        EXPECT_TRUE(isKnown && WEXITSTATUS(status) <= 10 + Restarts) << name;
    }

    // ---- after the error

    /// The web service lies in memory, by the name of its first folder, and must know him after a restart.
    void keepService() const {
        sqlite3 *from = nullptr, *to = nullptr; // open until this process ends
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
        std::cout << "strays at\n" << Ui::Read() << std::endl;
        if (WayHome::IsFoundByStraying() && WayHome::LeadsToMatch()) return Stray;
        std::cout << "locks the phone at\n" << Ui::Read() << std::endl;
        App::Pause(true);
        Clock::Advance(60);
        App::Pause(false);
        if (WayHome::LeadsToMatch()) return Locked;
        std::cout << "hangs at\n" << Ui::Read() << std::endl;
        return Hangs;
    }

    std::set<const void*> _passed;
    std::map<pid_t, std::pair<std::string, std::string>> _running; // to the place's name, and its folder
    std::map<std::string, int> _outcomes;
    std::string _service;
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

/// For what breaks off, and for the match afterwards.
void getTickets() { Logic::Saved<Logic::LimitedAttemptDataModel>()->AttemptsRemaining = 3; }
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
    if (_isBroken) ::_exit(10 + findWayHome());
    Routine::Passes = nullptr;
    EXPECT_TRUE(robot.IsOver()) << Ui::Read();
    while (!_running.empty()) collect();
    std::cout << life.Name << ": " << _passed.size() << " places";
    for (const auto& [outcome, count] : _outcomes) std::cout << ", " << count << " " << outcome;
    std::cout << std::endl;
}
INSTANTIATE_TEST_SUITE_P(Lives, FaultSweep,
                         testing::Values(Life{"Evening", fillHisBags, false, false}, Life{"Event", getTickets, false, true},
                                         Life{"Lessons", [] {}, true, false}),
                         [](const auto& one) { return std::string(one.param.Name); });
#endif
