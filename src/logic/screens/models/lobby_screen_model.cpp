#include "logic/screens/models/lobby_screen_model.h"
#include "engine/core/app.h"

namespace Logic {

LobbyScreenModel::LobbyScreenModel() {
    On(Engine::App::Paused, [this](bool paused) {
        const auto now = Engine::Clock::Uptime();
        if (paused)
            _backgroundStart = now;
        else if (GameLoading)
            GameBackgroundSeconds += now - _backgroundStart;
    });
}

}
