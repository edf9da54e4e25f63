#pragma once
// The numbers that people read: of invoices, which each till counts in a series of its own, and of tokens.
#include "features/account/account.h"
#include <QDateTime>
#include <map>

// How the restaurant numbers its invoices.
struct NumberFormat {
    int dayStartMinutes = 240;
    int fyStartMonth = 4;                    // first month of the financial year
    QString prefix = QStringLiteral("INV-");
    InvoiceReset reset = InvoiceReset::Never;
    qint64 resetAfter = 9999;                // with InvoiceReset::Count
    bool operator==(const NumberFormat &) const = default;
};

// Numbers that begin anew with each period, such as a day. None comes twice, though the clock may go back, or far ahead and
// then back. Periods of one kind sort by time.
struct PeriodCount {
    qint64 number = 0;                       // the last one given out
    std::optional<QString> period = {};      // in which that was; nothing before the first
    std::map<QString, qint64> reached = {};  // in each of the last periods

    qint64 lastIn(const QString &which) const;             // that the next one of this period comes after; 0: it begins
    void give(qint64 next, const QString &which);
    void raise(const QString &which, qint64 number);       // it was given out, though maybe not by this count

    static std::map<QString, qint64> readReached(const JsonObject &json);
    JsonObject reachedJson() const;
    bool operator==(const PeriodCount &) const = default;
};

// Where the series of this till stands.
struct SeriesState {
    QString letter;                          // from the server
    PeriodCount count = {};                  // of years, months and days alike: how bills are numbered may change

    static std::optional<SeriesState> decode(const std::string &text);
    std::string encode() const;

    // A bill of this series is there that it may not know of: its data may have come back from a backup.
    void see(qint64 number, const NumberFormat &format, const QDateTime &time);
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

// In which numbers count on; nothing: they never begin anew.
std::optional<QString> invoicePeriod(const NumberFormat &format, const QDateTime &time);
QString financialYear(QDate date, int firstMonth);                                   // "2526"

QString invoiceText(const QString &prefix, const QString &letter, qint64 number);    // "INV-B/012"
QString tokenText(const QString &prefix, qint64 number);                             // "T007"
