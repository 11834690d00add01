#pragma once
#include "engine/scene/layout.h"
#include "logic/meta/records/events.h"

namespace View {

/// An object of a template that is shown for one campaign. A repeated campaign gets a new id each time, so it is identified by its name. `elementID`
/// is used only if `elementName` is empty.
struct SceneObjectByID : Engine::Record {
    Engine::Field<int> elementID{this, "elementID", 0};
    Engine::Field<std::string> elementName{this, "elementName", ""};
    Engine::Field<Engine::SceneObject> sceneObjectReference{this, "sceneObjectReference"};

    bool Fits(const Logic::CampaignData& campaign) const {
        return elementName->empty() ? static_cast<std::uint32_t>(*elementID) == campaign.ID : *elementName == campaign.Name;
    }
};

/// A flag in the colour of a campaign. On the cards of stadiums and after a match, it shows that the runs count for this campaign.
struct CampaignMarkLayout : Engine::Layout {
    Engine::Field<std::vector<SceneObjectByID>> CampaignTrophyObjects{this, "CampaignTrophyObjects"};

    /// Null: hides the mark.
    void Show(const Logic::CampaignData* campaign) const;
};

}
