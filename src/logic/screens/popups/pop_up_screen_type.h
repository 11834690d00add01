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

NAMES_OF(Logic::PopUpScreenType, {Logic::PopUpScreenType::OK, "OK"}, {Logic::PopUpScreenType::OKError, "OKError"},
         {Logic::PopUpScreenType::YesNo, "YesNo"}, {Logic::PopUpScreenType::Go, "Go"}, {Logic::PopUpScreenType::Flag, "Flag"},
         {Logic::PopUpScreenType::StoreSoftCurrency, "StoreSoftCurrency"}, {Logic::PopUpScreenType::ForceToStore, "ForceToStore"},
         {Logic::PopUpScreenType::TryAgain, "TryAgain"}, {Logic::PopUpScreenType::NetworkWaiting, "NetworkWaiting"},
         {Logic::PopUpScreenType::ProfileSelect, "ProfileSelect"}, {Logic::PopUpScreenType::NetworkConnection, "NetworkConnection"},
         {Logic::PopUpScreenType::FeedbackForm, "FeedbackForm"}, {Logic::PopUpScreenType::DeleteInformation, "DeleteInformation"},
         {Logic::PopUpScreenType::Waiting, "Waiting"}, {Logic::PopUpScreenType::FriendsStats, "FriendsStats"},
         {Logic::PopUpScreenType::Bundle, "Bundle"}, {Logic::PopUpScreenType::Gacha, "Gacha"},
         {Logic::PopUpScreenType::LeaguesLadderPlaceChange, "LeaguesLadderPlaceChange"},
         {Logic::PopUpScreenType::PendingTransaction, "PendingTransaction"},
         {Logic::PopUpScreenType::PurchaseConfirmation, "PurchaseConfirmation"},
         {Logic::PopUpScreenType::NetworkConnectionBackground, "NetworkConnectionBackground"},
         {Logic::PopUpScreenType::MatchReconciliation, "MatchReconciliation"}, {Logic::PopUpScreenType::SoftUpdate, "SoftUpdate"},
         {Logic::PopUpScreenType::Campaign, "Campaign"}, {Logic::PopUpScreenType::GameRetired, "GameRetired"},
         {Logic::PopUpScreenType::FreeRewards, "FreeRewards"}, {Logic::PopUpScreenType::UserMigration, "UserMigration"});
