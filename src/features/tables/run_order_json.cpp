// Reading never fails: what is malformed is left out, entry by entry.
#include "features/tables/run_order.h"

namespace {

Actor readActor(const Json *value)
{
    const JsonArray &list = elementsOf(value);
    return list.size() >= 2 ? Actor{anyText(&list[0]), anyText(&list[1])} : Actor();
}

// Place 4 can hold "" because sendKot pads it when a flag follows without a note, so an empty text
// counts as no note.
std::optional<QString> readNote(const JsonArray &entry)
{
    const Json *value = entry.if_contains(4);
    const auto note = value ? textOf(*value) : std::nullopt;
    return note && !note->isEmpty() ? note : std::nullopt;
}

qint64 wholeIn(const JsonArray &entry, size_t place)
{
    const Json *value = entry.if_contains(place);
    return value ? wholeOf(*value).value_or(0) : 0;
}

std::optional<Kot> readKot(const Json &value)
{
    const JsonArray &entry = elementsOf(&value);
    // The note and the flag in places 4 and 5 may be absent, hence a minimum and not an exact
    // length.
    if (entry.size() < 4)
        return std::nullopt;
    // One number stands for all three flags, so at most one of them is true: [7, 1700, by, lines,
    // "", 2] is KOT 7 without a note and with `fromQr` set. Without place 5 the 0 from wholeIn
    // sets none.
    const qint64 flag = wholeIn(entry, 5);
    return Kot{
        .no = wholeIn(entry, 0),
        .at = wholeIn(entry, 1),
        .by = readActor(&entry[2]),
        .lines = BillLine::readableIn(&entry[3]),
        .note = readNote(entry),
        .addedToBill = flag == 1,
        .fromQr = flag == 2,
        .takeaway = flag == 3,
    };
}

std::optional<HeldItems> readHeld(const Json &value)
{
    // Laid out like a KOT up to the note, but place 0 is a text and no flag follows.
    const JsonArray &entry = elementsOf(&value);
    if (entry.size() < 4)
        return std::nullopt;
    return HeldItems{
        .hid = anyText(&entry[0]),
        .at = wholeIn(entry, 1),
        .by = readActor(&entry[2]),
        .lines = BillLine::readableIn(&entry[3]),
        .note = readNote(entry),
    };
}

std::optional<PartBill> readPart(const Json &value)
{
    const JsonArray &entry = elementsOf(&value);
    if (entry.size() != 3)
        return std::nullopt;
    PartBill part{.billId = anyText(&entry[0]), .billNo = anyText(&entry[1])};
    for (const Json &line : elementsOf(&entry[2])) {
        const JsonArray &pair = elementsOf(&line);
        // If a line id comes twice, the last quantity stands; one that is no number counts as 0.
        if (pair.size() == 2)
            part.qty[anyText(&pair[0])] = numberOf(pair[1]).value_or(0);
    }
    return part;
}

std::optional<PrintedBill> readPrinted(const Json *value)
{
    const JsonArray &entry = elementsOf(value);
    // Three places come with the print operation; the fourth is the time that printBill appends.
    if (entry.size() != 4)
        return std::nullopt;
    return PrintedBill{anyText(&entry[0]), anyText(&entry[1]), wholeIn(entry, 2), wholeIn(entry, 3)};
}

QSet<qint64> readPrintedKots(const JsonObject &times)
{
    QSet<qint64> numbers;
    for (const auto &entry : times) {
        bool isNumber = false;
        // Only the keys are wanted here, the KOT numbers; the time stored under each is not read.
        const qint64 number = fromJsonText(entry.key()).toLongLong(&isNumber);
        if (isNumber)
            numbers.insert(number);
    }
    return numbers;
}

QHash<QString, LineStatus> readStatuses(const JsonObject &codes)
{
    QHash<QString, LineStatus> statuses;
    for (const auto &entry : codes) {
        for (const LineStatus status : {LineStatus::Cooking, LineStatus::Ready, LineStatus::Served}) {
            // A line whose code fits none of the three gets no entry, so "not in the hash" has to
            // be read as "no status yet".
            if (numberOf(entry.value()) == lineStatusCode(status))
                statuses[fromJsonText(entry.key())] = status;
        }
    }
    return statuses;
}

}

std::optional<RunOrder> RunOrder::fromJson(const Json &value)
{
    const JsonObject &json = membersOf(&value);
    const Json *to = json.if_contains("to"), *billed = json.if_contains("pk");
    const auto no = wholeAt(json, "o");
    // The order of a joined table is stored at its main table, so a document with `to` has none of
    // its own. A null `to` doesn't count.
    if (!no || (to && !to->is_null()))
        return std::nullopt;
    // `billedKots` stays unset unless `pk` is an array: no list and an empty list are different
    // answers.
    return RunOrder{
        .no = *no,
        .by = readActor(json.if_contains("by")),
        .kots = readEach(elementsOf(json.if_contains("k")), readKot),
        .note = textAt(json, "nt"),
        .customer = unlessMalformed([&] { return BillCustomer::fromJson(json.if_contains("cu")); }),
        .joined = readEach(elementsOf(json.if_contains("jn")), textOf),
        .parts = readEach(elementsOf(json.if_contains("bl")), readPart),
        .printed = readPrinted(json.if_contains("pr")),
        .held = readEach(elementsOf(json.if_contains("hl")), readHeld),
        .printedKots = readPrintedKots(groupAt(json, "kp")),
        .billedKots = billed && billed->is_array() ? std::optional(readEach(*billed->if_array(), wholeOf)) : std::nullopt,
        .statuses = readStatuses(groupAt(json, "ks")),
    };
}

TableStates tableStates(const JsonObject &runDocuments)
{
    TableStates states;
    for (const auto &entry : runDocuments) {
        // Joined tables are told apart first, as fromJson would refuse them. A document that is
        // neither gets no entry, which is how a free table looks to callers.
        if (const auto to = textAt(membersOf(&entry.value()), "to"))
            states.insert(fromJsonText(entry.key()), JoinedTable{*to});
        else if (auto order = RunOrder::fromJson(entry.value()))
            states.insert(fromJsonText(entry.key()), RunningTable{*std::move(order)});
    }
    return states;
}
