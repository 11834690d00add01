#include "engine/services/script.h"
#include "engine/core/app.h"
#include "engine/core/settings.h"
#include "engine/core/text.h"

namespace Engine::Script {

namespace {
struct Waiting {
    double Left;
    std::function<void()> Work;
};
std::vector<Waiting> waiting;

void advance(float seconds) {
    // Due work is taken out of the list before it runs, because it may call `Later` or `Clear`,
    // which change the list.
    std::vector<std::function<void()>> due;
    std::erase_if(waiting, [&](Waiting& one) {
        one.Left -= seconds;
        if (one.Left > 0) return false;
        due.push_back(std::move(one.Work));
        return true;
    });
    for (const auto& work : due) App::Guard(work);
}
}

std::string Get(const std::string& key, const std::string& absent) {
    const std::string name = "script." + key, text = Config::Has(name) ? Config::Get(name) : "";
    return text.empty() ? absent : text;
}

double Number(const std::string& key, double absent) { return ParseDouble(Get(key, "")).value_or(absent); }
bool Flag(const std::string& key, bool absent) {
    const std::string text = Get(key, "");
    return text == "yes" || (text != "no" && ParseBool(text).value_or(absent));
}

void Later(double seconds, std::function<void()> work) {
    static const auto hook = App::During(Phase::Answers, advance);
    waiting.push_back({seconds, std::move(work)});
}

void LaterAs(const std::string& key, double absent, std::function<void()> work) {
    // "never" must be tested first: `Number` would turn it into the default delay, as it does with
    // any text that isn't a number.
    if (Get(key, "") != "never") Later(Number(key, absent), std::move(work));
}

void Clear() { waiting.clear(); }

}
