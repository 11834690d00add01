#pragma once
#include "engine/core/names.h"
#include "engine/core/ordered_map.h"
#include "logic/data/stored_model.h"

namespace Logic {

enum class ConsumableType : std::int32_t { SoftCurrency = 0, Trophies = 1, HardCurrency = 2 };

struct Consumable {
    std::int64_t Value = 0;
    /// Returns the low 32 bits of the value.
    std::int32_t IntValue() const { return static_cast<std::int32_t>(Value); }
};

/// Coins, gems and trophies. Change them with `ConsumableManager`, which notifies the screens.
class WalletDataModel : public StoredModel {
public:
    static constexpr const char* ModelName = "wallet";
    static constexpr const char* SoftCurrencyKey = "SoftCurrency";
    static constexpr const char* HardCurrencyKey = "HardCurrency";
    static constexpr const char* TrophiesCurrencyKey = "Trophies";

    /// Always has an entry for each type.
    Engine::OrderedMap<ConsumableType, Consumable> Consumables;

    WalletDataModel();
    int Version() const override { return 1; }
    std::string DataModelName() const override { return ModelName; }
    std::string ToString() const;
    static Ref<WalletDataModel> CreateExampleDataModel();

private:
    void Fields(StoredFields& fields) override;
};

}

NAMES_OF(Logic::ConsumableType, SoftCurrency, Trophies, HardCurrency);
