/*
 * Applies the developer options to the player's data and the server choice. `PreLoad` hands the
 * tutorial skip to `PlayerDataBoot` and can delete the save files, while `PostLoad` can take over
 * another player's save and then sets the server options. `SkipTutorial` does the same skip on
 * demand, but also adds a gacha.
 */
#include "view/core/developer_hooks.h"
#include "logic/core/globals.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/remote/other_save.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/networking/front_end_dev_options_logic.h"
#include "logic/startup/player_data_boot.h"
#include "view/core/game_globals.h"
#include "view/core/quenbar_debug.h"

namespace View::DeveloperHooks {

using Logic::Globals;

/// Returns true if this call has skipped the tutorial.
static bool skipTutorial() {
    const auto& options = *GameGlobals::Debug;
    if (!options.DisableTutorial) return false;
    const auto onBoarding = Logic::Saved<Logic::OnBoardingDataModel>();
    const bool isNew = !onBoarding->IsOnBoardingComplete();
    if (isNew) {
        // A player who left after his first match already has an id. Another request would create a second id, which is never used.
        if (!Logic::ThisPhone()->HasPlayerID()) Globals::AssignPlayerIDDoRemoteSaveGlobals(false);
        onBoarding->UpdateOnBoardingState(Logic::OnBoardingStates::Tutorial_Complete, false, true);
    }
    // Applied even if the tutorial was already complete, so each call sets the count again. 0
    // keeps the saved count.
    if (options.PresetMatchNumber > 0) Logic::Saved<Logic::StatsDataModel>()->TotalMatches = options.PresetMatchNumber;
    return isNew;
}

void PreLoad() {
    Logic::PlayerDataBoot::SkipTutorial = [] { skipTutorial(); };
    if (GameGlobals::Debug->ResetSaveDataOnStart) Logic::PlayerDataBoot::DeleteFiles();
}

Engine::Routine PostLoad() {
    const auto& options = *GameGlobals::Debug;
    if (options.OverridePlayerID) {
        const auto reply = Logic::RemoteSave().LoadMigrationDataAsync(options.PlayerIDToSet, false);
        co_await reply;
        // The data is read only after a successful reply. Otherwise `other` is null, the current
        // player stays, and the server options below are still set.
        const auto other = reply->Value.Result == Logic::RemoteDataResult::Success ? Logic::OtherSave::Read(reply->Value.JsonData) : nullptr;
        if (other && other->Take()) Globals::RemotePlayerData->Update();
    }
    if (options.IgnoreRemoteConfigServer) Logic::FrontEndDevOptionsLogic::ServerType = options.DefaultServerType;
    Logic::FrontEndDevOptionsLogic::Matchmaking = options.Matchmaking;
    Logic::ServerFactory::CustomServerIPAddress = options.CustomServerIPAddress;
}

void SkipTutorial() {
    // The result guards against a second gacha: a player whose onboarding was already complete
    // gets none.
    if (skipTutorial()) Globals::GachasManager->GachaSlotManager->AddOnBoardingGacha(1);
}

}
