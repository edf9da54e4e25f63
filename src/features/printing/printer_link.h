#pragma once
// One way in which bytes reach printers. Its calls wait for the printer: they belong on that printer's own thread.
#include "core/errors/errors.h"
#include <QByteArray>
#include <memory>
#include <optional>
#include <stop_token>

// Why a slip was not printed, and what to do about it.
class PrintFailure : public AppException {
public:
    using AppException::AppException;
};

class PrinterLink {
public:
    virtual ~PrinterLink() = default;
    // Throws PrintFailure. Once the program is `ending`, a printer that takes nothing is given only a moment.
    virtual void send(const QString &address, const QByteArray &slip, std::stop_token ending = {}) = 0;
    virtual std::optional<bool> reaches(const QString &address) = 0;            // nothing: only a job would show it
};

struct NetworkLimits {
    int toConnect = 4000, toTake = 10000, toEnd = 800;   // milliseconds
    int atEnd = 2000;                                    // in place of toTake, once the program is ending
};
std::unique_ptr<PrinterLink> networkLink(NetworkLimits limits = {4000, 10000, 800, 2000});
std::unique_ptr<PrinterLink> queueLink();
std::unique_ptr<PrinterLink> bluetoothLink();
