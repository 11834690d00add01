#pragma once
#include "logic/gacha/free_gacha_manager.h"
#include "logic/gacha/gacha_slot_manager.h"
#include "logic/gacha/rounds_gacha_manager.h"

namespace Logic {

/// All boxes of the player. One for the whole run; its managers are made anew when the saved data is replaced, so ask for them each time.
/// They are stepped only while the front end is shown.
class GachaManager : public Tech::Flow::Service {
public:
    /// Slots or rounds changed: time to save.
    static inline Engine::Event<> GachaChanged;
    /// The managers are new.
    Engine::Event<> GachaRefreshed;

    Ref<Logic::GachaSlotManager> GachaSlotManager;
    Ref<Logic::FreeGachaManager> FreeGachaManager;
    Ref<Logic::RoundsGachaManager> RoundsGachaManager;
    Ref<Logic::GachaDataModel> GachaDataModel;

    GachaManager() : Service("GachaManager") {}
    void Update() override;
    /// What has become ready by now.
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
