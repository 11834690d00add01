#pragma once
#include "logic/screens/presenters/front_end_presenters.h"
#include "view/screens/leagues/global_leaderboard_screen_view.h"
#include "view/screens/leagues/league_screen_view.h"
#include "view/screens/screen_view.h"
#include "view/ui/on_screen_tips_popup_screen_view.h"

namespace View {

struct SocialLeaderboardScreenLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    Part<GlobalLeaderboardScreenLayout> GlobalLayout{this, "GlobalLayout"};
    Part<LeaguesScreenLayout> LeagueLayout{this, "LeagueLayout"};
    Part<Engine::Button> GlobalButton{this, "GlobalButton"}, LeagueButton{this, "LeagueButton"};
    /// The highlights of the two buttons.
    Part<Engine::SceneObject> GlobalButtonActive{this, "GlobalButtonActive"}, LeagueButtonActive{this, "LeagueButtonActive"};
    // Positions of the global leaderboard's rows. `YFriendPanelsSeperation`: distance between two rows; negative, because the rows go downwards.
    // `YFriendPanelsOffset` and `HeaderPlayerPanelOffset` increase the space above the first row.
    Part<float> YFriendPanelsOffset{this, "YFriendPanelsOffset", 0.f}, YFriendPanelsSeperation{this, "YFriendPanelsSeperation", -138.f},
        HeaderPlayerPanelOffset{this, "HeaderPlayerPanelOffset", 0.f};
    Part<Engine::SceneObject> OnlineHeader{this, "OnlineHeader", Engine::Optional};
    Part<std::vector<OnScreenTipsPopupLayout>> onScreenTipsLayouts{this, "onScreenTipsLayouts", Engine::Optional};
};

/// Two tabs: the player's weekly league, and the global leaderboard. The screen always opens with the league.
class SocialLeaderboardScreenView final : public SectionScreenView<Logic::FrontEndSection, Logic::SocialLeaderboardScreenModel>,
                                          public Logic::ISocialLeaderboardScreenView {
public:
    explicit SocialLeaderboardScreenView(Logic::FrontEndSection& section);

    Ref<GlobalLeaderboardScreenView> GlobalView;
    Ref<LeagueScreenView> LeagueView;

    void UpdateGlobalLeaderboard() override { GlobalView->UpdateGlobalLeaderboard(); }

private:
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::_Menus::Leaderboards::SocialLeaderboardScreen; }
    void Start() override;
    void CreatePhysicals() override;
    void PostLoad() override;
    void EnteredScreen() override;
    void showLeague();
    void showWorld();
    /// Highlights a tab. 0: league, 1: global leaderboard, other values: no tab.
    void setSelectedButton(int index);
};

}
