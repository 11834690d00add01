#pragma once

namespace Logic {

/// How far a side is with an over.
enum class OverStage {
    Batting,
    /// Its last ball is told; it may still watch the other's.
    Batted,
    /// It would go on.
    Ready,
};

/// All that decides an over whose clock has run out while this side is connected and the other is still in the match.
struct StalledOver {
    OverStage Own = OverStage::Batting, Opponent = OverStage::Batting;
    bool IsAgainstPerson = true;
    /// This side still sees the opponent's balls.
    bool IsWatching = false;
    /// Who is cut off may still come back, and has not been waited for: only in an over that may decide a match between people.
    bool MayReturn = false;
    /// The opponent, who has batted, has had his time to watch. Nobody sees from here whether he does.
    bool HasHadTimeToWatch = false;
    /// This side was asked once more, with nothing left to watch.
    bool HasAskedAgain = false;
};

enum class OverVerdict { GoOn, AskAgain, WaitForOpponent, Win, Lose };

/// | this side | opponent        | and                        | so                |
/// |-----------|-----------------|----------------------------|-------------------|
/// | batting   | wherever he is  |                            | lose              |
/// | batted    | batting         | he may return              | wait for him      |
/// | batted    | batting         |                            | win               |
/// | batted    | batted or ready | his balls are still shown  | ask again         |
/// | batted    | batted or ready | not asked again yet        | ask again: it may have heard of his end just now, and be ready in the next frame |
/// | batted    | batted or ready |                            | lose              |
/// | ready     | batting         | he may return              | wait for him      |
/// | ready     | batting         |                            | win               |
/// | ready     | batted          | he has had no time yet     | wait for him      |
/// | ready     | batted          |                            | win               |
/// | ready     | ready           | he is a person             | ask again: the service may not have all that was said here |
/// | ready     | ready           |                            | go on             |
constexpr OverVerdict Judge(const StalledOver& over) {
    using enum OverVerdict;
    if (over.Own == OverStage::Batting) return Lose;
    if (over.Opponent == OverStage::Batting) return over.MayReturn ? WaitForOpponent : Win;
    if (over.Own == OverStage::Batted) return over.IsWatching || !over.HasAskedAgain ? AskAgain : Lose;
    if (over.Opponent == OverStage::Batted) return over.HasHadTimeToWatch ? Win : WaitForOpponent;
    return over.IsAgainstPerson ? AskAgain : GoOn;
}

}
