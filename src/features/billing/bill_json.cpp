// How a bill is stored: its keys always in this order, and only those that say something.
#include "features/billing/bill_models.h"

namespace {

// An absent or null "st" means no stock use. A value of another kind throws, so fromStored drops
// such a bill instead of reading it with its stock use silently gone.
QMap<QString, double> readStock(const JsonObject &data)
{
    const Json *value = data.if_contains("st");
    if (value && !value->is_null() && !value->is_object())
        throw JsonProblem("\"st\" is no object");
    QMap<QString, double> stock;
    // An entry without a usable number is left out on its own; the rest of the map stays.
    for (const auto &entry : membersOf(value)) {
        if (const auto qty = numberOf(entry.value()))
            stock.insert(fromJsonText(entry.key()), *qty);
    }
    return stock;
}

// Takes exactly two numbers, earned before used, in the order in which toData writes them. A list
// such as [5] gives no points at all rather than half of a pair.
std::optional<BillPoints> readPoints(const Json *value)
{
    const JsonArray &pair = elementsOf(value);
    if (pair.size() != 2 || !pair[0].is_number() || !pair[1].is_number())
        return std::nullopt;
    return BillPoints{wholeOf(pair[0]).value_or(0), wholeOf(pair[1]).value_or(0)};
}

// Checks the leading code and nothing behind it, so a change whose code this reader doesn't know
// is kept and BillEdit::toJson writes it out again.
std::optional<JsonArray> readChange(const Json &value)
{
    const JsonArray &change = elementsOf(&value);
    if (change.empty() || !change[0].is_string())
        return std::nullopt;
    return JsonArray(change, boost::json::storage_ptr());   // a plain copy would stay in the memory of a JsonReader
}

// When and by whom it was edited and cancelled, as the server and the void of the bill have noted it.
void readStamps(const JsonObject &data, Bill &bill)
{
    // "ed" has the count at 0, the time at 1 and the actor from 2 on. "vd" has the time at 0, the
    // actor from 1 on and the reason at 3.
    const Json *edited = data.if_contains("ed"), *voided = data.if_contains("vd");
    const JsonArray &edit = elementsOf(edited), &mark = elementsOf(voided);
    bill.editCount = maybeWhole(edit, 0).value_or(0);
    // The index operator of the array doesn't check its range, so the size has to be tested before
    // an element is taken.
    if (edit.size() >= 2)
        bill.editedAt = wholeOf(edit[1]);
    bill.editedBy = Actor::fromJson(edited, 2);
    if (!mark.empty())
        bill.voidedAt = wholeOf(mark[0]);
    bill.voidedBy = Actor::fromJson(voided, 1);
    bill.voidReason = maybeText(mark, 3);
}

// Tests for presence, not for zero: cashReceived of 0 is written as 0 and stays distinct from a
// bill for which no cash was noted.
void putOptional(JsonObject &data, std::string_view key, const std::optional<qint64> &number)
{
    if (number)
        data[key] = *number;
}

template <class Record>
void putRecord(JsonObject &data, std::string_view key, const std::optional<Record> &record)
{
    if (record)
        data[key] = record->toJson();
}

// An empty list gets no key. For the reader a missing key and an empty list are the same.
template <class Record>
void putList(JsonObject &data, std::string_view key, const QList<Record> &records)
{
    if (!records.isEmpty())
        data[key] = jsonList(records);
}

// Shortens to 60 UTF-16 units. A character outside the basic plane takes two of them; if its first
// half would be the 60th unit, that goes too and 59 remain, as half a pair is no valid text.
QString clipped(const QString &name)
{
    const QString start = name.left(60);
    // The length is tested first: back() must not be called on an empty string.
    const bool cutsLetter = name.size() > 60 && start.back().isHighSurrogate();
    return cutsLetter ? start.chopped(1) : start;
}

}

// The form must fit exactly, a text and then a number. A number that can't be taken as a whole one
// counts as 0 and doesn't cost the payment.
std::optional<Payment> Payment::fromJson(const Json &value)
{
    const JsonArray &pair = elementsOf(&value);
    if (pair.size() != 2 || !pair[0].is_string() || !pair[1].is_number())
        return std::nullopt;
    return Payment{fromJsonText(pair[0].get_string()), wholeOf(pair[1]).value_or(0)};
}

JsonArray Payment::toJson() const
{
    return {jsonText(account), amount};
}

// Id and name have to be there as places in the list, though they may be empty; phone and address
// may be missing from its end.
std::optional<BillCustomer> BillCustomer::fromJson(const Json *value)
{
    const JsonArray &list = elementsOf(value);
    if (list.size() < 2)
        return std::nullopt;
    // An empty text counts as nothing. It is what toJson puts in the place of a missing phone, so
    // this keeps reading and writing in step.
    const auto filled = [&list](size_t place) {
        auto text = maybeText(list, place);
        return text && !text->isEmpty() ? text : std::nullopt;
    };
    return BillCustomer{
        .id = maybeText(list, 0).value_or(QString()),
        .name = maybeText(list, 1).value_or(QString()),
        .phone = filled(2),
        .address = filled(3),
    };
}

JsonArray BillCustomer::toJson() const
{
    JsonArray list{jsonText(id), jsonText(name)};
    // Members are known by their place, so an address needs something before it: without a phone
    // the list is [id, name, "", address].
    if (phone || address)
        list.push_back(jsonText(phone.value_or(QString())));
    if (address)
        list.push_back(jsonText(*address));
    return list;
}

// Reads [time, actor id, actor name, changes]. Changes that readChange refuses are dropped while
// the edit itself stays.
std::optional<BillEdit> BillEdit::fromJson(const Json &value)
{
    const JsonArray &list = elementsOf(&value);
    if (list.size() != 4 || !list[0].is_number())
        return std::nullopt;
    BillEdit edit{.at = wholeOf(list[0]).value_or(0)};
    const QString name = textOf(list[2]).value_or(QString());
    // The name decides whether there is an actor. Two empty texts, which toJson writes for an edit
    // without one, thus come back as no actor.
    if (!name.isEmpty())
        edit.actor = Actor{textOf(list[1]).value_or(QString()), name};
    edit.changes = readEach(elementsOf(&list[3]), readChange);
    return edit;
}

JsonArray BillEdit::toJson() const
{
    const Actor by = actor.value_or(Actor());
    // The name is clipped on writing, so an edit by someone with a longer name doesn't compare
    // equal after a round trip.
    return {at, jsonText(by.id), jsonText(clipped(by.name)), JsonArray(changes.begin(), changes.end())};
}

// The customer's id and then earned and used, as CountedPoints::toJson writes them. Any other
// length gives nothing.
std::optional<CountedPoints> CountedPoints::fromJson(const Json *value)
{
    const JsonArray &list = elementsOf(value);
    if (list.size() != 3 || !list[0].is_string())
        return std::nullopt;
    return CountedPoints{fromJsonText(list[0].get_string()), {.earned = wholeOf(list[1]).value_or(0), .used = wholeOf(list[2]).value_or(0)}};
}

std::optional<OnlinePayment> OnlinePayment::fromJson(const Json &value)
{
    const JsonArray &list = elementsOf(&value);
    // All four kinds are checked here because the texts are dereferenced below without a fallback.
    // Members after the fourth are ignored, so a longer list can still be read.
    if (list.size() < 4 || !list[0].is_string() || !list[1].is_number() || !list[2].is_string() || !list[3].is_string())
        return std::nullopt;
    return OnlinePayment{*textOf(list[0]), wholeOf(list[1]).value_or(0), *textOf(list[2]), *textOf(list[3])};
}

JsonArray OnlinePayment::toJson() const
{
    return {jsonText(id), amount, jsonText(provider), jsonText(account)};
}

// Most missing members get a default or stay empty, so that toData can leave out what says
// nothing. A key added here needs its counterpart in toData, or it is lost when the bill is next
// written.
std::optional<Bill> Bill::fromData(const QString &id, const JsonObject &data, qint64 seq, bool pending)
{
    // A missing "f" compares unequal to 1.0 as well, so data without it is refused like data with
    // another number.
    if (numberAt(data, "f") != 1.0)
        return std::nullopt;
    const JsonArray &series = elementsOf(data.if_contains("sr"));
    Bill bill{
        .id = id,
        .number = maybeText(data, "n").value_or(QString()),
        .seriesLetter = maybeText(series, 0).value_or(QString()),
        .seriesNo = maybeWhole(series, 1).value_or(0),
        .type = orderTypeFromCode(textAt(data, "t").value_or(QString())),
        .businessDay = maybeWhole(data, "dy").value_or(0),
        .createdAt = wholeAt(data, "c").value_or(0),
        .savedAt = wholeAt(data, "x"),
        .status = billStatusFromCode(textAt(data, "s").value_or(QString())),
        .token = maybeWhole(data, "tk"),
        .note = maybeText(data, "nt"),
        .lines = BillLine::listFrom(maybeList(data, "i")),
        .adjusts = BillAdjust::listFrom(maybeList(data, "a")),
        .payments = readEach(maybeList(data, "p"), Payment::fromJson),
        .cashReceived = maybeWhole(data, "cr"),
        .takenAt = maybeText(data, "tl"),
        .customer = BillCustomer::fromJson(data.if_contains("cu")),
        .total = maybeWhole(data, "tt").value_or(0),
        .roundOff = maybeWhole(data, "ro").value_or(0),
        .stockUse = readStock(data),
        .tableLabel = maybeText(data, "tb"),
        .tableId = maybeText(data, "tid"),
        .servedBy = Actor::fromJson(data.if_contains("cp")),
        .kotNos = readEach(maybeList(data, "k"), wholeOf),
        .partBill = flagAt(data, "pt"),
        .loyalty = readPoints(data.if_contains("ly")),
        .walletUsed = maybeWhole(data, "wa").value_or(0),
        .platform = BillPlatform::fromJson(data.if_contains("pf")),
        .tip = BillTip::fromJson(data.if_contains("tp")),
        .edits = readEach(maybeList(data, "eh"), BillEdit::fromJson),
        .onlinePayments = readEach(elementsOf(data.if_contains("ol")), OnlinePayment::fromJson),
        .heldCartId = maybeText(data, "hc"),
        .webOrderId = maybeText(data, "wo"),
        .billedBy = Actor::fromJson(data.if_contains("by")),
        .seq = seq,
        .pending = pending,
    };
    readStamps(data, bill);
    // Without a sequence number the server's count can't be inferred and is taken from "lk". With
    // one, a settled bill counts with its own points: seq 12, paid, loyalty 10 earned and 0 used
    // gives 10 and 0 for its customer. An open, unpaid or voided bill gets nothing there.
    if (seq == 0)
        bill.counted = CountedPoints::fromJson(data.if_contains("lk"));
    else if (bill.isSettled() && bill.loyalty && bill.customer)
        bill.counted = CountedPoints{bill.customer->id, *bill.loyalty};
    return bill;
}

std::optional<Bill> Bill::fromStored(const QString &id, const JsonObject &data, qint64 seq)
{
    // The reading happens inside the lambda so that a JsonProblem thrown by any member ends up as
    // nothing here. A sequence number of 0 also marks the bill as pending.
    return unlessMalformed([&] { return fromData(id, data, seq, seq == 0); });
}

// JSON objects of Boost keep the order of insertion, so the order of these statements is the order
// of the stored keys. Moving one changes the text of the bill.
JsonObject Bill::toData() const
{
    JsonObject data{
        {"f", 1},
        {"n", jsonText(number)},
        {"sr", {jsonText(seriesLetter), seriesNo}},
        {"t", jsonText(orderTypeCode(type))},
        {"dy", businessDay},
    };
    putOptional(data, "tk", token);
    data["c"] = createdAt;
    putOptional(data, "x", savedAt);
    // Only cancelling it makes a stored bill a cancelled one.
    data["s"] = jsonText(billStatusCode(status == BillStatus::Voided ? BillStatus::Paid : status));
    // The trimmed text is what gets stored; a note of blanks alone leaves no key.
    if (const QString text = note.value_or(QString()).trimmed(); !text.isEmpty())
        data["nt"] = jsonText(text);
    // "i" is written even when there are no lines, unlike the lists that go through putList.
    data["i"] = jsonList(lines);
    putList(data, "a", adjusts);
    putList(data, "p", payments);
    putOptional(data, "cr", cashReceived);
    putText(data, "tl", takenAt);
    putRecord(data, "cu", customer);
    data["tt"] = total;
    putWhole(data, "ro", roundOff);
    putText(data, "tb", tableLabel);
    putText(data, "tid", tableId);
    putRecord(data, "cp", servedBy);
    if (!kotNos.isEmpty())
        data["k"] = JsonArray(kotNos.begin(), kotNos.end());
    putFlag(data, "pt", partBill);
    if (loyalty)
        data["ly"] = {loyalty->earned, loyalty->used};
    // A negative amount is stored as 0. The literal is 0LL because std::max needs both arguments
    // to be of one type.
    putWhole(data, "wa", std::max(walletUsed, 0LL));
    putRecord(data, "pf", platform);
    putRecord(data, "tp", tip);
    putList(data, "eh", edits);
    // A QMap runs through its keys in ascending order, so the same stock use gives the same text
    // in whatever order it was put together.
    if (!stockUse.isEmpty()) {
        JsonObject &stock = data["st"].emplace_object();
        for (const auto &[itemId, qty] : stockUse.asKeyValueRange())
            stock[jsonText(itemId)] = wholeOrReal(qty);
    }
    putList(data, "ol", onlinePayments);
    putText(data, "hc", heldCartId);
    putText(data, "wo", webOrderId);
    return data;
}

// For use on what toData returns. The void in "vd" is not carried over, which fits settledWith: a
// bill settled anew is no longer a cancelled one.
JsonObject Bill::keepServerMembers(JsonObject data, const JsonObject &stored)
{
    // A stored value replaces one in the new data; a missing or null one leaves the new data as it
    // is.
    const auto keep = [&](std::string_view key) {
        const Json *value = stored.if_contains(key);
        if (value && !value->is_null())
            data[key] = *value;
    };
    keep("by");
    keep("ed");
    // The bill's own online payments win. The stored ones come back just when the new data has
    // none, as toData writes no "ol" for an empty list.
    if (const Json *own = data.if_contains("ol"); !own || own->is_null())
        keep("ol");
    return data;
}
