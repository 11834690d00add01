/*
 * Builds the JSON for the web service, signs it and sends it to the right address. The free
 * functions at the end forward to one shared helper, whose get, set, find and reset methods all go
 * through `send`. There, the headers, the size limit and the url are put together and a
 * `RemoteDataWebRequest` is started. The two base addresses are static and are set once by
 * `Initialise`, after the constants are loaded; until then, `send` uses the configured address.
 */
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "engine/core/crypto.h"
#include "engine/core/settings.h"
#include "framework/data/json_serialiser.h"
#include "logic/core/build_info.h"
#include "logic/data/remote/remote_data_web_request.h"
#include "logic/meta/meta_data.h"
#include "tech/general/log.h"

namespace Logic {

// An explicit address setting takes precedence over both the production and the development url.
static std::string configuredAddress() {
    if (Engine::Config::Has("web_service.address")) return Engine::Config::Get("web_service.address");
    return Engine::Config::Get(BuildInfo::IsSubmissionBuild() ? "web_service.production_url" : "web_service.development_url");
}

// Requires loaded constants, since they are dereferenced without a check. `_oldBaseURL` keeps the
// plain configured address, while `_currentBaseURL` may get the "/partner" suffix or be replaced
// by the address from the table.
void LumbrookRemoteDataWebRequestHelper::Initialise() {
    const auto& constants = *MetaData::Instance->ParsedConstantData;
    const auto fromTable = (BuildInfo::IsSubmissionBuild() ? constants.WebRequestBaseURL_Prod : constants.WebRequestBaseURL_Dev).value_or("");
    _currentBaseURL = _oldBaseURL = configuredAddress();
    // An explicit address setting also overrides the table. Without it, a missing or empty table
    // entry leaves the configured url in use.
    if (Engine::Config::Has("web_service.address")) {
        if (BuildInfo::IsKesuBuild()) _currentBaseURL += "/partner"; // the server at this address handles both editions
    } else if (!fromTable.empty()) {
        _currentBaseURL = fromTable;
    }
    Tech::Log::Info("LumbrookRemoteDataWebRequestHelper.Initialise => base url is " + _currentBaseURL);
}

// Before `Initialise`, the result has neither the "/partner" suffix nor the address from the
// table.
std::string LumbrookRemoteDataWebRequestHelper::Address() { return _currentBaseURL.empty() ? configuredAddress() : _currentBaseURL; }

std::string LumbrookRemoteDataWebRequestHelper::generateSaltedSHA1(const std::string& toSalt) {
    // The salt comes before the text. Changing the order or the salt changes every signature.
    return Engine::Crypto::Sha1(Engine::ToBytes(Engine::Config::Get("web_service.salt") + toSalt));
}

/// Returns the size limit of a reply. Only the player's own save can be large. Other replies can contain data of other players, and normally have up
/// to 11 KB. Parsing a huge reply would freeze the game, and a freeze of two seconds can lose a match.
static std::size_t mostBytesOf(const std::string& dataModelName) {
    // The limit depends only on the data name, not on the operation. Another request that returns
    // a whole save has to be added here, otherwise a reply above the smaller limit fails.
    const bool isSave = dataModelName == "data" || dataModelName == "player" || dataModelName == "migration";
    // 16 << 20 is 16,777,216 bytes (16 MiB), and 64 << 10 is 65,536 bytes (64 KiB).
    return isSave ? 16 << 20 : 64 << 10;
}

RemoteDataFuture LumbrookRemoteDataWebRequestHelper::send(const std::string& base, const std::string& dataModelName, const char* operation,
                                                          const std::string& jsonPayload) {
    RemoteDataWebRequest::Headers headers;
    if (!BuildInfo::IsSubmissionBuild()) headers.emplace_back("Authorization", "Basic " + Engine::Config::Get("web_service.authorisation"));
    // The signature covers the exact text of the body, so the payload must not be changed or
    // formatted again after this line.
    headers.emplace_back("X-Signature", generateSaltedSHA1(jsonPayload));
    const auto request = Tech::New<RemoteDataWebRequest>(true);
    // Has to be set before `MakeRequestAsync`, whose coroutine copies the limit into the HTTP
    // request.
    request->MostReplyBytes = mostBytesOf(dataModelName);
    // A failed start may be reported before `Initialise` has set the address.
    const std::string address = base.empty() ? configuredAddress() : base;
    // For example, the data name "newplayer" and the operation "set" give
    // `<address>/api/tarvel/newplayer/set`.
    request->MakeRequestAsync(address + "/api/tarvel/" + dataModelName + "/" + operation, jsonPayload, std::move(headers));
    return request;
}

RemoteDataFuture LumbrookRemoteDataWebRequestHelper::MakeGetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName,
                                                                         bool useOldURL) {
    // The old address bypasses the constants table and the "/partner" suffix.
    return send(useOldURL ? _oldBaseURL : _currentBaseURL, dataModelName, "get", jsonPayload);
}

RemoteDataFuture LumbrookRemoteDataWebRequestHelper::MakeSetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName,
                                                                         bool useOldURL) {
    return send(useOldURL ? _oldBaseURL : _currentBaseURL, dataModelName, "set", jsonPayload);
}

RemoteDataFuture LumbrookRemoteDataWebRequestHelper::MakeFindRequestAsync(const std::string& jsonPayload,
                                                                          const std::string& dataModelName) {
    return send(_currentBaseURL, dataModelName, "find", jsonPayload);
}

RemoteDataFuture LumbrookRemoteDataWebRequestHelper::MakeResetRequestAsync(const std::string& jsonPayload,
                                                                           const std::string& dataModelName) {
    return send(_currentBaseURL, dataModelName, "reset", jsonPayload);
}

namespace RemoteDataWebRequestHelper {

const Ref<IRemoteDataWebRequestHelper>& Helper() {
    // Created at the first call and then shared by all callers.
    static const Ref<IRemoteDataWebRequestHelper> helper = std::make_shared<LumbrookRemoteDataWebRequestHelper>();
    return helper;
}

void Initialise() {
    static bool isInitialised = false;
    // Later calls leave the addresses as they are, even if the constants have changed since.
    if (!std::exchange(isInitialised, true)) LumbrookRemoteDataWebRequestHelper::Initialise();
}

std::string BuildJsonRequest(const WriteCallback& callback) {
    Engine::Bytes bytes;
    OrvaneFramework::JsonSerialiser serialiser(bytes);
    callback(serialiser);
    // The text is taken from `bytes` only after the serialiser has finished with the buffer.
    serialiser.Dispose();
    return Engine::ToString(bytes);
}
std::string BuildJsonRequest(IDataModel& model) {
    return BuildJsonRequest([&model](ISerialiser& writer) { model.Serialise(writer); });
}

// Only the version of each model is written, not its content. A model with version 3 adds a member
// with its data name, whose value is an object with `VersionKey` set to 3.
std::string BuildModelsRequest(const std::string& idName, const std::string& id, const std::vector<Ref<IDataModel>>& models) {
    return BuildJsonRequest([&](ISerialiser& writer) {
        // The writer takes the value first and the member name second.
        writer.WriteString(id, idName);
        for (const auto& model : models)
            writer.WriteSerializable([&model](ISerialiser& inner) { inner.WriteInt(model->Version(), BaseDataModel::VersionKey); },
                                     model->DataModelName());
    });
}

void HandleFromJsonResponse(const std::string& jsonResponse, const ReadCallback& callback) {
    const auto bytes = Engine::ToBytes(jsonResponse);
    OrvaneFramework::JsonDeserialiser deserialiser(bytes);
    callback(deserialiser);
    // Unread members can only be detected once the callback has returned. If this throws, the
    // callback has already stored its results, so the caller has to discard them, as `idFrom` does
    // in the player id request.
    deserialiser.Dispose();
}

// The default for `useOldURL` exists only in the declarations of these free functions; the
// helper's own methods need the argument.
RemoteDataFuture MakeGetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName, bool useOldURL) {
    return Helper()->MakeGetRequestAsync(jsonPayload, dataModelName, useOldURL);
}

RemoteDataFuture MakeSetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName, bool useOldURL) {
    return Helper()->MakeSetRequestAsync(jsonPayload, dataModelName, useOldURL);
}

// Find and reset requests have no `useOldURL`, because the helper sends them only to the current
// address.
RemoteDataFuture MakeFindRequestAsync(const std::string& jsonPayload, const std::string& dataModelName) {
    return Helper()->MakeFindRequestAsync(jsonPayload, dataModelName);
}

RemoteDataFuture MakeResetRequestAsync(const std::string& jsonPayload, const std::string& dataModelName) {
    return Helper()->MakeResetRequestAsync(jsonPayload, dataModelName);
}

}

}
