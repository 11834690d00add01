#pragma once
#include "logic/data/base_save_player_data.h"
#include "logic/gacha/gacha_data.h"
#include "logic/gacha/gacha_rewards_data.h"
#include "logic/screens/screen_types.h"

namespace Logic {

enum class BoxTypes : std::int32_t;

/// Opens kit bags from any source: draws the contents, gives them to the player, and shows them:
///
///     const auto opened = InstantBox::Draw(BoxTypes::Bag1, StadiumsDataModel::PlayerLevel());
///     InstantBox::Give(opened, "Bag_Free", [&] { boxes->OpenFreeBox(minutes); });
///     InstantBox::Show(opened);
namespace InstantBox {
struct Opened {
    std::vector<GachaData> Bags;
    GachaRewardsData Rewards;
};

// `Draw` changes no data, and throws if a bag can't be drawn. Call it before the player pays.
/// Draws several bags as one.
Opened Draw(std::vector<GachaData> bags, int level);
Opened Draw(BoxTypes type, int level);

/// Gives the contents to the player, and saves. `mark`: notes in the player's data that he has received the bag. If `mark` or the giving throws, the
/// other is still done, because an unmarked bag would be given again; the exception is written to the console. Returns the save, for callers that
/// wait for it.
PlayerDataFuture Give(const Opened& opened, const std::string& analyticsBoxName, const std::function<void()>& mark = [] {},
                      const std::string& placement = "");

/// Adds the bags to the reward screen's queue. The caller opens the screen. `next`: the screen that follows.
void Queue(const Opened& opened, FrontEndScreenType next = FrontEndScreenType::MainMenu);
/// Like `Queue`, and opens the normal reward screen.
void Show(const Opened& opened, FrontEndScreenType next = FrontEndScreenType::MainMenu);
}

}
