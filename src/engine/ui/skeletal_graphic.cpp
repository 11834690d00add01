/*
 * Poses a figure's joints from the current clip and draws its pictures on them. `OnFrame` only
 * advances `_time` and reports the end of a clip; `OnDraw` computes all poses anew from `_clip`
 * and `_time`, then places, tints and draws the parts. `Play` and `Rest` therefore just set state
 * that the next frame and drawing pick up.
 */
#include "engine/ui/skeletal_graphic.h"
#include "engine/core/console.h"
#include "engine/scene/assets.h"
#include "engine/ui/brush.h"
#include "engine/ui/theme.h"

namespace Engine {

namespace {

const Components::Known<SkeletalGraphic> knownSkeletalGraphic("SkeletalGraphic");
const bool loadsSkeletons = (Assets::AddDataLoader<Skeleton>(), true);

template <class T> Ref<T> named(const std::vector<Ref<T>>& all, const std::string& name) {
    const auto place = std::ranges::find_if(all, [&](const auto& one) { return *one->Name == name; });
    return place == all.end() ? nullptr : *place;
}

// Returns the number of joints if the name is unknown, so callers must compare the result with the
// size before using it as an index.
std::size_t jointAt(const Skeleton& skeleton, const std::string& name) {
    const auto& joints = *skeleton.Joints;
    return static_cast<std::size_t>(std::ranges::find_if(joints, [&](const auto& one) { return *one->Name == name; }) - joints.begin());
}

}

// Falls back to another skeleton if none is set or it has no joints, and stores it in the field,
// so that later calls find it there.
const Skeleton& SkeletalGraphic::skeleton() {
    if (!_skeleton.Get() || _skeleton.Get()->Joints->empty()) _skeleton = Assets::LoadNow<Skeleton>("Skeletons/KitBag");
    return *_skeleton.Get();
}

void SkeletalGraphic::OnCopied(const Component& from) { _skin = static_cast<const SkeletalGraphic&>(from)._skin; }

void SkeletalGraphic::SetSkin(const std::string& name) {
    if (auto skin = named(*skeleton().Skins, name))
        _skin = std::move(skin);
    else
        Console::Write(LogKind::Warning, "The skeleton " + skeleton().Name + " has no skin \"" + name + "\"");
}

void SkeletalGraphic::Play(const std::string& clip, bool loop) {
    _clip = named(*skeleton().Clips, clip);
    if (!_clip) Console::Write(LogKind::Warning, "The skeleton " + skeleton().Name + " has no clip \"" + clip + "\"");
    _name = clip;
    _time = 0;
    _loops = loop;
    _isPlaying = _isStarted = true;
}

// Without a clip, `pose` uses only the joints' own values. `_isStarted` keeps `OnFrame` from
// starting the first clip afterwards. `Completed` isn't raised for the interrupted clip.
void SkeletalGraphic::Rest() {
    _clip = nullptr;
    _isPlaying = false;
    _isStarted = true;
}

void SkeletalGraphic::OnFrame(float seconds) {
    if (!_isStarted && !_firstClip->empty()) Play(_firstClip, true);
    if (!_isPlaying) return;
    // The lower limit keeps `std::fmod` from dividing by zero.
    const float length = _clip ? std::max(0.01f, *_clip->Seconds) : 1;
    _time += seconds;
    if (_time < length) return;
    // With a length of 2 and a time of 2.2, a loop continues at 0.2, while a single run stays at 2
    // and so keeps its last pose. A frame that spans several loops still raises `Completed` once.
    _time = _loops ? std::fmod(_time, length) : length;
    // Must be set before the event, or it would overwrite the state of a clip that a handler
    // starts.
    _isPlaying = _loops;
    const std::string name = _name; // copied, because a handler may start another clip
    Completed.Raise(name);
}

void SkeletalGraphic::pose(const Skeleton& skeleton) {
    const auto& joints = *skeleton.Joints;
    struct Values {
        float Of[6] = {0, 0, 0, 1, 1, 1}; // indexed by Track::Kind
    };
    std::vector<Values> values(joints.size());
    for (std::size_t i = 0; i < joints.size(); ++i) values[i].Of[static_cast<int>(Skeleton::Track::Kind::Alpha)] = joints[i]->Alpha;
    if (_clip)
        for (const auto& track : *_clip->Tracks)
            if (const auto joint = jointAt(skeleton, track->Joint); joint < joints.size())
                values[joint].Of[static_cast<int>(*track->Value)] = track->Course->At(_time);
    _poses.assign(joints.size(), {});
    for (std::size_t i = 0; i < joints.size(); ++i) {
        const auto& [x, y, angle, width, height, alpha] = values[i].Of;
        const float turn = (joints[i]->Angle + angle) * DegreesToRadians;
        const Vector2 across{std::cos(turn), std::sin(turn)};
        const Affine own{across * width, Vector2{-across.Y, across.X} * height, *joints[i]->Position + Vector2{x, y}};
        // A joint without a parent gets its own index, and an unknown parent gives the size.
        // Neither is less than `i`, so both count as roots, as does a joint whose parent comes
        // later and has no pose yet.
        const std::size_t parent = joints[i]->Parent->empty() ? i : jointAt(skeleton, joints[i]->Parent);
        _poses[i] = parent < i ? Pose{_poses[parent].Place * own, _poses[parent].Alpha * alpha} : Pose{own, alpha};
    }
}

void SkeletalGraphic::OnDraw(Rect& rect, Brush& brush) {
    const Skeleton& skeleton = this->skeleton();
    pose(skeleton);
    const Box box = rect.Corners();
    const Vector2 whole = box.Size(), wanted = skeleton.Size;
    // The smaller ratio keeps the proportions: a size of 400 x 400 in a rect of 200 x 100 gives
    // 0.25. The skeleton's origin lands in the middle of the rect.
    const float scale = std::min(whole.X / wanted.X, whole.Y / wanted.Y);
    const Affine fitted = brush.Place * Affine{{scale, 0}, {0, scale}, box.Min + whole / 2};
    for (const auto& part : *skeleton.Parts) {
        if ((*part->IsAround && !ShinesAround) || (*part->IsStage && !*_isStaged)) continue;
        const auto joint = jointAt(skeleton, part->Joint);
        if (joint >= _poses.size() || _poses[joint].Alpha <= 0) continue; // invisible, as most parts of a closed bag
        const auto sprite = Theme::Picture(part->Picture);
        if (!sprite) continue;
        Colour tint = *part->Tint * Shown();
        const auto dye = static_cast<std::size_t>(*part->Dye);
        const auto& skin = _skin ? _skin : skeleton.Skins->empty() ? nullptr : skeleton.Skins->front();
        // Dyes count from 1, so dye 1 reads index 0. A negative number becomes huge in the cast
        // and fails the size check.
        if (dye > 0 && skin && dye <= skin->Dyes->size()) tint = tint * (*skin->Dyes)[dye - 1];
        tint.A *= _poses[joint].Alpha;
        if (tint.A <= 0) continue;
        brush.Place = fitted * _poses[joint].Place;
        const Box box{*part->Position - *part->Size / 2, *part->Position + *part->Size / 2};
        brush.Use(sprite->Picture, Shading(), tint, box);
        brush.Quad(box, sprite->UvMin, sprite->UvMax);
    }
}

}
