#include "features/orders/overtaken_bills.h"
#include "core/db/restaurants.h"
#include "core/money/money.h"
#include "features/billing/bill_content.h"
#include "features/billing/billing_settings.h"
#include "features/data/data_seqs.h"
#include "features/data/money_effects.h"
#include "features/data/operations.h"
#include "features/data/stock_move.h"
#include "features/orders/bill_documents.h"
#include "features/orders/number_issuing.h"
#include "features/orders/order_changes.h"
#include <map>

namespace {

JsonArray linesOf(const QMap<QString, double> &use)
{
    JsonArray lines;
    for (const auto &[item, qty] : use.asKeyValueRange())
        lines.push_back({jsonText(item), qty});
    return lines;
}

void setMoney(JsonObject &operation, const Bill &bill, const Payments &money)
{
    operation["l"] = jsonList(money);
    operation.erase("cu");
    if (bill.customer && amountOn(QStringLiteral("credit"), money) != 0)
        operation["cu"] = jsonText(bill.customer->id);
}

// They have added or taken off something that we haven't.
bool isOtherwise(const Bill &theirs, const Bill &was, const Bill &ours)
{
    return !linesBeyond(linesBeyond(theirs.lines, was.lines), linesBeyond(ours.lines, was.lines)).isEmpty()
           || !linesBeyond(linesBeyond(was.lines, theirs.lines), linesBeyond(was.lines, ours.lines)).isEmpty();
}

class Overtaken {
public:
    // `changes`: those of one bill that wait here, the oldest first.
    Overtaken(Tx &tx, std::vector<OutboxRow> changes, Bill theirs)
        : m_tx(tx), m_restaurant(Restaurant::fromRow(restaurantRow(tx, changes.front().restaurantId).value_or(RestaurantRow()))),
          m_changes(std::move(changes)), m_last(parseJsonObject(m_changes.back().data)), m_theirs(std::move(theirs))
    {
        m_restaurant.id = m_changes.front().restaurantId;
    }

    // Nothing when both go together.
    std::optional<QString> settle()
    {
        const JsonObject first = parseJsonObject(m_changes.front().data);
        const auto was = objectAt(first, "was") ? Bill::fromStored(m_theirs.id, groupAt(first, "was"), 0) : std::nullopt;
        const auto isEdit = [](const OutboxRow &row) { return !objectAt(parseJsonObject(row.data), "was"); };
        if (!was || was->status != BillStatus::Unpaid || std::ranges::any_of(m_changes, isEdit))
            return std::nullopt;
        m_was = *was;
        m_theirLines = linesBeyond(m_theirs.lines, m_was.lines);
        if (textAt(m_last, "op") == u"void")
            return cancelled();
        const auto ours = Bill::fromStored(m_theirs.id, groupAt(m_last, "data"), 0);
        if (!ours || ours->type == OrderType::Delivery || !seriesLetter(m_tx, m_restaurant.id))
            return std::nullopt;
        m_ours = *ours;
        m_ours.billedBy = Actor::fromJson(m_last.if_contains("lby"));
        m_ourLines = linesBeyond(m_ours.lines, m_was.lines);
        m_theirLines = linesBeyond(m_theirLines, m_ourLines);
        if (m_theirs.status != BillStatus::Unpaid)
            return m_theirs.status == BillStatus::Voided && m_ours.isSettled() ? billAnew() : addTooLate();
        if (m_ours.isSettled() ? m_theirLines.isEmpty() : !isOtherwise(m_theirs, m_was, m_ours))
            return std::nullopt;
        return m_ours.isSettled() ? payWithoutTheirs() : addTooLate();
    }

private:
    QString money(qint64 paise) const { return formatPaise(paise, currencySymbol(m_restaurant.currencyCode())); }
    QString number() const { return QStringLiteral("Bill ") + m_theirs.number; }
    void giveUp(size_t count)
    {
        for (size_t i = 0; i < count; ++i)
            giveUpOrderChange(m_tx, m_changes[i], {});
    }

    // Who cancels a bill has to know all that is on it, and that nobody has paid.
    std::optional<QString> cancelled()
    {
        if (m_theirs.status == BillStatus::Voided || (!m_theirs.isSettled() && m_theirLines.isEmpty()))
            return std::nullopt;
        giveUp(m_changes.size());
        return number() + (m_theirs.isSettled() ? " was paid on another device. It is not cancelled."
                                                : " has more dishes from another device. It is not cancelled: look at it again.");
    }

    // A bill of its own, with what it took from the stock and what came in for it.
    QString save(Bill &bill)
    {
        identify(m_tx, m_restaurant, m_tx.clock().now(), bill);
        bill.savedAt = bill.createdAt;
        bill.edits.clear();                  // what else its lines were part of is told by the other bill
        bill.takenAt.reset();
        bill.heldCartId.reset();
        bill.webOrderId.reset();
        const QString change = putBill(m_tx, m_restaurant.id, bill);
        const auto note = jsonText("Bill " + bill.number), ref = jsonText(bill.id);
        if (!bill.stockUse.isEmpty())
            queueStock(m_tx, m_restaurant.id, {{{"op", "move"}, {"t", jsonText(moveTypeCode(MoveType::Sale))}, {"lines", linesOf(bill.stockUse)}, {"nt", note}, {"ref", ref}}});
        JsonObject paid{{"op", "txn"}, {"t", jsonText(txnTypeCode(TxnType::Sale))}, {"nt", note}, {"ref", ref}};
        setMoney(paid, bill, bill.moneyIn());
        if (!bill.moneyIn().isEmpty())
            queueMoney(m_tx, m_restaurant.id, {.operation = std::move(paid)});
        return change;
    }

    // These dishes of a bill, still to be paid, with its charges. Who gives a discount does that themselves.
    Bill restOf(const Bill &bill, const QList<BillLine> &lines) const
    {
        Bill rest{.id = {}, .number = {}, .seriesLetter = {}, .type = bill.type, .status = BillStatus::Unpaid, .lines = lines, .adjusts = bill.adjusts, .customer = bill.customer,
                  .tableLabel = bill.tableLabel, .tableId = bill.tableId, .servedBy = bill.servedBy, .kotNos = kotNosOf(lines), .billedBy = m_ours.billedBy};
        rest.adjusts.removeIf([](const BillAdjust &adjust) { return !adjust.percent || adjust.source == AdjustSource::Discount; });
        const BillTotals totals = computeTotals(rest.lines, rest.adjusts, BillingSettings::of(m_restaurant).rounding);
        std::tie(rest.total, rest.roundOff) = std::pair(totals.total, totals.roundOff);
        for (const auto &[item, qty] : bill.stockUse.asKeyValueRange())
            if (const double more = round3(qty - m_was.stockUse.value(item)); more > 0)
                rest.stockUse[item] = more;
        return rest;
    }

    // The guests paid what was on their paper. It stays so, and what others have added is on another bill, which the server has to know first:
    // else it would be missing on this one.
    QString payWithoutTheirs()
    {
        Bill rest = restOf(m_theirs, m_theirLines);
        save(rest);
        giveUp(m_changes.size() - 1);
        OutboxRow payment = m_changes.back();
        m_last["was"] = asSeen(m_theirs.toData());
        m_last["rest"] = jsonText(rest.id);
        payment.data = writeJson(m_last, WholeNumbers::AsIntegers);
        removeFromOutbox(m_tx, {payment.id});
        addToOutbox(m_tx, payment);
        leaveAtTable(payment.id, rest);
        return number() + " was paid without what was added on another device. That is on bill " + rest.number + ": " + money(rest.total) + " is still due.";
    }

    // Guests who ordered more since are still there: the other bill is theirs.
    void leaveAtTable(const QString &paymentId, const Bill &rest)
    {
        for (const OutboxRow &row : pendingChangesOf(m_tx, m_restaurant.id, {"order"}, R"("op":"close")")) {
            const JsonObject close = parseJsonObject(row.data);
            const JsonArray &paid = elementsOf(close.if_contains("kn"));
            JsonArray left;
            const QList<qint64> ours = kotNosOf(m_ourLines);    // both tills may have given out one number
            std::ranges::copy_if(rest.kotNos, std::back_inserter(left), [&](qint64 no) { return ours.contains(no) || std::ranges::find(paid, Json(no)) == paid.end(); });
            if (row.docId != paymentId || left.empty())
                continue;
            JsonObject print{{"ro", close.at("ro")}, {"pr", {jsonText(rest.id), jsonText(rest.number), rest.total}}, {"kn", std::move(left)}};
            if (const Json *by = close.if_contains("lby"))
                print["lby"] = *by;
            queueWith(m_tx, paymentId, [&] {
                queueOrderChange(m_tx, m_restaurant.id, {.kind = DocKind::tableOrder, .op = QStringLiteral("print"), .docId = needText(close, "doc"), .details = std::move(print)});
            });
        }
    }

    // The money is in the drawer, and the guests had the dishes.
    QString billAnew()
    {
        Bill paid = m_ours;
        const QString change = save(paid);
        letGoWithAnother(m_tx, m_changes.back().id, change);
        giveUp(m_changes.size());
        return number() + " was cancelled on another device. What was paid here is on bill " + paid.number + '.';
    }

    // Tables keep what was ordered there by themselves.
    QString addTooLate()
    {
        const bool isPaid = m_theirs.isSettled();
        QString told = number() + (isPaid ? " was paid" : m_theirs.status == BillStatus::Voided ? " was cancelled" : " was changed") + " on another device.";
        giveUp(m_changes.size());
        if (m_ours.isSettled())
            told += QStringLiteral(" Money that came twice is not in the books: give it back.");
        if (!m_ourLines.isEmpty() && !m_ours.tableId) {
            Bill rest = restOf(m_ours, m_ourLines);
            save(rest);
            told += " What was added here is on bill " + rest.number + ": " + money(rest.total) + " is due.";
        } else if (!m_ours.isSettled()) {
            told += QStringLiteral(" What was changed here is undone.");
        }
        return told;
    }

    Tx &m_tx;
    Restaurant m_restaurant;
    std::vector<OutboxRow> m_changes;
    JsonObject m_last;
    Bill m_theirs, m_was = {}, m_ours = {};
    QList<BillLine> m_theirLines, m_ourLines;    // beyond what both had, and what the other has, too
};

// `edited`: when and by whom the account's bill was. Only one of two edits can hold.
bool isOvertaken(const JsonObject &edit, const Json *edited)
{
    const auto isKnown = [edited](const Json &own) {             // made here or heard of before
        return elementsOf(&own).size() > 1 && elementsOf(edited).size() > 2 && own.at(0) == edited->at(1) && own.at(1) == edited->at(2);
    };
    return edited && arrayAt(edit, "was") && *edit.if_contains("was") != *edited && std::ranges::none_of(elementsOf(groupAt(edit, "data").if_contains("eh")), isKnown);
}

// Whoever cancels a bill may have known it otherwise, or have edited it in vain. What goes back is what the others have on it.
void giveBackWhatIsOn(Tx &tx, const Bill &bill, const OutboxRow &cancellation)
{
    std::vector<OutboxRow> entries = pendingChangesOf(tx, cancellation.restaurantId, {"money", "stock"}, writeJson(jsonText(bill.id)));
    std::erase_if(entries, [&](const OutboxRow &row) { return row.docId != cancellation.id; });
    const auto isMove = [](const OutboxRow &row) { return textAt(parseJsonObject(row.data), "t") == txnTypeCode(TxnType::Transfer); };
    if (bill.moneyIn().isEmpty() || std::ranges::any_of(entries, isMove))    // it was paid ahead, or the till gives back what a rider has handed over
        return;
    for (const OutboxRow &row : entries) {
        const JsonObject queued = parseJsonObject(row.data);
        JsonObject operation = queued;
        if (row.kind == u"stock") {
            operation["lines"] = linesOf(bill.stockUse);
        } else {
            setMoney(operation, bill, negated(bill.moneyIn()));
            operation = withMoneyEffects(std::move(operation));
        }
        if (operation == queued)
            continue;
        setOutboxData(tx, row.id, writeJson(operation));
        reloadRecords(tx, cancellation.restaurantId, row.kind);
    }
}

}

bool comesToNothing(const JsonObject &change, const JsonObject &bill)
{
    const auto now = Bill::fromStored({}, bill, 0), was = Bill::fromStored({}, groupAt(change, "was"), 0), made = Bill::fromStored({}, groupAt(change, "data"), 0);
    const bool isDue = now && was && made && now->status == BillStatus::Unpaid && made->status == BillStatus::Unpaid;
    return isOvertaken(change, bill.if_contains("ed")) || (isDue && isOtherwise(*now, *was, *made));
}

std::vector<OrdersRefusal> settleWithOthers(Tx &tx, const QString &restaurantId, const Json *docs)
{
    std::map<QString, std::vector<OutboxRow>> changes;       // by bill
    for (OutboxRow &row : elementsOf(docs).empty() ? std::vector<OutboxRow>() : pendingChangesOf(tx, restaurantId, {"order"}, R"("was":)"))
        if (isOfBill(row))
            changes[row.docId].push_back(std::move(row));
    std::vector<OrdersRefusal> told;
    for (const Json &doc : elementsOf(changes.empty() ? nullptr : docs)) {
        const JsonObject &entry = membersOf(&doc), &data = groupAt(entry, "data");
        if (textAt(entry, "k") != DocKind::bill)
            continue;
        const auto waiting = changes.find(textAt(entry, "id").value_or(QString()));
        if (waiting == changes.end())
            continue;
        // The bill stays as it is here, but isn't on this device alone.
        tx.run("UPDATE docs SET v = ? WHERE restaurant_id = ? AND kind = 'order' AND doc_id = ?", wholeAt(entry, "v").value_or(1), restaurantId, waiting->first);
        std::vector<OutboxRow> ours;
        for (const OutboxRow &row : waiting->second) {
            const JsonObject change = parseJsonObject(row.data);
            if (isOvertaken(change, data.if_contains("ed")))
                told.push_back(giveUpOrderChange(tx, row, "Bill " + textAt(groupAt(change, "data"), "n").value_or(QString()) + " was edited on another device. What was changed here is undone."));
            else
                ours.push_back(row);
        }
        const auto theirs = ours.empty() ? std::nullopt : Bill::fromStored(ours.front().docId, data, 0);
        if (const auto message = theirs ? Overtaken(tx, ours, *theirs).settle() : std::nullopt)
            told.push_back({.changeId = ours.back().id, .message = *message, .ofBill = true});
        else if (theirs && ours.back().op == u"void" && (ours.size() == 1 || theirs->status == BillStatus::Voided))     // no edit from here will hold
            giveBackWhatIsOn(tx, *theirs, ours.back());
    }
    return told;
}
