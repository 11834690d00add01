#pragma once

namespace Logic {

struct CampaignLevelsData;

/// The kit bags of a campaign: one for each level, which takes a number of runs.
namespace CampaignPrize {
/// Call it only if `CampaignDataModel::OwesBag`. Queues the bag for the reward screen, which then returns to the campaign's map, or to the main menu
/// if the campaign is over.
void Give(const CampaignLevelsData& level);
}

}
