/*
 * Registers a player by sending the serialised model to the web service and taking the new id from
 * the reply. `RequestPlayerID` starts the coroutine `request`, which waits for the response and
 * lets `idFrom` extract the id. The outcome is also recorded in fields of
 * `InternetConnectivityAction`, which every request shares, so a later request overwrites them.
 */
#include "logic/data/remote/player_id_request.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "logic/networking/internet_connectivity_action.h"
#include "tech/general/log.h"

namespace Logic::PlayerIDRequest {

static void reportFailure(const RemoteDataResponse& response) {
    auto& diagnosis = InternetConnectivityAction::LastPlayerIDResponseString;
    const auto& message = response.ErrorMessage;
    const auto make = message.find("Make");
    // A message is cut after "Make" and then to 75 characters: "Failed to Make Web Request with
    // status code: 500" is recorded as " Web Request with status code: 500".
    diagnosis = message.empty()
                    ? "Failed : " + response.JsonData
                    : "Failed error : " + Engine::FirstCharacters(make == message.npos ? message : message.substr(make + 4), 75);
    Tech::Log::Report(Tech::WendrockException("PlayerIDRequest.getPlayerIDFromResponse => " + message));
}

static std::string idFrom(const RemoteDataResponse& response) {
    if (response.Result != RemoteDataResult::Success) {
        reportFailure(response);
        return "";
    }
    std::string id;
    try {
        // This also throws if the data has members besides "PlayerId". The id that was already
        // read is then dropped and the request counts as failed.
        RemoteDataWebRequestHelper::HandleFromJsonResponse(response.JsonData,
                                                           [&id](IDeserialiser& reader) { id = ReadText(reader, "PlayerId"); });
    } catch (const std::exception& error) {
        reportFailure(RemoteDataResponse::CreateFailedResponse(true, error.what(), response.AttemptNumber));
        return "";
    }
    // This text is sent to the crash reporter and to the analytics services, so it must not contain the id itself.
    InternetConnectivityAction::LastPlayerIDResponseString = id.empty() ? "Empty ID" : "ID Returned";
    return id;
}

static Tech::Routine request(std::string profile, Engine::Ref<Tech::Future<std::string>> future) {
    const auto response = RemoteDataWebRequestHelper::MakeSetRequestAsync(profile, NewPlayerAPIName);
    co_await response;
    // The attempt number and the diagnosis are written before `SetValue`, so code that waits for
    // the future finds both up to date.
    InternetConnectivityAction::AttemptNumber = response->Value.AttemptNumber;
    future->SetValue(idFrom(response->Value));
}

Engine::Ref<Tech::Future<std::string>> RequestPlayerID(PlayerDataModel& playerDataModel) {
    auto future = Tech::New<Tech::Future<std::string>>("Future: RequestPlayerID");
    InternetConnectivityAction::LastPlayerIDResponseString.clear();
    // The model is serialised here, not in the coroutine, so the reference needn't outlive this
    // call.
    auto profile = RemoteDataWebRequestHelper::BuildJsonRequest([&](ISerialiser& writer) { playerDataModel.Serialise(writer); });
    future->EndWith(*Tech::New<Tech::Coroutine>(request(std::move(profile), future)));
    return future;
}

}
