/*
 * Logs the steps of a new player through `AnalyticsUtility::LogOnboardingStage`. `LogForState`
 * translates tutorial states into stage names, and the other functions report steps of the matches
 * and the unlocking of the second stadium. No progress is remembered here: whether a step still
 * counts is decided at each call, from the save or from the given number.
 */
#include "logic/analytics/onboarding_analytics_utility.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/meta/meta_data.h"

namespace Logic::OnboardingAnalyticsUtility {

static void logFirstStadium() {
    if (const auto stadium = MetaData::Instance->StadiumAt(1)) AnalyticsUtility::LogLevelUnlocked(1, stadium->NameInEnglish());
}

void LogForState(OnBoardingStates state) {
    using enum OnBoardingStates;
    static const std::map<OnBoardingStates, const char*> stages{
        {Loading, "Tutorial_Start"},
        {PracticeRightHit, "Tutorial_How_To_Hit_Button"},
        {LearnToHitLeft, "Tutorial_Hit_Right_Shot_Finished"},
        {PracticeLeftHit, "Tutorial_Well_Done_Button"},
        {HeadToMatch, "Tutorial_Hit_Left_Shot_Finished"},
        {Tutorial_Match_Loading, "Tutorial_Timing_Is_Everything_Button"},
        {OverInterstitialBowlerSelect, "Match_1_Start_Button"},
        {Tutorial_Match_Gameplay, "Match_1_Team_Info_Button"},
        {Menu_Loading, "Match_1_Continue_Button"},
        {MainMenu_1_StartUnlockingGacha, "Starter_Kit_Bag_Tap"},
        {MainMenu_1_Bag_Wait, "Starter_Kit_Bag_Start_Unlock_Button"},
        {Gacha_Reveal, "Starter_Kit_Bag_Open"},
    };
    // States missing from the map log no stage, which is why the result is compared with `end()`.
    if (const auto stage = stages.find(state); stage != stages.end()) AnalyticsUtility::LogOnboardingStage(stage->second);
    if (state == Loading) AnalyticsUtility::LogTutorialBegin();
    // This state has no entry in the map. It reports stadium 1 as unlocked, for which
    // `LogLevelUnlock` returns early because 1 isn't 2.
    if (state == Tutorial_Complete) logFirstStadium();
}

static constexpr int StadiumUnlockOnboardingEnd = 2;

void LogLevelUnlock(int levelNumber) {
    if (levelNumber != StadiumUnlockOnboardingEnd) return;
    AnalyticsUtility::LogOnboardingStage("Stadium_2_Unlock");
    AnalyticsUtility::LogTutorialComplete();
}

void LogMatchFinish(std::uint32_t matchNumber) {
    const auto& save = *Globals::RemotePlayerData;
    // Player level 1 logs the match. Level 2 still logs it while `LevelUnlockRevealID` is 2, and
    // level 3 with another id logs nothing.
    if (StadiumsDataModel::PlayerLevel() < StadiumUnlockOnboardingEnd ||
        save.GetDataModel<PlayerDataModel>()->LevelUnlockRevealID == StadiumUnlockOnboardingEnd)
        AnalyticsUtility::LogOnboardingStage("Match_" + std::to_string(matchNumber) + "_Finish");
}

static void logWhileLearning(const std::string& stage) {
    // Read again at each call, so these steps stop as soon as the save says that onboarding is
    // complete.
    if (!Saved<OnBoardingDataModel>()->IsOnBoardingComplete()) AnalyticsUtility::LogOnboardingStage(stage);
}

void LogMatchmakingFinish() { logWhileLearning("Match_1_Matchmaking_Finish"); }
void LogBowlerSelectFinish() { logWhileLearning("Match_1_Bowler_Select_Finish"); }
void LogBatterSelectFinish() { logWhileLearning("Match_1_Batter_Select_Finish"); }
void LogMatchBall(std::uint32_t ballNumber) { logWhileLearning("Match_1_Ball_" + std::to_string(ballNumber) + "_Start"); }

}
