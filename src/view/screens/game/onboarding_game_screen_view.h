#pragma once
#include "engine/ui/button.h"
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
    /// While a pick is made for the player.
    Part<Engine::SceneObject> UIBlockerObject{this, "UIBlockerObject"};
};

class OnBoardingGameScreenView final : public SectionScreenView<Logic::TutorialSection, Logic::EmptyScreenModel>, public Logic::IOnBoardingGameScreenView {
public:
    explicit OnBoardingGameScreenView(Logic::TutorialSection& section) : SectionScreenView(section, "Section Screen View") {}

    Routine LoadOnBoardingScreenView() override;

private:
    using States = Logic::OnBoardingStates;

    Tech::AssetKey TemplateKey() const override;
    void PostLoad() override;
    void EnteredScreen() override;

    /// The match below stands still while the player reads.
    void pauseMatch();
    void resumeMatch();
    void showLesson(States state);
    void closeLessons();
    void pressed(States lesson);
    void strikeBall();
    void headToFirstMatch();
    /// The player sees it made, and then it counts.
    Routine pick(bool isBowler);

    void onRoundStarted();
    void onRoundEnd();
    void onInterstitialPaused();
    void onBatSelectionBegin();

    const Ref<Logic::GameScreenModel> _match = Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>();
    std::vector<std::pair<States, Engine::Handle<LessonLayout>>> _lessons;
    bool _followsPicks = false;
};

}
