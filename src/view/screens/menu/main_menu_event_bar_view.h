#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "logic/sections/front_end_section.h"

namespace Logic {
struct LimitedAttemptData;
}

namespace View {

using Engine::Button;
using Engine::Field;
using Engine::Image;
using Engine::Text;

struct MainMenuEventBarLayout : Engine::Layout {
    Field<Button> leftButton{this, "leftButton"}, rightButton{this, "rightButton"};
    // The campaign, with the runs towards its next bag.
    Field<Button> CampaignButton{this, "CampaignButton"};
    Field<Text> CampaignNameText{this, "CampaignNameText"}, CampaignRunsProgressText{this, "CampaignRunsProgressText"};
    Field<Image> CampaignRunsProgressFillBar{this, "CampaignRunsProgressFillBar"};
    Field<Image> CampaignBagImage{this, "CampaignBagImage"};
    Field<Engine::SceneObject> LastMatchRunsSceneObject{this, "LastMatchRunsSceneObject"};
    Field<Text> LastMatchRunsText{this, "LastMatchRunsText"};
    // The event, in which the player faces only one bowler.
    Field<Button> limitedAttemptEventButton{this, "limitedAttemptEventButton"};
    Field<Image> LimitedAttemptBowlerImage{this, "LimitedAttemptBowlerImage"};
    Field<Text> LimitedAttemptTimeText{this, "LimitedAttemptTimeText"};
};

/// Shows the current campaign and the current event, one at a time. Changes from one to the other after 10 s, each time the menu is entered, and when
/// the player presses an arrow.
class MainMenuEventBarView final : public Tech::Transient {
public:
    MainMenuEventBarView(MainMenuEventBarLayout& layout, Logic::FrontEndSection& section);

    void EnteredScreen() { move(1); }
    void ExitScreen();
    /// Shows the campaign's runs before the last match, and counts up to the current number. Pauses while a pop-up covers the bar. Call it only while
    /// a campaign is running.
    void CheckCampaignProgress();

private:
    void move(int by);
    void endSlide();
    void showCampaign();
    void showEvent(const Logic::LimitedAttemptData& event);
    Tech::Routine countDown();
    void showRuns(int runs, int from, int to);
    Tech::Routine countRuns(int lastMatch);

    const Engine::Handle<MainMenuEventBarLayout> _layout;
    const Tech::Link<Logic::FrontEndSection> _section;
    int _index = -1;
    Tech::Link<Tech::Timer> _nextSlide;
    Tech::Link<Tech::Coroutine> _countdown, _countingRuns;
};

/// Called when the player wants to play a match. Normally calls `play`. If his runs wouldn't count for the current campaign yet, announces the
/// campaign instead or, if he still has unopened bags of the last campaign, opens the map. `view`: the screen on which he has pressed the button.
void CheckCampaignBeforePlay(Tech::Transient& view, std::function<void()> play);

}
