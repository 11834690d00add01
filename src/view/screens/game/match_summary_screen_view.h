#pragma once
#include "logic/screens/game/match_summary_screen_presenter.h"
#include "view/screens/game/match_summary_over_panel_view.h"
#include "view/screens/screen_view.h"

namespace View {

/// The match summary: an overview, followed by a page for each over. A swipe turns the page.
class MatchSummaryScreenView final : public SectionScreenView<Logic::GameSection, Logic::GameScreenModel>, public Logic::IMatchSummaryScreenView {
public:
    explicit MatchSummaryScreenView(Logic::GameSection& section) : SectionScreenView(section, "MatchSummaryScreenView") {}

    void SetupMatchSummaryPanel(const Logic::PlayerData& player, const Logic::PlayerData& opponent) override;
    void Update() override;
    /// Page 0 is the overview, page 1 the first over.
    void TurnTo(int page);

private:
    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::_Menus::GameTarvel::MatchSummaryScreen; }
    void CreatePhysicals() override;
    void PostLoad() override;
    void showHeadline(const MatchSummaryScreenLayout::Side& parts, const Logic::PlayerData& player, int trophies) const;
    void addOver(std::uint32_t number, const Logic::PlayerData& player, const Logic::PlayerData& opponent, bool isBrokenOff);
    void showInOverview(std::uint32_t number, const Logic::PlayerScore& player, const Logic::PlayerScore& opponent, bool isBrokenOff,
                        bool hasPage) const;
    void endDrag(const Engine::Pointer& pointer);
    void fitPages();
    /// Returns the position of the row of pages at which the current page is visible.
    Engine::Vector2 placeOfPages() const { return {-_pageWidth * (0.5f + static_cast<float>(_currentIndex)), 0}; }

    Engine::Handle<MatchSummaryScreenLayout> _layout;
    /// The page that is copied for each over.
    Ref<MatchSummaryOverPanelView> _master;
    std::vector<Ref<MatchSummaryOverPanelView>> _pages;
    /// The visible page; 0 is the overview.
    int _currentIndex = 0;
    float _pageWidth = 0;
};

}
