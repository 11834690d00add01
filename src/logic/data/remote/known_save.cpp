/*
 * Gives saves and devices names that can be compared, and condenses the player's progress to a
 * short hash. `HoldsOf` collects the parts of the progress that count and hashes them together, so
 * two saves with equal parts get equal hashes. `SaveOrigin` stores such a hash and a save's name
 * along with the details of this device.
 */
#include "logic/data/remote/known_save.h"
#include "engine/core/app.h"
#include "engine/core/crypto.h"
#include "engine/core/device.h"
#include "engine/core/json.h"
#include "engine/core/text.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/remote/remote_data_web_request_helper.h"

namespace Logic {

Engine::Json SaveName::ToJson() const {
    Engine::Json name = Engine::Json::Object();
    name.Add("Number", Number);
    name.Add("By", By);
    name.Add("Holds", Holds);
    return name;
}

SaveName SaveName::In(const std::string& reply) {
    if (reply.empty()) return {};
    const auto data = Engine::Json::Parse(reply);
    const auto* name = data.Find("Save");
    return name ? SaveName{name->At("Number").ToInt(), name->At("By").Text, name->At("Holds").Text} : SaveName{};
}

static constexpr std::size_t LengthOfChance = 16;
// With a known phone id a word has 16 random characters and 8 of the phone's hash, and the last 8
// are returned. A word of 16 characters has no such end and is returned whole, so it matches only
// an identical word.
static std::string markOf(const std::string& word) { return word.size() > LengthOfChance ? word.substr(LengthOfChance) : word; }
static std::string ownMark() {
    const auto& id = Engine::Device().Id;
    return id.empty() ? "" : Engine::Crypto::Sha256(Engine::ToBytes(id)).substr(0, 8);
}

std::string DeviceWord::New() { return Engine::Crypto::Sha256(Engine::Crypto::RandomBytes(16)).substr(0, LengthOfChance) + ownMark(); }
bool DeviceWord::IsOfThisPhone(const std::string& word) { return word.ends_with(ownMark()); }
bool DeviceWord::AreOfOnePhone(const std::string& one, const std::string& other) { return markOf(one) == markOf(other); }

static std::string whatCountsOf(IDataModel& model) {
    const auto json = RemoteDataWebRequestHelper::BuildJsonRequest(model);
    // `IsNewCard` is ignored, because it only says whether the player has looked at a new card.
    return Engine::Replaced(json, R"("IsNewCard":true)", R"("IsNewCard":false)");
}

std::string KnownSave::HoldsOf(const std::vector<Ref<IDataModel>>& models) {
    // The set sorts the parts, so the hash doesn't depend on the order of the models or of the
    // purchases.
    std::set<std::string> parts;
    for (const auto& model : models) {
        const auto name = model->DataModelName();
        if (name == "wallet" || name == "cards" || name == "stats") parts.insert(name + whatCountsOf(*model));
        if (const auto* shop = dynamic_cast<const ShopDataModel*>(model.get())) {
            // Pending and declined purchases are left out: a purchase counts as progress only once
            // it is authorised.
            for (const auto& [product, order] : shop->PendingPurchases)
                if (order->State == PendingPurchaseDataState::Authorised) parts.insert("paid" + order->TransactionID);
            for (const auto& transaction : shop->GrantedTransactionIDs) parts.insert("granted" + transaction); // bought tickets are in no other part
        }
        const auto* event = dynamic_cast<const LimitedAttemptDataModel*>(model.get());
        if (event && event->RewardIDReadyToCollect != 0) parts.insert("prize" + std::to_string(event->RewardIDReadyToCollect));
    }
    std::string all;
    for (const auto& part : parts) all += part;
    // Even without any parts this gives 16 characters, so the result differs from the empty `Held`
    // that means no save.
    return Engine::Crypto::Sha1(Engine::ToBytes(all)).substr(0, 16);
}

/// Older versions of the game wrote several hashes to `Held`, and no fields after `AccountDeleteDate`.
void SaveOrigin::Fields(StoredFields fields) {
    // Writing stores the running version. A version that is read ends up in this local variable
    // and is dropped.
    std::string version = Engine::App::Version();
    std::vector<std::string> held{Known.Held};
    // `Held` is stored as a list. Writing puts one hash into it; reading keeps the first and
    // ignores the others.
    fields("PlayerID", PlayerID)("Version", version)("Held", held);
    Known.Held = held.empty() ? "" : held.front();
    fields("AccountDeleteDate", AccountDeleteDate)("Device", Device)("Number", Number);
    fields("KnownNumber", Known.Name.Number)("KnownBy", Known.Name.By)("KnownHolds", Known.Name.Holds);
    fields("SentDeleteDate", SentDeleteDate);
}
}
