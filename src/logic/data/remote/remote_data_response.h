#pragma once
#include "engine/core/names.h"
#include <cstdint>
#include <string>

namespace Logic {

enum class RemoteDataResult : std::int32_t { Success = 0, Failed = 1, Failed_Attempt = 2 };

/// How one request to the web service ended.
struct RemoteDataResponse {
    /// A request that was given up has not succeeded.
    RemoteDataResult Result = RemoteDataResult::Failed;
    /// The reply's "Data" object.
    std::string JsonData;
    /// Also true when the service refused or its answer made no sense. False is a connection issue.
    bool DidConnectToServer = false;
    std::string ErrorMessage;
    /// Tries that failed.
    int AttemptNumber = 0;
    /// The service itself said no, in words that could be read: not an error on the way or of its own.
    bool IsRefusal = false;

    static RemoteDataResponse CreateFailedResponse(bool didConnectToServer, std::string errorMessage, int attemptNumber) {
        return {RemoteDataResult::Failed, "", didConnectToServer, std::move(errorMessage), attemptNumber};
    }
};

/// The envelope {"Result": ..., "Data": {...}} of every reply.
namespace RemoteDataResponseParser {
RemoteDataResponse GetRemoteDataResponseFromJsonResponse(const std::string& jsonResponse, int attemptCount);
/// These two throw on what they can't read.
RemoteDataResult GetResultFromJsonResponse(const std::string& jsonResponse);
std::string GetJsonDataFromJsonResponse(const std::string& jsonResponse);
}

}

NAMES_OF(Logic::RemoteDataResult, Success, Failed, Failed_Attempt);
