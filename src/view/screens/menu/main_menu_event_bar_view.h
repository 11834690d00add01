#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "logic/sections/front_end_section.h"

namespace View {

using Engine::Button;
using Engine::Field;
using Engine::Image;
using Engine::Text;

struct MainMenuEventBarLayout : Engine::Layout {
    Field<Button> leftButton{this, "leftButton"}, rightButton{this, "rightButton"};
    // Runs towards the next bag of a campaign.
    Field<Button> CampaignButton{this, "CampaignButton"};
    Field<Text> CampaignNameText{this, "CampaignNameText"}, CampaignRunsProgressText{this, "CampaignRunsProgressText"};
    Field<Image> CampaignRunsProgressFillBar{this, "CampaignRunsProgressFillBar"};
    Field<Image> CampaignBagImage{this, "CampaignBagImage"};
    Field<Engine::SceneObject> LastMatchRunsSceneObject{this, "LastMatchRunsSceneObject"};
    Field<Text> LastMatchRunsText{this, "LastMatchRunsText"};
    // A few balls against one bowler.
    Field<Button> limitedAttemptEventButton{this, "limitedAttemptEventButton"};
    Field<Image> LimitedAttemptBowlerImage{this, "LimitedAttemptBowlerImage"};
    Field<Text> LimitedAttemptTimeText{this, "LimitedAttemptTimeText"};
};

/// The events that run, one at a time. The next one comes by itself, with a touch on an arrow, and when the menu is next entered.
class MainMenuEventBarView final : public Tech::Transient {
public:
    MainMenuEventBarView(MainMenuEventBarLayout& layout, Logic::FrontEndSection& section);

    void EnteredScreen() { move(1); }
    void ExitScreen();
    /// Counts the last match's runs in. Stands still while a pop-up lies over them.
    void CheckCampaignProgress();

private:
    void move(int by);
    void tellOfNewCup();
    void showCampaign();
    void showRuns(int runs, int from, int to);
    Tech::Routine countRuns(int lastMatch);

    const Engine::Handle<MainMenuEventBarLayout> _layout;
    const Tech::Link<Logic::FrontEndSection> _section;
    int _index = -1;
    Tech::Ref<Tech::Timer> _next;
    Tech::Ref<Tech::Coroutine> _count;
};

}
