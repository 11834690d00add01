#include "engine/net/http_client.h"
#include "engine/core/app.h"
#include "engine/core/console.h"
#include "engine/core/real_time.h"
#include "engine/core/text.h"
#include <curl/curl.h>

namespace Engine {

namespace {

constexpr int MostRedirects = 5;

/// Time of the last timeout of a request, in `RealSeconds`. Connections opened over 2 s earlier aren't reused: they may belong to a network that the
/// phone has left, but still seem open.
std::optional<double> lastTimeout;

std::string part(CURLU* url, CURLUPart which) {
    char* text = nullptr;
    if (curl_url_get(url, which, &text, CURLU_DEFAULT_PORT) != CURLUE_OK) return {};
    const std::unique_ptr<char, void (*)(void*)> hold(text, curl_free);
    return text;
}

struct Address {
    std::string Origin; // scheme, host and port
    bool IsThisMachine = false;
};

/// Returns nothing if the address isn't http or https, or can't exist.
std::optional<Address> parseAddress(const std::string& text) {
    const std::unique_ptr<CURLU, void (*)(CURLU*)> url(curl_url(), curl_url_cleanup);
    if (curl_url_set(url.get(), CURLUPART_URL, text.c_str(), 0) != CURLUE_OK) return {};
    const std::string scheme = part(url.get(), CURLUPART_SCHEME), host = ToLower(part(url.get(), CURLUPART_HOST));
    if (scheme != "http" && scheme != "https") return {};
    // a reserved name that can't exist; during a request to it, a run without a window would have to wait in real time
    if (host.ends_with(".example")) return {};
    return Address{scheme + "://" + host + ":" + part(url.get(), CURLUPART_PORT),
                   host == "localhost" || host == "[::1]" || host.starts_with("127.")};
}

/// A request with all its redirects.
struct Transfer {
    Transfer(HttpRequest request, Task<HttpReply> task)
        : Request(std::move(request)), Answer(std::move(task)), SecondsLeft(Request.TimeoutSeconds) {}
    ~Transfer() {
        curl_easy_cleanup(Handle);
        curl_slist_free_all(Headers);
    }
    Transfer(const Transfer&) = delete;

    const Ref<void> RealTime = App::KeepRealTime();
    HttpRequest Request;
    Task<HttpReply> Answer;
    double SecondsLeft;
    int Redirects = 0;
    bool IsTooLong = false;
    Bytes Body;
    CURL* Handle = curl_easy_init();
    curl_slist* Headers = nullptr;
};

/// Reports that the request has failed without a reply, in the next frame.
void fail(const Transfer& transfer) {
    App::Post([answer = transfer.Answer] { answer.Finish({}); });
}

std::size_t receive(char* data, std::size_t, std::size_t size, void* to) {
    auto& transfer = *static_cast<Transfer*>(to);
    if (transfer.Body.size() + size > transfer.Request.MaxReplyBytes) {
        transfer.IsTooLong = true;
        return 0; // any value other than `size` ends the transfer
    }
    transfer.Body.insert(transfer.Body.end(), data, data + size);
    return size;
}

void setHeaders(Transfer& transfer) {
    curl_slist_free_all(std::exchange(transfer.Headers, nullptr));
    const auto add = [&](const std::string& line) { transfer.Headers = curl_slist_append(transfer.Headers, line.c_str()); };
    bool hasType = false;
    for (const auto& [name, value] : transfer.Request.Headers) {
        add(value.empty() ? name + ";" : name + ": " + value); // the library sends "Name;" as a header without a value
        hasType |= ToLower(name) == "content-type";
    }
    // Removes headers that the library would add.
    if (!hasType) add("Content-Type:");
    add("Expect:");
    curl_easy_setopt(transfer.Handle, CURLOPT_HTTPHEADER, transfer.Headers);
}

/// Returns false if the request can't be sent.
bool prepare(Transfer& transfer) {
    const auto& request = transfer.Request;
    const auto address = parseAddress(request.Url);
    if (!address || !transfer.Handle || transfer.SecondsLeft <= 0) return false;
    for (const auto& [name, value] : request.Headers)
        if ((name + value).find_first_of("\r\n") != std::string::npos) {
            Console::Write(LogKind::Error, "A request was not sent: the header " + name.substr(0, name.find_first_of("\r\n")) + " has a line break");
            return false;
        }
    CURL* handle = transfer.Handle;
    curl_easy_reset(handle);
    curl_easy_setopt(handle, CURLOPT_URL, request.Url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    // Lets the library end a request without waiting for a name server that doesn't reply. This wait would block the frame.
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, static_cast<long>(std::ceil(transfer.SecondsLeft * 1000)));
    // With HTTP/2, new requests would join a shared connection that has stopped answering.
    curl_easy_setopt(handle, CURLOPT_HTTP_VERSION, long{CURL_HTTP_VERSION_1_1});
    // No cache: the address may differ in the next network, and the phone itself caches addresses for each network.
    curl_easy_setopt(handle, CURLOPT_DNS_CACHE_TIMEOUT, 0L);
    // At least 1 s, because 0 means no limit.
    if (lastTimeout) curl_easy_setopt(handle, CURLOPT_MAXLIFETIME_CONN, static_cast<long>(RealSeconds() - *lastTimeout) + 1);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
    if (address->IsThisMachine) curl_easy_setopt(handle, CURLOPT_PROXY, "");
    setHeaders(transfer);
    if (request.Method != "GET" || !request.Body.empty()) {
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.Body.size()));
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request.Body.empty() ? "" : reinterpret_cast<const char*>(request.Body.data()));
        curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, request.Method.c_str());
    }
    return true;
}

/// Follows a redirect. The library's own function isn't used, because it would also send the request's headers to other hosts.
bool followRedirect(Transfer& transfer, long status) {
    const char* target = nullptr;
    curl_easy_getinfo(transfer.Handle, CURLINFO_REDIRECT_URL, &target);
    if (!target || ++transfer.Redirects > MostRedirects) return false;
    const std::string next = target;
    const auto from = parseAddress(transfer.Request.Url), to = parseAddress(next);
    if (!to || (from->Origin.starts_with("https:") && !to->Origin.starts_with("https:"))) return false;
    auto& request = transfer.Request;
    if (from->Origin != to->Origin) request.Headers.clear();
    if (status == 303 || (status <= 302 && request.Method == "POST")) {
        request.Method = "GET";
        request.Body.clear();
    }
    request.Url = next;
    transfer.Body.clear();
    double seconds = 0;
    curl_easy_getinfo(transfer.Handle, CURLINFO_TOTAL_TIME, &seconds);
    transfer.SecondsLeft -= seconds;
    return prepare(transfer);
}

HttpReply replyOf(Transfer& transfer, CURLcode result, long status) {
    HttpReply reply;
    reply.Status = static_cast<int>(status);
    reply.Body = std::move(transfer.Body);
    if (result == CURLE_OK)
        reply.Outcome = status >= 400 ? HttpOutcome::BadStatus : status >= 200 && status < 300 ? HttpOutcome::Ok : HttpOutcome::BadReply;
    else if (transfer.IsTooLong || result == CURLE_PARTIAL_FILE || result == CURLE_WEIRD_SERVER_REPLY || result == CURLE_UNSUPPORTED_PROTOCOL)
        reply.Outcome = HttpOutcome::BadReply; // CURLE_UNSUPPORTED_PROTOCOL: the reply isn't HTTP
    return reply;
}

/// The running requests, and the open connections, which later requests reuse.
struct Connections {
    Connections() {
        static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
        if (ready == CURLE_OK) Multi = curl_multi_init();
        if (!Multi) throw std::runtime_error("The HTTP library did not start");
    }
    ~Connections() {
        for (const auto& transfer : Transfers) {
            curl_multi_remove_handle(Multi, transfer->Handle);
            fail(*transfer);
        }
        Transfers.clear();
        curl_multi_cleanup(Multi);
    }

    void Send(HttpRequest request, Task<HttpReply> task) {
        auto transfer = std::make_unique<Transfer>(std::move(request), std::move(task));
        if (!prepare(*transfer)) return fail(*transfer);
        curl_multi_add_handle(Multi, transfer->Handle);
        Transfers.push_back(std::move(transfer));
    }

    void Poll() {
        if (Transfers.empty()) return;
        int running = 0, left = 0;
        curl_multi_perform(Multi, &running);
        while (const CURLMsg* message = curl_multi_info_read(Multi, &left))
            if (message->msg == CURLMSG_DONE) end(message->easy_handle, message->data.result);
    }

    CURLM* Multi = nullptr;
    std::vector<std::unique_ptr<Transfer>> Transfers;

private:
    void end(CURL* handle, CURLcode result) {
        const auto place = std::ranges::find_if(Transfers, [&](const auto& one) { return one->Handle == handle; });
        curl_multi_remove_handle(Multi, handle);
        if (result == CURLE_OPERATION_TIMEDOUT) lastTimeout = RealSeconds();
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        if (result == CURLE_OK && status >= 300 && status < 400 && followRedirect(**place, status)) {
            curl_multi_add_handle(Multi, handle);
            return;
        }
        const auto transfer = std::move(*place);
        Transfers.erase(place); // before `Finish`, because a listener may send the next request
        transfer->Answer.Finish(replyOf(*transfer, result, status));
    }
};

}

HttpClient::HttpClient() {
    const auto connections = std::make_shared<Connections>(); // shared, because a listener can destroy this client during `Poll`
    Http::Use([connections](HttpRequest request, Task<HttpReply> task) { connections->Send(std::move(request), std::move(task)); });
    _frames = App::During(Phase::Answers, [connections](float) { connections->Poll(); });
}

HttpClient::~HttpClient() { Http::Use({}); }

}
