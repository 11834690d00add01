#pragma once
#include "engine/scene/fields.h"
#include "view/game/cricketers/cricketer_bones.h"
#include "view/game/cricketers/cricketer_shape.h"

namespace View {

enum class CricketerRole { Batter, Bowler };
/// Whose side he plays on: mine is blue, theirs is red.
enum class Team { Mine, Theirs };
/// Where a shirt has its second colour.
enum class Kit { Plain, Sides, Yoke, Band, Sleeves };

}

NAMES_OF(View::CricketerRole, Batter, Bowler);
NAMES_OF(View::Team, Mine, Theirs);
NAMES_OF(View::Kit, Plain, Sides, Yoke, Band, Sleeves);

namespace View {

/// What tells one cricketer from another, on his card and on the field. Hair, beard, headgear and so on name parts of the shape.
struct CricketerLook : Engine::Record {
    Engine::Field<int> Card{this, "Card", 0};
    /// On his back, two digits.
    Engine::Field<int> Number{this, "Number", 10};
    Engine::Field<Engine::Colour> Skin{this, "Skin", Engine::Colour{0.62f, 0.42f, 0.28f}}, Hair{this, "Hair", Engine::Colour{0.08f, 0.06f, 0.05f}};
    /// His own colour: gloves, bat, bands, the cap's peak and the shirt's second colour.
    Engine::Field<Engine::Colour> Accent{this, "Accent", Engine::Colour{1, 0.82f, 0.25f}};
    Engine::Field<std::string> HairCut{this, "HairCut", std::string("Short")}, Beard{this, "Beard", std::string()},
        Mood{this, "Mood", std::string("Calm")};
    Engine::Field<bool> HasLashes{this, "HasLashes", false};
    /// A bowler wears a cap where a batter has a helmet.
    Engine::Field<std::string> Headgear{this, "Headgear", std::string("Helmet")}, Wears{this, "Wears", std::string()};
    /// On the headgear. Most of the players who are hard to get have one.
    Engine::Field<std::string> Crest{this, "Crest", std::string()};
    Engine::Field<View::Kit> Kit{this, "Kit", View::Kit::Sides};
    Engine::Field<float> Height{this, "Height", 1.f}, Width{this, "Width", 1.f}, Face{this, "Face", 1.f};
    /// The move that he is portrayed in.
    Engine::Field<std::string> Portrait{this, "Portrait", std::string("stand")};
};

/// How each card's player looks: content/data/Figures/Cards.txt.
class CricketerLooks final : public Engine::DataAsset {
public:
    /// Unknown cards get the first one's.
    const CricketerLook& Of(std::uint32_t cardID) const;
    const std::vector<Engine::Ref<CricketerLook>>& All() const { return _cards.Get(); }

private:
    Engine::Field<std::vector<CricketerLook>> _cards{this, "Cards"};
};

/// Everything on him as one mesh. `isMirrored`: his bones are turned as in a mirror, and his number is still to be read. `mood`: instead of his own.
/// `hasWhiteBall`: a bowler by night, see `StadiumSceneReferences::HasWhiteBall`.
Engine::Ref<Engine::Mesh> Dressed(const CricketerShape& shape, const CricketerLook& look, CricketerRole role, Team team, bool isMirrored,
                                  const std::string& mood = "", bool hasWhiteBall = false);

}
