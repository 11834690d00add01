/*
 * Opens a sheet of common interface parts from a template and fills its row of icons in code. One
 * icon in the template serves as the pattern: each picture name gets a clone of it beside it, and
 * the pattern itself is hidden at the end.
 */
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/ui/image.h"
#include "engine/ui/theme.h"
#include "host/shows/show.h"

using namespace Engine;

namespace {

const Host::Show parts("parts", "parts that most screens use", [] {
    const auto sheet = Scenes::Create(Assets::LoadNow<Template>("Shows/Parts"));
    // The template must keep an "Icon" directly below "Icons", since all clones take their look
    // and their parent from it.
    const auto first = sheet.FindBelow("Icons").Child("Icon");
    // The clones are added in the order of this list. Each name must be a picture that the theme
    // knows.
    for (const char* name : {"Trophy",
                             "soft_currency_icon",
                             "hard_currency_icon",
                             "GoldStar",
                             "Medal",
                             "Crown",
                             "GoldLock",
                             "Rise",
                             "Warning",
                             "Ball",
                             "Settings",
                             "Clock",
                             "Power",
                             "Video",
                             "Lock",
                             "Tick",
                             "Info",
                             "Question",
                             "Next",
                             "Play",
                             "People",
                             "Person",
                             "Bag",
                             "Flag",
                             "Mail",
                             "Sound",
                             "Share",
                             "Globe",
                             "Bat",
                             "Accuracy",
                             "Variation"})
        first.Clone(first.Parent()).Get<Image>()->SetPicture(Theme::Picture(name));
    // Hidden only after the loop, so that the clones are made from an active object. Left visible,
    // the pattern would be one icon too many.
    first.SetActive(false);
});

}
