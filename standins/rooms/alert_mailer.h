#pragma once
#include "engine/core/date_time.h"
#include <exception>
#include <string>
#include <vector>

/// Tells the people who look after a server, by e-mail, that something went wrong on it. All addresses and the account are settings
/// ("alerts." in `config/`); without a host nothing is sent.
namespace StandIns {

struct Email {
    std::vector<std::string> Recipients;
    std::string Subject, Html;
    std::vector<std::string> Attachments; // files, sent as plain text
};

namespace ExceptionEmailer {
struct Occurrence {
    bool IsLiveServer = false, IsFatal = false;
    Engine::DateTime LocalTime;
    std::string Exception, LogsFolder, ServerPort;
};
Email Compose(const Occurrence& occurrence);
void SendExceptionEmail(const Occurrence& occurrence);
}

namespace SmtpEmailSender {
/// Over a connection that is encrypted and whose certificate is checked, or not at all. Waits for the mail server; a failure is only logged.
void TryToSendEmail(const Email& email);
}

}
