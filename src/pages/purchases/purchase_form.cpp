/*
 * Backs the form that writes a purchase order, enters a supplier's bill or receives an order into
 * stock. start() follows the live records, and update() builds the draft from them once, as soon
 * as the restaurant, purchases, suppliers and items are there. The edits made here change m_draft
 * and then call update(), which rebuilds the rows, while the text getters work from the draft
 * whenever they are asked. maySave() and check() say what stands in the way of saving; store()
 * then makes a Purchase of the draft and hands it to receivePurchase for a bill or to saveOrder
 * for an order.
 */
#include "pages/purchases/purchase_form.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/data/live_records.h"
#include "features/purchases/purchase_commands.h"
#include "features/purchases/purchase_texts.h"
#include "pages/dialogs/day_dialogs.h"
#include "pages/purchases/supplier_form.h"
#include "pages/widgets/account_choices.h"
#include <QUuid>

// By how many rows a call of showLines() may lengthen the list.
static constexpr qsizetype linesAtOnce = 5;

static QString paidText(const QString &amount, const QString &account)
{
    return amount + " paid from " + account;
}

void PurchaseForm::start()
{
    // Made here and not in typed(), which runs several times for one save and would give the same
    // new purchase a different key at each call.
    m_newKey = QUuid::createUuid().toString(QUuid::WithoutBraces);
    followRestaurant();
    followMinutes();                         // it says when the bill is due
    follow(m_purchases, purchasesProvider(providers(), m_restaurantId));
    follow(m_suppliers, suppliersProvider(providers(), m_restaurantId));
    follow(m_items, inventoryProvider(providers(), m_restaurantId));
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
}

// The pointer leads into the live list, so it holds only until that list changes; what must last
// longer is copied, as update() does with m_purchase. An empty key gives null.
const Purchase *PurchaseForm::purchaseWith(const QString &key) const
{
    const auto found = std::ranges::find(*m_purchases, key, &Purchase::key);
    return key.isEmpty() || found == m_purchases->end() ? nullptr : &*found;
}

// Looked up afresh at each call, so a changed name or balance shows at once. There is nobody until
// the restaurant has loaded.
std::optional<Supplier> PurchaseForm::supplier() const
{
    return restaurant() ? supplierWith(*m_suppliers, *restaurant(), m_draft.supplierId) : std::nullopt;
}

// The sources add up: the purchase itself, then what was short in another one, then the given
// supplier in place of any before, then the low items. m_purchase must be set before the call,
// because receives() depends on it.
PurchaseValues PurchaseForm::firstValues() const
{
    PurchaseValues values = m_purchase ? PurchaseValues::of(*m_purchase, receives()) : PurchaseValues();
    if (const Purchase *before = purchaseWith(m_shortOf))
        for (const PurchaseLine &line : shortOf(*before, *m_purchases))
            values.lines << LineValues::of(line);
    if (!m_supplierId.isEmpty())
        values.supplierId = m_supplierId;
    if (m_fillsLow)
        for (const InventoryItem &item : itemsToOrder(*m_items, *m_purchases))
            values.lines << LineValues::of(item, item.suggestedBuy());
    return values;
}

void PurchaseForm::update()
{
    // m_isOpen lets this happen once; otherwise the next change in the live records would
    // overwrite what has been typed. The accounts are not waited for, since no first value comes
    // from them.
    if (!m_isOpen && restaurant() && m_purchases.isReady() && m_suppliers.isReady() && m_items.isReady()) {
        m_isOpen = true;
        if (const Purchase *purchase = purchaseWith(m_purchaseKey))
            m_purchase = *purchase;
        m_draft = m_opened = firstValues();
    }
    // Another supplier with days of credit puts the payment back to "pay later", which is what an
    // empty payment means. A supplier without such days leaves it as it is, and so does the brief
    // form. Remembering the id keeps the next update() from clearing an account that was chosen
    // after the supplier.
    if (const auto chosen = supplier(); chosen && chosen->id != m_knownSupplier) {
        m_knownSupplier = chosen->id;
        if (!m_isBrief && chosen->termsDays > 0) {
            // A change the form makes by itself should not count as the user's edit, so the opened
            // values follow it if nothing else was edited. This has to be asked before the draft
            // changes, or the cleared payment would itself look unsaved.
            if (!isUnsaved())
                m_opened.payment.clear();
            m_draft.payment.clear();
        }
    }
    showLines();
    FormOf::update();
}

// Of hundreds that are low the first ones are there at once, and the others while somebody looks at these.
void PurchaseForm::showLines()
{
    std::vector<PurchaseLineRow> rows;
    // Counted from the rows that show now, so the list grows from call to call: 12 lines appear as
    // 5, then 10, then 12. A call that comes from typing lengthens it too.
    const qsizetype most = qsizetype(m_rows.rows().size()) + linesAtOnce;
    for (const LineValues &values : m_draft.lines.mid(0, most)) {
        const PurchaseLine line = values.typed();
        // Comes from the live stock, not from the line, and may be null; the row then has no stock
        // text and is not marked low.
        const InventoryItem *item = m_items->find(line.itemId);
        const QString missing = QStringLiteral("Ordered %1 %2: %3 short").arg(qtyText(line.ordered.value_or(0)), line.unit, qtyText(line.missing()));
        rows.push_back({.id = line.itemId, .name = line.name, .have = !item ? QString() : item->deleted ? QStringLiteral("Deleted: not added to stock") : "Have " + qtyText(item->qty) + ' ' + item->unit, .quantity = values.quantity,
                        .unit = line.unit, .price = values.price, .amount = line.amount() > 0 ? money(line.amount()) : QString(),
                        .missing = receives() && line.missing() > 0 ? missing : QString(), .low = item && !item->deleted && item->isLow()});
    }
    m_rows.show(std::move(rows));
    // Starting a timer that already runs just restarts it, so several updates in a row leave one
    // timer.
    if (m_draft.lines.size() > most)
        m_others.start(16, this);
}

void PurchaseForm::timerEvent(QTimerEvent *)
{
    // A QBasicTimer repeats until it is stopped. It is stopped first because showLines() starts it
    // again if lines remain; stopping it afterwards would end the filling early.
    m_others.stop();
    showLines();
}

// The fallback serves a new purchase, one without a number, and the brief form, which shows no
// order numbers.
QString PurchaseForm::labelOr(const char *otherwise) const
{
    const QString label = m_purchase && !m_isBrief ? m_purchase->poLabel() : QString();
    return label.isEmpty() ? QString::fromUtf8(otherwise) : label;
}

QString PurchaseForm::title() const
{
    // Goes by the key and not by m_purchase, so an existing order has the right kind of title
    // before it has loaded: "Edit order" first, then "Edit PO-18".
    if (m_purchaseKey.isEmpty())
        return m_isBill ? QStringLiteral("Supplier bill") : QStringLiteral("Purchase order");
    return (m_isBill ? QStringLiteral("Receive ") : QStringLiteral("Edit ")) + labelOr("order");
}

QString PurchaseForm::hint() const
{
    if (!m_isBill)
        return QStringLiteral("What to order. Prices are optional.");
    return receives() && !m_isBrief ? QStringLiteral("What actually came, and the price per unit on the bill. Less than ordered shows as short.")
                                    : QStringLiteral("Quantity received and the price per unit on the bill. New prices become the items' cost.");
}

QString PurchaseForm::symbol() const
{
    return restaurant() ? currencySymbol(restaurant()->currencyCode()).trimmed() : QString();
}

// A balance above zero is money owed to the supplier; zero or an advance gets no mark.
QVariantList PurchaseForm::suppliers() const
{
    QVariantList all;
    if (restaurant())
        for (const Supplier &supplier : supplierList(*m_suppliers, *restaurant()))
            all << QVariantMap{{"value", supplier.id}, {"text", supplier.name}, {"phone", supplier.phone.value_or(QString())}, {"trailing", supplier.balance > 0 ? "owed" : ""}};
    return all;
}

QString PurchaseForm::subtitle() const
{
    // Taken from the purchase as it was opened, so choosing another supplier in the draft does not
    // change it.
    return m_purchase && restaurant() ? withSupplierNow(*m_purchase, *m_suppliers, *restaurant()).supplierName.value_or(QString()) : QString();
}

QString PurchaseForm::supplierName() const
{
    const auto chosen = supplier();
    return chosen ? chosen->name : QString();
}

QString PurchaseForm::owed() const
{
    const auto chosen = supplier();
    return chosen && chosen->balance > 0 ? "owed " + money(chosen->balance) : QString();
}

QString PurchaseForm::expected() const
{
    return m_draft.expected.isValid() ? shortDate(m_draft.expected.startOfDay().toMSecsSinceEpoch()) : QStringLiteral("Any time");
}

// Lays the draft over the purchase as it was opened, or over a new one with m_newKey and the
// present time. The supplier is passed as a pointer to a local copy, which is gone when this
// returns.
Purchase PurchaseForm::typed() const
{
    const auto chosen = supplier();
    return m_draft.on(m_purchase.value_or(Purchase{.key = m_newKey, .createdAt = providers().get<Clock>()->milliseconds()}), chosen ? &*chosen : nullptr);
}

QString PurchaseForm::total() const
{
    // The lines are all that counts here, so the draft is laid over an empty purchase without a
    // supplier. A total of zero gives no text instead of a zero amount.
    const qint64 total = m_draft.on({}, nullptr).linesTotal();
    return total > 0 ? money(total) : QString();
}

bool PurchaseForm::isShort() const
{
    return receives() && m_draft.on({}, nullptr).hasShortfall();
}

QString PurchaseForm::restHelp() const
{
    return m_draft.keepsRest ? labelOr("The order") + " stays open for what did not come." : QStringLiteral("The order closes with what came.");
}

QString PurchaseForm::linesAmount() const
{
    const qint64 total = m_draft.on({}, nullptr).linesTotal();
    return total > 0 ? paiseText(total) : QString();
}

QString PurchaseForm::billAmount() const
{
    const qint64 total = m_draft.on({}, nullptr).total();
    return total > 0 ? paiseText(total) : QString();
}

QVariantList PurchaseForm::accounts() const
{
    return restaurant() ? accountChoices(payingAccounts(*restaurant(), *m_accounts), {}) : QVariantList();
}

QString PurchaseForm::payment() const
{
    // The due date is worked out from the present time and the supplier's terms, so it moves on
    // while the form stays open.
    if (m_draft.payment.isEmpty()) {
        const auto chosen = supplier();
        return chosen ? QStringLiteral("Pay later · due ") + shortDate(dueDate(providers().get<Clock>()->milliseconds(), chosen->termsDays)) : QStringLiteral("Pay later (choose the supplier)");
    }
    return "Paid from " + accountName();
}

// Falls back to "Cash" whenever the payment is not among the choices, which includes an empty one.
// Callers therefore find out first whether anything is paid at all.
QString PurchaseForm::accountName() const
{
    const QVariantList all = accounts();
    const auto found = std::ranges::find_if(all, [this](const QVariant &account) { return account.toMap().value("value") == m_draft.payment; });
    return found == all.end() ? QStringLiteral("Cash") : found->toMap().value("text").toString();
}

QString PurchaseForm::paying() const
{
    const qint64 total = m_isBill ? m_draft.on({}, nullptr).total() : 0;
    if (total == 0)
        return {};
    // Without an amount of its own the payment covers the whole bill: for a bill of 500, paid() at
    // 200 shows 200, and no value shows 500.
    return m_draft.payment.isEmpty() ? QStringLiteral("Not paid yet") : paidText(money(m_draft.paid().value_or(total)), accountName());
}

// What was ordered of it stays so, however its line came into the list.
void PurchaseForm::add(const InventoryItem &item, double quantity)
{
    LineValues values = LineValues::of(item, quantity);
    // receives() also guarantees that m_purchase is set; otherwise an empty list is walked. If an
    // item ordered at 10 was removed and is added again with 3, its line still says 10 were
    // ordered.
    for (const PurchaseLine &line : receives() ? m_purchase->lines : QList<PurchaseLine>())
        if (line.itemId == item.id)
            values.line.ordered = line.qty;
    m_draft.lines << values;
}

// Asked before an item is added, so that it gets one line; the setters find lines by item and
// would reach just the first of two.
bool PurchaseForm::hasLine(const QString &itemId) const
{
    return std::ranges::any_of(m_draft.lines, [&](const LineValues &values) { return values.line.itemId == itemId; });
}

// Points into m_draft.lines, so it must not be kept once lines are added or removed. Null if the
// item has no line.
LineValues *PurchaseForm::lineOf(const QString &itemId)
{
    const auto found = std::ranges::find_if(m_draft.lines, [&](const LineValues &values) { return values.line.itemId == itemId; });
    return found == m_draft.lines.end() ? nullptr : &*found;
}

void PurchaseForm::setQuantity(const QString &itemId, const QString &text)
{
    // The text is kept as typed and turned into a number later by typed(), so half-written input
    // is not changed under the user's hands. An item without a line is passed over.
    if (LineValues *line = lineOf(itemId))
        line->quantity = text;
    update();
}

void PurchaseForm::setPrice(const QString &itemId, const QString &text)
{
    if (LineValues *line = lineOf(itemId))
        line->price = text;
    update();
}

void PurchaseForm::removeLine(const QString &itemId)
{
    m_draft.lines.removeIf([&](const LineValues &values) { return values.line.itemId == itemId; });
    update();
}

// Serves both lowCount() and addLow(), so the number shown is the number of lines that would be
// added. Removing the line of a low item can bring it back here.
QList<InventoryItem> PurchaseForm::missingLow() const
{
    QList<InventoryItem> low = itemsToOrder(*m_items, *m_purchases, m_purchaseKey);
    low.removeIf([this](const InventoryItem &item) { return hasLine(item.id); });
    return low;
}

void PurchaseForm::addLow()
{
    // The list is made once, before the first line is added, so add() does not disturb the loop.
    for (const InventoryItem &item : missingLow())
        add(item, item.suggestedBuy());
    update();
}

void PurchaseForm::addItem()
{
    launch(askForItem(this));
}

// The items are copied before the wait, because the answer is an index into this very list; the
// live stock may change while the dialog is open.
Task<> PurchaseForm::askForItem(QPointer<PurchaseForm> self)
{
    QList<InventoryItem> items = self->m_items->all();
    items.removeIf([&](const InventoryItem &item) { return item.deleted || self->hasLine(item.id); });
    // The id settles equal names, so their order stays the same from one opening to the next.
    std::ranges::sort(items, {}, [](const InventoryItem &item) { return std::pair(item.name.toLower(), item.id); });
    QList<PickChoice> choices;
    for (const InventoryItem &item : items)
        choices.append({.text = item.name, .trailing = qtyText(item.qty) + ' ' + item.unit});
    const auto picked = co_await askToPick(self, QStringLiteral("Add item"), choices);
    // The form may be gone by the time the dialog answers, so self is tested before it is used
    // again.
    if (!picked || !self)
        co_return;
    const InventoryItem item = items[*picked];
    // Asked again, since the item may have got its line during the wait. Without a suggested
    // amount the line starts at 1.
    if (!self->hasLine(item.id))
        self->add(item, item.suggestedBuy() > 0 ? item.suggestedBuy() : 1);
    self->update();
    emit self->added(item.id);
}

void PurchaseForm::addSupplier()
{
    launch(askForNewSupplier(this));
}

Task<> PurchaseForm::askForNewSupplier(QPointer<PurchaseForm> self)
{
    const auto id = co_await askForSupplier(self.data(), self->m_restaurantId);
    // The name shows as soon as the live suppliers hold this id; until then supplier() finds
    // nobody.
    if (id && self)
        self->set(QStringLiteral("supplierId"), *id);
}

void PurchaseForm::pickDay()
{
    launch(askForExpected(this));
}

Task<> PurchaseForm::askForExpected(QPointer<PurchaseForm> self)
{
    const QDate today = self->providers().get<Clock>()->now().date(), last = today.addDays(180), chosen = self->m_draft.expected;
    // The choice runs from today to 180 days ahead, and a day outside it moves to the nearer end:
    // one from three days ago opens on today. Without a day, tomorrow is shown.
    const QDate shown = chosen.isValid() ? std::clamp(chosen, today, last) : today.addDays(1);       // an order may be late
    const auto day = co_await askForDay(self, {.title = "Deliver by", .selected = shown, .today = today, .first = today, .last = last});
    if (!self)
        co_return;
    // An answer without a day clears the date, which then reads "Any time".
    self->m_draft.expected = day.value_or(QDate());
    self->update();
}

bool PurchaseForm::maySave()
{
    const QList<PurchaseLine> lines = typed().lines;
    // One line above zero is enough, so an item that did not come may stay in the list at 0.
    if (std::ranges::none_of(lines, [](const PurchaseLine &line) { return line.qty > 0; })) {
        showToast(this, QStringLiteral("Add at least one item with a quantity."), ToastKind::Error);
        return false;
    }
    // A bill paid later is owed to somebody, so it needs a supplier. One paid at once does not,
    // and the brief form lets it pass.
    if (m_isBill && !m_isBrief && m_draft.payment.isEmpty() && m_draft.supplierId.isEmpty()) {
        showToast(this, QStringLiteral("Choose the supplier to pay them later."), ToastKind::Error);
        return false;
    }
    return true;
}

PurchaseForm::Errors PurchaseForm::check() const
{
    // Just bills are checked for complaints; an order gives none.
    return m_isBill && restaurant() ? m_draft.complaints(currencySymbol(restaurant()->currencyCode())) : Errors();
}

// The restaurant must have loaded. What the message needs is read into locals before the wait, so
// nothing after it touches the form, whose draft may have changed by then.
Task<QVariant> PurchaseForm::store(PurchaseValues values)
{
    const Purchase purchase = typed();
    const Buyer buyer{.restaurant = *restaurant(), .actor = providers().get<SessionController>()->actor()};
    const QString symbol = currencySymbol(buyer.restaurant.currencyCode()), account = accountName();
    const bool isNumbered = !m_isBrief;
    if (m_isBill) {
        const Receipt receipt{.purchase = purchase, .supplier = supplier(), .paidFrom = values.payment, .paidNow = values.paid(), .keepsRest = values.keepsRest, .opened = m_purchase};
        const Received received = co_await changePurchases(providers(), m_restaurantId, receivePurchase, buyer, receipt);
        // Tells the amount that storing reports as paid, not the one that was typed, and says
        // nothing of money if that is zero.
        co_return receivedMessage(received) + (received.paid > 0 ? " · " + paidText(formatPaise(received.paid, symbol), account) : QString());
    }
    const Purchase saved = co_await changePurchases(providers(), m_restaurantId, saveOrder, buyer, m_purchase, purchase, isNumbered);
    // The number is read from the saved order, because a new one may have had none before: "PO-18
    // saved", or "Purchase order saved" without it.
    co_return (isNumbered && saved.number ? saved.poLabel() : QStringLiteral("Purchase order")) + " saved";
}

void PurchaseForm::stored(const QVariant &message)
{
    showToast(this, message.toString(), ToastKind::Success);
    FormOf::stored(message);
}

TILLORA_QML_TYPE("Tillora.Pages", PurchaseForm)
#include "moc_purchase_form.cpp"
