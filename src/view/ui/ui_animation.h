#pragma once
#include "engine/ui/graphic.h"

namespace View {

using Engine::Curve;
using Engine::Field;
using Engine::Handle;
using Engine::Vector2;

/// Animates the position, rotation, scale and colour of a canvas element along curves. It can start after a delay, loop, play backwards at the end,
/// and start other animations. A template configures it. It is started by a screen, or with `PlayOnEnabled` when its object appears. Screens can set
/// its start and end values before.
class UIAnimation final : public Engine::Component {
public:
    Engine::Event<> OnAnimationComplete;

    Field<Vector2> FromPosition{this, "FromPosition", Vector2{}}, ToPosistion{this, "ToPosistion", Vector2{}};
    Field<float> FromRotation{this, "FromRotation", 0.f}, ToRotation{this, "ToRotation", 0.f};
    Field<float> FromXScale{this, "FromXScale", 1.f}, ToXScale{this, "ToXScale", 1.f};
    Field<float> FromYScale{this, "FromYScale", 1.f}, ToYScale{this, "ToYScale", 1.f};
    Field<Engine::Colour> FromColor{this, "FromColor", Engine::Colour{}}, ToColor{this, "ToColor", Engine::Colour{}};

    /// Plays the animation from the start, even if it is already playing.
    void BeginAnimation();
    /// Returns to the start. If the animation is playing, it continues from the start, or ends if it was playing backwards.
    void ResetAnimation();
    void StopAnimation() { _isPlaying = false; }
    void ResumeAnimation() { _isPlaying = true; }
    /// Shows the end of this animation and of all following ones. Also call `StopAnimation` if this one is playing; otherwise, it goes on, and then
    /// starts the following ones.
    void EndAnimaition();
    /// Plays backwards: from the current position if `fromCurrentTiming` is true and the animation is playing, otherwise from the end.
    void ReversePlayAnimation(bool fromCurrentTiming);
    bool IsPlaying() const { return _isPlaying; }

private:
    enum class Phase { Delay, Play, LoopDelay };

    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;
    void OnFrame(float seconds) override;
    void begin();
    void apply();
    void arrive();
    void complete();
    UIAnimation& other(const Handle<UIAnimation>& one, const char* list) const;
    void checkDuration() const;

    static Curve even() { return Curve::Linear({{0, 0}, {1, 1}}); }

    Field<Handle<Engine::Rect>> _rect{this, "ThisRectTransform", Engine::Optional};
    Field<Handle<Engine::Graphic>> _image{this, "ThisImage", Engine::Optional};
    Field<float> _duration{this, "AnimationDuration", 0.f};
    Field<bool> _loops{this, "Loop", false}, _pingPongs{this, "PingPong", false}, _playsOnEnabled{this, "PlayOnEnabled", false};
    Field<bool> _ignoresTimeScale{this, "IgnoreTimeScale", false}, _disablesOnComplete{this, "DisableOnComplete", false};
    Field<bool> _enablesOnPlay{this, "EnableOnPlay", false}, _resetsOnComplete{this, "ResetOnCompleteAnimations", false};
    Field<bool> _resetsOnDisable{this, "ResetOnDisable", false};
    Field<std::vector<Handle<UIAnimation>>> _onBegin{this, "AnimationsOnBegin", Engine::Optional};
    Field<std::vector<Handle<UIAnimation>>> _onComplete{this, "AnimationsOnComplete", Engine::Optional};
    Field<bool> _hasLoopDelay{this, "DoLoopDelay", false}, _hasDelay{this, "DoDelay", false};
    Field<float> _loopDelay{this, "LoopDelayDuration", 0.f}, _delay{this, "DelayDuration", 0.f};
    Field<bool> _moves{this, "DoMove", false}, _rotates{this, "DoRotate", false}, _scalesX{this, "DoXScale", false};
    Field<bool> _scalesY{this, "DoYScale", false}, _colours{this, "DoColor", false}, _hasGradient{this, "DoGradientColour", false};
    Field<Curve> _moveCurve{this, "MoveCurve", even()}, _rotationCurve{this, "RotationCurve", even()}, _xCurve{this, "ScaleXCurve", even()};
    Field<Curve> _yCurve{this, "ScaleYCurve", even()}, _colourCurve{this, "ColorCurve", even()}, _gradientCurve{this, "GradientColourCurve", even()};
    Field<Engine::Gradient> _gradient{this, "ColourAnimationGradient", Engine::Optional};

    bool _isPlaying = false, _isPingPonging = false;
    Phase _phase = Phase::Play;
    float _animationTimer = 0, _waited = 0;
};

}
