#pragma once
#include "logic/screens/game/over_interstitial_screen_presenter.h"
#include "view/screens/game/game_select_view.h"
#include "view/screens/game/over_interstitial_screen_layout.h"
#include "view/screens/game/select_detail_panel_view.h"
#include "view/screens/screen_view.h"

namespace View {

class HumanPlayerView;

class OverInterstitialScreenView final : public SectionScreenView<Logic::GameSection, Logic::GameScreenModel>,
                                         public Logic::IOverInterstitialScreenView {
public:
    explicit OverInterstitialScreenView(Logic::GameSection& section) : SectionScreenView(section, "Over Interstitial Screen View") {}

    void EnteredScreen() override;
    void StartBowlerTimer(float seconds) override;
    void StartBatterTimer(float seconds) override;
    void StartCountdownTimer(float seconds) override;
    void SetupLeaderboardUI(const Logic::PlayerStandingsData& player) override;
    void SetBowlerCardSelectUI(const Choice& choice) override;
    void SetOpponentBowlerUI() override;
    void SetBatCardSelectUI(const Choice& choice, std::uint32_t usedBowlerID) override;
    void SetOpponentBatUI() override;
    void OverStartPending() override;
    void SetPlayerBowlerUI(std::uint32_t cardID, std::uint32_t level, bool forceChange) override;
    void SetPlayerBatterUI(std::uint32_t cardID, std::uint32_t level, bool forceChange) override;
    void SelectPlayerBowler() override;
    void SelectPlayerBatter() override;

protected:
    Tech::AssetKey TemplateKey() const override;
    void CreatePhysicals() override;
    void PostLoad() override;

private:
    enum class Duel { Bowl, Bat };

    /// Null if there is no match.
    Ref<HumanPlayerView> player() const;
    Logic::ClientGameRunner& match() const { return *Model->GameRunner; }
    /// True in a new player's first match. Lessons then pick the cards, and stop the timers while the player reads.
    bool isFirstMatch() const;
    void startClock(float seconds, std::function<void(float passed)> draw, std::function<void()> complete = {});
    Routine runClock(float seconds, std::function<void(float passed)> draw, std::function<void()> complete);
    void followLessons();

    void setOverText();
    void MoveRoundText(float x);
    void updateOverResults();
    void beginPick(Duel duel);
    void endPick();
    void showPlayerBowler();
    void showPlayerBatter();
    void BowlerSelectCompleted();
    void BatSelectCompleted();

    Engine::Handle<OverInterstitialScreenLayout> _layout;
    Ref<GameBowlerSelectView> _bowlerSelectView;
    Ref<GameBatterSelectView> _batSelectView;
    Ref<GameCardView> _currentComparisonPlayerBowlerView, _currentComparisonPlayerBatView, _opponentBowlerComparisonView, _opponentBatComparisonView;
    std::optional<BowlerSelectDetailPanelView> _playerBowlerSelectPanel, _opponentBowlerSelectPanel;
    std::optional<BatterSelectDetailPanelView> _playerBatterSelectPanel, _opponentBatterSelectPanel;
    Ref<Tech::Coroutine> _activeCountdownTimer;
    // the local player's side in a new player's first match; if a lesson pauses this side, this screen also pauses
    std::weak_ptr<HumanPlayerView> _followed;
    // false: neither the player nor a lesson has tapped a card yet, so a sound tells the player that a card was picked for him. It is agreed that a
    // tap also prevents this sound in all later overs of the match.
    bool _bowlerSelected = false, _batterSelected = false;
};
}
