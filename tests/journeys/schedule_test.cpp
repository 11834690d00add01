/*
 * Checks that the schedules of campaigns, events and offers overlap when a test game reaches the
 * menu, a state on which helpers that take the active event or the first offer on sale depend.
 */
#include "engine/core/app.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/meta/meta_data.h"
#include "tests/journeys/game_fixture.h"

TEST_F(GameTest, ACampaignAnEventAndFourOffersAreActiveAtTheDefaultStartTime) {
    StartInMenu();
    EXPECT_TRUE(Logic::CampaignDataModel::IsCampaignActive());
    EXPECT_TRUE(Logic::Saved<Logic::LimitedAttemptDataModel>()->GetCurrentActiveLimitedAttemptData());
    EXPECT_EQ(std::ranges::count_if(Logic::MetaData::Instance->AllSpecialOffers, [](const auto& offer) { return offer->IsForSale(); }), 4);
}
