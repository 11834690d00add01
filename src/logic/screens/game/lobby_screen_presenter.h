#pragma once
#include "logic/game/lobby/opponent_search.h"
#include "logic/screens/screen_presenter.h"

namespace Logic {

/// Displays the search for an opponent. `playerIndex` is 0 for the local player, 1 for the opponent.
struct ILobbyScreenView : virtual OrvaneFramework::IScreenView {
    /// Raised when the stadium and the cricketers have loaded. The search can then begin.
    Engine::Event<> StadiumReady;
    Engine::Event<> TryAgainPressed;

    /// Resets the screen to the state in which no opponent has been found yet.
    virtual void ResetLobbyScreen() = 0;
    virtual void SetSearchingForGameText() = 0;
    virtual void SetGameTimerText(float timeUntilGameStartsInSeconds) = 0;
    virtual void SetPlayer(const Ref<PlayerData>& player, int playerIndex) = 0;
    /// Shows the error. After some errors, the player can try again; otherwise, he returns to the menu.
    virtual void NotifyPlayerOfServerError(ServerError error) = 0;
    /// Shows that an opponent was found.
    virtual void SetGameConnected() = 0;
    virtual void StartPotAnimation() = 0;

    /// True if the figures for all cards of the opponent are on this device. False: missing figures will be downloaded before the next match.
    virtual bool CanShowPlayersOf(const PlayerData& opponent) = 0;
    virtual void NotifyReadyForGame() = 0;
};

/// The screen that is open from the start of the search until the start of the match. Shows both players, and a countdown while the match is loading.
/// The section of the menus also has this screen, as agreed, but the game opens it only in the section of a match.
class LobbyScreenPresenter final : public OrvaneScreenPresenter<ILobbyScreenView, LobbyScreenModel, Logic::Section> {
public:
    static constexpr float DelayBeforeCountDownInSeconds = 1, CountDownTimeInSeconds = 3;
    /// After this time, the opponent is shown even if the avatar hasn't been downloaded yet.
    static constexpr float LongestAvatarWaitInSeconds = 3;

    LobbyScreenPresenter(Ref<ILobbyScreenView> view, Logic::Section& section)
        : OrvaneScreenPresenter(std::move(view), section, "LobbyScreenPresenter") {}

    Ref<OpponentSearch> Search;

    int ScreenID() const override;
    bool IsBackEnabled() const override { return false; }

    /// Returns how many percent more trophies the opponent has than the player; nullopt if the player has no trophies.
    static std::optional<std::int64_t> OpponentTrophyPercentage(std::int64_t own, std::int64_t opponents);

private:
    void Start() override;
    void EnteredScreen() override;
    void ExitedScreen() override;

    void createGame(const Ref<BaseClientGameCreator>& creator);
    void onGameCreatorFinished(const GameCreationResult& result);
    Routine showOpponent(Ref<ClientGameRunner> gameRunner);
    void startGame(const Ref<ClientGameRunner>& gameRunner);
    Routine runCountDownTimerAfterDelay(Ref<ClientGameRunner> gameRunner);
    /// Ends the search if the coroutine `part` fails, because the match can't start without it.
    void need(Tech::Coroutine& part);
    void logMatchmaking(const ClientGameRunner& gameRunner) const;
};

}
