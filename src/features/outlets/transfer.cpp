/*
 * Turns transfers between outlets into JSON and back, sums up what their lines are worth, and
 * writes the note that goes along with the goods. Reading and writing are two halves of one
 * format: lines and steps are arrays told apart by position, so a change in one half needs the
 * same change in the other. Values and the printed amounts go through priceFor line by line, and a
 * line without a price counts as 0. The note picks its heading and its closing notice by comparing
 * the GSTINs of both outlets.
 */
#include "features/outlets/transfer.h"
#include "core/enum_names.h"
#include "core/money/money.h"
#include <functional>
#include <map>

namespace {

// Both tables follow the order of TransferStatus, which picks the entry. These codes are stored,
// while the labels are for people to read.
constexpr EnumNames<TransferStatus, 4> statusCodes{{"rq", "sn", "rc", "x"}};
constexpr EnumNames<TransferStatus, 4> statusLabels{{"Requested", "In transit", "Received", "Cancelled"}};

// An empty number still takes up its slot as a default Json. Leaving it out would shift the
// elements behind it, which are read by position.
Json orNull(const auto &number)
{
    return number ? Json(*number) : Json();
}

// Gives nothing where the entry is too short or its time isn't a whole number. A missing name is
// let through as an empty one, and the id in front isn't kept.
std::optional<TransferStep> stepAt(const JsonObject &json, std::string_view key)
{
    const JsonArray &list = elementsOf(memberOf(json, key));     // who, by their id and their name, and when
    const auto at = list.size() >= 3 ? wholeOf(list[2]) : std::nullopt;
    return at ? std::optional(TransferStep{maybeText(list, 1).value_or(QString()), *at}) : std::nullopt;
}

// Takes whatever std::invoke can call on a line, so a lambda and a member function such as
// &TransferLine::shortfall both do. Lines are priced one by one and then added, so the sum matches
// amounts that were worked out per line.
qint64 valueOf(const QList<TransferLine> &lines, auto quantity)
{
    qint64 value = 0;
    for (const TransferLine &line : lines)
        value += priceFor(std::invoke(quantity, line), line.price.value_or(0));
    return value;
}

QString gstinText(const Outlet *outlet)
{
    return outlet && outlet->gstin ? " (GSTIN " + *outlet->gstin + ')' : QString();
}

}

std::optional<TransferLine> TransferLine::fromJson(const Json &value)
{
    const JsonArray &list = elementsOf(&value);
    // A line needs its eight slots and a text as its id. A shorter array gives nothing, even if
    // its first slots are good.
    const auto id = list.size() >= 8 ? textOf(list[0]) : std::nullopt;
    // Mind the positions: price is slot 5 and received is slot 6, though the struct names received
    // first. Numbers that are missing stay empty instead of becoming 0.
    return id ? std::optional(TransferLine{.itemId = *id, .name = maybeText(list, 1).value_or(QString()), .unit = maybeText(list, 2).value_or(QString()), .asked = maybeNumber(list, 3),
                                           .sent = maybeNumber(list, 4), .received = maybeNumber(list, 6), .price = maybeWhole(list, 5), .target = maybeText(list, 7)})
              : std::nullopt;
}

JsonArray TransferLine::toJson() const
{
    // Same order as fromJson reads, with price before received.
    return {jsonText(itemId), jsonText(name), jsonText(unit), orNull(asked), orNull(sent), orNull(price), orNull(received), jsonOrNull(target)};
}

double TransferLine::shortfall() const
{
    // 10 sent and 9.25 received give 0.75, while 10 sent and 10.5 received give -0.5. As long as
    // either number is unknown, nothing counts as short.
    return sent && received ? round3(*sent - *received) : 0;
}

QString transferStatusLabel(TransferStatus status)
{
    return statusLabels[status];
}

std::optional<Transfer> Transfer::fromJson(const Json &value)
{
    const JsonObject &json = membersOf(&value);
    const auto id = textAt(json, "id");
    // The id is the one field a transfer can't do without. The others fall back to empty or 0 when
    // they are absent.
    if (!id)
        return std::nullopt;
    const auto text = [&json](const char *key) { return maybeText(json, key).value_or(QString()); };
    const auto whole = [&json](const char *key) { return maybeWhole(json, key).value_or(0); };
    // A status code that isn't in the table reads as Cancelled, the same as the struct's default,
    // so an unknown state doesn't pass for a transfer under way.
    return Transfer{.id = *id, .source = text("src"), .destination = text("dst"), .number = whole("no"),
                    .status = statusCodes.find(textAt(json, "s").value_or(QString())).value_or(TransferStatus::Cancelled),
                    .lines = readEach(maybeList(json, "l"), &TransferLine::fromJson), .createdAt = whole("at"), .changedAt = whole("up"),
                    .markup = maybeNumber(json, "mk").value_or(0), .note = maybeText(json, "nt"), .arrivalNote = maybeText(json, "rn"), .reason = maybeText(json, "xr"),
                    .requested = stepAt(json, "rq"), .sent = stepAt(json, "sn"), .received = stepAt(json, "rc"), .cancelled = stepAt(json, "x")};
}

JsonObject Transfer::toJson() const
{
    JsonObject json{{"id", jsonText(id)}, {"src", jsonText(source)}, {"dst", jsonText(destination)}, {"no", number}, {"s", jsonText(statusCodes[status])},
                    {"l", jsonList(lines)}, {"at", createdAt}, {"up", changedAt}};
    putNumber(json, "mk", markup);
    putText(json, "nt", note);
    putText(json, "rn", arrivalNote);
    putText(json, "xr", reason);
    // The pairs refer to the members and copy nothing. The keys are the same as the status codes,
    // but here they hold who and when.
    const std::pair<const char *, const std::optional<TransferStep> &> steps[] = {{"rq", requested}, {"sn", sent}, {"rc", received}, {"x", cancelled}};
    // Steps that haven't happened get no key, and stepAt reads that as nothing. A null fills the
    // slot of the id, which TransferStep doesn't carry, so that name and time stay at 1 and 2.
    for (const auto &[key, step] : steps)
        if (step)
            json[key] = {nullptr, jsonText(step->by), step->at};
    return json;
}

// Lines that nobody has sent yet count as 0, so a mere request is worth 0 here, whatever was asked
// for.
qint64 Transfer::sentValue() const
{
    return valueOf(lines, [](const TransferLine &line) { return line.sent.value_or(0); });
}

qint64 Transfer::receivedValue() const
{
    return valueOf(lines, [](const TransferLine &line) { return line.received.value_or(0); });
}

qint64 Transfer::shortValue() const
{
    // The status decides, not the lines: numbers already filled in on a transfer that isn't
    // Received don't count yet.
    return status == TransferStatus::Received ? valueOf(lines, &TransferLine::shortfall) : 0;
}

TransferPaper transferPaper(const std::optional<QString> &gstin, const std::optional<QString> &other)
{
    // Spaces around a GSTIN and its case don't matter, so " 27abc " and "27ABC" are the same. One
    // that is blank after trimming counts as not given, and then the two can't be compared.
    const QString one = gstin.value_or(QString()).trimmed().toUpper(), two = other.value_or(QString()).trimmed().toUpper();
    if (one.isEmpty() || two.isEmpty())
        return TransferPaper::Unknown;
    return one == two ? TransferPaper::Challan : TransferPaper::TaxInvoice;
}

// Either outlet may be null. Its id then stands in for the name, its GSTIN is left out, and the
// paper becomes Unknown.
QString transferNoteText(const Transfer &transfer, const Outlet *source, const Outlet *destination, const QString &symbol)
{
    const TransferPaper paper = transferPaper(source ? source->gstin : std::nullopt, destination ? destination->gstin : std::nullopt);
    // The day it was sent, or the day it was created while it hasn't been sent, in local time.
    const QDateTime day = QDateTime::fromMSecsSinceEpoch(transfer.sent ? transfer.sent->at : transfer.createdAt);
    QStringList text{paper == TransferPaper::Challan ? "DELIVERY CHALLAN (stock transfer)" : "STOCK TRANSFER NOTE",
                     transfer.label() + " · " + day.toString(u"dd-MM-yyyy"), {},
                     "From: " + (source ? source->name : transfer.source) + gstinText(source),
                     "To:   " + (destination ? destination->name : transfer.destination) + gstinText(destination), {}};
    qint64 total = 0;
    for (const TransferLine &line : transfer.lines) {
        // What was asked for stands in only while sent is empty. A line with 0 sent keeps its 0
        // and is skipped below, even if 5 were asked for.
        const double qty = line.sent.value_or(line.asked.value_or(0));
        if (qty <= 0)
            continue;
        const qint64 amount = priceFor(qty, line.price.value_or(0));
        total += amount;
        // Price and amount appear only where a price is known. What was received is added when it
        // differs from what was sent, and also when sent is empty, as an empty optional equals no
        // number.
        text << line.name + ": " + qtyText(qty) + ' ' + line.unit + (line.price ? " × " + formatPaise(*line.price, symbol) + " = " + formatPaise(amount, symbol) : QString())
                + (line.received && line.received != line.sent ? " (received " + qtyText(*line.received) + ')' : QString());
    }
    if (total > 0)
        text << QString() << "Value: " + formatPaise(total, symbol);
    if (transfer.note)
        text << "Note: " + *transfer.note;
    // Needs an entry for each TransferPaper: at() throws for one that is missing.
    static const std::map<TransferPaper, QString> notices{
        {TransferPaper::Challan, "Same GSTIN: a transfer between branches, not a sale. No tax charged."},
        {TransferPaper::TaxInvoice, "Different GSTINs: this is a supply between distinct persons. A tax invoice is needed; this note does not replace it."},
        {TransferPaper::Unknown, "Not for sale. Add both outlets' GSTIN to tell whether a tax invoice is needed."}};
    text << QString() << notices.at(paper) << QString();
    return text.join('\n');
}

std::optional<double> unitsIn(const QString &unit, const QString &other)
{
    // The letter keeps weight apart from volume, and the number tells how many of the smallest
    // unit go into one. So "kg" to "g" is 1000 / 1 = 1000, "ml" to "l" is 1 / 1000 = 0.001, and
    // "kg" to "l" gives nothing.
    static const std::map<QString, std::pair<char, double>> measures{{"kg", {'m', 1000}}, {"g", {'m', 1}}, {"l", {'v', 1000}}, {"ml", {'v', 1}}};
    // Comes first so that units outside the table, such as "pcs", still convert to themselves.
    if (unit == other)
        return 1;
    const auto one = measures.find(unit.toLower()), two = measures.find(other.toLower());
    return one != measures.end() && two != measures.end() && one->second.first == two->second.first ? std::optional(one->second.second / two->second.second) : std::nullopt;
}
