#pragma once
#include "engine/core/clock.h"
#include "engine/core/picture.h"
#include "logic/game/game_mode.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

/// Values for the main menu, most of them about the last match.
struct MainMenuScreenModel : EmptyScreenModel {
    bool WasInGame = false;
    bool DidJustWinGame = false;
    bool WasDisconnected = false;
    /// True: the player got a kit bag for the last match, in the slot `SlotAwarded`. No code reads these two values yet.
    bool WasAwardedKit = false;
    int SlotAwarded = 0;
    /// Mode of the last match.
    ModeType LastGameMode = ModeType::HeadToHead;
    bool DidJustUnlockNewStadium = false;
    bool HasMigrationRewardToCollect = false;
    bool DidShowSoftUpdateOption = false;
    /// Local time at which the player last left a match's result, or a message about its early end. Not used yet.
    Engine::DateTime LoadingFromGameTimeStamp = Engine::Clock::LocalNow();
    /// Local time at which the result of the last match was first shown.
    Engine::DateTime RewardsScreenReachedTimeStamp = Engine::Clock::LocalNow();

    /// The mode that the player has chosen in the menu. No code calls `OnLimitedAttemptButtonPressed` yet.
    ModeType SelectedModeType = ModeType::HeadToHead;
    /// Flag of the player's country. No code reads it yet: the screens find the flag by the country code.
    Engine::Ref<Engine::Sprite> FlagSprite;

    void OnStartButtonPressed() { SelectedModeType = ModeType::HeadToHead; }
    void OnLimitedAttemptButtonPressed() { SelectedModeType = ModeType::Limited_Attempt; }
    /// Call it at the start of a match. Clears values of the previous match that the menu hasn't read, for example because a pop-up covered the menu.
    void SetupGameEntered() {
        WasInGame = true;
        WasAwardedKit = WasDisconnected = DidJustUnlockNewStadium = false;
    }
    void OnGachaSlotFilled(int slotIndex) {
        WasAwardedKit = true;
        SlotAwarded = slotIndex;
    }
};

}
