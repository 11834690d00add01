#include "engine/core/app.h"
#include "engine/net/http_client.h"
#include "name_server.h"
#define CPPHTTPLIB_OPENSSL_SUPPORT
#include <atomic>
#include <dlfcn.h>
#include <gtest/gtest.h>
#include <httplib.h>
#include <mutex>
#include <set>
#include <thread>

using namespace Engine;

/// Accepts all certificates, because the HTTPS server of these tests has a self-signed certificate.
extern "C" int X509_verify_cert(X509_STORE_CTX* context) {
    static const auto original = reinterpret_cast<decltype(&X509_verify_cert)>(dlsym(RTLD_NEXT, "X509_verify_cert"));
    original(context); // also builds the certificate chain, which the server sends
    X509_STORE_CTX_set_error(context, X509_V_OK);
    return 1;
}

namespace {

std::unique_ptr<httplib::Server> makeHttpsServer() {
    const std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, void (*)(X509*)> certificate(X509_new(), X509_free);
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), 0);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
    X509_set_pubkey(certificate.get(), key.get());
    const auto* name = reinterpret_cast<const unsigned char*>("127.0.0.1");
    X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate.get()), "CN", MBSTRING_ASC, name, -1, -1, 0);
    X509_set_issuer_name(certificate.get(), X509_get_subject_name(certificate.get()));
    X509_sign(certificate.get(), key.get(), EVP_sha256());
    return std::make_unique<httplib::SSLServer>(certificate.get(), key.get());
}

/// An HTTP server on a free port. "/echo" replies with the data of the request.
struct Server {
    explicit Server(bool isHttps = false)
        : Http(isHttps ? makeHttpsServer() : std::make_unique<httplib::Server>()), Scheme(isHttps ? "https" : "http") {
        Http->set_tcp_nodelay(true);
        Http->set_keep_alive_max_count(1); // otherwise, stopping the server takes seconds
        const auto echo = [](const httplib::Request& request, httplib::Response& response) {
            std::string text = request.method + " " + request.body;
            for (const auto& name : {"X-Signature", "Content-Type", "Expect"})
                if (request.has_header(name)) text += " " + std::string(name) + "=" + request.get_header_value(name);
            response.set_content(text, "text/plain");
        };
        Http->Get("/echo", echo);
        Http->Post("/echo", echo);
        Http->Get("/missing", [](const auto&, httplib::Response& response) {
            response.status = 404;
            response.set_content("not here", "text/plain");
        });
        Http->Get("/long", [](const auto&, httplib::Response& response) { response.set_content(std::string(5000, 'x'), "text/plain"); });
        Http->Get("/silent", [this](const auto&, httplib::Response&) {
            while (!Ending) std::this_thread::yield();
        });
        const auto redirect = [this](const httplib::Request& request, httplib::Response& response) {
            response.status = std::stoi(request.get_param_value("status"));
            response.set_header("Location", request.get_param_value("to"));
        };
        Http->Get("/redirect", redirect);
        Http->Post("/redirect", redirect);
        Http->Get("/twice", [](const auto&, httplib::Response& response) { response.set_redirect("/redirect?status=301&to=/echo"); });
        Http->Get("/loop", [](const auto&, httplib::Response& response) { response.set_redirect("/loop"); });
        Port = Http->bind_to_any_port("127.0.0.1");
        Thread = std::thread([this] { Http->listen_after_bind(); });
        while (!Http->is_running()) std::this_thread::yield();
    }
    ~Server() {
        Ending = true;
        Http->stop();
        Thread.join();
    }
    std::string Url(const std::string& path) const { return Scheme + "://127.0.0.1:" + std::to_string(Port) + path; }

    const std::unique_ptr<httplib::Server> Http;
    const std::string Scheme;
    int Port = 0;
    std::atomic<bool> Ending = false;
    std::thread Thread;
};

struct HttpClientTest : testing::Test {
    ~HttpClientTest() override { App::Reset(); }

    static HttpReply wait(const Task<HttpReply>& task) {
        EXPECT_FALSE(task.IsDone()) << "a request finished outside a frame";
        while (!task.IsDone()) {
            App::StepMeasured();
            std::this_thread::yield();
        }
        return task.Result();
    }
    static HttpReply get(const std::string& url) { return wait(Http::Get(url)); }
    /// Sends a request with a custom header to an address that redirects it to `to`.
    HttpReply redirected(const std::string& method, int status, const std::string& to) const {
        const std::string url = server.Url("/redirect?status=" + std::to_string(status) + "&to=" + to);
        return wait(Http::Send({method, url, {{"X-Signature", "s1"}}, ToBytes(method == "POST" ? "body" : "")}));
    }

    Server server;
    std::optional<HttpClient> client{std::in_place};
};

TEST_F(HttpClientTest, BodyAndHeadersAreSentUnchanged) {
    const std::string body("a\0b\xFF", 4);
    const auto reply = wait(Http::Send({"POST", server.Url("/echo"), {{"X-Signature", "s1"}, {"Content-Type", "application/json"}}, ToBytes(body)}));
    EXPECT_EQ(reply.Outcome, HttpOutcome::Ok);
    EXPECT_EQ(reply.Text(), "POST " + body + " X-Signature=s1 Content-Type=application/json");
    const std::string longBody(2'000'000, 'x');
    EXPECT_TRUE(wait(Http::Send({"POST", server.Url("/echo"), {}, ToBytes(longBody)})).Text() == "POST " + longBody)
        << "a long body was changed, or sent with the header Expect";
}

TEST_F(HttpClientTest, TheAppRunsInRealTimeWhileARequestIsPending) {
    const auto request = Http::Get(server.Url("/echo"));
    EXPECT_TRUE(App::KeepsRealTime());
    EXPECT_EQ(wait(request).Text(), "GET ");
    EXPECT_FALSE(App::KeepsRealTime());
}

TEST_F(HttpClientTest, AFailedRequestReportsTheKindOfFailure) {
    const auto missing = get(server.Url("/missing"));
    EXPECT_EQ(missing.Outcome, HttpOutcome::BadStatus);
    EXPECT_EQ(missing.Status, 404);
    EXPECT_EQ(missing.Text(), "not here");
    EXPECT_EQ(get("http://127.0.0.1:1/").Outcome, HttpOutcome::NoConnection);

    HttpRequest tooLong{"GET", server.Url("/long")};
    tooLong.MaxReplyBytes = 4999;
    EXPECT_EQ(wait(Http::Send(tooLong)).Outcome, HttpOutcome::BadReply);
    HttpRequest hasty{"GET", server.Url("/silent")};
    hasty.TimeoutSeconds = 0.05f;
    EXPECT_EQ(wait(Http::Send(hasty)).Outcome, HttpOutcome::NoConnection);
}

TEST_F(HttpClientTest, ARedirectToAnotherServerDropsCustomHeaders) {
    const Server other;
    EXPECT_EQ(redirected("GET", 302, "/echo").Text(), "GET  X-Signature=s1");
    EXPECT_EQ(redirected("GET", 302, other.Url("/echo")).Text(), "GET ");
}

TEST_F(HttpClientTest, ARedirectedPostBecomesAGetUnlessTheStatusForbidsIt) {
    EXPECT_EQ(redirected("POST", 302, "/echo").Text(), "GET  X-Signature=s1");
    EXPECT_EQ(redirected("POST", 307, "/echo").Text(), "POST body X-Signature=s1");
}

TEST_F(HttpClientTest, RedirectsAreFollowedUnlessTheyLoop) {
    EXPECT_EQ(get(server.Url("/twice")).Text(), "GET ");
    EXPECT_EQ(get(server.Url("/loop")).Outcome, HttpOutcome::BadReply);
}

/// Other players can choose some of the addresses that the game loads. A redirect to HTTP could reach devices in the player's home network.
TEST_F(HttpClientTest, ARedirectFromHttpsToHttpIsRefused) {
    const Server https(true);
    const auto follow = [&https](const std::string& to) { return get(https.Url("/redirect?status=302&to=" + to)); };
    EXPECT_EQ(follow("/echo").Text(), "GET ");
    EXPECT_EQ(follow(server.Url("/echo")).Outcome, HttpOutcome::BadReply);
    EXPECT_EQ(get(server.Url("/redirect?status=302&to=" + https.Url("/echo"))).Text(), "GET ");
}

TEST_F(HttpClientTest, ProtocolsOtherThanHttpAndHeadersWithLineBreaksAreRefused) {
    EXPECT_EQ(get("file:///etc/hostname").Outcome, HttpOutcome::NoConnection);
    EXPECT_EQ(redirected("GET", 302, "file:///etc/hostname").Outcome, HttpOutcome::BadReply);
    EXPECT_EQ(get("http://").Outcome, HttpOutcome::NoConnection);
    EXPECT_EQ(wait(Http::Send({"GET", server.Url("/echo"), {{"X-Name", "a\r\nX-Signature: forged"}}})).Outcome, HttpOutcome::NoConnection);
}

TEST_F(HttpClientTest, ARequestToAnExampleDomainFailsWithoutUsingTheNetwork) {
    const auto request = Http::Get("https://content.wendrock.example/profiles/2.png");
    EXPECT_FALSE(App::KeepsRealTime()) << "the app runs in real time because of a request to an example domain";
    EXPECT_EQ(wait(request).Outcome, HttpOutcome::NoConnection);
}

/// After a change of networks, connections of the old network stay open but never respond. Each of them would make one request fail.
TEST_F(HttpClientTest, AfterATimeoutOlderConnectionsArentReused) {
    std::mutex lock;
    std::set<int> knownPorts;
    server.Http->set_keep_alive_max_count(9);
    server.Http->Get("/first", [&](const httplib::Request& request, httplib::Response&) { // a second request on the same connection gets no reply
        const auto isNew = [&] {
            const std::lock_guard hold(lock);
            return knownPorts.insert(request.remote_port).second;
        };
        if (!isNew())
            while (!server.Ending) std::this_thread::yield();
    });
    // After a timeout, the client closes only connections that were opened at least 2 s earlier, so a shorter timeout would make this test fail.
    const auto ask = [this] { return Http::Send({"GET", server.Url("/first"), {}, {}, 2.5f}); };
    const std::vector together{ask(), ask(), ask()};
    while (!std::ranges::all_of(together, [](const auto& one) { return one.IsDone(); })) App::StepMeasured();
    EXPECT_EQ(wait(ask()).Outcome, HttpOutcome::NoConnection);
    EXPECT_EQ(wait(ask()).Outcome, HttpOutcome::Ok);
}

/// With HTTP/2, new requests would join a shared connection that no longer responds.
TEST_F(HttpClientTest, TheClientOffersServersOnlyHttp1) {
    const Server https(true);
    static std::string offered;
    // This program isn't linked with libssl; only its libraries load it.
    reinterpret_cast<decltype(&SSL_CTX_set_alpn_select_cb)>(dlsym(RTLD_DEFAULT, "SSL_CTX_set_alpn_select_cb"))(
        static_cast<httplib::SSLServer&>(*https.Http).ssl_context(),
        [](SSL*, const unsigned char**, unsigned char*, const unsigned char* names, unsigned size, void*) {
            offered.assign(names, names + size);
            return SSL_TLSEXT_ERR_NOACK;
        },
        nullptr);
    EXPECT_EQ(get(https.Url("/echo")).Outcome, HttpOutcome::Ok);
    EXPECT_EQ(offered, "\x08http/1.1");
}

/// Some networks return a wrong address at first, such as the address of a login page.
TEST_F(HttpClientTest, EachRequestResolvesTheHostNameAgain) {
    hasNameMoved = false;
    const auto ask = [this] { return get("http://moved.test:" + std::to_string(server.Port) + "/echo").Outcome; };
    EXPECT_EQ(ask(), HttpOutcome::NoConnection);
    hasNameMoved = true;
    EXPECT_EQ(ask(), HttpOutcome::Ok);
}

TEST_F(HttpClientTest, ASilentNameServerDoesntBlockFrames) {
    isNameServerSilent = true;
    HttpRequest request{"GET", "http://silent.test/"};
    request.TimeoutSeconds = 0.1f;
    EXPECT_EQ(wait(Http::Send(request)).Outcome, HttpOutcome::NoConnection);
    EXPECT_TRUE(isNameServerSilent.exchange(false)) << "a frame was blocked until the name server replied after 10 s";
}

TEST_F(HttpClientTest, RequestsRunInParallelAndFailWhenTheClientIsDestroyed) {
    const auto slow = Http::Get(server.Url("/silent"));
    EXPECT_EQ(get(server.Url("/echo")).Outcome, HttpOutcome::Ok);
    EXPECT_FALSE(slow.IsDone());
    client.reset();
    EXPECT_EQ(wait(slow).Outcome, HttpOutcome::NoConnection);
    EXPECT_EQ(get(server.Url("/echo")).Outcome, HttpOutcome::NoConnection);
}

}
