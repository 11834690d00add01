#include "logic/gacha/limited_attempt_prize.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/gacha_rewards_screen_model.h"

namespace Logic {

void LimitedAttemptPrize::Give(FrontEndScreenType next) {
    const auto attempts = Globals::RemotePlayerData->GetDataModel<LimitedAttemptDataModel>();
    auto event = attempts->GetCurrentActiveLimitedAttemptData();
    if (!event) event = attempts->GetLastActiveLimitedAttemptData();
    const auto earned = attempts->RewardIDReadyToCollect;
    if (!event) attempts->RewardIDReadyToCollect = 0; // its table is gone
    if (!event || earned == 0) return;

    const auto cards = Globals::RemotePlayerData->GetDataModel<CardsDataModel>();
    const int level = StadiumsDataModel::PlayerLevel();
    const std::array types{event->RewardBox1, event->RewardBox2, event->RewardBox3, event->RewardBox4, event->RewardBox5};
    const auto screen = Globals::ScreenModels->GetDataModel<GachaRewardsScreenModel>();
    std::vector<Ref<Box>> boxes;
    for (std::size_t i = 0; i < std::min<std::size_t>(earned, types.size()); ++i) {
        const auto bag = GachaFactory::CreateGacha(types[i], level, *cards);
        screen->GachaOpenings.push_back(bag);
        boxes.push_back(MetaData::Instance->Boxes.At(bag.BoxID));
    }
    const auto rewards = GachaFactory::GetCombinedRewards(boxes, level, *cards);
    attempts->RewardIDReadyToCollect = 0;
    GachaRewardsData::GiveRewards(rewards, "Limited_Attempt_Bag_" + Engine::NameOf(boxes.back()->BoxType), true, "");
    screen->GachaOpeningRewards.push_back(rewards);
    screen->FromScreen = next;
    Globals::RemotePlayerData->SaveAsync();
}

}
