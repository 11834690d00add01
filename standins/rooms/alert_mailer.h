#pragma once
#include "engine/core/date_time.h"
#include <exception>
#include <string>
#include <vector>

/// Reports errors of a server to its operators by e-mail. The addresses and the mail account are settings that begin with "alerts." in `config/`. If
/// "alerts.smtp_host" is empty, no e-mail is sent.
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
/// Sends an e-mail, only over an encrypted connection to a mail server with a valid certificate. Blocks until the mail server has replied, for up to
/// 60 s. Errors are only logged.
void TryToSendEmail(const Email& email);
}

}
