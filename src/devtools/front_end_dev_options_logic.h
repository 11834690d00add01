#pragma once
#include "engine/core/event.h"
#include "logic/networking/front_end_dev_options_logic.h"

namespace Logic {
enum class ConsumableType : std::int32_t;
}

namespace DevTools {

/// Changes the player's data and the developer settings. A function saves the data only if its comment says so. Other changes are written with the
/// next save.
struct FrontEndDevOptionsLogic : Logic::FrontEndDevOptionsLogic {
    static inline bool IsAppPaused = false;
    /// No code listens to this event yet.
    static inline Engine::Event<bool> OnPaused;
    static inline std::string TrophiesString = "0";

    static void AddConsumable(Logic::ConsumableType type, int amount);
    static void ResetCurrency();
    /// Sets the player's trophies to the number in `TrophiesString` and distributes them to the stadiums in order. The remaining stadiums keep their
    /// old trophies, so call `ResetStadiums` first.
    static void AdjustTrophies();
    /// Adds the trophies that the player still needs to unlock the next stadium, and saves the data.
    static void UnlockNextStadium();
    static void FillStadiums();
    static void ResetStadiums();
    static void AddStadiumTrophies();

    static void SpeedUpFreeGacha();
    static void AddCardsToAll();
    static void MaxAllCards();
    static void AddToRandomCard();
    /// Makes all free rewards available again, and saves the data.
    static void ResetDailyRewards();

    static void ToggleBG();
    static void UnPause() { OnPaused.Raise(false); }
    static void ForceBotBowler(std::uint32_t bowlerID);
    static void GotoPlayerProfile();

    static void ShowInterstitial();
    static void ShowRewarded();
    static void SetNotification();
    static void CanncelAllNotification();
    static void ClearAllNotifications();

    /// Adds rewards to the screen that reveals them, but doesn't give them to the player.
    static void TestBundle();
    // The three possible results of a league's week.
    static void TestPromotionEnd() { endWeek(5, 4); }
    static void TestRelegationEnd() { endWeek(4, 5); }
    static void TestEvens() { endWeek(4, 4); }

private:
    static void endWeek(std::uint32_t league, std::uint32_t previousLeague);
    static void setupRewards();
};

}
