#pragma once
#include "engine/core/names.h"
#include <cstdint>
#include <string>

namespace Logic {

enum class RemoteDataResult : std::int32_t { Success = 0, Failed = 1, Failed_Attempt = 2 };

/// The result of a request to the web service.
struct RemoteDataResponse {
    /// A cancelled request keeps this default value.
    RemoteDataResult Result = RemoteDataResult::Failed;
    /// The reply's "Data" object; {} if the service refused the request or the reply was invalid. The whole reply after an HTTP error, or if the
    /// request's `ParseJsonForData` is false.
    std::string JsonData;
    /// True if the service replied, even if it refused the request or the reply isn't valid JSON. False after a connection error, an HTTP error
    /// status or a reply that is too large.
    bool DidConnectToServer = false;
    std::string ErrorMessage;
    /// Number of failed attempts. Always 0 if the service refused the request or the reply was invalid.
    int AttemptNumber = 0;
    /// True: the service has processed and refused the request. False for connection errors, invalid replies and errors inside the service.
    bool IsRefusal = false;

    static RemoteDataResponse CreateFailedResponse(bool didConnectToServer, std::string errorMessage, int attemptNumber) {
        return {RemoteDataResult::Failed, "", didConnectToServer, std::move(errorMessage), attemptNumber};
    }
};

/// Reads replies, which have the form {"Result": ..., "Data": {...}}.
namespace RemoteDataResponseParser {
RemoteDataResponse GetRemoteDataResponseFromJsonResponse(const std::string& jsonResponse, int attemptCount);
/// The following two functions throw if the reply is invalid.
RemoteDataResult GetResultFromJsonResponse(const std::string& jsonResponse);
std::string GetJsonDataFromJsonResponse(const std::string& jsonResponse);
}

}

NAMES_OF(Logic::RemoteDataResult, Success, Failed, Failed_Attempt);
