#pragma once
#include "logic/screens/game/lobby_screen_presenter.h"
#include "view/core/audio_manager.h"
#include "view/screens/game/lobby_player_item_view.h"
#include "view/screens/screen_view.h"

namespace View {

/// The lobby: shows the player and the opponent found for him, or a pop-up if the search has failed.
class LobbyScreenView final : public SectionScreenView<Logic::Section, Logic::LobbyScreenModel>, public Logic::ILobbyScreenView {
public:
    explicit LobbyScreenView(Logic::Section& section) : SectionScreenView(section, "LobbyScreenView") {}

    void EnteredScreen() override;
    void ExitedScreen() override;

    void ResetLobbyScreen() override;
    void SetSearchingForGameText() override;
    void SetGameTimerText(float timeUntilGameStartsInSeconds) override;
    void SetPlayer(const Ref<Logic::PlayerData>& player, int playerIndex) override;
    void NotifyPlayerOfServerError(Logic::ServerError error) override;
    void SetGameConnected() override;
    void StartPotAnimation() override;
    bool CanShowPlayersOf(const Logic::PlayerData& opponent) override;
    void NotifyReadyForGame() override;

private:
    Tech::AssetKey TemplateKey() const override;
    void PostLoad() override;

    /// True for the lobby in the menu's section. Only `./play --open HeadToHeadLobby` opens it.
    bool isFrontEnd() const { return Section->Type() == Logic::SectionType::FrontEnd; }
    const Logic::Stadium& stadium() const { return *Model->GameSettings->StadiumData; }
    LobbyPlayerItemView& opponentItem() const { return *_playerItems.at(1); }

    Routine prepare();

    // The functions from `showPopUp` to `transitionToMainMenu` are used after a failed search.
    template <class T, class F> void showPopUp(F fill);
    void showTryAgain(const std::string& messageKey);
    void showMessage(const std::string& titleKey, const std::string& messageKey);
    Routine leaveAfterPopUp();
    void transitionToMainMenu();

    void stopSearchingSound();
    Routine doPotAnimation();
    void showStadium(bool on);
    void leave();

    std::vector<Ref<LobbyPlayerItemView>> _playerItems;
    AudioFuture _loopedSearchingAudio;
    Ref<Tech::Coroutine> _preparation;
    Ref<void> _backKey;
    bool _isEntered = false, _hasFailed = false, _hasSearched = false;
};

}
