// A player buys on one phone, or on two phones in turn. He also signs in, and leaves the game for a while. The app is killed at random moments:
// during a payment, before anything is sent, or while the web service is unavailable, slow, silent or returns nonsense. Sometimes the disk is full,
// or a backup restores an older file. The second phone starts as a copy of the first. In the end, the player must have everything that he has paid
// for exactly once, on both phones, and must be able to continue. A player with one phone must not be asked which save he wants to keep, unless the
// service has refused to return the newer one.
//   tools/build release test_journeys; LIFE_KILLS=8000 build/release/test_journeys --gtest_filter='KilledLife*'    a kill takes about a second
//   LIFE_SEED=5001 starts with another random sequence, so that parallel runs test different lives
#include "engine/core/services.h"
#include "engine/core/services/store.h"
#include "logic/account/account_change.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/remote/remote_save_backup_handler.h"
#include "tests/journeys/purchases.h"
#include <csignal>
#include <fstream>
#include <iostream>
#include <random>
#include <sys/time.h>
#include <sys/wait.h>

using namespace Engine;
using Logic::Globals;
namespace Paths = std::filesystem;

namespace {

constexpr int KillsOfALife = 12;
constexpr std::size_t MostPayments = 9; // fewer than the ten that a phone records, because deferred payments may still arrive
constexpr const char* StoreFile = "standin-store.json"; // the store's unconfirmed payments; each phone has its own
// lines of the ledger that aren't payments
constexpr const char* Others[] = {"asked", "signed_in", "full_disk", "older_file", "kept_six", "refused_start"};

struct KilledLife : BuyingTest {
    /// Switches to the given phone: moves the current phone's files out of the data folder, and the given phone's files in. The web service's files
    /// stay in the data folder, because both phones use the same service.
    void take(const std::string& phone) {
        if (phone == _phone) return;
        const auto move = [](const Paths::path& from, const Paths::path& to) {
            Paths::create_directories(to);
            for (const auto& file : Paths::directory_iterator(from))
                if (file.is_regular_file() && !file.path().filename().string().starts_with("webservice"))
                    Paths::rename(file.path(), to / file.path().filename());
        };
        const Paths::path folder = Files::DataFolder();
        if (!_phone.empty()) move(folder, folder / _phone);
        Paths::create_directories(folder / phone);
        move(folder / phone, folder);
        _phone = phone;
        Device().Id = phone;
    }
    /// Copies this phone's files to another phone's folder. The store and the web service aren't on the phone, so their files aren't copied.
    static void copyInto(const Paths::path& folder) {
        Paths::create_directories(folder);
        for (const auto& file : Paths::directory_iterator(Files::DataFolder()))
            if (const auto name = file.path().filename().string(); file.is_regular_file() && !name.starts_with("webservice") && name != StoreFile)
                Paths::copy_file(file.path(), folder / name);
    }
    static Paths::path unsentSave() { return Files::DataFolder() + "/" + Logic::RemoteSaveBackUpHandler::BackUpFilePath(); }
    Paths::path backup() const { return Files::DataFolder() + "/" + _phone + ".backup"; }
    void backUpUnsentSave() const {
        if (Paths::exists(unsentSave())) Paths::copy_file(unsentSave(), backup(), Paths::copy_options::overwrite_existing);
    }
    /// Does nothing if the phone has a newer unsent save, because this save would be lost.
    void restoreUnsentSave() const {
        if (!Paths::exists(backup()) || Paths::exists(unsentSave())) return;
        Paths::copy_file(backup(), unsentSave());
        write("older_file");
    }
    /// The store can still write its file, because the store isn't on the phone.
    void fillDisk() const {
        write("full_disk");
        Files::OnStep([](std::string_view step, const std::string& path) {
            if (step == "write" && path.find(StoreFile) == path.npos) throw FileError("No space left on device");
        });
    }

    /// If the game asks which save to keep, chooses one at random. Both saves must contain all purchases in the end.
    void answer() {
        if (!Globals::PopUps || !Globals::PopUps->IsShowing(Logic::PopUpScreenType::ProfileSelect)) return;
        if (Ui::Press(SaveButton(chance(2) == 0 ? "Current" : "Other"))) write("asked");
    }
    /// Starts the app. Returns false if the menu doesn't open.
    bool open() {
        Start();
        On(Services::Get<Store>().Delivered, [this](const StoreProduct& product) { write(product.TransactionId); });
        const auto isOpen = [this] {
            if (IsStoreOpen() && WaitFor(Logic::SectionType::FrontEnd, 0)) return true;
            answer();
            return false;
        };
        return Ui::StepUntil(isOpen, 300);
    }
    int chance(int of) { return static_cast<int>(_dice() % static_cast<unsigned>(of)); }

    /// Adds a line to the ledger. This file is outside the data folder, and its lines survive every kill.
    void write(const std::string& line) const { std::ofstream(_ledger, std::ios::app) << line + "\n"; }
    std::vector<std::string> ledger() const {
        std::ifstream lines(_ledger);
        return {std::istream_iterator<std::string>(lines), {}};
    }
    /// Returns the number of payments. Counts a payment only once, even if the store delivers it several times.
    std::size_t payments() const {
        const auto lines = ledger();
        std::set<std::string> transactions(lines.begin(), lines.end());
        for (const char* other : Others) transactions.erase(other);
        return transactions.size();
    }

    static std::string describePurchases() {
        std::string text = Clock::UtcNow().ToText("MM/dd/yyyy HH:mm:ss") + (Logic::AccountChange::IsUnderWay() ? ", a sign-in runs" : "");
        for (const auto& [product, order] : Shop().PendingPurchases)
            text += "\n" + NameOf(order->State) + " " + order->TransactionID + " " + order->ToString();
        return text + "\n" + Ui::Read();
    }

    /// Signs in if the player isn't signed in yet. Both phones use the same account.
    void signIn() {
        if (Globals::PopUps->IsShowingPopUp()) return;
        GoTo(Logic::FrontEndScreenType::Settings);
        if (Ui::Press("GamesServiceLoginButton")) write("signed_in");
        Pass(1);
        answer();
        Pass(1);
        GoTo(Logic::FrontEndScreenType::MainMenu);
    }

    /// The player's number of sixes, to detect lost saves: the store delivers lost purchases again, but lost sixes stay lost.
    static int& sixes() { return Logic::Saved<Logic::StatsDataModel>()->TotalSixes; }
    void hitSix() {
        ++sixes();
        _saves.push_back(Globals::RemotePlayerData->SaveAsync());
        std::erase_if(_saves, [this](const auto& save) {
            if (save->HasValueBeenSet && save->Value.DidSucceed) write("kept_six");
            return save->HasValueBeenSet;
        });
    }

    /// Buys, plays and signs in at random until the process is killed.
    void buy() {
        // values of script.store.buy, .decides and .delay
        static constexpr std::array<std::array<const char*, 3>, 6> ways{
            {{"", "", ""}, {"twice", "", ""}, {"next_run", "", ""}, {"defer", "3", ""}, {"defer", "70", ""}, {"", "", "2"}}};
        static constexpr const char* services[] = {"", "", "", "down", "refuses", "nonsense"};
        static constexpr const char* paces[] = {"0", "0.3", "2", "1000"}; // response times in seconds; 1000: no response before the timeout
        Script("web_service.seconds", paces[chance(3)]); // not 1000, because the start needs responses
        if (chance(6) == 0 && Paths::exists(unsentSave())) { // without an unsent save, the game can't start if the service refuses the load
            Script("web_service", "refuses");
            write("refused_start");
        }
        if (!open()) ::_exit(1);
        while (true) {
            Script("web_service", services[chance(std::size(services))]);
            Script("web_service.seconds", paces[chance(std::size(paces))]);
            const auto& way = ways[static_cast<std::size_t>(chance(ways.size()))];
            Script("store.buy", way[0]);
            Script("store.decides", way[1]);
            Script("store.delay", way[2]);
            Files::OnStep({});
            if (chance(8) == 0) fillDisk();
            if (payments() < MostPayments) Buy(Wares::Gems());
            if (chance(2) == 0) hitSix();
            Pass(static_cast<float>(chance(40)) / 10);
            if (chance(4) == 0) {
                BeAway(chance(300));
                Pass(static_cast<float>(chance(80)) / 10);
            }
            // the pending purchase expires, so the player can buy the same product again while the first payment may still be approved
            if (chance(3) == 0) {
                Clock::Jump(36 * 60);
                Pass(61); // the game looks for expired purchases every minute
            }
            if (chance(2) == 0) Settle(1);
            if (chance(8) == 0) signIn();
        }
    }

    // ---- parts of a life

    static void save() {
        const auto save = Globals::RemotePlayerData->SaveAsync();
        ASSERT_TRUE(Ui::StepUntil([&] { return save->IsDeleted() && !Globals::RemotePlayerData->HasBackUpFile(); }, 60));
    }
    /// Deletes all files of the previous life, and starts the game for a new player on the phone "one".
    void beginLife() {
        Paths::remove_all(Files::DataFolder());
        Paths::create_directories(Files::DataFolder());
        Paths::remove(_ledger);
        _phone = "";
        take("one");
        StartInMenu();
        save();
        _gemsAtFirst = Wares::Gems().Has();
        End();
    }
    /// Runs `buy` in a child process, and kills the process at a random moment.
    void buyUntilKilled() {
        const auto seed = _dice();
        const int milliseconds = 100 + chance(1500);
        Clock::Jump(3600); // the purchases of the last run expire
        const pid_t child = ::fork();
        if (child == 0) {
            _dice.seed(seed); // otherwise, successive processes would get nearly the same random numbers
            const itimerval end{{}, {milliseconds / 1000, milliseconds % 1000 * 1000}};
            ::setitimer(ITIMER_REAL, &end, nullptr); // the signal has no handler, so it kills the process
            buy();
        }
        int status = 0;
        ::waitpid(child, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGALRM) << "the app ended before it was killed, with status " << status;
    }
    /// Plays without kills or failures until no purchase is pending.
    void completePurchases() {
        Clock::Jump(86400); // all pending purchases expire, even if the killed process had set its clock hours ahead
        ASSERT_TRUE(open()) << Ui::Read();
        Pass(75); // the game looks for expired purchases every minute
        ASSERT_TRUE(Settle(20)) << describePurchases();
        for (std::int64_t had = -1; had != Wares::Gems().Has();) { // the menu shows the result of one purchase at a time
            had = Wares::Gems().Has();
            GoTo(Logic::FrontEndScreenType::CardInventory);
            GoTo(Logic::FrontEndScreenType::MainMenu);
            ASSERT_TRUE(Settle(20)) << describePurchases();
        }
        save();
    }
    void expectEverythingKept() const {
        EXPECT_EQ(Wares::Gems().Has() - _gemsAtFirst, static_cast<std::int64_t>(payments()) * Wares::Gems().Gives)
            << "wrong number of gems on phone " << _phone;
        const auto lines = ledger();
        if (std::ranges::count(lines, "asked") > 0) return; // the player may have chosen the save with fewer sixes
        EXPECT_GE(sixes(), std::ranges::count(lines, "kept_six"))
            << "saved progress is lost, and the player wasn't asked which save to keep; on phone " << _phone;
    }

    std::string _phone, _ledger = Files::DataFolder() + ".ledger";
    std::int64_t _gemsAtFirst = 0;
    std::vector<Logic::PlayerDataFuture> _saves;
    std::mt19937 _dice;
};

}

TEST_F(KilledLife, EachPaymentIsDeliveredExactlyOnceNoMatterWhenTheAppIsKilled) {
    const char *wanted = std::getenv("LIFE_KILLS"), *seed = std::getenv("LIFE_SEED");
    const int kills = wanted ? std::stoi(wanted) : 4;
    const int first = seed ? std::stoi(seed) : 1;
    int total = 0;
    std::size_t paid = 0;
    std::map<std::string, std::ptrdiff_t> times;
    for (int life = first; total < kills && !HasFailure(); ++life) {
        SCOPED_TRACE("LIFE_SEED=" + std::to_string(life));
        _dice.seed(static_cast<unsigned>(life));
        const std::vector<std::string> phones = life % 2 == 1 ? std::vector<std::string>{"one", "two"} : std::vector<std::string>{"one"};
        ASSERT_NO_FATAL_FAILURE(beginLife());
        // Before this kill, the first phone's data is copied to the second phone. In half of the lives with two phones, this is the first kill.
        const int copiedAt = life % 4 == 3 ? chance(std::min(KillsOfALife, kills - total)) : 0;

        for (int kill = 0; kill < KillsOfALife && total < kills; ++kill, ++total) {
            if (kill == copiedAt && phones.size() > 1) copyInto(Files::DataFolder() + "/two");
            take(kill < copiedAt ? "one" : phones[static_cast<std::size_t>(chance(2)) % phones.size()]);
            if (chance(2) == 0) restoreUnsentSave();
            else backUpUnsentSave();
            ASSERT_NO_FATAL_FAILURE(buyUntilKilled()) << "kill " << kill;
        }

        for (int visit = 0; visit < 4; ++visit) {
            take(phones[static_cast<std::size_t>(visit) % phones.size()]);
            ASSERT_NO_FATAL_FAILURE(completePurchases());
            if (visit > 1) expectEverythingKept(); // during the first two visits, the other phone may have unsent purchases
            End();
        }
        Faults.clear(); // exceptions on the console don't matter in this test
        const auto lines = ledger();
        paid += payments();
        for (const char* other : Others) times[other] += std::ranges::count(lines, other);
        // If the service refuses to return the newer save, the player continues with an older file, and then has two saves.
        EXPECT_TRUE(phones.size() > 1 || std::ranges::count(lines, "refused_start") > 0 || std::ranges::count(lines, "asked") == 0)
            << "the player was asked which save to keep, although he has played on one phone only";
    }
    Paths::remove(_ledger);
    std::cout << total << " kills, " << paid << " payments";
    for (const auto& [what, count] : times) std::cout << ", " << what << " " << count;
    std::cout << "\n";
}
