#pragma once
#include "generated/assets/asset_keys.h"
#include "logic/game/player_score.h"
#include "view/core/wendrock_scope.h"
#include "view/screens/game/match_summary_layouts.h"

namespace View {

/// The page of one over: its balls, its bowlers and batters, and how their cards compared.
class MatchSummaryOverPanelView final : public WendrockPhysical {
public:
    struct Card {
        std::uint32_t ID = 0, Level = 1;
    };
    /// The score and the cards of one side.
    struct Side {
        const Logic::PlayerScore& Score;
        Card Bowler, Batter;
    };

    explicit MatchSummaryOverPanelView(Tech::Scope& scope) : WendrockPhysical(scope, "Match summary over") {}

    /// `isBrokenOff`: the match ended early in this over, so "X" is shown instead of the loser's runs.
    void SetupOver(std::uint32_t overNumber, const Side& player, const Side& opponent, bool isBrokenOff);

private:
    MatchSummaryOverPanelView(const MatchSummaryOverPanelView&) = default;
    template <class T, class... A> friend Tech::Ref<T> Tech::Flow::New(A&&...);

    Tech::AssetKey TemplateKey() const override { return Generated::_Assets::_Menus::GameTarvel::MatchSummaryOver; }
    void PostInstantiate() override;
    void setupSide(const MatchSummaryOverPanelLayout::Side& parts, const Side& side, std::uint32_t overNumber, bool isBrokenOff);

    Engine::Handle<MatchSummaryOverPanelLayout> _layout;
};

}
