#pragma once
// The parts of a file for Tally: ledgers, vouchers with their entries, and the text that they are written as.
#include <QDate>
#include <QHash>
#include <QList>
#include <QString>

// Amounts by ledger, in the order in which they were first named. Plus is a debit.
class TallyEntries {
public:
    void add(const QString &ledger, qint64 paise);
    void add(const TallyEntries &others);
    qint64 balance() const;
    QList<std::pair<QString, qint64>> sorted() const;   // debits first, then the largest; without those that came to nothing

private:
    QList<std::pair<QString, qint64>> m_amounts;
    QHash<QString, qsizetype> m_places;
};

struct TallyVoucher {
    QString type = {};                       // "Sales"
    QString number = {};
    QDate date = {};
    TallyEntries entries = {};
    QString narration = {};
    QString party = {};                      // empty: the ledger of the first entry
    QString gstin = {}, state = {};          // the party's
    QString reference = {};                  // of the paper that it was made from
};

class TallyFile {
public:
    TallyFile(const QString &state, const QString &gstin) : m_state(state), m_gstin(gstin) {}   // the restaurant's

    QString ledger(const QString &name, const QString &parent, const QString &body = {});   // made once. Gives its name
    QString parentOf(const QString &ledger) const { return m_parents.value(ledger.toCaseFolded()); }
    void add(TallyVoucher voucher);          // rounds it off where it doesn't balance; nothing when it has no amounts
    void addCancelled(const QString &number, QDate date, const QString &narration);
    QByteArray xml(const QStringList &comments) const;   // these as tallyText() gives them

private:
    QString m_state, m_gstin;
    QHash<QString, QString> m_parents;       // Tally takes "CASH" and "Cash" for one ledger
    QString m_ledgers, m_vouchers;
};

QString tallyText(const QString &text);      // between tags and in attributes
