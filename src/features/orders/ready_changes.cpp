#include "features/orders/ready_changes.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "features/orders/order_changes.h"
#include "features/orders/shared_carts.h"
#include <algorithm>

namespace {

constexpr int mostChanges = 50, peersSyncWithin = 900'000;       // milliseconds: then the host does it for them

// A saved cart, the kitchen's stages or a table's note as others have left them, with what was changed here: the server knows only whole
// ones. `documents`: those that go with the same request.
void makeAnew(Tx &tx, const QString &restaurantId, JsonObject &documents, JsonObject &change)
{
    const auto kind = textAt(change, "k"), id = textAt(change, "doc");
    const auto documentNow = [&](const QString &document) {
        const auto row = getDoc(tx, restaurantId, *kind, document);
        return row ? parseJsonObject(row->data) : JsonObject();
    };
    const JsonObject *was = objectAt(change, "was");
    const bool isCart = kind == DocKind::heldCart, isStage = kind == DocKind::kitchenStatus;
    const auto key = jsonText(kind.value_or(QString()) + id.value_or(QString()));
    if (id && (isCart || isStage) && !documents.contains(key))
        documents[key] = documentNow(*id);
    if (id && isStage) {
        if (was)
            change["data"] = mergedStages(groupAt(documents, key), *was, groupAt(change, "data"));
        documents[key] = groupAt(change, "data");
    } else if (id && isCart) {
        const MergedCart merged = was ? mergedCart(groupAt(documents, key), *was, groupAt(change, "data")) : MergedCart{groupAt(change, "data")};
        documents[key] = merged.cart;
        change["op"] = merged.cart.empty() ? "del" : "put";
        change.stable_erase("data");
        if (!merged.cart.empty())
            change["data"] = merged.cart;
        if (!merged.cookedTwice.isEmpty())
            change["kh"] = jsonList(merged.cookedTwice);         // nobody pays for it: it is told as what is taken off
    } else if ((kind == DocKind::tableOrder || kind == DocKind::rating) && id && textAt(change, "was")) {
        JsonObject table = documentNow(*id);
        if (const auto main = textAt(table, "to"))
            table = documentNow(*main);
        const auto textOfNote = [](const JsonObject &from, std::string_view key) { return textAt(from, key).value_or(QString()); };
        change["nt"] = jsonText(mergedNote(textOfNote(table, "nt"), textOfNote(change, "was"), textOfNote(change, "nt")));
    }
    if (kind != DocKind::purchase)
        change.stable_erase("was");
    if (kind == DocKind::tableOrder)
        change.stable_erase("of");           // it has been found where those guests sit
}

struct Waiting {
    JsonObject change;
    const OutboxRow *own = nullptr;              // nothing: another device made it
    QString id;
    bool canGo = true;                           // else it waits for something else, or that device still has time to send it
};
using WaitingByTime = std::multimap<std::pair<qint64, QString>, Waiting>;      // and by device: all devices see one order

// Joined tables have one order at the account, until it hears that its guests have left: one of them stands for all here.
QHash<QString, QString> joinedTables(Tx &tx, const QString &restaurantId, const WaitingByTime &all)
{
    QHash<QString, QString> standsFor;
    const auto join = [&standsFor](const QString &table, const QString &main) {
        const QString before = standsFor.value(table, table), now = standsFor.value(main, main);
        standsFor[table] = standsFor[main] = now;
        for (QString &other : standsFor)
            other = other == before ? now : other;
    };
    const QString kind = DocKind::tableOrder;
    for (const DocRow &table : docsOfKind(tx, restaurantId, kind))
        if (const auto main = textAt(parseJsonObject(table.data), "to"))
            join(kind + table.docId, kind + *main);
    for (const auto &[time, each] : all)
        for (const Json &table : elementsOf(each.change.if_contains("with")))
            join(kind + anyText(&table), concernedBy(each.change).first());
    return standsFor;
}

// What is done to one document goes in the order in which it happened, whoever did it, and waits for what others have yet to send.
std::vector<const Waiting *> readyOf(const WaitingByTime &all, const QHash<QString, QString> &standsFor)
{
    QSet<QString> held;
    std::vector<const Waiting *> ready;
    for (const auto &[time, each] : all) {
        QStringList documents = concernedBy(each.change);
        for (QString &document : documents)
            document = standsFor.value(document, document);
        if (each.canGo && std::ranges::none_of(documents, [&held](const QString &document) { return held.contains(document); }))
            ready.push_back(&each);
        else
            held.unite(QSet(documents.begin(), documents.end()));
    }
    return ready;
}

}

// A change builds on what was done before to the same document, or to any table that it speaks of. A delivery is one with its bill.
QStringList concernedBy(const JsonObject &change)
{
    const auto sent = textAt(change, "k").value_or(QString());
    const QString kind = sent == DocKind::delivery ? QString(DocKind::bill) : sent;
    QStringList documents{kind + textAt(change, "doc").value_or(QString())};
    if (kind != DocKind::tableOrder)
        return documents;
    if (const auto table = textAt(change, "to"))
        documents << kind + *table;
    for (const Json &other : elementsOf(change.if_contains("with")))
        documents << kind + anyText(&other);
    return documents;
}

// Only as much of two queues, which may be long, as it takes to find `most` changes to send.
void addReadyChanges(Tx &tx, const QString &restaurantId, const OrdersPortion &portion, OrdersExchange &exchange)
{
    const size_t most = portion.onlyOldest ? 1 : mostChanges;
    const qint64 now = tx.clock().milliseconds();
    const QString device = installId(tx);
    const bool sendsForOthers = mayBillHere(tx, restaurantId);       // else the account refuses it, and takes what builds on it for nothing
    const std::vector<OutboxRow> others = waitingOrderChanges(tx, restaurantId);
    for (int some = mostChanges;; some *= 4) {
        std::vector<OutboxRow> own = oldestChangesOf(tx, restaurantId, "order", some);
        const bool isAllOfOwn = own.size() < size_t(some);
        const qint64 lastOwn = own.empty() ? 0 : own.back().createdAt;
        std::ranges::copy_if(others, std::back_inserter(own), [&](const OutboxRow &row) { return isAllOfOwn || row.createdAt < lastOwn; });
        std::ranges::sort(own, {}, &OutboxRow::createdAt);
        const std::vector<LanOverlay::Waiting> peers = ordersOverlay().oldest(tx, restaurantId, portion.withPeers ? now - peersSyncWithin : 0, some);
        const bool isAllOfPeers = peers.size() < size_t(some);

        WaitingByTime all;
        SharedTime time;
        qint64 end = std::numeric_limits<qint64>::max();       // what happened later may build on something that wasn't read
        for (const LanOverlay::Waiting &each : peers) {
            const qint64 at = time.of(each.item.data, each.item.dev);
            const bool isOnlyTheirs = each.until == LanOverlay::notByOthers;
            const bool isDue = sendsForOthers && !isOnlyTheirs && ((portion.withPeers && now - each.seen > peersSyncWithin) || (each.until && now >= *each.until));
            const qint64 awaitedFor = isOnlyTheirs && textAt(each.item.data, "k") == DocKind::tableOrder ? ownersSyncWithin : ownersAwaitedFor;
            if (each.until != LanOverlay::unwanted && ((sendsForOthers && !isOnlyTheirs) || now - each.seen < awaitedFor))
                all.emplace(std::pair(at, each.item.dev), Waiting{.change = each.item.data, .id = each.item.id, .canGo = isDue});
            if (!isAllOfPeers)
                end = at;
        }
        qint64 lastOfOwn = 0;
        for (const OutboxRow &row : own) {
            JsonObject change = parseJsonObject(row.data);
            const qint64 at = lastOfOwn = time.of(change);
            const bool canGo = std::ranges::none_of(others, [&](const OutboxRow &other) { return other.id == row.id; });
            all.emplace(std::pair(at, device), Waiting{.change = std::move(change), .own = &row, .id = row.id, .canGo = canGo});
        }
        if (!isAllOfOwn)
            end = std::min(end, lastOfOwn);
        std::erase_if(all, [end](const auto &each) { return each.first.first > end; });
        const std::vector<const Waiting *> ready = readyOf(all, joinedTables(tx, restaurantId, all));
        const bool isWhole = isAllOfOwn && isAllOfPeers;
        if (!isWhole && ready.size() < most)
            continue;
        exchange.isLast = isWhole && ready.size() <= most;
        JsonArray changes;
        JsonObject documents;
        for (const Waiting *each : ready) {
            if (changes.size() == most)
                break;
            JsonObject change = each->change;
            if (each->own)
                change.stable_erase("lby");          // the server knows who sends it, but not for whom
            change["id"] = jsonText(each->id);
            makeAnew(tx, restaurantId, documents, change);
            changes.push_back(std::move(change));
            if (each->own)
                exchange.sent.push_back(*each->own);
            else
                exchange.sentForPeers << each->id;
        }
        if (!changes.empty())
            exchange.request["changes"] = std::move(changes);
        return;
    }
}
