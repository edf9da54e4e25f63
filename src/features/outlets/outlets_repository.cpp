/*
 * Asks the server about outlets, their shared menu, their sales and the transfers between them,
 * and turns the answers into values. Only the owner's outlets and the list for each restaurant are
 * remembered, in memory, and changed() follows when either is replaced; the rest goes straight to
 * the caller. Changes by the owner pass through change(), steps of an existing transfer through
 * step(). The coroutines hold a shared pointer to the repository while they wait, so it has to be
 * owned by one.
 */
#include "features/outlets/outlets_repository.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "core/network/api_client.h"
#include "core/network/paths.h"
#include "core/providers.h"

namespace {

using Quantities = OutletsRepository::Quantities;

// A record that can't be read costs no other.
template <class Record>
QList<Record> recordsAt(const JsonObject &reply, std::string_view key, std::optional<Record> (*read)(const Json &))
{
    return readEach(maybeList(reply, key), [read](const Json &value) { return unlessMalformed([&] { return read(value); }); });
}

// Unlike in a list, where a bad record is dropped, a single transfer that isn't there is a
// failure: the caller has nothing else to go on.
Transfer transferIn(const JsonObject &reply)
{
    const Json *value = memberOf(reply, "transfer");
    const auto transfer = value ? Transfer::fromJson(*value) : std::nullopt;
    if (!transfer)
        throw JsonProblem("No transfer in the answer.");
    return *transfer;
}

// With `withNone` an item of quantity 0 keeps its line. dispatch() needs this to say that
// something asked for isn't coming; a new transfer just leaves such items out.
JsonArray linesOf(const Quantities &quantities, bool withNone)
{
    JsonArray lines;
    for (const auto &[itemId, qty] : quantities)
        if (withNone || qty > 0)
            lines.push_back({jsonText(itemId), round3(qty)});
    return lines;
}

// `way` is the key under which the other outlet is named: "from" when goods are asked of it, "to"
// when they go there. The id comes from the caller and must stay the same when a try is repeated.
JsonObject bodyOf(const OutletsRepository::NewTransfer &transfer, const char *way)
{
    JsonObject body{{"id", jsonText(transfer.id)}, {way, jsonText(transfer.outletId)}, {"lines", linesOf(transfer.quantities, false)}};
    if (transfer.markup > 0)
        body["mk"] = transfer.markup;
    putTrimmed(body, "nt", transfer.note);
    return body;
}

// `what` is appended as it is and so brings its own slash.
QString transferPath(const QString &restaurantId, const QString &id, const QString &what = {})
{
    return restaurantPath(restaurantId, "/transfers/" + pathPart(id) + what);
}

}

std::shared_ptr<OutletsRepository> OutletsRepository::build(Providers &providers)
{
    // Has to be a shared pointer: shared_from_this() throws on an object that none owns.
    return std::make_shared<OutletsRepository>(providers.get<ApiClient>());
}

void OutletsRepository::takeOwned(const JsonObject &reply)
{
    // Both parts are read before the old value is replaced, so a chain that can't be read leaves
    // owned() as it was and sends no signal.
    m_owned = {recordsAt(reply, "outlets", &Outlet::fromJson), OutletChain::fromJson(memberOf(reply, "chain"))};
    emit changed();
}

Task<> OutletsRepository::loadOwned()
{
    const auto self = shared_from_this();
    const int before = m_changes;
    const JsonObject reply = co_await m_api->get("/v1/outlets");
    // An answer is dropped if a change began or ended while it was under way, since it may show
    // the state before that change. If the count was 4 at the start and is 5 now, change() has
    // news of its own to bring.
    if (m_changes == before)
        takeOwned(reply);
}

Task<> OutletsRepository::change(JsonObject chain)
{
    const auto self = shared_from_this();
    // Counted before and after the request: the first outdates loads that were already waiting,
    // the second those that began while the change was being made.
    ++m_changes;
    const JsonObject reply = co_await m_api->put("/v1/outlets/chain", std::move(chain));
    ++m_changes;
    takeOwned(reply);
}

[[clang::coro_wrapper]] Task<> OutletsRepository::setKitchens(QStringList ids)
{
    // Only the kitchens are in the body; the menu has its own call. The answer brings the whole of
    // both again.
    return change({{"ck", jsonTexts(ids)}});
}

[[clang::coro_wrapper]] Task<> OutletsRepository::setSharedMenu(std::optional<SharedMenu> menu)
{
    // No menu is sent as an explicit null, not as a missing key.
    return change({{"mm", menu ? Json(menu->toJson()) : Json()}});
}

// A dry run and a real one answer in the same form. Neither touches owned(), so its publishedAt
// stays as it was until the next load.
Task<QList<MenuChanges>> OutletsRepository::publishMenu(bool dryRun)
{
    const auto self = shared_from_this();
    const JsonObject reply = co_await m_api->post(dryRun ? "/v1/outlets/menu/publish?dry=1" : "/v1/outlets/menu/publish", JsonObject());
    co_return recordsAt(reply, "outlets", &MenuChanges::fromJson);
}

Task<QList<OutletSales>> OutletsRepository::report(DayRange range)
{
    const auto self = shared_from_this();
    const JsonObject reply = co_await m_api->get(QStringLiteral("/v1/outlets/report?from=%1&to=%2").arg(range.from).arg(range.to));
    // An outlet whose figures can't be read is still in the list, with its error set.
    co_return recordsAt(reply, "outlets", &OutletSales::fromJson);
}

// An empty list may also mean that nothing has been loaded yet for this restaurant.
QList<Outlet> OutletsRepository::chainOf(const QString &restaurantId) const
{
    const auto found = m_chains.find(restaurantId);
    return found == m_chains.end() ? QList<Outlet>() : found->second;
}

Task<> OutletsRepository::loadChain(QString restaurantId)
{
    const auto self = shared_from_this();
    const JsonObject reply = co_await m_api->get(restaurantPath(restaurantId, "/outlets"));
    // A failed request throws before this line, which is why the earlier list survives it.
    m_chains[restaurantId] = recordsAt(reply, "outlets", &Outlet::fromJson);
    emit changed();
}

Task<OutletsRepository::Page> OutletsRepository::transfers(QString restaurantId, Box box, std::optional<qint64> before)
{
    const auto self = shared_from_this();
    const QString query = QLatin1String(box == Box::In ? "in" : "out") + (before ? "&before=" + QString::number(*before) : QString());
    const JsonObject reply = co_await m_api->get(restaurantPath(restaurantId, "/transfers?box=" + query));
    const Json *more = memberOf(reply, "more");
    // Only a JSON true counts; a missing value or a number means that there are no more.
    co_return Page{recordsAt(reply, "transfers", &Transfer::fromJson), more && *more == true};
}

Task<Transfer> OutletsRepository::transfer(QString restaurantId, QString id)
{
    const auto self = shared_from_this();
    co_return transferIn(co_await m_api->get(transferPath(restaurantId, id)));
}

Task<Transfer> OutletsRepository::request(QString restaurantId, NewTransfer wish)
{
    const auto self = shared_from_this();
    wish.markup = 0;                                 // whoever sends it says what it costs
    // The same address as in send(): only the key "from" or "to" tells a wish from a delivery.
    co_return transferIn(co_await m_api->post(restaurantPath(restaurantId, "/transfers"), bodyOf(wish, "from")));
}

Task<Transfer> OutletsRepository::send(QString restaurantId, NewTransfer content)
{
    const auto self = shared_from_this();
    co_return transferIn(co_await m_api->post(restaurantPath(restaurantId, "/transfers"), bodyOf(content, "to")));
}

// Without an answer it may have been done all the same.
Task<Transfer> OutletsRepository::step(QString restaurantId, QString id, QString name, JsonObject body, TransferStatus next)
{
    const auto self = shared_from_this();
    // A handler can't wait for a coroutine, so the failure is kept and the question to the server
    // comes after the try. Other exceptions than these two leave at once.
    std::exception_ptr failure;
    try {
        co_return transferIn(co_await m_api->post(transferPath(restaurantId, id, '/' + name), std::move(body)));
    } catch (const NetworkException &) {
        failure = std::current_exception();
    } catch (const TimeoutAppException &) {
        failure = std::current_exception();
    }
    // If this fails as well, its own exception reaches the caller instead of the first.
    const Transfer now = co_await transfer(restaurantId, id);
    // The status decides: when receiving timed out but the transfer now reads Received, the step
    // counts as done. If it still reads Sent, the timeout is thrown on.
    if (now.status != next)
        std::rethrow_exception(failure);
    co_return now;
}

[[clang::coro_wrapper]] Task<Transfer> OutletsRepository::dispatch(QString restaurantId, QString id, Quantities quantities, double markup)
{
    JsonObject body{{"lines", linesOf(quantities, true)}};
    if (markup > 0)
        body["mk"] = markup;
    return step(restaurantId, id, "send", std::move(body), TransferStatus::Sent);
}

[[clang::coro_wrapper]] Task<Transfer> OutletsRepository::receive(QString restaurantId, QString id, QList<Receipt> receipts, QString note)
{
    JsonArray lines;
    for (const Receipt &receipt : receipts) {
        JsonArray line{jsonText(receipt.itemId), round3(receipt.qty)};
        // The line has a third element only if a target was chosen: item, quantity, and perhaps
        // the item here that takes it.
        if (receipt.target)
            line.push_back(Json(jsonText(*receipt.target)));
        lines.push_back(std::move(line));
    }
    JsonObject body{{"lines", std::move(lines)}};
    putTrimmed(body, "nt", note);
    return step(restaurantId, id, "receive", std::move(body), TransferStatus::Received);
}

[[clang::coro_wrapper]] Task<Transfer> OutletsRepository::cancel(QString restaurantId, QString id, QString reason)
{
    JsonObject body;
    putTrimmed(body, "reason", reason);
    // A lost answer is checked like that of the other steps, here against Cancelled.
    return step(restaurantId, id, "cancel", std::move(body), TransferStatus::Cancelled);
}

Task<QList<OutletsRepository::Item>> OutletsRepository::itemsOf(QString restaurantId, QString outletId)
{
    const auto self = shared_from_this();
    const JsonObject reply = co_await m_api->get(restaurantPath(restaurantId, "/outlets/" + pathPart(outletId) + "/items"));
    // The type is named because it can't be deduced from a lambda; having no captures, the lambda
    // then converts to the function pointer. An item is a list of exactly id, name and unit, and
    // without an id it is left out.
    co_return recordsAt<Item>(reply, "items", [](const Json &value) -> std::optional<Item> {
        const JsonArray &list = elementsOf(&value);
        const auto id = list.size() == 3 ? textOf(list[0]) : std::nullopt;
        return id ? std::optional(Item{*id, maybeText(list, 1).value_or(QString()), maybeText(list, 2).value_or(QString())}) : std::nullopt;
    });
}

#include "moc_outlets_repository.cpp"
