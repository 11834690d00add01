#pragma once

namespace Logic {

struct CampaignLevelsData;

/// The bag of each level of a campaign, for the runs that it takes.
namespace CampaignPrize {
/// Only while the player's `CampaignDataModel` owes it. The bags' screen shows it next, and leads back to the map as long as there is one.
void Give(const CampaignLevelsData& level);
}

}
