#pragma once
#include "logic/screens/menu/campaign_presenters.h"
#include "view/screens/menu/campaign_layouts.h"
#include "view/screens/screen_view.h"

namespace Logic {
struct CampaignData;
}

namespace View {

/// Shows the campaign's map. If the player has reached a new milestone, his runs count up to it and its bag opens. Each visit opens at most one bag.
class CampaignScreenView final : public SectionScreenView<Logic::FrontEndSection, Logic::CampaignScreenModel>, public Logic::ICampaignScreenView {
public:
    explicit CampaignScreenView(Logic::FrontEndSection& section) : SectionScreenView(section, "CampaignScreenView") {}

private:
    using Levels = std::vector<Ref<Logic::CampaignLevelsData>>;

    Routine LoadAllContent() override;
    void PostLoad() override;
    Tech::AssetKey TemplateKey() const override;
    void EnteredScreen() override;
    void ExitedScreen() override;
    void HandleInput() override;

    // The map.
    const Logic::CampaignTeamPictures& picturesOf(const Logic::CampaignLevelsData& level, const char* where) const;
    /// Returns the runs needed for the milestone before `place`; 0 for the first milestone.
    int runsBefore(std::size_t place) const;
    /// Returns the progress from the milestone before `place` to the one at `place`, from 0.
    float progressTo(std::size_t place, int runs) const;
    void fitHeight(float aboveLast);
    void showLevels();
    void showPlayer(int runs);
    void showTimeLeft();
    void leaveEndedCampaign();
    void layPaths();
    void drawWay();
    void scrollTo(std::size_t place);

    // Buttons.
    void openBreakoutBox(std::size_t place);
    void openCampaignInfoPopup();
    void onPlayButtonPressed();

    // The reward sequence.
    /// true: blocks all touches on the map and the tabs, while a bag is given.
    void lock(bool isLocked);
    Routine rewardSequence();
    void showRuns(int runs);

    Ref<Logic::CampaignData> _campaign; // null: no campaign is running
    Levels _levels;
    std::size_t _done = 0; // number of milestones that are drawn as reached
    float _progress = 0;   // progress from the last milestone to the next one, 0..1
    Engine::Vector2 _laidFor; // position of the first milestone when the paths were last drawn
    std::uint64_t _boxOpenedIn = 0; // number of the frame in which the details of a bag were opened
    Ref<Tech::Coroutine> _reward; // null: no bag is given during this visit
    Tech::Link<Tech::Transient> _announcement; // exists while the announcement loads
};

}
