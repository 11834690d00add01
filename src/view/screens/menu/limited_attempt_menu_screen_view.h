#pragma once
#include "engine/ui/button.h"
#include "generated/assets/asset_keys.h"
#include "logic/screens/menu/limited_attempt_menu_presenter.h"
#include "view/screens/screen_view.h"
#include "view/ui/game_card_view.h"

namespace Logic {
struct LimitedAttemptData;
}

namespace View {

struct LimitedAttemptMenuScreenLayout final : Engine::Layout {
    template <class T> using One = Engine::Field<T>;
    template <class T> using List = Engine::Field<std::vector<T>>;
    using Object = One<Engine::SceneObject>;
    using Objects = List<Engine::SceneObject>;

    One<Engine::Text> DescriptionText{this, "DescriptionText"}, HighestScoreText{this, "HighestScoreText"}, CountdownText{this, "CountdownText"};
    Object HighScorePanel{this, "HighScorePanel"};
    /// A note that the event has no mark that shows the player when to tap. Hidden while he has trophies from a stadium without this mark.
    Object NoLineObject{this, "NoLineObject"};
    One<BaseCardLayout> BowlerCardLayout{this, "BowlerCardLayout"};
    // One element for each target score.
    List<Engine::Text> RequiredScoreTexts{this, "RequiredScoreTexts"};
    List<Engine::Image> PrizeImages{this, "PrizeImages"};
    Object PrizesRemainingObject{this, "PrizesRemainingObject"};

    /// Contains the play button. Hidden if the player has no tickets.
    Object AttemptsRemainingPanel{this, "AttemptsRemainingPanel"};
    Object NoAttemptsRemainingPanel{this, "NoAttemptsRemainingPanel"};
    One<Engine::Text> AttemptsRemainingText{this, "AttemptsRemainingText"}, BuyMoreInstructionText{this, "BuyMoreInstructionText"};
    One<Engine::Text> PurchasePriceText_1{this, "PurchasePriceText_1"}, PurchasePriceText_2{this, "PurchasePriceText_2"};
    One<Engine::Text> PurchaseAttemptNumberText_1{this, "PurchaseAttemptNumberText_1"},
        PurchaseAttemptNumberText_2{this, "PurchaseAttemptNumberText_2"};
    One<Engine::Button> PlayButton{this, "PlayButton"}, PurchaseButton_1{this, "PurchaseButton_1"}, PurchaseButton_2{this, "PurchaseButton_2"};

    Object InfoPopupObject{this, "InfoPopupObject"}, PrizesPopupObject{this, "PrizesPopupObject"},
        LimitedAttemptTimedOutPopup{this, "LimitedAttemptTimedOutPopup"};
    One<Engine::Button> GameInfoButton{this, "GameInfoButton"}, CloseInfoPopupButton{this, "CloseInfoPopupButton"},
        PrizeInfoButton{this, "PrizeInfoButton"}, ClosePrizePopupButton{this, "ClosePrizePopupButton"},
        TimeOutConfirmationButton{this, "TimeOutConfirmationButton"};

    // The panel with the prizes. Each list contains one element per bag. For each bag, one of the three parents is shown, depending on the rarity of
    // its best cards.
    List<Engine::Text> PrizePopupRequiredScoreTexts{this, "PrizePopupRequiredScoreTexts"},
        PrizePopupTotalCardsTexts{this, "PrizePopupTotalCardsTexts"};
    List<Engine::Image> PrizePopupImages{this, "PrizePopupImages"};
    Objects PrizePopupCommonOnlyParents{this, "PrizePopupCommonOnlyParents"}, PrizePopupRareOnlyParents{this, "PrizePopupRareOnlyParents"},
        PrizePopupRareEpicParents{this, "PrizePopupRareEpicParents"};
    List<Engine::Text> PrizePopupCommonOnlyCommonTexts{this, "PrizePopupCommonOnlyCommonTexts"},
        PrizePopupRareOnlyRareTexts{this, "PrizePopupRareOnlyRareTexts"}, PrizePopupRareEpicRareTexts{this, "PrizePopupRareEpicRareTexts"},
        PrizePopupRareEpicEpicTexts{this, "PrizePopupRareEpicEpicTexts"};
};

/// The menu of an event: shows the bowler, the prizes and the remaining tickets, and starts an attempt.
class LimitedAttemptMenuScreenView final : public SectionScreenView<Logic::FrontEndSection, Logic::LimitedAttemptMenuScreenModel>,
                                           public Logic::ILimitedAttemptMenuScreenView {
public:
    explicit LimitedAttemptMenuScreenView(Logic::FrontEndSection& section) : SectionScreenView(section, "LimitedAttemptMenuScreenView") {}

private:
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::Menus::LimitedAttemptMenuScreen; }
    void PostLoad() override;
    void EnteredScreen() override;
    void ExitedScreen() override;
    void Update() override;

    /// The event that this screen was opened for; null while it isn't running.
    Ref<Logic::LimitedAttemptData> event() const;
    void showEvent(const Logic::LimitedAttemptData& event);
    void showPrizes(const Logic::LimitedAttemptData& event) const;
    void showOver();
    void showTickets(const Logic::LimitedAttemptData& event) const;
    void openPanel(const Engine::SceneObject& panel);
    void closePanels();
    void play();
    void buy(std::uint32_t number) const;

    Ref<GameCardView> _bowlerCard;
    std::uint32_t _eventID = 0;
    bool _isRunning = false;
    Ref<void> _backKey;
};

}
