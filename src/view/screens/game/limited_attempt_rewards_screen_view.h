#pragma once
#include "engine/ui/button.h"
#include "logic/screens/game/games_rewards_screen_presenter.h"
#include "view/screens/screen_view.h"
#include "view/ui/game_card_view.h"

namespace View {

struct LimitedAttemptRewardsScreenLayout final : Engine::Layout {
    template <class T> using One = Engine::Field<T>;
    template <class T> using List = Engine::Field<std::vector<T>>;
    using Object = One<Engine::SceneObject>;

    One<Engine::Text> FinalPlayerScore{this, "FinalPlayerScore"}, HighestScoreText{this, "HighestScoreText"};
    Object HiScorePanel{this, "HiScorePanel"};
    One<BaseCardLayout> BowlerCardLayout{this, "BowlerCardLayout"};
    One<Engine::Button> ContinueButton{this, "ContinueButton"};
    /// One of these texts is shown as the title.
    Object NoPrizeText{this, "NoPrizeText"}, FirstPrizeText{this, "FirstPrizeText"}, BestPrizeText{this, "BestPrizeText"};
    // Each list has one element for each target.
    List<Engine::Text> RequiredScoreTexts{this, "RequiredScoreTexts"};
    List<Engine::Image> PrizeImages{this, "PrizeImages"};
    List<Engine::SceneObject> KitJuiceObjects{this, "KitJuiceObjects"};
};

/// The result of an attempt at an event: its runs, and the bags won.
class LimitedAttemptRewardsScreenView final : public SectionScreenView<Logic::GameSection, Logic::GameScreenModel>,
                                              public Logic::IGameRewardsScreenView {
public:
    explicit LimitedAttemptRewardsScreenView(Logic::GameSection& section) : SectionScreenView(section, "LimitedAttemptRewardsScreenView") {}

    void SetActive(bool active) override;
    void SetupPlayerUI(const Logic::PlayerData& player, const Logic::PlayerData& opponent, int startingTrophies) override;
    // These functions do nothing: the only rewards of an event are its bags, which `SetupPlayerUI` shows.
    void SetupPlayerResultUI(bool, int, int) override {}
    void SetupRewardsScreenUI(std::uint32_t, int) override {}
    void DoEndOfGameAnimation(float) override {}
    void SetGachaSkin(const Logic::Box&, bool) override {}

private:
    Tech::AssetKey TemplateKey() const override;
    void PostLoad() override;
    void Update() override;

    Ref<GameCardView> _bowlerCard;
};
}
