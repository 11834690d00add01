/*
 * Stores three balances under fixed field names, in a map that the constructor fills with zero
 * entries. `Fields` and `ToString` look these entries up without checking for them, so none of
 * them may be removed.
 */
#include "logic/data/models/wallet_data_model.h"
#include <fmt/format.h>

namespace Logic {

WalletDataModel::WalletDataModel() {
    for (const auto type : {ConsumableType::SoftCurrency, ConsumableType::HardCurrency, ConsumableType::Trophies})
        Consumables.Add(type, {});
}

void WalletDataModel::Fields(StoredFields& fields) {
    // Passes the values in the map by reference, so reading overwrites the balances in place and
    // writing takes them from there.
    fields(SoftCurrencyKey, Consumables.At(ConsumableType::SoftCurrency).Value)(HardCurrencyKey, Consumables.At(ConsumableType::HardCurrency).Value);
    fields(TrophiesCurrencyKey, Consumables.At(ConsumableType::Trophies).Value);
}

std::string WalletDataModel::ToString() const {
    return fmt::format("SoftCurrency: {0}, HardCurrency: {1}, Trophies: {2}", Consumables.At(ConsumableType::SoftCurrency).Value,
                       Consumables.At(ConsumableType::HardCurrency).Value, Consumables.At(ConsumableType::Trophies).Value);
}

Ref<WalletDataModel> WalletDataModel::CreateExampleDataModel() {
    auto model = std::make_shared<WalletDataModel>();
    model->Consumables.Set(ConsumableType::SoftCurrency, {2'500'000});
    model->Consumables.Set(ConsumableType::HardCurrency, {500});
    model->Consumables.Set(ConsumableType::Trophies, {2'500});
    return model;
}

}
