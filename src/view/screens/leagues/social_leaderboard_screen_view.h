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
    /// Their highlights.
    Part<Engine::SceneObject> GlobalButtonActive{this, "GlobalButtonActive"}, LeagueButtonActive{this, "LeagueButtonActive"};
    // Where the world's rows lie: from one to the next, downwards, and what is above the first.
    Part<float> YFriendPanelsOffset{this, "YFriendPanelsOffset", 0.f}, YFriendPanelsSeperation{this, "YFriendPanelsSeperation", -138.f},
        HeaderPlayerPanelOffset{this, "HeaderPlayerPanelOffset", 0.f};
    Part<Engine::SceneObject> OnlineHeader{this, "OnlineHeader", Engine::Optional};
    Part<std::vector<OnScreenTipsPopupLayout>> onScreenTipsLayouts{this, "onScreenTipsLayouts", Engine::Optional};
};

/// The player's league, and the world. Begins with the league each time.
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
    /// 0: the league's tab, 1: the world's, anything else: none.
    void setSelectedButton(int index);
};

}
