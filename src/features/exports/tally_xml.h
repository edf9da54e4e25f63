#pragma once
// The period's books as a file that TallyPrime imports: the ledgers that it needs, then the vouchers, each of which balances.
#include "features/exports/export_context.h"

enum class TallyMode { Bills, Days };        // a voucher for each bill, or one for all bills of a day but those to businesses

QByteArray buildTallyXml(QList<Bill> bills, const ExportContext &context, TallyMode mode, bool withPurchases);

// What is sold to whom at which rate goes to a ledger of its own.
struct HsnPart {
    QString code;
    double rate = 0;                         // percent
    qint64 taxable = 0;
    bool operator==(const HsnPart &) const = default;
};
QList<HsnPart> hsnSplit(const Bill &bill, const ExportContext &context);   // adds up to what the bill is taxed on, to the paisa
