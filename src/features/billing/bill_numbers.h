#pragma once
// The numbers that people read: of invoices, which each till counts in a series of its own, and of tokens.
#include "features/account/account.h"
#include <QDateTime>

// How the restaurant numbers its invoices.
struct NumberFormat {
    int dayStartMinutes = 240;
    int fyStartMonth = 4;                    // first month of the financial year
    QString prefix = QStringLiteral("INV-");
    InvoiceReset reset = InvoiceReset::Never;
    qint64 resetAfter = 9999;                // with InvoiceReset::Count
    bool operator==(const NumberFormat &) const = default;
};

// Where the series of this till stands.
struct SeriesState {
    QString letter;                          // from the server
    qint64 number = 0;                       // the last one given out
    std::optional<QString> period = {};      // in which that was; nothing before the first

    static std::optional<SeriesState> decode(const std::string &text);
    std::string encode() const;
    bool operator==(const SeriesState &) const = default;
};

struct InvoiceNumber {
    QString text, series;
    qint64 number = 0;
    bool operator==(const InvoiceNumber &) const = default;
};

struct NextInvoice {
    InvoiceNumber invoice;
    SeriesState series;                      // to be stored with it
};
NextInvoice nextInvoice(const SeriesState &series, const NumberFormat &format, const QDateTime &time);

// Numbers begin anew when this text changes; nothing: never.
std::optional<QString> invoicePeriod(const NumberFormat &format, const QDateTime &time);
QString financialYear(QDate date, int firstMonth);                                   // "2526"

QString invoiceText(const QString &prefix, const QString &letter, qint64 number);    // "INV-B/012"
QString tokenText(const QString &prefix, qint64 number);                             // "T007"
