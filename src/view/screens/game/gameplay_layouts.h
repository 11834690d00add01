#pragma once
// Layouts: the parts of the templates that the screens of a running match use. "Player" in a name means the local player.
#include "engine/scene/layout.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "view/game/sides/wendrock_player_view.h"
#include "view/ui/dims.h"
#include "view/ui/ui_animation.h"

namespace View {

using Engine::Image;
using Engine::Optional;
using Engine::SceneObject;
using Engine::Text;

struct GameplayTimingBarLayout final : Engine::Layout {
    Field<SceneObject> _TimingpanelObject{this, "_TimingpanelObject"};
    /// The needle's end position is set before each use.
    Field<UIAnimation> NeedleAnimation{this, "NeedleAnimation"};
    /// The background of the bar. The needle can move within this height.
    Field<Engine::Rect> _BackRecttransform{this, "_BackRecttransform"};
    /// The height of these parts shows the time in which a tap hits the ball.
    Field<std::vector<Engine::Rect>> TimingBarRectTransforms{this, "TimingBarRectTransforms"};
    /// Heights of `TimingBarRectTransforms`. `PerfectBarWidth`: the batter and the bowler are equally strong. `MinBarWidth`, `MaxBarWidth`: the
    /// batter is much weaker or much stronger than the bowler.
    Field<float> PerfectBarWidth{this, "PerfectBarWidth"}, MinBarWidth{this, "MinBarWidth"}, MaxBarWidth{this, "MaxBarWidth"};
    Field<SceneObject> SuperBallFatiguePanel{this, "SuperBallFatiguePanel"};
};

/// The widgets that all kinds of matches have in common. Events lack or hide those that need an opponent.
struct BaseGameplayScreenLayout final : Engine::Layout {
    Field<SceneObject> _BallspeedpanelObject{this, "_BallspeedpanelObject"};
    Field<Text> _BallspeedtextText{this, "_BallspeedtextText"};
    Field<SceneObject> _CurrentoverpanelObject{this, "_CurrentoverpanelObject"};
    Field<Text> _CurrentovertextText{this, "_CurrentovertextText"};
    Field<SceneObject> _WrongDirectionObject{this, "_WrongDirectionObject"}, _TooEarlyObject{this, "_TooEarlyObject"},
        _TooLateObject{this, "_TooLateObject"};
    /// The delivery's name, for developers. Not shown yet.
    Field<Text> BallCodeText{this, "BallCodeText"};
    Field<SceneObject> ControlsPanel{this, "ControlsPanel"};
    Field<UIAnimation> LeftArrowActivatedAnimation{this, "LeftArrowActivatedAnimation"},
        RightArrowActivatedAnimation{this, "RightArrowActivatedAnimation"};
    Field<SceneObject> _WrongDirectionObjectOpponent{this, "_WrongDirectionObjectOpponent", Optional},
        _TooEarlyObjectOpponent{this, "_TooEarlyObjectOpponent", Optional}, _TooLateObjectOpponent{this, "_TooLateObjectOpponent", Optional};
    Field<GameplayTimingBarLayout> _TimingLayout{this, "_TimingLayout"}, _OpponentTimingLayout{this, "_OpponentTimingLayout", Optional};
    Field<SceneObject> SuperBallTitleObject{this, "SuperBallTitleObject"}, SuperBallMessagingObject{this, "SuperBallMessagingObject"},
        SuperBallPowerDeclineObject{this, "SuperBallPowerDeclineObject"};
    /// Signs on the two arrows that show where to tap: one for balls away from the batter, one for balls at his body. They are swapped for
    /// left-handers.
    Field<SceneObject> TapSignsRightHanded{this, "TapSignsRightHanded"}, TapSignsLeftHanded{this, "TapSignsLeftHanded"};
    /// These widgets would cover the shot and the fireworks. They disappear after the ball has reached the bat, each with its own delay, and return
    /// for the next ball or at the end of the over.
    Field<std::vector<Dims>> DimmedAfterStroke{this, "DimmedAfterStroke"};
};

/// One object for each possible result of a ball. Only the object for the ball's result is shown.
struct GameplayBallScoreLayout final : Engine::Layout {
    Field<SceneObject> _OutscoretextObject{this, "_OutscoretextObject"}, _ZeroscoretextObject{this, "_ZeroscoretextObject"},
        _OnescoretextObject{this, "_OnescoretextObject"}, _TwoscoretextObject{this, "_TwoscoretextObject"},
        _ThreescoretextObject{this, "_ThreescoretextObject"}, _FourscoretextObject{this, "_FourscoretextObject"},
        _SixscoretextObject{this, "_SixscoretextObject"};
};

/// One ball in the row that shows the balls of an over.
struct GameplayBallStateLayout final : Engine::Layout {
    Field<SceneObject> SolidStateObject{this, "SolidStateObject"}, CurrentBallObject{this, "CurrentBallObject"},
        NotSentStateObject{this, "NotSentStateObject"}, NotReceivedStateObject{this, "NotReceivedStateObject"},
        ForfeitedStateObject{this, "ForfeitedStateObject"}, EndRoundAnimationObject{this, "EndRoundAnimationObject"};

    void SetupForBallState(GameplayBallState state);
    void OnCreate() override;
};

/// The widgets of a match between two players.
struct HeadToHeadGameplayLayout final : Engine::Layout {
    template <class T> using One = Field<T>;
    template <class T> using List = Field<std::vector<T>>;

    One<Text> PlayerScoreText{this, "PlayerScoreText"}, OpponenetScoreText{this, "OpponenetScoreText"};
    One<Text> PlayerTrophiesText{this, "PlayerTrophiesText"}, OpponentTrophiesText{this, "OpponentTrophiesText"};
    One<Text> PlayerNameText{this, "PlayerNameText"}, OpponentNameText{this, "OpponentNameText"};
    One<Image> PlayerAvatar{this, "PlayerAvatar"}, OpponentAvatar{this, "OpponentAvatar"}, PlayerFlag{this, "PlayerFlag"},
        OpoonentFlag{this, "OpoonentFlag"};

    One<GameplayBallScoreLayout> PlayerIndiviadulBallScore{this, "PlayerIndiviadulBallScore"},
        OpponentIndividualBallScore{this, "OpponentIndividualBallScore"};
    One<SceneObject> PlayerBallParentObject{this, "PlayerBallParentObject"}, OpponentBallParentObject{this, "OpponentBallParentObject"};
    List<GameplayBallStateLayout> PlayerBallStateItems{this, "PlayerBallStateItems"}, OpponentBallStateItems{this, "OpponentBallStateItems"};
    One<UIAnimation> PlayerScoreEndRoundAnimation_Win{this, "PlayerScoreEndRoundAnimation_Win"},
        PlayerScoreEndRoundAnimation_Lose{this, "PlayerScoreEndRoundAnimation_Lose"};
    One<UIAnimation> OpponentScoreEndRoundAnimation_Win{this, "OpponentScoreEndRoundAnimation_Win"},
        OpponentScoreEndRoundAnimation_Lose{this, "OpponentScoreEndRoundAnimation_Lose"};

    // The image, the style's icon and the style's name of each card in this over. Each batter faces the opponent's bowler.
    One<Image> PlayerBowlerCard{this, "PlayerBowlerCard"}, PlayerBowlerIcon{this, "PlayerBowlerIcon"}, PlayerBatterCard{this, "PlayerBatterCard"},
        PlayerBatterIcon{this, "PlayerBatterIcon"};
    One<Image> OpponentBowlerCard{this, "OpponentBowlerCard"}, OpponentBowlerIcon{this, "OpponentBowlerIcon"},
        OpponentBatterCard{this, "OpponentBatterCard"}, OpponentBatterIcon{this, "OpponentBatterIcon"};
    One<Text> PlayerBowlerStyle{this, "PlayerBowlerStyle"}, PlayerBatterStyle{this, "PlayerBatterStyle"},
        OpponentBowlerStyle{this, "OpponentBowlerStyle"}, OpponentBatterStyle{this, "OpponentBatterStyle"};
    /// All widgets that show or compare the cards. Hidden when an over has ended.
    List<SceneObject> MatchUpObjects{this, "MatchUpObjects"};
    /// Details of the cards. Visible only until the first ball of an over is released.
    List<SceneObject> MatchUpDetails{this, "MatchUpDetails"};
    One<Image> PlayerSideFillBar{this, "PlayerSideFillBar"}, SplitScreenSideFillBar{this, "SplitScreenSideFillBar"},
        CombinedFillBar{this, "CombinedFillBar"};
    One<Text> TimingPercPlayerText{this, "TimingPercPlayerText"}, PowerPercPlayerText{this, "PowerPercPlayerText"},
        TimingPercOpponentText{this, "TimingPercOpponentText"}, PowerPercOpponentText{this, "PowerPercOpponentText"};
    One<Text> TimingDifferenceBattingText{this, "TimingDifferenceBattingText"}, ForceDifferenceBattingText{this, "ForceDifferenceBattingText"},
        TimingDifferenceBowlingText{this, "TimingDifferenceBowlingText"}, ForceDifferenceBowlingText{this, "ForceDifferenceBowlingText"};

    // Marks for the overs won. There is one group of marks for each length of a match: best of 1, best of 3 and best of 5 overs.
    One<SceneObject> RoundWonObjectPlayer_BO1{this, "RoundWonObjectPlayer_BO1"}, RoundWonObjectOpponent_BO1{this, "RoundWonObjectOpponent_BO1"};
    One<SceneObject> RoundWonObjectPlayer_BO3{this, "RoundWonObjectPlayer_BO3"}, RoundWonObjectOpponent_BO3{this, "RoundWonObjectOpponent_BO3"};
    One<SceneObject> RoundWonObjectPlayer_BO5{this, "RoundWonObjectPlayer_BO5"}, RoundWonObjectOpponent_BO5{this, "RoundWonObjectOpponent_BO5"};
    List<SceneObject> playerRoundWinObjects_BO1{this, "playerRoundWinObjects_BO1"}, opponentRoundWinObjects_B01{this, "opponentRoundWinObjects_B01"};
    List<SceneObject> playerRoundWinObjects_BO3{this, "playerRoundWinObjects_BO3"}, opponentRoundWinObjects_B03{this, "opponentRoundWinObjects_B03"};
    List<SceneObject> playerRoundWinObjects_BO5{this, "playerRoundWinObjects_BO5"}, opponentRoundWinObjects_B05{this, "opponentRoundWinObjects_B05"};

    // Shown at the end of an over or of the match.
    One<SceneObject> RoundWinAnimation_Player{this, "RoundWinAnimation_Player"}, RoundWinAnimation_Opponent{this, "RoundWinAnimation_Opponent"},
        MatchWinAnimation_Opponent{this, "MatchWinAnimation_Opponent"}, ReadyForRoundObject{this, "ReadyForRoundObject"};
    One<Text> RoundWinText_Player{this, "RoundWinText_Player"}, RoundWinText_Opponent{this, "RoundWinText_Opponent"},
        ReadyForRoundText{this, "ReadyForRoundText"};

    /// Parents of the player's own result. `OverResultPlace`: below his score, after an over. `MatchResultPlace`: near the middle of the screen,
    /// after the last over.
    One<SceneObject> OverResultPlace{this, "OverResultPlace"}, MatchResultPlace{this, "MatchResultPlace"};

    /// The opponent's part of the split screen. Enlarged as soon as it shows a ball and the player's own ball is over.
    One<StepsForward> OpponentLive{this, "OpponentLive"};
    /// The area for the image of the opponent's camera.
    One<Engine::Rect> OpponentPicture{this, "OpponentPicture"};
    One<SceneObject> opponentProtectedViewObject{this, "opponentProtectedViewObject"},
        OpponentConnectionProblemsObject{this, "OpponentConnectionProblemsObject"},
        OpponentProvisionalScoreObject{this, "OpponentProvisionalScoreObject"};
    One<SceneObject> PlayerConnectionProblemsObject{this, "PlayerConnectionProblemsObject"},
        PlayerProvisionalScoreObject{this, "PlayerProvisionalScoreObject"};
    /// Shows the over's remaining time if no packets have arrived from the opponent for a long time.
    One<SceneObject> ExceptionHandlingPanelObject{this, "ExceptionHandlingPanelObject"};
    List<Image> ExceptionHandlingPanelFillAmountObjects{this, "ExceptionHandlingPanelFillAmountObjects"};
    List<Text> PlayerTimerCountdownTexts{this, "PlayerTimerCountdownTexts"};
    /// Makes `ItemsToGreyscaleForOpponent` grey while the opponent's camera image is paused, and while no packets arrive from him.
    One<Engine::Ref<Engine::Material>> GreyscaleTintMaterial{this, "GreyscaleTintMaterial"};
    List<Image> ItemsToGreyscaleForOpponent{this, "ItemsToGreyscaleForOpponent"};

    One<SceneObject> DevTimersObject{this, "DevTimersObject"};
    One<Text> DevTimerText{this, "DevTimerText"};
};

}
