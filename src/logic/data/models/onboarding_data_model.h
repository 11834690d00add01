/*
 * Holds the player's progress through the tutorial, together with what is remembered about the
 * rating prompt and the friend reward. The progress is a single number that grows from step to
 * step, so questions about it are comparisons with a boundary step. Code that changes the step
 * decides through the arguments of `UpdateOnBoardingState` whether this is reported and whether it
 * may cause a save.
 */
#pragma once
#include "engine/core/names.h"
#include "logic/data/stored_model.h"

namespace Logic {

/// The steps of the tutorial for a new player: practice, the first match, the first box.
enum class OnBoardingStates : std::int32_t {
    // The order and the numbers matter: `UpdateOnBoardingState()` adds 1, the two `IsOnBoarding`
    // functions compare, and `Deserialise` calculates with stored numbers. Inserting a step shifts
    // the later ones, so older saves then need a conversion and `Version` a higher number.
    GameStart = 0,
    Loading = 1,
    WendrockIntro = 2,
    PracticeRightHit = 3,
    LearnToHitLeft = 4,
    PracticeLeftHit = 5,
    HeadToMatch = 6,
    Tutorial_Match_Loading = 7,
    Tutorial_Match_Start = 8,
    OverInterstitialIntroduction = 9,
    OverInterstitialBowlerSelect = 10,
    OverInterstitialBowlerWait = 11,
    OverInterstitialBatterSelect = 12,
    OverInterstitialFinalStep = 13,
    // The last step that a load sets back to `GameStart`.
    Tutorial_Match_Gameplay = 14,
    Tutorial_Match_Complete = 15,
    Menu_Loading = 16,
    MainMenu_1_OpenGachaPopup = 17,
    MainMenu_1_StartUnlockingGacha = 18,
    MainMenu_1_Bag_Wait = 19,
    MainMenu_1_Bag_Ready = 20,
    Gacha_Reveal = 21,
    Tutorial_Complete = 22
};

// Tutorial progress of the player, stored under the name "onboarding".
class OnBoardingDataModel : public StoredModel {
public:
    OnBoardingStates OnBoardingState = OnBoardingStates::GameStart;
    bool HasPlayerRatedGame = false;
    int NumberOfTimesRatingPromptShown = 0;
    bool FirstPlayFriendRewardAwarded = false;

    // Version 1 had other numbers for the steps from 15 on; `Deserialise` converts them.
    int Version() const override { return 2; }
    std::string DataModelName() const override { return "onboarding"; }
    /// If the player left before the end of his first match, sets the step back to `GameStart`.
    void Deserialise(IDeserialiser& deserialiser) override;

    // Goes to the next step, reports it to analytics, and saves if it is a save point.
    void UpdateOnBoardingState();
    // `throwSave` only allows a save; it takes place only if the new step is a save point.
    void UpdateOnBoardingState(OnBoardingStates stateToUpdateTo, bool logAnalytic, bool throwSave);
    /// Saves if the current step is a save point.
    void StateComplete() { checkSavePoint(); }
    void SkipHittingTutorial();
    // True from `Tutorial_Match_Complete` (15) on, although the steps in the menu may still lie
    // ahead.
    bool IsOnBoardingGameTutorialComplete() const { return OnBoardingState > OnBoardingStates::Tutorial_Match_Gameplay; }
    // Of the named steps, only `Tutorial_Complete` (22) gives true; at `Gacha_Reveal` (21) it is
    // still false.
    bool IsOnBoardingComplete() const { return OnBoardingState > OnBoardingStates::Gacha_Reveal; }
    void RatingsPromptShown();
    void PlayerGoesToGameRating();
    // Doesn't save, unlike the two rating functions above.
    void FriendRewardAwarded() { FirstPlayFriendRewardAwarded = true; }
    std::string ToString() const;
    static Ref<OnBoardingDataModel> CreateExampleDataModel();

private:
    void Fields(StoredFields& fields) override;
    void checkSavePoint() const;
};

}

// Has to list the same steps in the same order as the enum. The names appear in the log and in
// `ToString`.
NAMES_OF(Logic::OnBoardingStates, GameStart, Loading, WendrockIntro, PracticeRightHit, LearnToHitLeft, PracticeLeftHit, HeadToMatch,
         Tutorial_Match_Loading, Tutorial_Match_Start, OverInterstitialIntroduction, OverInterstitialBowlerSelect,
         OverInterstitialBowlerWait, OverInterstitialBatterSelect, OverInterstitialFinalStep, Tutorial_Match_Gameplay,
         Tutorial_Match_Complete, Menu_Loading, MainMenu_1_OpenGachaPopup, MainMenu_1_StartUnlockingGacha, MainMenu_1_Bag_Wait,
         MainMenu_1_Bag_Ready, Gacha_Reveal, Tutorial_Complete);
