/*
 * Checks the mails that report server errors: what `ExceptionEmailer::Compose` writes into them
 * and how `SmtpEmailSender` delivers them. Recipients, sender and server come from the `alerts.`
 * settings, so each test first sets those on which it depends. Sending reports a failure on the
 * console instead of to its caller, so one test listens there. The last test sends to a local
 * `MailServer`, which keeps what it heard before and after the encryption began apart.
 */
#include "standins/rooms/alert_mailer.h"
#include "engine/core/console.h"
#include "engine/core/settings.h"
#include "tests/standins/mail_server.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <unistd.h>

using namespace StandIns;

TEST(AlertMailer, AnAlertContainsTheErrorAndTheLogs) {
    // The process id keeps test programs that run at the same time from sharing a folder.
    const auto folder = std::filesystem::temp_directory_path() / ("alerts-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder / "old");
    std::ofstream(folder / "now.txt") << "a";
    std::ofstream(folder / "old" / "then.txt") << "b";
    // The two spaces between the addresses must not result in an empty recipient.
    Engine::Config::Set("alerts.live_recipients", "a@x.example  b@x.example");
    Engine::Config::Set("alerts.developers", "c@x.example");
    ExceptionEmailer::Occurrence occurrence{
        true, true, Engine::DateTime(2027, 1, 2, 3, 4, 5), "bad <script>alert(\"x\")</script> & more", folder.string(), "8071"};
    const auto email = ExceptionEmailer::Compose(occurrence);
    EXPECT_EQ(email.Subject, "Fatal Exception Occurred on Live Wendrock Server");
    EXPECT_EQ(email.Recipients, (std::vector<std::string>{"a@x.example", "b@x.example"}));
    EXPECT_NE(email.Html.find("on the Live server on Port 8071 at 2027-01-02 03:04:05 Local Time"), std::string::npos);
    // The error's text must appear as text in the mail, so its special characters are escaped and
    // can't act as HTML.
    EXPECT_NE(email.Html.find("<strong>bad &lt;script&gt;alert(&quot;x&quot;)&lt;/script&gt; &amp; more</strong>"), std::string::npos);
    // Logs in subfolders are attached too. The comparison also checks the order, with the outer
    // folder's file first.
    EXPECT_EQ(email.Attachments, (std::vector{(folder / "now.txt").string(), (folder / "old" / "then.txt").string()}));
    // An error on a server that isn't live goes to the developers instead of the live recipients.
    occurrence.IsLiveServer = occurrence.IsFatal = false;
    EXPECT_EQ(ExceptionEmailer::Compose(occurrence).Recipients, std::vector<std::string>{"c@x.example"});
    std::filesystem::remove_all(folder);
}

TEST(AlertMailer, AFailedMailIsLoggedWithoutThePassword) {
    // Collects all text written to the console for as long as it exists, which is until the end of
    // the test.
    struct Ear : Engine::Listener {
        std::string Heard;
        Ear() {
            On(Engine::Console::Written, [this](const Engine::LogLine& line) { Heard += line.Text; });
        }
    } ear;
    // No mail server is started in this test, so the delivery has to fail.
    Engine::Config::Set("alerts.smtp_host", "127.0.0.1");
    Engine::Config::Set("alerts.sender_address", "server@x.example");
    Engine::Config::Set("alerts.sender_app_password", "abcdefghijklmnop");
    SmtpEmailSender::TryToSendEmail({{"a@x.example"}, "Subject", "<p>text</p>", {}});
    EXPECT_TRUE(ear.Heard.starts_with("Failed to send email with SmtpException: ")) << ear.Heard;
    // Only the first eight letters are searched for, so a shortened password would be noticed too.
    EXPECT_EQ(ear.Heard.find("abcdefgh"), std::string::npos);
}

TEST(AlertMailer, AMailIsSentOnlyToAServerWithATrustedCertificate) {
    const auto place = std::filesystem::temp_directory_path() / ("mail-" + std::to_string(getpid()));
    const std::string certificate = place.string() + ".pem", log = place.string() + ".txt";
    std::ofstream(log) << "what happened before";
    Engine::Config::Set("alerts.sender_address", "server@x.example");
    Engine::Config::Set("alerts.sender_app_password", "abcdefghijklmnop");
    for (const bool isKnown : {true, false}) {
        // Each round has its own server, so nothing heard in the first round can count in the
        // second.
        MailServer server(certificate);
        Engine::Config::Set("alerts.smtp_host", server.Address);
        // Only in the first round does the setting name the server's certificate.
        Engine::Config::Set("alerts.smtp_certificates", isKnown ? certificate : "");
        SmtpEmailSender::TryToSendEmail({{"a@x.example", "b@x.example"}, "Trouble", "<p>text</p>", {log}});
        // What the server heard is complete only after it has finished.
        server.Wait();
        // Applies to both rounds: the login must never be sent before the encryption has begun.
        EXPECT_EQ(server.HeardOpenly.find("AUTH"), std::string::npos);
        for (const char* part : {"AUTH PLAIN", "MAIL FROM:<server@x.example>", "RCPT TO:<a@x.example>", "RCPT TO:<b@x.example>",
                                 "From: Wendrock Server <server@x.example>", "Subject: Trouble", "<p>text</p>", "what happened before"})
            EXPECT_EQ(server.HeardEncrypted.find(part) != std::string::npos, isKnown) << part << "\n" << server.HeardEncrypted;
    }
    std::filesystem::remove(certificate);
    std::filesystem::remove(log);
}
