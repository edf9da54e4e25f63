// Where guests read the menu, and from where they order at their table.
#include "cloud/site/page.h"
#include "cloud/site/table_orders.h"
#include "cloud/store/guests.h"
#include "core/chat_link.h"
#include "core/money/money.h"
#include "features/account/opening_hours.h"
#include "features/account/restaurant_profile.h"
#include "features/orders/boards.h"
#include "features/tables/floor.h"
#include "features/tables/guest_orders.h"
#include "features/tables/run_order.h"
#include "features/website/site_settings.h"

namespace cloud {

namespace {

void needPublic(const Site &site)
{
    if (!qrOn(site.restaurant, "on"))
        sorry("This website is not open yet.");
}

// The text goes into the page as it is, so pass fixed words here and nothing that somebody has
// typed.
QString way(const Site &site, const QString &path, const char *text)
{
    return "<a class=\"go\" href=\"" + site.link(path) + "\">" + text + "</a>";
}

// An empty text gives nothing at all, so home() can chain optional entries without asking for
// each. Escaping has to come before the line breaks are put in, or the <br> would be escaped too.
// Both values go into one arg() call, so a "%1" in the text is not filled in again.
QString paragraph(const char *name, const QString &text)
{
    return text.isEmpty() ? QString() : QStringLiteral("<p><small>%1</small><br>%2</p>").arg(name, text.toHtmlEscaped().replace('\n', "<br>"));
}

// Only those that lead somewhere else on the web.
QString linkTo(const QString &name, const QString &address)
{
    return address.startsWith(QLatin1String("https://"), Qt::CaseInsensitive) ? "<p><a href=\"" + address.toHtmlEscaped() + "\">" + name.toHtmlEscaped() + "</a></p>" : QString();
}

Reply home(Call &, const Site &site)
{
    needPublic(site);
    const SiteDesign &design = site.design;
    const RestaurantProfile profile = RestaurantProfile::of(site.restaurant);
    const auto hours = storedOpeningHours(site.restaurant);
    QStringList facilities;
    // Walks the known facilities and not the stored keys: the labels keep a fixed order, and a key
    // that is no longer known drops out.
    for (const SiteWord &facility : siteFacilities())
        if (design.facilities.contains(facility.key))
            facilities << facility.label;
    QString html = "<section>" + way(site, "/menu", "View menu");
    if (qrOn(site.restaurant, "dl"))
        html += way(site, "/order", "Order delivery");
    if (qrOn(site.restaurant, "fb"))
        html += way(site, "/f", "Rate your visit");
    html += paragraph("About", design.about) + paragraph("Address", profile.address.value_or(QString())) + paragraph("Phone", profile.phone.value_or(QString()))
          + paragraph("Open", hours ? openingHoursSummary(*hours, 0, Hours::Twelve) : QString()) + paragraph("Good to know", facilities.join(QStringLiteral(" · ")))
          + paragraph("Wi-Fi", design.wifiName + (design.wifiPassword.isEmpty() ? QString() : " · " + design.wifiPassword));
    // A chat number that can't be read for the restaurant's country is passed on as it was typed.
    if (!design.chat.isEmpty())
        html += linkTo(QStringLiteral("WhatsApp"), chatLink(chatNumber(design.chat, site.restaurant.country).value_or(design.chat), {}).toString());
    // A kind without a stored page yields an empty address, for which linkTo() writes nothing.
    for (const SiteWord &kind : siteLinkKinds())
        html += linkTo(kind.label, design.pages.value(kind.key));
    for (const SiteLink &link : design.links)
        html += linkTo(link.name, link.address);
    for (const QString &photo : design.photos)
        html += "<img src=\"/media/" + photo.toHtmlEscaped() + "\" alt=\"\" width=\"280\"> ";
    return site.page(QStringLiteral("Welcome"), html + "</section>");
}

Reply wholeMenu(Call &call, const Site &site)
{
    needPublic(site);
    return site.page(QStringLiteral("Menu"), "<section>" + menuList(call, site, false) + "</section>");
}

Floor floorOf(const Call &call, const Site &site)
{
    return Floor::fromJson(groupAt(storedBoard(call.tx, site.restaurant.id, DocKind::floorPlan), "floor"));
}

// Behind the code that the guest has scanned. A key that was replaced leads nowhere.
DiningTable scannedTable(const Call &call, const Site &site)
{
    needPublic(site);
    for (const DiningTable &table : floorOf(call, site).tables)
        if (table.qrKey == call.parts[0]) {
            // Asked only once the key has matched, so that guests with a valid code are sent to
            // another table and not for a new code.
            if (table.outOfService)
                sorry("This table is not in use at the moment. Please ask our staff for another one.");
            return table;
        }
    throw ApiException(404, "not-found", "This code is no longer valid. Please ask our staff for the new one.");
}

// A table that was joined to another holds just that one's id under "to", and the order is read
// from there. With "to" = T1 stored at T2, both tables give the order of T1. One step is followed,
// not a chain.
std::optional<RunOrder> guestsAt(const Call &call, const Site &site, const DiningTable &table)
{
    const Board running = storedBoard(call.tx, site.restaurant.id, DocKind::tableOrder);
    const JsonObject &own = groupAt(running, table.id.toStdString());
    const auto joined = textAt(own, "to");
    return RunOrder::fromJson(joined ? groupAt(running, joined->toStdString()) : own);
}

const char *const othersSit = "Others sit at this table by now. Please scan the code on yours.";

// Those who have the page open. Its link tells whose it is: they may have been moved since, or have left.
struct Party {
    DiningTable table;
    std::optional<RunOrder> guests = {};     // nothing: nobody has opened the table yet
    // Then guests is set, and table is the one that was scanned.
    bool haveLeft = false;
    // Can be true only together with haveLeft: the link's guests have gone, and the scanned table
    // has a running order again.
    bool othersSitThere = false;             // by now
};

// Looks for the guests of the link first at the scanned table, then at the other tables, then
// among those who left. If none of them match, a free table counts as not opened yet, while an
// occupied one is refused, so that a stale link doesn't show or change what others have.
Party partyAt(const Call &call, const Site &site)
{
    const DiningTable scanned = scannedTable(call, site);
    const auto atTable = guestsAt(call, site, scanned);
    // The number that pathOf() puts into the link. A missing or unreadable one becomes 0, which
    // stands for whoever sits at the table now.
    const qint64 order = call.request.query.queryItemValue(QStringLiteral("o")).toLongLong();
    // Guests are known by the number of their order. After a merge that number may be gone, but
    // what they ordered first can still carry it as its time: a link with o=1000 finds an order
    // numbered 900 that has a kot from 1000.
    const auto areThese = [order](const RunOrder &guests, bool haveJoined) { return haveJoined ? std::ranges::count(guests.kots, order, &Kot::at) > 0 : guests.no == order; };
    if (order == 0 || (atTable && (areThese(*atTable, false) || areThese(*atTable, true))))
        return {scanned, atTable};
    // The exact number is tried everywhere, also among those who left, before a kot's time may
    // decide. In a single pass, a coincidence at the first table would win over the right guests
    // further on.
    for (const bool haveJoined : {false, true}) {    // their table was merged with one of others, who else may only have ordered in the same second
        // Returns the table where they sit now and not the scanned one, so new orders and calls go
        // to where they have moved.
        for (const DiningTable &table : floorOf(call, site).tables)
            if (const auto guests = guestsAt(call, site, table); guests && areThese(*guests, haveJoined))
                return {table, guests};
        for (const RunOrder &guests : guestsWhoLeft(call.tx, site.restaurant.id))
            if (areThese(guests, haveJoined))
                return {scanned, guests, true, atTable.has_value()};
    }
    // The link names guests who are found nowhere, and somebody else has the table.
    if (atTable)
        sorry(othersSit);
    return {scanned};
}

// Carries the guests' number, so that partyAt() finds them after a move, as in
// "/t/KEY/call?o=1000". Before the table is opened there is none, and the link then means whoever
// sits there.
QString pathOf(const Call &call, const std::optional<RunOrder> &guests, const char *page = "")
{
    return "/t/" + call.parts[0] + page + (guests ? "?o=" + QString::number(guests->no) : QString());
}

// With "run" on, the table must have been opened and its guests must still be there. With it off,
// a table that nobody opened takes orders too, and so do guests who have left, as long as no
// others sit there.
bool takesOrders(const Site &site, const Party &party)
{
    return qrOn(site.restaurant, "ord") && !party.othersSitThere && (!qrOn(site.restaurant, "run") || (party.guests && !party.haveLeft));
}

// How it stands, and what can be done with a tap.
QString tableNow(const Call &call, const Site &site, const Party &party)
{
    const auto &guests = party.guests;
    // Without a table id, ordersOf() leaves out what the kitchen has and says of waiting orders
    // that they were not accepted.
    QString html = party.haveLeft ? ordersOf(call, site, guests) : ordersOf(call, site, guests, party.table.id);
    // billAt() compares ids without hyphens and in small letters, so the link has to be written
    // the same way.
    if (guests && !party.haveLeft && guests->printed && paysOnline(call, site))
        html += "<section>" + way(site, "/b/" + QString(guests->printed->billId).toLower().remove('-'), "Pay your bill") + "</section>";
    if (party.othersSitThere)
        html += "<section>" + QString(othersSit) + "</section>";
    else if (qrOn(site.restaurant, "cw"))
        html += "<form method=\"post\" action=\"" + site.link(pathOf(call, guests, "/call")) + "\"><button>Call the waiter</button></form>";
    // With ordering on and nobody else at the table, "run" is the one reason left why no order is
    // taken.
    if (!party.othersSitThere && qrOn(site.restaurant, "ord") && !takesOrders(site, party))
        html += "<section>Our staff will open your table, then you can order here.</section>";
    return renewed(site.link(pathOf(call, guests)), html);
}

Reply tablePage(Call &call, const Site &site)
{
    const Party party = partyAt(call, site);
    const QString title = "Table " + party.table.name, now = tableNow(call, site, party);
    // The menu can still be read when no order is taken, but without the form around it.
    if (!takesOrders(site, party))
        return site.page(title, now + "<section>" + menuList(call, site, false) + "</section>");
    // The lengths are the same as those that takeOrder() reads with. Change them together, or
    // guests can type more than is kept.
    QString html = now + formOf(menuList(call, site, true) + field("Your name", "n", "maxlength=\"60\"") + field("Phone", "ph", "type=\"tel\" maxlength=\"16\"")
                                + field("Anything we should know?", "nt", "maxlength=\"200\"") + "<button>Order</button>");
    // Hands the table's key on to the rating page, where tableBehind() turns it into the table's
    // name.
    if (qrOn(site.restaurant, "fb"))
        html += "<section>" + way(site, "/f?t=" + call.parts[0], "Rate your visit") + "</section>";
    return site.page(title, html);
}

// Called after the change was stored, since tableNow() reads the orders again and should show the
// new one. The way back keeps the guests' number.
Reply answered(const Call &call, const Site &site, const Party &party, const char *text)
{
    return site.page("Table " + party.table.name, "<section><b>" + QString(text) + "</b></section>" + tableNow(call, site, party) + "<section>"
                                                      + way(site, pathOf(call, party.guests), "Back to the menu") + "</section>");
}

// Who has paid and orders more begins anew.
Party partyToServe(const Call &call, const Site &site)
{
    // Checked again for each POST: the page may have been open since before others sat down.
    const Party party = partyAt(call, site);
    if (party.othersSitThere)
        sorry(othersSit);
    // Drops the old guests but keeps the table, so that a new order is not tied to a bill that is
    // closed. With "run" on, takesOrders() then refuses until the staff open the table again.
    return party.haveLeft ? Party{party.table} : party;
}

Reply takeOrder(Call &call, const Site &site)
{
    const Party party = partyToServe(call, site);
    if (!takesOrders(site, party))
        sorry("This table takes no orders yet. Please ask our staff.");
    const GuestForm form(call);
    const auto &guests = party.guests;
    // The order notes its table, and also the guests if the table is open. By them ordersOf()
    // finds it after a move; without them the table id has to do.
    addGuestOrder(call.tx, site.restaurant.id, {.id = form.id(), .tableId = party.table.id, .at = call.services.clock.seconds(), .name = form.filled("n", 60).value_or("Guest"),
                                                .phone = form.text("ph", 16), .lines = orderedLines(call, site), .note = form.filled("nt", 200),
                                                .guests = guests ? std::optional(Guests{party.table.id, guests->no, guests->by.id}) : std::nullopt});
    return answered(call, site, party, "Thank you!");
}

Reply takeCall(Call &call, const Site &site)
{
    const Party party = partyToServe(call, site);
    // Leaving out the button doesn't stop a POST from an older page, so the switch is asked again
    // here.
    if (!qrOn(site.restaurant, "cw"))
        sorry("Please ask our staff.");
    callWaiterTo(call.tx, site.restaurant.id, party.table.id);
    return answered(call, site, party, "Somebody is coming to your table.");
}

// The part of the path that "*" stands for reaches the handlers as call.parts[0], here the table's
// key.
const Calls calls([](Routes &routes) {
    routes.open("GET", "/", on<home>);
    routes.open("GET", "/menu", on<wholeMenu>);
    routes.open("GET", "/t/*", on<tablePage>);
    routes.open("POST", "/t/*", on<takeOrder>);
    routes.open("POST", "/t/*/call", on<takeCall>);
});

}

}
