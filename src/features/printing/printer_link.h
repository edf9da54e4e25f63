#pragma once
// One way in which bytes reach printers. Its calls wait for the printer: they belong on that printer's own thread.
#include "core/errors/errors.h"
#include <QByteArray>
#include <memory>
#include <optional>

// Why a slip was not printed, and what to do about it.
class PrintFailure : public AppException {
public:
    using AppException::AppException;
};

class PrinterLink {
public:
    virtual ~PrinterLink() = default;
    virtual void send(const QString &address, const QByteArray &slip) = 0;      // throws PrintFailure
    virtual std::optional<bool> reaches(const QString &address) = 0;            // nothing: only a job would show it
};

struct NetworkLimits {
    int toConnect = 4000, toTake = 10000, toEnd = 800;   // milliseconds
};
std::unique_ptr<PrinterLink> networkLink(NetworkLimits limits = {4000, 10000, 800});
std::unique_ptr<PrinterLink> queueLink();
std::unique_ptr<PrinterLink> bluetoothLink();
