#pragma once
#include "logic/data/base_save_player_data.h"
#include "logic/gacha/gacha_data.h"
#include "logic/gacha/gacha_rewards_data.h"
#include "logic/screens/screen_types.h"

namespace Logic {

enum class BoxTypes : std::int32_t;

/// How what is in a kit bag becomes the player's, wherever the bag comes from. First it is drawn, then given, then shown:
///
///     const auto opened = InstantBox::Draw(BoxTypes::Bag1, StadiumsDataModel::PlayerLevel());
///     InstantBox::Give(opened, "Bag_Free", [&] { boxes->OpenFreeBox(minutes); });
///     InstantBox::Show(opened);
namespace InstantBox {
struct Opened {
    std::vector<GachaData> Bags;
    GachaRewardsData Rewards;
};

// Nothing changes here, and what can't be drawn is an error: draw before anything is paid.
/// Several bags are drawn as one.
Opened Draw(std::vector<GachaData> bags, int level);
Opened Draw(BoxTypes type, int level);

/// `mark` notes in the player's data that he has had the bag, and one save holds both. Each is done though the other fails, because a bag
/// without its mark comes again; the console tells what went wrong, and the player sees what he has got. The save is for who waits for it.
PlayerDataFuture Give(const Opened& opened, const std::string& analyticsBoxName, const std::function<void()>& mark = [] {},
                      const std::string& placement = "");

/// For the bags' screen, whichever the caller opens. From there the player goes on to `next`.
void Queue(const Opened& opened, FrontEndScreenType next = FrontEndScreenType::MainMenu);
/// The same, and opens the screen for ordinary bags.
void Show(const Opened& opened, FrontEndScreenType next = FrontEndScreenType::MainMenu);
}

}
