#pragma once
#include "logic/screens/game/gameplay_screen_presenter.h"
#include "view/game/human_player_view.h"
#include "view/screens/screen_view.h"

namespace View {

/// What both kinds of match share on the screen: loads the match, starts it, follows it over by over, and leads to the rewards.
/// Each kind adds its HUD.
class GameplayScreenView : public SectionScreenView<Logic::GameSection, Logic::GameScreenModel>, public Logic::IGameplayScreenView {
public:
    explicit GameplayScreenView(Logic::GameSection& section) : SectionScreenView(section, "Game Screen View") {}

    /// The local player's side. None in the tutorial.
    const Ref<View::HumanPlayerView>& HumanPlayerView() const { return _humanPlayerView; }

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

private:
    void gameFinished(const Logic::EndOfGameData& data);
    void showVictory(bool hasPlayerWon);
    void logFinish(bool hasPlayerWon) const;
    bool mayUpload() const;
    void sendGhostOverData(std::uint32_t over) const;
    void sendGhostData() const;

    Ref<View::HumanPlayerView> _humanPlayerView;
    std::vector<Ref<Transient>> _playerTransients;
    bool _hasLoadedGameAssets = false;
};

namespace GameplayScreenViewFactory {
/// By the kind of match that is being set up.
Ref<GameplayScreenView> Create(Logic::GameSection& section);
}

}
