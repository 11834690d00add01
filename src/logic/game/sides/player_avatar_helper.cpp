#include "logic/game/sides/player_avatar_helper.h"
#include "engine/core/http.h"
#include "engine/core/settings.h"
#include "engine/core/text.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "tech/networking/image_download_utility.h"

namespace Logic {

using Engine::Bytes;
using Engine::Ref;
using Tech::New;
namespace Log = Tech::Log;

namespace PlayerAvatarHelper {

static constexpr std::string_view Scheme = "https://";

/// Returns the host of a link in lower case. Empty if the scheme isn't https, or if the host contains special characters:
/// "https://network@elsewhere/" only seems to lead to "network".
static std::string hostOf(const std::string& link) {
    if (Engine::ToLower(link.substr(0, Scheme.size())) != Scheme) return "";
    const auto host = Engine::ToLower(link.substr(Scheme.size(), link.find_first_of("/?#", Scheme.size()) - Scheme.size()));
    return host.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789.-") == std::string::npos ? host : "";
}

/// True if `host` is `domain` or one of its subdomains.
static bool isIn(const std::string& host, const std::string& domain) { return !domain.empty() && (host == domain || host.ends_with("." + domain)); }

/// True if the link leads to the social network. The access token must not be sent to other hosts, because links come from other players.
static bool wantsToken(const std::string& link) { return isIn(hostOf(link), Engine::ToLower(Engine::Config::Get("social.graph_host"))); }

PlayerAvatarType GetAvatarType(const std::string& link) {
    if (link.empty()) return PlayerAvatarType::None;
    for (const auto& own : {Engine::Config::Get("content.address"), LumbrookRemoteDataWebRequestHelper::Address()})
        if (Engine::Http::IsBelow(link, own)) return PlayerAvatarType::URL;
    const auto host = hostOf(link);
    const auto allowed = Engine::Split(Engine::ToLower(Engine::Config::Get("social.picture_hosts")), ' ');
    if (std::ranges::any_of(allowed, [&](const auto& domain) { return isIn(host, domain); })) return PlayerAvatarType::URL;
    Log::Warning("PlayerAvatarHelper.v => Received unsupported player avatar URI: " + link);
    return PlayerAvatarType::None;
}

const Bytes& GetDefaultAvatar() { return PlayerDataModel::GetDefaultAvatar(); }

static Tech::Routine download(std::string link, PictureFuture picture) {
    std::string address = link;
    if (wantsToken(link)) {
        const auto token = GetAccessToken();
        co_await EndOf(token);
        address += "&access_token=" + token->Value; // "&", because the avatar links of the social network always have a parameter
    }
    Log::Info("PlayerAvatarHelper.downloadPlayerAvatar => Get Avatar with URL: " + link);
    const auto bytes = Tech::Networking::ImageDownloadUtility::DownloadImage(address);
    co_await EndOf(bytes);
    Log::Info("PlayerAvatarHelper.downloadPlayerAvatar => finished downloading avatar");
    if (bytes->Value) Log::Info("PlayerAvatarHelper.downloadPlayerAvatar => Retrieved player avatar.");
    else Log::Warning("PlayerAvatarHelper.downloadPlayerAvatar => Failed to download player avatar at url: " + link);
    picture->SetValue(bytes->Value.value_or(GetDefaultAvatar()));
}

PictureFuture GetPlayerAvatar(const std::string& link) {
    const auto picture = New<Tech::Future<Bytes>>("Future: GetPlayerAvatar");
    const auto type = GetAvatarType(link);
    Log::Info("PlayerAvatarHelper.GetPlayerAvatar => avatarType = " + Engine::NameOf(type));
    // the coroutine needs no owner, because it ends with the download
    if (type == PlayerAvatarType::URL) picture->EndWith(*New<Tech::Coroutine>(download(link, picture)));
    else picture->SetValue(GetDefaultAvatar());
    return picture;
}

static Tech::Routine askForToken(Ref<Tech::Future<std::string>> token) {
    const auto reply = RemoteDataWebRequestHelper::MakeGetRequestAsync("{}", "facebook");
    co_await EndOf(reply);
    std::string text;
    if (reply->Value.Result == RemoteDataResult::Success) {
        try {
            RemoteDataWebRequestHelper::HandleFromJsonResponse(reply->Value.JsonData, [&text](IDeserialiser& from) {
                text = from.ReadString("access_token").value_or("");
                from.ReadString("token_type"); // must be read, because the reader rejects unread fields
            });
        } catch (const std::exception&) {
            text.clear(); // don't log the exception, because its message may contain a part of the token
        }
    }
    token->SetValue(text);
}

Ref<Tech::Future<std::string>> GetAccessToken() {
    const auto token = New<Tech::Future<std::string>>("Future: GetAccessToken");
    token->EndWith(*New<Tech::Coroutine>(askForToken(token)));
    return token;
}

}
}
