#include "logic/gacha/instant_box.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/gacha_rewards_screen_model.h"

namespace Logic::InstantBox {

Opened Give(BoxTypes type, int level, const std::string& analyticsBoxName, const std::string& placement) {
    const auto cards = Saved<CardsDataModel>();
    const auto box = GachaFactory::CreateGacha(type, level, *cards);
    Opened opened{box, GachaFactory::GetRewards(box.Box(), level, *cards)};
    GachaRewardsData::GiveRewards(opened.Rewards, analyticsBoxName, true, placement);
    return opened;
}

void Show(const Opened& opened, FrontEndScreenType from) {
    const auto screen = Globals::ScreenModels->GetDataModel<GachaRewardsScreenModel>();
    screen->GachaOpenings.push_back(opened.Box);
    screen->GachaOpeningRewards.push_back(opened.Rewards);
    screen->FromScreen = from;
    Globals::RemotePlayerData->SaveAsync(); // before the screen opens: a save that is read back meanwhile must hold it
    GotoFrontEndScreen(FrontEndScreenType::GachaReward);
}

}
