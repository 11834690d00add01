#pragma once
#include "engine/scene/layout.h"
#include "logic/meta/records/events.h"

namespace View {

/// An object of a template and the number for which it is shown. Campaigns come again and again, each time with a new number: their objects
/// go by their name instead.
struct SceneObjectByID : Engine::Record {
    Engine::Field<int> elementID{this, "elementID", 0};
    Engine::Field<std::string> elementName{this, "elementName", ""};
    Engine::Field<Engine::SceneObject> sceneObjectReference{this, "sceneObjectReference"};

    bool Fits(const Logic::CampaignData& campaign) const {
        return elementName->empty() ? static_cast<std::uint32_t>(*elementID) == campaign.ID : *elementName == campaign.Name;
    }
};

/// Tells that runs count for a campaign, with the colours of the one that runs.
struct CampaignMarkLayout : Engine::Layout {
    Engine::Field<std::vector<SceneObjectByID>> CampaignTrophyObjects{this, "CampaignTrophyObjects"};

    /// Hidden when there is none.
    void Show(const Logic::CampaignData* campaign) const;
};

}
