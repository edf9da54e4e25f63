// After the visit: guests pay their bill's link, and say how it was.
#include "cloud/site/page.h"
#include "cloud/site/table_orders.h"
#include "cloud/store/guests.h"
#include "cloud/store/online_payments.h"
#include "core/money/money.h"
#include "features/billing/billing_settings.h"
#include "features/billing/pay_links.h"
#include "features/feedback/feedback_summary.h"
#include "features/orders/bill_documents.h"
#include "features/orders/bill_texts.h"
#include "features/orders/boards.h"
#include "features/tables/floor.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include "features/website/site_settings.h"

namespace cloud {

namespace {

// These two lists are what the rating page offers and also what takeRating() accepts. A code taken
// out of them is dropped from forms that are still open.
const QStringList praise{"tasty", "fast", "friendly", "ambience", "value", "hygiene"};
const QStringList complaints{"slow", "cold", "taste", "portion", "price", "clean", "staff", "order", "other"};

// Who chose four or five stars is asked what was good, all others what was wrong.
const QString tagChoice = QStringLiteral(R"(<style>form:not(:has(input[name="r"]:checked)) fieldset, form:has(input[value="4"]:checked, input[value="5"]:checked) .wrong,
form:has(input[value="1"]:checked, input[value="2"]:checked, input[value="3"]:checked) .good { display: none }</style>)");

// The class ties the group to the rules in tagChoice, which look for "good" and "wrong". All boxes
// share the name "tg", so several ticks arrive as a list.
QString tagsToTick(const char *which, const char *question, const QStringList &codes)
{
    QString html = QStringLiteral("<fieldset class=\"%1\"><legend>%2</legend>").arg(which, question);
    for (const QString &code : codes)
        html += QStringLiteral("<label><input type=\"checkbox\" name=\"tg\" value=\"%1\">%2</label>").arg(code, feedbackTagLabel(code).toHtmlEscaped());
    return html + "</fieldset>";
}

// Cut to 40 characters, the same length that takeRating() reads for both keys. The result is not
// escaped yet; the caller does that.
QString queried(const Call &call, const char *key)
{
    return call.request.query.queryItemValue(key, QUrl::FullyDecoded).left(40);
}

Reply ratingPage(Call &call, const Site &site)
{
    if (!feedbackOn(site.restaurant) || !qrOn(site.restaurant, "on"))
        sorry("We take no ratings here at the moment.");
    QString html;
    // The bill and the table from the link travel through the form as hidden fields, since the
    // rating itself is sent by POST.
    for (const char *key : {"b", "t"})
        html += QStringLiteral("<input type=\"hidden\" name=\"%1\" value=\"%2\">").arg(key, queried(call, key).toHtmlEscaped());
    for (int rating = 5; rating >= 1; --rating)
        html += QStringLiteral("<label><input type=\"radio\" name=\"r\" value=\"%1\" required>%2</label>").arg(rating).arg(stars(rating));
    // Both groups are in the page, and the stars decide which one shows. A hidden box that was
    // ticked before the stars changed is still sent, which is why takeRating() sorts the tags out
    // again.
    html += tagChoice + tagsToTick("good", "What did you like?", praise) + tagsToTick("wrong", "What went wrong?", complaints);
    html += "<label>Tell us more<textarea name=\"tx\" rows=\"3\" maxlength=\"500\"></textarea></label>" + field("Your name", "n", "maxlength=\"60\"")
          + field("Phone", "ph", "type=\"tel\" maxlength=\"16\"") + "<label><input type=\"checkbox\" name=\"ok\" value=\"1\">Please call me back</label><button>Send</button>";
    return site.page(QStringLiteral("How was your visit?"), formOf(html));
}

// An empty key finds nothing, even if a table has no key of its own. Unlike the ordering pages, an
// unknown key is no error here: the rating is then taken without a table.
std::optional<QString> tableBehind(const Call &call, const Site &site, const QString &key)
{
    const Board floor = storedBoard(call.tx, site.restaurant.id, DocKind::floorPlan);
    for (const DiningTable &table : Floor::fromJson(groupAt(floor, "floor")).tables)
        if (!key.isEmpty() && table.qrKey == key)
            return table.name;
    return std::nullopt;
}

Reply takeRating(Call &call, const Site &site)
{
    const GuestForm form(call);
    // A missing or unreadable choice becomes 0 and is refused below.
    const int rating = form.text("r").toInt();
    if (!feedbackOn(site.restaurant) || !qrOn(site.restaurant, "on"))
        sorry("We take no ratings here at the moment. Please tell our staff.");
    if (rating < 1 || rating > 5)
        sorry("Please choose one to five stars.");
    const auto bill = form.filled("b", 40), table = tableBehind(call, site, form.text("t", 40));
    QStringList tags = form.texts("tg");
    // Keeps the tags that fit the stars: with two stars, "cold" stays and "tasty" goes, as does
    // any code that is in neither list.
    tags.removeIf([&known = rating > 3 ? praise : complaints](const QString &tag) { return !known.contains(tag); });
    // The time is in milliseconds here, while guest orders have seconds. If a bill and a table are
    // both known, both are stored, but the source is "receipt".
    addRating(call.tx, site.restaurant.id, {.key = form.id(), .rating = rating, .name = form.text("n", 60), .at = call.services.clock.milliseconds(), .tags = tags,
                                            .text = form.filled("tx", 500), .phone = form.filled("ph", 16), .wantsCall = form.text("ok") == u"1",
                                            .source = bill ? "receipt" : table ? "table" : "qr", .bill = bill, .table = table});
    // Asked for with four or five stars only, and shown only if the link begins with https.
    const auto review = rating > 3 ? googleReviewLink(site.restaurant) : std::nullopt;
    const QString more = review && review->startsWith(QLatin1String("https://")) ? "<p><a class=\"go\" href=\"" + review->toHtmlEscaped() + "\">Tell others on Google</a></p>" : QString();
    return site.page(QStringLiteral("Thank you!"), "<section>" + QString(rating > 3 ? "We are glad you liked it." : "We are sorry. Somebody will look at this today.") + more + "</section>");
}

// The link holds the bill's id without hyphens, in small letters.
Bill billAt(const Call &call, const Site &site)
{
    // Both sides of the comparison are without hyphens and in small letters, but the id that comes
    // back is the stored spelling, which storedBill() needs. The restaurant is part of the search,
    // so a bill of another one is not found from this site.
    const auto id = firstRow(call.tx, "SELECT doc_id FROM docs WHERE restaurant_id = ? AND kind = 'order' AND replace(lower(doc_id), '-', '') = ?",
                             [](SQLite::Statement &row) { return textIn(row.getColumn(0)); }, site.restaurant.id, call.parts[0]);
    const auto bill = id ? storedBill(call.tx, site.restaurant.id, *id) : std::nullopt;
    if (!bill)
        throw ApiException(404, "not-found", "There is no such bill.");
    return *bill;
}

// What the guests of a table have ordered after their bill was printed. Once it is paid, whoever had begun by then are they.
QString orderedSince(const Call &call, const Site &site, const Bill &bill)
{
    // Running tables are searched first, then guests who left. The first order that belongs to the
    // bill gives the answer, and an empty string means that none does.
    const TableStates tables = tablesIn(storedBoard(call.tx, site.restaurant.id, DocKind::tableOrder), call.tx, site.restaurant.id);
    for (const auto &[id, order] : runningOrders(tables)) {
        // An order with a printed bill must name this very bill. One without fits only a settled
        // bill for the whole of the same table, and only if it began by the time the bill was
        // saved: with a bill saved at 1000, an order from 900 is theirs and one from 1100 belongs
        // to the next guests.
        if (!(order->printed ? order->printed->billId == bill.id : bill.isSettled() && !bill.partBill && id == bill.tableId && order->no <= bill.savedAt))
            continue;
        // If the printed bill still counts, only what exceeds it is new: 125000 now and 100000
        // printed leave 25000. Otherwise the whole running total is open.
        const qint64 more = order->currentTotal(BillingSettings::of(site.restaurant).rounding) - (order->isBilled() ? order->printed->total : 0);
        return (more > 0 ? "<section>" + site.money(more) + " that you have ordered since is still to be paid.</section>" : QString()) + ordersOf(call, site, *order);
    }
    // Those who left owe nothing more here, but may have sent orders that nobody accepted.
    for (const RunOrder &order : guestsWhoLeft(call.tx, site.restaurant.id))
        if (order.printed && order.printed->billId == bill.id)
            return ordersOf(call, site, order);
    return {};
}

Reply billPage(Call &call, const Site &site)
{
    const Bill bill = billAt(call, site);
    QString html = "<section>";
    for (const BillLine &line : bill.lines)
        html += "<div class=\"dish\"><span>" + qtyText(line.qty) + " × " + line.name.toHtmlEscaped() + "</span>" + site.money(line.amount()) + "</div>";
    const auto money = [&site](qint64 paise) { return site.money(paise); };
    // Labels and amounts are filled in with one arg() call, so a "%" in a label can't disturb the
    // places after it.
    for (const BillSum &sum : billSums(bill, site.restaurant, money, money)) {
        const char *tag = sum.isTotal ? "b" : "span";
        html += QStringLiteral("<div class=\"dish\"><%1>%2</%1><%1>%3</%1></div>").arg(tag, sum.label.toHtmlEscaped(), sum.value);
        if (sum.isTotal)                     // the tip, which nobody can pay here, would follow
            break;
    }
    html += "</section>";
    // On a cancelled bill, a note about more to pay would contradict the one below.
    if (bill.status != BillStatus::Voided)
        html += orderedSince(call, site, bill);
    // What went on the customer's account was not paid in money. Of a total of 50000 with 20000
    // put on account, the page says that 30000 is paid and 20000 was put there.
    const qint64 later = putOnAccount(bill);
    // The order of these cases matters, as the first that fits is the one shown. Account comes
    // before paid, so that a bill with credit isn't simply called paid, and the pay button is left
    // for a bill that is open in full and has a gateway.
    if (bill.status == BillStatus::Voided)
        html += "<section>This bill was cancelled.</section>";
    else if (later > 0)
        html += "<section>" + (later < bill.total ? site.money(bill.total - later) + " is paid. " : QString()) + site.money(later) + " was put on your account.</section>";
    else if (bill.status != BillStatus::Unpaid || billDue(bill) <= 0)
        html += "<section>This bill is paid. Thank you!</section>";
    else if (!waitsForAll(call.tx, site.restaurant.id, bill))
        html += "<section>Some of it is paid already. Please pay the rest to our rider.</section>";
    else if (!gatewayOf(call.tx, site.restaurant.id))
        html += "<section>Please pay " + QString(bill.type == OrderType::Delivery ? "our rider" : "at the counter") + ".</section>";
    else
        html += "<form method=\"post\" action=\"" + site.link("/b/" + call.parts[0]) + "\"><input type=\"hidden\" name=\"due\" value=\"" + QString::number(billDue(bill)) + "\"><button>Pay "
              + site.money(billDue(bill)) + "</button></form>";
    return site.page("Bill " + bill.number, renewed(site.link("/b/" + call.parts[0]), html));
}

// The gateway takes the money at once here.
Reply payBill(Call &call, const Site &site)
{
    const Bill bill = billAt(call, site);
    const auto gateway = gatewayOf(call.tx, site.restaurant.id);
    // The same conditions under which billPage() shows its button. If they no longer hold, nothing
    // is charged, and the page below tells why.
    if (gateway && waitsForAll(call.tx, site.restaurant.id, bill)) {
        // The form carries the amount that its button showed. If that was 50000 and 62000 is due
        // by now, the guest has to look again before paying.
        if (const auto read = GuestForm(call).filled("due"); read && read->toLongLong() != billDue(bill))
            sorry("This bill has changed since you opened it. Please open it again.");
        // The steps depend on each other: the first gives the id of the payment, which is then
        // confirmed and last applied to the bill.
        const QString payment = beginOnlinePay(call.tx, site.restaurant.id, *gateway, bill, QStringLiteral("b"));
        confirmOnlinePay(call.tx, site.restaurant.id, payment, QStringLiteral("UPI"));
        applyOnlinePay(call.tx, site.restaurant, payment);
    }
    // Reads the bill again, so that the answer shows it as it is after the payment.
    return billPage(call, site);
}

const Calls calls([](Routes &routes) {
    routes.open("GET", "/f", on<ratingPage>);
    routes.open("POST", "/f", on<takeRating>);
    routes.open("GET", "/b/*", on<billPage>);
    routes.open("POST", "/b/*", on<payBill>);
});

}

}
