#pragma once
#include "engine/core/text.h"
#include "engine/ui/text.h"
#include "engine/ui/theme.h"
#include "host/robot.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/meta/meta_data.h"
#include "tech/general/game_text.h"
#include "tests/journeys/child_processes.h"
#include "tests/journeys/way_home.h"
#include "view/screens/menu/gacha_reward_cards.h"
#include <fstream>

/// Something that interrupts a player: he leaves the app for a while, or the web service answers late or never for a while.
struct Interruption {
    std::string Name;
    double SecondsAway = 0; // 0: he stays in the app, and only the web service is slow
    const char* SecondsUntilReply = "";
};

/// What a player owns: coins, gems, trophies, and the copies of each card by its name.
class Belongings {
public:
    static Belongings Now() {
        using enum Logic::ConsumableType;
        Belongings all;
        const auto& wallet = Logic::Saved<Logic::WalletDataModel>()->Consumables;
        all._amounts["coins"] = wallet.At(SoftCurrency).Value;
        all._amounts["gems"] = wallet.At(HardCurrency).Value;
        all._amounts["trophies"] = wallet.At(Trophies).Value;
        for (const auto& [id, card] : Logic::Saved<Logic::CardsDataModel>()->OwnedCards)
            all._amounts[card->CardData().CardName()] = static_cast<std::int64_t>(card->CardsCollected);
        return all;
    }
    std::int64_t operator[](const std::string& name) const { return _amounts.contains(name) ? _amounts.at(name) : 0; }
    /// Returns what was added since `before`, one line for each kind, such as "coins +250".
    std::set<std::string> GainedSince(const Belongings& before) const {
        std::set<std::string> gained;
        for (const auto& [name, amount] : _amounts)
            if (amount > before[name]) gained.insert(name + " +" + Tech::CurrencyFormatUtility::AddThousandAndMillionsCommas(amount - before[name]));
        return gained;
    }

private:
    std::map<std::string, std::int64_t> _amounts;
};

/// Plays a scenario, and interrupts the player at the given moments. With AWAY_EVERY, plays it without interruptions instead, and every 0.5 s starts
/// child processes that continue from there, each after another interruption. The scenario and its checks are the same code for all of them. The
/// header of `away_test.cpp` lists the environment variables.
struct InterruptedTest : ForkingTest {
    InterruptedTest() {
        On(Engine::Console::Written, [this](const Engine::LogLine& line) {
            const auto& text = line.Text;
            for (const char* how : {"Disconnect - Win - ", "and reason was "})
                if (const auto at = text.find(how); at != text.npos) MatchEnd = text.substr(at + std::string_view(how).size());
        });
    }

    /// `interruptions`: what happens without AWAY_EVERY and AWAY_AT, such as "2.5 4s, 12.0 late".
    void Play(const std::function<void()>& scenario, const std::string& interruptions) {
        Plan(interruptions);
        try {
            scenario();
        } catch (const std::exception& error) {
            ADD_FAILURE() << error.what();
        }
        if (_isChild) report();
        ExpectAllTried();
        if (!_isSweep) return;
        while (!RunningChildren.empty()) collect();
        std::cout << StartedChildren << " interruptions, " << _failed << " with faults" << std::endl;
        EXPECT_EQ(_failed, 0);
    }

    // ---- for scenarios

    /// Interruptions begin here.
    void Begin() {
        Before = Belongings::Now();
        _isInterrupting = true;
    }
    /// Runs frames until `isOver` returns true. Throws if that takes more than `seconds`.
    void Until(const std::function<bool()>& isOver, double seconds = 600) {
        for (const double end = _played + seconds; !isOver(); step())
            if (_played > end) throw std::runtime_error("makes no progress at " + WayHome::ReadPlace() + "\n" + Engine::Ui::Read());
    }
    void Pass(double seconds) {
        for (const double end = _played + seconds; _played < end;) step();
    }
    /// Presses one button per second, to return to the main menu. There, calls `act` instead, until `isOver` returns true.
    void GoHome(
        const std::function<void()>& act = [] {}, const std::function<bool()>& isOver = [] { return true; }) {
        double since = _played; // when he has last done something
        Until([&] {
            if (WayHome::IsHome() && isOver()) return _played > since + 3; // the menu may open something else
            if (_played < since + 1 || WayHome::IsCovered()) return false;
            since = _played;
            if (WayHome::IsHome()) act();
            else goOn();
            return false;
        });
    }
    void Play(Host::Robot& robot) {
        Until([&] { return robot.Step(), robot.IsOver(); }, 1800);
    }
    /// Ends the interruptions, starts a match, and waits until it begins.
    void ExpectToPlay() {
        _isInterrupting = false;
        ShortenSearch();
        Host::Robot robot(40, 1);
        Until([&] { return robot.Step(), HasMatchBegun(); }, 240);
    }
    /// From now on, the player meets a bot after 1 or 2 s.
    static void ShortenSearch() {
        auto& stadium = *Logic::MetaData::Instance->AllStadiums.front();
        stadium.BotFallbackMin = 1;
        stadium.NoOpponentMax = 2;
    }
    static bool HasMatchBegun() {
        const auto match = Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
        return match->GameRunner && match->GameDeductionComplete;
    }
    /// The player must own each reward from the opened bags, must have seen each, and must still own everything else.
    void ExpectRewardsSeen() const {
        EXPECT_EQ(Revealed, Belongings::Now().GainedSince(Before));
        EXPECT_EQ(Before.GainedSince(Belongings::Now()), std::set<std::string>()) << "the player has lost these";
    }
    /// `place`: name of a screen or pop-up.
    bool HasSeen(const std::string& place) const { return _seen.contains(place); }

    Belongings Before;
    std::set<std::string> Revealed; // rewards from bags, such as "coins +250"
    int Results = 0; // how often the player has seen a match's or an attempt's result
    bool HasWon = false; // the last match
    std::string MatchEnd; // why the last match has ended early; empty: it hasn't

    /// Call it when the player leaves the app for `seconds`. This may cost a match only if he must pick a card, or if he is away for 30 s or more. Even
    /// then, he doesn't lose while a bot still bats, because bots don't continue without him.
    void NoteAbsence(double seconds) {
        const auto match = Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner;
        if (!match || match->IsResultSettled()) return;
        const auto over = match->GameModel.CurrentOver;
        const bool waits = match->IsOpponentGhost() && match->HumanPlayerView->HasBatted(over) && !match->GetTarvelOpponent()->HasBatted(over);
        MayLoseMatch |= seconds >= 30 && !waits;
        for (const char* button : {"PlayerBowlerSelectButton", "PlayerBatterSelectButton"})
            MayLoseMatch |= IsShown(std::string("OverInterstitialScreen/") + button);
    }
    bool MayLoseMatch = false;

    /// Lets the web service answer after `seconds`, during the next 20 s.
    void DelayReplies(const std::string& seconds) {
        Script("web_service.seconds", seconds);
        _repliesAgain = _played + 20;
        HasWaited = true;
    }
    bool HasWaited = false; // the web service has replied late or not at all

    // ---- for tests that don't call `Play`

    /// Plans the given interruptions, such as "2.5 4s, 12.0 late", or those of AWAY_AT or AWAY_EVERY instead.
    void Plan(const std::string& interruptions) {
        const char* at = std::getenv("AWAY_AT");
        _isSweep = !at && std::getenv("AWAY_EVERY");
        if (!_isSweep)
            for (const auto& one : Engine::Split(at ? at : interruptions, ',')) _planned.insert(Engine::Trim(one));
        if (at) ShowLog();
    }
    /// Returns the interruptions that are due after `moment` half seconds.
    std::vector<Interruption> DueAt(int moment) {
        std::vector<Engine::DateTime> events, cups;
        for (const auto& event : Logic::MetaData::Instance->AllLimitedAttemptData) events.push_back(event->StartDate);
        for (const auto& cup : Logic::MetaData::Instance->AllCampaign)
            cups.push_back(Tech::DateTimeUtility::FromDateTimeFormatMetaDataFormat(cup->StartDate));
        const auto week = Logic::Saved<Logic::LeagueDataModel>()->LeagueEndDate; // in the past if the player isn't in a league yet
        const Interruption all[] = {{"4s", 4},
                                    {"31s", 31},
                                    {"hour", 3600},
                                    {"event", secondsUntilNext(events)},
                                    {"week", secondsUntilNext({week, week + Engine::TimeSpan::FromDays(7)})},
                                    {"cup", secondsUntilNext(cups)},
                                    {"late", 0, "8"},
                                    {"never", 0, "1000"}};
        std::vector<Interruption> due;
        for (auto one : all) {
            one.Name = std::to_string(moment / 2) + (moment % 2 == 0 ? ".0 " : ".5 ") + one.Name;
            if (_isSweep ? isOurs() : _planned.erase(one.Name) > 0) due.push_back(one);
        }
        return due;
    }
    void ExpectAllTried() const { EXPECT_EQ(_planned, std::set<std::string>()) << "the scenario ended before these interruptions"; }

    static constexpr float Frame = 1 / 20.f;
    /// Runs a frame, and notes what the player sees.
    void StepAndLook() {
        Engine::App::Step(Frame);
        _played += Frame;
        look();
        if (_repliesAgain > 0 && _played > _repliesAgain) {
            _repliesAgain = 0;
            Script("web_service.seconds", "0");
        }
    }
    /// Prints the game's log from now on.
    void ShowLog() {
        On(Engine::Console::Written, [](const Engine::LogLine& line) { std::cout << Engine::Clock::Uptime() << " " << line.Text << std::endl; });
    }
    /// Writes the game's log, and everything else that this process prints, to a file from now on.
    void LogTo(const std::string& path) {
        RedirectOutput(path);
        ShowLog();
    }

private:
    static constexpr int FramesBetween = 10; // between two interruptions

    /// Runs a frame, and every 0.5 s the interruptions.
    void step() {
        StepAndLook();
        if (_isInterrupting && ++_frames % FramesBetween == 0) interrupt();
    }

    // ---- what the player sees

    static std::string screen() {
        const auto screens = Logic::Globals::CurrentScreenController();
        if (!screens || !screens->ActiveScreen()) return "";
        const int id = screens->ActiveScreen()->ScreenID();
        return Logic::CurrentSectionType() == Logic::SectionType::FrontEnd ? Engine::NameOf(static_cast<Logic::FrontEndScreenType>(id))
                                                                           : Engine::NameOf(static_cast<Logic::GameScreenType>(id));
    }
    void look() {
        if (!Logic::Globals::IsInitialised) return;
        if (const auto match = Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner) {
            const auto standings = match->GameModel.ScoreModel->GameStandings();
            HasWon = Logic::PlayerStandingsUtility::GetPositionForPlayer(*standings, *match->HumanPlayerView->PlayerData) == 1;
        }
        if (WayHome::IsCovered() || Logic::Globals::SectionController->IsTransitioning()) return;
        const auto place = screen();
        _seen.insert(place);
        if (std::exchange(_place, place) != place && place == "GameRewards") ++Results;
        if (const auto& popUp = Logic::Globals::PopUps->CurrentPopUp) _seen.insert(Engine::NameOf(popUp->Type()));
        if (const auto reward = revealed(); !reward.empty()) Revealed.insert(reward);
    }
    /// Returns the reward that an opened bag shows; empty: none.
    static std::string revealed() {
        for (const char* name : {"GachaRewardsScreen", "GachaRewardsScreen_Campaign", "GachaRewardsScreen_LimitedAttempt"}) {
            const auto screen = Engine::Scenes::Find(name);
            if (!screen || !screen.IsActiveInScene()) continue;
            for (const auto& card : screen.GetAllBelow<View::GachaRewardCardLayout>())
                if (card->Object().IsActiveInScene()) return nameOf(*card) + " " + card->AmountText->Value();
        }
        return "";
    }
    static std::string nameOf(const View::GachaRewardCardLayout& reward) {
        if (!reward.CardObject->Active()) return reward.MoneyImage->Picture() == Engine::Theme::Picture("soft_currency_icon") ? "coins" : "gems";
        for (const auto& text : reward.CardObject->GetAllBelow<Engine::Text>())
            for (const auto& [id, card] : Logic::Saved<Logic::CardsDataModel>()->OwnedCards)
                if (text->Object().IsActiveInScene() && text->Value() == card->CardData().CardName()) return text->Value();
        return "a card that the player doesn't own";
    }

    // ---- what the player presses

    void goOn() {
        if (WayHome::Retries()) return;
        if (Logic::Globals::PopUps->IsShowingPopUp()) return PressBack();
        for (const char* next : {"NextButton", "ResultNextButton", "PromotedNextButton", "DemotedNextButton", "SameLeagueNextButton",
                                 "LadderNextButton", "ContinueButton", "HomeButton"})
            if (Engine::Ui::Press(next)) return;
        PressBack();
    }

    // ---- interruptions

    /// Returns the time until an hour after the next of these dates.
    static double secondsUntilNext(const std::vector<Engine::DateTime>& dates) {
        auto next = Engine::DateTime::Max();
        for (const auto date : dates)
            if (date > Engine::Clock::UtcNow()) next = std::min(next, date);
        return (next - Engine::Clock::UtcNow()).TotalSeconds() + 3600;
    }
    /// Returns whether this process tries the next interruption. AWAY_EVERY leaves out some, and AWAY_SHARE leaves some to other processes.
    bool isOurs() {
        int part = 0, parts = 1;
        if (const char* share = std::getenv("AWAY_SHARE")) std::sscanf(share, "%d/%d", &part, &parts);
        const int step = std::stoi(std::getenv("AWAY_EVERY")), number = _number++;
        // shares are numbered from 1, so the last one, such as 4/4, has the remainder 0
        return number % step == step / 2 && number / step % parts == part % parts;
    }
    void interrupt() {
        for (const auto& one : DueAt(_frames / FramesBetween))
            if (!_isSweep) happen(one);
            else if (continueInChild(one.Name)) return happen(one);
    }
    void happen(const Interruption& one) {
        if (one.SecondsAway > 0) {
            NoteAbsence(one.SecondsAway);
            BeAway(one.SecondsAway);
        } else DelayReplies(one.SecondsUntilReply);
    }
    /// Returns true in the child process.
    bool continueInChild(const std::string& name) {
        const char* jobs = std::getenv("AWAY_JOBS");
        while (RunningChildren.size() >= (jobs ? std::stoul(jobs) : 2)) collect();
        if (!StartChild(name)) return false;
        _isInterrupting = false;
        _isChild = true;
        ShowLog();
        return true;
    }
    /// Ends the child process. Writes the first failure to a file, for `collect` in the parent process.
    [[noreturn]] void report() const {
        EXPECT_EQ(Faults, ""); // here, because the destructor doesn't run
        const auto& result = *testing::UnitTest::GetInstance()->current_test_info()->result();
        for (int i = 0; i < result.total_part_count(); ++i)
            if (result.GetTestPartResult(i).failed()) {
                std::ofstream(Engine::Files::DataFolder() + ".why") << result.GetTestPartResult(i).message();
                break;
            }
        std::cout.flush();
        ::_exit(HasFailure() ? 1 : 0);
    }
    /// Waits until a child process ends, and prints its failure.
    void collect() {
        const auto [child, status] = AwaitChild();
        if (WIFEXITED(status) && WEXITSTATUS(status) == 0) {
            std::filesystem::remove(child.Folder + ".txt");
            return;
        }
        ++_failed;
        std::string why = "crashes";
        if (std::ifstream file(child.Folder + ".why"); file) {
            why.clear();
            // the message can end with the texts of the screen, which begin with paths
            for (std::string line; std::getline(file, line) && line.find("/ScreenCanvas/") == line.npos;) why += line + " ";
        }
        std::filesystem::remove(child.Folder + ".why");
        const auto* test = testing::UnitTest::GetInstance()->current_test_info();
        std::cout << "AWAY_AT='" << child.Name << "' --gtest_filter=" << test->test_suite_name() << "." << test->name() << "    " << why << "    "
                  << child.Folder << ".txt" << std::endl;
    }

    std::set<std::string> _planned; // interruptions that are still to happen in this process
    std::string _place; // the screen that the player sees
    std::set<std::string> _seen; // names of the screens and pop-ups that were shown
    int _frames = 0; // since `Begin`
    int _number = 0; // of the next interruption, including those that AWAY_EVERY and AWAY_SHARE leave out
    int _failed = 0; // number of child processes that have found a fault
    double _played = 0; // seconds without absences
    double _repliesAgain = 0; // when the web service answers immediately again, as in `_played`; 0: it does
    bool _isInterrupting = false, _isSweep = false, _isChild = false;
};
