/*
 * Shows one purchase, an order or a supplier's bill, and carries out what can be done with it.
 * setKey() picks it, and purchase() looks it up anew in the followed list at each call, so texts,
 * dues and buttons go by the present record. next() and actions() hand out codes, which act()
 * turns into a signal or a coroutine. The coroutines that change a purchase write through
 * changePurchases(), and those that ask something first test afterwards that the page is still
 * there.
 */
#include "pages/purchases/purchase_controller.h"
#include "core/clock.h"
#include "core/initials.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/auth/session_controller.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/purchases/purchase_texts.h"
#include "features/purchases/supplier_money.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/message_customer.h"
#include "pages/purchases/stock_back_form.h"
#include "pages/purchases/supplier_money_form.h"

namespace {

// The value comes back as the argument of act(), so a new code needs a branch there too.
QVariantMap action(const char *value, const char *icon, const QString &text, bool danger = false)
{
    return {{"value", value}, {"icon", icon}, {"text", text}, {"danger", danger}};
}

// Counts the entries and not their quantities: 1 gives "1 item", 0 and 2 give "0 items" and "2
// items".
QString takenOut(qsizetype count)
{
    return QStringLiteral("%1 item%2 taken out of stock").arg(count).arg(QLatin1String(count == 1 ? "" : "s"));
}

}

void PurchaseController::start()
{
    followRestaurant();
    // due() compares the due date with the clock, so a bill can become late without any record
    // changing.
    followMinutes();
    follow(m_purchases, purchasesProvider(providers(), m_restaurantId));
    follow(m_suppliers, suppliersProvider(providers(), m_restaurantId));
    follow(m_accounts, moneyAccountsProvider(providers(), m_restaurantId));
}

// Nearly everything shown depends on the key, and no followed record changes with it, so the
// signal has to be sent by hand.
void PurchaseController::setKey(const QString &key)
{
    m_key = key;
    emit changed();
}

QString PurchaseController::title() const
{
    return purchase() && restaurant() ? withSupplierNow(*purchase(), *m_suppliers, *restaurant()).title() : QString();
}

// Null when the list has no purchase with this key. The pointer leads into m_purchases and holds
// only until that list changes, so look it up again after an await and do not keep it.
const Purchase *PurchaseController::purchase() const
{
    const auto found = std::ranges::find(*m_purchases, m_key, &Purchase::key);
    return found == m_purchases->end() ? nullptr : &*found;
}

std::optional<Supplier> PurchaseController::supplier() const
{
    return purchase() && restaurant() ? supplierWith(*m_suppliers, *restaurant(), purchase()->supplierId) : std::nullopt;
}

// Worked out over the whole list of purchases and not this one alone. leftOn() then picks out the
// share of a single bill.
SupplierDues PurchaseController::dues() const
{
    const auto whose = supplier();
    return whose ? billDues(*whose, *m_purchases) : SupplierDues();
}

// Also 0 for a purchase that is not on the supplier's dues, so 0 alone does not mean paid. due()
// tests onSupplierDues() first for that reason.
qint64 PurchaseController::left() const
{
    return purchase() && purchase()->onSupplierDues() ? dues().leftOn(m_key) : 0;
}

// Needs a restaurant, as it is dereferenced untested. The coroutines check for one after their
// last question and before they call this.
Buyer PurchaseController::buyer() const
{
    return {.restaurant = *restaurant(), .actor = providers().get<SessionController>()->actor()};
}

QString PurchaseController::label() const
{
    const QString number = purchase() ? purchase()->poLabel() : QString();
    return number.isEmpty() ? title() : number + QStringLiteral(" · ") + title();
}

QString PurchaseController::initials() const
{
    return initialsOf(title());
}

QString PurchaseController::status() const
{
    return purchase() ? purchaseStatusLine(*purchase(), *m_accounts) : QString();
}

QVariantList PurchaseController::lines() const
{
    QVariantList all;
    if (!purchase())
        return all;
    for (const PurchaseLine &line : purchase()->lines) {
        QStringList detail;
        // The ordered quantity is mentioned only when it differs: 10 ordered and 8 on the line
        // gives "Ordered 10" with the unit, while 10 and 10 gives nothing.
        if (line.ordered && *line.ordered != line.qty)
            detail << "Ordered " + qtyText(*line.ordered) + ' ' + line.unit;
        if (line.missing() > 0)
            detail << qtyText(line.missing()) + " short";
        if (line.returned > 0)
            detail << qtyText(line.returned) + ' ' + line.unit + " sent back";
        // A line without a unit cost gets an empty amount, so that an unknown price does not look
        // like zero.
        all << QVariantMap{{"name", line.name}, {"quantity", qtyText(line.qty)}, {"unit", line.unit}, {"amount", line.unitCost ? money(line.amount()) : QString()},
                           {"detail", detail.join(QStringLiteral(" · "))}, {"short", line.missing() > 0}, {"back", line.returned > 0}};
    }
    return all;
}

QString PurchaseController::total() const
{
    return purchase() && purchase()->total() > 0 ? money(purchase()->total()) : QString();
}

// Empty for a purchase that is not on the supplier's dues. For a total of 1000 with 400 left it
// says "To pay", 400 and "of" 1000, and with nothing left it says "Paid" and the full 1000.
QVariantMap PurchaseController::due() const
{
    if (!purchase() || !purchase()->onSupplierDues())
        return {};
    const Purchase &bill = *purchase();
    const qint64 open = left();
    // Needs something left to pay, so a settled bill is not late however old its due date.
    const bool late = open > 0 && bill.isOverdue(providers().get<Clock>()->milliseconds());
    QStringList detail;
    if (open > 0 && open < bill.total())
        detail << "of " + money(bill.total());
    if (open > 0 && bill.dueAt)
        detail << (late ? "was due " : "due ") + shortDate(*bill.dueAt);
    if (bill.tax > 0)
        detail << "GST " + money(bill.tax);
    const auto whose = supplier();
    return {{"text", open > 0 ? "To pay" : "Paid"}, {"value", money(open > 0 ? open : bill.total())}, {"detail", detail.join(QStringLiteral(" · "))}, {"late", late},
            {"paid", open <= 0}, {"supplier", whose ? whose->name : QString()}};
}

// The first case that fits wins, so receiving an order goes before paying for it. Paying on the
// supplier's account comes last and needs an open amount, the right to expenses and a supplier
// that is found.
QVariantMap PurchaseController::next() const
{
    if (mayOrder())
        return action("receive", "inventory", QStringLiteral("Receive"));
    if (canPay())
        return action("pay", "cash", "Pay " + total());
    if (const qint64 open = left(); open > 0 && can("expenses") && supplier())
        return action("payAccount", "cash", "Pay " + money(open));
    return {};
}

QVariantList PurchaseController::actions() const
{
    QVariantList all;
    if (!purchase() || !can("stock"))
        return all;
    const Purchase &shown = *purchase();
    // A booked bill is an owed one that also has an expense. Changing the amount and cancelling
    // the bill are offered only for those.
    const bool isOwed = shown.onSupplierDues() && can("expenses"), isBooked = isOwed && shown.expenseId;
    if (shown.isOpen())
        all << action("edit", "edit", QStringLiteral("Edit order")) << action("cancel", "close", QStringLiteral("Cancel order"), true);
    if (!shortOf(shown, *m_purchases).isEmpty())
        all << action("short", "cart", QStringLiteral("Order what was short"));
    if (isOwed && supplier())
        all << action("debit", "undo", QStringLiteral("Debit note (return or discount)"));
    if (shown.isReceived() && !shown.returnable().isEmpty())
        all << action("stockBack", "moneyOut", QStringLiteral("Send stock back"));
    if (isBooked)
        all << action("amount", "edit", QStringLiteral("Change amount")) << action("cancelBill", "bin", QStringLiteral("Cancel bill"), true);
    return all;
}

void PurchaseController::act(const QString &action)
{
    // While a change is being written nothing else starts, so a second tap cannot write twice.
    // From here on the coroutines may rely on a purchase and a restaurant until their first await.
    if (!purchase() || !restaurant() || m_isBusy)
        return;
    if (action == u"receive" || action == u"edit")
        emit formWanted({{"isBill", action == u"receive"}, {"purchaseKey", m_key}});
    else if (action == u"short")
        emit formWanted({{"isBill", false}, {"shortOf", m_key}, {"supplierId", purchase()->supplierId.value_or(QString())}});
    else if (action == u"supplier")
        emit supplierWanted(purchase()->supplierId.value_or(QString()));
    else if (action == u"cancel")
        launch(cancel(this, false));
    else if (action == u"pay")
        launch(payBill(this));
    else if (action == u"payAccount" || action == u"debit")
        launch(moveMoney(this, action == u"debit" ? SupplierMoneyMode::DebitNote : SupplierMoneyMode::Pay));
    else if (action == u"stockBack")
        launch(returnStock(this));
    else if (action == u"amount")
        launch(changeAmount(this));
    else if (action == u"cancelBill")
        launch(cancelBill(this));
}

void PurchaseController::send()
{
    if (isOpen() && restaurant())
        launch(sendOrder(this));
}

Task<> PurchaseController::sendOrder(QPointer<PurchaseController> self)
{
    const auto whose = self->supplier();
    sendMessage(self, whose ? whose->phone : std::nullopt, purchaseOrderText(withSupplierNow(*self->purchase(), *self->m_suppliers, *self->restaurant()), self->restaurant()->name),
                QStringLiteral("The order is copied: paste it where the supplier reads it."));
    // The message goes out without the right to stock, but only somebody who has it marks the
    // order as sent.
    if (self->can("stock"))
        co_await changePurchases(self->providers(), self->m_restaurantId, markSent, self->m_key);
}

void PurchaseController::askToCancel()
{
    if (isOpen() && restaurant() && !m_isBusy)
        launch(cancel(this, true));
}

// act() passes false for asks and cancels straight away, while askToCancel() has the question put
// first.
Task<> PurchaseController::cancel(QPointer<PurchaseController> self, bool asks)
{
    const Confirmation question{.title = "Cancel order?", .message = "The order to " + self->title() + " is cancelled. Nothing is added to stock.",
                                .confirmLabel = "Cancel order", .cancel = "Keep", .danger = true};
    // The order matters: without a question nothing is awaited and the caller's tests still hold,
    // and after one the page is tested before its restaurant.
    if (asks && (!co_await askToConfirm(self, question) || !self || !self->restaurant()))
        co_return;
    // Busy from here and not from the question on, so a dialog left open does not block the page.
    const auto busy = during(self, &PurchaseController::m_isBusy);
    co_await changePurchases(self->providers(), self->m_restaurantId, cancelOrder, self->buyer(), self->m_key);
    if (!self)
        co_return;
    showToast(self, QStringLiteral("Order cancelled"), ToastKind::Success);
    // Reached only when the change went through, because an exception leaves the coroutine before
    // this.
    emit self->done();
}

// Goes through act() and so shares its tests for a purchase, a restaurant and a change under way.
void PurchaseController::pay()
{
    act(QStringLiteral("pay"));
}

Task<> PurchaseController::payBill(QPointer<PurchaseController> self)
{
    // This copy stays as it is while the dialog is open. The pick is an index into it, and would
    // point to another account if the followed list were read again and had changed.
    const QList<MoneyAccount> accounts = payingAccounts(*self->restaurant(), *self->m_accounts);
    QList<PickChoice> choices;
    for (const MoneyAccount &account : accounts)
        choices.append({.text = account.name});
    const auto picked = co_await askToPick(self, QStringLiteral("Pay from"), choices);
    if (!picked || !self || !self->restaurant())
        co_return;
    const MoneyAccount account = accounts[*picked];
    const auto busy = during(self, &PurchaseController::m_isBusy);
    co_await changePurchases(self->providers(), self->m_restaurantId, payOldBill, self->buyer(), self->m_key, account.id);
    if (self)
        showToast(self, "Paid from " + account.name, ToastKind::Success);
}

Task<> PurchaseController::moveMoney(QPointer<PurchaseController> self, SupplierMoneyMode mode)
{
    const auto whose = self->supplier();
    if (!whose)
        co_return;
    const auto form = new SupplierMoneyForm(*self->restaurant(), *whose, mode, self->dues(), *self->purchase());
    const bool isRecorded = co_await askForm<bool>(self, "SupplierMoneySheet", form) == true;
    // A recorded debit note may stand for goods that go back, so what is still returnable is asked
    // for next. The purchase is looked up again because it may have changed while the sheet was
    // open.
    if (isRecorded && mode == SupplierMoneyMode::DebitNote && self && self->purchase() && !self->purchase()->returnable().isEmpty())
        co_await returnStock(self);
}

Task<> PurchaseController::returnStock(QPointer<PurchaseController> self)
{
    const auto back = co_await askForStockBack(self.data(), *self->purchase(), false);
    // No answer and an empty one both end here, as there is nothing to take out of stock. In
    // cancelBill() an empty answer goes on.
    if (!back || back->isEmpty() || !self || !self->restaurant())
        co_return;
    const auto busy = during(self, &PurchaseController::m_isBusy);
    co_await changePurchases(self->providers(), self->m_restaurantId, sendStockBack, self->buyer(), self->m_key, *back);
    if (self)
        showToast(self, takenOut(back->size()), ToastKind::Success);
}

Task<> PurchaseController::changeAmount(QPointer<PurchaseController> self)
{
    const qint64 before = self->purchase()->total(), tax = self->purchase()->tax;
    // Text that cannot be read counts as 0. With a tax of 90, an amount of 0 gives the first
    // message, 50 the second, and 100 gives none and is accepted.
    const auto problemOf = [tax](const QString &text) {
        const qint64 paise = parsePaise(text).value_or(0);
        return paise < 1 ? QStringLiteral("Enter an amount above 0") : paise < tax ? QStringLiteral("The GST cannot be more than the bill.") : QString();
    };
    const TextPrompt question{.title = "Change the bill amount", .label = "Bill amount", .initial = paiseText(before),
                              .message = "What is owed to " + self->title() + " changes with it.", .currency = currencySymbol(self->restaurant()->currencyCode()).trimmed(), .validate = problemOf};
    const auto typed = co_await askForText(self, question);
    // A closed prompt and an unchanged amount both come out as the old total, and so end without a
    // write.
    const qint64 amount = typed ? parsePaise(*typed).value_or(before) : before;
    if (amount == before || !self || !self->restaurant())
        co_return;
    const auto busy = during(self, &PurchaseController::m_isBusy);
    co_await changePurchases(self->providers(), self->m_restaurantId, changeBillAmount, self->buyer(), self->m_key, amount);
    if (self)
        showToast(self, QStringLiteral("Bill amount changed"), ToastKind::Success);
}

Task<> PurchaseController::cancelBill(QPointer<PurchaseController> self)
{
    const auto back = co_await askForStockBack(self.data(), *self->purchase(), true);
    // Only a missing answer stops the cancelling. An empty one means that the stock is kept.
    if (!back || !self || !self->restaurant())
        co_return;
    // Set before the debit notes are read, since that is an await too and another action could
    // begin during it.
    const auto busy = during(self, &PurchaseController::m_isBusy);
    // Copied here because the purchase may have left the list by the time the change is made.
    const std::optional<QString> supplier = self->purchase()->supplierId;
    const DebitNotes notes = co_await debitNotesOn(self->providers().get<RestaurantDataRepository>(), *self->restaurant(), *self->purchase());
    if (!self || !self->restaurant())
        co_return;
    // The debit notes and the bill go through a single change, in which withdrawing() wraps
    // cancelSupplierBill. The amount that it returns is used only for the message.
    const qint64 owed = co_await changePurchases(self->providers(), self->m_restaurantId, withdrawing(notes, supplier, cancelSupplierBill), self->buyer(), self->m_key, *back);
    if (!self)
        co_return;
    // With two entries sent back it starts "Bill cancelled · 2 items taken out of stock", and with
    // none "Bill cancelled · stock kept". What told() returns for the amount follows.
    showToast(self, QStringLiteral("Bill cancelled · ") + (back->isEmpty() ? QStringLiteral("stock kept") : takenOut(back->size())) + notes.told(owed), ToastKind::Success);
    emit self->done();
}

TILLORA_QML_TYPE("Tillora.Pages", PurchaseController)
#include "moc_purchase_controller.cpp"
