/*
 * Accepts or rejects the orders that guests send, and sees that an accepted one is printed. The
 * slip is stored on this device before the server is asked. A clear yes leads through seated to
 * print, a sure refusal removes the stored slip, and an unsure answer hands it to follow. From
 * there, as after a restart through resume, printWhatCame waits until a running table shows the
 * KOT and then prints it. Methods that suspend hold the desk through a shared pointer to itself.
 */
#include "features/selling/guest_order_desk.h"
#include "core/async/async.h"
#include "core/business_day.h"
#include "core/db/key_values.h"
#include "core/db/session_database.h"
#include "core/errors/errors.h"
#include "features/auth/session_controller.h"
#include "features/orders/number_issuing.h"
#include "features/printing/print_actions.h"
#include "features/printing/print_jobs.h"
#include "features/printing/printed_kots.h"
#include "features/tables/floor.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include "features/tables/table_texts.h"
#include <algorithm>

static QString keyFor(const QString &restaurantId)
{
    return "guests.accepted." + restaurantId;
}

// The slip and its table have the form of a KOT print job; the id of the person who accepted is
// added to it, because printWhatCame needs it to recognise the KOT.
JsonObject GuestOrderDesk::Accepted::toJson() const
{
    JsonObject json = kotJobPayload(slip, tableId);
    json["acc"] = jsonText(by);
    return json;
}

// Gives nothing unless slip, table and person are all there, since without one of them the slip
// could not be matched or printed at its table.
std::optional<GuestOrderDesk::Accepted> GuestOrderDesk::Accepted::fromJson(const Json &value)
{
    const JsonObject &json = membersOf(&value);
    const auto slip = kotFromPayload(json);
    const auto tableId = textAt(json, "tid"), by = textAt(json, "acc");
    return slip && tableId && by ? std::optional(Accepted{*slip, *tableId, *by}) : std::nullopt;
}

// A key without a value is read as empty text, and text that does not parse is passed on as no
// elements.
QList<GuestOrderDesk::Accepted> GuestOrderDesk::kept(Tx &tx, const QString &restaurantId)
{
    const auto all = parseJson(getValue(tx, keyFor(restaurantId)).value_or(QString()).toStdString());
    return readEach(elementsOf(all ? &*all : nullptr), &Accepted::fromJson);
}

// Replaces the whole list, so callers read it with kept and write it back in the same transaction.
// An empty list is stored as no value.
void GuestOrderDesk::keep(Tx &tx, const QString &restaurantId, const QList<Accepted> &all)
{
    setValue(tx, keyFor(restaurantId), all.isEmpty() ? std::nullopt : std::optional(QString::fromStdString(writeJson(jsonList(all)))));
}

GuestOrderDesk::GuestOrderDesk(Providers &providers)
    : m_providers(providers), m_database(providers.get<SessionDatabase>()), m_orders(providers.get<OrdersRepository>()),
      m_prints(providers.get<PrintActions>()), m_session(providers.get<SessionController>()), m_clock(*providers.get<Clock>())
{
}

Task<> GuestOrderDesk::accept(Restaurant restaurant, QrOrder order, std::shared_ptr<PrintHost> host)
{
    // Keeps the desk alive while this is suspended, even if the page that called it has gone.
    const auto self = shared_from_this();
    // Worked out once, so that the number is taken for the same day that the server is told, even
    // if the day turns in between.
    const qint64 day = businessDay(m_clock.now(), restaurant.dayStartMinutes());
    const auto begin = [id = restaurant.id, actor = m_session->actor(), order, day](Tx &tx) {
        const TableStates tables = runningTables(tx, id);
        const QString table = order.tableNow(tables);
        // Thrown before takeKot, so guests who have left use up no KOT number.
        if (table.isEmpty())
            throw ValidationException(QStringLiteral("The guests who ordered this have left. Reject it."));
        const RunOrder *running = orderAt(table, tables);
        KotSlip slip{.no = takeKot(tx, id, day, running ? running->kotNos() : QList<qint64>()), .at = tx.clock().seconds(), .type = OrderType::DineIn, .lines = order.lines, .by = actor.name,
                     .customer = order.name, .table = floorNow(tx, id).nameOf(table)};
        for (BillLine &line : slip.lines)
            line.kotNo = slip.no;
        slip.note = "QR order · Ph " + order.phoneText() + (order.note ? " · " + *order.note : QString());
        const Accepted accepted{slip, table, actor.id};
        // Stored in the transaction that takes the number: if the program ends before the answer
        // comes, resume finds the slip here.
        keep(tx, id, kept(tx, id) << accepted);
        return accepted;
    };
    const Unsure accepted{restaurant, co_await m_database->transaction(begin), host};
    const KotSlip &slip = accepted.accepted.slip;
    const auto refusal = co_await acceptQr(m_orders, restaurant.id, order, day, slip.no);
    if (!refusal) {
        const Unsure sure = co_await seated(accepted);
        // The number is the one taken above; the table's name is the one that seated has just
        // looked up again.
        if (host)
            host->tell(QStringLiteral("KOT #%1 · %2").arg(QString::number(slip.no), *sure.accepted.slip.table));
        co_return co_await print(sure);
    }
    // After an unsure answer the slip stays stored and its table is watched, so it is still
    // printed if the server did accept. The caller gets the message in both cases.
    if (refusal->isSure)                     // another device may have taken it, and as KOT with this number
        co_await forget(restaurant.id, slip.no);
    else
        follow(accepted);
    throw ValidationException(refusal->message);
}

// Nothing is stored beforehand, as a rejection prints nothing. A refusal is thrown whether it is
// sure or not.
Task<> GuestOrderDesk::reject(Restaurant restaurant, QrOrder order)
{
    const auto self = shared_from_this();
    if (const auto refusal = co_await rejectQr(m_orders, restaurant.id, order))
        throw ValidationException(refusal->message);
}

Task<> GuestOrderDesk::resume(Restaurant restaurant, std::shared_ptr<PrintHost> host)
{
    const auto self = shared_from_this();
    if (m_resumed.contains(restaurant.id))
        co_return;
    // Marked before the first suspension, so a second call that comes while the list is being read
    // returns at once.
    m_resumed << restaurant.id;
    const auto read = [id = restaurant.id, now = m_clock.seconds()](Tx &tx) {
        withdrawDecisions(tx, id);
        QList<Accepted> all = kept(tx, id);
        // Slips whose guests must have left by now are dropped unprinted, and the shortened list
        // is written back.
        all.removeIf([now](const Accepted &accepted) { return haveGuestsLeft(accepted.slip.at, now); });
        keep(tx, id, all);
        return all;
    };
    for (const Accepted &accepted : co_await m_database->transaction(read))
        follow({restaurant, accepted, host});
}

void GuestOrderDesk::follow(Unsure unsure)
{
    // Copied first, because unsure is moved from on the next line.
    const QString id = unsure.restaurant.id;
    m_unsure.push_back(std::move(unsure));
    // One live view of the tables serves all unsure slips of a restaurant, and it is connected
    // only when it is made; a second connection would run the check twice for each change.
    if (auto &tables = m_tables[id]; !tables) {
        tables = tablesProvider(m_providers, id);
        connect(tables.get(), &LiveBase::changed, this, [this, id] { printWhatCame(id); });
    }
    // The KOT may be on its table already, and then no further change need come to announce it.
    printWhatCame(id);
}

// A table shows a guest's KOT with the number that this till had taken, accepted by the person at it. The guests may have moved.
void GuestOrderDesk::printWhatCame(const QString &restaurantId)
{
    // Before the tables are loaded there are none to match, so the slips go on waiting for the
    // next change.
    const TableStates tables = m_tables[restaurantId]->valueOr({});
    const auto hasCome = [&](const Unsure &unsure) {
        // The number alone is not enough: slip 12 accepted by one person does not match a KOT 12
        // that another accepted, nor one that did not come from a QR order.
        const auto isIts = [&](const Kot &kot) { return kot.no == unsure.accepted.slip.no && kot.fromQr && kot.by.id == unsure.accepted.by; };
        const auto hasIt = [&](const TableState &table) {
            const auto *running = std::get_if<RunningTable>(&table);
            return running && std::ranges::any_of(running->order.kots, isIts);
        };
        return unsure.restaurant.id == restaurantId && std::ranges::any_of(tables, hasIt);
    };
    std::vector<Unsure> came;
    std::ranges::copy_if(m_unsure, std::back_inserter(came), hasCome);
    // Taken out before any printing starts, so a change of the tables in the meantime cannot print
    // the same slip again.
    std::erase_if(m_unsure, hasCome);
    for (const Unsure &sure : came)
        launch("Printing a guest's order", printAtTable(sure));
}

Task<> GuestOrderDesk::printAtTable(Unsure sure)
{
    const auto self = shared_from_this();
    co_await print(co_await seated(sure));
}

// Others may have moved them before the server had this till's answer: the KOT is where they sit.
Task<GuestOrderDesk::Unsure> GuestOrderDesk::seated(Unsure sure)
{
    const auto self = shared_from_this();
    const auto find = [id = sure.restaurant.id, accepted = sure.accepted](Tx &tx) mutable {
        const TableStates tables = runningTables(tx, id);
        accepted.tableId = tableOfKot(tables, accepted.tableId, accepted.slip.no);
        // If no order is found at that table, the slip keeps the name it was given when it was
        // accepted.
        if (const RunOrder *order = orderAt(accepted.tableId, tables))
            accepted.slip.table = tableTitle(floorNow(tx, id), accepted.tableId, *order);
        return accepted;
    };
    sure.accepted = co_await m_database->transaction(find);
    co_return sure;
}

// Forgotten first: from here on it is a KOT like any other, and a printer that fails is asked about.
Task<> GuestOrderDesk::print(Unsure sure)
{
    const auto self = shared_from_this();
    co_await forget(sure.restaurant.id, sure.accepted.slip.no);
    co_await m_prints->printKot(sure.restaurant, sure.accepted.slip, sure.host, sure.accepted.tableId);
}

Task<> GuestOrderDesk::forget(QString restaurantId, qint64 kotNo)
{
    const auto self = shared_from_this();
    // Reads and writes in one transaction, so a slip that accept stores at the same time is not
    // lost.
    const auto remove = [restaurantId, kotNo](Tx &tx) {
        QList<Accepted> all = kept(tx, restaurantId);
        all.removeIf([kotNo](const Accepted &accepted) { return accepted.slip.no == kotNo; });
        keep(tx, restaurantId, all);
    };
    co_await m_database->transaction(remove);
}

#include "moc_guest_order_desk.cpp"
