#pragma once
// Everything that can go wrong and that people are told: one sentence each, ready to show.
#include <QString>
#include <exception>

class AppException : public std::exception {
public:
    explicit AppException(QString message) : message(std::move(message)), m_utf8(this->message.toUtf8()) {}
    const char *what() const noexcept override { return m_utf8.constData(); }

    QString message;

private:
    QByteArray m_utf8;
};

// The server itself refused or failed: its status, its code for programs and its sentence for people.
class ApiException : public AppException {
public:
    ApiException(int status, QString code, QString message)
        : AppException(std::move(message)), status(status), code(std::move(code)) {}
    // Whether the same request will never be taken. Else it may be later, or may have been already.
    bool isFinal() const { return status < 500 && status != 408 && status != 429; }

    int status;
    QString code;
};

// The server could not be reached, or something else answered in its place.
class NetworkException : public AppException {
public:
    using AppException::AppException;
};

class TimeoutAppException : public AppException {
public:
    explicit TimeoutAppException(QString message = QStringLiteral("The server is taking too long to respond. Please try again."))
        : AppException(std::move(message)) {}
};

class SessionExpiredException : public AppException {
public:
    SessionExpiredException() : AppException(QStringLiteral("Your session has ended. Please sign in again.")) {}
};

class UnknownAppException : public AppException {
public:
    UnknownAppException() : AppException(QStringLiteral("Something went wrong. Please try again.")) {}
};

// Input or a rule of the restaurant: says what to change.
class ValidationException : public AppException {
public:
    using AppException::AppException;
};

// The till's own data file can't be read or written.
class StorageException : public AppException {
public:
    using AppException::AppException;
};

// Work that was still under way when its session or the program ended. Nobody is told.
class SessionOver : public std::exception {
public:
    const char *what() const noexcept override { return "the session is over"; }
};

// The sentence to show for any failure: its own, or the general one.
QString messageOf(const std::exception_ptr &error);
