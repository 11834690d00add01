#pragma once
// Layouts: the parts of the templates that the match summary uses. In the templates, the names of a `Side`'s parts contain "Player" or "Opponent".
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer_area.h"
#include "engine/ui/scroll_area.h"
#include "engine/ui/text.h"
#include "view/ui/on_screen_tips_popup_screen_view.h"
#include "view/ui/path_layouts.h"
#include "view/ui/ui_animation.h"

namespace View {

using Engine::Image;
using Engine::Optional;
using Engine::SceneObject;
using Engine::Text;

/// The results of an over's balls, and of a super ball.
struct PlayerBallScoreLayout final : Engine::Layout {
    Field<Ballscorepanellayout> BallScoreContainer_1{this, "BallScoreContainer_1"}, BallScoreContainer_2{this, "BallScoreContainer_2"},
        BallScoreContainer_3{this, "BallScoreContainer_3"}, BallScoreContainer_4{this, "BallScoreContainer_4"},
        BallScoreContainer_5{this, "BallScoreContainer_5"}, BallScoreContainer_6{this, "BallScoreContainer_6"},
        BallScoreContainer_SuperBall{this, "BallScoreContainer_SuperBall"};
};

/// One over, as a line of the overview.
struct MatchSummaryOverviewOverPanelLayout final : Engine::Layout {
    Field<SceneObject> ActivePanel{this, "ActivePanel"}, InactivePanel{this, "InactivePanel"};
    Field<SceneObject> PlayerCrownObject{this, "PlayerCrownObject"}, OpponentCrownObject{this, "OpponentCrownObject"},
        SuperBallObject{this, "SuperBallObject"};
    Field<Text> PlayerScoreText{this, "PlayerScoreText"}, OpponentScoreText{this, "OpponentScoreText"};
    Field<std::vector<Text>> OverNumberTexts{this, "OverNumberTexts", Optional};
};

/// One over, on its own page.
struct MatchSummaryOverPanelLayout final : Engine::Layout {
    struct Side {
        Side(Layout* owner, const std::string& who);
        Field<Text> OverRunsText;
        Field<PlayerBallScoreLayout> BallScoresParent;
        Field<SceneObject> OverBowlerCardLayout, OverBatCardLayout;
        Field<Image> OverBowlerCardIcon, OverBatCardIcon;
        Field<Text> BowlerPowerText, BowlerTimingText, BowlerStyleText, BowlerVariationText, BatterPowerText, BatterTimingText, BatterStyleText;
        Field<Image> BowlerPowerFillBar, BowlerTimingBar, BowlerVariationFillBar, BatterPowerFillBar, BatterTimingBar;
        Field<std::vector<SceneObject>> WonRoundObjects, WonRecentRoundObjects;
    };
    Field<Text> OverNumberText{this, "OverNumberText"};
    Side Player{this, "Player"}, Opponent{this, "Opponent"};
    /// The player's strength when his bowler faces the opponent's batter, and when his batter faces the opponent's bowler.
    Field<Image> CompareFillBarTopContest{this, "CompareFillBarTopContest"}, CompareFillBarBottomContest{this, "CompareFillBarBottomContest"};
    Field<std::vector<OnScreenTipsPopupLayout>> onScreenTipsLayouts{this, "onScreenTipsLayouts", Optional};
};

struct MatchSummaryScreenLayout final : Engine::Layout {
    struct Side {
        /// `letter`: some lists are named "BO1", others "B01" with a zero.
        Side(Layout* owner, const std::string& who, const std::string& list, char letter);
        Field<Text> NameText;
        Field<Image> Avatar, Flag;
        Field<Text> TrophiesText, ScoreText;
        Field<SceneObject> DisconnectedObject;
        // Marks for the overs won. There is one group of marks for each length of a match: best of 1, best of 3 and best of 5 overs.
        Field<SceneObject> RoundWonObject_BO1, RoundWonObject_BO3, RoundWonObject_BO5;
        Field<std::vector<SceneObject>> roundWinObjects_BO1, roundWinObjects_BO3, roundWinObjects_BO5;
    };
    Side Player{this, "Player", "player", 'O'}, Opponent{this, "Opponent", "opponent", '0'};

    Field<Engine::Button> CloseSummaryBGButton{this, "CloseSummaryBGButton"};
    /// Contains the overview, followed by the pages of the overs.
    Field<SceneObject> MatchSummaryPlayerOverList{this, "MatchSummaryPlayerOverList"};
    Field<Engine::Rect> OversScrollViewRectTransform{this, "OversScrollViewRectTransform"};
    /// The animations' start and end positions are set before each use.
    Field<UIAnimation> MatchSummaryScrollViewAnimation{this, "MatchSummaryScrollViewAnimation"}, PageSnappingAnimation{this, "PageSnappingAnimation"};
    Field<Engine::ScrollArea> MatchSummaryScrollerEventTrigger{this, "MatchSummaryScrollerEventTrigger"};
    /// Minimum length of a swipe that turns the page, in canvas units.
    Field<float> XAmountBeforeSwipe{this, "XAmountBeforeSwipe"};
    Field<std::vector<MatchSummaryOverviewOverPanelLayout>> MatchSummaryOverviewPanels{this, "MatchSummaryOverviewPanels"};
    Field<std::vector<SceneObject>> PageIndicatorParentObjects{this, "PageIndicatorParentObjects"},
        PageIndicatorActiveObjects{this, "PageIndicatorActiveObjects"};
};

}
