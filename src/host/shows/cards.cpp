/*
 * Starts the game, hides its canvas and then goes through a table of layouts. For each layout,
 * `draw` builds a grid of cells as a text template, creates a new scope and lets the layout's
 * `Fill` put a card's view into each cell. Views that need loaded assets leave their setup in
 * `_onceLoaded`, which `show` runs after the scope has loaded. After a second, the scope and the
 * grid are removed, so the layouts share nothing but the player's saved data.
 */
#include "engine/scene/scenes.h"
#include "engine/ui/rect.h"
#include "host/shows/show.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/wallet_data_model.h"
#include "view/core/wendrock_game_controller.h"
#include "view/screens/game/select_card_panel_view.h"
#include "view/screens/menu/card_detail_views.h"
#include "view/screens/menu/gacha_reward_cards.h"

namespace {

using namespace Engine;
using Tech::New;

/// Shows all cards on one screen. Each second, the cards change to another of the layouts in which the game shows them. This command writes an image
/// of each layout:
///     ./play --show cards --picture cards.png --every 1 --seconds 5 --size 3840x2880
class Cards final : public Tech::Service {
public:
    Cards() : Service("Cards") {}

private:
    struct Place {
        std::string Template; // empty: the view has its own template
        // The size at which the view is laid out, before `draw` scales it down to a cell.
        Vector2 Size;
        std::function<void(Cards&, const SceneObject& at, const Logic::InventoryCardData&)> Fill;
    };

    void Start() override {
        Service::Start();
        NewCoroutine(show());
    }

    Routine show() {
        const auto start = View::WendrockMain::Startup();
        // The saved data and `MetaData` are used from here on, so the start of the game must be
        // over.
        co_await EndOf(start);
        Scenes::Find("WendrockMain/ScreenCanvas").SetActive(false);
        Logic::Saved<Logic::WalletDataModel>()->Consumables.At(Logic::ConsumableType::SoftCurrency).Value = 50'000;
        for (const auto& place : places()) {
            const auto sheet = draw(place);
            co_await _scope->Load();
            // Empties the list before the calls, so that the next layout doesn't run these
            // functions again. The list is already empty for layouts that don't use `pick`.
            for (const auto& fill : std::exchange(_onceLoaded, {})) fill();
            co_await Tech::Seconds(1);
            // The views go first, because they are attached to objects of the sheet.
            _scope->Delete();
            sheet.Destroy();
        }
    }

    template <class T> void pick(const SceneObject& at, const Logic::InventoryCardData& card) {
        const auto panel = _scope->AddDependant(New<T>(*_scope));
        // Runs only after `Load`, because the panel can't be instantiated earlier. Copies the ID
        // and the level, so that nothing refers to `card` by then.
        _onceLoaded.push_back([panel, at, id = card.CardID, level = card.CardLevel] {
            panel->Instantiate();
            panel->SetParent(at, false);
            Rect::Of(panel->SceneObject).Fill();
            panel->SetupCharacterCard(id, level);
        });
    }

    static const std::vector<Place>& places() {
        static const std::vector<Place> all{
            {"", {300, 500}, [](Cards& to, const SceneObject& at, const auto& card) { to.pick<View::BowlerSelectCardPanelView>(at, card); }},
            {"", {300, 500}, [](Cards& to, const SceneObject& at, const auto& card) { to.pick<View::BatterSelectCardPanelView>(at, card); }},
            {"Menus/Gacha/GachaReward",
             {1180, 720},
             [](Cards& to, const SceneObject& at, const auto& card) {
                 // `at` already contains the objects of the template, so this view is set up at
                 // once and not through `_onceLoaded`.
                 to._scope->AddDependant(New<View::GachaRewardCardView>(*to._scope, at))
                     ->Show({Logic::CardType::CardCharacter, 1,
                             Ref<Logic::CardCharacter>(Logic::MetaData::Instance->CardCharacterData.At(card.CardID))});
             }},
            {"Menus/Inventory/CardBowlerDetail",
             {2436, 1125},
             [](Cards& to, const SceneObject& at, const auto& card) {
                 to._scope->AddDependant(New<View::BowlerCardDetailPopupView>(*to._scope, at))->SetupCardPopup(card, true, false);
             }},
        };
        return all;
    }

    SceneObject draw(const Place& place) {
        const auto& cards = Logic::MetaData::Instance->CardCharacterData;
        constexpr int Across = 7;
        constexpr Vector2 Cell{347, 260}; // area for one card in canvas units, for images with the aspect ratio 4 : 3
        std::string text = "Sheet\n  Canvas\n    Match = 0\n  + Backdrop\n    Rect\n      Inset = 0 0 0 0\n    Backdrop\n";
        // The smaller ratio keeps the whole view inside its cell, with a small margin. For 300 x
        // 500: min(339 / 300, 254 / 500) = 0.508.
        const float scale = std::min((Cell.X - 8) / place.Size.X, (Cell.Y - 6) / place.Size.Y);
        // The indentation defines the tree: `It` lies in `Card`, which has the layout's full size
        // and carries the scale. Cells run from the top left, 7 in a row: number 8 is at 347,
        // -260. There must be at least as many cells as cards that the loop below fills in.
        for (int i = 0; i < static_cast<int>(Logic::MetaData::Instance->AllCardCharacterUpgradesData.size()); ++i)
            text += "  + Card" + std::to_string(i) + "\n    scale " + std::to_string(scale) + " " + std::to_string(scale) +
                    " 1\n    Rect\n      Hang = 0 1\n      Position = " + std::to_string(Cell.X * static_cast<float>(i % Across)) + " " +
                    std::to_string(-Cell.Y * static_cast<float>(i / Across)) + "\n      Size = " + std::to_string(place.Size.X) + " " +
                    std::to_string(place.Size.Y) + "\n    + It\n" + (place.Template.empty() ? "" : "      like " + place.Template + "\n") +
                    "      Rect\n        Inset = 0 0 0 0\n";
        const auto sheet = Scenes::Create(Template::Read(text, "cards"));
        // Must exist before the first `Fill`, which adds its views to it.
        _scope = New<View::WendrockScope>("Cards", false);
        int i = 0;
        auto& owned = *Logic::Saved<Logic::CardsDataModel>();
        for (const auto& [id, card] : cards) {
            if (!Logic::MetaData::Instance->CardCharacterUpgradesData.Find(id)) continue; // players can't own this card
            // Gives the player missing cards, because `At` below needs an entry. The amounts
            // repeat as 1, 3, 5, 7, 9. Cards that are already owned stay as they are, also in the
            // later layouts.
            if (!owned.OwnedCards.Find(id)) owned.AddCards(id, 1 + i % 5 * 2);
            // Counts only here, so skipped cards leave no empty cell between others.
            place.Fill(*this, sheet.Child("Card" + std::to_string(i++)).Child("It"), *owned.OwnedCards.At(id));
        }
        return sheet;
    }

    // Belongs to the current layout: made in `draw`, deleted in `show`.
    Ref<View::WendrockScope> _scope;
    std::vector<std::function<void()>> _onceLoaded;
};

const Host::Show cards("cards", "all cards on one screen, in a different layout each second", [] { New<Cards>(); }, 5, Host::Show::InGame);

}
