#pragma once
#include "logic/screens/game/game_intro_screen_presenter.h"
#include "view/screens/screen_view.h"
#include "view/ui/game_card_view.h"

namespace View {

struct HeadToHeadIntroScreenLayout final : Engine::Layout {
    template <class T> using One = Engine::Field<T>;
    using Objects = Engine::Field<std::vector<Engine::SceneObject>>;

    One<Engine::Text> PlayerNameText{this, "PlayerNameText"}, OpponentNameText{this, "OpponentNameText"};
    One<Engine::Image> PlayerAvatar{this, "PlayerAvatar"}, OpponentAvatar{this, "OpponentAvatar"};
    One<Engine::Text> PlayerScoreText{this, "PlayerScoreText"}, OpponenetScoreText{this, "OpponenetScoreText"};

    // The four cards of the over, and their styles.
    One<BaseCardLayout> PlayerBowlerCardUICopy{this, "PlayerBowlerCardUICopy"}, OpponentBowlerCardUICopy{this, "OpponentBowlerCardUICopy"},
        PlayerBatterCardUICopy{this, "PlayerBatterCardUICopy"}, OpponentBatterCardUICopy{this, "OpponentBatterCardUICopy"};
    One<Engine::Text> PlayerBowlerStyleUICopy{this, "PlayerBowlerStyleUICopy"}, OpponentBowlerStyleUICopy{this, "OpponentBowlerStyleUICopy"},
        PlayerBatterStyleUICopy{this, "PlayerBatterStyleUICopy"}, OpponentBatterStyleUICopy{this, "OpponentBatterStyleUICopy"};
    One<Engine::Image> PlayerBowlerIconUICopy{this, "PlayerBowlerIconUICopy"}, OpponentBowlerIconUICopy{this, "OpponentBowlerIconUICopy"},
        PlayerBatterIconUICopy{this, "PlayerBatterIconUICopy"}, OpponentBatterIconUICopy{this, "OpponentBatterIconUICopy"};
    /// The player's strength when his bowler faces the opponent's batter, when his batter faces the opponent's bowler, and in total.
    One<Engine::Image> PlayerBowlerFillBar{this, "PlayerBowlerFillBar"}, PlayerBatterFillBar{this, "PlayerBatterFillBar"},
        CombinedFillBar{this, "CombinedFillBar"};

    One<Engine::SceneObject> RoundLabelPanel{this, "RoundLabelPanel"};
    One<Engine::Text> RoundText{this, "RoundText"};
    // Marks for the overs won. There is one group of marks for each length of a match: best of 1, best of 3 and best of 5 overs.
    One<Engine::SceneObject> RoundWonObjectPlayer_BO1{this, "RoundWonObjectPlayer_BO1"},
        RoundWonObjectOpponent_BO1{this, "RoundWonObjectOpponent_BO1"};
    One<Engine::SceneObject> RoundWonObjectPlayer_BO3{this, "RoundWonObjectPlayer_BO3"},
        RoundWonObjectOpponent_BO3{this, "RoundWonObjectOpponent_BO3"};
    One<Engine::SceneObject> RoundWonObjectPlayer_BO5{this, "RoundWonObjectPlayer_BO5"},
        RoundWonObjectOpponent_BO5{this, "RoundWonObjectOpponent_BO5"};
    Objects playerRoundWinObjects_BO1{this, "playerRoundWinObjects_BO1"}, opponentRoundWinObjects_B01{this, "opponentRoundWinObjects_B01"};
    Objects playerRoundWinObjects_BO3{this, "playerRoundWinObjects_BO3"}, opponentRoundWinObjects_B03{this, "opponentRoundWinObjects_B03"};
    Objects playerRoundWinObjects_BO5{this, "playerRoundWinObjects_BO5"}, opponentRoundWinObjects_B05{this, "opponentRoundWinObjects_B05"};
};

/// The intro before each over of a match between two players.
class HeadToheadGameIntroScreenView final : public SectionScreenView<Logic::GameSection, Logic::GameScreenModel>, public Logic::IGameIntroScreenView {
public:
    explicit HeadToheadGameIntroScreenView(Logic::GameSection& section) : SectionScreenView(section, "Head To Head Game Intro Screen View") {}
    void EnteredScreen() override;

protected:
    Tech::AssetKey TemplateKey() const override;
    void PostLoad() override;

private:
    void showOver();
    void showPlayers();
    void showCards();

    Engine::Handle<HeadToHeadIntroScreenLayout> _layout;
    Ref<GameCardView> _opponentBowlerCard, _playerBowlerCard, _opponentBatterCard, _playerBatterCard;
};

namespace GameIntroScreenViewFactory {
/// Creates the screen for the kind of match in `LobbyScreenModel`.
Ref<Logic::IGameIntroScreenView> Create(Logic::GameSection& section);
}

}
