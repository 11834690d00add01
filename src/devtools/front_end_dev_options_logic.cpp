/*
 * Carries out the developer menu's actions on the player's live models, the wallet, the screens
 * and the app's services. Trophies are held in two places, as a balance in the wallet and as the
 * amount earned in each stadium, so the functions that change them have to deal with both. Most
 * functions leave saving to the code they call; UnlockNextStadium starts a save itself. The league
 * functions depend on each other: endWeek prepares the league model that setupRewards then reads.
 */
#include "devtools/front_end_dev_options_logic.h"
#include "engine/core/text.h"
#include "framework/services/ad_manager.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/game/ball/batting_dev_tools.h"
#include "logic/meta/meta_data.h"
#include "logic/meta/spread_sheet_data.h"
#include "logic/notifications/local_notifications.h"
#include "logic/screens/models/gacha_rewards_screen_model.h"
#include "tech/general/random.h"

namespace DevTools {

using namespace Logic;

namespace {

constexpr int ManyCopies = 15861; // enough for the highest level of every card

ConsumableManager& wallet() { return *Globals::ConsumablesManager; }

/// Sets a balance to 0, in several steps if it doesn't fit into an `int`.
void takeAll(ConsumableType type) {
    // A balance of 3,000,000,000 takes two steps: 2,147,483,647 and then 852,516,353. The balance
    // is read again before each step, and the loop ends when it is 0.
    while (const auto balance = wallet().GetConsumableAmount(type)) {
        const auto step = static_cast<int>(std::min<std::int64_t>(balance, std::numeric_limits<int>::max()));
        wallet().SubtractConsumable(type, step);
    }
}

// Returns a reference into the saved list, so assigning to it changes the model. Ids start at 1
// and the list at 0; at throws if the list has no entry for the stadium.
int& earnedAt(const Stadium& stadium) { return Saved<StadiumsDataModel>()->EarnedTrophiesForStadiums.at(stadium.ID - 1); }

void addToAll(int copies) {
    const auto cards = Saved<CardsDataModel>();
    // Leaves out cards without a category and the event batter.
    for (const auto& card : MetaData::Instance->AllCardCharacterData)
        if (card->CardCategory != CardCharacterCategory::None && card->ID != CardsDataModel::EventBatter) cards->AddCards(card->ID, copies);
}

}

void FrontEndDevOptionsLogic::AddConsumable(ConsumableType type, int amount) { wallet().AddConsumable(type, amount, true); }

void FrontEndDevOptionsLogic::ResetCurrency() {
    takeAll(ConsumableType::SoftCurrency);
    takeAll(ConsumableType::HardCurrency);
}

// ---- trophies

void FrontEndDevOptionsLogic::AdjustTrophies() {
    const auto wanted = Engine::ParseInt(TrophiesString);
    // Checked before anything changes, so invalid text leaves the trophies as they are.
    if (!wanted || !std::in_range<std::int32_t>(*wanted)) return Tech::Log::Error("Invalid Trophies String");
    takeAll(ConsumableType::Trophies);
    auto left = *wanted;
    // Fills the stadiums one after the other. With 250 trophies and maxima of 100 and 200, the
    // first gets 100 and the second the remaining 150.
    for (const auto& stadium : MetaData::Instance->AllStadiums) {
        if (left <= 0) break;
        earnedAt(*stadium) = static_cast<int>(std::min<std::int64_t>(left, stadium->MaxTrophies));
        left -= stadium->MaxTrophies;
    }
    wallet().AddConsumable(ConsumableType::Trophies, static_cast<int>(*wanted), true);
}

void FrontEndDevOptionsLogic::UnlockNextStadium() {
    const auto stadiums = Saved<StadiumsDataModel>();
    const int highest = stadiums->HighestStadiumOrderUnlocked;
    const auto next = MetaData::Instance->StadiumAt(highest + 1);
    // The player is already at the last stadium.
    if (!next) return;
    // 0 if the player already has enough trophies, for example after `FillStadiums`
    const int missing = std::max(0, static_cast<int>(next->TrophyUnlock) - wallet().GetTrophiesAmount());
    // The missing trophies count as earned in the current highest stadium. If the next one needs
    // 300 and the wallet has 240, both get 60. WasStadiumUnlocked comes after both changes, as in
    // the other functions that award trophies.
    earnedAt(*MetaData::Instance->StadiumAt(highest)) += missing;
    wallet().AddConsumable(ConsumableType::Trophies, missing, true);
    stadiums->WasStadiumUnlocked();
    Globals::RemotePlayerData->SaveAsync();
}

// The wallet is emptied first, so that it ends up with exactly the sum of the maxima of the active
// stadiums. Inactive stadiums are skipped in both places.
void FrontEndDevOptionsLogic::FillStadiums() {
    takeAll(ConsumableType::Trophies);
    for (const auto& stadium : MetaData::Instance->AllStadiums) {
        if (!stadium->StadiumActive) continue;
        const int most = static_cast<int>(stadium->MaxTrophies);
        earnedAt(*stadium) = most;
        wallet().AddConsumable(ConsumableType::Trophies, most, true);
    }
}

void FrontEndDevOptionsLogic::ResetStadiums() {
    takeAll(ConsumableType::Trophies);
    Saved<StadiumsDataModel>()->ResetStadiums();
}

void FrontEndDevOptionsLogic::AddStadiumTrophies() {
    const auto stadiums = Saved<StadiumsDataModel>();
    // Simulates a victory in the first stadium without a stake. The returned amount goes to the
    // wallet.
    const int won = stadiums->AddVictoryTrophiesForStadium(*MetaData::Instance->AllStadiums.front(), 0);
    wallet().AddConsumable(ConsumableType::Trophies, won, true);
    stadiums->WasStadiumUnlocked();
}

// ---- bags, cards and rewards

void FrontEndDevOptionsLogic::SpeedUpFreeGacha() { Saved<GachaDataModel>()->SpeedUpFreeGachaTime(10); }
void FrontEndDevOptionsLogic::AddCardsToAll() { addToAll(1); }
void FrontEndDevOptionsLogic::MaxAllCards() { addToAll(ManyCopies); }
void FrontEndDevOptionsLogic::AddToRandomCard() {
    Saved<CardsDataModel>()->AddCards(Tech::Random::RandomItem(MetaData::Instance->AllCardCharacterData)->ID, 10);
}
void FrontEndDevOptionsLogic::ResetDailyRewards() { Saved<DailyRewardsDataModel>()->ResetFreeRewardsTimers(); }

void FrontEndDevOptionsLogic::TestBundle() {
    Globals::ScreenModels->GetDataModel<GachaRewardsScreenModel>()->GachaOpeningRewards.push_back({100, 100, {{1, 2}, {5, 5}}});
}

void FrontEndDevOptionsLogic::endWeek(std::uint32_t league, std::uint32_t previousLeague) {
    const auto leagues = Saved<LeagueDataModel>();
    // The leagues must be set before setupRewards, which opens the reward screen.
    leagues->LeagueID = league;
    leagues->PreviousWeekLeagueID = previousLeague;
    setupRewards();
}

void FrontEndDevOptionsLogic::setupRewards() {
    GotoFrontEndScreen(FrontEndScreenType::LeagueReward);
    const auto leagues = Saved<LeagueDataModel>();
    const auto prize = leagues->GetRewardBox(static_cast<int>(leagues->PreviousWeekPlace));
    // Without a prize for last week's place, the screen is open but gets no bag.
    if (!prize) return;
    const auto screen = Globals::ScreenModels->GetDataModel<GachaRewardsScreenModel>();
    // An empty box, whose id isn't used, instead of the prize, because this only tests the screens.
    screen->GachaOpeningRewards.push_back(GachaFactory::GetRewards(Box(20), StadiumsDataModel::PlayerLevel(), *Saved<CardsDataModel>()));
    screen->GachaOpenings.push_back({prize->ID});
    Globals::ScreenModels->GetDataModel<LeagueRewardScreenModel>()->GachaOpening = {prize->ID};
}

// ---- the app and its services

void FrontEndDevOptionsLogic::ToggleBG() {
    // Listeners receive the new state as the argument, while IsAppPaused keeps the old one until
    // they have returned.
    OnPaused.Raise(!IsAppPaused);
    IsAppPaused = !IsAppPaused;
}

void FrontEndDevOptionsLogic::ForceBotBowler(std::uint32_t bowlerID) { BattingDevTools::ForcedBotBowlerID = bowlerID; }
void FrontEndDevOptionsLogic::GotoPlayerProfile() { GotoFrontEndScreen(FrontEndScreenType::PlayerProfileDisplay); }

void FrontEndDevOptionsLogic::ShowInterstitial() {
    Globals::AdsManager->ShowInterstital(AdPlacementUtility::GetPlacmentString(AdPlacementTypes::TestInterstitial), false,
                                         OrvaneFramework::DisplayAdTypes::FromGame);
}

void FrontEndDevOptionsLogic::ShowRewarded() {
    // Static, because the ad can finish long after this function has returned, and the listener
    // must still exist then.
    static struct : Engine::Listener {
        void Listen() {
            On(Globals::AdsManager->OnSuccessfulRewardedVideoShow, [] { Tech::Log::Info("Ad Successful"); });
        }
    } viewer;
    Globals::AdsManager->ShowRewardedAd(AdPlacementUtility::GetPlacmentString(AdPlacementTypes::TestRewarded));
    viewer.Listen(); // after the call, which removes all listeners
}

void FrontEndDevOptionsLogic::SetNotification() {
    Globals::LocalNotificationHandler->SetNotification(100, Engine::TimeSpan::FromSeconds(10), "Test", "This is a test", {1, 1, 1, 1});
}
void FrontEndDevOptionsLogic::CanncelAllNotification() { Globals::LocalNotificationHandler->CancelAll(); }
void FrontEndDevOptionsLogic::ClearAllNotifications() { Globals::LocalNotificationHandler->ClearAll(); }

}
