#pragma once
#include "engine/ui/button.h"
#include "host/robot.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/game_fixture.h"
#include <iostream>
#include <random>

/// Checks that a player can continue after an error: from any screen, with touches and the back key, to the menu and into a match.
class WayHome {
public:
    /// Lets a robot return to the menu and play a match from there. Returns false if the robot gets stuck. Prints each screen that it reaches.
    static bool LeadsToMatch() {
        // from an event's page, the next attempt starts without the menu, so a finished match also counts as a return
        Host::Robot home(40, 1), match(40, 1);
        return playUntil([&] { return IsHome() || home.IsOver(); }, &home, 480) && playUntil([&] { return match.IsOver(); }, &match, 600);
    }
    /// Returns whether the pop-up is open that asks the player to restart the game.
    static bool IsToldToRestart() {
        const auto popUp = Engine::Scenes::Find("WendrockMain/ScreenCanvas/DataIssuesErrorPopup");
        return popUp && popUp.IsActiveInScene();
    }
    /// Presses random buttons and the back key. Returns whether this leads to the main menu.
    static bool IsFoundByStraying() { return playUntil(IsHome, nullptr, 120); }
    /// Presses "Retry" if a pop-up about the connection is open. These pop-ups cover everything else.
    static bool Retries() {
        for (const auto* popUp : {"InternetConnectivityPopup", "ServerIssuesPopup"})
            if (Engine::Ui::Press(std::string("WendrockMain/ScreenCanvas/") + popUp + "/Panel/Footer/RetryButton")) return true;
        return false;
    }

    /// Returns whether the loading screen is shown.
    static bool IsCovered() { return Engine::Scenes::Find("WendrockMain/ScreenCanvas/LoadingScreen").IsActiveInScene(); }
    /// Returns whether the player is in the main menu, with nothing above it.
    static bool IsHome() {
        return isTaught() && Logic::CurrentFrontEndScreen() == Logic::FrontEndScreenType::MainMenu &&
               !Logic::Globals::SectionController->IsTransitioning() && !IsCovered() && !Logic::Globals::PopUps->IsShowingPopUp();
    }
    /// Describes where the player is, without the texts of the screen, because some change by themselves.
    static std::string ReadPlace() {
        using Logic::Globals;
        std::string place = Engine::NameOf(Logic::CurrentSectionType()) + (IsCovered() ? " under the loading screen" : "");
        if (!Globals::IsInitialised) return place;
        if (const auto screens = Globals::CurrentScreenController(); screens && screens->ActiveScreen())
            place += ", screen " + std::to_string(screens->ActiveScreen()->ScreenID());
        if (const auto popUp = Globals::PopUps->CurrentPopUp) place += ", " + Engine::NameOf(popUp->Type());
        const auto match = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner;
        if (match) place += ", ball " + std::to_string(match->GameModel.CurrentOver) + "." + std::to_string(match->GameModel.CurrentTurn);
        return place;
    }

private:
    static bool isTaught() { return Logic::Globals::IsInitialised && Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingComplete(); }
    /// Presses the back key or a random button.
    static void stray() {
        static std::mt19937 dice{1};
        if (dice() % 4 == 0) return GameTest::PressBack();
        for (int tries = 0; tries < 1000; ++tries) {
            const auto size = Engine::Display().Size;
            const Engine::Vector2 place{size.X * static_cast<float>(dice() % 1000) / 1000, size.Y * static_cast<float>(dice() % 1000) / 1000};
            auto button = Engine::Ui::At(place);
            while (button && !button.Get<Engine::Button>()) button = button.Parent();
            if (!button) continue;
            std::cout << "touches " << button.Path() << std::endl;
            Engine::Input::TouchAt(place, Engine::TouchPhase::Began);
            Engine::App::Step(1 / 30.f);
            return Engine::Input::TouchAt(place, Engine::TouchPhase::Ended);
        }
    }
    /// Plays until `isOver`. Gives up after `seconds`, after 45 s in the same place, or if the game asks for a restart. Without a `robot`, presses
    /// random buttons.
    static bool playUntil(const std::function<bool()>& isOver, Host::Robot* robot, double seconds) {
        constexpr double Patience = 45;
        const double end = Engine::Clock::Uptime() + seconds;
        double touched = Engine::Clock::Uptime(), moved = touched, left = touched;
        for (std::string place; Engine::Clock::Uptime() < std::min(end, moved + Patience);) {
            Engine::App::Step(1 / 30.f);
            if (isOver()) return true;
            if (IsToldToRestart()) break;
            if (Retries()) continue;
            const bool isInMenus = Logic::CurrentSectionType() == Logic::SectionType::FrontEnd && !IsHome();
            // the robot can't leave some screens
            if (robot && isInMenus && Engine::Clock::Uptime() > std::max(moved + 10, left + 5)) {
                left = Engine::Clock::Uptime();
                if (!Engine::Ui::Press("HomeButton")) GameTest::PressBack();
                continue;
            }
            // The robot would close pop-ups without a touch, so random touches close them instead. The robot handles only the pop-ups of the lessons,
            // and `Go`, where it gives coins to a player who can't pay for a match.
            const auto popUp = Logic::Globals::PopUps ? Logic::Globals::PopUps->CurrentPopUp : nullptr;
            const bool isInTheWay = popUp && popUp->Type() != Logic::PopUpScreenType::Go && isTaught();
            if (robot && !isInTheWay) {
                robot->Step();
                touched = Engine::Clock::Uptime();
            } else if (Engine::Clock::Uptime() > touched + 1) {
                stray();
                touched = Engine::Clock::Uptime();
            }
            if (const auto now = ReadPlace(); now != place) {
                std::cout << (place = now) << std::endl;
                moved = Engine::Clock::Uptime();
            }
        }
        return false;
    }
};
