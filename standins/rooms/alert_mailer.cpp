/*
 * Turns a server error into an HTML email with the server's log files attached, and sends it over
 * SMTP with libcurl. `SendExceptionEmail` has `Compose` build a complete `Email` from the
 * occurrence, the settings and the log folder, then hands it to `TryToSendEmail`. The transfer
 * itself runs in `send`, which reports curl's failure as an exception; `TryToSendEmail` turns that
 * into a log entry.
 */
#include "standins/rooms/alert_mailer.h"
#include "engine/core/console.h"
#include "engine/core/settings.h"
#include "engine/core/text.h"
#include <curl/curl.h>
#include <filesystem>
#include <memory>
#include <stdexcept>

namespace StandIns {

using Engine::Config::Get;

// Works in one pass over the input, so an added `&` isn't escaped again: `<b>` becomes
// `&lt;b&gt;`.
static std::string escaped(const std::string& text) {
    std::string safe;
    for (const char c : text) switch (c) {
        case '&': safe += "&amp;"; break;
        case '<': safe += "&lt;"; break;
        case '>': safe += "&gt;"; break;
        case '"': safe += "&quot;"; break;
        default: safe += c;
        }
    return safe;
}

// Includes subfolders. A missing folder gives an empty list, and an error on the way ends the walk
// but keeps the files found so far.
static std::vector<std::string> filesBelow(const std::string& folder) {
    std::vector<std::string> files;
    std::error_code none;
    // Errors are ignored, because log files may be deleted meanwhile.
    for (std::filesystem::recursive_directory_iterator at(folder, none), end; !none && at != end; at.increment(none))
        if (std::error_code gone; at->is_regular_file(gone)) files.push_back(at->path().string());
    // Directory iteration has no defined order; sorting gives the attachments a stable one.
    std::sort(files.begin(), files.end());
    return files;
}

// The setting is a list separated by spaces. Empty pieces are dropped, so doubled spaces or an
// empty setting add no recipient.
static std::vector<std::string> addresses(const std::string& setting) {
    std::vector<std::string> found;
    for (const auto& address : Engine::Split(Get(setting), ' '))
        if (!address.empty()) found.push_back(address);
    return found;
}

Email ExceptionEmailer::Compose(const Occurrence& occurrence) {
    const std::string server = occurrence.IsLiveServer ? "Live" : "Development";
    Email email;
    email.Recipients = addresses(occurrence.IsLiveServer ? "alerts.live_recipients" : "alerts.developers");
    email.Subject = Engine::Fill("{0} Exception Occurred on {1} Wendrock Server", {occurrence.IsFatal ? "Fatal" : "Non-fatal", server});
    email.Html =
        Engine::Fill("<h1>The following exception occurred on the {0} server on Port {1} at {2} Local Time</h1><p><strong>{3}</strong></p></br>"
                     "<p>The relevant server logs are attached to this email or you can find them on the server at {4}</p>",
                     {server, escaped(occurrence.ServerPort), occurrence.LocalTime.ToText("yyyy-MM-dd HH:mm:ss"), escaped(occurrence.Exception),
                      escaped(occurrence.LogsFolder)});
    // Stores only paths; curl reads the contents during the transfer.
    email.Attachments = filesBelow(occurrence.LogsFolder);
    return email;
}

void ExceptionEmailer::SendExceptionEmail(const Occurrence& occurrence) {
    if (!Get("alerts.smtp_host").empty()) SmtpEmailSender::TryToSendEmail(Compose(occurrence));
}

namespace {
// A type of its own lets `TryToSendEmail` tell curl's errors from others. Its handler must stay
// before the one for `std::exception`, which would catch it too.
struct SmtpException : std::runtime_error {
    using std::runtime_error::runtime_error;
};
}

static void send(const Email& email) {
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> mail(curl_easy_init(), curl_easy_cleanup);
    const std::unique_ptr<curl_mime, decltype(&curl_mime_free)> body(curl_mime_init(mail.get()), curl_mime_free);
    const auto list = [](const std::vector<std::string>& lines) {
        curl_slist* all = nullptr;
        for (const auto& line : lines) all = curl_slist_append(all, line.c_str());
        // curl keeps only a pointer to a list, so the caller must hold this owner until the
        // transfer is over.
        return std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)>(all, curl_slist_free_all);
    };
    const std::string sender = Get("alerts.sender_address");
    const auto recipients = list(email.Recipients);
    // These lines are what the reader sees. Delivery follows `CURLOPT_MAIL_FROM` and
    // `CURLOPT_MAIL_RCPT` below.
    const auto headers = list({"From: Wendrock Server <" + sender + ">", "To: " + Engine::Join(email.Recipients, ", "), "Subject: " + email.Subject});

    auto* text = curl_mime_addpart(body.get());
    curl_mime_data(text, email.Html.c_str(), CURL_ZERO_TERMINATED);
    curl_mime_type(text, "text/html; charset=utf-8");
    for (const auto& file : email.Attachments) {
        auto* part = curl_mime_addpart(body.get());
        curl_mime_filedata(part, file.c_str());
        curl_mime_type(part, "text/plain");
    }
    // `curl_easy_setopt` is variadic and converts nothing, so numbers must be passed as `long`. It
    // copies strings, which is why temporaries are allowed here.
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(mail.get(), option, value); };
    const std::string host = Get("alerts.smtp_host"), certificates = Get("alerts.smtp_certificates");
    set(CURLOPT_URL, ("smtp://" + host + (host.find(':') == host.npos ? ":587" : "")).c_str());
    set(CURLOPT_USE_SSL, static_cast<long>(CURLUSESSL_ALL));
    // Without this setting, curl uses its default certificate authorities.
    if (!certificates.empty()) set(CURLOPT_CAINFO, certificates.c_str());
    set(CURLOPT_USERNAME, sender.c_str());
    set(CURLOPT_PASSWORD, Get("alerts.sender_app_password").c_str());
    set(CURLOPT_MAIL_FROM, sender.c_str());
    set(CURLOPT_MAIL_RCPT, recipients.get());
    set(CURLOPT_HTTPHEADER, headers.get());
    set(CURLOPT_MIMEPOST, body.get());
    set(CURLOPT_TIMEOUT, 60L);
    const CURLcode result = curl_easy_perform(mail.get());
    if (result != CURLE_OK) throw SmtpException(curl_easy_strerror(result));
}

void SmtpEmailSender::TryToSendEmail(const Email& email) try {
    send(email);
} catch (const SmtpException& error) {
    Engine::Console::Write(Engine::LogKind::Error, std::string("Failed to send email with SmtpException: ") + error.what());
} catch (const std::exception& error) {
    Engine::Console::Write(Engine::LogKind::Error, std::string("Failed to send email with Exception: ") + error.what());
}

}
