/*
 * Lists the stored fields of purchase receipts once, for reading and writing alike.
 */
#include "logic/data/models/user_receipts_data_model.h"

namespace Logic {

void UserReceiptsData::Fields(StoredFields& fields) {
    fields("ProductId", ProductID)("TransactionId", TransactionID)("Store", Store)("Receipt", Receipt)("Timestamp", Timestamp);
}

void UserReceiptsDataModel::Fields(StoredFields& fields) {
    // There is no writer while reading. The list must be emptied then, because `read` appends:
    // otherwise a second read would keep the old receipts too.
    if (!fields.Writer()) Receipts.clear();
    const auto write = [](UserReceiptsData receipt, ISerialiser& writer) {
        StoredFields each(writer, 0);
        receipt.Fields(each);
    };
    const auto read = [this](IDeserialiser& reader) {
        StoredFields each(reader, 0);
        Receipts.emplace_back().Fields(each);
    };
    fields("receipts", Receipts, write, read);
}

}
