#pragma once
#include "engine/core/event.h"
#include "logic/core/front_end_dev_options_logic.h"

namespace Logic {
enum class ConsumableType : std::int32_t;
}

namespace DevTools {

/// What developers change of the player's data, and their switches. Only where it says so is it saved; else the next save takes it along.
struct FrontEndDevOptionsLogic : Logic::FrontEndDevOptionsLogic {
    static inline bool IsAppPaused = false;
    /// Nobody listens yet.
    static inline Engine::Event<bool> OnPaused;
    static inline std::string TrophiesString = "0";

    static void AddConsumable(Logic::ConsumableType type, int amount);
    static void ResetCurrency();
    /// To the number in `TrophiesString`, given out to the stadiums in order.
    static void AdjustTrophies();
    /// Just enough trophies for it. Saves.
    static void UnlockNextStadium();
    static void FillStadiums();
    static void ResetStadiums();
    static void AddStadiumTrophies();

    static void SpeedUpFreeGacha();
    static void AddCardsToAll();
    static void MaxAllCards();
    static void AddToRandomCard();
    /// Saves.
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

    /// Something to reveal; nothing of it is the player's.
    static void TestBundle();
    // The three ends of a league's week.
    static void TestPromotionEnd() { endWeek(5, 4); }
    static void TestRelegationEnd() { endWeek(4, 5); }
    static void TestEvens() { endWeek(4, 4); }

private:
    static void endWeek(std::uint32_t league, std::uint32_t previousLeague);
    static void setupRewards();
};

}
