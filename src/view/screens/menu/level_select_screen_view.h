#pragma once
#include "logic/screens/menu/menu_presenters.h"
#include "view/screens/menu/daily_reward_ad_watch_view.h"
#include "view/screens/menu/level_select_cards.h"
#include "view/screens/screen_view.h"

namespace View {

struct LevelSelectScreenLayout : Engine::Layout {
    Field<Button> BackButton{this, "BackButton"};
    Field<Engine::SceneObject> CarouselContainer{this, "CarouselContainer"};
    Field<DailyRewardAdWatchLayout> DailyRewardLayout{this, "DailyRewardLayout"};
    /// Covers the screen while a new stadium is presented. A touch ends the presentation.
    Field<Button> RevealBlockerObject{this, "RevealBlockerObject"};
    Field<Button> SocialButton{this, "SocialButton"};
    Field<Engine::SceneObject> LimitedAttemptPanel{this, "LimitedAttemptPanel"};
    Field<Button> LimitedAttemptButton{this, "LimitedAttemptButton"};
};

/// Lets the player choose a stadium or the event.
class LevelSelectScreenView final : public SectionScreenView<Logic::FrontEndSection, Logic::LevelSelectScreenModel>,
                                    public Logic::ILevelSelectScreenView {
public:
    explicit LevelSelectScreenView(Logic::FrontEndSection& section) : SectionScreenView(section, "LevelSelectScreenView") {}

    void EndOfReveal() override;

private:
    using Card = Ref<LevelSelectCarouselItemPresenter>;

    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::_Menus::LevelSelect::LevelSelectScreen; }
    Routine LoadAllContent() override;
    void CreatePhysicals() override;
    void PostLoad() override;
    void EnteredScreen() override;
    void ExitedScreen() override;
    void HandleInput() override;

    /// `stadium`: null for the event's card.
    void addCard(const Ref<CarouselView>& strip, const Ref<Logic::Stadium>& stadium);
    Card cardOf(std::uint32_t stadiumID) const;
    /// Shows the cards of all stadiums. If there is an event, its card is to the right of `middle`.
    void arrange(const Card& middle);
    Routine reveal(Card card);

    Ref<CarouselDisplaySettings> _settings;
    Ref<CarouselPresenter> _carousel;
    std::vector<Card> _cards; // the last card is for the event
    Engine::Ref<Logic::LimitedAttemptData> _event, _nextEvent; // the running and the next event at the last update of the event's card
    Ref<Tech::Timer> _revealTime;
    Ref<Tech::Coroutine> _reveal;
};
}
