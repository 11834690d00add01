#pragma once
#include "tech/flow/flow.h"

namespace Logic {

class GameDisconnectionHandler;

/// The local player's side of a match as those see it who decide a match that has stalled or broken off. Screens and opponents read the
/// clocks here too.
struct LocalSide {
    virtual ~LocalSide() = default;

    /// The over's clock, and the one of the pick or of the moment before the over; none, or deleted, while they don't count.
    Engine::Ref<Tech::Timer> TotalOverTimer, TotalCharacterSelectionTimer;
    /// From the first pick of a match on.
    Engine::Ref<GameDisconnectionHandler> GameDisconnectionManager;
    /// True: the connection is in trouble late in an over.
    Engine::Event<bool> PlayerConnectivityIssues;
    /// The app was away since the last ball began.
    bool DidDoBackgroundDisconnect = false;
    /// `Engine::Clock::Uptime` at which the over and its balls began; none before. In between its players load.
    std::optional<double> OverSince, BallsSince;
    /// Every ball of this over that hasn't begun ends with 0 runs.
    bool DoingEarlyRoundEnds = false;
    /// Seconds that each pick of the match took; 99 for one that never came.
    std::vector<float> BowlerSelectionTimings, BatterSelectionTimings, OpponentBowlerSelectionTimings, OpponentBatterSelectionTimings;

    virtual bool HasScore(std::uint32_t round) const = 0;
    /// The opponent's over is still being shown.
    virtual bool IsWatchingOpponent() const = 0;
    /// Ends the ball with 0 runs, and lets the runner go on.
    virtual void EndRoundEarly(std::uint32_t round) = 0;
    /// The opponent has never picked one: 0 stands for him.
    virtual void NoteMissingBowler() = 0;
    /// The connection has decided the match.
    virtual void DoEarlyAutoVictory(bool didWin) = 0;
};

}
