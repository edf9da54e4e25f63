/*
 * Turns a purchase into the texts that a form edits, and the texts back into a purchase. Each line
 * keeps the PurchaseLine it came from beside its texts, so what can't be typed survives the way
 * there and back. Writing back is lenient and takes an unreadable amount for 0; complaints() is
 * what tells people about it, and it measures the tax and the payment against the total of the
 * purchase that on() makes.
 */
#include "features/purchases/purchase_values.h"
#include "core/money/money.h"
#include "features/data/inventory_item.h"
#include "features/data/supplier.h"
#include <QDateTime>

namespace {

std::optional<QString> unlessBlank(const QString &text)
{
    return text.trimmed().isEmpty() ? std::nullopt : std::optional(text.trimmed());
}

QString amountText(qint64 paise)
{
    return paise > 0 ? paiseText(paise) : QString();
}

qint64 amountIn(const QString &text)
{
    return std::max(0LL, parsePaise(text).value_or(0));
}

QDate dayOf(const std::optional<qint64> &time)
{
    return time ? QDateTime::fromMSecsSinceEpoch(*time).date() : QDate();
}

}

// A cost of 0 is shown as an empty price, and typed() reads an empty price as no cost at all.
LineValues LineValues::of(const PurchaseLine &line)
{
    return {.line = line, .quantity = qtyText(line.qty), .price = amountText(line.unitCost.value_or(0))};
}

LineValues LineValues::of(const InventoryItem &item, double quantity)
{
    return of({.itemId = item.id, .qty = quantity, .unitCost = item.cost != 0 ? std::optional(item.cost) : std::nullopt, .name = item.name, .unit = item.unit});
}

PurchaseLine LineValues::typed() const
{
    PurchaseLine typed = line;
    // Text that is no number gives 0, and a negative quantity is raised to 0.
    typed.qty = std::max(0.0, round3(quantity.trimmed().toDouble()));
    // An empty price removes the cost and a readable one replaces it. An unreadable one leaves the
    // cost that the line had before.
    if (price.trimmed().isEmpty())
        typed.unitCost.reset();
    else if (const auto paise = parsePaise(price))
        typed.unitCost = paise;
    return typed;
}

PurchaseValues PurchaseValues::of(const Purchase &purchase, bool isReceived)
{
    PurchaseValues values{
        .supplierId = purchase.supplierId.value_or(QString()),
        .billNo = purchase.billNo.value_or(QString()),
        .amount = amountText(purchase.amount),
        .tax = amountText(purchase.tax),
        .note = purchase.note.value_or(QString()),
        .expected = dayOf(purchase.expectedAt),
    };
    for (PurchaseLine line : purchase.lines) {
        // Keeps the ordered quantity before anybody types over it: of 10 ordered, typing 8 gives a
        // line with qty 8 and ordered 10. A line that already knows what was ordered keeps that.
        if (isReceived && !line.ordered)
            line.ordered = line.qty;
        values.lines << LineValues::of(line);
    }
    return values;
}

Purchase PurchaseValues::on(Purchase purchase, const Supplier *supplier) const
{
    purchase.lines.clear();
    for (const LineValues &values : lines) {
        const PurchaseLine line = values.typed();
        if (line.qty > 0 || line.ordered.value_or(0) > 0)        // what didn't come at all is still missing
            purchase.lines << line;
    }
    if (!supplierId.isEmpty())
        purchase.supplierId = supplierId;
    if (supplier)
        purchase.supplierName = supplier->name;
    purchase.billNo = unlessBlank(billNo);
    purchase.amount = amountIn(amount);
    purchase.tax = amountIn(tax);
    purchase.note = unlessBlank(note);
    // The form knows the day but not the time, so days are compared: an untouched date keeps its
    // stored time, a changed one becomes the start of its day, and a cleared one is removed.
    if (expected != dayOf(purchase.expectedAt))
        purchase.expectedAt = expected.isValid() ? std::optional(expected.startOfDay().toMSecsSinceEpoch()) : std::nullopt;
    return purchase;
}

// Nothing is returned both when all is paid and when nothing is paid now; paysNow() tells the two
// apart.
std::optional<qint64> PurchaseValues::paid() const
{
    return paysNow() && !paidNow.trimmed().isEmpty() ? std::optional(amountIn(paidNow)) : std::nullopt;
}

QList<std::pair<QString, QString>> PurchaseValues::complaints(const QString &symbol) const
{
    QList<std::pair<QString, QString>> all;
    const std::pair<const char *, QString> amounts[] = {{"amount", amount}, {"tax", tax}, {"paidNow", paysNow() ? paidNow : QString()}};
    // An empty field is fine. The -1 puts unreadable text together with negative amounts.
    for (const auto &[field, text] : amounts)
        if (!text.trimmed().isEmpty() && parsePaise(text).value_or(-1) < 0)
            all.emplaceBack(field, "Enter an amount");
    const qint64 total = on({}, nullptr).total();
    if (amountIn(tax) > total)
        all.emplaceBack("tax", "The GST cannot be more than the bill.");
    if (paid().value_or(0) > total)
        all.emplaceBack("paidNow", "At most the bill, " + formatPaise(total, symbol));
    return all;
}

#include "moc_purchase_values.cpp"
