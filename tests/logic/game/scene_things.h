/*
 * Lets match logic run in tests: the logic moves and animates these objects through its usual
 * interfaces, and they store the state or write a short word instead of drawing anything. `Thing`
 * supplies the part that the physical interfaces share, and the four structs add what their own
 * interface asks for. Objects that are built with the same string write into one common record, so
 * a test can compare the order of events across bowler, batter and balls. Calls with an empty body
 * leave no trace.
 */
#pragma once
#include "engine/core/text.h"
#include "logic/game/ball/batting_action.h"
#include "logic/game/ball/match_physicals.h"

/// Replacements for the scene objects of a match, so that its logic can run without a scene.
namespace SceneThings {

using namespace Logic;
using Engine::Vector3;

/// Stores the object's position and visibility, and adds the calls that tests check to `Notes`.
template <class T> struct Thing : T {
    // Points to the string passed to the constructor. The object doesn't own it, so the string
    // must outlive the object.
    std::string* Notes;
    Vector3 Place;
    bool IsShown = false;
    explicit Thing(std::string& notes) : Notes(&notes) {}
    void note(const std::string& what) { *Notes += what + " "; }
    void Instantiate() override {}
    void SetActive(bool active) override { IsShown = active; }
    Vector3 WorldPosition() const override { return Place; }
    void SetWorldPosition(Vector3 position) override { Place = position; }
};

struct BowledBall : Thing<IBowledBallPhysical> {
    using Thing::Thing;
    // Separate from `IsShown`: `SetBallActive` changes this flag and `SetActive` the other one.
    bool IsVisible = false;
    void SetBallActive(bool active) override { IsVisible = active; }
    void ResetBall() override {}
    void UpdatePosition(Vector3 position) override { Place = position; }
    void UpdateShadowChild(Vector3) override {}
    void SetTrail(bool) override {}
    void ActivateOnboardingTrail() override {}
    void SetBowledBallLayer(bool) override {}
    void ActivateHitTiming() override { note("timing"); }
};

struct StruckBall : Thing<ICricketGameplayHitBall> {
    using Thing::Thing;
    Vector3 Impulse;
    // Hides the ball without a note and keeps `Impulse` and `Place` as they were.
    void ResetBall(bool, bool) override { IsShown = false; }
    void StopBallMovement() override { note("stop"); }
    void UpdateTrailGradient(const Engine::Gradient&) override {}
    void Push(Vector3 impulse) override { Impulse = impulse; }
};

struct Bowler : Thing<IBowlerPhysical>, IBowlerAnimatorController {
    using Thing::Thing;
    // The object is its own animator controller, so calls through either interface reach the same
    // notes. The cast is needed because this method is const but returns a reference that isn't.
    IBowlerAnimatorController& BowlerAnimatorController() const override { return const_cast<Bowler&>(*this); }
    void SetHeldBallVisible(bool) override {}
    void ResetFigure() override {}
    void ResetAnimation(int, bool) override {}
    void AnimateDelivery(int id) override { note("bowl " + std::to_string(id)); }
    void AnimateTutorialDemonstrationDelivery(const std::string& state, float from) override { note(state + " " + Engine::ToText(from, 2)); }
    void ClearTriggers() override {}
    void BallResultReceived(bool) override {}
    void AnimateOverIntro(Vector3, int) override {}
    void SetAnimatorPaused(bool) override {}
};

struct Batter : Thing<IBatterPhysical>, IBatterAnimatorController {
    using Thing::Thing;
    IBatterAnimatorController& BatterAnimatorController() const override { return const_cast<Batter&>(*this); }
    void StartParticleEffects() override {}
    void StopParticleEffects() override {}
    void SetParticleEffectsValues(Vector3, Vector3, float) override {}
    void ActivateShotTrail(bool) override {}
    void Reset(BowlerHand) override { Place = {0, 0, 20}; }
    void ReachFor(Vector3, float) override { note("reach"); }
    void UpdateLeaningPreparation(float, float) override {}
    void ResetAnimation() override {}
    void AnimateShot(const BattingAction& shot, float speed) override {
        // For action 12, a speed of exactly 0 gives "swing 12", and another speed gives "swing 12
        // at normal speed".
        note("swing " + std::to_string(shot.BatActionID) + (speed == 0 ? "" : " at normal speed"));
    }
    void AnimateWrongShot(const BowlingAction&) override { note("cower"); }
    void AnimateNoShot(const BowlingAction&) override { note("leave"); }
    void SelectRandomGameIdle() override {}
    void SelectMenuIdle(int, bool) override {}
    void DoVictoryAnimation(bool) override {}
    void MirrorAnimation(bool) override {}
    void ResetReplayBatter() override {}
    void AnimateReplayShot(const BattingAction& shot, float speed) override { AnimateShot(shot, speed); }
    void AnimateOverIntro(int) override {}
    void SetAnimatorPaused(bool) override {}
};

}
