#pragma once
#include "view/screens/game/pick_layouts.h"
#include "view/ui/outline_ui_clock.h"
#include "view/ui/ui_animation.h"

namespace View {

/// Name, avatar and flag of a player, in a corner of the screen.
struct SimplePlayerPanelLayout final : Engine::Layout {
    Field<Image> PlayerAvatarImage{this, "PlayerAvatarImage"}, PlayerFlagImage{this, "PlayerFlagImage"};
    Field<Text> PlayerNameText{this, "PlayerNameText"};
};

struct OverInterstitialScreenLayout final : Engine::Layout {
    template <class T> using One = Field<T>;

    /// The marks of overs won, one for each over that a match can have. The parent of a mark is hidden if the match has fewer overs.
    One<std::vector<SceneObject>> PlayerRoundWinObjects{this, "PlayerRoundWinObjects"}, OpponentRoundWinObjects{this, "OpponentRoundWinObjects"};
    One<SceneObject> RoundPanel{this, "RoundPanel"};
    /// A light behind the icon of the current pick: on the left for bowlers, on the right for batters. Otherwise hidden behind the number of the
    /// round.
    One<SceneObject> RoundTextPanel{this, "RoundTextPanel"};
    One<Text> OverText{this, "OverText"};
    One<SimplePlayerPanelLayout> PlayerDetailPanel{this, "PlayerDetailPanel"}, OpponentDetailPanel{this, "OpponentDetailPanel"};

    /// Parent of the cards to pick from.
    One<SceneObject> _BowlerSelectPanelObj{this, "_BowlerSelectPanelObj"};
    One<OutlineUIClock> BowlerSelectTimer{this, "BowlerSelectTimer"}, OpponentBowlerSelectTimer{this, "OpponentBowlerSelectTimer"},
        BowlerSelectButtonTimer{this, "BowlerSelectButtonTimer"};
    One<OutlineUIClock> BatterSelectTimer{this, "BatterSelectTimer"}, OpponentBatterSelectTimer{this, "OpponentBatterSelectTimer"},
        BatterSelectTimerButton{this, "BatterSelectTimerButton"};
    One<Engine::Button> PlayerBowlerSelectButton{this, "PlayerBowlerSelectButton"}, PlayerBatterSelectButton{this, "PlayerBatterSelectButton"};

    /// The duels of the over. `BowlDuel`: the player's bowler against the opponent's batter. `BatDuel`: the player's batter against the opponent's
    /// bowler.
    One<SceneObject> BowlDuel{this, "BowlDuel"}, BatDuel{this, "BatDuel"};
    /// Parents of the duels. During a pick, the duel of the chosen card is beside the cards. After the pick, this duel is in the place of the button,
    /// and the other duel is in the place of the cards.
    One<SceneObject> BesideCards{this, "BesideCards"}, InPlaceOfButton{this, "InPlaceOfButton"}, InPlaceOfCards{this, "InPlaceOfCards"};
    One<SceneObject> Waiting{this, "Waiting"}, NextPick{this, "NextPick"};
    One<SceneObject> _CurrentPlayerBowlerObj{this, "_CurrentPlayerBowlerObj"}, _CurrentPlayerBatObj{this, "_CurrentPlayerBatObj"},
        _CurrentOpponentBowlerObj{this, "_CurrentOpponentBowlerObj"}, _CurrentOpponentBatObj{this, "_CurrentOpponentBatObj"};
    One<BowlerSelectDetailPanelLayout> PlayerBowlerDetailLayout{this, "PlayerBowlerDetailLayout"},
        OpponentBowlerDetailLayout{this, "OpponentBowlerDetailLayout"};
    One<BatSelectDetailPanelLayout> PlayerBatDetailLayout{this, "PlayerBatDetailLayout"}, OpponentBatDetailLayout{this, "OpponentBatDetailLayout"};
    One<UIAnimation> BowlerSelectedAnimation{this, "BowlerSelectedAnimation"}, BatterSelectedAnimation{this, "BatterSelectedAnimation"};
    /// Covers the opponent's batter until the player has picked his own batter.
    One<SceneObject> _BlackoutOpponentBatterObj{this, "_BlackoutOpponentBatterObj"};
    /// The player's strength in a duel, shown when both cards of the duel are known.
    One<SceneObject> PlayerBowlerCompareObject{this, "PlayerBowlerCompareObject"}, PlayerBatterCompareObject{this, "PlayerBatterCompareObject"};
    One<Image> PlayerBowlerFillBar{this, "PlayerBowlerFillBar"}, PlayerBatterFillBar{this, "PlayerBatterFillBar"};

    One<SceneObject> OverPendingTimerObject{this, "OverPendingTimerObject"};
    One<Text> OverPendingTimerText{this, "OverPendingTimerText"};
    One<Image> OverPendingTimerRadialImage{this, "OverPendingTimerRadialImage"};
};

}
