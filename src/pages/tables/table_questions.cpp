/*
 * Holds the questions asked before an order is changed: whether waiting QR orders and saved items
 * may be dropped, which lines to bill or cancel, and how to edit a KOT. Both forms keep a quantity
 * per line id and work out their texts and button states from it. step() alters that quantity and
 * emits changed, and confirm() emits the answer only when there is something to confirm.
 */
#include "pages/tables/table_questions.h"
#include "core/db/session_database.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/selling/cart_notes.h"
#include "features/selling/kitchen_slips.h"
#include "features/tables/guest_orders.h"
#include "pages/dialogs/dialogs.h"
#include <algorithm>

namespace {

QString nameOf(const BillLine &line)
{
    return line.variant ? line.name + " (" + *line.variant + ')' : line.name;
}

QString withUnit(double quantity, const BillLine &line)
{
    return qtyText(quantity) + line.unit.value_or(QString());
}

// Quantities are doubles, so a difference within sameQuantity counts as none and neither enables a
// button nor shows as a change.
bool isMore(double a, double b) { return a - b > sameQuantity; }

}

Q_DECLARE_METATYPE(KitchenChanges)

Task<bool> mayDropWaiting(const QObject *page, QString restaurantId, RunOrder order, QString freeing, QString action, QString otherwise)
{
    // The page may be destroyed during a co_await, so it is watched through a QPointer and tested
    // again after each wait. A page that is gone counts as a refusal.
    const QPointer<const QObject> here(page);
    if (!here)
        co_return false;
    const auto find = [restaurantId, order](Tx &tx) {
        const QList<QrOrder> all = waitingOrders(tx, restaurantId);
        return std::ranges::any_of(all, [&order](const QrOrder &sent) { return sent.guests && sent.guests->have(order); });
    };
    const bool hasOrdered = co_await providersOf(page).get<SessionDatabase>()->transaction(find);
    const Confirmation ordered{.title = "A QR order is waiting", .message = "These guests have ordered more from their phone, and nobody has accepted it yet. " + freeing + " leaves it out.",
                               .confirmLabel = action, .cancel = "Go back", .danger = true};
    // Asks only when the transaction found a QR order of these guests. Going back here ends it
    // all, before the question about saved items.
    if (!here || (hasOrdered && !co_await askToConfirm(here, ordered)) || !here)
        co_return false;
    const QList<HeldItems> &saved = order.held;
    if (saved.isEmpty())
        co_return true;
    const QString message = QStringLiteral("%1 drops the %2 saved-for-later %3. Send them to the kitchen first if they should be %4.")
                                .arg(freeing).arg(saved.size()).arg(saved.size() == 1 ? "order" : "orders", otherwise);
    const Confirmation question{.title = "Items saved for later", .message = message, .confirmLabel = std::move(action), .cancel = "Go back", .danger = true};
    co_return co_await askToConfirm(here, question) && here;
}

Task<std::optional<QList<BillLine>>> askForLines(const QObject *page, PickLines question)
{
    co_return co_await askForm<QList<BillLine>>(page, "PickLinesDialog", new PickLinesForm(std::move(question)));
}

Task<std::optional<KitchenChanges>> askForKotEdit(const QObject *page, QString title, QList<BillLine> lines, QString symbol, Menu menu, bool printsKots)
{
    co_return co_await askForm<KitchenChanges>(page, "KotEditDialog", new KotEditForm(std::move(title), std::move(lines), std::move(symbol), menu, printsKots));
}

QString PickLinesForm::message() const
{
    if (!cancels())
        return QStringLiteral("Pick what goes on a separate bill. The rest stays on the table.");
    return QStringLiteral("Pick what the customer no longer wants. ")
        + (m_question.printsKots ? QStringLiteral("The kitchen gets a CANCELLED slip for just these.") : QStringLiteral("Tell the kitchen not to make it."));
}

QVariantList PickLinesForm::lines() const
{
    QVariantList lines;
    for (const BillLine &line : m_question.lines) {
        QStringList details;
        if (cancels())
            details << QStringLiteral("KOT #%1").arg(line.kotNo);
        if (m_question.takeaway.contains(line.kotNo))
            details << "Takeaway";
        details << "of " + withUnit(line.qty, line);
        lines << QVariantMap{{"lineId", line.id}, {"text", nameOf(line)}, {"detail", details.join(QStringLiteral(" · "))}};
    }
    return lines;
}

QVariantMap PickLinesForm::picked() const
{
    QVariantMap picked;
    for (const BillLine &line : m_question.lines) {
        // A line nobody has stepped yet reads as 0, so nothing is picked at first.
        const double quantity = m_picked.value(line.id);
        picked[line.id] = QVariantMap{{"text", qtyText(quantity)}, {"less", quantity > 0}, {"more", isMore(line.qty, quantity)}};
    }
    return picked;
}

QList<BillLine> PickLinesForm::chosen() const
{
    QList<BillLine> chosen;
    // Works on a copy of each line, because the quantities in m_question are the upper limits for
    // step() and must stay as they are.
    for (BillLine line : m_question.lines) {
        line.qty = m_picked.value(line.id);
        if (line.qty > 0)
            chosen << line;
    }
    return chosen;
}

QString PickLinesForm::confirmLabel() const
{
    const QList<BillLine> lines = chosen();
    qint64 amount = 0;
    for (const BillLine &line : lines)
        amount += line.amount();
    return lines.isEmpty() ? QStringLiteral("Pick items") : (cancels() ? "Cancel these · " : "Bill these · ") + formatPaise(amount, m_question.symbol);
}

void PickLinesForm::step(const QString &lineId, int by)
{
    // A line with a unit goes in or out as a whole: 0.75 kg steps from 0 to 0.75 and back. Others
    // move by one and stop at the ordered quantity, so 2 of 2.5 goes to 2.5. An unknown id changes
    // no quantity.
    for (const BillLine &line : m_question.lines)
        if (line.id == lineId)
            m_picked[lineId] = std::clamp(round3(m_picked.value(lineId) + by * (line.unit ? line.qty : 1)), 0.0, line.qty);
    emit changed();
}

void PickLinesForm::confirm()
{
    if (canConfirm())
        emit answered(QVariant::fromValue(chosen()));
}

KotEditForm::KotEditForm(QString title, QList<BillLine> lines, QString symbol, const Menu &menu, bool printsKots)
    : m_title(std::move(title)), m_lines(std::move(lines)), m_symbol(std::move(symbol)), m_printsKots(printsKots)
{
    // Editing starts from the ordered quantities, so there is no change to confirm at first. Stock
    // is looked up just once, here, and later menu changes don't reach an open form.
    for (const BillLine &line : m_lines) {
        m_quantities[line.id] = line.qty;
        if (isOutOfStock(line, menu))
            m_outOfStock << line.id;
    }
}

QString KotEditForm::message() const
{
    const KitchenChanges changes = kotEdit(m_lines, m_quantities);
    if (!m_printsKots && !changes.cancelled.isEmpty())
        return QStringLiteral("Tell the kitchen what comes off.");
    // With both kinds of change the two parts are joined into one sentence by "and a".
    QStringList slips;
    if (!changes.cancelled.isEmpty())
        slips << "CANCELLED slip for what comes off";
    if (!changes.added.isEmpty())
        slips << "new KOT for the extra";
    return slips.isEmpty() ? QStringLiteral("Change quantities or take items off. The kitchen gets only what changed, not the whole KOT again.")
                           : "The kitchen gets a " + slips.join(QStringLiteral(" and a ")) + '.';
}

bool KotEditForm::canConfirm() const
{
    return !kotEdit(m_lines, m_quantities).isEmpty();
}

QVariantList KotEditForm::lines() const
{
    QVariantList lines;
    for (const BillLine &line : m_lines)
        lines << QVariantMap{{"lineId", line.id}, {"name", nameOf(line)}};
    return lines;
}

QVariantMap KotEditForm::edited() const
{
    QVariantMap edited;
    for (const BillLine &line : m_lines) {
        const double now = m_quantities[line.id];
        const bool isOff = now < sameQuantity;
        QString change;
        // The order matters: a quantity of 0 is also less than before, but has to read
        // "Cancelled". From 2, going to 3 gives "+1 extra · was 2" and going to 1 gives "1
        // cancelled · was 2". Being out of stock shows only while the quantity is unchanged.
        if (isOff)
            change = QStringLiteral("Cancelled");
        else if (isMore(now, line.qty))
            change = '+' + withUnit(now - line.qty, line) + " extra · was " + withUnit(line.qty, line);
        else if (isMore(line.qty, now))
            change = withUnit(line.qty - now, line) + " cancelled · was " + withUnit(line.qty, line);
        else if (m_outOfStock.contains(line.id))
            change = QStringLiteral("Out of stock");
        // At 1 or below, or with a unit, the next step down takes the line off, so the button says
        // "Cancel item" instead of "Less".
        edited[line.id] = QVariantMap{{"text", withUnit(now, line)}, {"change", change}, {"off", isOff}, {"warns", isMore(line.qty, now)},
                                      {"less", now > 1 && !line.unit ? "Less" : "Cancel item"}, {"isLast", now <= 1 || line.unit}, {"canLess", !isOff},
                                      {"canMore", isMore(mostOf(line), now)}};
    }
    return edited;
}

QString KotEditForm::confirmLabel() const
{
    // Adds up all lines at their edited quantities, not just the difference.
    qint64 amount = 0;
    for (const BillLine &line : m_lines)
        amount += priceFor(m_quantities[line.id], line.price);
    return canConfirm() ? "Save · " + formatPaise(amount, m_symbol) : QStringLiteral("No changes");
}

double KotEditForm::mostOf(const BillLine &line) const
{
    // Lines with a unit or out of stock can be reduced and brought back, but never go above what
    // was ordered.
    return line.unit || m_outOfStock.contains(line.id) ? line.qty : 999;
}

void KotEditForm::step(const QString &lineId, int by)
{
    // With a unit, down means 0 and up means the full ordered quantity. Otherwise one is added or
    // taken within the limits, so 0.5 goes down to 0.
    for (const BillLine &line : m_lines)
        if (line.id == lineId)
            m_quantities[lineId] = line.unit ? (by > 0 ? line.qty : 0) : std::clamp(m_quantities[lineId] + by, 0.0, mostOf(line));
    emit changed();
}

void KotEditForm::confirm()
{
    // The answer holds only what differs from the ordered lines, as worked out by kotEdit(), not
    // the new quantities.
    if (canConfirm())
        emit answered(QVariant::fromValue(kotEdit(m_lines, m_quantities)));
}

TILLORA_QML_TYPE("Tillora.Pages", PickLinesForm)
TILLORA_QML_TYPE("Tillora.Pages", KotEditForm)
#include "moc_table_questions.cpp"
