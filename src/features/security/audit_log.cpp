/*
 * Turns the JSON of noted acts into rows and the rows into English text for display.
 * AuditRow::fromJson() takes out the common fields and keeps the rest as details, which
 * auditAmount() and auditDetails() read later, depending on the act. The small readers at the top
 * answer a missing or mistyped member with nothing, an empty text or zero, so an odd entry loses a
 * piece of its text and the rest still reads.
 */
#include "features/security/audit_log.h"
#include "core/money/money.h"
#include <QDateTime>
#include <QHash>

namespace {

// Short lists in the details are read by position. A list that ends too early and a member that
// isn't a string both give an empty text.
QString textIn(const JsonArray &list, size_t place)
{
    const Json *member = place < list.size() ? &list[place] : nullptr;
    return member && member->is_string() ? QString::fromUtf8(member->get_string().data(), qsizetype(member->get_string().size())) : QString();
}

// Null stands for a missing key as well as for a member that isn't a list, so callers need a
// single test.
const JsonArray *listIn(const JsonObject &details, const char *key)
{
    const Json *member = details.if_contains(key);
    return member ? member->if_array() : nullptr;
}

std::optional<double> numberIn(const Json &value)
{
    return value.is_number() ? std::optional(value.to_number<double>()) : std::nullopt;
}

QString moneyIn(const JsonObject &details, const char *key, const QString &symbol)
{
    return formatPaise(wholeAt(details, key).value_or(0), symbol);
}

QString discountsIn(const JsonObject &details, const QString &symbol)
{
    QStringList parts;
    const JsonArray *discounts = listIn(details, "disc");
    // Without a list the loop runs over an empty one, and the result is an empty text.
    for (const Json &member : discounts ? *discounts : JsonArray()) {
        const JsonArray *discount = member.if_array();
        if (!discount)
            continue;
        const double value = discount->size() > 1 ? numberIn((*discount)[1]).value_or(0) : 0;
        // A discount is a kind, a value and perhaps a name. The kind "p" makes the value a
        // percentage; any other kind makes it an amount in paise, cut to a whole number. So ["p",
        // 10, "Regulars"] reads as ten percent, followed by the name.
        QString part = textIn(*discount, 0) == u"p" ? numberText(value) + '%' : formatPaise(qint64(value), symbol);
        if (const QString name = textIn(*discount, 2); !name.isEmpty())
            part += ' ' + name;
        parts << part;
    }
    return parts.join(", ");
}

QString itemsIn(const JsonArray &items)
{
    QStringList parts;
    for (const Json &member : items) {
        const JsonArray *item = member.if_array();
        // An item is exactly a name and a quantity; anything else is left out, not shown in part.
        if (!item || item->size() != 2)
            continue;
        const auto quantity = numberIn((*item)[1]);
        // A quantity may also come as text and is then shown as it is: ["Dosa", "half"] gives
        // "half × Dosa".
        parts << (quantity ? qtyText(*quantity) : textIn(*item, 1)) + " × " + textIn(*item, 0);
    }
    return parts.join(", ");
}

}

std::optional<AuditRow> AuditRow::fromJson(const JsonObject &json)
{
    // The time is the one member a row can't do without. The others may be missing and become
    // empty, so callers have to cope with a row without name or act.
    const auto at = wholeAt(json, "at");
    if (!at)
        return std::nullopt;
    const JsonArray *by = listIn(json, "by");
    // In "by" the name stands at place 1 and the role at place 2; approvedBy() reads the name in
    // "ap" from place 1, too.
    return AuditRow{.at = *at, .name = by ? textIn(*by, 1) : QString(), .role = by ? textIn(*by, 2) : QString(),
                    .act = textAt(json, "act").value_or(QString()), .ref = textAt(json, "ref").value_or(QString()), .details = groupAt(json, "d")};
}

QString AuditRow::title() const
{
    static const QHash<QString, QString> titles = {
        {"bill.void", "Bill cancelled"}, {"bill.edit", "Saved bill edited"}, {"bill.discount", "Discount given"},
        {"table.cancel", "Table order cancelled"}, {"table.items", "Table items cancelled"}, {"day.close", "Day closed"}};
    // An act that isn't in the table is shown by its own code, so a new kind still gets a title.
    return titles.value(act, act);
}

QString AuditRow::approvedBy() const
{
    const JsonArray *approver = listIn(details, "ap");
    return approver ? textIn(*approver, 1) : QString();
}

QString auditWhen(qint64 milliseconds)
{
    return QDateTime::fromMSecsSinceEpoch(milliseconds).toString("dd/MM/yyyy HH:mm");
}

QString auditWho(const AuditRow &row)
{
    return row.name + " (" + row.role + ')';
}

QString auditAmount(const AuditRow &row, const QString &symbol)
{
    if (row.act == u"bill.edit")
        return moneyIn(row.details, "from", symbol) + " → " + moneyIn(row.details, "to", symbol);
    if (row.act == u"day.close")
        return QString::number(wholeAt(row.details, "n").value_or(0)) + " bills · " + moneyIn(row.details, "net", symbol);
    // This asks whether the amount is there, not whether it is above zero: an "amt" of 0 still
    // gets its text, and a row without one gets an empty text.
    return wholeAt(row.details, "amt") ? "Items worth " + moneyIn(row.details, "amt", symbol) : QString();
}

QStringList auditDetails(const AuditRow &row, const QString &symbol)
{
    QStringList details;
    if (row.act == u"bill.discount")
        details << discountsIn(row.details, symbol);
    if (const JsonArray *items = listIn(row.details, "ls"); items && row.act == u"table.items")
        details << itemsIn(*items);
    // The words carry the sign and the amount is shown without it: a "diff" of -500 reads "Cash
    // short by" and 500 paise. Zero gets a line of its own, while a missing "diff" gets none.
    if (const auto off = wholeAt(row.details, "diff"); off && row.act == u"day.close")
        details << (*off == 0 ? QStringLiteral("Cash matched") : (*off > 0 ? "Cash over by " : "Cash short by ") + formatPaise(std::abs(*off), symbol));
    // Here zero adds no line, unlike the difference above: an opening that equals what was left
    // needs no mention.
    if (const auto more = wholeAt(row.details, "op"); more && *more != 0 && row.act == u"day.close")
        details << "Opened with " + formatPaise(std::abs(*more), symbol) + (*more > 0 ? " more" : " less") + " than was left";
    // From here on the lines don't depend on the act; each appears when its member is there.
    if (const auto reason = textAt(row.details, "rs"))
        details << "Reason: " + *reason;
    if (const auto doer = textAt(row.details, "of"))
        details << "By " + *doer + ", whose device was offline";
    if (const QString approver = row.approvedBy(); !approver.isEmpty())
        details << "Approved by " + approver;
    return details;
}
