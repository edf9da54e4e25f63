// Bills and boards: what tills have changed, and what others have.
#include "cloud/routes.h"
#include "cloud/store/bill_books.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/numbers.h"
#include "cloud/store/order_changes.h"
#include "cloud/store/people.h"
#include "cloud/store/sight.h"
#include "core/business_day.h"

namespace cloud {

namespace {

constexpr int docsInReply = 250;   // so that a till reads it between two frames of its window
constexpr qint64 oneDay = 86'400'000;  // after two hours nobody prints a job any more

// A device sends a saved cart whole, as it has made it of all that it knew by `since`. Others may have changed the cart before it arrives.
bool isOvertaken(Call &call, const JsonObject &change, qint64 newest)
{
    // Only saved carts can be overtaken. For any other kind there is no id, so no cart is looked
    // up and the answer is no.
    const auto id = textAt(change, "k") == DocKind::heldCart ? textAt(change, "doc") : std::nullopt;
    const auto cart = id ? getDoc(call.tx, call.restaurant.id, DocKind::heldCart, *id) : std::nullopt;
    // With since 40 and newest 50, a cart at 45 was changed by others and overtakes this one,
    // while a cart at 51 was written by this very request and does not. A change that is already
    // known is let through, so that a repeated request still gets its answer.
    return cart && cart->seq > needWhole(call.body, "since") && cart->seq <= newest && !isOrderChangeKnown(call.tx, call.restaurant.id, needText(change, "id"));
}

// Each change alone: one that is refused doesn't keep others out. One without an answer is made anew and comes again.
void takeChanges(Call &call, JsonObject &reply)
{
    // One sender stands for the whole request, since all its changes come from the same person and
    // session.
    const Colleague sender{.restaurant = call.restaurant,
                           .actor = {call.personId, personById(call.tx, call.personId).fullName.value_or(QString())},
                           .session = call.services.sessions.idWith(call.tx, call.request.token)};
    JsonArray acks, rejected;
    // Must be read before the loop: the carts that this request writes get higher numbers, and
    // isOvertaken tells them by that from the changes of others.
    const qint64 newest = newestOrderSeq(call.tx, call.restaurant.id);
    for (const Json &json : maybeList(call.body, "changes")) {
        const JsonObject &change = membersOf(&json);
        if (isOvertaken(call, change, newest))
            continue;
        const auto reject = [&](const QString &message, const QString &code) {
            rejected.push_back({{"id", change.at("id")}, {"message", jsonText(message)}, {"code", jsonText(code)}});
        };
        // A change is acknowledged before it is tried, so a refused one stands in both acks and
        // rejected. Only an overtaken one stands in neither.
        acks.push_back(Json(jsonText(needText(change, "id"))));
        if (const auto kind = textAt(change, "k"); kind == DocKind::bill || kind == DocKind::delivery)
            billWasChanged(call.tx, call.restaurant.id, textAt(change, "doc").value_or(QString()), sender.session);
        try {
            // Only the two kinds of error caught below become a rejection. Any other leaves the
            // loop and ends the whole request without a reply.
            call.tx.attempt([&] { takeOrderChange(call.tx, sender, change); });
        } catch (const ApiException &refusal) {
            reject(refusal.message, refusal.code);
        } catch (const JsonProblem &problem) {
            reject(QStringLiteral("The server could not read a change of this device: %1.").arg(problem.what()), "invalid-input");
        }
    }
    // The limit is three days back, 259,200,000 ms. Requests that bring no changes skip this work.
    if (!acks.empty())
        dropJobs(call.tx, call.restaurant.id, call.services.clock.milliseconds() - 3 * oneDay);
    reply["acks"] = std::move(acks);
    reply["rejected"] = std::move(rejected);
}

// Adds a page of documents, the seq from which the device asks next, and whether it should ask
// again at once.
void addDocs(Call &call, JsonObject &reply)
{
    const QString &id = call.restaurant.id;
    const qint64 since = needWhole(call.body, "since");
    // A since of 0 is a device that has nothing yet. It gets a first stock of documents, while
    // others get only what has changed after their number.
    const std::vector<DocRow> docs = since == 0 ? allOrders(call.tx, id, call.services.clock.milliseconds() - oneDay, maybeWhole(call.body, "from").value_or(0), docsInReply)
                                                : ordersSince(call.tx, id, since, docsInReply);
    // In a first load only bills count towards the page: 250 bills and 30 others mean more to
    // come, 249 bills and 30 others do not. Later every document counts. The count is of what was
    // read, before docsFor has fitted it to the person.
    const auto paged = std::ranges::count_if(docs, [since](const DocRow &doc) { return since != 0 || doc.kind == DocKind::bill; });
    const bool isMoreToCome = paged == docsInReply;
    reply["docs"] = docsJson(docsFor(call.tx, call.restaurant, call.personId, docs));
    // With more to come the device must go on from the last document read, since the newest number
    // would skip the rest. A full page has 250 documents, so back() exists.
    reply["seq"] = isMoreToCome ? docs.back().seq : newestOrderSeq(call.tx, id);
    reply["more"] = isMoreToCome;
}

Reply sync(Call &call)
{
    const qint64 today = businessDay(call.services.clock.now(), call.restaurant.dayStartMinutes());
    JsonObject reply{{"now", call.services.clock.milliseconds()}};
    // The device's changes go in before anything is read, so the documents, the seq and the last
    // numbers below already include them.
    takeChanges(call, reply);
    addDocs(call, reply);
    reply["kot"] = {today, lastKot(call.tx, call.restaurant.id, today)};
    if (const auto device = maybeText(call.body, "dev")) {
        const Series series = seriesOf(call.tx, call.restaurant.id, *device);
        reply["series"] = {{"l", jsonText(series.letter)}, {"last", series.last}};
    }
    // Of the change ids that the device asks about, those that the server already has are sent
    // back.
    JsonArray known;
    for (const Json &id : maybeList(call.body, "chk"))
        if (isOrderChangeKnown(call.tx, call.restaurant.id, textOf(id).value_or(QString())))
            known.push_back(id);
    reply["has"] = std::move(known);
    return reply;
}

Reply day(Call &call)
{
    // A missing or unreadable day becomes 0.
    const qint64 asked = call.request.query.queryItemValue("day").toLongLong();
    return JsonObject{{"now", call.services.clock.milliseconds()}, {"docs", docsJson(docsFor(call.tx, call.restaurant, call.personId, docsOfDay(call.tx, call.restaurant.id, asked)))}};
}

const Calls calls([](Routes &routes) {
    routes.inRestaurant("POST", "/orders/sync", {}, sync);
    routes.inRestaurant("GET", "/orders", {}, day);
    routes.inRestaurant("GET", "/live", {}, [](Call &) { return Reply(); });   // all staff may stay connected
});

}

}
