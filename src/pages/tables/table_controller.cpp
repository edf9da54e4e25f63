/*
 * Presents one table and its current order to QML: title, amounts, notices, possible actions and
 * the list of batches. start() begins to follow the restaurant's data, and an update then first
 * checks whether the guests have changed tables, next rebuilds the batch rows and last emits
 * changed. What is shown is computed afresh from order(), which is null while the table is free,
 * so whatever depends on an order comes out empty then. The state kept between updates is mainly
 * the table id and the guests being followed.
 */
#include "pages/tables/table_controller.h"
#include "pages/tables/kot_values.h"
#include "core/clock.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/selling/cart_edits.h"
#include "features/selling/cart_notes.h"
#include "features/billing/billing_settings.h"
#include "features/orders/bill_documents.h"
#include "features/orders/bill_texts.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include "features/tables/table_texts.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/user_interface.h"
#include <algorithm>

namespace {

QString countText(qint64 count, const char *what)
{
    return QStringLiteral("%1 %2%3").arg(QString::number(count), QLatin1String(what), count == 1 ? QString() : QStringLiteral("s"));
}

QString joined(QStringList parts)
{
    // A null QString equals an empty one, so both go and leave no separator behind: "7:12 PM" with
    // an empty name gives just "7:12 PM".
    parts.removeAll(QString());
    return parts.join(QStringLiteral(" · "));
}

qint64 worthOf(const QList<BillLine> &lines)
{
    qint64 worth = 0;
    for (const BillLine &line : lines)
        worth += priceFor(line.qty, line.price);
    return worth;
}

QString idOf(const Kot &kot)                 // two devices may have given out one number
{
    // The first line's id tells such batches apart. A KOT without lines has none to lend, so its
    // time and number stand in. The k keeps these ids apart from the h of saved items in the same
    // list.
    return kot.lines.isEmpty() ? 'k' + QString::number(kot.at) + '/' + QString::number(kot.no) : 'k' + kot.lines.first().id;
}

QString idOf(const HeldItems &items)
{
    return 'h' + items.hid;
}

}

void TableController::start()
{
    // Has to come before update(), which does nothing while the page isn't open, and before
    // answerCalls(), since canBill() is false until then.
    m_isOpen = true;
    m_isTouch = providers().get<UserInterface>()->isTouch();
    followRestaurant();
    followMinutes();
    follow(m_floor, floorProvider(providers(), m_restaurantId));
    follow(m_tables, tablesProvider(providers(), m_restaurantId));
    follow(m_menu, menuProvider(providers(), m_restaurantId));
    follow(m_calls, callsProvider(providers(), m_restaurantId));
    follow(m_guestOrders, qrOrdersProvider(providers(), m_restaurantId));
    follow(m_customers, customersProvider(providers(), m_restaurantId));
    update();
    answerCalls();
}

void TableController::setTableId(const QString &id)
{
    if (id == m_tableId)
        return;
    m_tableId = id;
    // Without this, followGuests() would find the old guests at their own table, take that for a
    // move and turn the page back to it.
    m_guests.reset();
    if (!m_isOpen)
        return;
    update();
    answerCalls();
}

void TableController::update()
{
    if (!m_isOpen || !restaurant())
        return;                              // the program leaves this page at once
    // Goes first because it may change m_tableId, and the rows are built from the order found
    // under that id.
    followGuests();
    showBatches();
    emit changed();
}

// The guests of this page may have moved, also from another device. Who sits here now shows only once they have left.
void TableController::followGuests()
{
    if (!m_tables.isReady())
        return;
    if (m_guests) {
        const QString table = tableOf(*m_guests, *m_tables);
        if (!table.isEmpty() && table != mainTable()) {
            const QString before = mainTable();
            // A move made here may not last. After moving T4 to T5, m_movedFrom holds T4; if the
            // same guests then turn up at T4 while T5 has an order, the toast says that T5 was
            // taken. The exchange runs on every change of table, so a move made elsewhere empties
            // the field and an old move can't match later.
            const bool isBack = table == std::exchange(m_movedFrom, m_isMoving ? before : QString()) && orderAt(before, *m_tables);
            m_tableId = table;
            m_guests->table = table;
            if (isBack)
                showToast(this, m_floor->nameOf(before) + " was taken meanwhile. The guests are still at " + m_floor->nameOf(table) + '.', ToastKind::Error);
            else
                showToast(this, "Moved to " + m_floor->nameOf(table), m_isMoving ? ToastKind::Success : ToastKind::Info);
            m_isMoving = false;
            emit moved(table);
        }
    }
    const RunOrder *now = order();
    // Taken anew with each update, so a new order at this table is picked up once the former
    // guests are gone. A free table leaves nobody to follow.
    m_guests = now ? std::optional(Guests{.table = mainTable(), .order = now->no, .openedBy = now->by.id}) : std::nullopt;
}

// Whoever opens a table has come to its guests.
void TableController::answerCalls()
{
    // A coroutine without captures: its parameters live in the coroutine's frame across each
    // co_await, while captures would go with the lambda object.
    const auto answer = [](std::shared_ptr<OrdersRepository> orders, QString restaurantId, QStringList tables) -> Task<> {
        for (const QString &table : tables)
            co_await orders->change(restaurantId, clearCall, table);
    };
    // A joined table can have a call of its own besides the one at its main table. If it isn't
    // joined, both ids are equal.
    QStringList calling{m_tableId, mainTable()};
    calling.removeDuplicates();
    calling.removeIf([this](const QString &table) { return !m_calls->contains(table); });
    if (!calling.isEmpty() && canBill())
        launch(answer(providers().get<OrdersRepository>(), m_restaurantId, calling));
}

QString TableController::mainTable() const
{
    // A table that isn't joined, or has no state, is its own main table. For T5 joined to T4 the
    // answer is T4.
    const auto state = m_tables->constFind(m_tableId);
    const auto *joined = state == m_tables->constEnd() ? nullptr : std::get_if<JoinedTable>(&*state);
    return joined ? joined->to : m_tableId;
}

const RunOrder *TableController::order() const
{
    return orderAt(m_tableId, *m_tables);
}

QString TableController::title() const
{
    const RunOrder *now = order();
    return now ? tableTitle(*m_floor, mainTable(), *now) : m_floor->nameOf(m_tableId);
}

QString TableController::due() const
{
    const RunOrder *now = order();
    const Restaurant *place = now ? restaurant() : nullptr;
    if (!place)
        return {};
    return money(now->currentTotal(BillingSettings::of(*place).rounding));
}

QString TableController::opened() const
{
    const RunOrder *now = order();
    return now ? joined({"Opened " + billTime(now->opened()), now->by.name.isEmpty() ? QString() : "by " + now->by.name}) : QString();
}

QString TableController::seats() const
{
    const DiningTable *table = m_floor->tables.find(mainTable());
    return table && table->seats ? QStringLiteral("%1 seats").arg(*table->seats) : QString();
}

QString TableController::elapsed() const
{
    return order() ? elapsedText(providers().get<Clock>()->seconds() - order()->opened()) : QString();
}

QStringList TableController::facts() const
{
    const RunOrder *now = order();
    if (!now)
        return {};
    double items = m_isTouch ? 0 : itemsOn(*now);
    // With m_isTouch only unbilled quantities are added up, so a line of 3 with 2 on a split bill
    // adds 1.
    if (m_isTouch)
        for (const BillLine &line : now->unbilledLines())
            items += line.qty;
    QStringList facts{qtyText(items) + (items == 1 ? " item" : " items"), countText(now->kots.size(), "KOT")};
    if (!now->held.isEmpty())
        facts << QStringLiteral("%1 saved").arg(now->held.size());
    const auto isHere = [this](const QrOrder &order) { return order.tableNow(*m_tables) == mainTable(); };
    if (std::ranges::any_of(stillWaiting(*m_guestOrders, providers().get<Clock>()->seconds()), isHere))
        facts << QStringLiteral("QR order");   // nobody has answered it, and they may be about to pay
    return facts;
}

bool TableController::hasStages() const
{
    // all_of is true for an empty list, so an order without KOTs has no stages. One KOT without
    // addedToBill is enough.
    return order() && !std::ranges::all_of(order()->kots, &Kot::addedToBill);
}

QString TableController::customer() const
{
    const auto customer = order() ? order()->customer : std::nullopt;
    if (!customer)
        return {};
    const BillCustomer now = customerAsNow(*customer, m_customers->find(customer->id));
    return joined({now.name, now.phone.value_or(QString())});
}

QString TableController::notice() const
{
    const RunOrder *now = order();
    if (!now || !now->printed)
        return {};
    const QString bill = "Bill " + now->printed->billNo;
    // The first test that fits wins: a paid bill is reported as paid even when a KOT came after
    // it. Only a bill that passes them all is shown as pending.
    if (now->printed->isPaid())
        return bill + " is paid. Close the table to free it; anything sent after that bill stays to be billed.";
    if (now->printed->isCancelled())
        return bill + " was cancelled. Bill again to make it anew.";
    if (now->printed->isPaidInPart)
        return bill + " has dishes that were billed or taken off on another device. Bill again to update it.";
    if (now->kotsAfterPrint())
        return bill + " was made before the latest KOT. Bill again to update it.";
    if (now->hasOtherCustomer())
        return bill + (now->customer ? " is not for " + now->customer->name : QStringLiteral(" is for a customer who was taken off")) + ". Bill again to update it.";
    return bill + " · " + money(now->printed->total) + " · payment pending";
}

TableController::Step TableController::step() const
{
    // Needs an order; action() and canAct() check for one before they call this.
    const RunOrder *now = order();
    if (now->canSettle())
        return Step::Settle;
    if (now->printed && now->printed->isPaid())
        return Step::Close;
    // Nothing is left to bill and part bills exist, so only closing remains. With neither lines
    // nor parts the step stays at billing, which canAct() then refuses.
    if (now->unbilledLines().isEmpty() && !now->parts.isEmpty())
        return Step::Close;
    return now->printed ? Step::BillAgain : Step::Bill;
}

QString TableController::action() const
{
    // Indexed by the value of Step, so the order here has to match the enum.
    static constexpr const char *labels[] = {"Bill", "Bill again", "Close table", "Settle"};
    return order() ? labels[int(step())] : QString();
}

bool TableController::canAct() const
{
    return order() && (step() == Step::Close || step() == Step::Settle || !order()->unbilledLines().isEmpty());
}

QVariantList TableController::more() const
{
    const RunOrder *now = order();
    if (!now)
        return {};
    QVariantList more;
    const auto add = [&more](bool isThere, const char *value, const char *text, const char *icon, bool danger = false) {
        if (isThere)
            more << QVariantMap{{"value", value}, {"text", text}, {"icon", icon}, {"danger", danger}};
    };
    // A line counts as in the kitchen when its number belongs to a KOT of this order without
    // addedToBill.
    const bool hasItems = !now->unbilledLines().isEmpty(), inKitchen = std::ranges::any_of(now->unbilledLines(), [&](const BillLine &line) {
        return std::ranges::any_of(now->kots, [&](const Kot &kot) { return kot.no == line.kotNo && !kot.addedToBill; });
    });
    add(!now->hasBill() && now->parts.isEmpty(), "merge", "Merge tables", "merge");
    add(!now->hasBill() && hasItems, "split", "Split bill", "split");
    add(m_isTouch && !now->printed && inKitchen, "items", "Cancel items", "minus");
    add(true, "note", now->note ? "Edit order note" : "Add order note", "note");
    add(can("customers"), "customer", now->customer ? "Change customer" : "Add customer", "customer");
    add(!now->joined.isEmpty(), "unmerge", "Unmerge a table", "tables");
    add(true, "cancel", "Cancel order", "unavailable", true);
    return more;
}

QStringList TableController::parts() const
{
    QStringList numbers;
    for (const PartBill &part : order() ? order()->parts : QList<PartBill>())
        numbers << part.billNo;
    return numbers;
}

void TableController::showBatches()
{
    std::vector<BatchRow> rows;
    if (const RunOrder *now = order()) {
        for (const HeldItems &items : now->held)
            rows.push_back({.id = idOf(items), .batch = valuesOf(items)});
        for (auto kot = now->kots.crbegin(); kot != now->kots.crend(); ++kot)
            if (!kot->lines.isEmpty())       // else all of it was taken off a bill that is cancelled
                rows.push_back({.id = idOf(*kot), .batch = valuesOf(*kot)});
    }
    m_batches.show(std::move(rows));
}

QVariantMap TableController::valuesOf(const HeldItems &items) const
{
    QVariantList lines;
    for (const BillLine &line : items.lines)
        lines << kotLineValues(line, money(line.amount()));
    return {{"batchId", idOf(items)}, {"icon", "saved"}, {"title", "Saved for later"}, {"detail", joined({billTime(items.at), items.by.name})},
            {"amount", money(worthOf(items.lines))}, {"note", joined({outOfStockText(items.lines, *m_menu), items.note.value_or(QString())})}, {"lines", lines}, {"waits", true}, {"busy", m_saving.contains(items.hid)}};
}

QVariantMap TableController::valuesOf(const Kot &kot) const
{
    const RunOrder &now = *order();
    QVariantList lines;
    QList<BillLine> due = now.unbilledLines();
    // What remains are this KOT's unbilled lines with their remaining quantities. A line of 3 with
    // 1 left reads "2 of 3 on a split bill", and one missing from due is fully billed.
    // sameQuantity keeps tiny floating-point remainders from counting as a split.
    due.removeIf([&kot](const BillLine &line) { return std::ranges::find(kot.lines, line.id, &BillLine::id) == kot.lines.end(); });
    bool isServed = true;
    for (const BillLine &line : kot.lines) {
        QVariantMap values = kotLineValues(line, money(line.amount()));
        if (!kot.addedToBill)
            values["stage"] = int(now.statusOf(line.id));
        isServed &= now.statusOf(line.id) == LineStatus::Served;
        const auto left = std::ranges::find(due, line.id, &BillLine::id);
        values["isBilled"] = left == due.end();
        if (left == due.end())
            values["billed"] = QStringLiteral("On a split bill");
        else if (line.qty - left->qty > sameQuantity)
            values["billed"] = QStringLiteral("%1 of %2 on a split bill").arg(qtyText(round3(line.qty - left->qty)), qtyText(line.qty));
        lines << values;
    }
    // The amount is what is still due on this KOT, not what it was worth when ordered.
    QVariantMap values = kotValues(kot, due.isEmpty() ? QStringLiteral("Billed") : money(worthOf(due)), lines);
    values.insert({{"batchId", idOf(kot)}, {"notPrinted", !kot.addedToBill && !now.printedKots.contains(kot.no)}, {"canServe", !kot.addedToBill && !isServed},
                   {"number", kot.addedToBill ? "" : "KOT #" + QString::number(kot.no)},
                   {"canEdit", m_isTouch && !kot.addedToBill && canBill() && !now.printed && !due.isEmpty()}});
    return values;
}

const Kot *TableController::kotWith(const QString &batchId) const
{
    const RunOrder *now = order();
    // Without an order the iterator is a placeholder that is never compared, since the return
    // tests now first. The pointer leads into the order itself, so it must not be kept across a
    // change of the table data.
    const auto found = now ? std::ranges::find(now->kots, batchId, [](const Kot &kot) { return idOf(kot); }) : QList<Kot>::const_iterator();
    return now && found != now->kots.end() ? &*found : nullptr;
}

const HeldItems *TableController::heldWith(const QString &batchId) const
{
    const RunOrder *now = order();
    const auto found = now ? std::ranges::find(now->held, batchId, [](const HeldItems &items) { return idOf(items); }) : QList<HeldItems>::const_iterator();
    return now && found != now->held.end() ? &*found : nullptr;
}

TILLORA_QML_TYPE("Tillora.Pages", TableController)
#include "moc_table_controller.cpp"
