// A restaurant's menu, stock and money: what tills have changed, what others have, and the history.
#include "cloud/routes.h"
#include "cloud/store/bill_books.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/data_operations.h"
#include "cloud/store/drawer.h"
#include "cloud/store/history.h"
#include "cloud/store/order_changes.h"
#include "cloud/store/people.h"
#include "cloud/store/rights.h"
#include "cloud/store/sight.h"
#include "core/money/money.h"
#include "features/data/inventory_item.h"
#include "features/data/money_effects.h"
#include "features/data/operations.h"
#include "features/purchases/purchase.h"

namespace cloud {

namespace {

// Only customers and suppliers are sent in parts of 500; items, accounts and expenses come whole.
constexpr int recordsInReply = 500, txnsInPage = 30, movesInPage = 20;

// What a purchase that has come brings and costs has ids that are made from its own.
bool isOfDelivery(Tx &tx, const Restaurant &sender, const JsonObject &operation)
{
    if (sender.canRecordExpenses() || (!sender.canMoveStock() && !sender.canManageStock()))
        return false;                        // who may book it anyway, or may not receive it
    const QString id = needText(operation, "id");
    // The larger of the stated amount and the sum of the payment lines counts, so neither can
    // understate the other: with 500 stated and lines of 800, the purchase must total at least
    // 800.
    const qint64 paise = std::max(wholeAt(operation, "a").value_or(0), sumOn("pay", MoneyLine::listFrom(memberOf(operation, "l"))));
    bool found = false;
    eachDocOfKind(tx, sender.id, DocKind::purchase, [&](const DocView &doc) {
        // The ids are made anew for each purchase and compared; only the one that fits is parsed.
        if (id != deliveryEntryId(doc.id(), "bill") && id != deliveryEntryId(doc.id(), "paid"))
            return;
        const Purchase purchase = Purchase::fromData(doc.id(), parseJsonObject(doc.data));
        // The exception holds only for goods that have been received, and up to what the purchase
        // costs.
        found = purchase.receivedAt && paise <= purchase.total();
    });
    return found;
}

// Each change alone: one that is refused doesn't keep others out.
void takeOperations(Call &call, JsonObject &reply)
{
    // The last flag is wider than the one before it: whoever may collect from customers has it
    // even without sight of the accounts.
    const Sender sender{call.restaurant.id, personById(call.tx, call.personId).fullName.value_or(QString()), call.services.clock.milliseconds(),
                        call.restaurant.canSeeAccounts(), call.restaurant.canSeeAccounts() || call.restaurant.canCollectFromCustomers()};
    const QString session = call.services.sessions.idWith(call.tx, call.request.token);
    JsonArray acks, rejected;
    const auto reject = [&](const JsonObject &operation, const QString &message) {
        rejected.push_back({{"id", operation.at("id")}, {"message", jsonText(message)}});
    };
    // The kinds are taken in this order, whatever their order in the request.
    for (const char *kind : {"menu", "stock", "money"})
        for (const Json &json : maybeList(call.body, kind)) {
            const JsonObject &operation = membersOf(&json);
            // Acknowledged before it is tried, so a refused change is in both lists. The id is
            // read outside the try: a change without one ends the whole call, since it could be
            // neither acknowledged nor refused by name.
            acks.push_back(Json(jsonText(needText(operation, "id"))));
            // Done before the attempt and outside it, so the bill is marked even if the change is
            // then refused.
            if (const auto bill = textAt(operation, "ref"))
                billWasChanged(call.tx, call.restaurant.id, *bill, session);
            try {
                // The door payment is looked up only for money from somebody who may not bill. The
                // variable hides the function of the same name, hence the cloud:: in front.
                const bool isMoney = kind == QLatin1String("money"), isDoorPay = isMoney && !call.restaurant.canBill() && cloud::isDoorPay(call.tx, call.restaurant.id, call.personId, operation);
                // A change that belongs to a bill and is already known skips the check of rights,
                // so a person isn't refused for what has been booked before. It still goes through
                // takeOperation.
                const bool isThere = textAt(operation, "ref") && isOperationKnown(call.tx, call.restaurant.id, needText(operation, "id"));     // another device sent the sale for them
                if (!isThere)
                    needRightFor(call.restaurant, kind, operation, isMoney && isOfDelivery(call.tx, call.restaurant, operation), isDoorPay);
                call.tx.attempt([&] { takeOperation(call.tx, sender, kind, operation); });
            } catch (const ApiException &refusal) {
                reject(operation, refusal.message);
                if (refusal.code == u"not-on-bill")          // whoever was right, the books will agree with the bill
                    billWasChanged(call.tx, call.restaurant.id, needText(operation, "ref"), {});
            } catch (const JsonProblem &problem) {
                reject(operation, QStringLiteral("The server could not read a change of this device: %1.").arg(problem.what()));
            }
        }
    reply["acks"] = std::move(acks);
    reply["rejected"] = std::move(rejected);
    // Being present is what counts: even an empty "stock" or "money" list means that the till
    // isn't through yet, and so does "wait". Menu changes don't matter here.
    if (!call.body.contains("stock") && !call.body.contains("money") && !flagAt(call.body, "wait"))
        tillHasToldAll(call.tx, sender, session);
}

// Stored rows of accounts, customers and suppliers have the form that tills expect. Items and expenses are close to it.
JsonObject entryOf(const DocRow &doc)
{
    // Gives a stored row the form that tills read. For items the whole entry is replaced, so id
    // and seq must be set after that or they would be lost.
    JsonObject entry = parseJsonObject(doc.data);
    if (doc.kind == u"inv") {
        const InventoryItem item = InventoryItem::fromRow(doc.docId, entry);
        entry = {{"data", item.toData()}, {"qty", item.qty}};
        putFlag(entry, "del", item.deleted);
    }
    entry["id"] = jsonText(doc.docId);
    entry["seq"] = doc.seq;
    return entry;
}

// `most` 0: all at once. Else the till asks again for what follows. Riders need to know only where money goes; all else comes once they may
// see more.
JsonObject changedSince(Call &call, const char *kind, const char *seqKey, int most = 0)
{
    // Sends the till's own mark back instead of the newest. It stays where it was, and everything
    // after it still comes once the person has more rights.
    if (onlyDelivers(call.restaurant) && kind != QLatin1String("acc"))
        return {{"items", JsonArray()}, {"seq", needWhole(call.body, seqKey)}};
    const std::vector<DocRow> docs = docsSince(call.tx, call.restaurant.id, kind, needWhole(call.body, seqKey), most > 0 ? most : -1);
    // A full part counts as unfinished. If exactly 500 were left, the till asks once more, gets an
    // empty list and only then the newest mark.
    const bool isMoreToCome = most > 0 && int(docs.size()) == most;
    JsonArray items;
    for (const DocRow &doc : docs)
        items.push_back(entryOf(doc));
    // While more is to come, the mark must be that of the last record sent: if it has seq 733, the
    // next request goes on after 733, where the newest mark would skip the rest. At the end the
    // restaurant's newest is right, even if it belongs to another kind.
    JsonObject part{{"items", std::move(items)}, {"seq", isMoreToCome ? docs.back().seq : newestSeq(call.tx, call.restaurant.id)}};
    if (isMoreToCome)
        part["more"] = true;
    return part;
}

// Riders choose where money goes. What is there already they see of their own cash only.
JsonObject changedAccounts(Call &call)
{
    JsonObject part = changedSince(call, "acc", "accSeq");
    if (!onlyDelivers(call.restaurant))
        return part;
    // An account without a user counts as somebody else's, so its balance goes too. stable_erase
    // keeps the other members in their order.
    for (Json &account : part["items"].as_array())
        if (textAt(groupAt(account.as_object(), "data"), "u") != call.personId)
            account.as_object().stable_erase("bal");
    part["seq"] = needWhole(call.body, "accSeq");        // all of them come again once they may see more
    return part;
}

JsonObject changedExpenses(Call &call)
{
    // Leaves out expenses from before the first day that the till wants, but keeps the mark, so
    // they aren't looked at again next time. Without "expFrom" nothing dated is left out.
    JsonObject part = changedSince(call, "exp", "expSeq");
    const qint64 firstDay = maybeWhole(call.body, "expFrom").value_or(0);
    JsonArray recent;
    for (const Json &expense : part.at("items").as_array())
        if (wholeAt(expense.as_object(), "day").value_or(0) >= firstDay)
            recent.push_back(expense);
    part["items"] = std::move(recent);
    return part;
}

// The till's own changes are taken first, so the lists and marks below already include them.
Reply sync(Call &call)
{
    JsonObject reply{{"now", call.services.clock.milliseconds()}};
    takeOperations(call, reply);
    const auto menu = getDoc(call.tx, call.restaurant.id, "menu", "menu");
    const qint64 menuV = needWhole(call.body, "menuV"), v = menu ? menu->v : 0;
    // Compares for difference, not for newer, so a till that is ahead gets the stored menu as
    // well. A till at 0 always gets one, even while none is stored and v is 0 too.
    if (menuV == 0 || menuV != v)
        reply["menu"] = {{"data", storedMenu(call.tx, call.restaurant.id)}, {"v", v}};
    reply["inv"] = changedSince(call, "inv", "invSeq");
    reply["acc"] = changedAccounts(call);
    reply["exp"] = changedExpenses(call);
    reply["cus"] = changedSince(call, "cus", "cusSeq", recordsInReply);
    reply["sup"] = changedSince(call, "sup", "supSeq", recordsInReply);
    return reply;
}

Reply expensesOfMonth(Call &call)
{
    const qint64 month = call.request.query.queryItemValue("month").toLongLong();
    JsonArray items;
    // Goes through all expenses, from mark 0 and without a limit. Dividing by 100 cuts off the
    // day: 20250117 becomes 202501, the form in which the month is asked for.
    for (const DocRow &doc : docsSince(call.tx, call.restaurant.id, "exp", 0, -1))
        if (JsonObject expense = entryOf(doc); wholeAt(expense, "day").value_or(0) / 100 == month)
            items.push_back(std::move(expense));
    return JsonObject{{"items", std::move(items)}};
}

QString asked(const Call &call, const char *key)
{
    return call.request.query.queryItemValue(key, QUrl::FullyDecoded);
}

// The place to go on from is a number together with an id, so that entries with the same number
// can be told apart. Without "before" it starts with the first page.
JsonArray page(const Call &call, const QString &doc, int most)
{
    const QString before = asked(call, "before");
    const auto after = before.isEmpty() ? std::nullopt : std::optional(EntryPlace{before.toLongLong(), asked(call, "beforeId")});
    return entriesOf(call.tx, call.restaurant.id, doc, after, most);
}

// The first of acc, cu and sp in the query decides whose entries are read and which rights that
// takes: cu=C7 reads "cus/C7" and needs "collect". That is why the route itself asks for no right.
Reply txns(Call &call)
{
    const std::tuple<const char *, const char *, QStringList> whose[] = {
        {"acc", "acc/", {"accounts"}}, {"cu", "cus/", {"collect"}}, {"sp", "sup/", {"stock", "stock.admin", "accounts"}}};
    for (const auto &[key, kind, rights] : whose) {
        if (!call.request.query.hasQueryItem(key))
            continue;
        needRight(call, rights);
        return JsonObject{{"txns", page(call, kind + asked(call, key), txnsInPage)}};
    }
    throw ApiException(400, "invalid-input", "Whose entries? Please update Tillora.");
}

Reply cash(Call &call)
{
    return cashMoves(call.tx, call.restaurant.id, asked(call, "from").toLongLong(), asked(call, "to").toLongLong());
}

Reply moves(Call &call)
{
    return JsonObject{{"moves", page(call, "inv/" + asked(call, "item"), movesInPage)}};
}

// What each item gained and lost in a period, by the kind of move and the reason of wastage.
Reply stockSummary(Call &call)
{
    struct Sum {
        double qty = 0;
        qint64 value = 0;
        Json name, unit;
    };
    // The reason is optional in the key, so moves without one get a row of their own.
    std::map<std::tuple<QString, QString, std::optional<QString>>, Sum> sums;
    const auto add = [&sums](const JsonObject &entry) {
        for (const Json &json : elementsOf(memberOf(entry, "l"))) {
            const JsonArray &line = json.as_array();   // item, quantity, cost, name and unit, if it is one of the stock
            if (line.size() < 5)
                continue;
            Sum &sum = sums[{*textOf(line[0]), *textAt(entry, "t"), textAt(entry, "rs")}];
            // Rounds after each addition, so that remainders of binary fractions don't pile up:
            // 0.1 and 0.2 give 0.3. Name and unit are taken from the entry read last.
            sum = {round3(sum.qty + *numberOf(line[1])), sum.value + priceFor(*numberOf(line[1]), *wholeOf(line[2])), line[3], line[4]};
        }
    };
    eachEntry(call.tx, call.restaurant.id, asked(call, "from").toLongLong(), asked(call, "to").toLongLong(), add);
    JsonArray rows;
    for (const auto &[key, sum] : sums) {
        const auto &[item, type, reason] = key;
        // Rows come sorted by item, then kind, then reason, as the map keeps its keys. In the row
        // itself the kind stands before the item.
        rows.push_back({jsonText(type), jsonText(item), jsonOrNull(reason), sum.qty, sum.value, sum.name, sum.unit});
    }
    return JsonObject{{"rows", std::move(rows)}};
}

// Empty rights don't mean that everything is allowed: sync checks each change and limits what
// riders get, and txns asks for rights by the kind of entry.
const Calls calls([](Routes &routes) {
    routes.inRestaurant("POST", "/sync", {}, sync);
    routes.inRestaurant("GET", "/expenses", {"expenses", "accounts", "day", "reports"}, expensesOfMonth);
    routes.inRestaurant("GET", "/money/txns", {}, txns);
    routes.inRestaurant("GET", "/money/cash", {"day"}, cash);
    routes.inRestaurant("GET", "/stock/moves", {"stock", "stock.admin", "reports"}, moves);
    routes.inRestaurant("GET", "/stock/summary", {"stock", "stock.admin", "reports"}, stockSummary);
});

}

}
