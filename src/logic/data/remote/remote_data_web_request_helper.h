#pragma once
#include "logic/data/model.h"
#include "logic/data/remote/remote_data_response.h"
#include "tech/flow/flow.h"

namespace Logic {

using RemoteDataFuture = Ref<Tech::Flow::Future<RemoteDataResponse>>;

/// How the stores reach the web service. Every future completes once; nothing throws but the callbacks.
struct IRemoteDataWebRequestHelper {
    virtual ~IRemoteDataWebRequestHelper() = default;
    virtual RemoteDataFuture MakeGetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName, bool useOldURL) = 0;
    virtual RemoteDataFuture MakeSetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName, bool useOldURL) = 0;
    virtual RemoteDataFuture MakeFindRequestAsync(const std::string& jsonPayload, const std::string& dataModelName) = 0;
    virtual RemoteDataFuture MakeResetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName) = 0;
};

/// The game's web service: signed JSON to `<base>/api/tarvel/<data name>/<operation>`.
/// Addresses, salt and credential are settings (config/web_service.conf).
class LumbrookRemoteDataWebRequestHelper : public IRemoteDataWebRequestHelper {
public:
    /// Chooses the addresses; once the constants are loaded.
    static void Initialise();
    /// Where it answers.
    static std::string Address();
    /// The signature of a text: 40 hexadecimal digits.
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

/// What features call.
namespace RemoteDataWebRequestHelper {
const Ref<IRemoteDataWebRequestHelper>& Helper();
/// Later calls do nothing.
void Initialise();
/// The text of one object, whose members the callback writes.
std::string BuildJsonRequest(const WriteCallback& callback);
/// Asks for somebody's models, each in the version that this app reads. `idName`: how the service is to find him, such as "PlayerId".
std::string BuildModelsRequest(const std::string& idName, const std::string& id, const std::vector<Ref<IDataModel>>& models);
/// Lets the callback read one object. What it leaves unread is an error.
void HandleFromJsonResponse(const std::string& jsonResponse, const ReadCallback& callback);
RemoteDataFuture MakeGetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName, bool useOldURL = false);
RemoteDataFuture MakeSetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName, bool useOldURL = false);
RemoteDataFuture MakeFindRequestAsync(const std::string& jsonPayload, const std::string& dataModelName);
RemoteDataFuture MakeResetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName);
}

}
