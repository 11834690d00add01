/*
 * Moves a new player through the tutorial steps and starts a save at some of them. A step change
 * stores the new step first, because the analytics, the log and `checkSavePoint` all work from it.
 * Loading converts older step numbers and restarts an unfinished tutorial match. The two rating
 * functions save at once, whatever the step is.
 */
#include "logic/data/models/onboarding_data_model.h"
#include "logic/analytics/onboarding_analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/foreign_save.h"
#include "logic/gacha/free_gacha_manager.h"
#include "logic/gacha/gacha_manager.h"
#include "tech/general/log.h"

namespace Logic {

using enum OnBoardingStates;

void OnBoardingDataModel::Fields(StoredFields& fields) {
    fields("CurrentOnboardingState", OnBoardingState)("HasPlayerRatedGame", HasPlayerRatedGame);
    fields("NumberOfTimesRatingPromptShown", NumberOfTimesRatingPromptShown)("FirstPlayFriendRewardAwarded", FirstPlayFriendRewardAwarded);
}

void OnBoardingDataModel::Deserialise(IDeserialiser& deserialiser) {
    StoredModel::Deserialise(deserialiser);
    int state = static_cast<int>(OnBoardingState);
    // Version 1 numbered the steps from 15 on differently. Its 15 becomes 20 and its 17 becomes
    // 22; its 18 would become 23, so it is limited to 22, the last step.
    if (DeserialisedVersion == 1 && state >= 15) state = std::min(state + 5, static_cast<int>(Tutorial_Complete));
    // Has to follow the conversion, because it compares with the current numbers. A stored 6 or 14
    // becomes 0, while 15 stays.
    if (state <= static_cast<int>(Tutorial_Match_Gameplay)) {
        state = static_cast<int>(GameStart);
        // Reading another save must not report that this player has started the tutorial.
        if (!ForeignSave::IsBeingRead()) OnboardingAnalyticsUtility::LogForState(GameStart);
    }
    OnBoardingState = static_cast<OnBoardingStates>(state);
    Tech::Log::Info("Loaded onboarding state at " + Engine::NameOf(OnBoardingState));
}

void OnBoardingDataModel::UpdateOnBoardingState() {
    // Adding 1 gives the next step only as long as the enum's values have no gaps and stand in
    // playing order.
    UpdateOnBoardingState(static_cast<OnBoardingStates>(static_cast<int>(OnBoardingState) + 1), true, true);
}

void OnBoardingDataModel::UpdateOnBoardingState(OnBoardingStates stateToUpdateTo, bool logAnalytic, bool throwSave) {
    OnBoardingState = stateToUpdateTo;
    if (logAnalytic) OnboardingAnalyticsUtility::LogForState(OnBoardingState);
    Tech::Log::Info("OnBoardingDataModel.UpdateOnBoardingState => " + Engine::NameOf(OnBoardingState));
    if (throwSave) checkSavePoint();
}

void OnBoardingDataModel::SkipHittingTutorial() {
    OnBoardingState = Tutorial_Match_Loading;
    checkSavePoint();
}

void OnBoardingDataModel::checkSavePoint() const {
    // Comes before the save is started. It runs each time this function is called at this step, so
    // also when `StateComplete` follows `UpdateOnBoardingState`.
    if (OnBoardingState == Tutorial_Match_Complete && Globals::GachasManager)
        Globals::GachasManager->FreeGachaManager->onboardingFinished();
    // At other steps nothing is saved here. A save made at `HeadToMatch` still loads as
    // `GameStart`, because that step lies before the end of the first match.
    constexpr std::array savePoints{HeadToMatch,  Tutorial_Match_Complete, MainMenu_1_Bag_Wait, MainMenu_1_Bag_Ready,
                                    Gacha_Reveal, Tutorial_Complete};
    if (std::ranges::find(savePoints, OnBoardingState) != savePoints.end()) Globals::RemotePlayerData->SaveAsync();
}

void OnBoardingDataModel::RatingsPromptShown() {
    ++NumberOfTimesRatingPromptShown;
    Globals::RemotePlayerData->SaveAsync();
}

void OnBoardingDataModel::PlayerGoesToGameRating() {
    HasPlayerRatedGame = true;
    Globals::RemotePlayerData->SaveAsync();
}

std::string OnBoardingDataModel::ToString() const {
    return "OnBoardingState: " + Engine::NameOf(OnBoardingState) + ", HasPlayerRatedGame: " + (HasPlayerRatedGame ? "True" : "False") +
           ", NumberOfTimesRatingPromptShown: " + std::to_string(NumberOfTimesRatingPromptShown);
}

Ref<OnBoardingDataModel> OnBoardingDataModel::CreateExampleDataModel() {
    auto model = std::make_shared<OnBoardingDataModel>();
    model->OnBoardingState = MainMenu_1_StartUnlockingGacha;
    model->FirstPlayFriendRewardAwarded = true;
    return model;
}

}
