/*
 * Plays a long series of simulated matches on the player's own data and counts what the kit bags
 * give. RunCardDataTest builds a Run, holds back the real store with HeldSaves, calls Play for
 * each match number, and writes two CSV texts once the real store is back. Play changes the models
 * and the wallet that the next match reads, so the matches build on each other and must run in
 * order. The counters in Run grow over the whole series, except the list of opened bags, which
 * starts empty in each match.
 */
#include "devtools/card_data_test.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/files.h"
#include "engine/core/ordered_map.h"
#include "engine/core/text.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/player_lost_match_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/game/match_currency_deduction_utility.h"
#include "logic/meta/meta_data.h"

namespace DevTools {

using namespace Logic;
using Engine::Join;
using Engine::NameOf;

namespace {

constexpr int Matches = 2000;

/// Replaces the storage of the player's save while this object exists. The replacement has the same models but doesn't write them, because 2,000
/// saves would take minutes.
class HeldSaves {
    // Reports each save as successful without writing, so that code that saves during a match
    // carries on as it would after a real save.
    struct Store final : BaseSavePlayerData {
        Store() : BaseSavePlayerData({}, "HeldSaves") {}
        PlayerDataFuture SaveAsync() override { return finished("HeldSaves.SaveAsync", {.DidSucceed = true}); }
        PlayerDataFuture LoadAsync() override { return finished("HeldSaves.LoadAsync", {}); }
        bool HasBackUpFile() const override { return false; }
    };

public:
    // The initialiser takes the real store before the body overwrites the global. The models are
    // copied before the switch, so the simulation starts from the player's current state.
    HeldSaves() : _real(Globals::RemotePlayerData), _held(Tech::New<Store>()) {
        _held->Clone(*_real);
        Globals::RemotePlayerData = _held;
    }
    ~HeldSaves() {
        // The order matters: the progress is copied back while the held store still exists, the
        // global is switched back, and then the held store is deleted. The save comes last, when
        // the real store has the final state. If a match throws, this still runs and keeps the
        // progress made until then.
        _real->Clone(*_held); // includes models that were created in the meantime
        Globals::RemotePlayerData = _real;
        Engine::App::Guard([this] { // must not throw, because an exception may already be active
            _held->Delete();
            _real->SaveAsync();
        });
    }
    HeldSaves(const HeldSaves&) = delete;

private:
    const Ref<BaseSavePlayerData> _real;
    const Ref<Store> _held;
};

std::string numbered(const std::string& name, std::uint32_t id) { return name + " (" + std::to_string(id) + ")"; }

class Run {
public:
    // Starter cards get no column. The order of _columns fixes the header as well as the counts in
    // each row, so both must loop over the same list.
    Run() {
        for (const auto& card : MetaData::Instance->AllCardCharacterData)
            if (card->CardRarity != CardRarity::Starter) _columns.push_back(card);
        _matches =
            "Match Number,Match Stadium,Highest Stadium,Trophies,Soft Currency,Hard Currency,Box Types,Soft Currency Kit Bags,Hard Currency Kit Bags";
        for (const auto& card : _columns) _matches += "," + numbered(card->CardName(), card->ID) + " - " + NameOf(card->CardRarity);
        _matches += "\n";
    }

    // Numbers start at 1. Match 40 is divisible by 5 and by 8, so it opens three bags before the
    // match, and a fourth if it is won. The row shows the highest stadium from before the match,
    // but the trophies and currencies from after it.
    void Play(int number) {
        const int highest = Saved<StadiumsDataModel>()->HighestStadiumOrderUnlocked;
        const Stadium& stadium = nextStadium();
        _opened.clear();
        // The simulated player opens two free kit bags at every fifth match, and the bag for won overs at every eighth match.
        if (number % 5 == 0)
            for (int i = 0; i < 2; ++i) open(BoxTypes::Bag1, stadium);
        if (number % 8 == 0) open(BoxTypes::Rounds, stadium);

        const auto stats = Saved<StatsDataModel>();
        // Must be read before AddPreGameLost changes the statistics. No random number is involved:
        // at 55 the player still wins, at 56 he loses. A player who starts at 70 therefore loses
        // until the percentage has dropped to 55.
        const bool isWon = stats->WinPercentage <= 55; // so he wins about 55% of his matches
        // Comes before win, which reads TrophiesDeducted to give the stake back.
        MatchCurrencyDeductionUtility::DoDeductions(stadium, MatchmakingResult::None, true, false);
        stats->AddPreGameLost();
        if (isWon) win(stadium);

        const auto& wallet = *Globals::ConsumablesManager;
        _matches += Join({std::to_string(number), std::to_string(stadium.ID), std::to_string(highest), std::to_string(wallet.GetTrophiesAmount()),
                          std::to_string(wallet.GetSoftCurrencyAmount()), std::to_string(wallet.GetHardCurrencyAmount()), _opened,
                          std::to_string(_soft), std::to_string(_hard)},
                         ",");
        for (const auto& card : _columns) {
            // Cards that haven't been drawn yet have no entry. The counts are running totals, not
            // those of this match.
            const auto* total = _cards.Find(card->ID);
            _matches += "," + std::to_string(total ? *total : 0);
        }
        _matches += "\n";
        // Not an error, but the console shows only warnings and errors.
        Tech::Log::Error("HighestStadiumOrderUnlocked: " + std::to_string(highest) + " NumberMatches: " + std::to_string(number) +
                         " Trophies: " + std::to_string(wallet.GetTrophiesAmount()));
    }

    void Write() const {
        const auto write = [](const std::string& name, const std::string& text) {
            Engine::Files::Write(name + "_" + Engine::Clock::LocalNow().ToText("yyyyMMddHHmmss") + ".csv", Engine::ToBytes(text));
        };
        write("snapshot", snapshot());
        write("matches", _matches);
    }

private:
    using CountByRarity = std::array<std::uint32_t, 4>; // the index is the `CardRarity`
    struct Bags {
        std::uint32_t Count = 0;
        CountByRarity Cards{};
    };

    /// The first stadium where the player can still earn trophies, even if it isn't open to players yet. If all are full, stadium 1, as agreed.
    static const Stadium& nextStadium() {
        const auto stadiums = Saved<StadiumsDataModel>();
        // Goes through the stadiums in the order of the list. With 100 of 100 trophies in the
        // first and 40 of 150 in the second, it returns the second.
        for (const auto& stadium : MetaData::Instance->AllStadiums)
            if (stadiums->GetTrophiesForStadium(stadium->ID) < static_cast<int>(stadium->MaxTrophies)) return *stadium;
        return *MetaData::Instance->StadiumData.At(1);
    }

    void win(const Stadium& stadium) {
        // Play has already deducted the stake. If it was 10 and the victory gives 30, the wallet
        // gets 40, which is a net gain of 30.
        const int staked = MatchCurrencyDeductionUtility::TrophiesDeducted;
        const auto stadiums = Saved<StadiumsDataModel>();
        auto& wallet = *Globals::ConsumablesManager;
        wallet.AddConsumable(ConsumableType::Trophies, stadiums->AddVictoryTrophiesForStadium(stadium, staked) + staked, true);
        stadiums->WasStadiumUnlocked();
        wallet.AddConsumable(ConsumableType::SoftCurrency, static_cast<int>(stadium.Prize), false);
        Saved<StatsDataModel>()->HandleData({.WasWin = true});
        const auto boxes = Saved<GachaDataModel>();
        // The bag is chosen and opened before GachaAdded, so that call can't affect which bag this
        // win gives.
        open(GachaFactory::NextWon(*boxes), stadium);
        boxes->GachaAdded();
    }

    void open(BoxTypes type, const Stadium& stadium) {
        const int level = static_cast<int>(stadium.ID);
        const auto cards = Saved<CardsDataModel>();
        const auto box = GachaFactory::CreateGacha(type, level, *cards);
        const auto rewards = GachaFactory::GetRewards(box.Box(), level, *cards);
        GachaRewardsData::GiveRewards(rewards, NameOf(type), false, "");
        _soft += rewards.SoftCurrencyAmount;
        _hard += rewards.HardCurrencyAmount;
        // This reference stays usable in the loop below, because the loop adds entries to _cards
        // and not to _bags.
        auto& bags = entry(_bags, box.BoxID);
        ++bags.Count;
        for (const auto& card : rewards.Cards) {
            entry(_cards, card.CardID) += card.NumberOfCards;
            bags.Cards[static_cast<std::size_t>(rarityOf(card.CardID))] += card.NumberOfCards;
        }
        _opened += numbered(NameOf(type), box.BoxID) + " ";
    }

    std::string snapshot() const {
        std::uint32_t all = 0, bagsOpened = 0;
        CountByRarity byRarity{};
        for (const auto& [id, count] : _cards) {
            all += count;
            byRarity[static_cast<std::size_t>(rarityOf(id))] += count;
        }
        // Copies the total, so it must be created after the loop above has finished counting. 1
        // card of 3 gives 33.33, and a run without cards gives 0 instead of dividing by zero.
        const auto share = [all](std::uint32_t count) {
            const float percent = all == 0 ? 0 : static_cast<float>(count) / static_cast<float>(all) * 100;
            return Engine::ToText(Engine::RoundHalfToEven(percent, 2));
        };
        std::string text;
        const auto line = [&text](const std::vector<std::string>& fields) { text += Join(fields, ",") + "\n"; };
        line({"Card", "Rarity", "Total", "%"});
        for (const auto& [id, count] : _cards) {
            const auto& card = *MetaData::Instance->CardCharacterData.At(id);
            line({numbered(card.CardName(), id), NameOf(card.CardRarity), std::to_string(count), share(count)});
        }
        line({"Total Cards", "", std::to_string(all)});
        line({});
        for (const auto rarity : {CardRarity::Common, CardRarity::Rare, CardRarity::Epic}) {
            const auto count = byRarity[static_cast<std::size_t>(rarity)];
            line({"Total " + NameOf(rarity), "", std::to_string(count), share(count)});
        }
        line({});
        line({"Soft Currency Kit Bags", std::to_string(_soft)});
        line({"Hard Currency Kit Bags", std::to_string(_hard)});
        line({});
        for (const auto& [id, bags] : _bags) {
            bagsOpened += bags.Count;
            line({numbered(NameOf(MetaData::Instance->Boxes.At(id)->BoxType), id), std::to_string(bags.Count),
                  "Common: " + std::to_string(bags.Cards[0]), "Rare: " + std::to_string(bags.Cards[1]), "Epic: " + std::to_string(bags.Cards[2])});
        }
        line({"Total Kit Bags Opened", std::to_string(bagsOpened)});
        return text;
    }

    static CardRarity rarityOf(std::uint32_t card) { return MetaData::Instance->CardCharacterData.At(card)->CardRarity; }
    template <class T> static T& entry(Engine::OrderedMap<std::uint32_t, T>& map, std::uint32_t id) {
        T* found = map.Find(id);
        return found ? *found : map.Add(id, {});
    }

    std::vector<Ref<CardCharacter>> _columns;
    Engine::OrderedMap<std::uint32_t, std::uint32_t> _cards;
    Engine::OrderedMap<std::uint32_t, Bags> _bags;
    std::uint64_t _soft = 0, _hard = 0; // coins and gems from bags
    std::string _opened, _matches;
};

}

void RunCardDataTest() {
    // Lives outside the block, so the results outlast the held store and are written after the
    // player's data is restored. If a match throws, nothing is written.
    Run run;
    {
        const HeldSaves held;
        for (int number = 1; number <= Matches; ++number) run.Play(number);
        Saved<PlayerLostMatchDataModel>()->SetMatchCompleted(); // otherwise the next start would report an abandoned match
    }
    run.Write();
}

}
