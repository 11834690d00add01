#pragma once
#include "logic/data/model.h"
#include "logic/data/remote/remote_data_response.h"
#include "tech/flow/flow.h"

namespace Logic {

using RemoteDataFuture = Ref<Tech::Future<RemoteDataResponse>>;

/// Sends requests to the web service. The futures complete even after an error; the response then describes the error.
struct IRemoteDataWebRequestHelper {
    virtual ~IRemoteDataWebRequestHelper() = default;
    virtual RemoteDataFuture MakeGetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName, bool useOldURL) = 0;
    virtual RemoteDataFuture MakeSetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName, bool useOldURL) = 0;
    virtual RemoteDataFuture MakeFindRequestAsync(const std::string& jsonPayload, const std::string& dataModelName) = 0;
    virtual RemoteDataFuture MakeResetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName) = 0;
};

/// Sends signed JSON to `<base>/api/tarvel/<data name>/<operation>`. The salt, the credential and the default address are settings in
/// `config/web_service.conf`. The constants table can contain another address.
class LumbrookRemoteDataWebRequestHelper : public IRemoteDataWebRequestHelper {
public:
    /// Sets the addresses. Call it after the constants are loaded.
    static void Initialise();
    /// Returns the base address of the web service.
    static std::string Address();
    /// Returns the signature of a text: 40 hexadecimal digits.
    static std::string generateSaltedSHA1(const std::string& toSalt);

    RemoteDataFuture MakeGetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName, bool useOldURL) override;
    RemoteDataFuture MakeSetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName, bool useOldURL) override;
    RemoteDataFuture MakeFindRequestAsync(const std::string& jsonPayload, const std::string& dataModelName) override;
    RemoteDataFuture MakeResetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName) override;

private:
    static RemoteDataFuture send(const std::string& base, const std::string& dataModelName, const char* operation,
                                 const std::string& jsonPayload);
    static inline std::string _currentBaseURL, _oldBaseURL;
};

/// Functions for all features that use the web service.
namespace RemoteDataWebRequestHelper {
const Ref<IRemoteDataWebRequestHelper>& Helper();
/// Only the first call has an effect.
void Initialise();
/// Returns a JSON object whose members the callback writes.
std::string BuildJsonRequest(const WriteCallback& callback);
std::string BuildJsonRequest(IDataModel& model);
/// Builds a request for a player's models, in the versions that this app can read. `idName`: the name of the JSON member that contains `id`, such as
/// "PlayerId".
std::string BuildModelsRequest(const std::string& idName, const std::string& id, const std::vector<Ref<IDataModel>>& models);
/// Calls the callback to read a JSON object. Throws if the callback doesn't read all members.
void HandleFromJsonResponse(const std::string& jsonResponse, const ReadCallback& callback);
RemoteDataFuture MakeGetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName, bool useOldURL = false);
RemoteDataFuture MakeSetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName, bool useOldURL = false);
RemoteDataFuture MakeFindRequestAsync(const std::string& jsonPayload, const std::string& dataModelName);
RemoteDataFuture MakeResetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName);
}

}
