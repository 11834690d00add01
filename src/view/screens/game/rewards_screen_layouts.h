#pragma once
// Through which the screen after a match reaches the parts of its template.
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

/// Tells who has won one over.
class RoundWonIndicator final : public Engine::Component {
public:
    void SetActive(bool active) { _object.SetActive(active); }
    void SetEmpty();
    void SetWinner(bool isPlayer, bool isCurrentRound);

private:
    Field<SceneObject> PlayerWonObject{this, "PlayerWonObject"}, OpponentWonObject{this, "OpponentWonObject"};
    Field<SceneObject> CurrentRoundPlayer{this, "CurrentRoundPlayer"}, CurrentRoundOpponent{this, "CurrentRoundOpponent"};
};

/// What one of the two has got.
struct RewardsScreenPlayerLayout final : Engine::Layout {
    Field<Text> NameText{this, "NameText"};
    Field<Image> PlayerIcon{this, "PlayerIcon"}, FlagIcon{this, "FlagIcon"};
    /// What he has, and how the match has changed it.
    Field<Text> CurrentTrophiesText{this, "CurrentTrophiesText"}, RewardsTrophiesText{this, "RewardsTrophiesText"};
    Field<UIAnimation> TrophyTextAnimation{this, "TrophyTextAnimation"}, WinAnimation{this, "WinAnimation"};
    Field<Text> CurrentSoftText{this, "CurrentSoftText"};
    Field<SceneObject> WinResultObject{this, "WinResultObject"};
    Field<std::vector<SceneObject>> WinAnimationObjects{this, "WinAnimationObjects", Engine::Optional};
    Field<SkeletalGraphic> BagAnimationWidget{this, "BagAnimationWidget"};
    Field<UIAnimation> GachaAnimation{this, "GachaAnimation"};
    /// What stands where the bag would be: its name, or why there is none.
    Field<Text> BagNameText{this, "BagNameText", Engine::Optional};
    Field<SceneObject> SlotsFullObject{this, "SlotsFullObject", Engine::Optional}, NextTimeObject{this, "NextTimeObject", Engine::Optional};
    /// Above what he is told for the next time.
    Field<SceneObject> NextBagObject{this, "NextBagObject", Engine::Optional}, TapAtLineObject{this, "TapAtLineObject", Engine::Optional};
    Field<Text> NewStadiumText{this, "NewStadiumText", Engine::Optional};
    // Overs won, for a best of 1, 3 and 5.
    Field<SceneObject> RoundWonObject_BO1{this, "RoundWonObject_BO1"}, RoundWonObject_BO3{this, "RoundWonObject_BO3"},
        RoundWonObject_BO5{this, "RoundWonObject_BO5"};
    Field<std::vector<SceneObject>> RoundWinObjects_BO1{this, "RoundWinObjects_BO1"}, RoundWinObjects_BO3{this, "RoundWinObjects_BO3"},
        RoundWinObjects_BO5{this, "RoundWinObjects_BO5"};
};

struct RewardsScreenLayout final : Engine::Layout {
    Field<RewardsScreenPlayerLayout> PlayerPanel{this, "PlayerPanel"}, OpponenetPanel{this, "OpponenetPanel"};
    Field<Button> ContinueButton{this, "ContinueButton"}, MatchSummaryButton{this, "MatchSummaryButton"};
    Field<Text> PotText{this, "PotText"};
    /// Fades as it empties.
    Field<Dims> PotPrize{this, "PotPrize"};
    /// One for each over that a match can have.
    Field<std::vector<RoundWonIndicator>> roundWonIndicators{this, "roundWonIndicators"};
    /// The other side has left, or the connection to it.
    Field<SceneObject> DisconnectPlayerWinObj{this, "DisconnectPlayerWinObj"}, DisconnectOpponentWinObj{this, "DisconnectOpponentWinObj"};
    // What the match has added to the campaign.
    Field<SceneObject> CampaignRootObject{this, "CampaignRootObject"}, RunsObject{this, "RunsObject"};
    Field<Text> CampaignRunsAddedText{this, "CampaignRunsAddedText"};
    Field<CampaignMarkLayout> OrderedCampaignObjects{this, "OrderedCampaignObjects"};
};

}
