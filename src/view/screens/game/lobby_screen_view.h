#pragma once
#include "logic/networking/match_packets.h"
#include "logic/screens/game/lobby_screen_presenter.h"
#include "view/core/audio_manager.h"
#include "view/screens/game/lobby_player_item_view.h"
#include "view/screens/screen_view.h"

namespace View {

/// Looks for an opponent: connects a server, gets a game creator, and ends each attempt in a match, a match against a bot, or a pop-up
/// that leads on. One attempt runs at a time.
class LobbyScreenView final : public SectionScreenView<Logic::Section, Logic::LobbyScreenModel>, public Logic::ILobbyScreenView {
public:
    /// From an opponent found to the match.
    static constexpr float MatchmakingFailTimeoutTime = 8;

    explicit LobbyScreenView(Logic::Section& section) : SectionScreenView(section, "LobbyScreenView") {}

    void EnteredScreen() override;
    void ExitedScreen() override;

    void SetSearchingForGameText() override;
    void SetGameTimerText(float timeUntilGameStartsInSeconds) override;
    void SetPlayer(const Ref<Logic::PlayerData>& player, int playerIndex) override;
    void NotifyPlayerOfServerError(Logic::ServerError error) override;
    void SetGameConnected() override;
    void StartPotAnimation() override;
    void EndAttempt() override;
    bool CanShowPlayersOf(const Logic::PlayerData& opponent) override;
    void NotifyReadyForGame() override;

private:
    Tech::AssetKey TemplateKey() const override;
    void PostLoad() override;

    bool isFrontEnd() const { return Section->Type() == Logic::SectionType::FrontEnd; }
    const Logic::Stadium& stadium() const { return *Model->GameSettings->StadiumData; }

    // The search.
    Routine prepare();
    void startMatchMaking();
    void connectToServerAndFindGame(Logic::ServerType serverType, bool logAnalytics);
    void findGame();
    void onGameCreatorTimeout(bool swapToBotGame, bool plannedNoOpponentFound);
    void endTimer(Ref<Tech::Timer>& timer);
    /// Whole seconds, once the search is over.
    void takeSearchTime(float seconds);

    // What follows from its end.
    void showTryAgain();
    void showMessage(const std::string& titleKey, const std::string& messageKey);
    Routine leaveAfterPopUp();
    void transitionToMainMenu();

    void resetLobbyScreen();
    void stopSearchingSound();
    Routine doPotAnimation();
    void showStadium(bool on);
    void onApplicationPause(bool isPaused);
    void leave();

    std::vector<Ref<LobbyPlayerItemView>> _playerItems;
    Ref<Logic::BaseClientGameCreator> _gameCreator;
    Ref<Tech::Future<Logic::ConnectToServerResponse>> _futureConnectToServerResponse;
    AudioFuture _loopedSearchingAudio;
    Ref<Tech::Coroutine> _preparation;
    Ref<Tech::Timer> _timeoutTimer, _matchupTimeoutTimer;
    double _awaySince = 0;
    bool _isEntered = false, _hasFailed = false, didFirstScreenEntry = false;
};

}
