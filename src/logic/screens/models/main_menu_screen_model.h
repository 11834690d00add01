#pragma once
#include "engine/core/clock.h"
#include "engine/core/picture.h"
#include "logic/game/game_mode.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

/// What a match and the saved data leave for the main menu, which looks here when it is next entered.
struct MainMenuScreenModel : EmptyScreenModel {
    bool WasInGame = false;
    bool DidJustWinGame = false;
    bool WasDisconnected = false;
    /// The last match put a kit bag into slot `SlotAwarded`.
    bool WasAwardedKit = false;
    int SlotAwarded = 0;
    /// Of the last match.
    ModeType LastGameMode = ModeType::HeadToHead;
    bool DidJustUnlockNewStadium = false;
    bool HasMigrationRewardToCollect = false;
    bool DidShowSoftUpdateOption = false;
    /// Local time.
    Engine::DateTime LoadingFromGameTimeStamp = Engine::Clock::LocalNow();
    Engine::DateTime RewardsScreenReachedTimeStamp = Engine::Clock::LocalNow();

    /// What the play flow starts.
    ModeType SelectedModeType = ModeType::HeadToHead;
    /// Of the player's country.
    Engine::Ref<Engine::Sprite> FlagSprite;

    void OnStartButtonPressed() { SelectedModeType = ModeType::HeadToHead; }
    void OnLimitedAttemptButtonPressed() { SelectedModeType = ModeType::Limited_Attempt; }
    /// The menu may not have looked at what the match before has left: a pop-up covered it, or he plays on from the stadium list.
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
