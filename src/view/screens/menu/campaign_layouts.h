#pragma once
// The layouts of the campaign screen, which shows a map with milestones.
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/skeletal_graphic.h"
#include "engine/ui/text.h"
#include "view/ui/campaign_mark.h"
#include "view/ui/layout_widgets.h"

namespace Logic {
struct CampaignLevelsData;
struct CampaignTeamPictures;
}

namespace View {

using Engine::Field;
using Engine::SceneObject;

/// A milestone on the map: a number of runs for which the player gets a kit bag.
struct CampaignLevelItemLayout final : Engine::Layout {
    Engine::Event<> CampaignLevelButtonPressed;
    Field<Engine::Text> LevelNameText{this, "LevelNameText"};
    /// The team's flag.
    Field<Engine::Image> LevelImage{this, "LevelImage"};
    Field<Engine::SkeletalGraphic> BagAnimation{this, "BagAnimation"};
    Field<Engine::Text> TargetScoreText{this, "TargetScoreText"};
    /// `NotAchievedObject` is shown before the milestone is reached, `ActivatePrizeObject` while its bag is awarded, `AchievedObject` afterwards.
    Field<SceneObject> NotAchievedObject{this, "NotAchievedObject"}, ActivatePrizeObject{this, "ActivatePrizeObject"},
        AchievedObject{this, "AchievedObject"};
    Field<Engine::Button> campaignLevelButton{this, "campaignLevelButton"};

    void OnCreate() override;
    void SetupCampaignLevelInformation(const Logic::CampaignLevelsData& level, const Logic::CampaignTeamPictures& team) const;
    void SetCampaignLevelState(bool achieved) const;
};

/// Marks the player's position on the map.
struct CampaignProgressItemLayout final : Engine::Layout {
    Field<Engine::Button> PlayButton{this, "PlayButton"};
    Field<Engine::Text> PlayerNameText{this, "PlayerNameText"}, RunsValueText{this, "RunsValueText"};
    Field<Engine::Image> PlayerImage{this, "PlayerImage"};
};

/// Shows the contents of a milestone's bag.
struct CampaignBreakoutBoxLayout final : Engine::Layout {
    Field<Engine::Text> LevelNameText{this, "LevelNameText"};
    Field<Engine::Image> LevelGraphic{this, "LevelGraphic"};
    Field<Engine::SkeletalGraphic> BagAnimation{this, "BagAnimation"};
    Field<Engine::Text> TargetScoreText{this, "TargetScoreText"};
    /// Shown if there is no image of the milestone's team.
    Field<SceneObject> EmptyCharacterObject{this, "EmptyCharacterObject"};
    Field<Engine::Text> CardsEarnedText{this, "CardsEarnedText"};
    /// One of these three objects is shown, depending on the highest rarity of the bag's guaranteed cards.
    Field<SceneObject> CommonCardsOnlySceneObject{this, "CommonCardsOnlySceneObject"},
        CommonRareCardsOnlySceneObject{this, "CommonRareCardsOnlySceneObject"};
    Field<SceneObject> CommonRareEpicCardsOnlySceneObject{this, "CommonRareEpicCardsOnlySceneObject"};
    Field<std::vector<Engine::Text>> CommonCardsEarnedTextFields{this, "CommonCardsEarnedTextFields"};
    Field<std::vector<Engine::Text>> RareCardsEarnedTextFields{this, "RareCardsEarnedTextFields"},
        EpicCardsEarnedTextFields{this, "EpicCardsEarnedTextFields"};
};

struct CampaignScreenLayout final : Engine::Layout {
    /// The scrolled content. The scroll area is two levels above this object.
    Field<SceneObject> scrollViewRT{this, "scrollViewRT"};
    Field<SceneObject> RevealBlockerObject{this, "RevealBlockerObject"};
    Field<Engine::Text> TimeRemainingText{this, "TimeRemainingText"};
    /// Shown during the last three days of the campaign.
    Field<SceneObject> TimeRemainingFlasherObject{this, "TimeRemainingFlasherObject"};
    Field<CampaignBreakoutBoxLayout> breakoutBoxLayout{this, "breakoutBoxLayout"};
    Field<Engine::Button> CampaignInfoPopupButton{this, "CampaignInfoPopupButton"};
    /// The path to each milestone: `bg` is the whole path, `fg` the part that the player has completed. `bg` contains each path twice: first all
    /// paths as lines, then all paths as dashes.
    Field<std::vector<BezierCurveLineRenderer>> bgLineRenderers{this, "bgLineRenderers"}, fgLineRenderers{this, "fgLineRenderers"};
    Field<std::vector<CampaignLevelItemLayout>> campaignItems{this, "campaignItems"};
    Field<std::vector<CampaignProgressItemLayout>> progressItems{this, "progressItems"};

    Field<Engine::Text> CampaignNameText{this, "CampaignNameText"};
    Field<CampaignMarkLayout> CampaignMark{this, "CampaignMark"};
    Field<Engine::Button> PlayButton{this, "PlayButton"};
};

}
