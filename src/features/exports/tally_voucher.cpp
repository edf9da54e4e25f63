/*
 * Writes vouchers as XML that Tally imports. TallyEntries gathers amounts by ledger, with debits
 * positive and credits negative; TallyFile turns them into text at once, keeping ledgers and
 * vouchers in two strings that xml() joins. A ledger that entries name has to be announced through
 * ledger(), which writes its definition the first time; add() does this itself for the rounding.
 */
#include "features/exports/tally_voucher.h"
#include "core/xml_text.h"
#include <QRegularExpression>
#include <algorithm>

namespace {

constexpr auto message = R"(<TALLYMESSAGE xmlns:UDF="TallyUDF">)";

// Both places are filled in a single call, so a text that itself contains "%1" is not filled in
// again. The text is escaped here, the element's name is not.
QString element(const char *name, const QString &text) { return QStringLiteral("<%1>%2</%1>").arg(QLatin1String(name), tallyText(text)); }

QString elementUnlessEmpty(const char *name, const QString &text) { return text.isEmpty() ? QString() : element(name, text); }

QString voucherStart(const QString &type) { return message + QStringLiteral(R"(<VOUCHER VCHTYPE="%1" ACTION="Create" OBJVIEW="Accounting Voucher View">)").arg(type); }

// Debits have the minus here.
QString amountText(qint64 paise)
{
    // Works on the size without its sign, so that the remainder is never negative: 12345 gives
    // "-123.45" and -5 gives "0.05".
    const qint64 size = std::abs(paise);
    return QStringLiteral("%1%2.%3").arg(QLatin1String(paise > 0 ? "-" : "")).arg(size / 100).arg(size % 100, 2, 10, QLatin1Char('0'));
}

}

QString tallyText(const QString &text) { return xmlText(text).replace('\'', QStringLiteral("&apos;")); }

void TallyEntries::add(const QString &ledger, qint64 paise)
{
    if (paise == 0)
        return;
    // m_places holds each ledger's index in m_amounts, so a repeated ledger adds to its entry and
    // keeps its place. The two have to grow together, and the index is taken before the append.
    const auto place = m_places.constFind(ledger);
    if (place != m_places.cend()) {
        m_amounts[*place].second += paise;
        return;
    }
    m_places.insert(ledger, m_amounts.size());
    m_amounts.append({ledger, paise});
}

void TallyEntries::add(const TallyEntries &others)
{
    for (const auto &[ledger, paise] : others.m_amounts)
        add(ledger, paise);
}

qint64 TallyEntries::balance() const
{
    qint64 sum = 0;
    for (const auto &[ledger, paise] : m_amounts)
        sum += paise;
    return sum;
}

QList<std::pair<QString, qint64>> TallyEntries::sorted() const
{
    QList<std::pair<QString, qint64>> entries = m_amounts;
    // Entries that cancelled each other out are still in the list with 0 and are dropped here.
    entries.removeIf([](const auto &entry) { return entry.second == 0; });
    // Debits come first, then larger amounts before smaller, then the order of adding: -40, 100
    // and -60 become 100, -60, -40.
    std::ranges::sort(entries, {}, [this](const auto &entry) { return std::tuple(entry.second < 0, -std::abs(entry.second), m_places.value(entry.first)); });
    return entries;
}

QString TallyFile::ledger(const QString &name, const QString &parent, const QString &body)
{
    // Names that differ only in case are one ledger, and the parent of the first call stands. The
    // parent must not be empty, as an empty entry means that the ledger is not written yet.
    QString &known = m_parents[name.toCaseFolded()];
    if (known.isEmpty()) {
        known = parent;
        m_ledgers += message + QStringLiteral(R"(<LEDGER NAME="%1" ACTION="Create"><NAME.LIST><NAME>%1</NAME></NAME.LIST>)").arg(tallyText(name))
                   + element("PARENT", parent) + body + "</LEDGER></TALLYMESSAGE>\n";
    }
    // Returned so that a call can stand where an entry's name is needed, as for the rounding in
    // add().
    return name;
}

void TallyFile::add(TallyVoucher voucher)
{
    // Entries have to come to zero. With 10000 in debits and 9998 in credits the rest is 2, and
    // Round Off gets -2. The voucher is a copy, so the caller's entries don't change.
    if (const qint64 rest = voucher.entries.balance())
        voucher.entries.add(ledger(QStringLiteral("Round Off"), QStringLiteral("Indirect Expenses")), -rest);
    const auto entries = voucher.entries.sorted();
    if (entries.isEmpty())
        return;
    // Without a party the first sorted entry takes its place, which is the largest debit. This
    // needs at least one entry, hence the return above.
    const QString date = voucher.date.toString(u"yyyyMMdd"), party = voucher.party.isEmpty() ? entries.front().first : voucher.party;
    const bool isPurchase = voucher.type == u"Purchase";
    m_vouchers += voucherStart(voucher.type) + element("DATE", date) + element("EFFECTIVEDATE", date) + element("VOUCHERTYPENAME", voucher.type)
                + element("VOUCHERNUMBER", voucher.number) + element("REFERENCE", voucher.reference.isEmpty() ? voucher.number : voucher.reference);
    if (isPurchase && !voucher.reference.isEmpty())
        m_vouchers += element("REFERENCEDATE", date);
    m_vouchers += element("PARTYLEDGERNAME", party);
    if (isPurchase || voucher.type == u"Sales") {
        if (!voucher.gstin.isEmpty())
            m_vouchers += element("PARTYNAME", party) + element("PARTYGSTIN", voucher.gstin) + element("GSTREGISTRATIONTYPE", QStringLiteral("Regular"));
        m_vouchers += elementUnlessEmpty("STATENAME", voucher.state.isEmpty() ? m_state : voucher.state) + elementUnlessEmpty("PLACEOFSUPPLY", m_state)
                    + elementUnlessEmpty("CMPGSTIN", m_gstin);
    }
    m_vouchers += element("NARRATION", voucher.narration) + "<PERSISTEDVIEW>Accounting Voucher View</PERSISTEDVIEW>";
    for (const auto &[ledger, paise] : entries) {
        // A debit is marked Yes and has a negative amount, so this test and the one in
        // amountText() have to agree on the sign.
        m_vouchers += "<ALLLEDGERENTRIES.LIST>" + element("LEDGERNAME", ledger) + element("ISDEEMEDPOSITIVE", paise > 0 ? "Yes" : "No")
                    + element("ISPARTYLEDGER", ledger == party ? "Yes" : "No") + element("AMOUNT", amountText(paise)) + "</ALLLEDGERENTRIES.LIST>";
    }
    m_vouchers += "</VOUCHER></TALLYMESSAGE>\n";
}

void TallyFile::addCancelled(const QString &number, QDate date, const QString &narration)
{
    // A cancelled bill keeps its number and date but has no ledger entries, so it moves no money.
    m_vouchers += voucherStart(QStringLiteral("Sales")) + element("DATE", date.toString(u"yyyyMMdd")) + element("VOUCHERTYPENAME", QStringLiteral("Sales"))
                + element("VOUCHERNUMBER", number) + element("NARRATION", narration)
                + "<PERSISTEDVIEW>Accounting Voucher View</PERSISTEDVIEW><ISCANCELLED>Yes</ISCANCELLED></VOUCHER></TALLYMESSAGE>\n";
}

QByteArray TallyFile::xml(const QStringList &comments) const
{
    // XML allows no two hyphens in a row inside a comment. Each hyphen before another gets a
    // space, so "a--b" becomes "a- -b"; the lookahead leaves the second one to be matched in turn,
    // for longer runs.
    static const QRegularExpression endingTheComment(QStringLiteral("-(?=-)"));
    QString text = QStringLiteral("<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n");
    for (const QString &comment : comments)
        text += "<!-- " + QString(comment).replace(endingTheComment, QStringLiteral("- ")) + " -->\n";
    text += "<ENVELOPE>\n<HEADER><TALLYREQUEST>Import Data</TALLYREQUEST></HEADER>\n<BODY><IMPORTDATA>\n"
            "<REQUESTDESC><REPORTNAME>Vouchers</REPORTNAME></REQUESTDESC>\n<REQUESTDATA>\n";
    // Ledgers go before the vouchers that refer to them.
    return (text + m_ledgers + m_vouchers + "</REQUESTDATA>\n</IMPORTDATA></BODY>\n</ENVELOPE>\n").toUtf8();
}
