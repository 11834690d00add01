#pragma once
#include "engine/ui/image.h"
#include "logic/meta/records/boxes.h"

namespace View {

/// Returns the picture of a kit bag. It is loaded at its first use, because the menu needs few of the two dozen. Null if the type has none.
Engine::Ref<Engine::Sprite> BagPicture(Logic::BoxTypes look);
/// `boxID`: the id of its table row.
Engine::Ref<Engine::Sprite> BagPicture(std::uint32_t boxID);
/// Shows the kit bag of this type from the player's highest stadium.
void ShowBag(const Engine::Handle<Engine::Image>& image, Logic::BoxTypes kind);

}
