/*
 * Passes the engine's pause and focus messages on to the logic side's events.
 */
#pragma once
#include "logic/core/on_app_pause_utility.h"
#include "view/core/game_globals.h"

namespace View {

class OnAppPauseUtility final : public Logic::IOnAppPauseUtility, Engine::Listener {
public:
    /* Subscribes to `EngineMessageProxy`, so `GameGlobals::Initialise` must have created it
       before. */
    void Initialise() override {
        On(GameGlobals::EngineMessageProxy->OnPause, [this](bool paused) { OnAppPaused.Raise(paused); });
        On(GameGlobals::EngineMessageProxy->OnFocus, [this](bool hasFocus) { OnAppFocused.Raise(hasFocus); });
    }
};

}
