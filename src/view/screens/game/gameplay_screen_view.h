#pragma once
#include "logic/screens/game/gameplay_screen_presenter.h"
#include "view/game/sides/human_player_view.h"
#include "view/screens/game/general_gameplay_ui_view.h"
#include "view/screens/game/timing_bar_view.h"
#include "view/screens/screen_view.h"

namespace View {

/// Base of the gameplay screens: loads the match, starts it, sends recordings after each over, and opens the rewards screen at the end. Derived
/// classes add their HUD.
class GameplayScreenView : public SectionScreenView<Logic::GameSection, Logic::GameScreenModel>, public Logic::IGameplayScreenView {
public:
    explicit GameplayScreenView(Logic::GameSection& section) : SectionScreenView(section, "Game Screen View") {}

    /// The local player's side. Null until the match has loaded.
    const Ref<View::HumanPlayerView>& HumanPlayerView() const { return _humanPlayerView; }

    /// Creates the parts of the HUD that all kinds of matches share. Samples call it without a match.
    virtual void MakeHud(std::uint32_t overs);
    const Ref<GeneralGameplayUIView>& GeneralGameUI() const { return _generalGameUI; }
    const Ref<TimingBarView>& TimingBar() const { return _timingBar; }
    /// Null in an event, where the player bats alone.
    const Ref<TimingBarView>& OpponentTimingBar() const { return _opponentTimingBar; }

    Routine LoadGameplayScreenView() override;
    void EnteredScreen() override;

protected:
    void Start() override;
    Routine LoadAllContent() override;
    /// Creates the HUD and connects it to the match. Called once for each match, before it starts. Overrides must call the base class's function
    /// first.
    virtual void finishLoad();
    /// Sets a part of the HUD, and deletes the same part of the previous match's HUD.
    template <class T> void replace(Ref<T>& part, Ref<T> by) {
        if (part) part->Delete();
        part = AddDependant(std::move(by));
    }

private:
    /// Called when the match begins. Hides this screen, because the screens for the picks and the intro come first.
    void onGameStart();
    void onEndOfOver();
    void gameFinished(const Logic::EndOfGameData& data);
    /// Called after a match that wasn't ended early. Starts the celebration after a short delay.
    void endPlayedMatch(bool hasPlayerWon);
    void endBrokenMatch();
    void showVictory(bool hasPlayerWon);
    void logFinish(bool hasPlayerWon) const;
    void logAttemptStart() const;
    void logAttemptFinish() const;
    /// False in an event, because its recording would contain no picks.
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
/// Creates the screen for the kind of match in `LobbyScreenModel`.
Ref<GameplayScreenView> Create(Logic::GameSection& section);
}

}
