#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace Logic {
struct LeagueData;
}

namespace View {

/// A rung of the ladder of all leagues.
struct IndividualLeaguePanelLayout : Engine::Layout {
    Engine::Field<Engine::Image> ProfilePicture{this, "ProfilePicture"};
    /// Marks the player's own.
    Engine::Field<Engine::SceneObject> ProfileParent{this, "ProfileParent"};
    /// The shield.
    Engine::Field<Engine::Image> Icon{this, "Icon", Engine::Optional};
    Engine::Field<Engine::Text> Bonus{this, "Bonus", Engine::Optional}, LeagueNameText{this, "LeagueNameText"};
};

/// All leagues, the first in front, with the player's picture in his own.
namespace AllLeagues {
using Panels = std::vector<Engine::Handle<IndividualLeaguePanelLayout>>;
void Fill(const Panels& panels);
/// As it reads everywhere: +20%.
std::string BonusOf(const Logic::LeagueData& league);
/// The same without him.
void FillNames(const Panels& panels);
/// None, and a line in the log: there is none for his league.
Engine::Handle<IndividualLeaguePanelLayout> PanelOfPlayer(const Panels& panels);
/// How far `content` scrolls up to show the player's rung.
float ScrollTo(const IndividualLeaguePanelLayout& panel, const Engine::SceneObject& content);
}

}
