#pragma once
#include "logic/screens/game/gameplay_screen_presenter.h"
#include "view/game/sides/human_player_view.h"
#include "view/screens/game/general_gameplay_ui_view.h"
#include "view/screens/game/timing_bar_view.h"
#include "view/screens/screen_view.h"

namespace View {

/// What both kinds of match share on the screen: loads the match, starts it, follows it over by over, and leads to the rewards.
/// Each kind adds its HUD.
class GameplayScreenView : public SectionScreenView<Logic::GameSection, Logic::GameScreenModel>, public Logic::IGameplayScreenView {
public:
    explicit GameplayScreenView(Logic::GameSection& section) : SectionScreenView(section, "Game Screen View") {}

    /// The local player's side. None in the tutorial.
    const Ref<View::HumanPlayerView>& HumanPlayerView() const { return _humanPlayerView; }

    /// Finds the parts that every kind shows. Also without a match, for something to look at.
    virtual void MakeHud(std::uint32_t overs);
    const Ref<GeneralGameplayUIView>& GeneralGameUI() const { return _generalGameUI; }
    const Ref<TimingBarView>& TimingBar() const { return _timingBar; }
    /// None where the player bats alone.
    const Ref<TimingBarView>& OpponentTimingBar() const { return _opponentTimingBar; }

    Routine LoadGameplayScreenView() override;
    void EnteredScreen() override;

protected:
    void Start() override;
    Routine LoadAllContent() override;
    /// The HUD finds its parts here: once for each match, before anything of it happens. An override calls this one first.
    virtual void finishLoad();
    /// The match begins; its first screen is the one between overs.
    virtual void onGameStart();
    virtual void onEndOfOver();
    /// A part of the HUD; the one of an earlier match ends.
    template <class T> void replace(Ref<T>& part, Ref<T> by) {
        if (part) part->Delete();
        part = AddDependant(std::move(by));
    }

private:
    void gameFinished(const Logic::EndOfGameData& data);
    void endBrokenMatch();
    void showVictory(bool hasPlayerWon);
    void logFinish(bool hasPlayerWon) const;
    void logAttemptStart() const;
    void logAttemptFinish() const;
    bool mayUpload() const;
    void sendGhostOverData(std::uint32_t over) const;
    void sendGhostData(bool hasPlayerWon) const;

    Ref<View::HumanPlayerView> _humanPlayerView;
    Ref<GeneralGameplayUIView> _generalGameUI;
    Ref<TimingBarView> _timingBar, _opponentTimingBar;
    std::vector<Ref<Transient>> _playerTransients;
    bool _hasLoadedGameAssets = false, _isFinished = false;
};

namespace GameplayScreenViewFactory {
/// By the kind of match that is being set up.
Ref<GameplayScreenView> Create(Logic::GameSection& section);
}

}
