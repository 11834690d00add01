#pragma once
#include "engine/ui/button.h"
#include "framework/services/user_login_manager.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/screens/game/onboarding_game_screen_presenter.h"
#include "logic/screens/models/game_screen_model.h"
#include "view/screens/screen_view.h"

namespace View {

/// A lesson. Blocks touches on the widgets below it.
struct LessonLayout : Engine::Layout {
    /// Missing in lessons during which the player only has to wait.
    Engine::Field<Engine::Button> StateButton{this, "StateButton", Engine::Optional};
};

/// The lessons of the practice and of the first match.
struct OnBoardingGameScreenLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    // Practice. In `PracticeRightHit` and `PracticeLeftHit`, a button hits the ball. It covers the half of the screen that must be tapped in a match.
    Part<LessonLayout> WendrockIntro{this, "WendrockIntro"}, PracticeRightHit{this, "PracticeRightHit"}, LearnToHitLeft{this, "LearnToHitLeft"},
        PracticeLeftHit{this, "PracticeLeftHit"}, HeadToMatch{this, "HeadToMatch"};
    // The picks of the first match.
    Part<LessonLayout> YourTeam{this, "YourTeam"}, YourBestBowler{this, "YourBestBowler"}, OpponentBowlerSelect{this, "OpponentBowlerSelect"},
        YourBestBatter{this, "YourBestBatter"}, BowlerBatterSelectDisplay{this, "BowlerBatterSelectDisplay"};
    // Widgets of the first lesson for returning players, who can restore their save from an account, or from the other edition of the app.
    Part<Engine::SceneObject> SocialLoginPanel{this, "SocialLoginPanel"}, GamesServiceLoginPanel{this, "GamesServiceLoginPanel"},
        AppleLoginPanel{this, "AppleLoginPanel"}, SignedInDisplay{this, "SignedInDisplay"}, DeepLinkPanel{this, "DeepLinkPanel"};
    Part<Engine::Button> SocialLoginButton{this, "SocialLoginButton"}, GamesServiceLoginButton{this, "GamesServiceLoginButton"},
        AppleLoginButton{this, "AppleLoginButton"}, DeepLinkButton{this, "DeepLinkButton"}, DeepLinkCancelButton{this, "DeepLinkCancelButton"};
    /// Blocks touches while a card is picked for the player.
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
    /// Pauses the match while the player reads. Has no effect without an open lesson, so call it after `showLesson`.
    void pauseMatch();
    void resumeMatch();
    void showLesson(States state);
    void closeLessons();
    void pressed(States lesson);
    /// Continues after the lesson, for example with the next lesson.
    void endLesson(States lesson);
    void strikeBall();
    void headToFirstMatch();
    /// Picks a card for the player: shows it for 3 s, then confirms it.
    Routine pick(bool isBowler);

    void bindAccounts();
    void showAccounts(bool on);
    void DoLoginInOnboarding(OrvaneFramework::UserLoginTypes type);
    void onLoggedInChanged(bool isLoggedIn);
    void checkForUserMigration();
    void onDeepLinkStatusChange(bool isRunning);
    /// Continues with the progress in the save, which a sign-in or a migration may have replaced.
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
