#pragma once
// Layouts: the parts of the template that the rewards screen uses.
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/skeletal_graphic.h"
#include "engine/ui/text.h"
#include "view/ui/campaign_mark.h"
#include "view/ui/dims.h"
#include "view/ui/sprite_lists.h"
#include "view/ui/ui_animation.h"

namespace View {

using Engine::Button;
using Engine::Image;
using Engine::SceneObject;
using Engine::SkeletalGraphic;
using Engine::Text;

/// Shows which player has won an over.
class RoundWonIndicator final : public Engine::Component {
public:
    void SetActive(bool active) { _object.SetActive(active); }
    void SetEmpty();
    void SetWinner(bool isPlayer, bool isCurrentRound);

private:
    Field<SceneObject> PlayerWonObject{this, "PlayerWonObject"}, OpponentWonObject{this, "OpponentWonObject"};
    Field<SceneObject> CurrentRoundPlayer{this, "CurrentRoundPlayer"}, CurrentRoundOpponent{this, "CurrentRoundOpponent"};
};

/// The rewards of one player.
struct RewardsScreenPlayerLayout final : Engine::Layout {
    Field<Text> NameText{this, "NameText"};
    Field<Image> PlayerIcon{this, "PlayerIcon"}, FlagIcon{this, "FlagIcon"};
    /// The player's trophies, and the number of trophies that the match has added or taken away.
    Field<Text> CurrentTrophiesText{this, "CurrentTrophiesText"}, RewardsTrophiesText{this, "RewardsTrophiesText"};
    Field<UIAnimation> TrophyTextAnimation{this, "TrophyTextAnimation"}, WinAnimation{this, "WinAnimation"};
    Field<Text> CurrentSoftText{this, "CurrentSoftText"};
    Field<SceneObject> WinResultObject{this, "WinResultObject"};
    Field<std::vector<SceneObject>> WinAnimationObjects{this, "WinAnimationObjects", Engine::Optional};
    Field<SkeletalGraphic> BagAnimationWidget{this, "BagAnimationWidget"};
    Field<UIAnimation> GachaAnimation{this, "GachaAnimation"};
    /// Texts about the bag: its name, or the reason why there is no bag. `NextTimeObject` can instead explain when to tap.
    Field<Text> BagNameText{this, "BagNameText", Engine::Optional};
    Field<SceneObject> SlotsFullObject{this, "SlotsFullObject", Engine::Optional}, NextTimeObject{this, "NextTimeObject", Engine::Optional};
    /// Images for the text in `NextTimeObject`.
    Field<SceneObject> NextBagObject{this, "NextBagObject", Engine::Optional}, TapAtLineObject{this, "TapAtLineObject", Engine::Optional};
    Field<Text> NewStadiumText{this, "NewStadiumText", Engine::Optional};
    // Marks for the overs won. There is one group of marks for each length of a match: best of 1, best of 3 and best of 5 overs.
    Field<SceneObject> RoundWonObject_BO1{this, "RoundWonObject_BO1"}, RoundWonObject_BO3{this, "RoundWonObject_BO3"},
        RoundWonObject_BO5{this, "RoundWonObject_BO5"};
    Field<std::vector<SceneObject>> RoundWinObjects_BO1{this, "RoundWinObjects_BO1"}, RoundWinObjects_BO3{this, "RoundWinObjects_BO3"},
        RoundWinObjects_BO5{this, "RoundWinObjects_BO5"};
};

struct RewardsScreenLayout final : Engine::Layout {
    Field<RewardsScreenPlayerLayout> PlayerPanel{this, "PlayerPanel"}, OpponenetPanel{this, "OpponenetPanel"};
    Field<Button> ContinueButton{this, "ContinueButton"}, MatchSummaryButton{this, "MatchSummaryButton"};
    Field<Text> PotText{this, "PotText"};
    /// The prize of the match. Fades out when all coins have moved to the player. Hidden if the opponent gets them.
    Field<Dims> PotPrize{this, "PotPrize"};
    /// One mark for each over that a match can have.
    Field<std::vector<RoundWonIndicator>> roundWonIndicators{this, "roundWonIndicators"};
    /// Shown if the match ended early: one object if the player has won, the other object if the opponent has won.
    Field<SceneObject> DisconnectPlayerWinObj{this, "DisconnectPlayerWinObj"}, DisconnectOpponentWinObj{this, "DisconnectOpponentWinObj"};
    // The runs that the match has added to the player's campaign.
    Field<SceneObject> CampaignRootObject{this, "CampaignRootObject"}, RunsObject{this, "RunsObject"};
    Field<Text> CampaignRunsAddedText{this, "CampaignRunsAddedText"};
    Field<CampaignMarkLayout> OrderedCampaignObjects{this, "OrderedCampaignObjects"};
};

}
