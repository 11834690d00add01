/*
 * Registers a plain screen that shows the number of character cards and the display's size. The
 * layout is a template in the code itself, so the show needs no template file; its texts come from
 * language keys.
 */
#include "engine/core/device.h"
#include "engine/core/language.h"
#include "engine/core/text.h"
#include "engine/scene/scenes.h"
#include "engine/ui/text.h"
#include "host/shows/show.h"
#include "logic/meta/meta_data.h"

using namespace Engine;

namespace {

// Indentation nests the parts, and "+" begins a child object. The code below finds "Facts" by
// name.
constexpr const char* Stage = R"(
Stage
  Canvas
  + Sky
    Rect
      AnchorMin = 0 0
      AnchorMax = 1 1
      Size = 0 0
    Image
      Style = Sky
  + Panel
    Rect
      Size = 1300 620
    Image
      Style = Panel
    + Title
      Rect
        Size = 1200 100
        Position = 0 200
      Text
        Style = title
        Key = Stage.Title
    + Facts
      Rect
        Size = 1150 360
        Position = 0 -60
      Text
        Key = Stage.Facts
)";

/// What the program opens until the game has screens.
const Host::Show stage("stage", "an empty stage that says what runs", [] {
    const auto top = Scenes::Create(Template::Read(Stage, "stage"));
    const auto& size = Display().Size;
    // Needs the loaded tables, which the main object provides before a show opens. Sizes lose
    // their fraction: 1170.5 becomes 1170.
    top.FindBelow("Facts").Get<Text>()->SetKey("Stage.Facts", {std::to_string(Logic::MetaData::Instance->AllCardCharacterData.size()),
                                                              std::to_string(static_cast<int>(size.X)) + " x " + std::to_string(static_cast<int>(size.Y))});
});

}
