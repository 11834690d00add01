/*
 * Handles the closing of the campaign pop-up and of the pop-up about an unfinished match. The
 * campaign pop-up is an announcement while a campaign is active and the saved flag is unset. Its
 * first real exit sets the flag, saves, and opens the campaign's screen. The match pop-up logs the
 * lost match, clears its saved record, and then closes.
 */
#include "logic/screens/popups/menu_pop_ups.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/player_lost_match_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/match_type_selector.h"
#include "logic/screens/loading_screen_presenter.h"

namespace Logic {

CampaignPopUpPresenter::CampaignPopUpPresenter(Ref<IPopUpScreenView> view) : PopUpScreenPresenter(std::move(view)) {
    // `EnableGoBackFunctionality` returns true for this pop-up, so the back key only raises
    // `GoingBack`. Without this listener it would close nothing.
    On(GoingBack, [this] { DismissPopUp(); });
}

bool CampaignPopUpPresenter::isAnnouncement() {
    return !Saved<CampaignDataModel>()->HasShownInitialCampaignLaunch && CampaignDataModel::IsCampaignActive();
}

void CampaignPopUpPresenter::ExitedScreen() {
    PopUpScreenPresenter::ExitedScreen();
    if (!isAnnouncement()) return;
    if (Globals::LoadingScreenPresenter->IsActive()) return; // the pop-up was closed because the section changes; the menu will show it again
    // Must be set before the navigation: `isAnnouncement` is false from here on, so later exits
    // don't open the campaign's screen again.
    Saved<CampaignDataModel>()->HasShownInitialCampaignLaunch = true;
    Globals::RemotePlayerData->SaveAsync();
    GotoFrontEndScreen(FrontEndScreenType::Campaign);
}

MatchReconciliationPopUpPresenter::MatchReconciliationPopUpPresenter(Ref<IPopUpScreenView> view) : PopUpScreenPresenter(std::move(view)) {
    // `dismissesWithView` returns false, so the base class doesn't connect the close button.
    // `close` must therefore call `DismissPopUp` itself.
    On(View->Dismissed, &MatchReconciliationPopUpPresenter::close);
}

void MatchReconciliationPopUpPresenter::close() {
    const auto& player = *Globals::RemotePlayerData;
    const auto lost = player.GetDataModel<PlayerLostMatchDataModel>();
    const auto& ladder = MetaData::Instance->AllStadiums;
    // Compares by numeric value even if the two types differ in sign. If several stadiums have the
    // same fee, the first one is taken.
    const auto place = std::ranges::find_if(ladder, [&](const auto& stadium) { return std::cmp_equal(stadium->EntryFee, lost->EntryFee); });
    if (place != ladder.end()) // there may be no such stadium, because the fees in the data tables can change after the match
        AnalyticsUtility::LogMatchFinish(static_cast<int>((*place)->Order), (*place)->NameInEnglish(), lost->OpponentType,
                                         MatchResult::Lose_Reconciled);
    const auto stats = player.GetDataModel<StatsDataModel>();
    AnalyticsUtility::LogMatchFinishedAnalytics(static_cast<std::uint32_t>(stats->TotalMatches), static_cast<std::uint32_t>(stats->TotalWins),
                                                static_cast<std::uint32_t>(Globals::ConsumablesManager->GetTrophiesAmount()),
                                                static_cast<std::uint32_t>(MatchTypeSelector().CalculateWinPercentage()));
    // The logging above reads this record, so clear it only afterwards, and save after that to
    // store the cleared state.
    lost->ClearMatchLostData();
    Globals::RemotePlayerData->SaveAsync();
    DismissPopUp();
}

}
