#pragma once
#include "tech/flow/flow.h"

namespace Logic {

class GameDisconnectionHandler;

/// The part of the local player's view that `MatchClocks` and `GameDisconnectionHandler` use, besides `IPlayerView`. These two classes decide which
/// player wins a match that has stalled or lost its connection. `CardPicks`, screens and bots also use it.
struct LocalSide {
    virtual ~LocalSide() = default;

    /// `TotalOverTimer` limits the over. `TotalCharacterSelectionTimer` measures the pause after an over, then limits each pick, and then measures
    /// the wait before the over. Both are null or deleted when they aren't running.
    Engine::Ref<Tech::Timer> TotalOverTimer, TotalCharacterSelectionTimer;
    /// Null before the first pick of a match, and in practice matches and events.
    Engine::Ref<GameDisconnectionHandler> GameDisconnectionManager;
    /// Raised every few seconds near the time limit of an over. True: the connection has problems.
    Engine::Event<bool> PlayerConnectivityIssues;
    /// True if the app was in the background since the current ball began.
    bool DidDoBackgroundDisconnect = false;
    /// `OverSince`: start of the over. `BallsSince`: start of its first ball, after the cricketers were loaded. Both are times of
    /// `Engine::Clock::Uptime`; nullopt before.
    std::optional<double> OverSince, BallsSince;
    /// True: the balls of this over that haven't begun yet end with 0 runs.
    bool DoingEarlyRoundEnds = false;
    /// Duration of each pick in seconds, one entry per over; 99 if the pick never arrived.
    std::vector<float> BowlerSelectionTimings, BatterSelectionTimings, OpponentBowlerSelectionTimings, OpponentBatterSelectionTimings;

    virtual bool HasScore(std::uint32_t round) const = 0;
    /// True while this device is still replaying the opponent's balls.
    virtual bool IsWatchingOpponent() const = 0;
    /// Ends the ball immediately, with 0 runs if it has no score yet, so that the match continues.
    virtual void EndRoundEarly(std::uint32_t round) = 0;
    /// Records card id 0 as the opponent's bowler. Called when the opponent hasn't picked a bowler in time.
    virtual void NoteMissingBowler() = 0;
    /// Called when the match has ended early, because a player has left, stalled or lost his connection.
    virtual void DoEarlyAutoVictory(bool didWin) = 0;
};

}
