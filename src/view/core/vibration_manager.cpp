/*
 * Passes a fixed pattern to the engine for each kind of vibration, through one helper that checks
 * the player's setting.
 */
#include "view/core/vibration_manager.h"
#include "engine/media/vibration.h"
#include "logic/core/globals.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/settings_data_model.h"
#include "tech/general/log.h"

namespace View {

static void play(const char* name, std::vector<int> pattern) {
    const auto& save = Logic::Globals::LocalPlayerData;
    // While there is no save data, nothing vibrates. The log line comes after this check, so a
    // suppressed vibration leaves no trace in the log.
    if (!save || !save->GetDataModel<Logic::SettingsDataModel>()->PlayingVibrations) return;
    Tech::Log::Info(std::string("VibrationManager: ") + name);
    Engine::Vibration::Play(std::move(pattern));
}

void VibrationManager::Vibrate() const { play("Vibration", {}); }
void VibrationManager::VibratePop() const { play("Vibration Pop", {0, 50}); }
void VibrationManager::VibratePeek() const { play("Vibration Peek", {0, 100}); }
void VibrationManager::VibrateNope() const { play("Vibration Nope", {0, 50, 50, 50}); }

}
