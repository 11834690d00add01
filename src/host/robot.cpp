#include "host/robot.h"
#include "engine/core/clock.h"
#include "engine/core/device.h"
#include "engine/core/input.h"
#include "engine/scene/scenes.h"
#include "engine/ui/ui.h"
#include "logic/core/navigation.h"
#include "logic/data/consumable_manager.h"
#include "logic/game/all_bowling_flights.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "view/core/wendrock_game_controller.h"
#include "view/game/human_player_view.h"
#include <chrono>
#include <fmt/format.h>
#include <fstream>
#include <iostream>

namespace Host {

using Logic::Globals;
using Logic::SectionType;

namespace {

double wallSeconds() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

/// That the process holds now, not the most that it ever held.
long megabytes() {
    long all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident / 256;
}

std::string wallet() {
    return fmt::format(" coins {} trophies {}", Globals::ConsumablesManager->GetSoftCurrencyAmount(), Globals::ConsumablesManager->GetTrophiesAmount());
}

}

void Robot::Step() {
    if (_isDown) tap(_isLeft);
    if (const auto runner = std::exchange(_finished, nullptr)) tell(*runner); // by now its rewards are in the wallet
    const auto start = Engine::Scenes::Find("WendrockMain").Get<View::WendrockMain>()->Controller()->LoadCoroutine();
    if (!start->IsDeleted() || Globals::SectionController->IsTransitioning()) return;
    if (!std::exchange(_hasBegun, true)) std::cout << "begins with" << wallet() << std::endl;
    if (Globals::PopUps->IsShowing(Logic::PopUpScreenType::Go)) Globals::ConsumablesManager->AddConsumable(Logic::ConsumableType::SoftCurrency, 1000, true);
    if (Globals::PopUps->CurrentPopUp) Globals::PopUps->DismissCurrentPopup();
    const auto section = Logic::CurrentSectionType();
    if (section == SectionType::FrontEnd) return goToMatch();
    if (section != SectionType::Game) return;
    const auto runner = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner;
    if (runner && runner != _runner.lock()) play(runner);
    const auto& screen = Globals::CurrentScreenController()->ActiveScreen();
    if (!screen || screen->ScreenID() != static_cast<int>(Logic::GameScreenType::GameRewards)) _rewardedAt = Engine::Clock::Uptime();
    else if (Engine::Clock::Uptime() > _rewardedAt + 2) // time for a word on what has happened
        return void(Globals::SectionController->TransitionToSection(SectionType::FrontEnd, "Robot"));
    if (_tapAt >= 0 && Engine::Clock::Uptime() - _released >= _tapAt) {
        _tapAt = -1;
        tap(_isLeft);
    }
}

/// As a player does: "Play", and "Play" once more at the stadium in the middle.
void Robot::goToMatch() {
    const auto& screen = Globals::CurrentScreenController()->ActiveScreen();
    if (!screen || Engine::Scenes::Find("WendrockMain/ScreenCanvas/LoadingScreen").IsActiveInScene()) return;
    if (screen->ScreenID() != static_cast<int>(Logic::FrontEndScreenType::LevelSelect)) {
        Engine::Ui::Press("PlayButton");
        return;
    }
    for (const auto& card : Engine::Scenes::Find("LevelSelectCarousel").Child("Viewport/Content").Children()) // those at the side are covered
        if (Engine::Ui::Press(card.Path() + "/StandardSceneObject/UnlockedSceneObject/LevelSelectButton")) return;
}

void Robot::play(const Engine::Ref<Logic::ClientGameRunner>& runner) {
    _runner = runner;
    _tapAt = -1;
    _began = Engine::Clock::Uptime();
    _beganReally = wallSeconds();
    const auto view = std::dynamic_pointer_cast<View::HumanPlayerView>(runner->HumanPlayerView);
    On(view->BallReleased, &Robot::aim);
    const std::weak_ptr match = runner;
    On(runner->GameFinished, [this, match] { _finished = match.lock(); });
}

void Robot::aim() {
    const auto& delivery = *_runner.lock()->GetCurrentDelivery();
    const bool isWrong = std::uniform_int_distribution(0, 99)(_chance) < 8;
    _isLeft = delivery.CanHitLeft != isWrong;
    _released = Engine::Clock::Uptime();
    const float best = Logic::AllBowlingTimingData::BowlingTimings().At(delivery.DeliverySpeed).BallPerfectTime;
    _tapAt = std::max(0.0, best + std::normal_distribution<double>(0, _scatter)(_chance));
}

/// A finger that comes down in this frame, and goes up in the next.
void Robot::tap(bool isLeft) {
    const auto size = Engine::Display().Size;
    Engine::Input::TouchAt({size.X * (isLeft ? 0.2f : 0.8f), size.Y * 0.4f}, std::exchange(_isDown, !_isDown) ? Engine::TouchPhase::Ended : Engine::TouchPhase::Began);
}

void Robot::tell(const Logic::ClientGameRunner& runner) {
    const auto& scores = *runner.GameModel.ScoreModel;
    const auto score = [&](const Logic::PlayerData& player) { return scores.GetScoreForPlayer(player); };
    const auto &own = *runner.HumanPlayerView->PlayerData, &other = *runner.GetTarvelOpponent()->PlayerData;
    const bool hasWon = Logic::PlayerStandingsUtility::GetPositionForPlayer(*scores.GameStandings(), own) == 1;
    std::string overs;
    const int count = score(own)->LastOverHasScoreFor() + 1;
    for (int over = 1; over <= count; ++over) {
        const auto number = static_cast<std::uint32_t>(over);
        overs += fmt::format(" {}:{}", score(own)->GetScoreForOver(number), score(other)->GetScoreForOver(number));
    }
    std::cout << fmt::format("{:4} {} | overs {}:{} | runs{} | {} |{} | {:.0f} s in {:.2f} s | {} objects {} MB", ++_played,
                             runner.GameModel.Settings->StadiumData->NameInEnglish(), Logic::PlayerGameStandings::getTotalRoundsWon(*score(own)),
                             Logic::PlayerGameStandings::getTotalRoundsWon(*score(other)), overs, hasWon ? "won" : "lost against " + other.PlayerName,
                             wallet(),
                             Engine::Clock::Uptime() - _began, wallSeconds() - _beganReally, Tech::Transient::Count(), megabytes())
              << std::endl;
}

}
