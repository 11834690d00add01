// Precompiled for src/view and the modules that use it.
#pragma once
#include "cmake/logic_headers.h"
#include "engine/scene/template.h"
#include "generated/assets/asset_keys.h"
#include "view/core/audio_manager.h"
#include "view/data/meta_game_data.h"
#include "view/game/sides/human_player_view.h"
#include "view/screens/built_screens.h"
