/*
 * Switches the mark and its objects to suit a campaign.
 */
#include "view/ui/campaign_mark.h"
#include "engine/scene/template.h"

namespace View {

static const Engine::Components::Known<CampaignMarkLayout> knownCampaignMarkLayout("CampaignMarkLayout");

void CampaignMarkLayout::Show(const Logic::CampaignData* campaign) const {
    Object().SetActive(campaign != nullptr);
    if (!campaign) return;
    // Sets both states, so an object shown for an earlier campaign is hidden again.
    for (const auto& mark : *CampaignTrophyObjects) mark->sceneObjectReference->SetActive(mark->Fits(*campaign));
}

}
