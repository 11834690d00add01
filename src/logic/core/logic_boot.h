#pragma once
// What the view side hands to the start of the logic side.
#include "framework/screens/screen.h"
#include "framework/services/ad_manager.h"
#include "framework/services/analytics_manager.h"
#include "framework/services/friend_manager.h"
#include "framework/services/push_notifications.h"
#include "framework/services/user_login_manager.h"
#include "logic/core/globals.h"
#include "logic/core/local_notifications.h"
#include "logic/core/on_app_pause_utility.h"
#include "logic/core/purchase_manager.h"
#include "logic/core/remote_config_manager.h"
#include "logic/core/scene_pop_ups.h"

namespace Logic {

/// What the view side brings.
struct Globals::Settings {
    Engine::Ref<OrvaneFramework::IAnalyticsFactory> AnalyticsFactory;
    Engine::Ref<IPurchaseManager> PurchaseManager;
    Engine::Ref<OrvaneFramework::IScreenFactory> PopUpsFactory;
    Engine::Ref<IRemoteConfigFactory> RemoteConfigFactory;
    Engine::Ref<OrvaneFramework::IUserLoginFactory> UserLoginFactory;
    Engine::Ref<OrvaneFramework::IFriendsHandlerFactory> FriendHandlerFactory; // for a list of friends; no screen has one yet
    Engine::Ref<OrvaneFramework::AdManager> AdsHandler;
    Engine::Ref<OrvaneFramework::IPushNotificationFactory> PushNotificationFactory;
    Engine::Ref<ILocalNotificationHandler> NotificationHandler;
    Engine::Ref<IOnAppPauseUtility> OnAppPauseUtility;
    Engine::Ref<BaseRemoteConfigManager> RemoteConfigManager;
};

/// The standard edition closes one day. Tells so, and leads to the partner's edition; over when the player may go on here.
Engine::Routine CheckForMigrationOption();

}
