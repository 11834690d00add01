#pragma once
// Starts the logic module, with objects from the view module.
#include "framework/screens/screen.h"
#include "framework/services/ad_manager.h"
#include "framework/services/analytics_manager.h"
#include "framework/services/friend_manager.h"
#include "framework/services/push_notifications.h"
#include "framework/services/user_login_manager.h"
#include "logic/core/globals.h"
#include "logic/core/on_app_pause_utility.h"
#include "logic/core/scene_pop_ups.h"
#include "logic/meta/remote_config_manager.h"
#include "logic/notifications/local_notifications.h"
#include "logic/shop/purchase_manager.h"

namespace Logic {

/// Objects that the view module creates for `Globals::LoadAnalytics` and `Globals::LoadAsync`.
struct Globals::Settings {
    Engine::Ref<OrvaneFramework::IAnalyticsFactory> AnalyticsFactory;
    Engine::Ref<IPurchaseManager> PurchaseManager;
    Engine::Ref<OrvaneFramework::IScreenFactory> PopUpsFactory;
    Engine::Ref<IRemoteConfigFactory> RemoteConfigFactory;
    Engine::Ref<OrvaneFramework::IUserLoginFactory> UserLoginFactory;
    Engine::Ref<OrvaneFramework::IFriendsHandlerFactory> FriendHandlerFactory; // not used yet, because no screen shows a list of friends
    Engine::Ref<OrvaneFramework::AdManager> AdsHandler;
    Engine::Ref<OrvaneFramework::IPushNotificationFactory> PushNotificationFactory;
    Engine::Ref<ILocalNotificationHandler> NotificationHandler;
    Engine::Ref<IOnAppPauseUtility> OnAppPauseUtility;
    Engine::Ref<BaseRemoteConfigManager> RemoteConfigManager;
};

/// If players are being moved from the standard edition to the partner edition, or if this player has moved, shows a pop-up that leads to the partner
/// edition, and waits until he closes it. He can't close it if he has moved, or if the standard edition can no longer be played.
Engine::Routine CheckForMigrationOption();

}
