#pragma once
#include "engine/ui/image.h"
#include "logic/meta/records/boxes.h"

namespace View {

/// Of a kit bag with that look, read when a screen first shows it: the menu begins without the other two dozen. None for a look without one.
Engine::Ref<Engine::Sprite> BagPicture(Logic::BoxTypes look);
/// By its row.
Engine::Ref<Engine::Sprite> BagPicture(std::uint32_t boxID);
/// The kit bag of that kind, as it is at the player's highest stadium.
void ShowBag(const Engine::Handle<Engine::Image>& image, Logic::BoxTypes kind);

}
