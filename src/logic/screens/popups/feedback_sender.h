#pragma once
#include "logic/data/remote/remote_data_response.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Feedback from the player. `SendFeedback` adds the player's id, the app's version, the device, and the log of the last match.
struct FeedbackData {
    std::string PlayerName, PlayerEmail, PlayerFeedback;
};

namespace FeedbackSender {
Engine::Ref<Tech::Future<RemoteDataResult>> SendFeedback(const FeedbackData& data);
}

}
