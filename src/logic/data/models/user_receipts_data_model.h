#pragma once
#include "logic/data/model.h"

namespace Logic {

struct UserReceiptsData {
    std::string ProductID, TransactionID, Store, Receipt, Timestamp;

    UserReceiptsData() = default;
    explicit UserReceiptsData(IDeserialiser& deserialiser);
    void Serialise(ISerialiser& serialiser) const;
};

/// Completed purchases as the web service holds them. The game only carries them.
class UserReceiptsDataModel : public BaseDataModel {
public:
    std::vector<UserReceiptsData> Receipts;

    int Version() const override { return 1; }
    std::string DataModelName() const override { return "userreceipt"; }
    void Serialise(ISerialiser& serialiser) override;
    void Deserialise(IDeserialiser& deserialiser) override;
};

}
