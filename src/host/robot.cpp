#include "host/robot.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/real_time.h"
#include "engine/core/text.h"
#include "engine/scene/scenes.h"
#include "engine/ui/ui.h"
#include "host/measures.h"
#include "logic/core/localization_manager.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/game/client_game_runner.h"
#include "logic/leagues/leagues_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/menu/stadium_choice.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "view/core/wendrock_game_controller.h"
#include "view/game/sides/human_player_view.h"
#include <fmt/format.h>
#include <iostream>

namespace Host {

using Logic::Globals;
using Logic::SectionType;

namespace {

std::string wallet() {
    return fmt::format("coins {} trophies {}", Globals::ConsumablesManager->GetSoftCurrencyAmount(),
                       Globals::ConsumablesManager->GetTrophiesAmount());
}

}

void Robot::Step() {
    _hand.Step();
    // prints the result a frame later, because the wallet then includes the rewards
    if (const auto runner = std::exchange(_finished, nullptr)) {
        ++_played;
        if (_chores) _chores->MatchEnded();
        tell(*runner);
    }
    if (!_start) _start = View::WendrockMain::Startup();
    if (!_start->IsDeleted() || _start->HasBrokenOff() || Globals::SectionController->IsTransitioning() || !Globals::CurrentScreenController())
        return;
    if (!std::exchange(_hasBegun, true)) {
        if (_stadium > 0) {
            Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked = _stadium;
            Globals::ConsumablesManager->AddConsumable(Logic::ConsumableType::SoftCurrency, 10'000'000, true);
        }
        std::cout << "begins with " << wallet() << std::endl;
    }
    // The pop-up with the result of a purchase covers lessons, so it must be closed first. Other pop-ups may belong to a lesson.
    if (!Globals::PopUps->IsShowing(Logic::PopUpScreenType::PurchaseConfirmation) && followLesson()) return;
    closePopUp();
    if (Logic::CurrentSectionType() == SectionType::FrontEnd) stepInMenu();
    else stepInMatch();
}

void Robot::closePopUp() {
    if (Globals::PopUps->IsShowing(Logic::PopUpScreenType::Go)) { // the player can't pay for the stadium that the robot has chosen
        _triesAnother = Logic::StadiumChoice::CanPay(*Logic::StadiumChoice::Best());
        if (!_triesAnother) {
            std::cout << "can't pay, and gets 1000" << std::endl;
            Globals::ConsumablesManager->AddConsumable(Logic::ConsumableType::SoftCurrency, 1000, true);
        }
    }
    if (const auto popUp = Globals::PopUps->CurrentPopUp) {
        if (std::exchange(_closedPopUp, popUp->Type()) != popUp->Type()) std::cout << "closes pop-up " << Engine::NameOf(popUp->Type()) << std::endl;
        Globals::PopUps->DismissCurrentPopup();
    } else {
        _closedPopUp.reset();
    }
}

void Robot::stepInMenu() {
    tellLeague();
    const bool isDone = _matches > 0 && _played >= _matches;
    if ((!isDone || _chores) && leaveScreens()) return;
    if (_chores && (Engine::Clock::Uptime() < _inMenuSince + 2 || Globals::PopUps->IsShowingPopUp() || _chores->DoNext())) return;
    if (!isDone) return goToMatch();
    if (_chores) std::cout << _chores->Report() << std::endl;
    _chores.reset();
    _isOver = !Engine::App::KeepsRealTime(); // in real time, the game keeps running, because another program may still wait for messages
}

void Robot::stepInMatch() {
    _inMenuSince = Engine::Clock::Uptime();
    const auto runner = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner;
    if (runner && runner != _runner.lock() && runner->GameModel.Mode().Type != Logic::ModeType::Tutorial) play(runner);
    if (_picks) pick();
    const auto screens = Globals::CurrentScreenController();
    if (!screens) return; // the section has just ended, for example because a touch has pressed a button of the result
    const auto isOpen = [screen = screens->ActiveScreen()](Logic::GameScreenType type) { return screen->ScreenID() == static_cast<int>(type); };
    // opened by a tap at the ball if a lost connection ended the match at the same moment
    if (isOpen(Logic::GameScreenType::MatchSummary)) Engine::Ui::Press("WendrockMain/ScreenCanvas/Screens/Default/MatchSummaryScreen/CloseButton");
    if (!isOpen(Logic::GameScreenType::GameRewards)) _rewardedAt = Engine::Clock::Uptime();
    if (Engine::Clock::Uptime() > _rewardedAt + 2) Engine::Ui::Press("ContinueButton"); // 2 s later, because pop-ups about the match can appear first
}

/// Presses the button of the current lesson, after 1.5 s.
bool Robot::followLesson() {
    if (Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingComplete()) return false;
    for (const char* path :
         {"WendrockMain/ScreenCanvas/Screens/Default/TutorialGameScreen", "WendrockMain/ScreenCanvas/PopUp/OnBoardingMenuScreen"}) {
        const auto screen = Engine::Scenes::Find(path); // a full path, because searching all objects for a name in each frame is slow
        for (const auto& lesson : screen.Exists() ? screen.Children() : std::vector<Engine::SceneObject>()) {
            const auto button = lesson.Child("StateButton");
            if (!button.Exists() || !button.IsActiveInScene()) continue;
            if (Engine::Clock::Uptime() > _readAt + 1.5) {
                _readAt = Engine::Clock::Uptime();
                Engine::Ui::Press(button.Path());
            }
            return true;
        }
    }
    _readAt = Engine::Clock::Uptime();
    return false;
}

static bool isOn(Logic::FrontEndScreenType type) { return Logic::CurrentFrontEndScreen() == type; }

/// Leaves opened bags and the screens about leagues, where no match can be started.
bool Robot::leaveScreens() {
    using enum Logic::FrontEndScreenType;
    if (Engine::Scenes::Find("WendrockMain/ScreenCanvas/LoadingScreen").IsActiveInScene()) return true;
    for (const auto& [type, screen] : {std::pair(GachaReward, "GachaRewardsScreen"),
                                       {CampaignGachaReward, "GachaRewardsScreen_Campaign"},
                                       {LimitedAttemptGachaReward, "GachaRewardsScreen_LimitedAttempt"}}) {
        if (!isOn(type)) continue;
        _inMenuSince = Engine::Clock::Uptime();
        Engine::Ui::Press(Engine::Scenes::Find(screen).Child("NextButton").Path());
        return true;
    }
    return leaveLeague(*Logic::CurrentFrontEndScreen());
}

/// Presses "Play" in the menu, and then "Play" on the card of the stadium in the middle.
void Robot::goToMatch() {
    if (_playsEvent || (_chores && Chores::HasTicket())) return goToEvent();
    using enum Logic::FrontEndScreenType;
    // The run may have started on one of these screens, with `--open`.
    if (isOn(CardInventory) || isOn(Shop) || isOn(Settings) || isOn(PlayerProfileDisplay)) return Logic::GotoFrontEndScreen(MainMenu);
    if (!isOn(LevelSelect)) {
        // Uses the full path on the campaign's map, because the menu has a button with the same name.
        const auto map = Engine::Scenes::Find("Lantern_CampaignScreen");
        Engine::Ui::Press(isOn(Campaign) && map ? map.Child("PlayButton").Path() : "PlayButton");
        return;
    }
    if (std::exchange(_triesAnother, false)) { // goes back, because a new stadium is in the middle only once: next time, a cheaper stadium is there
        Engine::Ui::Press(Engine::Scenes::Find("LevelSelectScreen").Child("BackButton").Path());
        return;
    }
    // tries the cards in turn, because only the card in the middle can be pressed
    for (const auto& card : Engine::Scenes::Find("LevelSelectCarousel").Child("Viewport/Content").Children())
        if (Engine::Ui::Press(card.Path() + "/StandardSceneObject/UnlockedSceneObject/LevelSelectButton")) return;
}

/// Starts an attempt at the event. Waits first, so that the menu can give the prizes of the last attempt.
void Robot::goToEvent() {
    if (Engine::Clock::Uptime() < _inMenuSince + 1) return;
    const auto attempts = Logic::Saved<Logic::LimitedAttemptDataModel>();
    if (!attempts->GetCurrentActiveLimitedAttemptData()) throw std::runtime_error("No event runs today: choose another day with --clock");
    if (_playsEvent) attempts->AttemptsRemaining = std::max(attempts->AttemptsRemaining, 1u);
    constexpr auto Menu = Logic::FrontEndScreenType::LimitedAttempt;
    if (!isOn(Menu)) Logic::GotoFrontEndScreen(Menu);
    else Engine::Ui::Press(Engine::Scenes::Find("AttemptsRemainingPanel").Child("PlayButton").Path());
}

/// Leaves the screens about leagues, with one press every 2 s. Prints the texts of all but the leaderboard.
bool Robot::leaveLeague(Logic::FrontEndScreenType screen) {
    using enum Logic::FrontEndScreenType;
    if (screen != LeagueReward && screen != LeagueReveal && screen != SocialLeaderboard) return false;
    if (Engine::Clock::Uptime() < _readAt + 2) return true;
    _readAt = Engine::Clock::Uptime();
    Engine::SceneObject view; // stays empty for the leaderboard, which is left with "Home"
    if (screen == LeagueReward) view = Engine::Scenes::Find("LeagueRewardsScreen");
    if (screen == LeagueReveal) view = Engine::Scenes::Find("LeagueRevealScreen");
    std::string texts;
    for (const auto& line : Engine::Split(Engine::Ui::Read(), '\n'))
        if (const auto words = line.find(": "); view && words != line.npos && line.starts_with(view.Path())) texts += " " + line.substr(words + 2);
    std::cout << "sees " << Engine::NameOf(screen) << ":" << texts << std::endl;
    for (const char* next : {"ResultScreen/ResultNextButton", "PromotedScreen/PromotedNextButton", "DemotedScreen/DemotedNextButton",
                             "SameLeagueScreen/SameLeagueNextButton", "LadderScreen/LadderNextButton", "NextButton"}) {
        const auto button = view ? view.Child(next) : view;
        if (button && button.IsActiveInScene() && Engine::Ui::Press(button.Path())) return true;
    }
    Engine::Ui::Press("HomeButton");
    return true;
}

void Robot::tellLeague() {
    const auto manager = Logic::LeaguesManager::Get();
    if (!manager || !manager->IsActive()) return;
    const auto own = std::ranges::find_if(manager->LeaguePlayerData, [](const auto& row) { return row->IsPlayer; });
    if (own == manager->LeaguePlayerData.end()) return;
    const auto& league = Logic::LeagueDataModel::RecordOf(Logic::Saved<Logic::LeagueDataModel>()->LeagueID);
    const auto place = fmt::format("league {}: place {} of {} with {}", Logic::LocalizationManager::ExtractTranslation(league._Name, "en"),
                                   (*own)->Rank, manager->LeaguePlayerData.size(), (*own)->CurrentWeeklyEarnings);
    if (std::exchange(_place, place) != place) std::cout << place << std::endl;
}

void Robot::play(const Engine::Ref<Logic::ClientGameRunner>& runner) {
    _runner = runner;
    _hand.Rest();
    _began = Engine::Clock::Uptime();
    _beganReally = Engine::RealSeconds();
    const auto view = std::dynamic_pointer_cast<View::HumanPlayerView>(runner->HumanPlayerView);
    On(view->BallReleased, [this] { _hand.Aim(*_runner.lock()->GetCurrentDelivery()); });
    On(runner->GameFinished, [this] {
        _finished = _runner.lock();
        _hand.Rest(); // cancels a planned tap, because after a lost connection it could press a button of the result
    });
}

/// Confirms the preselected card after 2.5 s.
void Robot::pick() {
    const auto screen = Engine::Scenes::Find("WendrockMain/ScreenCanvas/Screens/Default/OverInterstitialScreen");
    for (const char* name : {"PlayerBowlerSelectButton", "PlayerBatterSelectButton"}) {
        const auto button = screen.Exists() ? screen.Child(name) : Engine::SceneObject();
        if (!button.Exists() || !button.IsActiveInScene()) continue;
        if (Engine::Clock::Uptime() > _choosesSince + 2.5) Engine::Ui::Press(button.Path());
        return;
    }
    _choosesSince = Engine::Clock::Uptime();
}

void Robot::tell(const Logic::ClientGameRunner& runner) {
    const auto& scores = *runner.GameModel.ScoreModel;
    const auto score = [&](const Logic::PlayerData& player) { return scores.GetScoreForPlayer(player); };
    const auto &own = *runner.HumanPlayerView->PlayerData, &other = *runner.GetTarvelOpponent()->PlayerData;
    const auto bags = Logic::Saved<Logic::LimitedAttemptDataModel>()->RewardIDReadyToCollect;
    const bool isEvent = runner.GameModel.Mode().Type == Logic::ModeType::Limited_Attempt;
    const bool hasWon = Logic::PlayerStandingsUtility::GetPositionForPlayer(*scores.GameStandings(), own) == 1;
    std::string overs;
    const int count = score(own)->LastOverHasScoreFor() + 1;
    for (int over = 1; over <= count; ++over) {
        const auto number = static_cast<std::uint32_t>(over);
        overs += fmt::format(" {}:{}", score(own)->GetScoreForOver(number), score(other)->GetScoreForOver(number));
    }
    std::cout << fmt::format("{:4} {} | overs {}:{} | runs{} | {} | {} | {:.0f} s in {:.2f} s | {} objects {} MB", _played,
                             runner.GameModel.Settings->StadiumData->NameInEnglish(), Logic::PlayerGameStandings::getTotalRoundsWon(*score(own)),
                             Logic::PlayerGameStandings::getTotalRoundsWon(*score(other)), overs,
                             isEvent  ? fmt::format("{} bags", bags)
                             : hasWon ? "won"
                                      : "lost against " + other.PlayerName,
                             wallet(), Engine::Clock::Uptime() - _began, Engine::RealSeconds() - _beganReally, Tech::Transient::Count(), Megabytes())
              << std::endl;
}

}
