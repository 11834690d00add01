/*
 * Accepts a single TCP connection on a loopback port, speaks a small part of SMTP over it and
 * records what the client sends. The constructor writes the certificate file and opens the port
 * before it starts the thread, so a client can use both as soon as the object exists. The thread
 * runs `serve`, which calls `talk` first in plain text up to STARTTLS, then over TLS up to QUIT.
 * `answerTo` chooses each reply from the line and from flags that earlier lines have set.
 */
#pragma once
#include <arpa/inet.h>
#include <csignal>
#include <cstdio>
#include <memory>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

/// A mail server at "localhost" that receives one mail. Like a real mail server, it offers encryption after the greeting. Its certificate is
/// self-signed. Runs in a thread of its own. Call `Wait` before you read the received texts.
class MailServer {
public:
    explicit MailServer(const std::string& certificateFile) : _key(EVP_EC_gen("P-256"), EVP_PKEY_free), _certificate(X509_new(), X509_free) {
        makeCertificate(certificateFile);
        std::signal(SIGPIPE, SIG_IGN); // a client that refuses the certificate closes the connection immediately
        const timeval longest{60, 0}; // ends the thread after 60 s if no client connects
        setsockopt(_acceptor, SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        // The port in `address` is still 0, so the system picks a free one. `getsockname` then
        // reads it back for `Address`.
        bind(_acceptor, reinterpret_cast<sockaddr*>(&address), size);
        listen(_acceptor, 1);
        getsockname(_acceptor, reinterpret_cast<sockaddr*>(&address), &size);
        Address = "localhost:" + std::to_string(ntohs(address.sin_port));
        _work = std::thread([this] { serve(); });
    }
    // Destroying a thread that is still joinable would end the program, so this blocks until
    // `serve` returns.
    ~MailServer() { Wait(); }

    void Wait() {
        if (_work.joinable()) _work.join();
    }

    std::string Address;
    std::string HeardOpenly, HeardEncrypted;

private:
    void makeCertificate(const std::string& file) {
        X509_set_version(_certificate.get(), 2);
        ASN1_INTEGER_set(X509_get_serialNumber(_certificate.get()), 1);
        X509_gmtime_adj(X509_getm_notBefore(_certificate.get()), -3600);
        X509_gmtime_adj(X509_getm_notAfter(_certificate.get()), 3600);
        X509_set_pubkey(_certificate.get(), _key.get());
        auto* name = X509_get_subject_name(_certificate.get());
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
        X509_set_issuer_name(_certificate.get(), name);
        // The signature covers the fields set above, so it must come last.
        X509_sign(_certificate.get(), _key.get(), EVP_sha256());
        const std::unique_ptr<FILE, int (*)(FILE*)> out(std::fopen(file.c_str(), "w"), std::fclose);
        PEM_write_X509(out.get(), _certificate.get());
    }

    /// Replies to each line, except the text of the mail, until the line `last` or the end of the connection.
    template <class Read, class Write> void talk(std::string& heard, const std::string& last, Read read, Write write) {
        char c;
        // Reads single bytes, so that nothing after the STARTTLS line is taken from the socket
        // before the TLS handshake needs it.
        for (std::string line; read(&c);) {
            heard += c;
            line += c;
            if (c != '\n') continue;
            // After "DATA", a line such as "Hello" gets no reply. The line with a single dot does:
            // `answerTo` then clears `_isReadingMail` and returns "250 Yes".
            const bool isText = _isReadingMail && line != ".\r\n";
            if (!isText) write(answerTo(line));
            // The reply has already been sent here, because the client waits for it before it
            // starts the handshake.
            if (line == last + "\r\n") return;
            line.clear();
        }
    }
    std::string answerTo(const std::string& line) {
        if (line.starts_with("EHLO")) return _isEncrypted ? "250-localhost\r\n250 AUTH PLAIN\r\n" : "250-localhost\r\n250 STARTTLS\r\n";
        if (line == "AUTH PLAIN\r\n") {
            _isReadingLogin = true;
            return "334 \r\n";
        }
        // The line after "AUTH PLAIN" holds the login. Any login is accepted, and the flag is
        // cleared so that the next line is read as a command again.
        if (std::exchange(_isReadingLogin, false)) return "235 Yes\r\n";
        _isReadingMail = line == "DATA\r\n";
        return _isReadingMail ? "354 Go on\r\n" : line == "STARTTLS\r\n" ? "220 Go on\r\n" : "250 Yes\r\n";
    }

    void serve() {
        const int line = accept(_acceptor, nullptr, nullptr);
        const auto say = [&](const std::string& text) { (void)!::write(line, text.data(), text.size()); };
        say("220 localhost\r\n");
        talk(HeardOpenly, "STARTTLS", [&](char* c) { return ::read(line, c, 1) == 1; }, say);
        const std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context(SSL_CTX_new(TLS_server_method()), SSL_CTX_free);
        SSL_CTX_use_certificate(context.get(), _certificate.get());
        SSL_CTX_use_PrivateKey(context.get(), _key.get());
        const std::unique_ptr<SSL, decltype(&SSL_free)> safe(SSL_new(context.get()), SSL_free);
        SSL_set_fd(safe.get(), line);
        // If the client refuses the certificate, the handshake fails and `HeardEncrypted` stays
        // empty.
        _isEncrypted = SSL_accept(safe.get()) == 1;
        if (_isEncrypted)
            talk(HeardEncrypted, "QUIT", [&](char* c) { return SSL_read(safe.get(), c, 1) == 1; },
                 [&](const std::string& text) { SSL_write(safe.get(), text.data(), static_cast<int>(text.size())); });
        close(line);
        close(_acceptor);
    }

    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> _key;
    const std::unique_ptr<X509, decltype(&X509_free)> _certificate;
    const int _acceptor = socket(AF_INET, SOCK_STREAM, 0);
    bool _isEncrypted = false, _isReadingLogin = false, _isReadingMail = false;
    std::thread _work;
};
