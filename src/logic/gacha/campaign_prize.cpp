/*
 * Draws the contents of a level's kit bag, gives them to the player together with the step in his
 * campaign progress, and queues them for the reward screen. Reminders and analytics follow once
 * the bag has been given.
 */
#include "logic/gacha/campaign_prize.h"
#include "engine/core/app.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/instant_box.h"
#include "logic/meta/meta_data.h"
#include "logic/notifications/campaign_reminders.h"

namespace Logic::CampaignPrize {

void Give(const CampaignLevelsData& level) {
    const auto progress = Saved<CampaignDataModel>();
    const auto campaign = progress->GetPlayersCampaign();
    const int stadium = StadiumsDataModel::PlayerLevel();
    const auto opened = InstantBox::Draw({GachaFactory::CreateGacha(level.RewardBoxType, stadium, level.RewardBoxSkin)}, stadium);
    std::string name = level.Name();
    // A level named "Cup 2 A" gives "Campaign_Bag_Cup_2_A".
    std::ranges::replace(name, ' ', '_');
    InstantBox::Give(opened, "Campaign_Bag_" + name, [&] {
        progress->UnlockNextCampaignReward(level.CampaignIndex);
        progress->ResetLastMatchRuns();
    });
    // Must be asked after the bag was given, when it no longer counts as owed. Example: if an
    // ended campaign owes two bags, the first leads back to the campaign's map, the second to the
    // main menu.
    const bool isOver = !progress->OwesBag() && campaign != CampaignDataModel::GetCurrentActiveCampaign();
    InstantBox::Queue(opened, isOver ? FrontEndScreenType::MainMenu : FrontEndScreenType::Campaign);
    Engine::App::Guard([&] { CampaignReminders::Schedule(); });
    AnalyticsUtility::LogCampaignRewardOpen(static_cast<int>(level.CampaignId), Engine::NameOf(level.RewardBoxType));
}

}
