/*
 * Checks what a card view shows for a card's level and number of copies, and how it writes amounts
 * of currency. A helper loads a single view in a scope of its own. The tests then fill the same
 * view again and again with different data and read the texts and markers of its layout, so they
 * also notice anything that is left over from the previous data.
 */
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/meta/meta_data.h"
#include "tests/journeys/game_fixture.h"
#include "view/ui/base_card_view.h"

using Logic::InventoryCardData;

namespace {

struct CardsTest : GameTest {
    Engine::Ref<View::BaseCardView> card(Logic::CardType type) {
        const auto scope = Tech::New<View::WendrockScope>("Cards", false);
        const auto made = Tech::New<View::BaseCardView>(*scope, type, true, false);
        scope->Load();
        // This is an EXPECT because gtest's ASSERT can't be used in a function that returns a
        // value. The scope must have loaded before the view is instantiated.
        EXPECT_TRUE(Engine::Ui::StepUntil([&] { return scope->HasLoaded(); }));
        made->Instantiate();
        return made;
    }
    static std::string words(const Engine::Field<Engine::Text>& text) { return text->Value(); }
};

TEST_F(CardsTest, ACardShowsHowManyCopiesItsNextLevelNeeds) {
    StartInMenu();
    const auto view = card(Logic::CardType::CardCharacter);
    const auto& parts = view->Layout();
    const std::uint32_t beginner = 1, common = 2;
    // Index 1 is the second entry, which belongs to the step from level 1 to level 2.
    const int needed = Logic::MetaData::Instance->CardCharacterUpgradesData.At(common)->Entries.at(1).CardUpgrade;
    const auto last = static_cast<std::uint32_t>(Logic::MetaData::Instance->CardCharacterStatsData.At(common)->Entries.size());
    const auto all = std::to_string(needed) + " / " + std::to_string(needed);
    struct Case {
        std::uint32_t Card, Level;
        int Copies;
        bool IsCompared;
        std::string Words;
        float Share;
        bool CanRise;
    };
    // If 4 copies were needed, 1 copy would show "1 / 4" and fill a quarter of the bar. With 4
    // copies the view shows "Upgrade", but "4 / 4" in a comparison. The beginner's card is at its
    // maximum already at level 1.
    for (const Case& one : std::vector<Case>{{common, 1, 1, false, "1 / " + std::to_string(needed), 1.f / static_cast<float>(needed), false},
                                             {common, 1, needed, false, "Upgrade", 1, true},
                                             {common, 1, needed, true, all, 1, true},
                                             {common, last, 3, false, "Max", 1, false},
                                             {beginner, 1, 1, false, "Max", 1, false}}) {
        SCOPED_TRACE(one.Words + " " + std::to_string(one.Card));
        view->Layout().IsCardCompare = one.IsCompared;
        view->SetupCard(*InventoryCardData::CreateExampleData(one.Card, false, -1, one.Level, static_cast<std::uint32_t>(one.Copies), {}, false));
        EXPECT_EQ(words(parts._CardCountText), one.Words);
        EXPECT_FLOAT_EQ(parts._CardCountFillBar->Fill(), one.Share);
        EXPECT_EQ(parts.ReadyToUpgradeArrow->Active(), one.CanRise);
        EXPECT_EQ(parts.CardLevelObject->Active(), one.Card != beginner);
    }
}

TEST_F(CardsTest, ACurrencyCardAbbreviatesAmountsOnlyIfRequested) {
    StartInMenu();
    const auto view = card(Logic::CardType::Soft);
    // The first amount is the one added, the second the total.
    view->SetupCurrencyCard(2500, 12'500, true);
    EXPECT_EQ(words(view->Layout().AmountText) + " " + words(view->Layout().AddedText), "12.5k +2.5k");
    view->SetupCurrencyCard(2500, 12'500, false);
    EXPECT_EQ(words(view->Layout().AmountText) + " " + words(view->Layout().AddedText), "12500 +2500");
}

}
