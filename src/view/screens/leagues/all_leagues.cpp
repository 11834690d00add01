/*
 * Fills the league list from the meta data and marks the player's own row. Rows and leagues are
 * matched by position, so the panels must be in the order of the league data.
 */
#include "view/screens/leagues/all_leagues.h"
#include "engine/ui/rect.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/league_data_model.h"
#include "logic/meta/meta_data.h"
#include "tech/general/log.h"
#include "view/core/game_globals.h"
#include "view/ui/avatar.h"
#include "view/ui/league_sprite_manager.h"
#include <cmath>
#include <fmt/format.h>

namespace View::AllLeagues {

static const Engine::Components::Known<IndividualLeaguePanelLayout> knownIndividualLeaguePanelLayout("IndividualLeaguePanelLayout");

std::string BonusOf(const Logic::LeagueData& league) { return fmt::format("+{:.6g}%", league.Bonus * 100); }

void FillNames(const Panels& panels) {
    const auto& leagues = Logic::MetaData::Instance->AllLeagueData;
    for (std::size_t i = 0; i < panels.size(); ++i) {
        const auto& panel = *panels[i];
        // Surplus rows are hidden: with 5 leagues and 7 rows, the last two disappear.
        panel.Object().SetActive(i < leagues.size());
        if (i >= leagues.size()) continue;
        panel.ProfilePicture->Object().SetActive(false);
        panel.ProfileParent->SetActive(false);
        if (panel.Icon.Exists()) panel.Icon->SetPicture(GameGlobals::LeagueSpriteManager->GetLeagueSprite(static_cast<int>(leagues[i]->ID)));
        if (panel.Bonus.Exists()) panel.Bonus->SetValue(BonusOf(*leagues[i]));
        panel.LeagueNameText->SetValue(leagues[i]->Name());
    }
}

void Fill(const Panels& panels) {
    // Must come first, since it hides the profile image in every row it fills, including the
    // player's.
    FillNames(panels);
    const auto own = PanelOfPlayer(panels);
    if (!own) return;
    own->ProfilePicture->SetPicture(OwnFace());
    own->ProfilePicture->Object().SetActive(true);
    own->ProfileParent->SetActive(true);
}

Engine::Handle<IndividualLeaguePanelLayout> PanelOfPlayer(const Panels& panels) {
    const auto league = Logic::Saved<Logic::LeagueDataModel>()->LeagueID;
    // League IDs start at 1, so league 1 is row 0. An ID of 0 is rejected before the subtraction
    // could wrap around.
    if (league >= 1 && league <= panels.size()) return panels[league - 1];
    Tech::Log::Error("Couldn't Find Individual League Panel");
    return {};
}

float ScrollTo(const IndividualLeaguePanelLayout& panel, const Engine::SceneObject& content) {
    constexpr float Above = 1.2f; // distance from the row's middle to the upper edge of the visible area, in rows
    const float height = Engine::Rect::Of(content).Size().Y, scale = content.LocalScale().Y;
    // Never below 0, so content shorter than its parent doesn't scroll and the clamp's limits stay
    // in order.
    const float lowest = std::max(height * scale - Engine::Rect::Of(content.Parent()).Size().Y, 0.f);
    const auto& rung = Engine::Rect::Of(panel.Object());
    // With height 1000, scale 1, rows of 100 and a row at 200, this gives 300 - 120 = 180.
    return std::clamp((std::abs(rung.AnchoredPosition().Y - height / 2) - Above * rung.Size().Y) * scale, 0.f, lowest);
}

}
