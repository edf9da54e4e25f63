// What can be done with the guests of a table. A command goes on when its page is closed meanwhile: what is stored has to reach the
// kitchen. Only notices need the page.
#include "core/clock.h"
#include "core/money/money.h"
#include "features/auth/session_controller.h"
#include "features/billing/billing_settings.h"
#include "features/orders/bill_documents.h"
#include "features/printing/print_actions.h"
#include "features/selling/bill_flow.h"
#include "features/selling/billing_service.h"
#include "features/selling/cart_edits.h"
#include "features/selling/kitchen_slips.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_texts.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/page_print_host.h"
#include "pages/kitchen/kitchen_controller.h"
#include "pages/orders/bill_payment.h"
#include "pages/security/pin_questions.h"
#include "pages/tables/table_controller.h"
#include "pages/tables/table_questions.h"
#include <algorithm>

namespace {

void tell(const QPointer<TableController> &page, const QString &text, ToastKind kind = ToastKind::Success)
{
    if (page)
        showToast(page, text, kind);
}

QList<qint64> takeawayKots(const RunOrder &order)
{
    QList<qint64> numbers;
    for (const Kot &kot : order.kots)
        if (kot.takeaway)
            numbers << kot.no;
    return numbers;
}

// What is not billed yet and went to the kitchen.
QList<BillLine> kitchenLines(const RunOrder &order)
{
    QSet<QString> sent;
    for (const Kot &kot : order.kots)
        for (const BillLine &line : kot.lines)
            if (!kot.addedToBill)
                sent << line.id;
    // The unbilled lines give the quantities; the KOTs only tell which line ids to keep.
    QList<BillLine> lines = order.unbilledLines();
    lines.removeIf([&sent](const BillLine &line) { return !sent.contains(line.id); });
    return lines;
}

// The joined tables belong to the same guests, so the table pickers leave them out along with the
// main one.
QStringList withJoined(const SeenTable &table)
{
    return QStringList{table.id} + table.order.joined;
}

}

// Gathers what a command needs, so that it can go on without the page. The order is a snapshot of
// what is shown at this moment; commands that wait for an answer read it again with `now()`.
// Callers check first that restaurant() isn't null. A missing order becomes an empty one.
TableController::Visit TableController::visit()
{
    const RunOrder *now = order();
    return {.page = this, .restaurant = *restaurant(),
            .table = {.id = mainTable(), .name = title(), .order = now ? *now : RunOrder()}, .actor = providers().get<SessionController>()->actor(),
            .clock = *providers().get<Clock>(), .database = providers().get<SessionDatabase>(), .orders = providers().get<OrdersRepository>(), .billing = providers().get<BillingService>(),
            .prints = providers().get<PrintActions>(), .host = pagePrintHost(this)};
}

// Drops the command silently when the page isn't open or its restaurant or order is gone.
void TableController::begin(Command command)
{
    if (m_isOpen && restaurant() && order())
        launch(command(visit()));
}

QString TableController::Visit::symbol() const
{
    return currencySymbol(restaurant.currencyCode());
}

// Reads the order again, in one transaction so that table, title and order fit together. It looks
// for the guests, not for the table id of the snapshot, as they may sit at another table by now.
// Throws when they have left.
Task<SeenTable> TableController::Visit::now() const
{
    const auto read = [id = restaurant.id, guests = Guests(table)](Tx &tx) {
        const TableStates tables = runningTables(tx, id);
        const QString table = tableOf(guests, tables);
        if (table.isEmpty())
            throw ValidationException(guestsHaveLeft());
        const RunOrder order = std::get<RunningTable>(tables[table]).order;
        return SeenTable{.id = table, .name = tableTitle(floorNow(tx, id), table, order), .order = order};
    };
    co_return co_await database->transaction(read);
}

// Nothing comes back if the bill can't be found here. Then settleNow and cancelNow refuse to go
// on, while billNow continues without it.
Task<std::optional<Bill>> TableController::Visit::printedBill(RunOrder order) const
{
    const QString bill = order.printed ? order.printed->billId : QString();
    const auto read = [bill, place = restaurant.id](Tx &tx) { return storedBill(tx, place, bill); };
    co_return co_await database->transaction(read);
}

// The details go between the table and the actor, so they must come in the order in which the
// command takes them. The result is the change id that `confirm` takes.
template <class Command, class... Details>
Task<QString> TableController::Visit::change(Command command, Details... details) const
{
    co_return co_await orders->change(restaurant.id, command, table, details..., actor);
}

Task<> TableController::Visit::confirm(QString changeId) const
{
    // An empty id has nothing to be confirmed. A refusal becomes an exception, so the caller's
    // next steps, such as telling of success or leaving the page, don't run.
    const auto refusal = changeId.isEmpty() ? std::nullopt : co_await orders->confirm(restaurant.id, changeId);
    if (refusal)
        throw ValidationException(*refusal);
}

// The type is looked up in the snapshot, so a KOT sent after it was taken comes out as dine-in,
// and editNow sets the type itself. With number 0 and no lines the result is a mere head, from
// which other slips are made.
KotSlip TableController::Visit::slip(qint64 kotNo, const QList<BillLine> &lines) const
{
    const bool isTakeaway = takeawayKots(table.order).contains(kotNo);
    return {.no = kotNo, .order = table.order.no, .at = clock.seconds(), .type = isTakeaway ? OrderType::Takeaway : OrderType::DineIn, .lines = lines, .by = actor.name, .table = table.name};
}

// `told` is for the person, unless they have to tell the kitchen themselves.
Task<> TableController::Visit::cancelSlips(QList<KotLines> cancelled, KitchenChanges::Tags tags, QString told) const
{
    co_await prints->printKots(restaurant, leftOutSlips(slip(0, {}), table.order, {.cancelled = cancelled, .cancelledTags = tags}), host, {}, told);
}

Task<> TableController::Visit::movedSlips() const
{
    // Has to run once the change is stored: this read then gives the new table for the head, while
    // `table.name` still holds the former one.
    const SeenTable seen = co_await now();
    KotSlip head = slip(0, {});
    head.table = seen.name;
    // The leading `::` picks the free function; without it the name would mean this very method.
    const auto read = [id = restaurant.id, head, seen, was = table.name](Tx &tx) { return ::movedSlips(tx, id, head, seen.order, seen.id, was); };
    co_await prints->printKots(restaurant, co_await database->transaction(read), host, seen.id);
}

// Stores nothing: the signal hands on the table, its title and its guests to whoever takes the
// order.
void TableController::openKot(bool takeaway)
{
    if (m_isOpen && may("bill", "take orders"))
        emit ordering(QVariant::fromValue(BillStart{.mode = TableKot{.tableId = mainTable(), .title = title(), .takeaway = takeaway, .guests = m_guests}}));
}

void TableController::newKot()
{
    openKot(false);
}

// On a touch device a question comes first; if it is confirmed, that way ends in openKot(true) as
// well.
void TableController::takeaway()
{
    if (m_isTouch)
        begin(&TableController::takeawayNow);
    else
        openKot(true);
}

Task<> TableController::takeawayNow(Visit visit)
{
    const Confirmation question{.title = "Add a takeaway order?", .message = "A takeaway KOT will be added to " + visit.table.name + ", on the same bill.",
                                .confirmLabel = "Add takeaway"};
    // The page is tested again after the answer, because it may have been closed while the
    // question was open.
    if (co_await askToConfirm(visit.page, question) && visit.page)
        visit.page->openKot(true);
}

void TableController::act()
{
    // Indexed by the value of step(): 0 and 1 bill, 2 closes, 3 settles. Whoever adds or reorders
    // steps must change this list along with them, or the button runs another command.
    static constexpr Command commands[] = {&TableController::billNow, &TableController::billNow, &TableController::closeNow, &TableController::settleNow};
    if (canAct())
        begin(commands[int(step())]);
}

void TableController::run(const QString &command)
{
    static const QHash<QString, Command> commands{
        {"move", &TableController::moveNow}, {"merge", &TableController::mergeNow}, {"split", &TableController::splitNow}, {"items", &TableController::cancelItemsNow},
        {"note", &TableController::noteNow}, {"customer", &TableController::customerNow}, {"unmerge", &TableController::unmergeNow}, {"cancel", &TableController::cancelNow}};
    // An unknown name gives a null member pointer and is ignored.
    if (const Command known = commands.value(command))
        begin(known);
}

Task<> TableController::billNow(Visit visit)
{
    // Asked before the order is read again, so the bill also has what was ordered while the
    // question was open.
    if (!co_await mayDropWaiting(visit.page, visit.restaurant.id, visit.table.order, "Billing frees the table and", "Bill anyway", "on the bill"))
        co_return;
    const SeenTable now = co_await visit.now();
    if (!visit.page)
        co_return;
    if (now.order.unbilledLines().isEmpty()) {
        tell(visit.page, "Nothing left to bill. Close the table instead.", ToastKind::Info);
        co_return;
    }
    TableBill bill{.table = now, .printed = co_await visit.printedBill(now.order)};
    // Only a printed bill that is still unpaid goes along with the new one; with any other status
    // the counter starts without it.
    if (bill.printed && bill.printed->status != BillStatus::Unpaid)
        bill.printed.reset();
    if (!visit.page)
        co_return;
    if (visit.page->m_isTouch) {             // there the counter returns to this page
        // Called later, when the page may be gone, so it holds a guarded pointer and tests it.
        bill.onBilled = [page = visit.page](const QString &billId) {
            if (page)
                emit page->left(billId);
        };
    }
    emit visit.page->ordering(QVariant::fromValue(BillStart{.mode = std::move(bill)}));
}

Task<> TableController::splitNow(Visit visit)
{
    const QList<BillLine> lines = visit.table.order.unbilledLines();
    const PickLines question{.purpose = PickLines::Split, .lines = lines, .symbol = visit.symbol(), .takeaway = takeawayKots(visit.table.order)};
    // With nothing left to bill no question is asked, and the command ends as if it had been
    // dismissed.
    const auto chosen = lines.isEmpty() ? std::nullopt : co_await askForLines(visit.page, question);
    if (!chosen)
        co_return;
    const SeenTable now = co_await visit.now();
    // The choice was made from the snapshot. If the order has got a bill meanwhile, or no longer
    // has these lines unbilled, going on could bill a dish twice.
    if (now.order.hasBill() || !now.order.hasUnbilled(*chosen))
        throw ValidationException(itemsHaveGone());
    if (visit.page)
        emit visit.page->ordering(QVariant::fromValue(BillStart{.mode = TableBill{.table = now, .lines = *chosen, .split = true}}));
}

Task<> TableController::settleNow(Visit visit)
{
    const std::optional<Bill> bill = co_await visit.printedBill(visit.table.order);
    if (!bill)
        throw ValidationException(QStringLiteral("The bill is not on this device yet. Pull to sync."));
    // Payment can only be asked for on the page; if that is closed by now, nothing is settled.
    const auto settled = visit.page ? co_await takeBillPayment(visit.page, visit.restaurant, *bill) : std::nullopt;
    if (!settled)
        co_return;
    // The page is left before printing, so nobody waits there for the printer. What follows uses
    // only the visit.
    if (visit.page)
        emit visit.page->left(settled->id);
    if (BillingSettings::of(visit.restaurant).printsBill())
        co_await visit.prints->printBill(visit.restaurant, *settled, visit.host);
}

Task<> TableController::closeNow(Visit visit)
{
    if (!co_await mayDropWaiting(visit.page, visit.restaurant.id, visit.table.order, "Closing the table", "Close anyway", "billed"))
        co_return;
    // `change` gives the id and `confirm` throws on a refusal, so "Table closed" shows only after
    // it went through.
    co_await visit.confirm(co_await visit.change(closeTable));
    tell(visit.page, "Table closed");
    if (visit.page)
        emit visit.page->left({});
}

Task<> TableController::moveNow(Visit visit)
{
    const auto to = co_await askTable(visit.page, visit.restaurant.id, {.title = "Move to a free table", .pick = PickTables::Free, .exclude = withJoined(visit.table)});
    if (!to || to->isEmpty())
        co_return;
    if (visit.page)
        visit.page->m_isMoving = true;       // it goes along, and says so
    // A refused move throws here, so no slip sends the kitchen to the wrong table.
    co_await visit.confirm(co_await visit.change(moveGuests, *to));
    co_await visit.movedSlips();
}

Task<> TableController::mergeNow(Visit visit)
{
    const QString name = visit.page->m_floor->nameOf(visit.table.id);
    const auto others = co_await askTables(visit.page, visit.restaurant.id,
                                           {.title = "Merge tables into " + name, .pick = PickTables::Mergeable, .exclude = withJoined(visit.table)});
    // A dismissed dialog and an empty choice both end here.
    if (!others || others->isEmpty())
        co_return;
    co_await visit.change(mergeTables, *others);
    tell(visit.page, "Tables merged");
}

Task<> TableController::unmergeNow(Visit visit)
{
    // Ids, names and choices are filled in the same order, so the picked index fits all three:
    // index 1 of T2 and T5 frees T5.
    const QStringList ids = visit.table.order.joined;
    QStringList names;
    QList<PickChoice> choices;
    for (const QString &id : ids) {
        names << visit.page->m_floor->nameOf(id);
        choices << PickChoice{.text = names.last()};
    }
    const auto place = ids.isEmpty() ? std::nullopt : co_await askToPick(visit.page, "Unmerge which table?", choices);
    if (!place)
        co_return;
    co_await visit.change(unmergeTable, ids[*place]);
    tell(visit.page, names[*place] + " is free again; its KOTs stay on this order");
    co_await visit.movedSlips();
}

Task<> TableController::noteNow(Visit visit)
{
    const QString before = visit.table.order.note.value_or(QString());
    const auto note = co_await askForText(visit.page, {.title = "Order note", .label = "For the kitchen and the bill", .initial = before});
    if (!note)
        co_return;
    co_await visit.change(changeNote, before, *note);
    // The note is handed on as typed, but the kitchen gets no slip if only the spaces around it
    // differ: "No onion " after "No onion" prints nothing.
    if (note->trimmed() == before)
        co_return;
    // Read after the change, so the slips carry the new note and the table's present name.
    const SeenTable now = co_await visit.now();
    KotSlip head = visit.slip(0, {});
    head.table = now.name;
    co_await visit.prints->printKots(visit.restaurant, changedSlips(head, now.order, KotUpdate::asBelow), visit.host, now.id);
}

Task<> TableController::customerNow(Visit visit)
{
    const auto &before = visit.table.order.customer;
    const auto choice = co_await askCustomer(visit.page, visit.restaurant,
                                             {.title = "Customer for this table", .noneLabel = before ? std::optional(QStringLiteral("Remove customer")) : std::nullopt},
                                             before ? before->id : QString());
    // Nothing at all means the dialog was dismissed. A choice without a customer means "Remove
    // customer" and is stored as such.
    if (!choice)
        co_return;
    co_await visit.change(changeCustomer, choice->customer ? std::optional(billCustomerOf(*choice->customer)) : std::nullopt);
    tell(visit.page, choice->customer ? choice->customer->name + " added to the table" : QStringLiteral("Customer removed"));
}

// Who may cancel alone gives a PIN at the start. Others need a manager's approval, asked for only
// after they have confirmed, so no manager is called for an order that is then kept. Either
// refusal ends the command with nothing changed.
Task<> TableController::cancelNow(Visit visit)
{
    const bool mayAlone = visit.restaurant.canCancel();
    if (mayAlone && !co_await requirePin(visit.page, PinAction::CancelBill))
        co_return;
    // A printed bill has to be voided before its order can go. If it isn't on this device its
    // status can't be known, so that stops the command, too.
    if (visit.table.order.printed) {
        const std::optional<Bill> bill = co_await visit.printedBill(visit.table.order);
        if (!bill)
            throw ValidationException(QStringLiteral("The bill is not on this device yet. Pull to sync."));
        if (bill->status != BillStatus::Voided)
            throw ValidationException(cancelBillFirst(bill->number));
    }
    const Confirmation question{.title = "Cancel this order?",
                                .message = "Every KOT on it is dropped and the table becomes free. Tell the kitchen to stop anything not yet made.",
                                .confirmLabel = "Cancel order", .cancel = "Keep order", .danger = true};
    if (!visit.page || !co_await askToConfirm(visit.page, question) || !visit.page)
        co_return;
    std::optional<QString> approval;
    if (!mayAlone && !(approval = co_await askManagerApproval(visit.page, ApprovalAct::CancelTable, visit.restaurant.id)))
        co_return;
    const SeenTable now = co_await visit.now();
    const auto isNew = [&known = visit.table.order.held](const HeldItems &saved) { return std::ranges::find(known, saved.hid, &HeldItems::hid) == known.end(); };
    // The snapshot must cover all that is unbilled now, and no saved items may have come in since.
    // If the person saw two teas and a third was ordered during the questions, the snapshot
    // doesn't cover it and nothing is cancelled.
    if (!visit.table.order.hasUnbilled(now.order.unbilledLines()) || std::ranges::any_of(now.order.held, isNew))     // nobody has approved that
        throw ValidationException("More was ordered at " + now.name + " meanwhile. Look at the order again before you cancel it.");
    // The slips at the end list what is cancelled now, not what was shown at the start. It has to
    // be kept before the change, which drops the order.
    visit.table = now;
    co_await visit.confirm(co_await visit.change(cancelTable, approval));
    tell(visit.page, "Order cancelled");
    if (visit.page)
        emit visit.page->left({});
    // Compared with nothing, all that the kitchen still had counts as cancelled. This comes after
    // leaving the page, as it doesn't need it.
    co_await visit.cancelSlips(kitchenChanges(kitchenLines(visit.table.order), {}).cancelled, {});
}

// A colleague may have changed the same: it isn't taken off or added twice.
static void checkUnchanged(const QList<BillLine> &changed, const RunOrder &shown, const RunOrder &now)
{
    // Compared in both directions, so a difference counts whichever side has more. Differences in
    // lines outside `changed` are let through: a colleague's work on another dish doesn't stop
    // this one.
    const QList<BillLine> before = shown.unbilledLines(), after = now.unbilledLines();
    for (const BillLine &line : linesBeyond(before, after) + linesBeyond(after, before))
        if (std::ranges::find(changed, line.id, &BillLine::id) != changed.end())
            throw ValidationException("This KOT was changed meanwhile. Look at it again.");
}

// Takes items off that the kitchen has, and tells it so. False: nobody allowed it. `told` is for the person.
Task<bool> TableController::takeOff(Visit visit, KitchenChanges changes, QString told)
{
    // The condition is true when permission is missing: the PIN failed for someone who may edit
    // KOTs, or no manager approved for someone who may not. `approval` stays empty in the first
    // case and is stored that way.
    std::optional<QString> approval;
    if (visit.restaurant.canEditKot() ? !co_await requirePin(visit.page, PinAction::KotEdit)
                                      : !(approval = co_await askManagerApproval(visit.page, ApprovalAct::ChangeKot, visit.restaurant.id)))
        co_return false;
    const SeenTable now = co_await visit.now();
    // Checked only after the PIN or approval, since the order can change while the person is being
    // asked.
    for (const KotLines &kot : changes.cancelled)
        checkUnchanged(kot.lines, visit.table.order, now.order);
    co_await visit.confirm(co_await visit.change(cancelItems, changes.cancelled, approval));
    co_await visit.cancelSlips(changes.cancelled, changes.cancelledTags, told);
    co_return true;
}

Task<> TableController::cancelItemsNow(Visit visit)
{
    const QList<BillLine> lines = kitchenLines(visit.table.order);
    const PickLines question{.purpose = PickLines::Cancel, .lines = lines, .symbol = visit.symbol(), .takeaway = takeawayKots(visit.table.order),
                             .printsKots = co_await visit.prints->printsKots(visit.restaurant.id)};
    const auto chosen = lines.isEmpty() ? std::nullopt : co_await askForLines(visit.page, question);
    if (!chosen)
        co_return;
    // `left` holds what stays of each line: with 3 ordered and 1 picked, 2 stay. Lines not picked
    // keep their full quantity, so the edit has nothing to cancel in them.
    QHash<QString, double> left;
    for (const BillLine &line : lines)
        left[line.id] = line.qty;
    for (const BillLine &line : *chosen)
        left[line.id] -= line.qty;
    // The text counts lines, not quantities: two dishes with three taken off each give "2 items
    // cancelled".
    co_await takeOff(visit, kotEdit(lines, left), QStringLiteral("%1 item%2 cancelled").arg(chosen->size()).arg(chosen->size() == 1 ? "" : "s"));
}

void TableController::edit(const QString &batchId)
{
    if (const Kot *kot = kotWith(batchId); kot && restaurant())
        launch(editNow(visit(), *kot));
}

Task<> TableController::editNow(Visit visit, Kot kot)
{
    // Only what this KOT still has unbilled can be edited. If that is nothing, no dialog opens.
    QList<BillLine> lines = visit.table.order.unbilledLines();
    lines.removeIf([&kot](const BillLine &line) { return std::ranges::find(kot.lines, line.id, &BillLine::id) == kot.lines.end(); });
    const QString name = QStringLiteral("KOT #%1").arg(kot.no);
    const bool printsKots = co_await visit.prints->printsKots(visit.restaurant.id);
    if (lines.isEmpty() || !visit.page)
        co_return;
    const auto changes = co_await askForKotEdit(visit.page, "Edit " + name + (kot.takeaway ? " · Takeaway" : ""), lines, visit.symbol(), *visit.page->m_menu, printsKots);
    if (!changes)
        co_return;
    // takeOff checks the lines that shrink; this checks those that grow. They are marked in
    // `addedTags` by their id and a plus sign, so line a1 is found as "a1+".
    QList<BillLine> more = lines;
    more.removeIf([&changes](const BillLine &line) { return !changes->addedTags.contains(line.id + '+'); });
    checkUnchanged(more, visit.table.order, (co_await visit.now()).order);
    const bool takesOff = !changes->cancelled.isEmpty();
    // Taking off comes first, and if it isn't allowed the extra items aren't sent either. When
    // there are extras it tells the person nothing, because the message at the end covers both
    // parts.
    if (takesOff && !co_await takeOff(visit, *changes, changes->added.isEmpty() ? name + " updated" : QString()))
        co_return;
    if (changes->added.isEmpty())
        co_return;
    // Extra items go out as a new KOT with its own number. The table is read again, as the guests
    // may have moved during the questions.
    const SeenTable now = co_await visit.now();
    const qint64 extra = co_await visit.billing->sendKot(visit.restaurant, now.id, changes->added, visit.actor, {.takeaway = kot.takeaway});
    KotSlip slip = visit.slip(extra, changes->added);
    // The snapshot doesn't know the new number, so the type has to come from the edited KOT.
    slip.type = kot.takeaway ? OrderType::Takeaway : OrderType::DineIn;
    slip.update = KotUpdate{.tags = changes->addedTags};
    co_await visit.prints->printKots(visit.restaurant, {slip}, visit.host, now.id, (takesOff ? name + " updated · " : QString()) + QStringLiteral("KOT #%1 sent with the extra items").arg(extra));
}

// Does nothing while the same items are being saved; a second tap could otherwise send them twice.
void TableController::save(const QString &batchId, Saved how)
{
    const HeldItems *items = heldWith(batchId);
    if (items && restaurant() && !m_saving.contains(items->hid))
        launch(savedNow(visit(), *items, how));
}

void TableController::sendSaved(const QString &batchId)
{
    save(batchId, Saved::Send);
}

void TableController::billSaved(const QString &batchId)
{
    save(batchId, Saved::Bill);
}

void TableController::discardSaved(const QString &batchId)
{
    save(batchId, Saved::Discard);
}

Task<> TableController::savedNow(Visit visit, HeldItems items, Saved how)
{
    visit.page->m_saving << items.hid;
    visit.page->update();
    // Runs on every way out, an exception included, so the buttons work again after a failure. The
    // page may be gone by then.
    const auto done = qScopeGuard([page = visit.page, hid = items.hid] {
        if (!page)
            return;
        page->m_saving.remove(hid);
        page->update();
    });
    if (how == Saved::Discard) {
        co_await visit.change(dropSaved, items.hid);
        co_return;
    }
    const SeenTable now = co_await visit.now();
    const KotOptions options{.direct = how == Saved::Bill, .fromHeld = items.hid, .note = items.note.value_or(QString())};
    const qint64 kotNo = co_await visit.billing->sendKot(visit.restaurant, now.id, items.lines, visit.actor, options);
    // Items that go straight to the bill end here: the kitchen gets no slip for them.
    if (how == Saved::Bill) {
        tell(visit.page, "Added to the bill");
        co_return;
    }
    KotSlip slip = visit.slip(kotNo, items.lines);
    slip.table = now.name;
    slip.note = items.note;
    co_await visit.prints->printKots(visit.restaurant, {slip}, visit.host, now.id, QStringLiteral("KOT #%1 sent").arg(kotNo));
}

void TableController::reprint(const QString &batchId)
{
    const Kot *kot = kotWith(batchId);
    if (!kot || !restaurant())
        return;
    // The lambda captures nothing on purpose: its parameters are kept in the coroutine, while
    // captures would be gone with the lambda itself at the end of this statement.
    launch([](Visit visit, Kot kot) -> Task<> {
        KotSlip slip = visit.slip(kot.no, kot.lines);
        slip.type = kot.takeaway ? OrderType::Takeaway : OrderType::DineIn;
        slip.note = kot.note;
        co_await visit.prints->printKot(visit.restaurant, slip, visit.host, visit.table.id, PrintActions::Reprint);
    }(visit(), *kot));
}

// Groups the lines not served yet by their stage, so that an undo can put each back where it was.
// If the KOT isn't found or is served already, the map stays empty and nothing starts; a filled
// map means that `kot` isn't null.
void TableController::markServed(const QString &batchId)
{
    const Kot *kot = kotWith(batchId);
    Stages before;
    for (const BillLine &line : kot ? kot->lines : QList<BillLine>())
        if (const LineStatus stage = order()->statusOf(line.id); stage != LineStatus::Served)
            before[stage] << line.id;
    if (!before.empty() && restaurant())
        launch(serveNow(visit(), kot->no, before));
}

// What wasn't ready is gone from the kitchen's display, too: after a slip of the finger nobody would cook it.
Task<> TableController::serveNow(Visit visit, qint64 kotNo, Stages before)
{
    // All lines move in one change. No former stage is given, as they may come from different
    // ones.
    QStringList lines;
    for (const auto &[stage, ids] : before)
        lines += ids;
    co_await moveStagesNow(visit, lines, {}, LineStatus::Served);
    // The first key is the earliest stage. One dish still before Ready is enough for an undo to be
    // offered; if all were Ready, none is.
    if (visit.page && before.begin()->first < LineStatus::Ready)
        showUndo(visit.page, QStringLiteral("Served KOT #%1").arg(kotNo), [visit, before] {
            ::launch("Taking back what was served", takeBackNow(visit, before));     // the page may be closed by then
        });
}

Task<> TableController::takeBackNow(Visit visit, Stages before)
{
    // One change for each former stage, with Served given as the stage the lines come from.
    for (const auto &[stage, ids] : before)
        co_await moveStagesNow(visit, ids, LineStatus::Served, stage);
}

void TableController::setStage(const QString &lineId, int stage)
{
    const RunOrder *now = order();
    // The stage shown now goes along as the one to move from. Picking the same stage again stores
    // nothing.
    if (now && restaurant() && int(now->statusOf(lineId)) != stage)
        launch(moveStagesNow(visit(), {lineId}, now->statusOf(lineId), LineStatus(stage)));
}

Task<> TableController::moveStagesNow(Visit visit, QStringList lineIds, std::optional<LineStatus> from, LineStatus to)
{
    co_await visit.change(moveStages, lineIds, from, to);
}

void TableController::pickStage(const QString &lineId)
{
    const RunOrder *now = order();
    // Returns at the first match, so one tap opens one dialog. Without an order the list is empty
    // and nothing happens.
    for (const Kot &kot : now ? now->kots : QList<Kot>())
        for (const BillLine &line : kot.lines)
            if (line.id == lineId && restaurant())
                return launch(stageNow(visit(), line, now->statusOf(lineId)));
}

Task<> TableController::stageNow(Visit visit, BillLine line, LineStatus now)
{
    const auto chosen = co_await askForm<int>(visit.page, "StageDialog", new StageForm(line.name, now));
    // A dismissed dialog and the stage it opened with both leave the line as it is.
    if (chosen && LineStatus(*chosen) != now)
        co_await moveStagesNow(visit, {line.id}, now, LineStatus(*chosen));
}
