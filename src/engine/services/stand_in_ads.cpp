/*
 * Plays an ad service that reports through events, after delays taken from the script settings.
 * `Load` marks a unit as ready and `Show` uses the mark up, so a unit must be loaded again before
 * it can be shown again. The scheduled work refers to this object and must be cancelled with
 * `Script::Clear` before the object goes away.
 */
#include "engine/services/stand_ins.h"
#include "engine/services/script.h"

namespace Engine::StandIns {

void Ads::Start(const std::string&) {
    _consent = Script::Flag("ads.has_consent", true);
    Script::LaterAs("ads.ready", 0.1, [this] { Ready.Raise(Script::Flag("ads.consent", false)); });
}

void Ads::ShowConsent() {
    Script::LaterAs("ads.consent_closes", 0.5, [this] {
        _consent = true;
        ConsentClosed.Raise();
    });
}

void Ads::tell(AdNotice::Type kind, const std::string& unit, const std::string& text) {
    AdNotice notice{kind, unit, text, "Stand-in", "", "", 0};
    Notice.Raise(notice);
}

void Ads::Load(const std::string& unit) {
    Script::LaterAs("ads.load", 0.5, [this, unit] {
        if (Script::Flag("ads.load_fails", false)) return tell(AdNotice::Type::LoadFailed, unit, "No fill");
        _ready.insert(unit);
        tell(AdNotice::Type::Loaded, unit);
    });
}

void Ads::Show(const std::string& unit, const std::string& placement) {
    // Taken at the call, not in the delayed work, so a second `Show` in the same frame already
    // fails.
    const bool ready = _ready.erase(unit) > 0;
    Script::Later(0, [this, unit, placement, ready] {
        if (!ready || Script::Flag("ads.display_fails", false)) return tell(AdNotice::Type::DisplayFailed, unit, "Nothing to show");
        tell(AdNotice::Type::Displayed, unit);
        Notice.Raise(AdNotice{AdNotice::Type::Paid, unit, "", "Stand-in", "FULLSCREEN", placement, Script::Number("ads.revenue", 0.01)});
        const double seconds = Script::Number("ads.seconds", 2);
        // By default the reward and the closing are both due after 2 seconds, and the reward comes
        // first because it was scheduled first. With `ads.reward_late` = 1 it comes at 3 seconds,
        // after `Hidden`.
        if (Script::Flag("ads.rewards", true))
            Script::Later(seconds + Script::Number("ads.reward_late", 0), [this, unit] { tell(AdNotice::Type::Rewarded, unit); });
        if (Script::Flag("ads.closes", true)) Script::Later(seconds, [this, unit] { tell(AdNotice::Type::Hidden, unit); });
    });
}

}
