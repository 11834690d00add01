#include "logic/account/process_deep_link_manager.h"
#include "engine/core/app.h"
#include "engine/core/text.h"
#include "logic/account/account_change.h"
#include "logic/account/remote_user_migration.h"
#include "logic/core/build_info.h"
#include "logic/core/edition_settings.h"
#include "logic/core/globals.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/popups/account_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"

namespace Logic {

using Tech::Log::Error;
using EditionSettings::Which;

// milliseconds: the standard edition replies to a link after this time, and the partner edition waits this long for the reply
static constexpr int TimeToAnswer = 500;
static constexpr float LongestWaitForSave = 5; // seconds

/// Returns "migration" for "scheme://migration?id", and an empty text if `link` isn't a link.
static std::string hostOf(const std::string& link) {
    const auto start = link.find("://");
    if (start == link.npos || start == 0) return "";
    return Engine::ToLower(link.substr(start + 3, link.find_first_of("/?#", start + 3) - start - 3));
}

static bool isPlainID(const std::string& text) {
    return text.size() <= 64 && text.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-") == text.npos;
}

void ProcessDeepLinkManager::Initialise() {
    if (!_deeplinkURL.empty()) return;
    _deeplinkURL = "[none]";
    On(Engine::App::LinkOpened, &ProcessDeepLinkManager::onDeepLinkActivated);
    if (const auto& link = Engine::App::LaunchLink()) onDeepLinkActivated(*link);
}

void ProcessDeepLinkManager::onDeepLinkActivated(const std::string& url) {
    Error("Deep link found!");
    _deeplinkURL = url;
    DeepLinkExists = true;
    if (hostOf(url) != "migration" || !IsMoveOn()) return;
    if (!BuildInfo::IsKesuBuild()) {
        NewCoroutine(answerOtherEdition());
        return;
    }
    Error("Migration deep link!");
    const auto pieces = Engine::Split(url, '?');
    if (pieces.size() < 2) return;
    if (!pieces[1].empty() && pieces[1] != LocalPlayerDataModel::NoPlayerID) {
        if (isPlainID(pieces[1])) PlayerID = pieces[1];
        return;
    }
    On(Globals::PopUps->GetPopup<UserMigrationPopUpScreenPresenter>()->Arrived, [](const Ref<UserMigrationPopUpScreenPresenter>& popUp) {
        if (!popUp) return;
        popUp->SetFailedPopup();
        Globals::PopUps->ShowInFront(popUp);
    });
}

Tech::Routine ProcessDeepLinkManager::answerOtherEdition() {
    co_await Engine::Milliseconds(TimeToAnswer);
    OpenDeepLinkToNewApp();
}

void ProcessDeepLinkManager::OpenDeepLinkToNewApp() {
    if (!_leaving || _leaving->IsDeleted()) _leaving = NewCoroutine(sendAndLeave());
}

Tech::Routine ProcessDeepLinkManager::sendAndLeave() {
    while (RemoteSave().IsUnsent()) {
        const auto save = Globals::RemotePlayerData->SaveAsync();
        const auto patience = NewTimerInSeconds(LongestWaitForSave);
        while (!save->IsDeleted() && !patience->IsDeleted()) co_await Tech::NextFrame();
        if (!RemoteSave().IsBehind()) break;
        // The web service has a save of this player from another device. He must first choose between the two saves, because otherwise the save of
        // this device wouldn't be moved. `LoadAsync` asks him now if the pop-up `GameRetired` is open, otherwise `RemoteDataBackgroundLoader` asks
        // him later.
        if (!Globals::PopUps->IsShowing(PopUpScreenType::GameRetired)) co_return;
        co_await EndOf(Globals::RemotePlayerData->LoadAsync());
        if (RemoteSave().IsBehind()) co_return;
    }
    const auto player = ThisPhone();
    const auto scheme = EditionSettings::LinkScheme(BuildInfo::IsKesuBuild() ? Which::Running : Which::Other);
    Engine::App::OpenUrl(player->HasPlayerID() ? scheme + "migration?" + player->PlayerID : scheme);
}

void ProcessDeepLinkManager::OpenDeepLinkToOldApp() {
    PlayerID.clear(); // Ignores earlier links: any app can send a link, to make the player continue with another person's save.
    NewCoroutine(hold());
    Engine::App::OpenUrl(EditionSettings::LinkScheme(BuildInfo::IsKesuBuild() ? Which::Other : Which::Running) + "migration");
}

/// Waits for the link with which the other edition replies. This app is suspended while the other edition is in the foreground, so the waiting time
/// begins when this app returns.
Tech::Routine ProcessDeepLinkManager::hold() {
    const AccountChange change;
    DeepLinkProcessRunning.Raise(true);
    co_await Engine::Milliseconds(TimeToAnswer);
    if (DeepLinkExists && !PlayerID.empty()) {
        const auto check = NewCoroutine(RemoteUserMigration::DeepLinkMigrationCheck(PlayerID));
        co_await EndOf(check); // `EndOf`, because an exception must not leave the loading screen open
    }
    DeepLinkProcessRunning.Raise(false);
}

bool ProcessDeepLinkManager::IsMoveOn() { return Saved<PlayerDataModel>()->Migrated || MetaData::Instance->ParsedConstantData->MigrationActive; }

bool ProcessDeepLinkManager::OtherAppInstalled() const {
    const auto& id = EditionSettings::ApplicationID(Which::Other);
    if (!Engine::App::IsInstalled(id)) return false;
    Error("Package standard found: " + id);
    return true;
}

}
