// Templates that nobody has drawn yet, made from what their layout asks for. The names tell what a thing is for: a PlayButton says "Play",
// a TitleText stands on top, what begins like an object's name lies in that object and is hidden with it.
#include "engine/core/text.h"
#include "engine/scene/layout.h"
#include "engine/ui/graphic.h"
#include "engine/ui/theme.h"

namespace Engine {

namespace {

using Node = Template::Node;
using Values = std::vector<std::pair<std::string, std::string>>;

// `roleOf` gives a first role from kind and name; `nest` and `header` may change it later. Mark
// and Badge come only from `nest`, for pieces that lie on a button.
enum class Role { Text, Title, Button, Corner, Picture, Bar, Input, Figure, Scroller, Group, Card, Mark, Badge, Other };

/// Over the whole screen with or without a ground of its own, a strip along an edge, or a part of something else.
enum class Kind { Screen, Overlay, Top, Bottom, PopUp, Card };

// A field of the layout that refers to an object or a component, with the role that decides where
// it is drawn. `Inside` is an index into the same vector, so the order of the pieces must not
// change once `nest` has run.
struct Piece {
    std::string Name, Kind; // the field's name may be a path
    std::string Leaf;       // its last part, by which the object is called
    Role Is = Role::Other;
    bool IsList = false;
    int Inside = -1; // which piece holds it
};

// ---- names

/// "OKButton" -> OK, Button; "BallScore6" -> Ball, Score, 6
std::vector<std::string> wordsOf(const std::string& name) {
    std::vector<std::string> found;
    char last = ' ';
    // `last` also moves on over skipped characters, so a separator ends a word: "top_bar" gives
    // top and bar.
    for (std::size_t i = 0; i < name.size(); last = name[i++]) {
        const auto is = [](auto kind, char c) { return kind(static_cast<unsigned char>(c)) != 0; };
        const char next = i + 1 < name.size() ? name[i + 1] : ' ';
        if (!is(isalnum, name[i])) continue;
        // A capital starts a word after anything but a capital, or as the last of several capitals
        // before a small letter. In "OKButton", K follows O and precedes B, so it stays with O; B
        // follows K but precedes u, so it starts Button.
        const bool startsWord = is(isupper, name[i]) && (!is(isupper, last) || is(islower, next));
        if (startsWord || !is(isalnum, last) || is(isdigit, name[i]) != is(isdigit, last)) found.emplace_back();
        found.back() += name[i];
    }
    return found;
}

bool says(const std::string& name, std::initializer_list<const char*> wanted) {
    // Compares whole words, so "PlayerName" doesn't say "play". `wanted` must be in lower case,
    // since only the words of the name are converted.
    const auto parts = wordsOf(name);
    return std::any_of(parts.begin(), parts.end(), [&](const auto& word) {
        return std::any_of(wanted.begin(), wanted.end(), [&](const char* one) { return ToLower(word) == one; });
    });
}

/// "MainPlayerNameText" -> "MainPlayerName"
std::string stem(const std::string& name) {
    std::string found = name;
    // Repeats, because removing one ending can uncover another that comes earlier in the list:
    // "PlayButtonText" loses Text, then Button in the next pass, and leaves "Play". The size check
    // keeps at least two characters, so "OKButton" becomes "OK" but "XButton" stays as it is.
    for (bool more = true; more;) {
        more = false;
        for (const std::string end : {"SceneObject", "GameObject", "Object", "Button", "Text", "Panel", "Parent", "Layout", "Screen", "PopUp", "Popup", "Display", "Image", "Input"})
            if (found.size() > end.size() + 1 && found.ends_with(end)) {
                found.resize(found.size() - end.size());
                more = true;
            }
    }
    return found;
}

/// "MainPlayerName" -> "Main player name"
std::string readable(const std::string& name) {
    std::string text;
    for (const auto& word : wordsOf(stem(name))) text += text.empty() ? word : " " + ToLower(word);
    if (!text.empty()) text[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(text[0])));
    return text;
}

// ---- pieces

Role roleOf(const std::string& name, const std::string& kind) {
    if (kind == "Text") return says(name, {"title", "heading", "header"}) ? Role::Title : Role::Text;
    if (kind == "TextInput") return Role::Input;
    if (kind == "SkeletalGraphic") return Role::Figure;
    if (kind == "ScrollArea") return Role::Scroller;
    if (kind == "Image" || kind == "Graphic") return says(name, {"fill", "bar", "progress"}) ? Role::Bar : Role::Picture;
    if (kind == "object" || kind == "Rect") return Role::Group;
    // The remaining kinds are told apart with the help of an instance. A kind such as "BuyButton"
    // counts as a button only if `Make` returns something for it; a null `made` also fails the
    // cast, and ends as Other unless the kind is "Button" itself.
    const auto made = Components::Make(kind);
    if (dynamic_cast<Layout*>(made.get())) return Role::Card;
    const bool isButton = kind == "Button" || (made && kind.ends_with("Button"));
    if (isButton) return says(name, {"back", "close", "cross", "exit"}) ? Role::Corner : Role::Button;
    return Role::Other;
}

// A kind is a reference if it isn't one of the plain values. Lists are refused too, so `piecesOf`
// strips "list of " before it asks: a list of buttons then passes, and a list of numbers doesn't.
bool isReference(const std::string& kind) {
    static const std::initializer_list<const char*> plain{"text", "bool", "number", "choice", "vector", "colour", "curve", "gradient", "asset", "record"};
    return std::find(plain.begin(), plain.end(), kind) == plain.end() && !kind.starts_with("list of ");
}

std::vector<Piece> piecesOf(const Fields& layout) {
    std::vector<Piece> pieces;
    for (const auto* field : layout.AllFields()) {
        // Without a slash, `rfind` returns npos, and npos + 1 wraps to 0, so the leaf is the whole
        // name. "Shop/BuyButton" gives "BuyButton".
        Piece piece{field->Name, field->Kind(), field->Name.substr(field->Name.rfind('/') + 1)};
        if (piece.Kind.starts_with("list of ")) {
            piece.IsList = true;
            piece.Kind = piece.Kind.substr(8);
        }
        if (!isReference(piece.Kind)) continue;
        piece.Is = roleOf(piece.Leaf, piece.Kind);
        pieces.push_back(std::move(piece));
    }
    return pieces;
}

/// On a button lie its label, the mark of being selected, and the badge that something is new.
Role onButton(const Piece& piece, const Piece& button) {
    // A list is drawn as several samples, while a single field points to only one object, so lists
    // neither hold parts of a button nor become one.
    if (button.Is != Role::Button || button.IsList || piece.IsList) return Role::Other;
    if (piece.Is == Role::Text && piece.Name.starts_with(button.Name + "/")) return Role::Text;
    const std::string begin = stem(button.Leaf);
    // A stem of one or two letters would match too many names, so "OKText" isn't taken as the
    // label of "OKButton".
    if (begin.size() < 3 || !piece.Leaf.starts_with(begin)) return Role::Other;
    // With "ShopButton", a text "ShopText" has the same stem and is the label, a text
    // "ShopCounterText" is a badge, and an image "ShopSelected" is the mark.
    if (piece.Is == Role::Text && stem(piece.Leaf) == begin) return Role::Text;
    if (piece.Is != Role::Text && piece.Is != Role::Group && piece.Is != Role::Picture) return Role::Other;
    if (says(piece.Leaf, {"notif", "notification", "indicator", "badge", "counter"})) return Role::Badge;
    return piece.Is != Role::Text && says(piece.Leaf, {"selected"}) ? Role::Mark : Role::Other;
}

/// What belongs to a button lies on it, and anything else in the object with the longest name that it begins with.
void nest(std::vector<Piece>& pieces) {
    for (auto& piece : pieces) {
        // The stem of a group needs more than three letters, and a longer match replaces a shorter
        // one: "ShopItemsText" goes into "ShopItemsPanel" rather than "ShopPanel".
        std::size_t longest = 3;
        for (std::size_t i = 0; i < pieces.size(); ++i) {
            const auto& holder = pieces[i];
            if (&holder == &piece) continue;
            // A button has priority: it overwrites a group found earlier and ends the search, so
            // the first matching button in the layout's order wins.
            if (const Role role = onButton(piece, holder); role != Role::Other) {
                piece.Inside = static_cast<int>(i);
                // A badge that is a text keeps the role Text, so that `onTop` draws a number
                // instead of a ball. `button` later asks `onButton` again to tell it from the
                // label.
                piece.Is = role == Role::Badge && piece.Is == Role::Text ? Role::Text : role;
                break;
            }
            const std::string begin = stem(holder.Leaf);
            // A group never holds another group, so drawing one goes only a single level down to
            // its pieces. Corner buttons stay free, because `put` passes over anything that has a
            // holder.
            const bool isPart = holder.Is == Role::Group && !holder.IsList && piece.Is != Role::Group && piece.Is != Role::Title && piece.Is != Role::Corner;
            if (!isPart || begin.size() <= longest || !piece.Leaf.starts_with(begin)) continue;
            longest = begin.size();
            piece.Inside = static_cast<int>(i);
        }
    }
}

// ---- nodes

Node& add(Node& parent, const std::string& name) {
    // Callers finish a child before they add its next sibling, so the returned reference doesn't
    // have to survive a growing list of children. Keep to this order when adding nodes.
    parent.Children.emplace_back().Name = name;
    return parent.Children.back();
}

void with(Node& node, const std::string& component, const Values& values = {}) {
    FieldValue type;
    type.Name = component;
    for (const auto& [name, text] : values) type.Lines.push_back({name, text, {}, 0});
    node.Components.push_back(std::move(type));
}

const Values Whole{{"AnchorMin", "0 0"}, {"AnchorMax", "1 1"}, {"Size", "0 0"}};

std::string number(float value) { return ToText(value); }

Node& text(Node& parent, const std::string& name, const std::string& value, const std::string& style, const std::string& tint) {
    Node& node = add(parent, name);
    // `button` and `input` change these parts later as Components[0] and Components[1], so Rect
    // has to stay first and Text second.
    with(node, "Rect", Whole);
    with(node, "Text", {{value == "{0}" ? "Value" : "Key", value}, {"Style", style}, {"Tint", tint}, {"Smallest", "18"}});
    return node;
}

// Gives three numbers separated by spaces, without alpha, so that callers can append one, as in "
// 0.78".
std::string hex(const std::string& colour) {
    const Colour c = Theme::ColourOf(colour);
    return number(c.R) + " " + number(c.G) + " " + number(c.B);
}

// Draws one layout, once: `header` changes the roles of pieces and `finish` moves `_found` away,
// so another layout needs a Drawer of its own, as nested cards do. It keeps only a reference to
// the layout, which must live until the drawing is done.
class Drawer {
public:
    Drawer(const Layout& layout, std::string title) : _layout(layout), _title(std::move(title)), _pieces(piecesOf(layout)) { nest(_pieces); }

    Node Draw(Kind kind) {
        Node root;
        _kind = kind;
        // A card is its own root, without a panel in between, so its paths have no "Panel/" in
        // front.
        if (kind == Kind::Card) {
            Card(root);
            return root;
        }
        with(root, "Rect", Whole);
        if (kind == Kind::Screen) with(root, "Backdrop");
        if (kind == Kind::PopUp) {
            Node& shade = add(root, "Shade");
            with(shade, "Rect", Whole);
            with(shade, "Image", {{"Tint", hex("night") + " 0.78"}});
        }
        Node& panel = add(root, "Panel");
        if (kind == Kind::Top || kind == Kind::Bottom) {
            strip(panel);
        } else if (kind == Kind::PopUp) {
            // Only a start: `HousePanel` computes the size of a pop-up from its content.
            with(panel, "Rect", {{"Size", "1200 700"}});
            with(panel, "Image", {{"Style", "Panel"}});
            with(panel, "HousePanel", {{"IsPopUp", "yes"}});
            _title.clear(); // code says what it is about
            fill(panel, "Panel/");
        } else {
            // Room for the strips that lie over the screens.
            with(panel, "Rect", {{"AnchorMin", "0 0"}, {"AnchorMax", "1 1"}, {"Size", "0 -230"}, {"Position", "0 10"}});
            with(panel, "HousePanel");
            // With an empty title, `header` draws a header only if the layout has a title field of
            // its own.
            if (kind == Kind::Overlay) _title.clear();
            fill(panel, "Panel/");
        }
        // Comes last, because the drawing above collects in `_found` where each field finds its
        // object.
        finish(root);
        return root;
    }

    /// A part of a screen, such as an item of a list.
    void Card(Node& root) {
        with(root, "Rect", {{"Size", "380 420"}});
        with(root, "Image", {{"Style", "Tile"}, {"TakesTouch", "no"}});
        with(root, "Pack", {{"Margin", "26 24 26 36"}, {"Gap", "14"}, {"FitsContent", "yes"}, {"Widest", "430"}});
        put(root, "", [](const Piece&) { return true; });
        finish(root);
    }

private:
    void finish(Node& root) {
        // `typeid` of the reference yields the class of the actual layout, whose component is
        // added here. It is then the last one on the root, and its fields receive the collected
        // paths.
        with(root, ShortClassName(typeid(_layout)));
        root.Components.back().Lines = std::move(_found);
    }

    void strip(Node& panel) {
        const bool isTop = _kind == Kind::Top;
        with(panel, "Rect", {{"AnchorMin", isTop ? "0 1" : "0 0"}, {"AnchorMax", isTop ? "1 1" : "1 0"}, {"Pivot", isTop ? "0.5 1" : "0.5 0"},
                             {"Size", isTop ? "0 124" : "0 144"}});
        with(panel, "Image", {{"Tint", hex("night") + " 0.72"}});
        with(panel, "Pack", {{"Gap", "20"}, {"Margin", "24 0 24 0"}});
        put(panel, "Panel/", [](const Piece&) { return true; });
    }

    void fill(Node& panel, const std::string& path) {
        // Comes before the groups, because it turns further titles into texts, which "Top/Texts"
        // then takes.
        header(panel, path);
        const auto isFooter = [this](const Piece& piece) { return isPressed(piece) && footerHas(piece); };
        // `HousePanel` looks for its children by name: Header, Corner, Body and Footer, and
        // Content inside Body. The paths given to `put` must spell the same names, since the
        // fields find their objects by them.
        Node& body = add(panel, "Body");
        with(body, "Rect");
        // Over a match everything keeps to the edges, and the middle stays free.
        const bool isOver = _kind == Kind::Overlay;
        if (!isOver) with(body, "ScrollArea", {{"Content", "Content"}});
        Node& content = add(body, "Content");
        with(content, "Rect", {{"AnchorMin", "0 1"}, {"AnchorMax", "1 1"}, {"Pivot", "0.5 1"}, {"Size", "0 100"}});
        with(content, "Pack", {{"FitsContent", "yes"}, {"FillsParent", isOver ? "no" : "yes"}, {"IsColumn", "yes"}, {"Gap", number(Theme::Space("gap"))},
                               {"Margin", _kind == Kind::PopUp ? "40 0 40 0" : "0 0 0 0"}});
        const auto group = [&](const std::string& name, std::initializer_list<Role> roles, bool hasPanel) {
            Node& node = nodeAt(content, name);
            with(node, "Rect", {{"Size", "0 0"}});
            if (hasPanel) with(node, "Image", {{"Style", "Panel"}, {"Tint", "1 1 1 0.8"}, {"TakesTouch", "no"}});
            with(node, "Pack", {{"Gap", number(Theme::Space("gap"))}, {"Margin", hasPanel ? "60 40 60 52" : "0 0 0 0"}});
            put(node, path + "Body/Content/" + name + "/", [&](const Piece& piece) {
                // Buttons that the footer takes are left out here, so those beyond its limit land
                // in "Cards" and none is drawn twice.
                return std::find(roles.begin(), roles.end(), piece.Is) != roles.end() && !isFooter(piece);
            });
        };
        Node& top = add(content, "Top"); // pictures beside words, where there is room
        with(top, "Rect", {{"Size", "0 0"}});
        with(top, "Pack", {{"Gap", number(Theme::Space("gap"))}});
        group("Top/Pictures", {Role::Picture, Role::Figure}, false);
        group("Top/Texts", {Role::Text, Role::Input, Role::Bar}, _kind == Kind::Screen);
        group("Cards", {Role::Card, Role::Group, Role::Scroller, Role::Button, Role::Other}, false);
        Node& footer = add(panel, "Footer");
        with(footer, "Rect");
        with(footer, "Pack", {{"Gap", number(Theme::Space("gap"))}});
        put(footer, path + "Footer/", isFooter);
        Node& corner = add(panel, "Corner");
        with(corner, "Rect");
        with(corner, "Pack", {{"Gap", "12"}});
        put(corner, path + "Corner/", [](const Piece& piece) { return piece.Is == Role::Corner; });
    }

    /// A button, or an object that is shown and hidden with one.
    bool isPressed(const Piece& piece) const {
        // A piece with a holder is drawn by that holder, so it never enters the footer by itself;
        // a group with a button in it goes there as a whole.
        if (piece.IsList || piece.Inside >= 0) return false;
        // `piece` must be an element of `_pieces`, not a copy, because its address gives the
        // index.
        const auto index = static_cast<int>(&piece - _pieces.data());
        return piece.Is == Role::Button || (piece.Is == Role::Group && std::any_of(_pieces.begin(), _pieces.end(), [&](const Piece& one) {
                                                return one.Inside == index && one.Is == Role::Button;
                                            }));
    }

    /// The thumbs reach so many; the rest scrolls with the content.
    bool footerHas(const Piece& piece) const {
        // Counts the pressed pieces before this one, again by address. With eight of them, the
        // first six find 0 to 5 and go into the footer; the last two find 6 and 7 and stay in the
        // content.
        return std::count_if(_pieces.data(), &piece, [this](const Piece& one) { return isPressed(one); }) < 6;
    }

    void header(Node& panel, const std::string& path) {
        const auto isTitle = [](const Piece& one) { return one.Is == Role::Title && !one.IsList; };
        const auto title = std::find_if(_pieces.begin(), _pieces.end(), isTitle);
        if (title == _pieces.end() && _title.empty()) return;
        Node& header = add(panel, "Header");
        with(header, "Rect");
        with(header, "Image", {{"Style", "Plate"}, {"TakesTouch", "no"}});
        const std::string name = title == _pieces.end() ? "Title" : title->Leaf;
        // A title made from the template's name wins over the field's placeholder, so "{0}"
        // appears only where `_title` is empty, as in pop-ups and overlays.
        text(header, name, title == _pieces.end() || !_title.empty() ? _title : "{0}", "heading", hex("chalk"));
        if (title == _pieces.end()) return;
        found(*title, path + "Header/" + name);
        for (auto other = title + 1; other != _pieces.end(); ++other) // more titles are texts
            if (isTitle(*other)) other->Is = Role::Text;
        // Not negative, so `put` passes over it, and larger than any index in use, so no holder
        // draws it a second time.
        title->Inside = std::numeric_limits<int>::max();
    }

    /// Pictures first, then words, and at the end what can be pressed, the main thing under the right thumb.
    static int rank(const Piece& piece) {
        // "PlayButton", "CancelButton" and "ShopButton" get the ranks 12, 10 and 11, so they are
        // placed as cancel, shop, play.
        if (piece.Is == Role::Button) return 10 + (isEnd(piece.Leaf) ? 0 : isMain(piece.Leaf) ? 2 : 1);
        return piece.Is == Role::Picture || piece.Is == Role::Figure ? 0 : piece.Is == Role::Text || piece.Is == Role::Title ? 1 : 2;
    }

    template <class F> void put(Node& parent, const std::string& path, F belongs) {
        std::vector<std::size_t> order;
        for (std::size_t i = 0; i < _pieces.size(); ++i)
            if (_pieces[i].Inside < 0 && belongs(_pieces[i])) order.push_back(i);
        // Has to be stable, so that pieces of equal rank keep the layout's order.
        std::stable_sort(order.begin(), order.end(), [this](auto a, auto b) { return rank(_pieces[a]) < rank(_pieces[b]); });
        for (const auto i : order) place(parent, path, i);
    }

    void place(Node& parent, const std::string& path, std::size_t index) {
        const Piece& piece = _pieces[index];
        if (!piece.IsList) {
            draw(add(parent, piece.Leaf), piece, index, path + piece.Leaf + "/");
            return found(piece, path + piece.Leaf);
        }
        // A list is one field with three sample objects; their paths become the lines of that
        // single field, without names.
        FieldValue list{piece.Name, {}, {}, 0};
        for (int i = 1; i <= 3; ++i) {
            const std::string name = piece.Leaf + " " + std::to_string(i);
            draw(add(parent, name), piece, index, path + name + "/");
            list.Lines.push_back({{}, path + name, {}, 0});
        }
        _found.push_back(std::move(list));
    }

    /// A name may be a path.
    static Node& nodeAt(Node& parent, const std::string& name) {
        Node* at = &parent;
        for (const auto& step : Split(name, '/')) {
            const auto place = std::find_if(at->Children.begin(), at->Children.end(), [&](const Node& one) { return one.Name == step; });
            at = place == at->Children.end() ? &add(*at, step) : &*place;
        }
        return *at;
    }

    void found(const Piece& piece, const std::string& path) { _found.push_back({piece.Name, path, {}, 0}); }

    void draw(Node& node, const Piece& piece, std::size_t index, const std::string& path) {
        switch (piece.Is) {
        case Role::Text:
        case Role::Title:
            // Titles arrive here from cards and strips, which have no header.
            return words(node, piece);
        case Role::Button:
        case Role::Corner: return button(node, piece, index, path);
        case Role::Picture: return picture(node, piece);
        case Role::Bar: return bar(node, piece);
        case Role::Input: return input(node, piece);
        case Role::Figure:
            with(node, "Rect", {{"Size", "260 260"}});
            if (says(piece.Leaf, {"league"})) return with(node, "SkeletalGraphic", {{"Skeleton", "Skeletons/LeagueIcon"}});
            return with(node, "SkeletalGraphic", {{"Clip", "waiting_idle"}});
        case Role::Scroller: return scroller(node, piece);
        case Role::Card: {
            // The cast succeeds, because `roleOf` gives the role Card only to kinds that pass it.
            // The inner Drawer starts its paths at this node, so the nested layout finds its own
            // parts wherever the card is placed.
            const auto inner = std::dynamic_pointer_cast<Layout>(Components::Make(piece.Kind));
            return Drawer(*inner, {}).Card(node);
        }
        case Role::Group:
            with(node, "Rect", {{"Size", "0 0"}});
            with(node, "Pack", {{"Gap", "16"}});
            // Keeps the layout's order, unlike `put`, which sorts by rank.
            for (std::size_t i = 0; i < _pieces.size(); ++i)
                if (_pieces[i].Inside == static_cast<int>(index)) place(node, path, i);
            return;
        case Role::Mark:
        case Role::Badge: return; // see button
        case Role::Other: return other(node, piece);
        }
    }

    static bool isMain(const std::string& name) { return says(name, {"play", "ok", "yes", "confirm", "continue", "next", "start", "accept", "retry", "again"}); }
    static bool isEnd(const std::string& name) { return says(name, {"no", "cancel", "delete", "quit", "decline"}); }

    void button(Node& node, const Piece& piece, std::size_t index, const std::string& path) {
        const bool isSmall = piece.Is == Role::Corner || says(piece.Leaf, {"info", "tip", "help", "question"});
        const bool isGain = says(piece.Leaf, {"buy", "purchase", "upgrade", "unlock", "collect", "claim", "free", "open"});
        const bool isMain = Drawer::isMain(piece.Leaf), isLarge = isMain && _kind == Kind::Screen;
        // The first match decides: small, main, gain, end. "BuyAgainButton" says both gain and
        // main, and gets "Button". A corner button is red unless it says "back".
        const char* style = isSmall ? (says(piece.Leaf, {"back"}) || piece.Is != Role::Corner ? "ButtonBlue" : "ButtonRed")
                            : isMain ? "Button" : isGain ? "ButtonGreen" : isEnd(piece.Leaf) ? "ButtonRed" : "ButtonBlue";
        const float height = isSmall ? 112 : Theme::Space("button") * (isLarge ? 1.2f : 1);
        with(node, "Rect", {{"Size", number(isSmall ? height : Theme::Space("wide") * (isLarge ? 1.5f : 1)) + " " + number(height)}});
        with(node, "Image", {{"Style", style}});
        // Adds the field's own kind rather than "Button", so that a more special button gets its
        // own component.
        with(node, piece.Kind);
        if (isSmall) {
            Node& icon = add(node, "Icon");
            with(icon, "Rect", {{"Size", "60 60"}, {"Position", "0 5"}});
            const char* what = says(piece.Leaf, {"back"}) ? "Back" : piece.Is == Role::Corner ? "Close" : "Question";
            return with(icon, "Image", {{"Style", what}, {"TakesTouch", "no"}});
        }
        const auto isOn = [&](const Piece& one) { return one.Inside == static_cast<int>(index); };
        const auto label = std::find_if(_pieces.begin(), _pieces.end(), [&](const Piece& one) {
            // `onButton` tells the label from a text that is a badge: on "ShopButton",
            // "ShopCounterText" has the role Text too, but isn't the label.
            return isOn(one) && one.Is == Role::Text && onButton(one, piece) == Role::Text;
        });
        const std::string name = label == _pieces.end() ? "Label" : label->Leaf;
        Node& text = Engine::text(node, name, readable(piece.Leaf), "button", hex(isMain ? "ink" : "chalk"));
        // Replaces the lines of `Whole` that `text` has set, to leave a margin around the label.
        text.Components[0].Lines = {{"AnchorMin", "0 0", {}, 0}, {"AnchorMax", "1 1", {}, 0}, {"Size", "-40 -24", {}, 0}, {"Position", "0 6", {}, 0}};
        if (isMain) text.Components[1].Lines.push_back({"Shadow", "1 1 1 0.35", {}, 0});
        if (label != _pieces.end()) found(*label, path + name);
        // Whatever else lies on the button, such as a mark or a badge, gets an object of its own
        // after the label.
        for (const Piece& one : _pieces) {
            if (!isOn(one) || &one == &*label) continue;
            found(one, path + one.Leaf);
            onTop(add(node, one.Leaf), one);
        }
    }

    /// A number alone says little: it gets its name above it.
    void words(Node& node, const Piece& piece) const {
        // "CoinsText" gets the caption "Coins" above its value, while "PriceText" explains itself.
        // With a caption, the value moves to the lower edge to leave the upper one free.
        const bool isPlain = says(piece.Leaf, {"title", "heading", "description", "message", "info", "status", "name", "time", "timer", "price", "label", "subtitle", "body", "content", "tip"});
        with(node, "Rect");
        with(node, "Text", {{"Value", "{0}"}, {"Tint", hex("chalk")}, {"Smallest", "20"}, {"Along", isPlain ? "Middle" : "Bottom"}, {"Size", _kind == Kind::PopUp ? "44" : "0"}});
        if (isPlain) return;
        Node& caption = add(node, "Caption");
        with(caption, "Rect", Whole);
        with(caption, "Caption", {{"Key", readable(piece.Leaf)}, {"Style", "small"}, {"Tint", hex("mist")}, {"Along", "Top"}, {"Wraps", "no"}});
    }

    /// A golden line below the label, or a red ball at the corner, with a number in it.
    static void onTop(Node& node, const Piece& piece) {
        const Values corner{{"AnchorMin", "1 1"}, {"AnchorMax", "1 1"}, {"Size", "56 56"}, {"Position", "-14 -14"}};
        if (piece.Is == Role::Mark) {
            with(node, "Rect", {{"AnchorMin", "0 0"}, {"AnchorMax", "1 0"}, {"Size", "-70 9"}, {"Position", "0 30"}});
            return with(node, "Image", {{"Tint", hex("floodlight")}, {"TakesTouch", "no"}});
        }
        with(node, "Rect", corner);
        if (piece.Is == Role::Text) return with(node, "Text", {{"Value", "{0}"}, {"Style", "small"}, {"Smallest", "18"}});
        with(node, "Image", {{"Style", "Round"}, {"Tint", hex("leather")}, {"TakesTouch", "no"}});
    }

    static void picture(Node& node, const Piece& piece) {
        if (says(piece.Leaf, {"background", "bg", "border"})) {
            with(node, "Rect", {{"Size", "200 200"}});
            return with(node, "Image", {{"Style", "Tile"}, {"TakesTouch", "no"}});
        }
        // The first match wins, so "PlayerFlag" shows a person and not a flag; a name that says
        // none of these words gets the ball.
        const char* style = says(piece.Leaf, {"avatar", "profile", "player", "character", "person"}) ? "Person"
                            : says(piece.Leaf, {"flag", "country"})                                 ? "Flag"
                            : says(piece.Leaf, {"soft", "coin", "coins", "pot", "currency"})        ? "soft_currency_icon"
                            : says(piece.Leaf, {"hard", "gem", "gems"})                             ? "hard_currency_icon"
                            : says(piece.Leaf, {"bag", "box", "kit", "gacha"})                      ? "bag_timer_icon"
                            : says(piece.Leaf, {"lock", "locked"})                                  ? "Lock"
                            : says(piece.Leaf, {"trophy", "trophies", "star", "rank", "league"})    ? "Star"
                                                                                                    : "Ball";
        with(node, "Rect", {{"Size", "110 110"}});
        with(node, "Image", {{"Style", style}, {"KeepsShape", "yes"}, {"TakesTouch", "no"}});
    }

    static void bar(Node& node, const Piece&) {
        with(node, "Rect", {{"Size", "520 48"}});
        with(node, "Image", {{"Style", "Fill"}, {"Tint", hex("floodlight")}, {"Fill", "0"}, {"Back", "Track"}, {"TakesTouch", "no"}});
    }

    static void input(Node& node, const Piece& piece) {
        with(node, "Rect", {{"Size", "760 108"}});
        with(node, "Image", {{"Style", "Well"}});
        Node& line = text(node, "Text", "{0}", "text", hex("chalk"));
        line.Components[0].Lines = {{"AnchorMin", "0 0", {}, 0}, {"AnchorMax", "1 1", {}, 0}, {"Size", "-64 -20", {}, 0}};
        line.Components[1].Lines.push_back({"Across", "Left", {}, 0});
        with(node, "TextInput", {{"Hint", readable(piece.Leaf)}});
    }

    static void scroller(Node& node, const Piece&) {
        with(node, "Rect", {{"Size", "1500 560"}});
        with(node, "ScrollArea", {{"Content", "Content"}});
        Node& content = add(node, "Content");
        with(content, "Rect", {{"AnchorMin", "0 1"}, {"AnchorMax", "1 1"}, {"Pivot", "0.5 1"}, {"Size", "0 100"}});
        with(content, "Pack", {{"FitsContent", "yes"}});
    }

    /// A component of the game: the parts that it needs stand on the same object.
    static void other(Node& node, const Piece& piece) {
        with(node, "Rect", {{"Size", "0 0"}});
        // The instance serves only to ask which fields the kind has. If there is none, the object
        // keeps just its Rect.
        const auto made = Components::Make(piece.Kind);
        if (!made) return;
        Values values;
        for (const auto* field : made->AllFields()) {
            const std::string kind = field->Kind();
            if (field->IsOptional || !isReference(kind)) continue;
            const auto has = [&](const FieldValue& part) { return part.Name == kind; };
            // A field of the kind "object" needs no component, and one that is already there, such
            // as the Rect, isn't added again.
            if (kind != "object" && std::none_of(node.Components.begin(), node.Components.end(), has)) with(node, kind);
            values.emplace_back(field->Name, "");
        }
        with(node, piece.Kind, values);
    }

    const Layout& _layout;
    std::string _title;
    Kind _kind = Kind::Card;
    std::vector<Piece> _pieces;
    std::vector<FieldValue> _found; // where each field finds its object
};

Kind kindOf(const std::string& name, const std::string& type) {
    const auto is = [&](std::initializer_list<const char*> wanted) { return says(name, wanted) || says(type, wanted); };
    // Searches the text rather than the words, because "ShopPopUp" splits into shop, pop and up.
    // Comes first, so that "TutorialMenuPopup" is a pop-up and not an overlay.
    if (ToLower(name).find("popup") != std::string::npos) return Kind::PopUp;
    if (is({"top"})) return Kind::Top;
    if (is({"bottom"})) return Kind::Bottom;
    // Without "screen" or "menu" in name or type it is a card, even if it says "tutorial";
    // "TutorialScreen" is an overlay.
    if (!is({"screen", "menu"})) return Kind::Card;
    return is({"gameplay", "intro", "cutscene", "loader", "tutorial", "interstitial"}) ? Kind::Overlay : Kind::Screen;
}

Node drawn(const std::string& name, const Layout* layout) {
    // `layout` must not be null, since it is dereferenced at once. Its class name helps to find
    // the kind when the template's name says too little.
    Node root = Drawer(*layout, readable(name)).Draw(kindOf(name, ShortClassName(typeid(*layout))));
    root.Name = name;
    return root;
}

// The comma expression stores the function in `Layouts::Draw` during static initialisation; the
// constant exists only to make that happen.
const bool hooked = (Layouts::Draw = drawn, true);

}

}
