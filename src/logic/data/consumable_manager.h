#pragma once
#include "logic/data/models/wallet_data_model.h"

namespace Logic {

/// The one way to change the player's coins, gems and trophies. Saving is the caller's business.
class ConsumableManager {
public:
    static inline Engine::Event<> ConsumablesChanged;
    static inline Engine::Event<ConsumableType, int> ConsumableAdded, ConsumableSubtracted;

    /// With `doValidation` trophies stand only as far as the stadiums account for them.
    void AddConsumable(ConsumableType type, int amount, bool doValidation);
    /// False, and nothing changed: the player has too little.
    bool SubtractConsumable(ConsumableType type, int amount);
    std::int64_t GetSoftCurrencyAmount() const { return GetConsumableAmount(ConsumableType::SoftCurrency); }
    std::int32_t GetHardCurrencyAmount() const { return wallet()->Consumables.At(ConsumableType::HardCurrency).IntValue(); }
    std::int32_t GetTrophiesAmount() const { return wallet()->Consumables.At(ConsumableType::Trophies).IntValue(); }
    std::int64_t GetConsumableAmount(ConsumableType type) const { return wallet()->Consumables.At(type).Value; }

private:
    /// Asked for at each call: a load replaces it.
    static Ref<WalletDataModel> wallet();
};

}
