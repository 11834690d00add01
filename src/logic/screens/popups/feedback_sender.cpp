/*
 * Sends the player's feedback to the web service as JSON. `SendFeedback` builds the whole request
 * at once and starts a coroutine, which waits for the response and puts its result into the future
 * that the caller already holds.
 */
#include "logic/screens/popups/feedback_sender.h"
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "logic/core/globals.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/remote/remote_data_web_request_helper.h"

namespace Logic {

// Takes its parameters by value, because the coroutine can outlive the call that created it, and
// references to that caller's locals would dangle.
static Tech::Routine send(Engine::Ref<Tech::Future<RemoteDataResult>> future, std::string json) {
    const auto response = RemoteDataWebRequestHelper::MakeSetRequestAsync(json, "feedback");
    co_await response;
    // The result is passed on unchecked, so whoever waits for the future must distinguish success
    // from failure.
    future->SetValue(response->Value.Result);
}

Engine::Ref<Tech::Future<RemoteDataResult>> FeedbackSender::SendFeedback(const FeedbackData& data) {
    const auto player = ThisPhone();
    const auto& device = Engine::Device();
    // The text is complete after this statement, so the caller needn't keep `data` until the
    // response arrives.
    const auto json = RemoteDataWebRequestHelper::BuildJsonRequest([&](ISerialiser& writer) {
        writer.WriteString(data.PlayerName, "PlayerName");
        writer.WriteString(data.PlayerEmail, "PlayerEmail");
        writer.WriteString(data.PlayerFeedback, "PlayerFeedback");
        writer.WriteString(player->PlayerID, "PlayerID");
        writer.WriteString(Engine::App::Version(), "AppVersion");
        writer.WriteString(device.Id, "DeviceID");
        writer.WriteString(device.Model, "DeviceModel");
        writer.WriteString(device.OsFamily, "OperatingSystem");
        writer.WriteString(device.OsText, "OperatingSystemVersion");
        writer.WriteString(player->LastMatchLogs, "LastMatchLogs");
    });
    const auto future = Tech::New<Tech::Future<RemoteDataResult>>("Future: SendFeedback");
    future->EndWith(*Tech::New<Tech::Coroutine>(send(future, json)));
    return future;
}

}
