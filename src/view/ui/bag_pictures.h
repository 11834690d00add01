#pragma once
#include "engine/ui/image.h"
#include "logic/meta/records/boxes.h"

namespace View {

/// Returns the image of a kit bag; null if this type has none. Each image is loaded at its first use, because the menu needs only a few of them.
Engine::Ref<Engine::Sprite> BagPicture(Logic::BoxTypes look);
/// `boxID`: the bag's id in the tables.
Engine::Ref<Engine::Sprite> BagPicture(std::uint32_t boxID);
/// Shows the image of the kit bag that has this type and belongs to the player's highest stadium.
void ShowBag(const Engine::Handle<Engine::Image>& image, Logic::BoxTypes kind);

}
