/*
 * Turns the JSON text of a reply into a `RemoteDataResponse`. Parsing errors are caught there and
 * become failed responses, whereas the two smaller functions let them through to the caller.
 */
#include "logic/data/remote/remote_data_response.h"
#include "engine/core/json.h"
#include "tech/general/log.h"

namespace Logic::RemoteDataResponseParser {

static RemoteDataResult resultOf(const Engine::Json& reply) {
    const auto& text = reply.At("Result").Text;
    const auto result = Engine::FromName<RemoteDataResult>(text, true);
    if (!result) throw std::invalid_argument("Requested value '" + text + "' was not found.");
    return *result;
}

static std::string dataOf(const Engine::Json& reply) {
    const auto* data = reply.Find("Data");
    // A successful reply without "Data" gives an empty string, not "{}".
    return data ? data->Write() : "";
}

RemoteDataResult GetResultFromJsonResponse(const std::string& jsonResponse) {
    return resultOf(Engine::Json::Parse(jsonResponse));
}

std::string GetJsonDataFromJsonResponse(const std::string& jsonResponse) {
    return dataOf(Engine::Json::Parse(jsonResponse));
}

RemoteDataResponse GetRemoteDataResponseFromJsonResponse(const std::string& jsonResponse, int attemptCount) {
    try {
        const auto reply = Engine::Json::Parse(jsonResponse);
        const auto result = resultOf(reply);
        // Both failure results are reported as `Failed`, and `IsRefusal` keeps them apart:
        // "Failed" sets it to true, "Failed_Attempt" to false.
        if (result != RemoteDataResult::Success)
            return {RemoteDataResult::Failed, "{}", true, "Request Returned Failure", 0, result == RemoteDataResult::Failed};
        return {RemoteDataResult::Success, dataOf(reply), true, "", attemptCount};
    } catch (const std::exception& error) {
        Tech::Log::Error(error.what());
        // An unknown result name also ends here, because `resultOf` throws for it.
        return {RemoteDataResult::Failed, "{}", true, std::string("Failed to parse Json with exception: ") + error.what(), 0};
    }
}

}
