/*
 * Changes balances in the wallet of the player's save and then tells the listeners, first that
 * something changed, then the type and amount. Because they are told after the change, they read
 * the new balance.
 */
#include "logic/data/consumable_manager.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "tech/general/tell.h"

namespace Logic {

Ref<WalletDataModel> ConsumableManager::wallet() {
    return Saved<WalletDataModel>();
}

void ConsumableManager::AddConsumable(ConsumableType type, int amount, bool doValidation) {
    Tech::Log::Info("ConsumableManager.AddConsumable => " + Engine::NameOf(type) + " of amount " + std::to_string(amount));
    wallet()->Consumables.At(type).Value += amount;
    Tech::Tell(ConsumablesChanged);
    Tech::Tell(ConsumableAdded, type, amount);
    if (type == ConsumableType::Trophies && doValidation) Globals::ValidateTrophiesAreCorrect(*wallet());
}

bool ConsumableManager::SubtractConsumable(ConsumableType type, int amount) {
    auto& balance = wallet()->Consumables.At(type).Value;
    // An exact match is enough: with a balance of 50, paying 50 leaves 0, and paying 51 is
    // refused.
    if (balance < amount) return false;
    Tech::Log::Info("ConsumableManager.SubtractConsumable => " + Engine::NameOf(type) + " of amount " + std::to_string(amount));
    balance -= amount;
    Tech::Tell(ConsumablesChanged);
    Tech::Tell(ConsumableSubtracted, type, amount);
    return true;
}

}
