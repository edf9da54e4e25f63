/*
 * Builds two reports from the same list of bills: one of cancelled and edited bills, one of
 * discounts. Each walks the bills once, adding rows to its sheets while maps gather amounts by
 * person or label. largestFirst() then puts a map in order for a headline or a summary sheet.
 * Totals are added only after the last row, and not to a sheet without rows.
 */
#include "features/exports/audit_sheets.h"
#include "core/money/money.h"
#include "features/billing/bill_edits.h"
#include "features/exports/sheet_cells.h"
#include <algorithm>

namespace {

// Of what is counted by name: the largest first, and by name where that is equal.
QList<std::pair<QString, qint64>> largestFirst(const QMap<QString, qint64> &amounts)
{
    QList<std::pair<QString, qint64>> all(amounts.constKeyValueBegin(), amounts.constKeyValueEnd());
    // The amount is negated so that one ascending sort does both: B 5, A 2, C 2 comes out in that
    // order, with A before C by name.
    std::ranges::sort(all, {}, [](const auto &row) { return std::pair(-row.second, row.first); });
    return all;
}

void addEdits(XlsxSheet &sheet, const Bill &bill, const ExportContext &context)
{
    const auto account = [&context](const QString &id) { return context.account(id); };
    const auto money = [&context](qint64 paise) { return context.money(paise); };
    const auto add = [&](std::optional<qint64> at, const std::optional<Actor> &by, const QString &change, const std::optional<QString> &detail) {
        // The total is the bill's present one, so it is the same on every row of a bill edited
        // several times.
        sheet.add({bill.number, dmyText(int(bill.businessDay)), momentAt(at), nameOf(by), change, textCell(detail), rupees(bill.total)});
    };
    for (const BillEdit &edit : bill.edits)
        for (const JsonArray &change : edit.changes) {
            const ChangeText text = describeChange(change, account, money);
            add(edit.at, edit.actor, text.title, text.detail);
        }
    // A bill can have a count but no recorded edits. It then gets one row, such as "Edited 3×",
    // with the time and person of editedAt and editedBy.
    if (bill.edits.isEmpty())
        add(bill.editedAt, bill.editedBy, QStringLiteral("Edited %1×").arg(bill.editCount), {});
}

QString labelOf(const BillAdjust &adjust)
{
    // A name of nothing but spaces counts as none, and the label then comes from the source.
    if (const QString name = adjust.name.trimmed(); !name.isEmpty())
        return name;
    switch (adjust.source) {
    case AdjustSource::Offer: return QStringLiteral("Offer");
    case AdjustSource::Points: return QStringLiteral("Loyalty points");
    // An unnamed discount of 10 percent becomes "Discount 10%", one of a fixed amount plain
    // "Discount".
    default: return adjust.percent ? "Discount " + numberText(adjust.value) + '%' : QStringLiteral("Discount");
    }
}

}

ReportDoc cancelledReport(const QList<Bill> &bills, const ExportContext &context)
{
    XlsxSheet cancelled{.name = "Cancelled bills",
                        .columns = {"Invoice", "Bill date", "Billed at", "Cancelled at", "Amount", "Cancelled by", "Reason", "Billed by", "Customer"}};
    XlsxSheet edited{.name = "Edited bills", .columns = {"Invoice", "Bill date", "Edited at", "Edited by", "Change", "Detail", "Total now"}};
    QMap<QString, qint64> cancels;
    qint64 value = 0, edits = 0;
    for (const Bill &bill : bills) {
        // Tested before the status, so a bill both edited and cancelled appears on both sheets.
        if (bill.editCount > 0) {
            ++edits;
            addEdits(edited, bill, context);
        }
        if (bill.status != BillStatus::Voided)
            continue;
        const QString by = nameOf(bill.voidedBy);
        cancelled.add({bill.number, dmyText(int(bill.businessDay)), timeAt(bill.createdAt), momentAt(bill.voidedAt), rupees(bill.total), by,
                       textCell(bill.voidReason), nameOf(bill.billedBy), nameOf(bill.customer)});
        // "Unknown" is used only for this count; the row above keeps the empty name.
        ++cancels[by.isEmpty() ? QStringLiteral("Unknown") : by];
        value += bill.total;
    }
    if (!cancelled.rows.isEmpty())
        cancelled.addTotals({4});
    ReportDoc doc{.kind = ReportKind::Cancelled,
                  .sheets = {cancelled, edited},
                  .headline = {{"Cancelled", QString::number(cancelled.rows.size())},
                               {"Cancelled value", context.money(value)},
                               {"Edited bills", QString::number(edits)}}};
    if (!cancels.isEmpty()) {
        // front() needs an entry, which the test above ensures. On a tie the name that sorts first
        // is shown.
        const auto [name, count] = largestFirst(cancels).front();
        doc.headline << std::pair(QStringLiteral("Most cancels"), QStringLiteral("%1 (%2)").arg(name, QString::number(count)));
    }
    return doc;
}

ReportDoc discountsReport(const QList<Bill> &bills, const SalesSummary &sales, const ExportContext &context)
{
    XlsxSheet discounted{.name = "Discounted bills",
                         .columns = {"Invoice", "Date", "Offer / discount", "Subtotal", "Discount", "Discount %", "Total", "Customer", "Billed by"},
                         .formats = {{5, XlsxFormat::Percent}}};
    QMap<QString, qint64> given, times;
    for (const Bill &bill : bills) {
        // A bill that does not count gets empty totals, whose discount of 0 drops it on the next
        // line.
        const BillTotals totals = counts(bill) ? computeTotals(bill.lines, bill.adjusts, Rounding::Off) : BillTotals();
        if (totals.discount == 0)
            continue;
        QStringList labels;
        for (qsizetype i = 0; i < bill.adjusts.size(); ++i) {
            // adjustAmounts is read by the same index as bill.adjusts, so both must keep the same
            // order.
            const qint64 amount = totals.adjustAmounts[size_t(i)];
            // Charges stand in the same list as discounts but give nothing away, so they get no
            // label.
            if (bill.adjusts[i].source == AdjustSource::Charge || amount == 0)
                continue;
            labels << labelOf(bill.adjusts[i]);
            // The label is the key: offers of the same name share one row, while unnamed discounts
            // of 5% and 10% get one each.
            given[labels.back()] += amount;
            ++times[labels.back()];
        }
        discounted.add({bill.number, dmyText(int(bill.businessDay)), labels.join(QStringLiteral(", ")), rupees(totals.subtotal), rupees(totals.discount),
                        percentIn(totals.discount, totals.subtotal), rupees(bill.total), nameOf(bill.customer), nameOf(bill.billedBy)});
    }
    XlsxSheet byOffer{.name = "By offer", .columns = {"Offer / discount", "Bills", "Given away"}};
    for (const auto &[label, amount] : largestFirst(given))
        byOffer.add({label, times[label], rupees(amount)});
    if (!discounted.rows.isEmpty()) {
        byOffer.addTotals({2});
        // Subtotal, Discount and Total are summed. Column 5 is left out, as percentages of
        // different bills do not add up.
        discounted.addTotals({3, 4, 6});
    }
    // The amount given away comes from the sales summary, not from adding up the rows here.
    return {.kind = ReportKind::Discounts,
            .sheets = {byOffer, discounted},
            .headline = {{"Given away", context.money(sales.discounts)},
                         {"Bills with a discount", QStringLiteral("%1 of %2").arg(discounted.rows.size()).arg(sales.bills)},
                         {"Of item sales", QString::number(percentIn(sales.discounts, sales.subtotal), 'f', 1) + '%'}}};
}
