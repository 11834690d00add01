/*
 * Numbers the pop-ups. Presenters return the number as their `ScreenID`, and `PopUps` passes it to
 * the screen factory to create the matching presenter.
 */
#pragma once
#include "engine/core/names.h"
#include <cstdint>

namespace Logic {

enum class PopUpScreenType : std::int32_t {
    OK = 0,
    OKError = 1,
    YesNo = 2,
    Go = 3,
    Flag = 4,
    StoreSoftCurrency = 5,
    ForceToStore = 6,
    TryAgain = 7,
    NetworkWaiting = 8,
    ProfileSelect = 9,
    NetworkConnection = 10,
    FeedbackForm = 11,
    DeleteInformation = 12,
    Waiting = 13,
    FriendsStats = 14,
    Bundle = 15,
    Gacha = 16,
    LeaguesLadderPlaceChange = 17,
    PendingTransaction = 18,
    PurchaseConfirmation = 19,
    NetworkConnectionBackground = 20,
    MatchReconciliation = 21,
    SoftUpdate = 22,
    Campaign = 23,
    GameRetired = 24,
    FreeRewards = 25,
    UserMigration = 26
};

}

/* Repeats the enumerators in the same order, so extend both lists together. `PopUps` uses
   `Engine::NameOf` to name pop-ups in its warnings. */
NAMES_OF(Logic::PopUpScreenType, OK, OKError, YesNo, Go, Flag, StoreSoftCurrency, ForceToStore, TryAgain, NetworkWaiting, ProfileSelect,
         NetworkConnection, FeedbackForm, DeleteInformation, Waiting, FriendsStats, Bundle, Gacha, LeaguesLadderPlaceChange,
         PendingTransaction, PurchaseConfirmation, NetworkConnectionBackground, MatchReconciliation, SoftUpdate, Campaign, GameRetired,
         FreeRewards, UserMigration);
