#pragma once
#include "logic/meta/records/rules.h"

namespace Logic {

/// The rows of the constants table, converted to their types. If a key has several rows, the last valid one counts. Without a valid row, the value is
/// 0, false or null. Unknown keys are ignored.
class ParsedConstant {
public:
    explicit ParsedConstant(const std::vector<Engine::Ref<Constant>>& constants);

    Engine::NullableText DefaultServer, MinimumSupportedBuild, MinimumRecommendedBuild;
    std::int32_t GlobalRefreshSeconds = 0, LeagueRefreshSeconds = 0, MinutesForUpsellPopup = 0;
    bool SendGhostData = false;
    std::int32_t HardCurrencyStartingValue = 0, SoftCurrencyStartingValue = 0, BackgroundTimeInSecondsBeforeLoad = 0;
    bool RemoveBadBackupSaveFiles = false, DoAutoRetryOnBadBackupSaveFile = false;
    std::int32_t TrophyCountForHitAssist = 0, WinRateCalcMatchesCount = 0;
    double PlayerDefaultWinRatePercentage = 0;
    bool ShowDeleteAccountForIOS = false, ShowDeleteAccountForAndroid = false;
    std::int32_t ServerIssuesRetrySeconds = 0;
    Engine::NullableText WebRequestBaseURL_Dev, WebRequestBaseURL_Prod, WebRequestHostName_Dev, WebRequestHostName_Prod, MenuBackgroundURL;
    std::int32_t WebRequestTimeout = 0;
    bool MigrationActive = false;
    Engine::NullableText MigrationEndDate;
};

}
