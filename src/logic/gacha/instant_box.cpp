/*
 * Chooses the contents of kit bags, gives them to the player and hands them to the reward screen.
 * `Draw` returns an `Opened`, which the caller passes to `Give` and then to `Queue` or `Show`, so
 * the player sees the same contents that he gets.
 */
#include "logic/gacha/instant_box.h"
#include "engine/core/app.h"
#include "logic/core/navigation.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/gacha_rewards_screen_model.h"

namespace Logic::InstantBox {

Opened Draw(std::vector<GachaData> bags, int level) {
    const auto cards = Saved<CardsDataModel>();
    std::vector<Ref<Box>> rows;
    for (const auto& bag : bags) rows.push_back(MetaData::Instance->Boxes.At(bag.BoxID));
    // The first bag decides for the whole list: if it is a starter box, only `rows[0]` is opened.
    // An empty list throws here.
    const bool isFirst = rows.at(0)->BoxType == BoxTypes::Starter;
    const auto rewards = isFirst ? GachaFactory::OpenStarterGacha(*rows[0], 0, *cards) : GachaFactory::GetCombinedRewards(rows, level, *cards);
    return {std::move(bags), rewards};
}

Opened Draw(BoxTypes type, int level) { return Draw({GachaFactory::CreateGacha(type, level, *Saved<CardsDataModel>())}, level); }

PlayerDataFuture Give(const Opened& opened, const std::string& analyticsBoxName, const std::function<void()>& mark, const std::string& placement) {
    Engine::App::Guard(mark);
    Engine::App::Guard([&] { GachaRewardsData::GiveRewards(opened.Rewards, analyticsBoxName, true, placement); });
    return Globals::RemotePlayerData->SaveAsync(); // save before a screen opens, because otherwise a reload of the save could remove the reward
}

void Queue(const Opened& opened, FrontEndScreenType next) {
    const auto screen = Globals::ScreenModels->GetDataModel<GachaRewardsScreenModel>();
    // Three bags opened together add three entries to `GachaOpenings`, but only one combined entry
    // to `GachaOpeningRewards`.
    screen->GachaOpenings.insert(screen->GachaOpenings.end(), opened.Bags.begin(), opened.Bags.end());
    screen->GachaOpeningRewards.push_back(opened.Rewards);
    screen->FromScreen = next;
}

void Show(const Opened& opened, FrontEndScreenType next) {
    Queue(opened, next);
    GotoFrontEndScreen(FrontEndScreenType::GachaReward);
}

}
