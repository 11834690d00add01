#pragma once
#include "engine/core/curve.h"
#include "engine/ui/graphic.h"

namespace Engine {

/// A small figure of pictures on joints, with skins and clips; a file of its own.
class Skeleton : public DataAsset {
public:
    struct Joint : Record {
        Field<std::string> Name{this, "Name"};
        Field<std::string> Parent{this, "Parent", std::string()};
        Field<Vector2> Position{this, "Position", Vector2{}};
        Field<float> Angle{this, "Angle", 0.f};
        Field<Vector2> Scale{this, "Scale", Vector2{1, 1}};
    };
    /// Parts are drawn in the order of the file.
    struct Part : Record {
        Field<std::string> Joint{this, "Joint"};
        Field<std::string> Picture{this, "Picture"}; // of the house style
        Field<Vector2> Position{this, "Position", Vector2{}};
        Field<Vector2> Size{this, "Size"};
        Field<std::string> Dye{this, "Dye", std::string()}; // the skin's colour that tints it
        Field<Colour> Tint{this, "Tint", Colour{}};
    };
    struct Skin : Record {
        Field<std::string> Name{this, "Name"};
        Field<Colour> Main{this, "Main", Colour{}};
        Field<Colour> Trim{this, "Trim", Colour{}};
    };
    /// One value of one joint over a clip, on top of the set-up pose.
    struct Track : Record {
        Field<std::string> Joint{this, "Joint"};
        Field<std::string> Value{this, "Value"}; // "X", "Y", "Angle", "ScaleX", "ScaleY" or "Alpha"
        Field<Curve> Course{this, "Course"};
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
};

/// Shows a skeleton. One track: a new clip replaces the old one at once. Works while hidden.
class SkeletalGraphic : public Graphic {
public:
    /// An unknown one is written to the console and changes nothing.
    void SetSkin(const std::string& name);
    void Play(const std::string& clip, bool loop);
    /// The set-up pose, nothing playing.
    void Rest();
    bool IsPlaying() const;
    /// Names the clip that ended, each time round when looped.
    Event<const std::string&> Completed;
};

}
