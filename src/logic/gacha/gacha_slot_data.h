#pragma once
#include "engine/core/event.h"
#include "engine/core/names.h"
#include "logic/gacha/gacha_data.h"

namespace Logic {

namespace InstantBox {
struct Opened;
}

enum class GachaSlotState : std::uint32_t { Empty = 0, HasBoxNotUnlocking = 1, UnlockingGacha = 2, BoxReadyToOpen = 3 };

/// One of the four slots for boxes. A box is added to the slot, unlocks over time, and is opened. If the slot's state doesn't allow a call, the
/// function throws and changes nothing; `SpeedUp` only checks that there is a box.
class GachaSlotData {
public:
    Engine::Event<GachaSlotState> StateChanged;

    GachaSlotState SlotState = GachaSlotState::Empty;
    /// Time (UTC) at which the unlocking box becomes ready, even if the app is closed.
    DateTime OpenTime;
    std::optional<Logic::GachaData> GachaData;

    void Serialise(ISerialiser& serialiser) const;
    void Deserialise(IDeserialiser& deserialiser);

    void GiveSlotGacha(Logic::GachaData box);
    void StartUnlockingGacha();
    /// Makes the box ready to open when its unlocking time has passed. Called in each frame while the front end is shown.
    void Update();
    TimeSpan GetTimeUntilOpened() const { return OpenTime - UtcNow(); }
    /// Price in gems for opening the box immediately; at least 1.
    int GetFastTrackCost() const;
    /// Shortens the unlocking time, as the reward for an ad. If no time is left, the box becomes ready at the next `Update`.
    void SpeedUp();
    /// Opens the box immediately, for gems. Throws if the player has too few gems.
    void InstantOpen();
    void OpenGacha();
    bool IsSlotUnlocking() const { return SlotState == GachaSlotState::UnlockingGacha; }

private:
    void changeState(GachaSlotState state);
    void requireState(GachaSlotState state, const char* complaint) const;
    void requireBox(const char* complaint) const;
    void give(const InstantBox::Opened& opened);
};

}

NAMES_OF(Logic::GachaSlotState, Empty, HasBoxNotUnlocking, UnlockingGacha, BoxReadyToOpen);
