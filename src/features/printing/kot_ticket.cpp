/*
 * Lays out the kitchen's tickets and the guest's token slip by calls on an EscPos. Both kinds of
 * ticket print their banners first and then share write(), which goes from the heading through the
 * dishes to the totals, the notes and the cut. The quantities of the whole ticket are measured
 * before the first dish prints, so that the names can line up. The restaurant's settings decide
 * how large the dishes are and whether many of the fields appear.
 */
#include "features/printing/kot_ticket.h"
#include "core/money/money.h"
#include "features/billing/billing_settings.h"
#include "features/printing/receipt_settings.h"
#include "features/printing/slip_layout.h"
#include "features/printing/slip_text.h"
#include "features/printing/station_split.h"
#include "features/printing/text_images.h"
#include <algorithm>

namespace {

// A group without a name prints its lines with no heading above them.
struct KotGroup {
    QString name;
    QList<BillLine> lines;
};

const QString times = QStringLiteral(" x ");   // between a quantity and its dish

QString quantityOf(const BillLine &line)
{
    return qtyText(line.qty) + line.unit.value_or(QString());
}

// The ticket and the guest's slip both use this, so that a token reads the same on the two.
QString tokenOf(const Restaurant &restaurant, qint64 token)
{
    return tokenText(BillingSettings::of(restaurant).tokenPrefix, token);
}

void bigPair(EscPos &slip, const QString &left, const QString &right)
{
    const bool isPlain = !needsImage(left) && !needsImage(right);
    // At double width a line holds half the characters: on paper of 32, "KOT #12" and "Table 4"
    // need 15 of 16 and share it. A longer pair, or a text that must be drawn, gets separate
    // lines.
    if (right.isEmpty() || !isPlain || ascii(left).size() + 1 + ascii(right).size() > slip.paper().chars() / 2) {
        bigLine(slip, left);
        if (!right.isEmpty())
            bigLine(slip, right);
        return;
    }
    slip.bold(true);
    slip.size({2, 2});
    slip.pair(left, right);
    slip.size({});
    slip.bold(false);
}

void boldText(EscPos &slip, const QString &text)
{
    slip.bold(true);
    slip.text(text);
    slip.bold(false);
}

void banners(EscPos &slip, const KotSlip &kot)
{
    const KotUpdate update = kot.update.value_or(KotUpdate());
    // For a cancelled KOT this is the only banner. The details of its update still print in it.
    if (kot.cancelled)
        return slip.cancelled(QStringList{QStringLiteral("Do not prepare these items")} + update.details);
    if (update.heading)
        slip.banner(*update.heading, update.details);
    if (kot.type == OrderType::Takeaway && kot.table)
        slip.banner(QStringLiteral("TAKEAWAY"), {"Pack for table " + *kot.table});
}

void heading(EscPos &slip, const Restaurant &restaurant, const KotSlip &kot, const KotPart &part)
{
    const auto shows = [&](const char *key) { return ReceiptSettings::kotShows(restaurant, key); };
    if (shows("name"))
        slip.title(restaurant.name);
    QStringList numbers{"KOT #" + QString::number(kot.no)};
    if (kot.table && shows("table"))
        numbers << "Table " + *kot.table;
    if (kot.token && shows("token"))
        numbers << "Token " + tokenOf(restaurant, *kot.token);
    // Two to a row, where value() gives an empty text past the end. KOT, table and token make one
    // full row and one with the token alone.
    for (qsizetype i = 0; i < numbers.size(); i += 2)
        bigPair(slip, numbers[i], numbers.value(i + 1));
    if (part.count > 1)
        slip.title(QStringLiteral("Part %1 of %2").arg(part.number).arg(part.count));
    slip.rule();
    slip.bold(true);
    pairFit(slip, shows("type") ? orderTypeLabel(kot.type) : QString(), shows("time") ? slipDate(kot.at) : QString());
    slip.bold(false);
    const QString by = kot.by.value_or(QString());
    // No setting hides the customer, unlike the name of who took the order.
    pairFit(slip, by.isEmpty() || !shows("served") ? QString() : "By: " + by, kot.customer ? "Customer: " + *kot.customer : QString());
    slip.rule();
}

// Medium is 1.5, which only a drawn text can have: the printer's own sizes are whole numbers.
double scaleOf(KotFont font)
{
    return font == KotFont::Large ? 2 : font == KotFont::Small ? 1 : 1.5;
}

// Where the names of all dishes begin.
struct QuantityColumn {
    qsizetype characters = 1;   // of the quantities
    int dots = 0;               // as drawn, with the "x"
};

QuantityColumn quantityColumn(const EscPos &slip, const QList<KotGroup> &groups, KotFont font)
{
    QuantityColumn column;
    const int widest = slip.paper().dots() / 3;   // a single "0.375kg" leaves the other dishes their room
    for (const KotGroup &group : groups) {
        for (const BillLine &line : group.lines) {
            const QString quantity = quantityOf(line);
            const int width = TextImages::widthOf(quantity + times, true, scaleOf(font));
            column.characters = std::max(column.characters, quantity.size());
            // A quantity above the limit counts as 0 dots, so it doesn't push the other names to
            // the right. With 576 dots of paper the limit is 192. The count of characters still
            // includes it.
            column.dots = std::max(column.dots, width <= widest ? width : 0);
        }
    }
    return column;
}

void item(EscPos &slip, const Restaurant &restaurant, const BillLine &line, const QuantityColumn &column, const KotUpdate &update)
{
    constexpr int dotsPerBlank = 12;
    const KotFont font = ReceiptSettings::kotFont(restaurant);
    const QString quantity = quantityOf(line);
    // Rounded to whole blanks: a column of 64 dots gives (64 + 6) / 12 = 5. EscPos turns leading
    // blanks into 12 dots each when it has to draw a line, so this number must agree with its own.
    QString indent((column.dots + dotsPerBlank / 2) / dotsPerBlank, u' ');
    // Must come before smooth(), which draws with the weight set here.
    slip.bold(true);
    // On false the dish is set in the printer's own characters instead, doubled for Large and
    // normal for the other two fonts.
    if (!slip.smooth(line.name, quantity + times, scaleOf(font), column.dots)) {
        slip.size(font == KotFont::Large ? EscPos::Size{2, 2} : EscPos::Size{1, 1});
        hang(slip, quantity.rightJustified(column.characters) + times, line.name);
        slip.size({});
        // Follows the column in characters now: quantities of up to 4 give 4 + 3 = 7 blanks. The
        // limit of 12 keeps room for the text.
        indent = QString(std::min<qsizetype>(column.characters + times.size(), 12), u' ');
    }
    if (line.variant)
        slip.text(indent + *line.variant);
    slip.bold(false);
    if (line.note && ReceiptSettings::kotShows(restaurant, "notes"))
        slip.text(indent + ">> " + *line.note);
    // Tags are found by the id of the line, so lines that the update doesn't name print without
    // one.
    if (const auto tag = update.tags.constFind(line.id); tag != update.tags.constEnd())
        boldText(slip, indent + "** " + *tag + " **");
}

void write(EscPos &slip, const Restaurant &restaurant, const KotSlip &kot, const KotPart &part, const QList<KotGroup> &groups)
{
    heading(slip, restaurant, kot, part);
    const QuantityColumn column = quantityColumn(slip, groups, ReceiptSettings::kotFont(restaurant));
    bool isFirst = true;
    for (const KotGroup &group : groups) {
        if (!group.name.isEmpty()) {
            // Puts a gap between groups, but none above the first that has a name.
            if (!std::exchange(isFirst, false))
                slip.feed();
            boldText(slip, "[ " + group.name.toUpper() + " ]");
        }
        for (const BillLine &line : group.lines)
            item(slip, restaurant, line, column, kot.update.value_or(KotUpdate()));
    }
    slip.rule();
    double quantity = 0;
    // The totals come from the KOT and not from the groups. Two lines of 2 and 0.375 make 2 items
    // and a quantity of 2.375, whatever their units.
    for (const BillLine &line : kot.lines)
        quantity += line.qty;
    slip.pair("Items: " + QString::number(kot.lines.size()), "Qty: " + qtyText(quantity));
    if (kot.note && ReceiptSettings::kotShows(restaurant, "notes"))
        boldText(slip, "Note: " + *kot.note);
    if (kot.orderNote && ReceiptSettings::kotShows(restaurant, "onote"))
        boldText(slip, "Order note: " + *kot.orderNote);
    slip.cut();
}

}

void kotTicket(EscPos &slip, const Restaurant &restaurant, const KotSlip &kot, const KotPart &part)
{
    banners(slip, kot);
    if (part.station)
        bigLine(slip, part.station->toUpper());
    // Prints all lines of the KOT it is given. The station is only a title and filters nothing, so
    // the caller must pass a KOT that holds just the lines of this part.
    write(slip, restaurant, kot, part, {{.name = {}, .lines = kot.lines}});
}

void masterKotTicket(EscPos &slip, const Restaurant &restaurant, const KotSlip &kot, const QList<StationLines> &stations)
{
    banners(slip, kot);
    slip.title(QStringLiteral("MASTER KOT"), {2, 2});
    QList<KotGroup> groups;
    for (const StationLines &station : stations)
        groups.append({station.station.name, station.lines});
    // The empty part has a count of 1, so the heading says nothing about parts.
    write(slip, restaurant, kot, {}, groups);
}

void tokenSlip(EscPos &slip, const Restaurant &restaurant, const TokenSlip &token, int copy, int copies)
{
    slip.title(restaurant.name);
    if (token.station)
        slip.title(token.station->toUpper(), {1, 2});
    slip.title(QStringLiteral("TOKEN"), {2, 1});
    slip.title(tokenOf(restaurant, token.token), {3, 3});
    const QString order = orderTypeLabel(token.type) + " | " + slipDate(token.at), bill = "Bill " + token.billNumber;
    // The 3 stands for the " | " between them. Texts of 27 and 9 characters need 39: they share a
    // line of 48, but on one of 32 a line break parts them. The titles above have reset the size,
    // so this is the width at normal size.
    const bool fits = order.size() + 3 + bill.size() <= slip.lineChars();
    slip.title(order + (fits ? " | " : "\n") + bill);
    if (copies > 1)
        slip.title(QStringLiteral("Copy %1 of %2").arg(copy).arg(copies));
    slip.rule();
    for (const BillLine &line : token.lines) {
        hang(slip, quantityOf(line) + times, line.name);
        if (line.variant)
            slip.text("   " + *line.variant);
    }
    slip.rule();
    slip.title(QStringLiteral("Collect when your token is called"));
    slip.cut();
}
