#include "tech/networking/image_download_utility.h"
#include "engine/core/http.h"
#include "engine/core/picture.h"

namespace Tech::Networking::ImageDownloadUtility {

static Routine download(Ref<Future<std::optional<Engine::Bytes>>> future, std::string url, std::size_t mostBytes) {
    Engine::HttpRequest request;
    request.Url = url;
    request.MaxReplyBytes = mostBytes;
    request.TimeoutSeconds = 10; // short, because the images of a leaderboard are downloaded one after another
    const auto task = Engine::Http::Send(std::move(request));
    co_await task;
    const auto& reply = task.Result();
    if (reply.Outcome == Engine::HttpOutcome::Ok && reply.Body.size() <= mostBytes && Engine::Texture::CostsLittle(reply.Body))
        future->SetValue(reply.Body);
    else
        future->SetValue({});
}

Ref<Future<std::optional<Engine::Bytes>>> DownloadImage(const std::string& imageURL, std::size_t mostBytes) {
    auto future = New<Future<std::optional<Engine::Bytes>>>("Future: DownloadImage");
    future->EndWith(*New<Coroutine>(download(future, imageURL, mostBytes))); // the coroutine needs no owner, because it ends with the download
    return future;
}

}
