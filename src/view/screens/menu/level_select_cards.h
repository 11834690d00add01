#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "logic/meta/records/stadium.h"
#include "view/screens/menu/carousel.h"
#include "view/ui/campaign_mark.h"
#include "view/ui/on_screen_tips_popup_screen_view.h"
#include "view/ui/sprite_lists.h"

namespace Logic {
struct LimitedAttemptData;
}

namespace View {

using Engine::Button;
using Engine::Image;
using Engine::Text;

struct LevelSelectCarouselLayout : Engine::Layout {
    using Part = Field<Engine::SceneObject>;

    // Parts for a stadium.
    Part StandardSceneObject{this, "StandardSceneObject"};
    Field<Image> TitleImage{this, "TitleImage"};
    Field<Text> TitleText{this, "TitleText"}, StadiumTitleText{this, "StadiumTitleText"};
    Field<Image> TrophyCapFill{this, "TrophyCapFill"};
    Field<Text> TrophyCapText{this, "TrophyCapText"};
    Part TrophyWinObject{this, "TrophyWinObject"}, TrophyLoseObject{this, "TrophyLoseObject"};
    Field<Text> TrophyWinText{this, "TrophyWinText"}, TrophyLoseText{this, "TrophyLoseText"};
    Part MaxedTrophiesSceneObject{this, "MaxedTrophiesSceneObject"};
    Field<Text> SoftWinText{this, "SoftWinText"}, SoftEntryText{this, "SoftEntryText"};
    Part LockedSceneObject{this, "LockedSceneObject"}, UnlockedSceneObject{this, "UnlockedSceneObject"};
    Field<Text> TrophiesNeededToUnlockText{this, "TrophiesNeededToUnlockText"};
    Part RevealObject{this, "RevealObject"};
    /// Shown when the first stadium is presented whose matches have no mark that shows the player when to tap.
    Part NoLineObject{this, "NoLineObject"};
    Part OneCrownPanel{this, "OneCrownPanel"}, TwoCrownPanel{this, "TwoCrownPanel"}, ThreeCrownPanel{this, "ThreeCrownPanel"};
    Field<Button> LevelSelectButton{this, "LevelSelectButton"};
    Field<CampaignMarkLayout> ParentCampaignObject{this, "ParentCampaignObject"};
    Field<std::vector<OnScreenTipsPopupLayout>> onScreenTipsLayouts{this, "onScreenTipsLayouts"};
    // Parts for an event.
    Part LimitedAttemptSceneObject{this, "LimitedAttemptSceneObject"};
    Part LimitedAttemptActiveSceneObject{this, "LimitedAttemptActiveSceneObject"},
        LimitedAttemptPreviewSceneObject{this, "LimitedAttemptPreviewSceneObject"};
    Field<Image> BowlerImage{this, "BowlerImage"}, PrizeImage{this, "PrizeImage"};
    Part FreeSceneObject{this, "FreeSceneObject"};
    Field<Text> CountdownText{this, "CountdownText"}, PreviewCountdownText{this, "PreviewCountdownText"}, CardsEarnedText{this, "CardsEarnedText"};
    /// The numbers of rare and epic cards in the event's bags. Hidden if they are 0.
    Field<Text> RareCardsText{this, "RareCardsText"}, EpicCardsText{this, "EpicCardsText"};
    Field<Text> BowlerLevelText{this, "BowlerLevelText"};
    Field<Button> LimitedAttemptsSelectButton{this, "LimitedAttemptsSelectButton"};
    // Shown on cards that aren't in the middle, where numbers and buttons would be cut off.
    Field<Image> GroundImage{this, "GroundImage"};
    Part GroundLock{this, "GroundLock"}, EventAside{this, "EventAside"};
    /// Fills the empty space to the left of the first stadium.
    Part BeforeFirst{this, "BeforeFirst"};
};

/// A card on the stadium selection screen: a stadium, or the current or next event.
class LevelSelectCarouselItemView final : public CarouselItemView {
public:
    /// `title`, `ground`: images of the stadium; null for the event's card.
    LevelSelectCarouselItemView(Tech::Scope& scope, Ref<CarouselView> carousel, Ref<Engine::Sprite> title, Ref<Engine::Sprite> ground)
        : CarouselItemView(scope, std::move(carousel)), _title(std::move(title)), _ground(std::move(ground)) {}

    Event<> SelectLevelButtonPressed;

    void ShowStadium(const Logic::Stadium& stadium);
    /// Hides the card if there is no event.
    void ShowEvent();
    void SetReveal(bool isShown) { parts().RevealObject->SetActive(isShown); }

private:
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::_Miscellaneous::Carousel::LevelSelectCarouselItem; }
    void PostInstantiate() override;
    void Update() override;
    LevelSelectCarouselLayout& parts() const;
    void showTrophies(const Logic::Stadium& stadium);
    void showPrize(const Logic::LimitedAttemptData& event);
    void showCountdown();

    const Ref<Engine::Sprite> _title, _ground;
    bool _showsEvent = false;
};

/// Starts a match at the card's stadium, or opens the event's menu.
class LevelSelectCarouselItemPresenter final : public CarouselItemPresenter {
public:
    /// `stadium`: null for the event's card.
    LevelSelectCarouselItemPresenter(Ref<LevelSelectCarouselItemView> view, Ref<Logic::Stadium> stadium);

    const Ref<Logic::Stadium> Stadium;

    void SelectItem() override;
    void EnteredScreen() override;
    void SetReveal(bool isShown) { _view->SetReveal(isShown); }

private:
    void goToLobby();
    void loadScene();

    const Ref<LevelSelectCarouselItemView> _view;
};

}
