#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace Logic {
struct LeagueData;
}

namespace View {

/// A row in the list of all leagues.
struct IndividualLeaguePanelLayout : Engine::Layout {
    Engine::Field<Engine::Image> ProfilePicture{this, "ProfilePicture"};
    /// Shown only in the row of the player's league.
    Engine::Field<Engine::SceneObject> ProfileParent{this, "ProfileParent"};
    Engine::Field<Engine::Image> Icon{this, "Icon", Engine::Optional};
    Engine::Field<Engine::Text> Bonus{this, "Bonus", Engine::Optional}, LeagueNameText{this, "LeagueNameText"};
};

/// Fills the list of all leagues. `Panels` contains its rows, beginning with the lowest league.
namespace AllLeagues {
using Panels = std::vector<Engine::Handle<IndividualLeaguePanelLayout>>;
void Fill(const Panels& panels);
/// Returns the league's bonus, as shown to players: +20%.
std::string BonusOf(const Logic::LeagueData& league);
/// Fills the rows without the player's profile image, which `Fill` shows in the row of his league.
void FillNames(const Panels& panels);
/// Returns the row of the player's league. If there is no such row, logs an error and returns an empty handle.
Engine::Handle<IndividualLeaguePanelLayout> PanelOfPlayer(const Panels& panels);
/// Returns the scroll position at which `content` shows this row.
float ScrollTo(const IndividualLeaguePanelLayout& panel, const Engine::SceneObject& content);
}

}
