#pragma once

namespace Logic {

struct CampaignLevelsData;

/// The kit bags of a campaign. The player wins one kit bag for each level of the campaign. He reaches a level with a certain number of runs.
namespace CampaignPrize {
/// Gives the player the kit bag of `level`, and queues it for the reward screen. Call this only if `CampaignDataModel::OwesBag` is true. After the
/// reward screen, the campaign's map opens, or the main menu if the campaign has ended and he has received all his kit bags.
void Give(const CampaignLevelsData& level);
}

}
