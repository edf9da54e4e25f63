// How a bill is paid, saved and printed, for each kind of bill.
#include "core/async/async.h"
#include "features/account/restaurant_profile.h"
#include "features/billing/bill_numbers.h"
#include "features/data/restaurant_data_repository.h"
#include "features/delivery/delivery_money.h"
#include "features/delivery/web_orders.h"
#include "features/orders/bill_documents.h"
#include "features/orders/bill_texts.h"
#include "features/orders/orders_repository.h"
#include "features/orders/rider.h"
#include "features/selling/bill_flow.h"
#include "features/delivery/deliveries.h"
#include "features/selling/billing_service.h"
#include "features/selling/kitchen_slips.h"
#include "features/kitchen/kitchen_status.h"
#include "features/loyalty/bill_points.h"
#include "features/selling/restaurant_now.h"
#include "features/selling/table_bills.h"
#include "features/selling/typed_kots.h"
#include "features/tables/running_tables.h"
#include "features/website/site_slug.h"

namespace {

// What was entered for this delivery goes first, then the customer's record, then the cart. For
// the address that means draft, record, cart customer; the phone on the cart beats the one on the
// record. A map link is kept only where there is no pin, and a handover code is made only if the
// settings ask for one.
Delivery detailsOf(const Cart &cart, const DeliveryDraft &draft, const std::optional<Customer> &record, const DeliverySettings &settings)
{
    const BillCustomer customer = cart.customer.value_or(BillCustomer());
    const std::optional<QString> knownAddress = record ? record->address : std::nullopt, knownPhone = record ? record->phone : std::nullopt;
    const DeliveryDrop drop = dropOf(draft, record);
    return {
        .rider = draft.rider,
        .customerId = customer.id,
        .customerName = customer.name,
        .customerPhone = customer.phone ? customer.phone : knownPhone,
        .address = draft.address ? draft.address : knownAddress ? knownAddress : customer.address,
        .landmark = draft.landmark,
        .pin = drop.pin,
        .mapUrl = drop.pin ? std::nullopt : drop.mapLink,
        .pay = draft.pay,
        .note = cart.note,
        .webOrderId = draft.webOrderId,
        .handoverCode = settings.code ? std::optional(newHandoverCode()) : std::nullopt,
        .photoNeeded = settings.photo,
    };
}

// An app owes nothing for what it didn't bring after all: its guest pays that here.
Payments stillPaid(Payments paid, const Bill &bill, const Cart &cart)
{
    // Goes by account: if the bill had 30000 on the app's account and the cart is no longer the
    // app's, those 30000 no longer count as paid.
    if (bill.platform && !cart.platform)
        paid.removeIf([&bill](const Payment &payment) { return payment.account == bill.platform->accountId; });
    return paid;
}

}

Task<> BillFlow::saveNow()
{
    // The checks run from left to right and stop at the first no, so nobody is asked about the
    // delivery customer of a bill that has changed elsewhere.
    if (m_cart.isEmpty() || !co_await isStillOpen() || !co_await deliveryCustomer())
        co_return;
    // The order of the cases matters. The mode decides first, then a table chosen for the cart,
    // then own delivery; a cart with a table is sent there even if it would also count as a
    // delivery.
    if (const auto *kot = std::get_if<TableKot>(&m_mode))
        co_await sendTableKot(*kot);
    else if (const auto *table = std::get_if<TableBill>(&m_mode))
        co_await payTable(*table);
    else if (is<EditBill>())
        co_await saveEdit();
    else if (m_table)
        co_await sendToTable(*m_table);
    else if (ownDelivery())
        co_await saveDelivery();
    else
        co_await sell();
}

Task<> BillFlow::secondaryNow()
{
    // No label means that there is no second action in this state, and nothing is done.
    if (m_cart.isEmpty() || !secondaryLabel() || !co_await isStillOpen() || !co_await deliveryCustomer())
        co_return;
    if (const auto *kot = std::get_if<TableKot>(&m_mode))
        co_await holdForTable(*kot);
    else if (const auto *table = std::get_if<TableBill>(&m_mode))
        co_await printTable(*table);
    else if (m_cart.platform && !m_stored)
        co_await sellByApp();
    else
        co_await printUnpaid();
}

// What the person pays, if they do. While the dialog was open, its customer may have earned an offer.
Task<std::optional<PaymentResult>> BillFlow::pay(Payments ahead)
{
    // Kept to compare after the dialog. If it opened on 50000 and an offer makes the total 45000,
    // the payment was made out for the wrong sum, so it is dropped and the person saves again.
    const qint64 total = m_totals.total;
    if (const auto &app = m_cart.platform) {
        // A bill of an app opens no dialog: the whole total goes on the app's account. Without an
        // account there is nowhere to book it, so the save stops with a message.
        if (!app->accountId.isEmpty())
            co_return PaymentResult{.payments = {{app->accountId, total}}};
        say(BillToast::Error, app->name + " has no money account. Open More → Online orders and save it again.");
        co_return std::nullopt;
    }
    // Waits until it is known who pays how, because the request is built from that. The loop also
    // ends once m_host is gone.
    while (m_host && !m_now.knowsWhoPaysHow())
        co_await pause(5);
    std::optional<PaymentResult> payment = co_await host().paySheet(paymentRequest(ahead));
    if (payment && m_totals.total != total) {
        say(BillToast::Info, "An offer for this customer changed the total to " + m_now.money(m_totals.total) + ". Check the bill and save again.");
        co_return std::nullopt;
    }
    // A payment counts only while the host is still there. The bill is looked up again only if
    // there is a payment to lose.
    const bool isPaid = payment && m_host;
    co_return isPaid && co_await isStillOpen() ? payment : std::nullopt;   // somebody may have been quicker while they paid
}

qint64 BillFlow::moneyTaken() const
{
    // Only an edited bill has money in already; for others the result is 0. If 50000 are still
    // paid and 20000 of them are on credit, 30000 were taken.
    const Payments paid = edited() ? stillPaid(edited()->moneyIn(), *edited(), m_cart) : Payments();
    return sumOf(paid) - creditPart(paid);
}

std::optional<QString> BillFlow::accountOfCode() const
{
    // Needs both a code on show and a UPI id to pay to. The result goes before m_lastAccount in
    // paymentRequest(), and keeps saveCounter() from remembering another account.
    return m_payCodeShown && upiIdFor(restaurant(), m_now.accounts()) ? RestaurantProfile::of(restaurant()).upiAccount : std::nullopt;
}

PaymentRequest BillFlow::paymentRequest(const Payments &ahead) const
{
    PaymentRequest request{
        .total = m_totals.total,
        .accounts = payableAccounts(m_now.accounts()),
        .symbol = m_now.symbol(),
        .calculateChange = m_now.billing().calculateChange,
        .customer = customerRecord(),
        .initialAccount = accountOfCode() ? accountOfCode() : m_lastAccount,
        .payee = cartQrAllowed(restaurant()) ? std::optional(restaurant().name) : std::nullopt,
        .tip = tipOnCart(),
        .allowTip = tipsAllowed(),
    };
    if (request.tip && request.tip->account)
        request.allowTip = false;            // it was paid, and change that is kept would take its place
    // Has to come before askForDifference(), which drops credit payments when the request has no
    // customer.
    if (request.customer && request.customer->deleted)
        request.customer.reset();
    request.canPickCustomer = restaurant().canSeeCustomers();
    // Comes after the customer and the tip are settled, since both decide what counts as paid. It
    // also replaces the accounts and may replace the initial account.
    if (edited())
        askForDifference(request, ahead);
    if (const auto *table = std::get_if<TableBill>(&m_mode); table && !table->split)
        request.action = QStringLiteral("Settle");
    return request;
}

void BillFlow::askForDifference(PaymentRequest &request, const Payments &ahead) const
{
    // Needs an edited bill; paymentRequest() calls this only when there is one.
    const Bill &bill = *edited();
    const bool tipStays = request.tip && request.tip->account;
    request.action = QStringLiteral("Save changes");
    // A tip that was already paid to an account stays within the sum, so all payments count.
    // Otherwise only moneyIn() does. What was paid ahead is added to either.
    request.paid = stillPaid(tipStays ? bill.payments : bill.moneyIn(), bill, m_cart) + ahead;
    if (!request.customer)
        request.paid.removeIf([](const Payment &payment) { return payment.account == creditAccount().id; });   // nobody is there to owe it
    else if (bill.customer && request.customer->id == bill.customer->id) {
        // For the same customer the bill's own credit comes off the balance first, as this bill is
        // about to be written anew. With a balance of 30000 and 20000 of credit on this bill, the
        // dialog works with 10000.
        request.customer->balance -= creditPart(bill.payments);
        request.fromWallet = bill.walletUsed;
    } else {
        // Another customer can cover the credit only as far as their own advance goes: with 20000
        // on credit and an advance of 5000, 5000 come from the wallet.
        request.fromWallet = std::min(creditPart(request.paid), request.customer->advance());
    }

    // The first payment that isn't credit gives the account to start with. If there is none, the
    // first payment does, and with no payments at all the id is empty.
    const auto asMoney = std::ranges::find_if(request.paid, [](const Payment &payment) { return payment.account != creditAccount().id; });
    const QString before = asMoney == request.paid.end() ? request.paid.value(0).account : asMoney->account;
    const auto isBefore = [&before](const MoneyAccount &account) { return account.id == before; };
    // A bill of 50000 paid to an account that is no longer payable starts there again if the new
    // total is 40000, as nothing more is due. If it is 60000, the initial account from
    // paymentRequest() stands.
    const bool isInUse = std::ranges::any_of(request.accounts + QList{creditAccount()}, isBefore);
    if (isInUse || sumOf(request.paid) >= request.total)      // what else is due isn't paid to a rider or an archived account
        request.initialAccount = before;
    // Built anew with the earlier payments only now, because the check above has to see the
    // accounts that are payable without them.
    request.accounts = payableAccounts(m_now.accounts(), request.paid);
}

std::optional<BillTip> BillFlow::tipOnCart() const
{
    // With tips switched off a new bill gets none, but an edited bill keeps what is on its cart.
    if (!m_cart.tip || (!edited() && !tipsAllowed()))
        return std::nullopt;
    // An unchanged tip comes back as the bill has it, with its account, and isn't worked out again
    // from the new total. paymentRequest() looks at that account to see whether the tip was paid.
    const bool isUnchanged = edited() && edited()->tip && CartTip::fromBill(*edited()->tip) == *m_cart.tip;
    return isUnchanged ? edited()->tip : m_cart.tip->toBill(m_totals.total);
}

BillContent BillFlow::contentFor(const std::optional<PaymentResult> &payment) const
{
    const PaymentResult paid = payment.value_or(PaymentResult());
    // A copy, so an offer that is worth 0 now leaves the saved content but stays on the cart.
    QList<BillAdjust> adjusts = m_cart.adjusts;
    adjusts.removeIf([](const BillAdjust &adjust) { return adjust.source == AdjustSource::Offer && adjust.value == 0; });   // no longer earned
    // Without a payment the bill gets no payments and the tip straight from the cart. With one,
    // tipFromPayment() decides, and for an edit it also sees the earlier payments.
    return {.lines = m_cart.lines, .adjusts = adjusts, .type = m_cart.type, .note = m_cart.note, .customer = m_cart.customer,
            .payments = paid.payments, .cashReceived = paid.cashReceived,
            .tip = payment ? tipFromPayment(paid, tipOnCart(), defaultTipStaff(), edited() ? edited()->payments : Payments()) : tipOnCart(),
            .platform = m_cart.platform, .heldCartId = m_held ? std::optional(m_held->id) : std::nullopt, .webOrderId = m_delivery.webOrderId};
}

// Where the guests of a KOT sit by now. Once they have left, the person decides whom it is for.
Task<std::optional<BillFlow::Table>> BillFlow::placeFor(TableKot kot)
{
    // Runs only if the KOT knows its guests; otherwise its own table is taken without a look. If
    // the guests have moved from table 4 to table 7, the KOT goes to 7 under that table's name.
    const auto find = [guests = kot.guests, id = restaurant().id](Tx &tx) { return tableOf(*guests, runningTables(tx, id)); };
    const QString table = kot.guests ? co_await m_database->transaction(find) : kot.tableId;
    if (table == kot.tableId)
        co_return Table{kot.tableId, kot.title};
    if (!table.isEmpty())
        co_return Table{table, m_now.tableName(table)};
    const BillQuestion question{BillAsk::GuestsGone, "Send it to " + kot.title + " all the same?",
                                QStringLiteral("The order that it belongs to was billed or cancelled on another device. Whoever sits there now will have it on their bill."),
                                QStringLiteral("Send"), QStringLiteral("Stay")};
    // Staying gives nothing, and the callers then stop with the cart as it was.
    co_return co_await host().ask(question) ? std::optional(Table{kot.tableId, m_now.tableName(kot.tableId)}) : std::nullopt;
}

Task<> BillFlow::sendTableKot(TableKot kot)
{
    const std::optional<Table> place = co_await placeFor(kot);
    if (!place)
        co_return;
    co_await sendKot(*place, {.takeaway = kot.takeaway, .note = m_cart.note.value_or(QString())}, " · " + place->name);
    finish();
}

Task<> BillFlow::sendToTable(Table table)
{
    // Wrapped as a KOT so that placeFor() also follows guests who have moved since the table was
    // chosen.
    const std::optional<Table> place = co_await placeFor({.tableId = table.id, .title = table.name, .guests = table.guests});
    if (!place)
        co_return;
    QStringList left;                        // on the cart: the table gets the dishes alone
    if (m_cart.customer)
        left << QStringLiteral("the customer");
    if (!m_cart.adjusts.isEmpty())
        left << QStringLiteral("discounts");
    // With a customer and a discount on the cart the message ends "Bill it from the table; add the
    // customer and discounts there."
    const QString more = left.isEmpty() ? QString() : "; add " + left.join(QStringLiteral(" and ")) + " there";
    co_await sendKot(*place, {}, " to " + place->name + ". Bill it from the table" + more + '.');
    finish();
}

Task<> BillFlow::sendKot(Table table, KotOptions options, QString where)
{
    const Saving saving(*this);
    // Handed over with the KOT to be run on a transaction. The values are copies, so changes to
    // the flow during the wait don't reach it.
    options.alongside = [place = HeldPlace::of(restaurant()), held = m_held, webOrder = m_delivery.webOrderId](Tx &tx) {
        if (held)
            removeHeldCart(tx, place, held->id, held);
        if (webOrder)
            dismissWebOrder(tx, place.restaurantId, *webOrder);
    };
    // Filled before the cart is replaced by startNext(). Only the number has to wait for the
    // billing service.
    KotSlip slip = slipHead();
    slip.lines = m_cart.lines;
    slip.table = table.name;
    slip.orderNote = options.note.isEmpty() ? std::nullopt : std::optional(options.note);
    slip.no = co_await m_billing->sendKot(restaurant(), table.id, m_cart.lines, m_now.actor(), options);
    startNext({.linePrefix = m_cart.linePrefix});
    print({.slips = {slip}, .tableId = table.id, .told = (options.takeaway ? "Takeaway KOT #" : "KOT #") + QString::number(slip.no) + " sent" + where});
}

Task<> BillFlow::holdForTable(TableKot kot)
{
    const std::optional<Table> place = co_await placeFor(kot);
    if (!place)
        co_return;
    {
        // The block ends the saving before the message and finish(). Nothing is printed, since the
        // dishes are only held.
        const Saving saving(*this);
        co_await m_billing->hold(restaurant(), TypedKot{.tableId = place->id, .lines = m_cart.lines, .note = m_cart.note.value_or(QString())}, m_now.actor());
    }
    say(BillToast::Success, "Saved for later · " + place->name);
    finish();
}

Task<> BillFlow::payTable(TableBill mode)
{
    // Asked before the payment, so nobody pays for a bill that is then given up because of the
    // kitchen.
    if (!co_await mayTakeOffKots(leftOutOf(mode)))
        co_return;
    if (const auto payment = co_await pay())
        co_await saveTable(std::move(mode), payment);
}

// What the kitchen has of the table's order, and the bill leaves out.
KitchenChanges BillFlow::leftOutOf(const TableBill &mode) const
{
    // A split bill leaves dishes out on purpose: they stay at the table for the other parts, so
    // none count as taken from the kitchen.
    return mode.split ? KitchenChanges() : leftOut(mode.table.order, m_cart.lines, m_stored);
}

Task<> BillFlow::printTable(TableBill mode)
{
    // The empty payment is what makes saveTable() treat the bill as pending.
    if (co_await mayTakeOffKots(leftOutOf(mode)))
        co_await saveTable(std::move(mode), {});
}

// The bill of a table, paid or else printed for its guests.
Task<> BillFlow::saveTable(TableBill mode, std::optional<PaymentResult> payment)
{
    // Taken at the start, from the order and cart that the bill is made of.
    const KitchenChanges left = leftOutOf(mode);
    Bill bill;
    {
        const Saving saving(*this);
        const BillContent content = contentFor(payment);
        // A split bills only its part. For the whole table the service also hears whether the bill
        // is unpaid, which stored bill it belongs to, and what was approved.
        bill = mode.split ? co_await m_billing->partBill(restaurant(), m_now.menu(), mode.table, content, m_now.actor())
                          : co_await m_billing->billTable(restaurant(), m_now.menu(), mode.table, content, m_now.actor(), !payment, m_stored, m_approval);
    }
    const auto due = [desk = Desk(restaurant(), m_now.actor(), m_clock), table = mode.table.id](Tx &tx) { return stillDueAt(tx, desk, table); };
    // Only a whole table that has paid is looked at; for a part or a printed bill something being
    // due is no news.
    const QString more = payment && !mode.split ? co_await m_database->transaction(due) : QString();     // ordered while they paid
    if (payment)
        saySaved("Saved " + bill.number + " · " + (more.isEmpty() ? mode.table.name : more), bill);
    else
        say(BillToast::Success, pendingText(bill));
    KotSlip head = slipHead();
    head.table = mode.table.name;
    const QList<KotSlip> off = leftOutSlips(head, mode.table.order, left);
    const bool hasLeft = payment && !mode.split;         // who sits there next has notes of their own
    head.orderNote = hasLeft ? mode.table.order.note : std::nullopt;
    // Guests who have left get their order's note right on the slips and no table id. While they
    // still sit there it is the other way round. An unpaid bill is printed whatever the settings
    // say, because printing is what was asked for.
    print({.paid = payment ? std::optional(bill) : std::nullopt, .slips = addedSlips(head, mode.table.order, bill) + off,
           .tableId = hasLeft ? std::nullopt : std::optional(mode.table.id),
           .bill = !payment || m_now.billing().printsBill() ? std::optional(bill) : std::nullopt});
    finish(!mode.split);
    // Last of all, and only for a whole table that was paid. mode is this coroutine's own copy, so
    // the callback is still there after finish().
    if (payment && !mode.split && mode.onBilled)
        mode.onBilled(bill.id);
}

// Somebody has to refund it: the gateway doesn't know of the edit.
QString BillFlow::refundDue(const Bill &before, const Payments &now) const
{
    Payments back;
    // Compares each online account before and after. If it had 50000 and has 30000 now, 20000 go
    // back. Two online payments on the same account would give that twice, so an account already
    // in the list is skipped.
    for (const OnlinePayment &online : before.onlinePayments)
        if (const qint64 less = amountOn(online.account, before.payments) - amountOn(online.account, now); less > 0 && amountOn(online.account, back) == 0)
            back << Payment{online.account, less};
    return givingBack(back, before, [this](const QString &id) { return accountNameIn(m_now.accounts(), id); }, [this](qint64 paise) { return m_now.money(paise); });
}

Task<> BillFlow::saveEdit()
{
    // A copy, as the bill is needed after many waits, both to save against and to compare with.
    const Bill bill = *edited();
    const auto read = [id = restaurant().id, bill](Tx &tx) { return paidAlready(tx, id, bill); };
    const Payments ahead = co_await m_database->transaction(read);
    std::optional<PaymentResult> payment;
    // The dialog opens if an app was added to the bill or if isPaidOn() says so, and closing it
    // without a result ends the edit. In other cases the payment stays empty and the bill is saved
    // without one.
    if (((m_cart.platform && !bill.platform) || isPaidOn(bill, ahead, m_totals.total)) && !(payment = co_await pay(ahead)))
        co_return;
    KitchenChanges news = kitchenNews();
    // Only part bills are looked up; for others the title is empty and the kitchen's news stays
    // whole. This has to be known before kitchenShallHear() gets the news.
    const auto find = [id = restaurant().id, bill](Tx &tx) { return bill.partBill ? tableOfBill(tx, id, bill) : TableOfBill(); };
    const TableOfBill table = co_await m_database->transaction(find);
    if (!table.title.isEmpty())
        news.cancelled.clear();              // that is due at the table
    const bool isTold = co_await kitchenShallHear(news);
    // An empty value tells the billing service that there is no delivery to add.
    const DeliveryOfBill delivery = isBroughtNow() ? co_await deliveryDetails() : DeliveryOfBill();
    Bill now;
    {
        const Saving saving(*this);
        now = co_await m_billing->edit(restaurant(), m_now.menu(), bill, contentFor(payment), m_now.actor(), isTold, delivery);
    }
    // Said only if dishes went off the bill. With 3 of a dish before and 2 now there is a line
    // beyond the new ones.
    const QString due = linesBeyond(bill.lines, now.lines).isEmpty() ? QString() : table.told("The dishes taken off");
    // A delivery under way with no pin, no map link and no address gives the rider nothing to go
    // by. The bill is saved by then, so this changes only the message.
    const auto isLost = [id = restaurant().id, bill = bill.id](Tx &tx) {
        const Deliveries deliveries = deliveriesNow(tx, id);
        const Delivery *delivery = deliveries.find(bill);
        return delivery && isUnderWay(delivery->status) && !delivery->pin && !delivery->mapUrl && delivery->address.value_or(QString()).isEmpty();
    };
    if (m_cart.customer && (m_cart.customer != bill.customer || isBroughtNow()) && co_await m_database->transaction(isLost))
        say(BillToast::Error, "Bill " + bill.number + " updated, but " + m_cart.customer->name + " has no address. Tell the rider where to go.");
    else
        say(BillToast::Success, "Bill " + bill.number + " updated" + (payment ? refundDue(bill, payment->payments) : QString()) + due);
    if (isTold) {
        KotSlip head = slipHead(now.token);
        head.table = now.tableLabel;
        // A bill that is still open names its table with the slips; a settled one doesn't.
        print({.slips = updateSlips(head, news, now.lines, now.kotNos, "Bill " + now.number), .tableId = now.isSettled() ? std::nullopt : now.tableId});
    }
    finish();
}

Task<> BillFlow::sell()
{
    // Saying no to the kitchen question ends like closing the payment dialog: without a payment,
    // and nothing is saved.
    const std::optional<PaymentResult> payment = co_await mayTakeOffKots(kitchenNews()) ? co_await pay() : std::nullopt;
    if (!payment)
        co_return;
    const Bill bill = co_await saveCounter({.payment = payment});
    QStringList said = savedTexts(bill);
    // With 50000 in cash, a total of 43000 and a tip of 2000, the change is 5000. A payment
    // without cash counts as 0 received, so the result isn't above 0 and nothing is said.
    const qint64 change = payment->cashReceived.value_or(0) - bill.total - (bill.tip ? bill.tip->amount : 0);
    if (change > 0)
        said << "Change " + m_now.money(change);
    saySaved(said.join(QStringLiteral(" · ")), bill);
    finish();
}

Task<> BillFlow::sellByApp()
{
    const std::optional<PaymentResult> payment = co_await mayTakeOffKots(kitchenNews()) ? co_await pay() : std::nullopt;
    if (!payment)
        co_return;
    // printsBill brings the bill out even where the restaurant doesn't print bills as a rule.
    const Bill bill = co_await saveCounter({.payment = payment, .printsBill = true});
    saySaved("Saved " + bill.number, bill);
    finish();
}

Task<> BillFlow::printUnpaid()
{
    if (!co_await mayTakeOffKots(kitchenNews()))
        co_return;
    // No finish() follows: saveCounter() keeps the bill as m_stored, and it stays open here to be
    // paid or changed.
    const Bill bill = co_await saveCounter({.printsBill = true});
    say(BillToast::Success, pendingText(bill));
}

// Customers read the code for their rider on the website, or in a message. Where neither is, nobody could tell it.
Task<DeliveryOfBill> BillFlow::deliveryDetails()
{
    const auto site = co_await m_database->transaction([id = restaurant().id](Tx &tx) { return storedSiteSlug(tx, id); });
    DeliverySettings settings = DeliverySettings::of(restaurant());
    // The code goes only if WhatsApp is off and an empty site name is stored. If no name is stored
    // at all, the code stays, since it isn't known that there is no website.
    settings.code &= settings.whatsApp || !site || !site->isEmpty();
    // The bill doesn't exist yet, so this gives a function that makes the delivery from it later.
    // It holds copies and doesn't depend on the cart, which moves on.
    co_return [details = detailsOf(m_cart, m_delivery, customerRecord(), settings), pin = settings.pin, clock = m_clock](const Bill &bill) {
        return Delivery::forBill(bill, details, pin, clock.seconds());
    };
}

Task<> BillFlow::saveDelivery()
{
    if (!m_cart.customer) {
        say(BillToast::Error, QStringLiteral("Pick the customer to deliver to"));
        co_return;
    }
    const std::optional<QString> problem = deliveryQuote() ? deliveryQuote()->problem : std::nullopt;
    if (problem && !co_await host().ask({BillAsk::DeliverAnyway, QStringLiteral("Deliver anyway?"), *problem, QStringLiteral("Save anyway")}))
        co_return;
    if (!co_await mayTakeOffKots(kitchenNews()))
        co_return;
    // Only a rider who is listed as off duty is dropped. One without an entry stays, and so does
    // the person at this device.
    const auto hasGone = [rider = m_delivery.rider, me = m_now.actor().id, id = restaurant().id](Tx &tx) {
        const RiderDuties duties = dutiesNow(tx, id);
        return rider && rider->id != me && duties.contains(rider->id) && !duties.value(rider->id).onDuty;
    };
    if (co_await m_database->transaction(hasGone))       // the cart was saved for later
        m_delivery.rider.reset();
    // Copied after the rider check and before saveCounter(), whose startNext() puts a fresh
    // delivery in m_delivery.
    const DeliveryDraft draft = m_delivery;
    const bool isPaidFirst = draft.pay == DeliveryPay::Prepaid && m_ownDeliveryUi;
    const Bill bill = co_await saveCounter({.delivery = co_await deliveryDetails(), .isPaidFirst = isPaidFirst});
    QStringList said = savedTexts(bill);
    said << (draft.rider ? "to " + draft.rider->name : QStringLiteral("waiting for a rider"));
    saySaved(said.join(QStringLiteral(" · ")), bill);
    // saveCounter() held this bill back from its papers, so that it comes out after the prepaid
    // sheet.
    if (isPaidFirst && !bill.isSettled()) {
        // The guard runs when this block is left, in whatever way, and so before finish().
        const auto printed = qScopeGuard([this, bill] {          // also when the screen has gone
            if (m_now.billing().printsBill())
                print({.bill = bill});
        });
        co_await host().showPrepaidSheet(bill);
    }
    finish();
}

// A counter bill: paid, to be paid at the door, or printed and still open here.
Task<Bill> BillFlow::saveCounter(CounterSave save)
{
    const Saving saving(*this);
    const Cart sold = m_cart;
    // Both are read before the save, because forgetHeldCart() clears m_kitchen and m_kots
    // afterwards, and papersOf() still needs the answers.
    const KitchenChanges news = kitchenNews();
    const bool kitchenHasIt = kitchenKnows();
    // A bill that was printed before is passed as reuse, so paying it goes on with that bill. The
    // saved cart and the web order end through alongside.
    const SaveOptions options{.takesKot = takesKot(news), .payLater = !save.payment, .reuse = m_stored, .delivery = save.delivery,
                              .alongside = orderEnds(save.delivery != nullptr), .kots = m_kots};
    const Bill bill = co_await m_billing->save(restaurant(), m_now.menu(), contentFor(save.payment), m_now.actor(), options);

    // orderEnds() took the saved cart out of the database, so the flow mustn't hold on to it.
    forgetHeldCart();
    Papers papers = papersOf(bill, save, news, kitchenHasIt);
    if (save.isPaidFirst && !bill.isSettled())
        papers.bill.reset();
    print(std::move(papers));
    // A payment split over several accounts says nothing about the next one, and neither does one
    // made while a code was on show. Only a single plain account is remembered.
    if (save.payment && save.payment->payments.size() == 1 && !accountOfCode())
        m_lastAccount = save.payment->payments.first().account;
    // Neither paid nor on its way: the bill stays on the screen with its stored form beside it, so
    // that the next save can tell what has changed.
    if (!save.payment && !save.delivery) {
        m_stored = bill;
        m_offers = CartOffers(bill);
        takeStamps(bill);
        co_return bill;
    }
    m_stored.reset();
    // The next cart keeps the type, the number series and the app, but not the app's order number,
    // which belongs to this bill alone.
    startNext({.type = sold.type, .linePrefix = bill.seriesLetter,
               .platform = sold.platform ? std::optional(withTermsNow(sold.platform->withOrderNo({}))) : std::nullopt});
    co_return bill;
}

Task<std::optional<HeldCart>> BillFlow::heldCartNow()
{
    const auto find = [place = HeldPlace::of(restaurant()), id = heldId()](Tx &tx) { return heldCartWith(tx, place, id); };
    co_return co_await m_database->transaction(find);
}

// Another till may have taken up the same saved cart, and changed or billed it. Gives whether to go on, as with any other cart.
Task<bool> BillFlow::ownsHeldCart()
{
    const std::optional<HeldCart> now = m_held ? co_await heldCartNow() : std::nullopt;
    // A cart that was never saved for later has nothing to compare, and one that is the same as
    // before goes on without a word.
    if (!m_held || (now && now->isAs(*m_held)))
        co_return true;
    if (now) {
        // The newer cart takes the place of the one on the screen. The save stops so that the
        // person can look at it, and the next try compares with that one.
        say(BillToast::Error, takeUp(*now) + QStringLiteral(". Check the cart and go on."));
        co_return false;
    }
    const BillQuestion question{BillAsk::HeldCartGone, QStringLiteral("Go on with this cart?"),
                                QStringLiteral("It is no longer among the saved carts: somebody may have billed or deleted it on another device."),
                                QStringLiteral("Go on"), QStringLiteral("Stay")};
    if (!co_await host().ask(question))
        co_return false;
    // Forgotten, so that saving doesn't try to remove a cart that is gone and the question doesn't
    // come again. If the screen went while it was open, the save stops after all.
    m_held.reset();
    co_return m_host != nullptr;
}

// Another device may have paid, cancelled or changed the bill that is open here. Gives whether to go on with it.
Task<bool> BillFlow::isStillOpen()
{
    // With no stored bill and no table to bill, only the saved cart can have changed.
    if (!m_stored && !is<TableBill>())
        co_return co_await ownsHeldCart();
    const auto look = [desk = Desk(restaurant(), m_now.actor(), m_clock), mode = m_mode, lines = m_cart.lines, shown = m_stored](Tx &tx) {
        if (const auto *table = std::get_if<TableBill>(&mode))
            checkTable(tx, desk, table->table, lines);
        if (!shown)
            return std::optional<Bill>();
        // A settled bill is being edited and has to stand still; any other has to be unpaid still.
        return std::optional(shown->isSettled() ? standingBill(tx, desk, *shown) : unpaidBill(tx, desk, *shown));
    };
    const std::optional<Bill> now = co_await m_database->transaction(look);
    const QString change = now ? changedMeanwhile(*now, *m_stored) : QString();
    if (change.isEmpty())
        co_return true;
    // The bill as it is now replaces the one on the screen, so a second try is compared with what
    // the person has seen.
    takeUp(*now);
    say(BillToast::Error, change);
    co_return false;
}

Task<bool> BillFlow::wasSettledElsewhere()
{
    const auto self = shared_from_this();
    // Asked before and after the read, because the person may start something during the wait. The
    // second time it comes before m_stored is read again, and the id shows whether the same bill
    // is still open.
    const auto isUntouched = [this] { return isPrinted() && !m_isActing && !m_busy && isAsStored(); };
    if (!isUntouched())
        co_return false;
    const auto read = [id = restaurant().id, bill = m_stored->id](Tx &tx) { return storedBill(tx, id, bill); };
    const std::optional<Bill> now = co_await m_database->transaction(read);
    co_return now && now->status != BillStatus::Unpaid && isUntouched() && now->id == m_stored->id;
}

// Its place among the saved carts, and what the kitchen has done of it, go over to the bill. What a guest had ordered on the website leaves
// the board: with its delivery, or now.
std::function<void(Tx &, const Bill &)> BillFlow::orderEnds(bool isBrought) const
{
    // A bill that is already stored passes no web order, so one that was printed and is then paid
    // doesn't report it a second time.
    const std::optional<QString> webOrder = isBrought || m_stored ? std::nullopt : m_delivery.webOrderId;
    return [place = HeldPlace::of(restaurant()), held = m_held, approval = m_approval, webOrder](Tx &tx, const Bill &bill) {
        if (webOrder)
            webOrderWasBilled(tx, place.restaurantId, *webOrder, bill.id);
        if (!held)
            return;
        tellTakenOff(tx, place, held->kitchen, bill.lines, approval);
        // The kitchen's progress moves to the bill before the saved cart that it belongs to is
        // removed.
        carryKitchenStatus(tx, place.restaurantId, held->id, held->kitchen, held->kots, bill);
        removeHeldCart(tx, place, held->id, held);
    };
}

void BillFlow::forgetHeldCart()
{
    m_held.reset();
    m_kitchen.clear();
    m_kots.clear();
}

void BillFlow::startNext(Cart cart)
{
    // m_stored isn't touched here; saveCounter() clears it before it calls this.
    m_offers = {};
    m_deliveryCharge = {};
    m_delivery = firstDelivery();
    m_table.reset();
    forgetHeldCart();
    // Set last, when nothing of the former order is left in the flow.
    setCart(std::move(cart));
}

// The KOT numbers that the saved bill gave its lines: later changes are told from them. Somebody may have wanted more of one meanwhile.
void BillFlow::takeStamps(const Bill &bill)
{
    Cart cart = m_cart;
    for (const BillLine &saved : bill.lines) {
        const auto line = std::ranges::find(cart.lines, saved.id, &BillLine::id);
        // A dish taken off meanwhile isn't brought back, and a line that already has its KOT
        // number keeps it.
        if (line == cart.lines.end() || line->kotNo != 0)
            continue;
        // If 2 were saved under KOT 7 and the line says 3 by now, it first becomes 2 with number
        // 7. Then orderQty() is asked for 3, so the third dish counts as ordered after that KOT.
        const double wanted = line->qty;
        std::tie(line->kotNo, line->qty) = std::tuple(saved.kotNo, saved.qty);
        cart = cart.orderQty(saved.id, wanted);
    }
    // All lines are worked out on a copy, and the cart is set once at the end.
    setCart(std::move(cart));
}

QStringList BillFlow::savedTexts(const Bill &bill) const
{
    QStringList texts{"Saved " + bill.number};
    // Without a token only the bill's number is said. sell() and saveDelivery() add the change or
    // the rider before they join the parts.
    if (bill.token)
        texts << "Token " + tokenText(m_now.billing().tokenPrefix, *bill.token);
    return texts;
}

QString BillFlow::pendingText(const Bill &bill) const
{
    return bill.number + " · " + m_now.money(bill.total) + " · payment pending";
}
