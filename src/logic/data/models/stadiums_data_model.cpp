/*
 * Keeps the trophies earned at each stadium and raises the player's highest stadium when his total
 * is large enough. A match takes two steps: `RemoveLossTrophiesForStadium` takes the loss at the
 * start, and after a win its result goes to `AddVictoryTrophiesForStadium`, which returns it
 * together with the gain. Neither step changes the total in the consumables manager, which alone
 * decides about unlocking.
 */
#include "logic/data/models/stadiums_data_model.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/level_select_screen_model.h"
#include "logic/screens/models/main_menu_screen_model.h"

namespace Logic {

// The length comes from the stadium table, so `MetaData` must be loaded before a model is created.
StadiumsDataModel::StadiumsDataModel() : EarnedTrophiesForStadiums(MetaData::Instance->StadiumData.size()) {}

int StadiumsDataModel::PlayerLevel() {
    return Saved<StadiumsDataModel>()->HighestStadiumOrderUnlocked;
}

void StadiumsDataModel::Fields(StoredFields& fields) {
    // The stored names differ from the member names. Changing them would break the link to
    // existing saves.
    fields("HighestStadiumUnlocked", HighestStadiumOrderUnlocked)("EarnedStarsForStadiums", EarnedTrophiesForStadiums);
}

void StadiumsDataModel::Deserialise(IDeserialiser& deserialiser) {
    const auto stadiums = EarnedTrophiesForStadiums.size(); // a save of another version of the game may have more or fewer entries
    StoredModel::Deserialise(deserialiser);
    // Missing stadiums get 0 trophies, and surplus entries are dropped.
    EarnedTrophiesForStadiums.resize(stadiums);
}

int StadiumsDataModel::RemoveLossTrophiesForStadium(const Stadium& stadium) {
    int& earned = EarnedTrophiesForStadiums.at(stadium.ID - 1);
    // A completed stadium can't lose trophies.
    if (earned >= static_cast<int>(stadium.MaxTrophies)) return 0;
    const int before = earned;
    // Example: with 5 earned and a loss of 8, the count becomes 0 and the result is 5, exactly
    // what a win must give back.
    earned = std::max(0, earned - stadium.TrophiesLoss);
    return before - earned;
}

int StadiumsDataModel::AddVictoryTrophiesForStadium(const Stadium& stadium, int trophiesSpent) {
    int& earned = EarnedTrophiesForStadiums.at(stadium.ID - 1);
    const int most = static_cast<int>(stadium.MaxTrophies);
    int added = trophiesSpent + stadium.TrophiesWin;
    if (earned + added > most) {
        // Example: with a maximum of 100, 90 earned, 5 spent and 20 for the win, 10 are added
        // instead of 25. The result is 5, the real gain over the 95 before the match.
        added = std::max(trophiesSpent, most - earned); // he keeps what he had, even if the maximum is lower now
        if (earned < most) AnalyticsUtility::LogLevelEnd(static_cast<int>(stadium.ID), stadium.NameInEnglish());
    }
    earned += added;
    return added - trophiesSpent;
}

void StadiumsDataModel::WasStadiumUnlocked() {
    for (const auto& stadium : MetaData::Instance->AllStadiums) {
        const auto order = static_cast<int>(stadium->Order);
        const bool isReached = Globals::ConsumablesManager->GetTrophiesAmount() >= static_cast<std::int64_t>(stadium->TrophyUnlock);
        // The loop continues after a match, so one call can unlock several stadiums. Stadiums up
        // to the current highest are skipped, so they aren't presented again.
        if (!isReached || order <= HighestStadiumOrderUnlocked || !stadium->StadiumActive) continue;
        HighestStadiumOrderUnlocked = order;
        Globals::ScreenModels->GetDataModel<MainMenuScreenModel>()->DidJustUnlockNewStadium = true;
        Globals::ScreenModels->GetDataModel<LevelSelectScreenModel>()->SetupStadiumReveal(stadium->Order);
        if (Globals::SectionController) Globals::SectionController->GotoScreenOnLoad(static_cast<int>(FrontEndScreenType::LevelSelect));
    }
}

int StadiumsDataModel::GetMaxPossibleTrophies() {
    std::uint32_t sum = 0;
    for (const auto& stadium : MetaData::Instance->AllStadiums)
        if (stadium->StadiumActive) sum += stadium->MaxTrophies;
    return static_cast<int>(sum);
}

void StadiumsDataModel::ResetStadiums() {
    HighestStadiumOrderUnlocked = 1;
    // The list keeps its length, because stadium ids are used as indexes.
    std::ranges::fill(EarnedTrophiesForStadiums, 0);
}

std::string StadiumsDataModel::ToString() const {
    std::vector<std::string> earned;
    for (const int trophies : EarnedTrophiesForStadiums) earned.push_back(std::to_string(trophies));
    return "HighestStadiumUnlocked: " + std::to_string(HighestStadiumOrderUnlocked) +
           ", EarnedTrophiesForStadium: " + Engine::Join(earned, ",");
}

Ref<StadiumsDataModel> StadiumsDataModel::CreateExampleDataModel() {
    auto model = std::make_shared<StadiumsDataModel>();
    model->HighestStadiumOrderUnlocked = 5;
    model->EarnedTrophiesForStadiums = {20, 50, 100, 200, 130, 0, 0, 0, 0, 0};
    return model;
}

}
