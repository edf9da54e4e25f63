/*
 * Turns a table's KOTs into the maps that its cards show. One function forms a dish, one the card
 * around its dishes, and the last takes the dishes of a bill or of a part of it, groups them under
 * their KOTs and adds up a summary. Amounts are summed as integers and formatted last.
 */
#include "pages/tables/kot_values.h"
#include "core/money/money.h"
#include "features/orders/bill_texts.h"
#include <cmath>
#include <ranges>

namespace {

QString counted(qint64 count, const QString &what)
{
    return QString::number(count) + ' ' + what + (count == 1 ? "" : "s");
}

}

QVariantMap kotLineValues(const BillLine &line, const QString &amount)
{
    return {{"lineId", line.id}, {"quantity", qtyText(line.qty) + line.unit.value_or(QStringLiteral("×"))}, {"name", line.name}, {"amount", amount},
            {"variant", line.variant.value_or(QString())}, {"note", line.note.value_or(QString())}};
}

QVariantMap kotValues(const Kot &kot, const QString &amount, const QVariantList &lines)
{
    const QString number = "KOT #" + QString::number(kot.no);
    // Empty entries are dropped before joining, so a missing name or a KOT not from QR leaves no
    // stray separator.
    QStringList detail{billTime(kot.at), kot.by.name, kot.fromQr ? "QR order" : ""};
    detail.removeAll(QString());
    return {{"icon", kot.addedToBill ? "receipt" : kot.takeaway ? "takeaway" : kot.fromQr ? "qr" : "kitchen"},
            {"title", kot.addedToBill ? "Added to bill" : kot.takeaway ? number + QStringLiteral(" · Takeaway") : number},
            {"detail", detail.join(QStringLiteral(" · "))}, {"amount", amount}, {"note", kot.note.value_or(QString())}, {"lines", lines}};
}

QVariantMap billedKots(const RunOrder &order, const std::optional<QList<BillLine>> &lines, const QString &symbol)
{
    const QList<BillLine> billed = lines.value_or(order.unbilledLines());
    qint64 items = 0, sum = 0;
    for (const BillLine &line : billed) {
        // A whole quantity counts as that many items, a fractional one as a single item: 3 and 0.5
        // give 4.
        items += line.qty == std::trunc(line.qty) ? qint64(line.qty) : 1;
        sum += line.amount();
    }
    QVariantList batches;
    for (const Kot &kot : order.kots | std::views::reverse) {
        QVariantList shown;
        qint64 worth = 0;
        for (const BillLine &line : billed) {
            // The KOT only tells which lines belong to it; quantity and amount are those of the
            // billed line.
            if (std::ranges::find(kot.lines, line.id, &BillLine::id) == kot.lines.end())
                continue;
            QVariantMap values = kotLineValues(line, formatPaise(line.amount(), symbol));
            if (!kot.addedToBill)
                values["stage"] = int(order.statusOf(line.id));
            shown << values;
            worth += line.amount();
        }
        // A KOT with none of these dishes gets no card and isn't counted in the summary.
        if (!shown.isEmpty())
            batches << kotValues(kot, formatPaise(worth, symbol), shown);
    }
    const QStringList summary{counted(batches.size(), "KOT"), counted(items, "item"), formatPaise(sum, symbol)};
    return {{"summary", summary.join(QStringLiteral(" · "))}, {"batches", batches}};
}
