#include "features/printing/print_jobs.h"
#include "core/db/server_clock.h"
#include "core/money/money.h"
#include "features/menu/menu_patch.h"
#include "features/orders/boards.h"
#include <algorithm>

namespace {

// "ly" and "dl" are lists whose entries are known by position alone. A list of another length is
// taken as absent as a whole, not read in part.
constexpr size_t loyaltySize = 4, deliverySize = 3;

JsonObject textsOf(const auto &texts)
{
    JsonObject json;
    for (const auto &[key, text] : texts.asKeyValueRange())
        json[jsonText(key)] = jsonText(text);
    return json;
}

template <class Texts>
Texts textsIn(const JsonObject &json)
{
    Texts texts;
    for (const auto &entry : json)
        texts[fromJsonText(entry.key())] = anyText(&entry.value());
    return texts;
}

// The null holds the place of an unknown number, so that what follows it in the list keeps its
// position.
Json numberOrNull(const std::optional<qint64> &number)
{
    return number ? Json(*number) : Json();
}

// On the wire `used` comes before `earned`, the reverse of the order in the initializer: [5, 12,
// null, null] is 5 used and 12 earned, with points and wallet unknown. Points and wallet stay
// unknown rather than becoming 0.
std::optional<SlipLoyalty> loyaltyIn(const JsonObject &payload)
{
    const JsonArray &list = elementsOf(memberOf(payload, "ly"));
    if (list.size() != loyaltySize)
        return std::nullopt;
    return SlipLoyalty{.earned = wholeOf(list[1]).value_or(0), .used = wholeOf(list[0]).value_or(0), .points = wholeOf(list[2]), .wallet = wholeOf(list[3])};
}

std::optional<SlipDelivery> deliveryIn(const JsonObject &payload)
{
    const JsonArray &list = elementsOf(memberOf(payload, "dl"));
    if (list.size() != deliverySize)
        return std::nullopt;
    return SlipDelivery{.rider = textOf(list[0]), .address = textOf(list[1]), .landmark = textOf(list[2])};
}

// The presence of "up" alone makes a slip an update, even if nothing in it can be read.
std::optional<KotUpdate> updateIn(const JsonObject &payload)
{
    const JsonObject *json = objectAt(payload, "up");
    if (!json)
        return std::nullopt;
    KotUpdate update{.heading = textAt(*json, "h"), .tags = textsIn<KitchenChanges::Tags>(groupAt(*json, "tg"))};
    for (const Json &detail : elementsOf(memberOf(*json, "d")))
        update.details << anyText(&detail);
    return update;
}

JsonObject updateJson(const KotUpdate &update)
{
    JsonObject json;
    putText(json, "h", update.heading);
    json["d"] = jsonTexts(update.details);
    json["tg"] = textsOf(update.tags);
    return json;
}

}

std::optional<PrintJob> PrintJob::fromDoc(const QString &id, const Json &value)
{
    const JsonObject &document = membersOf(&value), &payload = groupAt(document, "p");
    const auto to = textAt(document, "to");
    if (!to)
        return std::nullopt;
    PrintJob job{.id = id, .to = *to, .at = wholeAt(document, "at").value_or(0), .by = textAt(document, "fr"), .payload = payload, .kot = kotFromPayload(payload),
                 .tableId = textAt(payload, "tid"), .printedBy = textAt(document, "pn"), .others = document};
    if (textAt(document, "t") == u"b")
        job.type = PrintJobType::Bill;
    // A job marked as done without a time gets 0, which still counts as printed: isOnPaper asks
    // whether printedAt is set, not for its value.
    if (textAt(document, "s") == u"d")
        job.printedAt = wholeAt(document, "pd").value_or(0);
    // An empty list is not the same as none. With an empty "left" each line is on paper; without
    // "left", and not yet printed, no line is.
    if (const JsonArray *left = arrayAt(document, "left")) {
        job.missing = readEach(*left, textOf);
        job.needsMaster = flagAt(document, "ms");
    }
    for (const char *known : {"t", "to", "at", "fr", "p", "left", "ms", "s", "pd", "pn", "by"})       // the last is the server's
        job.others.stable_erase(known);
    return job;
}

JsonObject PrintJob::toDoc() const
{
    JsonObject document = others;
    document.insert({{"t", type == PrintJobType::Bill ? "b" : "k"}, {"to", jsonText(to)}, {"at", at}});
    putText(document, "fr", by);
    // Both sides of the comparison are written by kotJobPayload, so what reading loses is lost in
    // both and is no change: an "at" of 1500 is read as second 1 and gives 1000 twice. Bills, and
    // KOTs that can't be read, go out with the payload they came with.
    if (const auto sent = kot ? kotFromPayload(payload) : std::nullopt)       // what isn't known here of the slip stays
        document["p"] = changedRecord(payload, kotJobPayload(*sent, textAt(payload, "tid")), kotJobPayload(*kot, tableId));
    else if (!payload.empty())
        document["p"] = payload;
    // needsMaster is stored only beside `missing`. Set to false without it, it would be read back
    // as true.
    if (missing) {
        document["left"] = jsonTexts(*missing);
        document["ms"] = int(needsMaster);
    }
    if (printedAt) {
        document["s"] = "d";
        document["pd"] = *printedAt;
    }
    putText(document, "pn", printedBy);
    return document;
}

// Never fails: a KOT that can't be read is labelled "KOT #0".
QString PrintJob::label() const
{
    return type == PrintJobType::Bill ? "Bill " + billFromPayload(payload).value_or(BillSlip()).bill.number : "KOT #" + QString::number(kot ? kot->no : 0);
}

QList<BillLine> PrintJob::linesOnPaper() const
{
    QList<BillLine> lines = kot && !kot->cancelled ? kot->lines : QList<BillLine>();
    lines.removeIf([this](const BillLine &line) { return !isOnPaper(line); });
    return lines;
}

// The counterpart of linesOnPaper, but for cancelled slips too, as a cancellation also has to
// reach paper. Of lines a and b with `missing` holding a, only a is left. Once printedAt is set,
// neither lines nor the master KOT remain.
KotPrint PrintJob::notOnPaper() const
{
    KotPrint left = KotPrint::all(kot.value_or(KotSlip()));
    left.lines.removeIf([this](const BillLine &line) { return isOnPaper(line); });
    left.master = needsMaster && !printedAt;
    return left;
}

// Entries without "to" give no job and are passed over. A job without a readable "at" counts as
// sent at 0, and is thereby too old to be listed.
QList<PrintJob> printJobs(Tx &tx, const QString &restaurantId, qint64 within)
{
    const qint64 now = stampNow(tx);
    const Board board = boardFrom(tx, restaurantId, DocKind::printJob, now - within);
    QList<PrintJob> jobs;
    for (const auto &document : board)
        if (auto job = PrintJob::fromDoc(fromJsonText(document.key()), document.value()); job && now - job->at < within) {
            // Late by age or by the marker beside it: a job sent 25 seconds ago is late, and so is
            // one sent 5 seconds ago if its toldKey is on the board.
            job->isLate = now - job->at > printsWithin || board.contains(toldKey(job->id).toStdString());
            jobs << *std::move(job);
        }
    std::ranges::sort(jobs, {}, &PrintJob::at);
    return jobs;
}

JsonObject billJobPayload(const BillSlip &slip, JsonObject stored)
{
    // The stored form is preferred to one made anew from the slip. The id goes beside the data,
    // not into it, and billFromPayload needs both.
    JsonObject data = stored.empty() ? slip.bill.toData() : std::move(stored);
    if (slip.bill.billedBy && !data.contains("by"))   // until the server has written it
        data["by"] = slip.bill.billedBy->toJson();
    JsonObject payload = {{"id", jsonText(slip.bill.id)}, {"d", std::move(data)}};
    putFlag(payload, "re", slip.reprint);
    if (!slip.accountNames.isEmpty())
        payload["an"] = textsOf(slip.accountNames);
    if (!slip.paidAlready.isEmpty())
        payload["pa"] = jsonList(slip.paidAlready);
    putText(payload, "upi", slip.upiId);
    if (const auto &loyalty = slip.loyalty)
        payload["ly"] = {loyalty->used, loyalty->earned, numberOrNull(loyalty->points), numberOrNull(loyalty->wallet)};
    putText(payload, "fb", slip.feedbackUrl);
    putText(payload, "pay", slip.payUrl);
    if (const auto &delivery = slip.delivery)
        payload["dl"] = {jsonOrNull(delivery->rider), jsonOrNull(delivery->address), jsonOrNull(delivery->landmark)};
    return payload;
}

// "no", "at" and "l" are written whatever they hold, because kotFromPayload gives up without them.
// The slip's time is in seconds and the payload's in milliseconds: 90 goes out as 90000 and is
// read as 90 again. An `order` of 0 is left out and comes back as 0.
JsonObject kotJobPayload(const KotSlip &kot, const std::optional<QString> &tableId)
{
    JsonObject payload = {{"no", kot.no}, {"at", kot.at * 1000}, {"ty", jsonText(orderTypeCode(kot.type))}};
    putText(payload, "tb", kot.table);
    if (kot.token)
        payload["tk"] = *kot.token;
    putText(payload, "by", kot.by);
    putText(payload, "cu", kot.customer);
    payload["l"] = jsonList(kot.lines);
    putText(payload, "nt", kot.note);
    putText(payload, "on", kot.orderNote);
    putFlag(payload, "x", kot.cancelled);
    if (kot.update)
        payload["up"] = updateJson(*kot.update);
    putFlag(payload, "re", kot.reprint);
    putFlag(payload, "pt", kot.isPart);
    if (kot.order)
        payload["ro"] = kot.order;
    putText(payload, "tid", tableId);
    return payload;
}

std::optional<BillSlip> billFromPayload(const JsonObject &payload)
{
    const auto id = textAt(payload, "id");
    const JsonObject *data = objectAt(payload, "d");
    const auto bill = id && data ? Bill::fromStored(*id, *data, 0) : std::nullopt;
    if (!bill)
        return std::nullopt;
    return BillSlip{
        .bill = *bill,
        .accountNames = textsIn<QMap<QString, QString>>(groupAt(payload, "an")),
        .paidAlready = readEach(elementsOf(memberOf(payload, "pa")), Payment::fromJson),
        .upiId = textAt(payload, "upi"),
        .payUrl = textAt(payload, "pay"),
        .feedbackUrl = textAt(payload, "fb"),
        .loyalty = loyaltyIn(payload),
        .delivery = deliveryIn(payload),
        .reprint = flagAt(payload, "re"),
    };
}

std::optional<KotSlip> kotFromPayload(const JsonObject &payload)
{
    const auto no = wholeAt(payload, "no"), at = wholeAt(payload, "at");
    // Only tells whether there is a list. An empty one is accepted, a missing one makes the slip
    // unreadable.
    const JsonArray *lines = arrayAt(payload, "l");
    if (!no || !at || !lines)
        return std::nullopt;
    return KotSlip{
        .no = *no,
        .order = wholeAt(payload, "ro").value_or(0),
        .at = *at / 1000,
        .type = orderTypeFromCode(textAt(payload, "ty").value_or(QString())),
        .lines = BillLine::readableIn(memberOf(payload, "l")),
        .by = textAt(payload, "by"),
        .customer = textAt(payload, "cu"),
        .table = textAt(payload, "tb"),
        .token = wholeAt(payload, "tk"),
        .note = textAt(payload, "nt"),
        .orderNote = textAt(payload, "on"),
        .cancelled = flagAt(payload, "x"),
        .reprint = flagAt(payload, "re"),
        .isPart = flagAt(payload, "pt"),
        .update = updateIn(payload),
    };
}

QString kitchenNews(const KotSlip &kot, const QList<BillLine> &lines)
{
    QStringList dishes;
    for (const BillLine &line : lines)
        dishes << qtyText(line.qty) + line.unit.value_or(QString()) + ' ' + line.name + (kot.isChanged() && line.note ? " (" + *line.note + ')' : QString());
    const QString number = "KOT #" + QString::number(kot.no);
    // The order of these cases matters. A cancelled slip says "without" even if it also carries an
    // update, and a move names its details rather than the dishes. isMoved has to imply that there
    // is an update, which is read unchecked.
    if (kot.cancelled)
        return number + " without " + dishes.join(", ");
    if (kot.isMoved())
        return number + " has changed: " + kot.update->details.join(", ");
    if (kot.isChanged())
        return number + " has changed: " + (kot.orderNote ? dishes << *kot.orderNote : dishes).join(", ");
    // Dishes are named only if they aren't the whole slip: one line of three gives "1 Naan of KOT
    // #4", all three give "KOT #4".
    return kot.isPart || lines.size() < kot.lines.size() ? dishes.join(", ") + " of " + number : number;
}

QString tellKitchen(const KotSlip &kot, const QList<BillLine> &lines)
{
    return "Tell the kitchen: " + kitchenNews(kot, lines) + '.';
}

QString toldKey(const QString &jobId)
{
    return jobId + "/told";
}
