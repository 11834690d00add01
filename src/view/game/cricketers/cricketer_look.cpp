/*
 * Builds one coloured mesh for a cricketer from his look, his role and his team. The look is
 * fetched by card ID, and its texts are turned into a list of part names, while its colours and
 * the team give a table with one colour per kind of cloth. The parts are then found by name in the
 * shared shape and appended to a single mesh, with the table's colours multiplied into the
 * vertices. The names put together here must therefore match those in the shape exactly, or
 * building the mesh throws.
 */
#include "view/game/cricketers/cricketer_look.h"

namespace View {

using Engine::Colour;

// The comma expression exists for its side effect: the loader is registered while static variables
// are initialised.
static const bool loadsLooks = (Engine::Assets::AddDataLoader<CricketerLooks>(), true);

const CricketerLook& CricketerLooks::Of(std::uint32_t cardID) const {
    const auto& cards = _cards.Get();
    // Without this check, the fallback below would call front() on an empty list.
    if (cards.empty()) throw std::runtime_error("No card has an appearance");
    const auto place = std::ranges::find_if(cards, [&](const auto& look) { return look->Card == static_cast<int>(cardID); });
    return place == cards.end() ? *cards.front() : **place;
}

namespace {

/// Returns the names of the mesh parts that form a cricketer with this look, such as "Shirt" and "Head".
std::vector<std::string> partsOf(const CricketerLook& look, CricketerRole role, const std::string& mood) {
    const bool bats = role == CricketerRole::Batter;
    std::string headgear = look.Headgear;
    // Replaced before `isCovered` is computed, so a bowler's cap also selects the covered hair.
    if (headgear == "Helmet" && !bats) headgear = "Cap";
    // A headband leaves the top of the head visible, so it goes with the full hair.
    const bool isCovered = headgear != "None" && headgear != "Headband";
    std::vector<std::string> parts{"Shirt", "Emblem", "Trousers", "Arms", "Neck", "Head", "Shoes", "Eyes", "Mood " + (mood.empty() ? *look.Mood : mood)};
    // Only the last two digits count, with a leading zero: 7 gives "First 0" and "Second 7", 123
    // gives "First 2" and "Second 3".
    parts.push_back("First " + std::to_string(look.Number / 10 % 10));
    parts.push_back("Second " + std::to_string(look.Number % 10));
    if (*look.HairCut != "Bald") parts.push_back((isCovered ? "Covered " : "Hair ") + *look.HairCut);
    else {
        parts.push_back("Nape");
        if (!isCovered) parts.push_back("Bald");
    }
    // Optional parts: an empty text means that there is nothing to add, so the headgear "None" is
    // turned into one.
    for (const std::string& part :
         {*look.Beard, *look.Wears, *look.Crest, std::string(look.HasLashes ? "Lashes" : ""), headgear == "None" ? "" : headgear})
        if (!part.empty()) parts.push_back(part);
    for (const char* part : bats ? std::vector{"Gloves", "Pads", "Bat"} : std::vector{"Shins", "Wrists", "Hands", "Ball"}) parts.push_back(part);
    return parts;
}

using Colours = std::array<Colour, static_cast<std::size_t>(Cloth::Count)>;

Colours coloursOf(const CricketerLook& look, Team team) {
    const bool isMine = team == Team::Mine;
    const Colour shirt = isMine ? Colour{0.10f, 0.38f, 1} : Colour{0.96f, 0.20f, 0.16f},
                 trim = isMine ? Colour{1, 0.82f, 0.25f} : Colour{0.96f, 0.95f, 0.92f};
    const Colour white{0.97f, 0.97f, 0.95f}, dark{0.07f, 0.06f, 0.08f}, skin = look.Skin, hair = look.Hair, accent = look.Accent;
    // The second colour goes to the one area that the kit names. With `Kit::Yoke`, sides, band and
    // sleeves keep the shirt's colour; `Kit::Plain` matches no area.
    const auto second = [&](Kit kit) { return look.Kit == kit ? accent : shirt; };
    Colours colours;
    const auto set = [&](Cloth cloth, Colour colour) { colours[static_cast<std::size_t>(cloth)] = colour; };
    set(Cloth::Skin, skin);
    set(Cloth::Blush, Colour::Mix(skin, skin * Colour{1.04f, 0.72f, 0.68f}, 0.5f));
    set(Cloth::Lips, skin * Colour{0.70f, 0.42f, 0.42f});
    set(Cloth::Hair, hair);
    set(Cloth::Brow, Colour::Mix(hair, skin * Colour{0.35f, 0.3f, 0.3f}, 0.55f));
    set(Cloth::White, white);
    set(Cloth::Iris, {0.30f, 0.17f, 0.09f});
    set(Cloth::Dark, dark);
    set(Cloth::Shirt, shirt);
    set(Cloth::Side, second(Kit::Sides));
    set(Cloth::Yoke, second(Kit::Yoke));
    set(Cloth::Band, second(Kit::Band));
    set(Cloth::Sleeve, second(Kit::Sleeves));
    set(Cloth::Trim, trim);
    // darker than the shirt, so that shirt and trousers are easy to distinguish
    set(Cloth::Trousers, isMine ? Colour{0.07f, 0.17f, 0.52f} : Colour{0.52f, 0.07f, 0.10f});
    set(Cloth::Pad, white);
    set(Cloth::Accent, accent);
    set(Cloth::Hat, shirt);
    set(Cloth::Peak, accent);
    set(Cloth::Steel, {0.46f, 0.50f, 0.58f});
    set(Cloth::Wood, {1, 0.96f, 0.84f}); // brighter than any pitch behind it
    set(Cloth::Sole, {0.22f, 0.22f, 0.26f});
    set(Cloth::Ball, {0.80f, 0.10f, 0.09f});
    set(Cloth::Seam, white);
    set(Cloth::Number, white);
    set(Cloth::Lens, Colour::Mix({0.09f, 0.10f, 0.20f}, accent, 0.35f));
    return colours;
}

/// How strongly a material reflects light, 0..1.
float gloss(Cloth cloth, bool isHelmet) {
    switch (cloth) {
    case Cloth::Ball:
    case Cloth::Lens:
    case Cloth::Steel: return 1;
    // Hat and peak are shared by all headgear, but only a helmet is shiny.
    case Cloth::Hat:
    case Cloth::Peak: return isHelmet ? 1.f : 0.f;
    case Cloth::Hair: return 0.7f;
    case Cloth::Skin:
    case Cloth::Blush: return 0.35f;
    default: return 0;
    }
}
}

Engine::Ref<Engine::Mesh> Dressed(const CricketerShape& shape, const CricketerLook& look, CricketerRole role, Team team, bool isMirrored,
                                  const std::string& mood, bool hasWhiteBall) {
    Colours colours = coloursOf(look, team);
    // The seam's colour is white, so swapping the two entries gives a white ball with a red seam.
    if (hasWhiteBall) std::swap(colours[static_cast<std::size_t>(Cloth::Ball)], colours[static_cast<std::size_t>(Cloth::Seam)]);
    auto mesh = std::make_shared<Engine::Mesh>();
    for (const std::string& name : partsOf(look, role, mood)) {
        const auto* part = shape.Find(name);
        if (!part) throw std::runtime_error("The cricketers' shape has no part \"" + name + "\"");
        const bool turns = isMirrored && (name.starts_with("First ") || name.starts_with("Second ")); // digits are mirrored back, to stay readable
        // Here the shape stays as it is and only the texture coordinate is flipped, for example
        // from 0.2 to 0.8.
        const bool hasPrint = isMirrored && (name == "Shirt" || name == "Bat"); // prints on the shirt and the bat are mirrored back, too
        // A part's indices count from its own first vertex, so they are shifted by the number of
        // vertices already in the mesh.
        const auto first = static_cast<std::uint32_t>(mesh->Vertices.size());
        for (std::size_t i = 0; i < part->Vertices.size(); ++i) {
            auto& vertex = mesh->Vertices.emplace_back(part->Vertices[i]);
            // `Cloths` runs parallel to `Vertices`, one entry for each. For hair, the ring added
            // below is strongest where the normal's Y is 0.6 and has faded out at 0.35 and 0.85.
            Colour colour = colours[static_cast<std::size_t>(part->Cloths[i])];
            // Adds a ring of light to the hair, because dark heads would look like balls from behind.
            if (part->Cloths[i] == Cloth::Hair)
                colour = Colour::Mix(colour, {1, 0.92f, 0.82f}, 0.22f * std::max(0.f, 1 - std::abs(vertex.Normal.Y - 0.6f) * 4));
            // Alpha carries the lack of gloss rather than transparency: 0 for steel, 0.65 for
            // skin, 1 for plain cloth. The bat has a fixed 0.5, whatever its cloths.
            vertex.Tint = (vertex.Tint * colour).WithAlpha(name == "Bat" ? 0.5f : 1 - gloss(part->Cloths[i], name == "Helmet"));
            if (hasPrint) vertex.Uv.X = 1 - vertex.Uv.X;
            if (name == "Ball" && hasWhiteBall) // turns the seam to the camera, so that the white ball is recognisable
                for (auto* one : {&vertex.Position, &vertex.Normal}) *one = {one->X, -one->Z, one->Y};
            if (!turns) continue;
            vertex.Position.X *= -1;
            vertex.Normal.X *= -1;
        }
        // Negating X reverses the winding of a triangle, so the corners of mirrored digits are
        // added in the order 0, 2, 1 to keep their front side.
        for (std::size_t i = 0; i < part->Indices.size(); i += 3)
            for (const std::size_t corner : {0, turns ? 2 : 1, turns ? 1 : 2}) mesh->Indices.push_back(first + part->Indices[i + corner]);
    }
    return mesh;
}

}
