#pragma once
#include "engine/core/date_time.h"
#include <exception>
#include <string>
#include <vector>

/// Reports errors of a server to its operators by e-mail. All addresses and the account are settings ("alerts." in `config/`); without a host nothing
/// is sent.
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
/// Sends only over an encrypted connection to a server with a valid certificate. Blocks until the mail server has answered. Errors are only logged.
void TryToSendEmail(const Email& email);
}

}
