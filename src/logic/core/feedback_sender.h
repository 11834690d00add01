#pragma once
#include "logic/data/remote/remote_data_response.h"
#include "tech/flow/flow.h"

namespace Logic {

/// What a player writes to the game's makers. The sender adds what they need to know about the device.
struct FeedbackData {
    std::string PlayerName, PlayerEmail, PlayerFeedback;
};

namespace FeedbackSender {
Engine::Ref<Tech::Future<RemoteDataResult>> SendFeedback(const FeedbackData& data);
}

}
