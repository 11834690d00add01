#pragma once
#include "logic/screens/menu/campaign_presenters.h"
#include "view/screens/menu/campaign_layouts.h"
#include "view/screens/screen_view.h"

namespace Logic {
struct CampaignData;
}

namespace View {

/// Whoever comes with a step that was reached sees his runs climb to it, and its bag opens: one at each visit.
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

    // What is touched.
    void openBreakoutBox(std::size_t place);
    void openCampaignInfoPopup();
    void onPlayButtonPressed();

    // The next bag.
    /// While it is given, nothing else on the map can be touched.
    void lock(bool isLocked);
    Routine rewardSequence();
    void giveReward(const Logic::CampaignLevelsData& level);

    Ref<Logic::CampaignData> _campaign; // none: nothing is on
    Levels _levels;
    std::size_t _done = 0; // levels that were reached
    float _progress = 0;   // 0..1 on the way to the next one
    Engine::Vector2 _laidFor;
    std::uint64_t _boxOpenedIn = 0; // the frame
    Ref<Tech::Coroutine> _reward;
};

}
