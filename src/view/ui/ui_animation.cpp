/*
 * Runs a timer over `_duration` and derives the element's position, rotation, scale and colour
 * from it. `OnFrame` advances the timer, `apply` shows the matching state, and `arrive` decides at
 * either end whether to turn back, loop, wait or complete. `_phase` separates the two delays from
 * playing, and `_isPingPonging` means that the timer runs backwards. Other animations can be
 * started at the beginning and at the completion.
 */
#include "view/ui/ui_animation.h"
#include "engine/core/app.h"
#include "engine/scene/template.h"

namespace View {

static const Engine::Components::Known<UIAnimation> knownUIAnimation("UIAnimation");

static float share(float value) { return std::clamp(value, 0.f, 1.f); }

void UIAnimation::OnCreate() {
    // Reports a missing element at creation, with the object's name, instead of failing later in
    // `apply`. A gradient needs no check here, because `apply` skips it without an image.
    if ((_moves || _rotates || _scalesX || _scalesY) && !_rect.Exists())
        throw std::runtime_error("Rect Transform Is Not Set On Animation Script : " + _object.Name());
    if (_colours && !_image.Exists()) throw std::runtime_error("Image Is Not Set On Animation Script : " + _object.Name());
}

void UIAnimation::OnShow() {
    if (!_playsOnEnabled) return;
    ResetAnimation();
    BeginAnimation();
}

void UIAnimation::OnHide() {
    if (_resetsOnDisable) ResetAnimation();
}

void UIAnimation::checkDuration() const {
    // `apply` divides by the duration.
    if (_duration <= 0) throw std::logic_error("Animation doesn't have a duration");
}

UIAnimation& UIAnimation::other(const Handle<UIAnimation>& one, const char* list) const {
    if (!one)
        throw std::runtime_error(std::string("Trying to play animation from On ") + list + " List but animation is missing on : " + _object.Name());
    return *one;
}

void UIAnimation::BeginAnimation() {
    begin();
    if (!_hasDelay) apply(); // otherwise, the element would be visible in its old state for a frame
}

void UIAnimation::begin() {
    checkDuration();
    _animationTimer = _waited = 0;
    if (_enablesOnPlay) {
        ResetAnimation();
        _object.SetActive(true);
    }
    _phase = _hasDelay ? Phase::Delay : Phase::Play;
    // These animations start at once, even if this one still waits for its delay, and start again
    // with each loop.
    for (const auto& one : _onBegin.Get()) other(one, "Begin").BeginAnimation();
    for (const auto& one : _onComplete.Get()) {
        auto& next = other(one, "Complete");
        if (_resetsOnComplete) next.ResetAnimation();
    }
    _isPingPonging = false;
    _isPlaying = true;
}

void UIAnimation::ResetAnimation() {
    checkDuration();
    _animationTimer = _waited = 0;
    apply();
}

void UIAnimation::EndAnimaition() {
    _animationTimer = _duration;
    apply();
    // Goes down the whole chain of following animations, so the lists must not form a circle.
    for (const auto& one : _onComplete.Get()) other(one, "Complete").EndAnimaition();
}

void UIAnimation::ReversePlayAnimation(bool fromCurrentTiming) {
    if (!_rect.Exists() && !_image.Exists()) return;
    if (!fromCurrentTiming || !_isPlaying) _animationTimer = _duration;
    apply();
    _phase = Phase::Play;
    _isPingPonging = _isPlaying = true;
}

void UIAnimation::OnFrame(float seconds) {
    if (!_isPlaying) return;
    const float step = _ignoresTimeScale ? Engine::App::FixedSeconds : seconds;
    switch (_phase) {
    case Phase::Delay:
        if ((_waited += step) > _delay) _phase = Phase::Play;
        return;
    case Phase::LoopDelay:
        if ((_waited += seconds) > _loopDelay) begin();
        return;
    case Phase::Play:
        _animationTimer += _isPingPonging ? -step : step;
        apply();
        if (_isPingPonging ? _animationTimer < 0 : _animationTimer > _duration) arrive();
    }
}

void UIAnimation::apply() {
    const float t = _animationTimer / _duration;
    if (_moves) {
        const Vector2 from = FromPosition, to = ToPosistion;
        _rect->SetAnchoredPosition(from + (to - from) * _moveCurve->At(t));
    }
    if (_rotates) {
        // Rotation and colour stop at their end values, while position and scale may overshoot.
        // With a curve value of 1.2, a rotation from 0 to 90 gives 90, but a scale from 1 to 2
        // gives 2.2.
        const float angle = FromRotation + share(_rotationCurve->At(t)) * (ToRotation - FromRotation);
        _rect->Object().SetLocalAngles({0, 0, angle});
    }
    if (_scalesX || _scalesY) {
        // Starts from the current scale, so that an axis that isn't animated keeps its value.
        auto scale = _rect->Object().LocalScale();
        if (_scalesX) scale.X = FromXScale + _xCurve->At(t) * (ToXScale - FromXScale);
        if (_scalesY) scale.Y = FromYScale + _yCurve->At(t) * (ToYScale - FromYScale);
        _rect->Object().SetLocalScale(scale);
    }
    if (_colours) _image->SetTint(Engine::Colour::Mix(FromColor, ToColor, share(_colourCurve->At(t))));
    // Comes after the colour mix, so the gradient wins if both are switched on.
    if (_hasGradient && _image.Exists()) _image->SetTint(_gradient->At(_gradientCurve->At(t)));
}

void UIAnimation::arrive() {
    if (_pingPongs && !std::exchange(_isPingPonging, !_isPingPonging)) return; // the animation now plays backwards
    _isPingPonging = false;
    // A looping animation doesn't reach `complete`, so it neither starts the following animations
    // nor raises `OnAnimationComplete`.
    if (!_loops) return complete();
    if (!_hasLoopDelay) return begin();
    _phase = Phase::LoopDelay;
    _waited = 0;
}

void UIAnimation::complete() {
    _isPlaying = false; // set first, because the animations and listeners below may restart this animation
    if (_disablesOnComplete) _object.SetActive(false);
    for (const auto& one : _onComplete.Get()) other(one, "Complete").BeginAnimation();
    if (_resetsOnComplete) ResetAnimation();
    // Raised last, so that listeners find the following animations already started and any reset
    // done.
    OnAnimationComplete.Raise();
}

}
