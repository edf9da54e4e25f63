// What goes to the kitchen before a bill is paid, what it must hear of later changes, and carts that are put aside.
#include "features/selling/bill_flow.h"
#include "core/db/session_database.h"
#include "features/billing/billing_settings.h"
#include "features/orders/bill_documents.h"
#include "features/selling/cart_edits.h"
#include "features/selling/kitchen_slips.h"
#include "features/selling/restaurant_now.h"
#include "features/selling/saved_bill_slips.h"

namespace {

// Sends carts to the kitchen, puts them aside, cancels or clears them, and decides whether a bill
// may be left. Most decisions compare m_kitchen, the lines the kitchen already has, with the
// cart's lines through kitchenChanges(). Dishes taken off must pass mayTakeOffKots(), which leaves
// its answer in m_approval for the write that follows. Writes to m_heldCarts run while a Saving
// object lives. Texts and slips are built before startNext(), because they read the cart that it
// replaces.
BillQuestion sendQuestion(bool isFirst)
{
    if (isFirst)
        return {BillAsk::SendToKitchen, QStringLiteral("Send to kitchen?"),
                QStringLiteral("A KOT for these items will go to the kitchen now. You can bill it later from Saved carts."), QStringLiteral("Send")};
    return {BillAsk::SendToKitchen, QStringLiteral("Send changes to kitchen?"), QStringLiteral("What changed on this cart will go to the kitchen now."),
            QStringLiteral("Send")};
}

// Saved carts keep no app, and its rider will ask for the number.
QString appToChooseAgain(const Cart &cart)
{
    // Begins with the full stop that ends the caller's sentence, so the texts it is appended to
    // carry none of their own.
    return cart.platform ? ". Choose " + cart.platform->label() + " again when you bill it." : QString();
}

}

bool BillFlow::canSendToKitchen() const
{
    // An emptied cart still counts while the kitchen has lines of it: sending it then means
    // cancelling the order.
    return canBePutAside() && !m_busy && (!m_cart.isEmpty() || !m_kitchen.isEmpty());
}

// A new counter bill, of which nothing is printed and that goes to no table.
bool BillFlow::canBePutAside() const
{
    return is<CounterBill>() && !m_table && !m_stored;
}

QString BillFlow::sendToKitchenLabel() const
{
    return m_kitchen.isEmpty() ? QStringLiteral("Send KOT, bill later") : QStringLiteral("Send changes to the kitchen");
}

// Gathers the lines of all KOTs of the order running on this table. Outside a table KOT, or when
// the table has no order, the list is empty.
QList<BillLine> BillFlow::sentLines() const
{
    const auto *kot = std::get_if<TableKot>(&m_mode);
    const std::optional<RunOrder> order = kot ? m_now.orderOn(kot->tableId) : std::nullopt;
    QList<BillLine> lines;
    for (const Kot &sent : order ? order->kots : QList<Kot>())
        lines += sent.lines;
    return lines;
}

Task<> BillFlow::sendToKitchenNow(bool confirm)
{
    // The checks run from left to right and the first failure stops the rest, so nobody is asked
    // for a customer when the held cart is not ours to send.
    if (!canSendToKitchen() || !co_await ownsHeldCart() || !co_await deliveryCustomer())
        co_return;
    const KitchenChanges news = kitchenChanges(m_kitchen, m_cart.lines);
    if (news.isEmpty()) {
        say(BillToast::Info, QStringLiteral("The kitchen already has everything on this cart"));
        co_return;
    }
    // Here the kitchen has lines and the cart has none, so the whole order is cancelled. The
    // screen stays open if that is refused.
    if (m_cart.isEmpty()) {
        if (co_await cancelSentCart())
            finish();
        co_return;
    }
    // Without `confirm` only the question is skipped; taking dishes off still needs its PIN or
    // approval.
    if ((confirm && !co_await host().ask(sendQuestion(m_kitchen.isEmpty()))) || !co_await mayTakeOffKots(news))
        co_return;
    co_await sendHeld();
    finish();
}

Task<> BillFlow::sendHeld()
{
    const Saving saving(*this);
    const QString again = appToChooseAgain(m_cart);
    const KitchenChanges news = kitchenChanges(m_kitchen, m_cart.lines);   // a dish may have been scanned meanwhile
    // Read before the next cart begins, as the KOT numbers belong to the lines sent so far.
    const QList<qint64> earlier = kotNosOf(m_kitchen);
    const HeldCart held = co_await m_heldCarts->send(HeldPlace::of(restaurant()), heldCart(), m_held, m_approval);
    // The number of the new KOT is found through the first added line in what send() returns. When
    // nothing was added, no line matches and kotNo stays 0.
    const auto isNew = [&news](const BillLine &line) { return !news.added.isEmpty() && line.id == news.added.first().id; };
    const auto added = std::ranges::find_if(held.kitchen, isNew);
    const qint64 kotNo = added == held.kitchen.end() ? 0 : added->kotNo;

    KotSlip head = slipHead();
    head.ofSavedCart = true;
    QList<KotSlip> slips{head};
    // A first KOT is one slip with everything the kitchen now holds. Later ones are slips of the
    // changes and name all the KOTs concerned: after KOT 12, an addition sent as 13 gives 12 and
    // 13, while a mere removal leaves 12.
    if (earlier.isEmpty()) {
        slips.first().no = kotNo;
        slips.first().lines = held.kitchen;
    } else {
        const std::optional<QString> whose = head.customer ? std::optional("For " + *head.customer) : std::nullopt;
        slips = updateSlips(head, news, held.kitchen, kotNo ? earlier + QList{kotNo} : earlier, whose);
    }
    startNext({.linePrefix = m_cart.linePrefix});
    const QString sent = kotNo ? "KOT #" + QString::number(kotNo) + " sent" : QStringLiteral("Kitchen updated");    // only taken off, or with another note
    print({.slips = slips, .told = sent + " · bill it from Saved carts" + again});
}

// A stored bill is compared with its own stored lines, and only if it has KOTs; any other cart is
// compared with m_kitchen. No changes are reported when the kitchen never had the order.
KitchenChanges BillFlow::kitchenNews() const
{
    if (m_stored)
        return m_stored->kotNos.isEmpty() ? KitchenChanges() : kitchenChanges(m_stored->lines, m_cart.lines);
    return m_kitchen.isEmpty() ? KitchenChanges() : kitchenChanges(m_kitchen, m_cart.lines);
}

bool BillFlow::kitchenKnows() const
{
    return !m_kitchen.isEmpty() || (m_stored && !m_stored->kotNos.isEmpty());
}

// Once there is a stored bill or sent lines, only added dishes call for a KOT; taking one off does
// not. For a first KOT the billing setting decides, except that takeaway and delivery orders get
// one regardless.
bool BillFlow::takesKot(const KitchenChanges &news) const
{
    if (m_stored || !m_kitchen.isEmpty())
        return !news.added.isEmpty();
    return m_now.billing().printsKot() || m_cart.type == OrderType::Takeaway || m_cart.type == OrderType::Delivery;
}

// Whoever may edit KOTs confirms with requireKotPin(); anybody else needs an approval, whose id
// stays in m_approval. The old approval is dropped first, so that it cannot go along with a change
// it was not given for.
Task<bool> BillFlow::mayTakeOffKots(KitchenChanges changes)
{
    m_approval.reset();
    if (changes.cancelled.isEmpty())
        co_return true;
    const bool mayAlone = restaurant().canEditKot();
    if (!mayAlone)
        m_approval = co_await host().askKotApproval();
    const bool allowed = mayAlone ? co_await host().requireKotPin() : m_approval.has_value();
    // The screen may have gone while the question was open, and then the answer no longer counts.
    co_return allowed && m_host;
}

// Needs a bill under edit as soon as there are changes, since edited() is dereferenced. Asks only
// while the kitchen may still be cooking that bill; false means no slip.
Task<bool> BillFlow::kitchenShallHear(KitchenChanges changes)
{
    if (changes.isEmpty() || !kitchenMayCook(*edited(), m_clock.seconds()))
        co_return false;
    const BillQuestion question{BillAsk::SendToKitchen, QStringLiteral("Tell the kitchen?"),
                                QStringLiteral("It gets a slip with what changed, and makes what is new. If you only correct the bill, it need not know."),
                                QStringLiteral("Print slip"), QStringLiteral("Not now")};
    co_return co_await host().ask(question);
}

// Of a saved cart that the kitchen has.
Task<bool> BillFlow::cancelSentCart()
{
    const BillQuestion question{BillAsk::CancelOrder, QStringLiteral("Cancel this order?"),
                                "The kitchen has KOT " + kotNosText(kotNosOf(m_kitchen))
                                    + " for it. A CANCELLED slip is printed and the saved cart is deleted.",
                                QStringLiteral("Cancel order"), QStringLiteral("Stay")};
    // Compared with an empty cart, everything the kitchen has counts as taken off, so cancelling
    // needs the same permission as removing the dishes one by one.
    if (!co_await host().ask(question) || !co_await mayTakeOffKots(kitchenChanges(m_kitchen, {})))
        co_return false;
    {
        const Saving saving(*this);
        co_await m_heldCarts->cancel(restaurant(), m_held.value_or(heldCart()), host().printing(), m_approval);
        forgetHeldCart();
    }
    say(BillToast::Success, QStringLiteral("Order cancelled"));
    co_return true;
}

QString BillFlow::savedForLaterText() const
{
    const bool isNewsToKitchen = !kitchenNews().isEmpty();
    return (isNewsToKitchen ? QStringLiteral("Cart saved. Changes are not sent to the kitchen yet") : QStringLiteral("Cart saved for later")) + appToChooseAgain(m_cart);
}

Task<> BillFlow::saveForLaterNow()
{
    if (m_cart.isEmpty() || !canBePutAside() || !co_await ownsHeldCart())
        co_return;
    if (!m_cart.customer && restaurant().canSeeCustomers()) {
        const auto choice = co_await host().customerPicker({.title = QStringLiteral("Save cart for"), .noneLabel = QStringLiteral("Save as guest")});
        // Dismissing the picker gives up saving. Going on as a guest is a choice without a
        // customer, and the cart is saved.
        if (!choice || !m_host)
            co_return;
        if (choice->customer)
            edit(&Cart::withCustomer, billCustomerOf(*choice->customer));
    }
    // Worded now, because startNext() replaces the cart and the kitchen lines it speaks of.
    const QString saved = savedForLaterText();
    {
        const Saving saving(*this);
        co_await m_heldCarts->put(HeldPlace::of(restaurant()), heldCart(), m_held);
        startNext({.linePrefix = m_cart.linePrefix});
    }
    say(BillToast::Success, saved);
    finish();
}

Task<> BillFlow::clearCartNow()
{
    const BillQuestion question{BillAsk::ClearCart, QStringLiteral("Clear this cart?"),
                                QStringLiteral("All items, discounts, charges, tips and notes on it will be removed."), QStringLiteral("Clear"),
                                QStringLiteral("Keep")};
    if (m_cart.isEmpty() || !co_await host().ask(question))
        co_return;
    // Keeps copies of the cart and delivery from before clearing, and only a weak pointer, so a
    // waiting undo does not keep the flow alive. The delivery goes back first, so that the
    // restored cart is set with it in place.
    const auto undo = [flow = weak_from_this(), cleared = m_cart, delivery = m_delivery] {
        const auto open = flow.lock();
        if (!open || !open->m_cart.isEmpty())     // another order has begun
            return;
        open->setDelivery(delivery);
        open->setCart(cleared);
    };
    if (m_delivery.webOrderId)               // what is typed now is for somebody else
        m_delivery = firstDelivery();
    setCart(m_cart.cleared());
    host().undoToast(QStringLiteral("Cart cleared"), undo);
}

// Call it only with a stored bill. A changed discount or charge is noticed through the total,
// since neither is compared by itself.
bool BillFlow::isAsStored() const
{
    const BillContent now = contentFor({});
    return m_totals.total == m_stored->total && now.lines == m_stored->lines && now.customer == m_stored->customer && now.note == m_stored->note
           && now.tip == m_stored->tip;
}

// Empty means there is nothing to lose, and confirmLeaveNow() then asks no question. isPrinted()
// is tested first because isAsStored() reads m_stored.
QString BillFlow::unsavedChanges() const
{
    return !isPrinted() || isAsStored() ? QString() : m_stored->number + " has changed since it was printed. The changes will be lost.";
}

// True lets the screen close. The order of the cases matters: a held cart comes before the test
// for an empty one, since emptying it may mean cancelling what the kitchen has.
Task<bool> BillFlow::confirmLeaveNow()
{
    if (isPrinted()) {
        const QString unsaved = unsavedChanges();
        const BillQuestion question{BillAsk::Leave, QStringLiteral("Leave this bill?"), unsaved, QStringLiteral("Leave"), QStringLiteral("Stay")};
        if (!unsaved.isEmpty() && !co_await host().ask(question))
            co_return false;
        // Read afresh from the database, so that a bill paid meanwhile is not announced as waiting
        // for payment.
        const auto read = [id = restaurant().id, bill = m_stored->id](Tx &tx) { return storedBill(tx, id, bill); };
        const std::optional<Bill> now = co_await m_database->transaction(read);
        if (now && now->status == BillStatus::Unpaid)
            say(BillToast::Info, now->number + " is waiting for payment. Take it from Orders.");
        co_return true;
    }
    if (is<CounterBill>() && m_held)
        co_return co_await leaveHeldCart();
    if (m_cart.isEmpty() || is<TableBill>() || is<EditBill>())
        co_return true;
    if (canBePutAside()) {
        const auto choice = co_await host().holdOrDiscard();
        if (choice == HoldOrDiscard::Hold)
            co_await saveForLaterNow();      // closes the screen itself
        // Only Discard lets the caller leave. A dismissed question keeps the bill open, and so
        // does Hold when the customer picker is dismissed.
        co_return choice == HoldOrDiscard::Discard;
    }
    const QString title = is<TableKot>() ? QStringLiteral("Leave this KOT?") : QStringLiteral("Leave this bill?");
    co_return co_await host().ask({BillAsk::Leave, title, QStringLiteral("The items on it will be cleared."), QStringLiteral("Leave"), QStringLiteral("Stay")});
}

// What was changed here goes back among the saved carts, or stays there alone if the others were billed meanwhile.
Task<bool> BillFlow::leaveHeldCart()
{
    // An unchanged cart is not written again. m_held must be set here, as confirmLeaveNow() makes
    // sure.
    if (!heldCart().isAs(*m_held)) {
        // All dishes were removed from an order the kitchen has, so leaving depends on whether its
        // cancellation goes through.
        if (m_cart.isEmpty() && !m_kitchen.isEmpty() && co_await heldCartNow())
            co_return co_await cancelSentCart();
        const Saving saving(*this);
        co_await m_heldCarts->put(HeldPlace::of(restaurant()), heldCart(), m_held);
    }
    if ((!kitchenNews().isEmpty() || m_cart.platform) && co_await heldCartNow())
        say(BillToast::Info, savedForLaterText());
    co_return true;
}
