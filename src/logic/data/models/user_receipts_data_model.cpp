#include "logic/data/models/user_receipts_data_model.h"

namespace Logic {

UserReceiptsData::UserReceiptsData(IDeserialiser& deserialiser) {
    ProductID = ReadText(deserialiser, "ProductId");
    TransactionID = ReadText(deserialiser, "TransactionId");
    Store = ReadText(deserialiser, "Store");
    Receipt = ReadText(deserialiser, "Receipt");
    Timestamp = ReadText(deserialiser, "Timestamp");
}

void UserReceiptsData::Serialise(ISerialiser& serialiser) const {
    serialiser.WriteString(ProductID, "ProductId");
    serialiser.WriteString(TransactionID, "TransactionId");
    serialiser.WriteString(Store, "Store");
    serialiser.WriteString(Receipt, "Receipt");
    serialiser.WriteString(Timestamp, "Timestamp");
}

void UserReceiptsDataModel::Serialise(ISerialiser& serialiser) {
    BaseDataModel::Serialise(serialiser);
    const auto write = [](const UserReceiptsData& receipt, ISerialiser& writer) { receipt.Serialise(writer); };
    WriteRecords(serialiser, Receipts, write, "receipts");
}

void UserReceiptsDataModel::Deserialise(IDeserialiser& deserialiser) {
    BaseDataModel::Deserialise(deserialiser);
    Receipts.clear();
    deserialiser.ReadDeserialisableArray([this](IDeserialiser& reader) { Receipts.emplace_back(reader); }, "receipts");
}

}
