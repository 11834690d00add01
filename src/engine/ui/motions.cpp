#include "engine/ui/motions.h"
#include "engine/core/clock.h"
#include "engine/core/input.h"
#include "engine/core/text.h"
#include "engine/scene/node.h"
#include "engine/scene/template.h"
#include "engine/ui/surface.h"

namespace Engine {

static const Components::Known<Springs> springsKnown("Springs");
static const Components::Known<Fades> fadesKnown("Fades");
static const Components::Known<Enters> entersKnown("Enters");
static const Components::Known<Breathes> breathesKnown("Breathes");
static const Components::Known<DrawsBreath> drawsBreathKnown("DrawsBreath");
static const Components::Known<Drifts> driftsKnown("Drifts");
static const Components::Known<Lands> landsKnown("Lands");
static const Components::Known<Unveils> unveilsKnown("Unveils");
static const Components::Known<Rises> risesKnown("Rises");
static const Components::Known<Flies> fliesKnown("Flies");
static const Components::Known<Leaps> leapsKnown("Leaps");
static const Components::Known<Waits> waitsKnown("Waits");
static const Components::Known<Hops> hopsKnown("Hops");
static const Components::Known<Reels> reelsKnown("Reels");
static const Components::Known<Shines> shinesKnown("Shines");
static const Components::Known<Jumps> jumpsKnown("Jumps");
static const Components::Known<Grows> growsKnown("Grows");
static const Components::Known<Counts> countsKnown("Counts");

/// Progress 0..1 of an animation that began at `since`.
static float shareSince(double since, float seconds) {
    return seconds <= 0 ? 1 : std::min(1.f, static_cast<float>(Clock::Uptime() - since) / seconds);
}

/// The same for an animation that ends early with a new touch anywhere on the screen. If `since` is negative, the animation begins now.
static float shareOf(double& since, float seconds) {
    const double now = Clock::Uptime();
    if (since < 0) since = now;
    for (const Touch& touch : Input::Touches())
        if (touch.Phase == TouchPhase::Began && now > since) since = now - seconds; // `now` = `since`: this touch may have started the animation
    return shareSince(since, seconds);
}

/// A curve for `share` 0..1 that rises from 0 to 1 and falls back to 0.
static float hump(float share) { return share >= 1 ? 0 : std::sin(share * std::numbers::pi_v<float>); }

/// A curve for `share` 0..1 that rises from 0 to 1, slowly at the beginning and at the end.
static float eased(float share) { return share * share * (3 - 2 * share); }

// ---- opening and closing

/// Starts the closing animation of an object that is being hidden or destroyed.
static void seeOff(const SceneObject& object, float seconds, float scale) {
    const auto node = object.Lock(); // `*object` throws if the object is being destroyed
    const auto isClosingAnimation = [](const auto& one) { return dynamic_cast<const Springs*>(one.get()) || dynamic_cast<const Fades*>(one.get()); };
    // If an ancestor disappears at the same time, its own closing animation also shows this object.
    for (const Node* above = node->Parent; above && !above->ActiveInScene; above = above->Parent)
        if (std::ranges::any_of(above->Components, isClosingAnimation)) return;
    Surface::Current().SeeOff(*node, seconds, {scale, scale});
}

void Springs::OnMove(Motion& motion) {
    const float share = shareOf(_since, _seconds);
    if (share >= 1) return;
    constexpr float Small = 0.85f, Large = 1.04f, Top = 0.65f; // `Top`: progress at which the object is largest
    motion.Scale *= share < Top ? Small + (Large - Small) * eased(share / Top) : Large + (1 - Large) * eased((share - Top) / (1 - Top));
}

void Springs::OnHide() {
    if (_since >= 0) seeOff(_object, _leaveSeconds, 0.88f);
}

void Fades::OnMove(Motion& motion) { motion.Alpha *= shareOf(_since, _seconds); }

void Fades::OnHide() {
    if (_since < 0) return;
    if (!_isCover) seeOff(_object, _leaveSeconds, 1);
    else if (auto* painter = Render::Current()) painter->Sweep(_leaveSeconds);
}

void Enters::OnMove(Motion& motion) {
    const float left = 1 - shareOf(_since, _seconds);
    motion.Shift.Y -= _rise * left * left * left;
}

// ---- continuous animations

/// Rises smoothly from 0 to 1 and falls back to 0, again and again. `seconds`: length of a breath.
static float breath(float seconds) {
    const double turn = Clock::Uptime() / seconds;
    return static_cast<float>(0.5 - 0.5 * std::cos(turn * 2 * std::numbers::pi));
}

void Breathes::OnMove(Motion& motion) { motion.Scale *= 1 + _by * breath(_seconds); }

void DrawsBreath::OnMove(Motion& motion) {
    const float grown = _by * breath(_seconds);
    motion.Scale *= 1 + grown;
    motion.Shift.Y += Place().Size().Y / 2 * grown;
}

void Drifts::OnMove(Motion& motion) {
    const auto turn = static_cast<float>(std::fmod(Clock::Uptime() / _seconds, 1.0) * 2 * std::numbers::pi);
    motion.Shift += Vector2{_by->X * std::sin(turn), _by->Y * std::sin(2 * turn)};
}

void Hops::OnMove(Motion& motion) {
    motion.Shift.Y += _height * static_cast<float>(std::abs(std::sin(Clock::Uptime() / _seconds * std::numbers::pi)));
}

void Reels::OnMove(Motion& motion) {
    const auto all = static_cast<double>(_object.Parent().Children().size());
    const double turns = Clock::Uptime() / _seconds - _object.SiblingIndex();
    const double turn = turns - std::floor(turns / all + 0.5) * all; // -all / 2..all / 2; the object scrolls in from -1 to 0, and out from 0 to 1
    const double rest = turn - std::floor(turn); // progress within the current turn; the object moves in the first half
    const float place = static_cast<float>(std::floor(turn)) + eased(static_cast<float>(std::min(1.0, rest * 2)));
    motion.Shift.Y += place * Place().Size().Y;
    motion.Alpha *= std::max(0.f, 1 - std::abs(place));
}

// ---- movements to a position

void Flies::OnMove(Motion& motion) {
    const double now = Clock::Uptime();
    if (_since < 0) _since = now;
    const float share = (static_cast<float>(now - _since) - _delay) / _seconds;
    if (share < 0 || share >= 1) return void(motion.Alpha = 0);
    const float left = 1 - share * share;
    motion.Shift += Vector2{_from->X * left, _from->Y * left + _arch * hump(share)};
}

void Lands::OnMove(Motion& motion) {
    constexpr float Give = 0.09f; // seconds of recoil after the impact
    const float whole = _delay + _seconds + Give, spent = shareOf(_since, whole) * whole - _delay;
    if (spent < 0) return void(motion.Alpha = 0);
    const float share = std::min(1.f, spent / _seconds), left = 1 - share * share;
    motion.Scale *= 1 + (_large - 1) * left - 0.04f * hump(std::max(0.f, spent - _seconds) / Give);
}

void Unveils::OnMove(Motion& motion) {
    if (_hides->Active()) {
        _since = -1;
        return void(motion.Alpha = 0);
    }
    const float left = 1 - shareOf(_since, _seconds);
    motion.Scale *= 1 + (_large - 1) * left * left;
}

void Rises::OnMove(Motion& motion) {
    if (_while->Active() != _isUp) {
        _isUp = !_isUp;
        _since = Clock::Uptime();
    }
    const float share = _since < 0 ? 1 : shareSince(_since, _seconds);
    const float up = _isUp ? share : 1 - share;
    motion.Shift.Y += _by * up;
    motion.Scale *= 1 + (_to - 1) * up;
}

void Leaps::OnMove(Motion& motion) {
    constexpr float Smaller = 0.75f;
    const float share = shareOf(_since, _seconds), left = (1 - share) * (1 - share);
    motion.Shift += Vector2{_from->X * left, _from->Y * left + _arch * hump(share)};
    motion.Scale *= 1 - Smaller * left;
}

void Waits::Go() { _since = Clock::Uptime(); }

void Waits::OnMove(Motion& motion) {
    const float share = _since < 0 ? 0 : shareSince(_since, _seconds);
    if (share >= 1) return;
    const float left = 1 - eased(share);
    const auto own = Place().Corners(), room = Place().Parent()->Corners();
    const auto at = _object.LocalPosition();
    const Vector2 middle = Vector2{at.X, at.Y} + (own.Min + own.Max) * 0.5f;
    motion.Shift += (room.Min + *_at * room.Size() - middle) * left;
    const float smaller = std::min(own.Size().X, own.Size().Y);
    if (_as > 0 && smaller > 0) motion.Scale *= 1 + (_as * room.Size().Y / smaller - 1) * left;
}

// ---- reactions to changes

static constexpr float ShinesUp = 0.1f; // seconds until the flash is brightest

float Shines::strength() const {
    const auto spent = static_cast<float>(Clock::Uptime() - _since);
    if (_since < 0 || spent < 0 || spent >= _seconds) return 0;
    if (spent < ShinesUp) return spent / ShinesUp;
    const float left = (_seconds - spent) / (_seconds - ShinesUp);
    return left * left;
}

void Shines::OnShow() {
    if (_delay >= 0) _since = Clock::Uptime() + _delay;
}

/// Starts the flash at the current brightness.
void Shines::Shine() { _since = Clock::Uptime() - ShinesUp * strength(); }

void Jumps::Jump(float after) {
    endDelay();
    _since = Clock::Uptime();
    _after = after;
}

void Jumps::OnHide() {
    endDelay();
    _since = -1;
}

void Jumps::endDelay() {
    if (_after > 0 && _text) _text->Instead.clear(); // `_text` is empty if the object was never drawn
    _after = 0;
}

void Jumps::OnMove(Motion& motion) {
    if (!_text) _text = _object.GetBelow<Text>();
    if (_after > 0) {
        if (shareOf(_since, _after) < 1) return void(_text->Instead = _said);
        endDelay();
        _since = Clock::Uptime();
    }
    if (_text->Value() != _said) {
        if (_byItself && !_said.empty()) _since = Clock::Uptime() + _rest;
        _said = _text->Value();
    }
    if (_since >= 0 && _since <= Clock::Uptime()) motion.Scale *= 1 + (_to - 1) * hump(shareOf(_since, _seconds));
}

void Grows::OnMove(Motion&) {
    if (!_image) _image = _object.Get<Image>();
    if (const float to = _image->Fill(); to != _to) {
        _from = _to < 0 ? to : _image->Instead.value_or(_to);
        _to = to;
        _since = Clock::Uptime();
    }
    const float left = 1 - shareOf(_since, _seconds);
    // If the new fill is 0, the image stays unchanged until the end, because another image grows over it.
    if (left > 0) _image->Instead = _to > 0 ? _to + (_from - _to) * left * left : _from;
    else _image->Instead.reset();
}

// ---- numbers

/// The first number of a text after its icons, with its position.
struct Figure {
    std::size_t Begin = 0, End = 0;
    double Value = 0;
};
static Figure figureIn(const std::string& text) {
    const auto isDigit = [&](std::size_t at) { return at < text.size() && std::isdigit(static_cast<unsigned char>(text[at])); };
    Figure found;
    const auto icon = text.rfind('>'); // ignores the number in an icon's tag
    found.Begin = text.find_first_of("0123456789", icon == std::string::npos ? 0 : icon);
    if (found.Begin == std::string::npos) return {};
    for (found.End = found.Begin; isDigit(found.End) || (text[found.End] == ',' && isDigit(found.End + 1)); ++found.End)
        if (text[found.End] != ',') found.Value = found.Value * 10 + (text[found.End] - '0');
    return found;
}

static bool hasCommas(const std::string& text, const Figure& figure) {
    return text.substr(figure.Begin, figure.End - figure.Begin).find(',') != text.npos;
}

void Counts::start(Text& text) {
    const std::string before = std::exchange(_said, text.Value());
    const Figure now = figureIn(_said), last = figureIn(before);
    const bool hasSameWords = before.substr(0, last.Begin) == _said.substr(0, now.Begin) && before.substr(last.End) == _said.substr(now.End);
    text.Instead.clear();
    _since = -1;
    const bool counts = last.End > 0 && hasSameWords ? now.Value != last.Value : _fromZero && before.empty();
    if (now.End == 0 || _said[now.End] == '.' || !counts) return; // numbers with decimals aren't animated
    _from = last.Value;
    _hasCommas = hasCommas(_said, now) || hasCommas(before, last); // checks both numbers, because a number below 1,000 has no commas
    _since = Clock::Uptime();
}

void Counts::OnMove(Motion& motion) {
    constexpr float JumpTo = 1.15f, JumpSeconds = 0.15f;
    if (!_text) _text = _object.Get<Text>();
    if (_text->Value() != _said) start(*_text);
    if (_since < 0) return;
    const float seconds = _seconds + JumpSeconds, spent = shareOf(_since, seconds) * seconds;
    if (spent < _seconds) {
        const float left = 1 - spent / _seconds;
        const auto place = figureIn(_said);
        const auto value = std::llround(place.Value + (_from - place.Value) * left * left);
        _text->Instead = _said.substr(0, place.Begin) + (_hasCommas ? WithCommas(value) : std::to_string(value)) + _said.substr(place.End);
        return;
    }
    _text->Instead.clear();
    motion.Scale *= 1 + (JumpTo - 1) * hump((spent - _seconds) / JumpSeconds);
    if (spent >= seconds) _since = -1;
}

}
