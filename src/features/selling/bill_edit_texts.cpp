// The edit history in words.
#include "core/money/money.h"
#include "features/billing/bill_edits.h"

namespace {

// One entry of the history: an array with a code at place 0, whose other places mean something
// else for each code. It holds references alone, so it must not outlive the call that makes it.
struct Change {
    const JsonArray &entry;
    const AccountName &accountName;
    const MoneyText &money;

    const Json *at(size_t place) const { return entry.if_contains(place); }
    QString text(size_t place) const { return anyText(at(place)); }
    // What is missing or no whole number counts as 0, which tip() reads as no tip on that side.
    qint64 amount(size_t place) const { return at(place) ? wholeOf(*at(place)).value_or(0) : 0; }
    QString sum(size_t place) const { return money(amount(place)); }
    QString qty(size_t place) const
    {
        const auto number = at(place) ? numberOf(*at(place)) : std::nullopt;
        return number ? qtyText(*number) : QString();
    }
    QString orNone(size_t place) const { return text(place).isEmpty() ? QStringLiteral("none") : text(place); }
    QString payments(size_t place, bool withAmounts) const;

    ChangeText payment() const;
    ChangeText customer() const;
    ChangeText tip() const;
    ChangeText describe() const;
};

QString fromTo(const QString &from, const QString &to)
{
    return from + " → " + to;
}

// Each payment is a pair of account and amount; an element of another shape is left out. One
// payment gives its account's name alone unless amounts are asked for, while a split has them in
// either case, as the names alone wouldn't tell how it was divided.
QString Change::payments(size_t place, bool withAmounts) const
{
    const JsonArray &list = elementsOf(at(place));
    if (list.empty())
        return QStringLiteral("nothing");
    QStringList parts;
    for (const Json &value : list) {
        const JsonArray &payment = elementsOf(&value);
        if (payment.size() != 2 || !payment[1].is_number())
            continue;
        const QString name = accountName(anyText(&payment[0]));
        parts << (withAmounts || list.size() > 1 ? name + ' ' + money(wholeOf(payment[1]).value_or(0)) : name);
    }
    return parts.join(QStringLiteral(" + "));
}

ChangeText Change::payment() const
{
    // Both sides are first written without amounts. Cash 500 that became cash 450 reads "Cash"
    // twice, so both are written again with their sums.
    const bool isSameWay = payments(1, false) == payments(2, false);     // "Cash → Cash" would say nothing
    return {ChangeKind::Changed, "Payment", fromTo(payments(1, isSameWay), payments(2, isSameWay))};
}

ChangeText Change::customer() const
{
    if (text(1).isEmpty())
        return {ChangeKind::Added, "Customer added", text(2)};
    if (text(2).isEmpty())
        return {ChangeKind::Removed, "Customer removed", text(1)};
    return {ChangeKind::Changed, "Customer changed", fromTo(text(1), text(2))};
}

// Places 1 and 2 hold the amounts before and after, 3 and 4 the texts that go with them. With
// equal amounts the texts are what is told; once the amounts differ, the sums alone are.
ChangeText Change::tip() const
{
    if (amount(1) == 0)
        return {ChangeKind::Added, "Tip added", sum(2) + " · " + orNone(4)};
    if (amount(2) == 0)
        return {ChangeKind::Removed, "Tip removed", sum(1)};
    return {ChangeKind::Changed, "Tip", amount(1) == amount(2) ? fromTo(orNone(3), orNone(4)) : fromTo(sum(1), sum(2))};
}

ChangeText Change::describe() const
{
    using enum ChangeKind;
    // For the codes of a dish or an adjustment place 1 is its name. For the others it is the
    // former value, so it is read again there as a sum, a text or a list.
    const QString code = text(0), name = text(1);
    if (code == u"+")
        return {Added, name + " added", qty(2) + " × · " + sum(3)};
    if (code == u"-")
        return {Removed, name + " removed", qty(2) + " × · " + sum(3)};
    if (code == u"q")
        return {Changed, name + " quantity", fromTo(qty(2), qty(3))};
    if (code == u"r")
        return {Changed, name + " price", fromTo(sum(2), sum(3))};
    if (code == u"v")
        return {Changed, name + " options", fromTo(orNone(2), orNone(3))};
    if (code == u"in")
        return {Changed, name + " note", fromTo(orNone(2), orNone(3))};
    if (code == u"a+")
        return {Added, name + " added"};
    if (code == u"a-")
        return {Removed, name + " removed"};
    if (code == u"t")
        return {Changed, "Order type", fromTo(orderTypeLabel(orderTypeFromCode(name)), orderTypeLabel(orderTypeFromCode(text(2))))};
    if (code == u"cu")
        return customer();
    if (code == u"nt")
        return {Changed, "Bill note", fromTo(orNone(1), orNone(2))};
    if (code == u"p")
        return payment();
    if (code == u"tt")
        return {Changed, "Total", fromTo(sum(1), sum(2))};
    if (code == u"tp")
        return tip();
    // An entry with a code that isn't known here still gets a row, instead of being lost from the
    // history.
    return {Changed, "Other changes"};
}

}

ChangeText describeChange(const JsonArray &change, const AccountName &accountName, const MoneyText &money)
{
    return Change{change, accountName, money}.describe();
}
