/*
 * Converts the name and text pairs of the constants table into typed fields. The constructor calls
 * `take` once per field; `take` goes through all rows and passes the text of each match to the
 * `parse` overload for the field's type. A text that gives no valid number or flag leaves the
 * field as it was, so an earlier valid row or the default survives.
 */
#include "logic/meta/parsed_constant.h"

namespace Logic {

namespace {

void parse(const std::string& data, Engine::NullableText& field) { field = data; }
void parse(const std::string& data, std::int32_t& field) {
    // A number outside the 32-bit range, such as 3000000000, is dropped like unreadable text
    // instead of being cut to a wrong value.
    const auto value = Engine::ParseInt(data);
    if (value && std::in_range<std::int32_t>(*value)) field = static_cast<std::int32_t>(*value);
}
void parse(const std::string& data, bool& field) { field = Engine::ParseBool(data).value_or(field); }
void parse(const std::string& data, double& field) { field = Engine::ParseDouble(data).value_or(field); }

}

ParsedConstant::ParsedConstant(const std::vector<Engine::Ref<Constant>>& constants) {
    // Names must match exactly, including case. The loop doesn't stop at a match: for an integer,
    // the rows 30, 60 and x leave 60.
    const auto take = [&](const char* key, auto& field) {
        for (const auto& row : constants)
            if (row->Name == key) parse(row->Data, field); // the last valid row of a key counts
    };
    take("default_server", DefaultServer);
    take("minimum_supported_build", MinimumSupportedBuild);
    take("minimum_recommended_build", MinimumRecommendedBuild);
    take("global_refresh_seconds", GlobalRefreshSeconds);
    take("league_refresh_seconds", LeagueRefreshSeconds);
    take("minutes_for_upsell_popup", MinutesForUpsellPopup);
    take("send_ghost_data", SendGhostData);
    take("hard_currency_starting_value", HardCurrencyStartingValue);
    take("soft_currency_starting_value", SoftCurrencyStartingValue);
    // The key differs from the field's name, so keys can't be derived from the fields.
    take("minimum_background_in_seconds_for_load", BackgroundTimeInSecondsBeforeLoad);
    take("remove_bad_backup_save_files", RemoveBadBackupSaveFiles);
    take("auto_retry_on_bad_backup_save_file", DoAutoRetryOnBadBackupSaveFile);
    take("trophy_count_for_hit_assist", TrophyCountForHitAssist);
    take("win_rate_calc_matches_count", WinRateCalcMatchesCount);
    take("player_default_win_rate_percentage", PlayerDefaultWinRatePercentage);
    take("account_deletion_ios", ShowDeleteAccountForIOS);
    take("account_deletion_android", ShowDeleteAccountForAndroid);
    take("server_issues_retry_seconds", ServerIssuesRetrySeconds);
    take("web_request_base_url_dev", WebRequestBaseURL_Dev);
    take("web_request_base_url_prod", WebRequestBaseURL_Prod);
    take("web_request_host_name_dev", WebRequestHostName_Dev);
    take("web_request_host_name_prod", WebRequestHostName_Prod);
    take("menu_background_url", MenuBackgroundURL);
    take("web_request_timeout", WebRequestTimeout);
    take("migration_active", MigrationActive);
    take("migration_end_date", MigrationEndDate);
}

}
