#pragma once
#include "engine/core/curve.h"
#include "engine/scene/fields.h"
#include "engine/ui/affine.h"
#include "engine/ui/graphic.h"

namespace Engine {

/// An animated figure of images on joints, with skins and clips, from a file in content/data.
class Skeleton : public DataAsset {
public:
    struct Joint : Record {
        Field<std::string> Name{this, "Name"};
        Field<std::string> Parent{this, "Parent", std::string()}; // the parent joint must come earlier in the file
        Field<Vector2> Position{this, "Position", Vector2{}};
        Field<float> Angle{this, "Angle", 0.f}, Alpha{this, "Alpha", 1.f};
    };
    /// An image on a joint. Parts are drawn in the order of the file.
    struct Part : Record {
        Field<std::string> Joint{this, "Joint"};
        Field<std::string> Picture{this, "Picture"}; // an image of the theme
        Field<Vector2> Position{this, "Position", Vector2{}};
        Field<Vector2> Size{this, "Size"};
        Field<int> Dye{this, "Dye", 0}; // number of the skin's colour that tints the part; 0: no colour
        Field<Colour> Tint{this, "Tint", Colour{}};
        Field<bool> IsAround{this, "IsAround", false}; // a glow around the figure, hidden if `ShinesAround` is false
        Field<bool> IsStage{this, "IsStage", false}; // floor or background, shown only if the figure is the main subject of its screen
    };
    struct Skin : Record {
        Field<std::string> Name{this, "Name"};
        Field<std::vector<Colour>> Dyes{this, "Dyes"};
    };
    /// Animates one value of a joint during a clip. `X`, `Y` and `Angle` are added to the joint's initial values, `Width` and `Height` scale the
    /// joint, and `Alpha` replaces its initial value.
    struct Track : Record {
        enum class Kind { X, Y, Angle, Width, Height, Alpha };
        Field<std::string> Joint{this, "Joint"};
        Field<Kind> Value{this, "Value"};
        Field<Curve> Course{this, "Course"}; // the value over the time since the clip's start, in seconds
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
    Field<Vector2> Size{this, "Size", Vector2{400, 400}}; // the area that is scaled to fit into the graphic's rect
};

/// Shows a skeleton. A new clip replaces the current one immediately. All functions also work while the graphic is hidden.
class SkeletalGraphic : public Graphic {
public:
    /// An unknown name is logged and changes nothing.
    void SetSkin(const std::string& name);
    /// An unknown clip is logged and lasts a second, so that code that waits for `Completed` continues.
    void Play(const std::string& clip, bool loop);
    /// Shows the initial pose.
    void Rest();
    bool IsPlaying() const { return _isPlaying; }
    /// Raised with the clip's name when the clip ends, also after each loop.
    Event<const std::string&> Completed;
    /// False: leaves out the parts with `IsAround` (the glow), for figures that are drawn over other figures.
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
    Field<std::string> _firstClip{this, "Clip", std::string()}; // played in a loop from the beginning
    Field<bool> _isStaged{this, "IsStaged", false};
    Ref<Skeleton::Skin> _skin;
    Ref<Skeleton::Clip> _clip;
    std::string _name; // the clip's name
    float _time = 0;
    bool _loops = false, _isPlaying = false, _isStarted = false;
    std::vector<Pose> _poses; // one per joint
};

}

NAMES_OF(Engine::Skeleton::Track::Kind, X, Y, Angle, Width, Height, Alpha);
