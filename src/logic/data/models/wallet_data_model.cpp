#include "logic/data/models/wallet_data_model.h"
#include <fmt/format.h>

namespace Logic {

WalletDataModel::WalletDataModel() {
    for (const auto type : {ConsumableType::SoftCurrency, ConsumableType::HardCurrency, ConsumableType::Trophies})
        Consumables.Add(type, {});
}

void WalletDataModel::Serialise(ISerialiser& serialiser) {
    BaseDataModel::Serialise(serialiser);
    serialiser.WriteLong(Consumables.At(ConsumableType::SoftCurrency).Value, SoftCurrencyKey);
    serialiser.WriteLong(Consumables.At(ConsumableType::HardCurrency).Value, HardCurrencyKey);
    serialiser.WriteLong(Consumables.At(ConsumableType::Trophies).Value, TrophiesCurrencyKey);
}

void WalletDataModel::Deserialise(IDeserialiser& deserialiser) {
    BaseDataModel::Deserialise(deserialiser);
    Consumables.At(ConsumableType::SoftCurrency).Value = deserialiser.Readlong(SoftCurrencyKey);
    Consumables.At(ConsumableType::HardCurrency).Value = deserialiser.Readlong(HardCurrencyKey);
    Consumables.At(ConsumableType::Trophies).Value = deserialiser.Readlong(TrophiesCurrencyKey);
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
