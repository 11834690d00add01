#pragma once
#include "tech/flow/flow.h"

namespace Logic {

class GameDisconnectionHandler;

/// The part of the local player's view that `MatchClocks` and `GameDisconnectionHandler` need to decide a match that has stalled or lost its
/// connection. Screens and bots also read its timers.
struct LocalSide {
    virtual ~LocalSide() = default;

    /// The timer of the over, and the one of a pick or of the wait before the over. Null or deleted when they aren't running.
    Engine::Ref<Tech::Timer> TotalOverTimer, TotalCharacterSelectionTimer;
    /// Null before the first pick of a match.
    Engine::Ref<GameDisconnectionHandler> GameDisconnectionManager;
    /// Raised repeatedly near the end of an over. True: the connection has problems.
    Engine::Event<bool> PlayerConnectivityIssues;
    /// True if the app was in the background since the last ball began.
    bool DidDoBackgroundDisconnect = false;
    /// `Engine::Clock::Uptime` at the start of the over and of its first ball; nullopt before. In between, the over's players are loaded.
    std::optional<double> OverSince, BallsSince;
    /// True: the balls of this over that haven't begun yet end with 0 runs.
    bool DoingEarlyRoundEnds = false;
    /// Seconds that each pick of the match took; 99 if it never arrived.
    std::vector<float> BowlerSelectionTimings, BatterSelectionTimings, OpponentBowlerSelectionTimings, OpponentBatterSelectionTimings;

    virtual bool HasScore(std::uint32_t round) const = 0;
    /// True while the opponent's balls are still being replayed.
    virtual bool IsWatchingOpponent() const = 0;
    /// Ends the ball immediately, with 0 runs if it has no score yet, so that the match continues.
    virtual void EndRoundEarly(std::uint32_t round) = 0;
    /// Records 0 as the opponent's bowler, because he hasn't picked one.
    virtual void NoteMissingBowler() = 0;
    /// Called when a lost connection has decided the match.
    virtual void DoEarlyAutoVictory(bool didWin) = 0;
};

}
