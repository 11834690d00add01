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
    void showLevels(std::size_t achieved, bool canBePressed);
    void showPlayer(std::size_t place, int runs);
    void showTimeLeft();
    void layPaths();
    void drawWay(std::size_t done, float progress);
    void scrollTo(std::size_t place);

    // Buttons.
    void openBreakoutBox(std::size_t place);
    void openCampaignInfoPopup();
    void onPlayButtonPressed();

    // The reward sequence.
    /// true: blocks all touches on the map and the tabs, while a bag is given.
    void lock(bool isLocked);
    Routine rewardSequence();
    void giveReward(const Logic::CampaignLevelsData& level);

    Ref<Logic::CampaignData> _campaign; // null: no campaign is running
    Levels _levels;
    std::size_t _done = 0; // number of milestones that are drawn as reached
    float _progress = 0;   // progress from the last milestone to the next one, 0..1
    Engine::Vector2 _laidFor;
    std::uint64_t _boxOpenedIn = 0; // number of the frame in which the details of a bag were opened
    Ref<Tech::Coroutine> _reward;
    Ref<Tech::Transient> _announcement; // deleted when the announcement has loaded
};

}
