#pragma once
#include "engine/ui/button.h"
#include "generated/assets/asset_keys.h"
#include "logic/screens/presenters/front_end_presenters.h"
#include "view/screens/leagues/all_leagues.h"
#include "view/screens/screen_view.h"
#include "view/ui/league_icon_animation_view.h"
#include <map>

namespace View {

struct LeagueRewardScreenLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    using Thing = Part<Engine::SceneObject>;
    // The panels for the steps of this screen, and the button that ends each step.
    Thing ResultScreen{this, "ResultScreen"}, PromotedScreen{this, "PromotedScreen"}, DemotedScreen{this, "DemotedScreen"},
        SameLeagueScreen{this, "SameLeagueScreen"}, LadderScreen{this, "LadderScreen"};
    Part<Engine::Button> ResultNextButton{this, "ResultNextButton"}, PromotedNextButton{this, "PromotedNextButton"},
        DemotedNextButton{this, "DemotedNextButton"}, SameLeagueNextButton{this, "SameLeagueNextButton"}, LadderNextButton{this, "LadderNextButton"};
    Part<Engine::SkeletalGraphic> LeagueIconAnimation{this, "LeagueIconAnimation"};
    Thing Dusk{this, "Dusk"}; // darkens the background during a relegation
    Part<Engine::Text> ResultText{this, "ResultText"}, LeagueText{this, "LeagueText"};
    Part<Engine::Image> PlayerImage{this, "PlayerImage"};
    /// The list of all leagues, with the highest league at the top. The list scrolls behind the player's profile image.
    Thing IndividualPanelsScroller{this, "IndividualPanelsScroller"};
    Part<float> IndividualPanelYSeperation{this, "IndividualPanelYSeperation", 160.f};
    /// `Ladder`: parent of the list. `OwnPlace`: the player's profile image. Both also move near the top and the bottom of the list, so that no empty
    /// space is visible.
    Thing Ladder{this, "Ladder"}, OwnPlace{this, "OwnPlace"};
    Part<std::vector<IndividualLeaguePanelLayout>> LeaguePanels{this, "LeaguePanels"};
    /// Shows the player's new league after the list has stopped.
    Thing NewLeague{this, "NewLeague"};
    Part<Engine::SkeletalGraphic> NewLeagueIcon{this, "NewLeagueIcon"};
    Part<Engine::Text> NewLeagueName{this, "NewLeagueName"}, NewLeagueBonus{this, "NewLeagueBonus"};
};

/// Shows last week's result: the player's place, his promotion or relegation, and his new league. The prize was already given when this screen opens.
/// The next screen shows it.
class LeagueRewardScreenView final : public SectionScreenView<Logic::FrontEndSection, Logic::LeagueRewardScreenModel>,
                                     public Logic::ILeagueRewardScreenView {
public:
    enum class ScreenStates { Result, Promoted, Demoted, SameLeague, Ladder };

    explicit LeagueRewardScreenView(Logic::FrontEndSection& section) : SectionScreenView(section, "LeagueRewardScreenView") {}

private:
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::Menus::LeagueRewardsScreen; }
    void PostLoad() override;
    void EnteredScreen() override;
    void show(ScreenStates state);
    void leaveResult();
    void goToLadder();
    void leaveLadder();
    Routine scrollLadder();
    void showNewLeague();

    std::map<ScreenStates, Engine::SceneObject> _screens;
    std::optional<LeagueIconAnimationView> _icon, _newIcon;
};
}
