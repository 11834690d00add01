// Precompiled for src/logic: headers that are often used there.
#pragma once
#include "cmake/headers.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/globals.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/base_save_player_data.h"
#include "logic/game/client_game_runner.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/popups/pop_ups.h"
