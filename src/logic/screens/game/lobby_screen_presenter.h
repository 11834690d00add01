#pragma once
#include "logic/game/lobby/opponent_search.h"
#include "logic/screens/screen_presenter.h"

namespace Logic {

/// Shows the search. Slot 0 is this player, slot 1 the opponent.
struct ILobbyScreenView : virtual OrvaneFramework::IScreenView {
    /// All that a match needs is on this device: the search may begin. Also raised while the screen is being entered.
    Engine::Event<> StadiumReady;
    Engine::Event<> TryAgainPressed;

    /// Nobody is found yet.
    virtual void ResetLobbyScreen() = 0;
    virtual void SetSearchingForGameText() = 0;
    virtual void SetGameTimerText(float timeUntilGameStartsInSeconds) = 0;
    virtual void SetPlayer(const Ref<PlayerData>& player, int playerIndex) = 0;
    /// Shows what went wrong, and leads on from there.
    virtual void NotifyPlayerOfServerError(ServerError error) = 0;
    /// Somebody was found.
    virtual void SetGameConnected() = 0;
    virtual void StartPotAnimation() = 0;

    /// Whether all his cards' players are on this device. If not, they are fetched before the next match.
    virtual bool CanShowPlayersOf(const PlayerData& opponent) = 0;
    virtual void NotifyReadyForGame() = 0;
};

/// From the search to the match that has begun: shows both players, loads the match meanwhile, and counts down.
class LobbyScreenPresenter final : public OrvaneScreenPresenter<ILobbyScreenView, LobbyScreenModel, Logic::Section> {
public:
    static constexpr float DelayBeforeCountDownInSeconds = 1, CountDownTimeInSeconds = 3;
    /// The opponent is then shown whatever has become of his picture.
    static constexpr float LongestAvatarWaitInSeconds = 3;

    LobbyScreenPresenter(Ref<ILobbyScreenView> view, Logic::Section& section)
        : OrvaneScreenPresenter(std::move(view), section, "LobbyScreenPresenter") {}

    Ref<OpponentSearch> Search;

    int ScreenID() const override;
    bool IsBackEnabled() const override { return false; }

    /// None for a player without trophies.
    static std::optional<std::int64_t> OpponentTrophyPercentage(std::int64_t own, std::int64_t opponents);

private:
    void Start() override;
    void EnteredScreen() override;
    void ExitedScreen() override;

    void createGame(const Ref<BaseClientGameCreator>& creator);
    void onGameCreatorFinished(const GameCreationResult& result);
    Routine showOpponent();
    void updatePlayers();
    void startGame(const Ref<ClientGameRunner>& gameRunner);
    Routine runCountDownTimerAfterDelay(Ref<ClientGameRunner> gameRunner);
    /// Without it there is no match.
    void need(Tech::Coroutine& part);
    void logMatchmaking(const ClientGameRunner& gameRunner) const;

    Ref<BaseClientGameCreator> _clientGameCreator;
};

}
