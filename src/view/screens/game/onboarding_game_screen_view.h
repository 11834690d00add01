#pragma once
#include "engine/ui/button.h"
#include "framework/services/user_login_manager.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/screens/game/onboarding_game_screen_presenter.h"
#include "logic/screens/models/game_screen_model.h"
#include "view/screens/screen_view.h"

namespace View {

/// A card that teaches, over a shade that keeps touches from all but its button.
struct LessonLayout : Engine::Layout {
    /// None where the player only waits.
    Engine::Field<Engine::Button> StateButton{this, "StateButton", Engine::Optional};
};

/// Each lesson has the name of the step of a new player's way that it belongs to.
struct OnBoardingGameScreenLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    // Practice: a button strikes the ball, on the half of the screen that a match wants tapped.
    Part<LessonLayout> WendrockIntro{this, "WendrockIntro"}, PracticeRightHit{this, "PracticeRightHit"}, LearnToHitLeft{this, "LearnToHitLeft"},
        PracticeLeftHit{this, "PracticeLeftHit"}, HeadToMatch{this, "HeadToMatch"};
    // The picks of the first match.
    Part<LessonLayout> YourTeam{this, "YourTeam"}, YourBestBowler{this, "YourBestBowler"}, OpponentBowlerSelect{this, "OpponentBowlerSelect"},
        YourBestBatter{this, "YourBestBatter"}, BowlerBatterSelectDisplay{this, "BowlerBatterSelectDisplay"};
    // On the first lesson, for who has played before: his game is found by an account, or fetched from the other edition.
    Part<Engine::SceneObject> SocialLoginPanel{this, "SocialLoginPanel"}, GamesServiceLoginPanel{this, "GamesServiceLoginPanel"},
        AppleLoginPanel{this, "AppleLoginPanel"}, SignedInDisplay{this, "SignedInDisplay"}, DeepLinkPanel{this, "DeepLinkPanel"};
    Part<Engine::Button> SocialLoginButton{this, "SocialLoginButton"}, GamesServiceLoginButton{this, "GamesServiceLoginButton"},
        AppleLoginButton{this, "AppleLoginButton"}, DeepLinkButton{this, "DeepLinkButton"}, DeepLinkCancelButton{this, "DeepLinkCancelButton"};
    /// While a pick is made for the player.
    Part<Engine::SceneObject> UIBlockerObject{this, "UIBlockerObject"};
};

class OnBoardingGameScreenView final : public SectionScreenView<Logic::TutorialSection, Logic::EmptyScreenModel>,
                                       public Logic::IOnBoardingGameScreenView {
public:
    explicit OnBoardingGameScreenView(Logic::TutorialSection& section) : SectionScreenView(section, "Section Screen View") {}

    Routine LoadOnBoardingScreenView() override;

private:
    using States = Logic::OnBoardingStates;

    Tech::AssetKey TemplateKey() const override;
    void PostLoad() override;
    void EnteredScreen() override;

    void need(Tech::Coroutine& part);
    /// The match below stands still while the player reads: only with a lesson open, so this comes behind `showLesson`.
    void pauseMatch();
    void resumeMatch();
    void showLesson(States state);
    void closeLessons();
    void pressed(States lesson);
    void strikeBall();
    void headToFirstMatch();
    /// The player sees it made, and then it counts.
    Routine pick(bool isBowler);

    void bindAccounts();
    void showAccounts(bool on);
    void DoLoginInOnboarding(OrvaneFramework::UserLoginTypes type);
    void onLoggedInChanged(bool isLoggedIn);
    void checkForUserMigration();
    void onDeepLinkStatusChange(bool isRunning);
    /// The save may be another one now: goes on where it stands.
    void checkSaveForProgress();
    Routine leaveForMenu();

    void onRoundStarted();
    void onRoundEnd();
    void onInterstitialPaused();
    void onBatSelectionBegin();

    const Ref<Logic::GameScreenModel> _match = Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
    std::vector<std::pair<States, Engine::Handle<LessonLayout>>> _lessons;
    bool _followsPicks = false, _isLeaving = false;
    Ref<Engine::Line> _saveUpdated, _accountLinked;
};
}
