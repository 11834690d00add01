#pragma once
#include "logic/game/sides/player_card_deck.h"
#include "logic/meta/records/cards.h"

namespace Logic {

class BasePlayerView;
class GameModel;

/// How a player picked in a match: other players meet him as a bot.
struct GhostData {
    std::uint32_t Trophies = 0, StadiumID = 0;
    /// Whole seconds that the lobby searched.
    std::int32_t LobbyMatchupTiming = 0;
    /// Of the whole match; 0: he played to its end.
    std::uint32_t DisconnectBallNumber = 0;
    PlayerCardDeck Deck;
    /// Cards, an entry an over.
    std::vector<std::uint32_t> BowlerSelections;
    std::vector<float> BowlerSelectionTimings, BatterSelectionTimings;

    /// Nobody waits for it.
    void Send() const;
};

/// One over as it was batted. The lists have an entry a ball; see `OpponentRunOverData`.
struct GhostOverData {
    /// Who met whom, where, and what came of it. The rest depends on who has batted.
    GhostOverData(const BasePlayerView& side, const GameModel& game, std::uint32_t over);

    std::uint32_t Trophies = 0, StadiumID = 0;
    /// Without super balls.
    std::int32_t RoundScore = 0;
    std::vector<std::int32_t> BallScoreArray;
    const CardCharacter* Bowler = nullptr;
    std::uint32_t BowlerLevel = 0;
    const CardCharacter* Batter = nullptr;
    std::uint32_t BatterLevel = 0;
    std::vector<std::uint32_t> BallArray;
    std::vector<std::int32_t> TimingArray, OverTimingArray;
    std::vector<std::string> ShotSelectionArray;
    std::vector<std::int32_t> ShotAngleArray, BatActionArray;
    bool IsPlayer = true;

    void Send() const;
};

}
