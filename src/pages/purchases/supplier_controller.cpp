/*
 * Works out what the page of one supplier shows and runs the actions on the account. The getters
 * keep nothing: each computes its answer afresh from the followed records, with the balance taken
 * from the supplier and the open bills from the purchases. Only the statement is stored, in
 * m_rows, which update() refills from m_history. act() and openEntry() launch coroutines that hold
 * the page by QPointer, as it can be closed while a sheet is open.
 */
#include "pages/purchases/supplier_controller.h"
#include "core/business_day.h"
#include "core/chat_link.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/data/live_records.h"
#include "features/purchases/purchase_texts.h"
#include "pages/customers/reverse_entry.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/links.h"
#include "pages/dialogs/message_customer.h"
#include "pages/purchases/supplier_money_form.h"
#include <QUrl>

using enum SupplierMoneyMode;

namespace {

// Limits the rows of bills() only; billCount() still counts all that were received.
constexpr qsizetype mostBills = 20;

// Empty parts go first, so no separator is left dangling: "Net 15", "" and "GSTIN 27" give "Net 15
// · GSTIN 27".
QString joined(QStringList parts)
{
    parts.removeAll(QString());
    return parts.join(QStringLiteral(" · "));
}

QString iconOf(const MoneyTxn &entry)
{
    switch (entry.type) {
    case TxnType::Expense:  return QStringLiteral("receipt");
    // A transfer can go either way: one that lowers what is owed is money paid out, any other is
    // shown as money coming in.
    case TxnType::Transfer: return supplierTxnOwed(entry) < 0 ? QStringLiteral("moneyOut") : QStringLiteral("moneyIn");
    case TxnType::MoneyIn:
    case TxnType::Reversal: return QStringLiteral("undo");
    default:                return QStringLiteral("adjust");
    }
}

}

SupplierController::SupplierController(QObject *parent) : RestaurantPage(parent)
{
    // The history loads on its own, apart from the records followed in start(), so its changes
    // have to be passed on to update().
    connect(&m_history, &PagedHistory::changed, this, &SupplierController::update);
}

void SupplierController::start()
{
    followRestaurant();
    followMinutes();
    follow(m_suppliers, suppliersProvider(providers(), m_restaurantId));
    follow(m_purchases, purchasesProvider(providers(), m_restaurantId));
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
    follow(m_pending, pendingTxnsProvider(providers(), m_restaurantId));
    follow(m_others, peerTxnsProvider(providers(), m_restaurantId));
    // The supplier's id is handed over as it is now, so it has to be set before start() runs.
    follow(m_lastTold, lastToldProvider(providers(), m_restaurantId, "sup", m_supplierId));
}

void SupplierController::reload(bool syncFirst)
{
    // Without the right to see expenses the statement is never read, whoever calls this.
    if (seesMoney())
        m_history.read(providers().get<RestaurantDataRepository>(), m_restaurantId, m_supplierId, syncFirst);
}

std::optional<Supplier> SupplierController::supplier() const
{
    // Empty until the restaurant is known, too. So whoever gets a supplier from here may
    // dereference restaurant() at once, as moveMoney() does.
    return restaurant() ? supplierWith(*m_suppliers, *restaurant(), m_supplierId) : std::nullopt;
}

SupplierDues SupplierController::dues() const
{
    const auto shown = supplier();
    return shown ? billDues(*shown, *m_purchases) : SupplierDues();
}

QList<Purchase> SupplierController::received() const
{
    QList<Purchase> bills = *m_purchases;
    // Works on a copy, so the followed list stays whole. The order is kept, and bills() relies on
    // it when it takes the first ones.
    bills.removeIf([this](const Purchase &bill) { return !bill.isReceived() || bill.supplierId != m_supplierId; });
    return bills;
}

QString SupplierController::name() const
{
    const auto shown = supplier();
    return shown ? shown->name : QString();
}

QString SupplierController::phone() const
{
    const auto shown = supplier();
    QString digits;
    // Keeps digits and plus signs: "+91 98190-55231" becomes "+919819055231". With fewer than six
    // signs left the result is empty, and ways() then offers neither call nor chat.
    for (const QChar sign : shown ? shown->phone.value_or(QString()) : QString())
        if ((sign >= '0' && sign <= '9') || sign == '+')
            digits += sign;
    return digits.size() >= 6 ? digits : QString();
}

QVariantMap SupplierController::balance() const
{
    const auto shown = supplier();
    if (!shown)
        return {};
    const qint64 overdue = dues().overdue(providers().get<Clock>()->milliseconds());
    const QString gstin = shown->gstin.value_or(QString());
    // A negative balance is an advance, so the value is shown without its sign and the text tells
    // which it is. Zero reads "You owe" but counts as paid.
    return {{"text", shown->balance < 0 ? "Paid in advance" : "You owe"}, {"value", money(std::abs(shown->balance))}, {"late", overdue > 0}, {"paid", shown->balance <= 0},
            {"detail", joined({termsLabel(*shown), overdue > 0 ? money(overdue) + " overdue" : QString(), gstin.isEmpty() ? QString() : "GSTIN " + gstin})}};
}

QVariantList SupplierController::ages() const
{
    const auto shown = supplier();
    if (!shown || shown->balance <= 0)
        return {};
    // One label for each span that duesAgeing() returns, in the same order; a further span there
    // needs a further label here, or the index runs past the end.
    static const QString spans[] = {QStringLiteral("0–30 days"), QStringLiteral("31–60"), QStringLiteral("61–90"), QStringLiteral("90+")};
    const qint64 now = providers().get<Clock>()->milliseconds();
    const bool isLate = dues().overdue(now) > 0;
    const auto ages = duesAgeing(dues(), now);
    QVariantList all;
    // The first span is never marked late. Once some bill is overdue, all the older spans are,
    // even those at zero, which "none" tells apart.
    for (size_t i = 0; i < ages.size(); ++i)
        all << QVariantMap{{"text", spans[i]}, {"value", money(ages[i])}, {"none", ages[i] == 0}, {"late", isLate && i > 0}};
    return all;
}

QVariantList SupplierController::ways() const
{
    QVariantList all;
    if (!phone().isEmpty())
        all << QVariantMap{{"value", "call"}, {"icon", "phone"}, {"text", "Call"}} << QVariantMap{{"value", "chat"}, {"icon", "chat"}, {"text", "WhatsApp"}};
    if (can("stock"))
        all << QVariantMap{{"value", "order"}, {"icon", "cart"}, {"text", "New order"}};
    return all;
}

QVariantList SupplierController::actions() const
{
    QVariantList all;
    if (can("expenses"))
        all << QVariantMap{{"value", "debit"}, {"icon", "undo"}, {"text", "Debit note"}};
    if (can("accounts"))
        all << QVariantMap{{"value", "dues"}, {"icon", "add"}, {"text", "Add to dues"}};
    // Money can only come back when the supplier holds an advance, hence the negative balance.
    if (const auto shown = supplier(); shown && shown->balance < 0 && can("accounts"))
        all << QVariantMap{{"value", "refund"}, {"icon", "moneyIn"}, {"text", "Money back"}};
    return all;
}

QVariantMap SupplierController::billRow(const Purchase &bill, const QString &detail, qint64 amount, bool late) const
{
    const QString number = bill.billNo.value_or(QString());
    return {{"purchaseKey", bill.key}, {"text", joined({shortDate(bill.arrivedAt()), number.isEmpty() ? QString() : "Bill " + number})}, {"detail", detail}, {"amount", money(amount)}, {"late", late}};
}

QVariantList SupplierController::openBills() const
{
    const qint64 now = providers().get<Clock>()->milliseconds();
    const SupplierDues owed = dues();
    QVariantList all;
    // The part of the dues that no bill here accounts for. It has no purchase to open, so its key
    // is empty, and it is always marked late.
    if (owed.untied > 0)
        all << QVariantMap{{"purchaseKey", QString()}, {"text", "Older dues"}, {"detail", "Opening balance and bills not on this device"}, {"amount", money(owed.untied)}, {"late", true}};
    // Goes through the bills in the reverse of the order billDues() gives. The amount is what is
    // left: with 6020 open on a bill of 10000 the row shows 6020, and "of 10000" in its detail.
    for (auto open = owed.bills.rbegin(); open != owed.bills.rend(); ++open) {
        const Purchase &bill = open->bill;
        const bool late = bill.isOverdue(now);
        const QString due = bill.dueAt ? (late ? "Was due " : "Due ") + shortDate(*bill.dueAt) : QString();
        all << billRow(bill, joined({due, "of " + money(bill.total())}), open->left, late);
    }
    return all;
}

QVariantList SupplierController::bills() const
{
    QVariantList all;
    for (const Purchase &bill : received().mid(0, mostBills))
        all << billRow(bill, QStringLiteral("%1 item%2").arg(bill.lines.size()).arg(QLatin1String(bill.lines.size() == 1 ? "" : "s")), bill.total(), false);
    return all;
}

QString SupplierController::details() const
{
    const auto shown = supplier();
    if (!shown || !(shown->contactPerson || shown->address || shown->note))
        return {};
    QStringList lines;
    // A field that is missing or empty adds no line, so the text has no gaps.
    const auto add = [&lines](const char *label, const std::optional<QString> &text) {
        if (text && !text->isEmpty())
            lines << label + *text;
    };
    add("Contact: ", shown->contactPerson);
    add("", shown->email);
    add("UPI: ", shown->upi);
    add("", shown->address);
    add("", shown->note);
    return lines.join('\n');
}

QString SupplierController::payLabel() const
{
    const auto shown = supplier();
    return shown && shown->balance > 0 ? "Pay " + money(shown->balance) : QStringLiteral("Pay supplier");
}

QString SupplierController::whyEmpty() const
{
    // Says nothing while entries load or after an error, since an empty list proves nothing then.
    return m_rows.rows().empty() && !m_history.isLoading() && m_history.error().isEmpty() ? QStringLiteral("No entries yet.") : QString();
}

void SupplierController::update()
{
    // seesMoney() is asked first, so m_hasRead stays false without the right, and the first read
    // takes place once the right is there. The flag is set before reload(), so an update() caused
    // by that read does not count as the first again.
    const bool isFirst = seesMoney() && !std::exchange(m_hasRead, true);
    // notice() stands left of the || so that it sees the records on every update, the first
    // included. Only the first read syncs beforehand. Until m_lastTold is ready it is passed as
    // absent, not as a number.
    if (m_history.notice(*m_pending, m_lastTold.isReady() ? std::optional(*m_lastTold) : std::nullopt, *m_others) || isFirst)
        reload(isFirst);
    // Cut from the start of a note, as the page already names the supplier: "Purchase · Supplier ·
    // Bill 12" becomes "Bill 12".
    const QString ofThem = "Purchase · " + name() + " · ";           // what is said of all their bills
    const auto describe = [this, ofThem](const MoneyTxn &entry) {
        const qint64 owed = supplierTxnOwed(entry);
        const QString sign = owed > 0 ? QStringLiteral("+") : owed < 0 ? QStringLiteral("−") : QString();
        // The note of a reversal is left out of its row; look() still shows it.
        const QString written = entry.type == TxnType::Reversal ? QString() : entry.note.value_or(QString());
        return QVariantMap{{"title", supplierTxnTitle(entry, *m_accounts)}, {"detail", written.startsWith(ofThem) ? written.mid(ofThem.size()) : written},
                           {"amount", sign + money(std::abs(owed))}, {"sign", owed < 0 ? -1 : 0}, {"icon", iconOf(entry)}};
    };
    m_rows.show(statementRows(m_history.waiting(), m_history.sent(), m_history.reversed(), providers().get<Clock>()->now().date(), describe));
    RestaurantPage::update();
}

void SupplierController::act(const QString &action)
{
    if (action == u"order")
        emit orderWanted();
    else if (action == u"call")
        openOrSay(this, QUrl("tel:" + phone()));
    else if (action == u"chat")
        openOrSay(this, chatLink(chatNumberOf(this, phone()).value_or(phone().remove('+')), {}));
    else
        launch(moveMoney(this, action == u"debit" ? DebitNote : action == u"dues" ? AddDues : action == u"refund" ? Refund : Pay));
}

Task<> SupplierController::moveMoney(QPointer<SupplierController> self, SupplierMoneyMode mode)
{
    const auto shown = self->supplier();
    if (!shown)
        co_return;
    // The page may be gone when the sheet is answered, so self is checked again before the reload.
    // That one syncs first.
    if (co_await askForm<bool>(self, "SupplierMoneySheet", new SupplierMoneyForm(*self->restaurant(), *shown, mode, self->dues())) && self)
        self->reload(true);
}

void SupplierController::openEntry(const QString &id)
{
    // An id that the history does not know does nothing. The entry is passed by value, so the
    // coroutine has its own copy however the history changes meanwhile.
    if (const auto entry = m_history.entryWith(id))
        launch(look(this, *entry));
}

Task<> SupplierController::look(QPointer<SupplierController> self, MoneyTxn entry)
{
    if (!self->restaurant())
        co_return;
    const QString title = supplierTxnTitle(entry, *self->m_accounts);
    // Reversing takes both the right to the accounts and an entry that the history lets go back.
    // Otherwise the entry is only shown, with day, time, author and note, and the answer to that
    // dialog is not used.
    if (!self->can("accounts") || !self->m_history.canReverse(entry)) {
        const QDateTime time = QDateTime::fromMSecsSinceEpoch(entry.at);
        const QString by = entry.by ? "by " + *entry.by : QString(), when = dayLabel(time.date(), self->providers().get<Clock>()->now().date());
        const Confirmation told{.title = title, .message = joined({when, QLocale::c().toString(time, QStringLiteral("h:mm ap")), by, entry.note.value_or(QString())}), .confirmLabel = "OK", .cancel = {}};
        co_await askToConfirm(self, told);
        co_return;
    }
    // The title tells what kind of entry it is, so the amount is given without its sign.
    const QString message = title + QStringLiteral(" · ") + self->money(std::abs(supplierTxnOwed(entry))) + ". An opposite entry is added and the balance goes back.";
    co_await reverseEntry(&self->m_history, *self->restaurant(), entry, message);
}

TILLORA_QML_TYPE("Tillora.Pages", SupplierController)
#include "moc_supplier_controller.cpp"
