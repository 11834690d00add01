#pragma once

namespace Logic {

/// The progress of a player in an over.
enum class OverStage {
    Batting,
    /// The score of his last ball is known. He may still be watching the opponent's over.
    Batted,
    /// He is ready to continue the match.
    Ready,
};

/// The facts that decide what happens after the time limit of an over, if this device is connected.
struct StalledOver {
    OverStage Own = OverStage::Batting, Opponent = OverStage::Batting;
    bool IsAgainstPerson = true;
    /// True: this device is still replaying the opponent's balls.
    bool IsWatching = false;
    /// The opponent may be disconnected and still have time to reconnect, and this device hasn't waited for him yet. Only true in online matches,
    /// in super balls and in overs that can decide the match.
    bool MayReturn = false;
    /// This device has already given the opponent extra time to watch this player's over. It can't know whether he is still watching.
    bool HasHadTimeToWatch = false;
    /// This device has already checked the over once after it had replayed all balls.
    bool HasAskedAgain = false;
};

enum class OverVerdict { GoOn, AskAgain, WaitForOpponent, Win, Lose };

/// Decides how the match continues when the time limit of an over has elapsed. "He" in this table is the opponent.
/// | own stage | opponent's stage | condition                    | verdict       |
/// |-----------|------------------|------------------------------|---------------|
/// | batting   | any              |                              | lose          |
/// | batted    | batting          | he may reconnect             | wait for him  |
/// | batted    | batting          |                              | win           |
/// | batted    | batted or ready  | his balls are still replayed | check again   |
/// | batted    | batted or ready  | not checked again yet        | check again: the end of his over may have arrived just now |
/// | batted    | batted or ready  |                              | lose          |
/// | ready     | batting          | he may reconnect             | wait for him  |
/// | ready     | batting          |                              | win           |
/// | ready     | batted           | he hasn't had time to watch  | wait for him  |
/// | ready     | batted           |                              | win           |
/// | ready     | ready            | he is human                  | check again: the room may not have received all packets of this device |
/// | ready     | ready            |                              | continue      |
constexpr OverVerdict Judge(const StalledOver& over) {
    using enum OverVerdict;
    if (over.Own == OverStage::Batting) return Lose;
    if (over.Opponent == OverStage::Batting) return over.MayReturn ? WaitForOpponent : Win;
    if (over.Own == OverStage::Batted) return over.IsWatching || !over.HasAskedAgain ? AskAgain : Lose;
    if (over.Opponent == OverStage::Batted) return over.HasHadTimeToWatch ? Win : WaitForOpponent;
    return over.IsAgainstPerson ? AskAgain : GoOn;
}

}
