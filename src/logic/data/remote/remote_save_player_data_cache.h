#pragma once
#include "engine/core/ordered_map.h"
#include "logic/data/remote/known_save.h"
#include <set>

namespace Logic {

/// Knows what the web service has confirmed, so that a save sends only what differs.
class RemoteSavePlayerDataCache {
public:
    /// Set it to false before models are replaced by what the service itself sent: the next `ClearCache` then clears nothing.
    static inline bool ShouldClearCache = true;

    /// The text of a set request; none when nothing changed. The save's time alone is no change. What can be bought goes together: for a service
    /// without names the later one counts, and a purse without what was paid from it, or for it, would be neither's. `save`: its own name, and
    /// `after` that of the one from which it was made.
    std::optional<std::string> BuildSetRequest(const std::vector<Ref<IDataModel>>& dataModels, const std::string& playerID, const SaveName& save = {},
                                               const SaveName& after = {});
    /// The service has confirmed the last request.
    void PushLocalCacheToSavedData();
    /// The service sent these. Another device may have saved there since: a later change back to what this one saved must be sent.
    void ForgetWhatDiffersFrom(const std::vector<Ref<IDataModel>>& loaded);
    void ClearCache(bool clearOnlyPendingCache);

private:
    Engine::OrderedMap<std::string, std::string> _lastSavedDataModelsJson, _pendingDataModelsJson;
};

/// Takes the reply of a load apart.
namespace RemoteSavePlayerDataLoader {
struct PlayerData {
    std::string PlayerID;
    std::vector<Ref<IDataModel>> DataModels;
};
/// New models, each read from the member of its name; one that is missing has its defaults. Throws on a part that can't be read.
/// `empty` gives a model of each wanted kind, in their order.
PlayerData LoadData(const std::string& jsonPayload, std::vector<Ref<IDataModel>> empty, bool doModelsHavePlayerID);
/// One text for each name, in their order; none for a missing one.
std::vector<std::optional<std::string>> SplitJsonPayloadByDataModels(const std::string& jsonPayload,
                                                                     const std::vector<std::string>& dataModelNames);
}

}
