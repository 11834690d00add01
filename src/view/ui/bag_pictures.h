#pragma once
#include "engine/ui/image.h"
#include "logic/meta/records/boxes.h"

namespace View {

/// The kit bag of that kind, as it is at the player's highest stadium.
void ShowBag(const Engine::Handle<Engine::Image>& image, Logic::BoxTypes kind);

}
