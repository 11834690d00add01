#include "tech/networking/image_download_utility.h"
#include "engine/core/http.h"

namespace Tech::Networking::ImageDownloadUtility {

static Routine download(Ref<Future<std::optional<Engine::Bytes>>> future, std::string url) {
    const auto task = Engine::Http::Get(url);
    co_yield task;
    const auto& reply = task.Result();
    if (reply.Outcome == Engine::HttpOutcome::Ok)
        future->SetValue(reply.Body);
    else
        future->SetValue({});
}

Ref<Future<std::optional<Engine::Bytes>>> DownloadImage(const std::string& imageURL) {
    auto future = New<Future<std::optional<Engine::Bytes>>>("Future: DownloadImage");
    New<Coroutine>(download(future, imageURL)); // nobody's: it ends with the download
    return future;
}

}
