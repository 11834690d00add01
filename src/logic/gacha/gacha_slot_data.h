#pragma once
#include "engine/core/event.h"
#include "engine/core/names.h"
#include "logic/gacha/gacha_data.h"

namespace Logic {

namespace InstantBox {
struct Opened;
}

enum class GachaSlotState : std::uint32_t { Empty = 0, HasBoxNotUnlocking = 1, UnlockingGacha = 2, BoxReadyToOpen = 3 };

/// One of the four places for boxes. A box is put in, unlocks over time, and is opened. A step in the wrong state is an error and
/// changes nothing.
class GachaSlotData {
public:
    Engine::Event<GachaSlotState> StateChanged;

    GachaSlotState SlotState = GachaSlotState::Empty;
    /// UTC; when an unlocking box becomes ready. Runs on while the app is closed.
    DateTime OpenTime;
    std::optional<Logic::GachaData> GachaData;

    void Serialise(ISerialiser& serialiser) const;
    void Deserialise(IDeserialiser& deserialiser);

    void GiveSlotGacha(Logic::GachaData box);
    void StartUnlockingGacha();
    /// Each frame of the front end.
    void Update();
    TimeSpan GetTimeUntilOpened() const { return OpenTime - UtcNow(); }
    /// Gems for opening it at once; at least 1.
    int GetFastTrackCost() const;
    /// The reward of a watched ad. `Update` makes the box ready.
    void SpeedUp();
    /// Takes the gems and opens. Only when the player has enough.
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
