#pragma once

namespace Logic {

/// Whether the player may have played on another device since this one last read what the web service has, and where he is meanwhile.
enum class Doubt {
    None,
    InMenus,
    /// Or on the way to one.
    InMatch,
};

/// What has been saved here while a load ran.
enum class OwnSave {
    None,
    /// It is in the file, and goes to the service when the load is over.
    Waits,
    HasBegun,
};

/// All that decides what becomes of the service's save once a load has brought it.
struct LoadedSave {
    OwnSave Meanwhile = OwnSave::None;
    Doubt InDoubt = Doubt::None;
    /// Just what this device left there: nobody has played elsewhere.
    bool IsAsLeft = false;
};

/// Leave it alone, or even read once more: who wants to know what another device has done doesn't know it yet.
enum class LoadVerdict { TakeOver, LeaveAlone, ReadAgain };

/// | saved here meanwhile | may have played elsewhere | and has | so                                                                   |
/// |----------------------|---------------------------|---------|----------------------------------------------------------------------|
/// | it has begun         |                           |         | read again: what he has here is newer                                |
/// | it waits             | yes, he is in the menus   | yes     | take over: there a new day's shop saves, but he has done nothing yet |
/// | it waits             |                           |         | read again: what he has here is newer                                |
/// | nothing              | yes, he is in a match     | no      | leave alone: the match has counted what isn't saved yet              |
/// | nothing              |                           |         | take over                                                            |
constexpr LoadVerdict JudgeLoad(const LoadedSave& save) {
    using enum LoadVerdict;
    if (save.Meanwhile == OwnSave::HasBegun) return ReadAgain;
    if (save.Meanwhile == OwnSave::Waits) return save.InDoubt == Doubt::InMenus && !save.IsAsLeft ? TakeOver : ReadAgain;
    return save.InDoubt == Doubt::InMatch && save.IsAsLeft ? LeaveAlone : TakeOver;
}

}
