#pragma once
#include "logic/gacha/free_gacha_manager.h"
#include "logic/gacha/gacha_slot_manager.h"
#include "logic/gacha/rounds_gacha_manager.h"

namespace Logic {

/// All boxes of the player. The manager exists until the app ends, but its members are replaced when a save is loaded, so don't keep references to
/// them. `Update` has an effect only while the front end is shown.
class GachaManager : public Tech::Service {
public:
    /// Raised when slots or rounds have changed and must be saved.
    static inline Engine::Event<> GachaChanged;
    /// Raised when the managers below were replaced.
    Engine::Event<> GachaRefreshed;

    Ref<Logic::GachaSlotManager> GachaSlotManager;
    Ref<Logic::FreeGachaManager> FreeGachaManager;
    Ref<Logic::RoundsGachaManager> RoundsGachaManager;
    Ref<Logic::GachaDataModel> GachaDataModel;

    GachaManager() : Service("GachaManager") {}
    void Update() override;
    /// Finds boxes that have become ready, and resets the daily rounds box when the day has ended.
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
