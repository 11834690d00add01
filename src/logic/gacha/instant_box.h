#pragma once
#include "logic/data/base_save_player_data.h"
#include "logic/gacha/gacha_data.h"
#include "logic/gacha/gacha_rewards_data.h"
#include "logic/screens/screen_types.h"

namespace Logic {

enum class BoxTypes : std::int32_t;

/// Opens kit bags from any source: chooses the random contents, gives them to the player, and shows them:
///
///     const auto opened = InstantBox::Draw(BoxTypes::Bag1, StadiumsDataModel::PlayerLevel());
///     InstantBox::Give(opened, "Bag_Free", [&] { boxes->OpenFreeBox(minutes); });
///     InstantBox::Show(opened);
namespace InstantBox {
struct Opened {
    std::vector<GachaData> Bags;
    GachaRewardsData Rewards;
};

// `Draw` chooses the random contents without changing any data. Call it before the player pays, because it can throw.
/// Chooses the contents of one or more kit bags, which are opened together.
Opened Draw(std::vector<GachaData> bags, int level);
Opened Draw(BoxTypes type, int level);

/// Gives the contents to the player, and saves. `mark`: stores in the player's data that he has received the kit bag. If `mark` throws, he still gets
/// the contents. If giving them throws, `mark` has already been called, so he can't get the kit bag again. Exceptions are written to the console.
/// Returns the future of the save.
PlayerDataFuture Give(const Opened& opened, const std::string& analyticsBoxName, const std::function<void()>& mark = [] {},
                      const std::string& placement = "");

/// Adds the kit bags to the queue of the reward screen. The caller must open the screen. `next`: the screen that follows the reward screen.
void Queue(const Opened& opened, FrontEndScreenType next = FrontEndScreenType::MainMenu);
/// Adds the kit bags to the queue of the reward screen, and opens this screen.
void Show(const Opened& opened, FrontEndScreenType next = FrontEndScreenType::MainMenu);
}

}
