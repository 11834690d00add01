#pragma once
#include "logic/game/sides/player_card_deck.h"
#include "logic/meta/records/cards.h"

namespace Logic {

class BasePlayerView;
class GameModel;

/// A recording of a player's picks in a match. Other players' devices use it to create a bot.
struct GhostData {
    std::uint32_t Trophies = 0, StadiumID = 0;
    /// Duration of the search in whole seconds.
    std::int32_t LobbyMatchupTiming = 0;
    /// Number of balls that the player had played when he left an online match; otherwise 0.
    std::uint32_t DisconnectBallNumber = 0;
    PlayerCardDeck Deck;
    /// Card ids of the bowlers, one entry per over.
    std::vector<std::uint32_t> BowlerSelections;
    std::vector<float> BowlerSelectionTimings, BatterSelectionTimings;

    /// Sends the data to the web service, without waiting for a reply.
    void Send() const;
};

/// A recording of an over, which bots on other players' devices repeat. The lists have at most one entry per ball.
struct GhostOverData {
    /// Sets the stadium, the cards and the scores. The caller must set the other fields, because players and bots store this data differently.
    GhostOverData(const BasePlayerView& side, const GameModel& game, std::uint32_t over);

    std::uint32_t Trophies = 0, StadiumID = 0;
    /// Runs of the over without super balls.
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
