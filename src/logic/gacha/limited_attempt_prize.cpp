/*
 * Turns the runs of an attempt into kit bags, in two steps. `Earn` stores the event's ID and the
 * number of the highest target reached. `Give` later reads both from the same saved model, creates
 * one bag for each number up to the stored one, and opens them together.
 */
#include "logic/gacha/limited_attempt_prize.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/instant_box.h"
#include "logic/meta/meta_data.h"
#include "tech/general/log.h"

namespace Logic::LimitedAttemptPrize {

std::array<int, 5> Targets(const LimitedAttemptData& event) {
    const auto runs = [](std::uint32_t target) { return static_cast<int>(target); };
    return {runs(event.RewardTarget1), runs(event.RewardTarget2), runs(event.RewardTarget3), runs(event.RewardTarget4), runs(event.RewardTarget5)};
}

std::array<BoxTypes, 5> Bags(const LimitedAttemptData& event) {
    return {event.RewardBox1, event.RewardBox2, event.RewardBox3, event.RewardBox4, event.RewardBox5};
}

int ReachedWith(int runs, const LimitedAttemptData& event) {
    const auto targets = Targets(event);
    // Searches from the last target to the first, so the distance to `rend` is the target's
    // number. With targets 10, 20, 30, 40, 50 and 35 runs, it stops at 30 and returns 3. With 5
    // runs it ends at `rend` and returns 0.
    const auto highest = std::find_if(targets.rbegin(), targets.rend(), [runs](int target) { return runs >= target; });
    return static_cast<int>(targets.rend() - highest);
}

void Earn(int runs, const LimitedAttemptData& event) {
    const int reached = ReachedWith(runs, event);
    if (reached == 0) return;
    Tech::Log::Info("Reward " + std::to_string(reached));
    const auto state = Saved<LimitedAttemptDataModel>();
    state->LimitedAttemptID = event.ID; // the next event may have begun already, but the prize belongs to the event that was played
    state->MarkRewardReadyToCollect(reached);
}

/// Returns the event in which the player has won his prize, even if another event is running now.
static Engine::Ref<LimitedAttemptData> eventOf(LimitedAttemptDataModel& attempts) {
    for (const auto& event : MetaData::Instance->AllLimitedAttemptData)
        if (event->ID == attempts.LimitedAttemptID) return event;
    // An ID that isn't in the tables returns null, so the player doesn't get the bags of a
    // different event. The running or last event is used only if no ID is stored.
    if (attempts.LimitedAttemptID != 0) return {};
    const auto running = attempts.GetCurrentActiveLimitedAttemptData();
    return running ? running : attempts.GetLastActiveLimitedAttemptData();
}

bool Give(FrontEndScreenType next) {
    const auto attempts = Saved<LimitedAttemptDataModel>();
    // The limit of 5 keeps the index into `types` within the array, because the loop below doesn't
    // check it.
    const auto earned = std::min<std::size_t>(attempts->RewardIDReadyToCollect, 5);
    const auto event = eventOf(*attempts);
    if (!event || earned == 0) return false;

    const auto cards = Saved<CardsDataModel>();
    const int level = StadiumsDataModel::PlayerLevel();
    const auto types = Bags(*event);
    std::vector<GachaData> bags;
    for (std::size_t i = 0; i < earned; ++i) bags.push_back(GachaFactory::CreateGacha(types[i], level, *cards));
    const auto opened = InstantBox::Draw(bags, level);
    // The name for analytics contains only the type of the last bag, which belongs to the highest
    // target reached.
    InstantBox::Give(opened, "Limited_Attempt_Bag_" + Engine::NameOf(bags.back().Box().BoxType), [&] { attempts->CollectReward(); });
    InstantBox::Queue(opened, next);
    return true;
}

}
