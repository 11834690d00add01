/*
 * Keeps the table of shows by name and starts one of them. Show objects enter themselves through
 * the constructor, and Start looks the name up later. A name that isn't in the table is loaded as
 * a template and put on a fresh canvas, with example texts in place of bare placeholders.
 */
#include "host/shows/show.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

namespace Host {

using namespace Engine;

std::map<std::string, Show::Entry>& Show::All() {
    // Created on first use, so constants in other files can register during static initialisation,
    // in whichever order the files come.
    static std::map<std::string, Entry> all;
    return all;
}

/// Returns an example for a text that code normally sets. `name`: the text's object.
static std::string sample(const std::string& name) {
    const auto has = [&](const char* word) { return name.find(word) != std::string::npos; };
    // The first match wins: "PriceTitle" gets the heading, not a price.
    if (has("Title") || has("Heading")) return "A night under the lights";
    if (has("Description") || has("Message") || has("Tip")) return "Bat first and keep an eye on the slower ball.";
    if (has("Name")) return "Asha Verma";
    if (has("Time")) return "2h 15m";
    if (has("Soft") || has("Price") || has("Cost") || has("Pot")) return "<sprite=\"soft_currency_icon\" index=0> 1,250";
    if (has("Hard")) return "<sprite=\"hard_currency_icon\" index=0> 85";
    return "42";
}

void Show::Start(const std::string& name) {
    if (const auto place = All().find(name); place != All().end()) return place->second.Open();
    const auto source = Assets::LoadNow<Template>(name);
    if (!source) throw std::invalid_argument("There is no template " + name + " in content/templates");
    const auto top = Scenes::Create("ScreenCanvas");
    top.Add<Canvas>();
    // Only texts that are exactly "{0}" get an example; others keep what the template says.
    for (const auto& text : Scenes::Create(source, top).GetAllBelow<Text>())
        if (text->Value() == "{0}") text->SetValue(sample(text->Object().Name()));
}

Show::Show(const std::string& name, std::string about, std::function<void()> open, double seconds, enum Needs needs) {
    // A second show with the same name replaces the first.
    All()[name] = {std::move(about), std::move(open), seconds, needs};
}

}
