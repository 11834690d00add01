#pragma once
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/screen_presenter.h"

namespace Logic {

struct IMatchSummaryScreenView : virtual OrvaneFramework::IScreenView {
    virtual void SetupMatchSummaryPanel(const PlayerData& player, const PlayerData& opponent) = 0;
};

/// Shows the results of all overs of the finished match. Its content is created only once, even if the player opens the screen repeatedly.
class MatchSummaryScreenPresenter final : public GameScreenPresenter<IMatchSummaryScreenView, GameScreenModel> {
public:
    MatchSummaryScreenPresenter(Ref<IMatchSummaryScreenView> view, GameSection& section)
        : OrvaneScreenPresenter(std::move(view), section, "MatchSummaryScreenPresenter") {}

    int ScreenID() const override { return static_cast<int>(GameScreenType::MatchSummary); }

private:
    void EnteredScreen() override {
        OrvaneScreenPresenter::EnteredScreen();
        if (_setupComplete || !Model->GameRunner) return;
        View->SetupMatchSummaryPanel(*Model->Player, *Model->GameRunner->GetTarvelOpponent()->PlayerData);
        _setupComplete = true;
    }

    bool _setupComplete = false;
};

}
