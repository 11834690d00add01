#pragma once
#include "logic/gacha/free_gacha_manager.h"
#include "logic/gacha/gacha_slot_manager.h"
#include "logic/gacha/rounds_gacha_manager.h"

namespace Logic {

/// All boxes of the player. Exists for the whole run, but its managers are replaced when the saved data is, so don't keep them. They are updated only
/// while the front end is shown.
class GachaManager : public Tech::Flow::Service {
public:
    /// Slots or rounds have changed and must be saved.
    static inline Engine::Event<> GachaChanged;
    /// The managers were replaced.
    Engine::Event<> GachaRefreshed;

    Ref<Logic::GachaSlotManager> GachaSlotManager;
    Ref<Logic::FreeGachaManager> FreeGachaManager;
    Ref<Logic::RoundsGachaManager> RoundsGachaManager;
    Ref<Logic::GachaDataModel> GachaDataModel;

    GachaManager() : Service("GachaManager") {}
    void Update() override;
    /// Updates all managers, to find boxes that have become ready.
    void Count();

protected:
    void Start() override;

private:
    void listenToStore();
    void refresh();
    void setUpGachaManagers();
    void setGachaNotifications(bool paused);

    Ref<Engine::Line> _roundsLine;
};

}
