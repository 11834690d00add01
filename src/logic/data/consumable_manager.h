#pragma once
#include "logic/data/models/wallet_data_model.h"

namespace Logic {

/// Changes the player's coins, gems and trophies, and notifies listeners. Doesn't save.
class ConsumableManager {
public:
    static inline Engine::Event<> ConsumablesChanged;
    static inline Engine::Event<ConsumableType, int> ConsumableAdded, ConsumableSubtracted;

    /// `doValidation`: true sets the player's trophies to the sum of the trophies earned at all stadiums. Only has an effect if `type` is `Trophies`.
    void AddConsumable(ConsumableType type, int amount, bool doValidation);
    /// Returns false and changes nothing if the player has too little.
    bool SubtractConsumable(ConsumableType type, int amount);
    std::int64_t GetSoftCurrencyAmount() const { return GetConsumableAmount(ConsumableType::SoftCurrency); }
    std::int32_t GetHardCurrencyAmount() const { return wallet()->Consumables.At(ConsumableType::HardCurrency).IntValue(); }
    std::int32_t GetTrophiesAmount() const { return wallet()->Consumables.At(ConsumableType::Trophies).IntValue(); }
    std::int64_t GetConsumableAmount(ConsumableType type) const { return wallet()->Consumables.At(type).Value; }

private:
    /// Not cached, because a load can replace the wallet.
    static Ref<WalletDataModel> wallet();
};

}
