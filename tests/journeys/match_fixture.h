#pragma once
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include "tests/journeys/game_fixture.h"
#include "view/game/sides/human_player_view.h"

/// For tests that look into a match.
struct MatchFixture : GameTest {
    /// Its `GameRunner` is null before a match.
    static Engine::Ref<Logic::GameScreenModel> Match() { return Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>(); }
    /// The player's side of the match; null before a match.
    static Engine::Ref<View::HumanPlayerView> Player() {
        const auto& match = Match()->GameRunner;
        return match ? std::dynamic_pointer_cast<View::HumanPlayerView>(match->HumanPlayerView) : nullptr;
    }
};
