#pragma once
#include "logic/data/stored_model.h"

namespace Logic {

struct UserReceiptsData {
    std::string ProductID, TransactionID, Store, Receipt, Timestamp;

    void Fields(StoredFields& fields);
};

/// Receipts of completed purchases, from the web service. The game only stores them.
class UserReceiptsDataModel : public StoredModel {
public:
    std::vector<UserReceiptsData> Receipts;

    int Version() const override { return 1; }
    std::string DataModelName() const override { return "userreceipt"; }

private:
    void Fields(StoredFields& fields) override;
};

}
