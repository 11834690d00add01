#pragma once
#include "engine/scene/fields.h"
#include "view/game/cricketers/cricketer_bones.h"
#include "view/game/cricketers/cricketer_shape.h"

namespace View {

enum class CricketerRole { Batter, Bowler };
/// The player's team is blue, the opponent's red.
enum class Team { Mine, Theirs };
/// Which part of a shirt has the second colour.
enum class Kit { Plain, Sides, Yoke, Band, Sleeves };

}

NAMES_OF(View::CricketerRole, Batter, Bowler);
NAMES_OF(View::Team, Mine, Theirs);
NAMES_OF(View::Kit, Plain, Sides, Yoke, Band, Sleeves);

namespace View {

/// The appearance of a cricketer, on his card and on the field. Texts such as `HairCut` or `Headgear` choose parts of the shape by name.
struct CricketerLook : Engine::Record {
    Engine::Field<int> Card{this, "Card", 0};
    /// The two-digit number on the back of the shirt.
    Engine::Field<int> Number{this, "Number", 10};
    Engine::Field<Engine::Colour> Skin{this, "Skin", Engine::Colour{0.62f, 0.42f, 0.28f}}, Hair{this, "Hair", Engine::Colour{0.08f, 0.06f, 0.05f}};
    /// Colour of details, for example on gloves, pads, bat and headgear, and the second colour of the shirt.
    Engine::Field<Engine::Colour> Accent{this, "Accent", Engine::Colour{1, 0.82f, 0.25f}};
    Engine::Field<std::string> HairCut{this, "HairCut", std::string("Short")}, Beard{this, "Beard", std::string()},
        Mood{this, "Mood", std::string("Calm")};
    Engine::Field<bool> HasLashes{this, "HasLashes", false};
    /// Bowlers wear a cap instead of a helmet.
    Engine::Field<std::string> Headgear{this, "Headgear", std::string("Helmet")}, Wears{this, "Wears", std::string()};
    /// Decoration of the headgear, such as an emblem or a feather. Empty: none.
    Engine::Field<std::string> Crest{this, "Crest", std::string()};
    Engine::Field<View::Kit> Kit{this, "Kit", View::Kit::Sides};
    Engine::Field<float> Height{this, "Height", 1.f}, Width{this, "Width", 1.f}, Face{this, "Face", 1.f};
    /// Name of the move that contains the pose of the card's portrait.
    Engine::Field<std::string> Portrait{this, "Portrait", std::string("stand")};
    /// True: the portrait shows the cricketer as a bowler, with a ball instead of a bat.
    bool IsShownBowling() const { return Portrait->starts_with("portrait_ball"); }
};

/// The appearance of all cards' cricketers, from content/data/Figures/Cards.txt.
class CricketerLooks final : public Engine::DataAsset {
public:
    /// Returns the card's appearance. For an unknown card, returns the first appearance in the file.
    const CricketerLook& Of(std::uint32_t cardID) const;
    const std::vector<Engine::Ref<CricketerLook>>& All() const { return _cards.Get(); }

private:
    Engine::Field<std::vector<CricketerLook>> _cards{this, "Cards"};
};

/// Creates the complete mesh of a cricketer. `isMirrored`: the bones are mirrored, so prints and digits are mirrored back. `mood`: replaces the
/// expression of `look`, unless empty. `hasWhiteBall`: true under floodlights, where the bowler holds a white ball.
Engine::Ref<Engine::Mesh> Dressed(const CricketerShape& shape, const CricketerLook& look, CricketerRole role, Team team, bool isMirrored,
                                  const std::string& mood = "", bool hasWhiteBall = false);

}
