#pragma once
#include "view/screens/game/pick_layouts.h"
#include "view/ui/outline_ui_clock.h"
#include "view/ui/ui_animation.h"

namespace View {

/// Who plays, in a corner of the screen.
struct SimplePlayerPanelLayout final : Engine::Layout {
    Field<Image> PlayerAvatarImage{this, "PlayerAvatarImage"}, PlayerFlagImage{this, "PlayerFlagImage"};
    Field<Text> PlayerNameText{this, "PlayerNameText"};
};

struct OverInterstitialScreenLayout final : Engine::Layout {
    template <class T> using One = Field<T>;

    /// For each over that a match can have; their parents are the overs themselves.
    One<std::vector<SceneObject>> PlayerRoundWinObjects{this, "PlayerRoundWinObjects"}, OpponentRoundWinObjects{this, "OpponentRoundWinObjects"};
    One<SceneObject> RoundPanel{this, "RoundPanel"};
    /// Stands on the left while bowlers are picked, on the right for bats, and between them while nothing is to do.
    One<SceneObject> RoundTextPanel{this, "RoundTextPanel"};
    One<Text> OverText{this, "OverText"};
    One<SimplePlayerPanelLayout> PlayerDetailPanel{this, "PlayerDetailPanel"}, OpponentDetailPanel{this, "OpponentDetailPanel"};

    /// Where the cards to pick from lie.
    One<SceneObject> _BowlerSelectPanelObj{this, "_BowlerSelectPanelObj"};
    One<OutlineUIClock> BowlerSelectTimer{this, "BowlerSelectTimer"}, OpponentBowlerSelectTimer{this, "OpponentBowlerSelectTimer"},
        BowlerSelectButtonTimer{this, "BowlerSelectButtonTimer"};
    One<OutlineUIClock> BatterSelectTimer{this, "BatterSelectTimer"}, OpponentBatterSelectTimer{this, "OpponentBatterSelectTimer"},
        BatterSelectTimerButton{this, "BatterSelectTimerButton"};
    One<Engine::Button> PlayerBowlerSelectButton{this, "PlayerBowlerSelectButton"}, PlayerBatterSelectButton{this, "PlayerBatterSelectButton"};

    /// Who meets whom: the player's bowler and the other side's bat, and the other way round.
    One<SceneObject> BowlDuel{this, "BowlDuel"}, BatDuel{this, "BatDuel"};
    /// The duel that is being picked for lies beside the cards, above the button; when both are gone it grows, and the other one joins it.
    One<SceneObject> BesideCards{this, "BesideCards"}, InPlaceOfButton{this, "InPlaceOfButton"}, InPlaceOfCards{this, "InPlaceOfCards"};
    One<SceneObject> Waiting{this, "Waiting"}, NextPick{this, "NextPick"};
    One<SceneObject> _CurrentPlayerBowlerObj{this, "_CurrentPlayerBowlerObj"}, _CurrentPlayerBatObj{this, "_CurrentPlayerBatObj"},
        _CurrentOpponentBowlerObj{this, "_CurrentOpponentBowlerObj"}, _CurrentOpponentBatObj{this, "_CurrentOpponentBatObj"};
    One<BowlerSelectDetailPanelLayout> PlayerBowlerDetailLayout{this, "PlayerBowlerDetailLayout"},
        OpponentBowlerDetailLayout{this, "OpponentBowlerDetailLayout"};
    One<BatSelectDetailPanelLayout> PlayerBatDetailLayout{this, "PlayerBatDetailLayout"}, OpponentBatDetailLayout{this, "OpponentBatDetailLayout"};
    One<UIAnimation> BowlerSelectedAnimation{this, "BowlerSelectedAnimation"}, BatterSelectedAnimation{this, "BatterSelectedAnimation"};
    /// Over the other side's bat, until the player's own is final.
    One<SceneObject> _BlackoutOpponentBatterObj{this, "_BlackoutOpponentBatterObj"};
    /// How much of a duel is the player's, once both cards are known.
    One<SceneObject> PlayerBowlerCompareObject{this, "PlayerBowlerCompareObject"}, PlayerBatterCompareObject{this, "PlayerBatterCompareObject"};
    One<Image> PlayerBowlerFillBar{this, "PlayerBowlerFillBar"}, PlayerBatterFillBar{this, "PlayerBatterFillBar"};

    One<SceneObject> OverPendingTimerObject{this, "OverPendingTimerObject"};
    One<Text> OverPendingTimerText{this, "OverPendingTimerText"};
    One<Image> OverPendingTimerRadialImage{this, "OverPendingTimerRadialImage"};
};

}
