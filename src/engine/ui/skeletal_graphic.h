#pragma once
#include "engine/core/curve.h"
#include "engine/scene/fields.h"
#include "engine/ui/affine.h"
#include "engine/ui/graphic.h"

namespace Engine {

/// A small figure of pictures on joints, with skins and clips. A file under content/data.
class Skeleton : public DataAsset {
public:
    struct Joint : Record {
        Field<std::string> Name{this, "Name"};
        Field<std::string> Parent{this, "Parent", std::string()}; // stands before it in the file
        Field<Vector2> Position{this, "Position", Vector2{}};
        Field<float> Angle{this, "Angle", 0.f}, Alpha{this, "Alpha", 1.f};
    };
    /// Drawn in the order of the file.
    struct Part : Record {
        Field<std::string> Joint{this, "Joint"};
        Field<std::string> Picture{this, "Picture"}; // of the house style
        Field<Vector2> Position{this, "Position", Vector2{}};
        Field<Vector2> Size{this, "Size"};
        Field<int> Dye{this, "Dye", 0}; // which of the skin's colours tints it; 0: none
        Field<Colour> Tint{this, "Tint", Colour{}};
        Field<bool> IsAround{this, "IsAround", false}; // light that lies over whatever is behind the graphic
        Field<bool> IsStage{this, "IsStage", false}; // what it stands on or before, where a graphic is the subject of its screen
    };
    struct Skin : Record {
        Field<std::string> Name{this, "Name"};
        Field<std::vector<Colour>> Dyes{this, "Dyes"};
    };
    /// One value of one joint over a clip, on top of the set-up pose; `Alpha` in its place.
    struct Track : Record {
        enum class Kind { X, Y, Angle, Width, Height, Alpha };
        Field<std::string> Joint{this, "Joint"};
        Field<Kind> Value{this, "Value"};
        Field<Curve> Course{this, "Course"}; // over seconds
    };
    struct Clip : Record {
        Field<std::string> Name{this, "Name"};
        Field<float> Seconds{this, "Seconds", 1.f};
        Field<std::vector<Track>> Tracks{this, "Tracks", Optional};
    };

    Field<std::vector<Joint>> Joints{this, "Joints"};
    Field<std::vector<Part>> Parts{this, "Parts"};
    Field<std::vector<Skin>> Skins{this, "Skins", Optional};
    Field<std::vector<Clip>> Clips{this, "Clips", Optional};
    Field<Vector2> Size{this, "Size", Vector2{400, 400}}; // what is fitted into the graphic's rect
};

/// Shows a skeleton. One track: a new clip replaces the old one at once. All calls work while it is hidden.
class SkeletalGraphic : public Graphic {
public:
    /// An unknown one is written to the console and changes nothing.
    void SetSkin(const std::string& name);
    /// A clip that the skeleton lacks is written to the console and lasts a second, so that who waits for its end goes on.
    void Play(const std::string& clip, bool loop);
    /// The set-up pose, nothing playing.
    void Rest();
    bool IsPlaying() const { return _isPlaying; }
    /// Names the clip that ended, each time round when looped.
    Event<const std::string&> Completed;
    /// Without it the parts that say so are left out, for who stands before others.
    bool ShinesAround = true;

    void OnFrame(float seconds) override;
    void OnDraw(Rect& rect, Brush& brush) override;
    void OnCopied(const Component& from) override;

private:
    struct Pose {
        Affine Place;
        float Alpha = 1;
    };
    const Skeleton& skeleton();
    void pose(const Skeleton& skeleton);

    Field<Ref<Skeleton>> _skeleton{this, "Skeleton", Optional};
    Field<std::string> _firstClip{this, "Clip", std::string()}; // looped from the start
    Field<bool> _isStaged{this, "IsStaged", false};
    Ref<Skeleton::Skin> _skin;
    Ref<Skeleton::Clip> _clip;
    std::string _name; // of the clip
    float _time = 0;
    bool _loops = false, _isPlaying = false, _isStarted = false;
    std::vector<Pose> _poses; // a joint each
};

}

NAMES_OF(Engine::Skeleton::Track::Kind, X, Y, Angle, Width, Height, Alpha);
