/*
 * Opens the widgets template and brings it to life: a button that scores, a text field that greets
 * and a list of bags. OnCreate connects the events and fills the list; afterwards bat() and the
 * field's handler both report through show(). Objects are found by name, so renaming one in the
 * template breaks the lookup here.
 */
#include "engine/core/language.h"
#include "engine/core/text.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/skeletal_graphic.h"
#include "engine/ui/text_input.h"
#include "host/shows/show.h"

using namespace Engine;

namespace {

/// Handles the button and the text field of this show, and fills its list of kit bags.
class Widgets final : public Component {
public:
    void OnCreate() override {
        _object.FindBelow("Panel").Child("Left/Score").Get<Text>()->SetKey("Widgets.Score", {"0"});
        On(_object.FindBelow("BatButton").Get<Button>()->Clicked, &Widgets::bat);
        On(_object.FindBelow("NameInput").Get<TextInput>()->Ended, [this](const std::string& name) {
            if (!name.empty()) show("Widgets.Greeting", name);
        });
        const auto first = _object.FindBelow("Bag");
        const std::pair<const char*, const char*> bags[] = {{"08_Blue", "1"},  {"02_Green", "2"},       {"05_White_Red", "3"},
                                                            {"04_Blue", "4"},  {"06_Yellow_Blue", "5"}, {"09_Pink", "6"},
                                                            {"bigshot1", "7"}, {"bigshot3", "8"},       {"nightwatch", "9"}};
        for (const auto& [skin, number] : bags) {
            // The template's own bag becomes the first entry and the others are clones, so nine
            // rows give nine bags. The std::string makes this compare characters; two plain
            // pointers would compare addresses.
            const auto bag = number == std::string("1") ? first : first.Clone(first.Parent());
            bag.GetBelow<SkeletalGraphic>()->SetSkin(skin);
            bag.GetBelow<Text>()->SetKey("Widgets.Bag", {number});
        }
    }

private:
    void bat() {
        _runs += 6;
        show("Widgets.Score", std::to_string(_runs));
        // One click fills 6 / 36, a sixth; the sixth click fills the bar and switches the button
        // off.
        _object.FindBelow("Runs").Get<Image>()->SetFill(static_cast<float>(_runs) / 36);
        if (_runs >= 36) _object.FindBelow("BatButton").Get<Button>()->SetInteractable(false);
    }
    // Score and greeting share one text, so a greeting stands until the next click replaces it.
    void show(const char* key, const std::string& value) { _object.FindBelow("Score").Get<Text>()->SetKey(key, {value}); }

    int _runs = 0;
};

const Host::Show widgets("widgets", "the widgets of all screens", [] { Scenes::Create(Assets::LoadNow<Template>("Shows/Widgets")).Add<Widgets>(); });

}
