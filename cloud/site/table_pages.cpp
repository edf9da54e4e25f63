// Where guests read the menu, and from where they order at their table.
#include "cloud/site/page.h"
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

QString way(const Site &site, const QString &path, const char *text)
{
    return "<a class=\"go\" href=\"" + site.link(path) + "\">" + text + "</a>";
}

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
    if (!design.chat.isEmpty())
        html += linkTo(QStringLiteral("WhatsApp"), chatLink(chatNumber(design.chat, site.restaurant.country).value_or(design.chat), {}).toString());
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
    return Floor::fromJson(groupAt(storedBoard(call.tx, site.restaurant.id, QStringLiteral("floor")), "floor"));
}

// Behind the code that the guest has scanned. A key that was replaced leads nowhere.
DiningTable scannedTable(const Call &call, const Site &site)
{
    needPublic(site);
    for (const DiningTable &table : floorOf(call, site).tables)
        if (table.qrKey == call.parts[0]) {
            if (table.outOfService)
                sorry("This table is not in use at the moment. Please ask our staff for another one.");
            return table;
        }
    throw ApiException(404, "not-found", "This code is no longer valid. Please ask our staff for the new one.");
}

std::optional<RunOrder> guestsAt(const Call &call, const Site &site, const DiningTable &table)
{
    const Board running = storedBoard(call.tx, site.restaurant.id, QStringLiteral("run"));
    const JsonObject &own = groupAt(running, table.id.toStdString());
    const auto joined = textAt(own, "to");
    return RunOrder::fromJson(joined ? groupAt(running, joined->toStdString()) : own);
}

// Where the guest sits. Who was moved may still have the page of another table open: its links tell whose they are.
DiningTable tableAt(const Call &call, const Site &site)
{
    const DiningTable scanned = scannedTable(call, site);
    const qint64 order = call.request.query.queryItemValue(QStringLiteral("o")).toLongLong();
    const auto areAt = [&](const DiningTable &table) {
        const auto guests = guestsAt(call, site, table);
        return guests && (guests->no == order || std::ranges::count(guests->kots, order, &Kot::at) > 0);     // the latter: their table was merged into this
    };
    if (order == 0 || areAt(scanned))
        return scanned;
    for (const DiningTable &table : floorOf(call, site).tables)
        if (areAt(table))
            return table;
    if (guestsAt(call, site, scanned))
        sorry("Others sit at this table by now. Please scan the code on yours.");
    return scanned;
}

QString pathOf(const Call &call, const std::optional<RunOrder> &guests, const char *page = "")
{
    return "/t/" + call.parts[0] + page + (guests ? "?o=" + QString::number(guests->no) : QString());
}

bool takesOrders(const Call &call, const Site &site, const DiningTable &table)
{
    return qrOn(site.restaurant, "ord") && (!qrOn(site.restaurant, "run") || guestsAt(call, site, table));
}

QString dishes(const QList<BillLine> &lines)
{
    QStringList items;
    for (const BillLine &line : lines)
        items << qtyText(line.qty) + " × " + line.name.toHtmlEscaped();
    return items.join(", ");
}

// What has become of the orders of the guests who sit there now, also when they ordered at another table. The next ones read nothing of them.
QString ordersOf(const Call &call, const Site &site, const DiningTable &table)
{
    const auto guests = guestsAt(call, site, table);
    const auto isTheirs = [&](const QrOrder &order) { return order.guests ? guests && order.guests->have(*guests) : order.tableId == table.id; };
    QString html;
    for (const auto &document : storedBoard(call.tx, site.restaurant.id, QStringLiteral("qr"))) {
        const auto order = QrOrder::fromJson(fromJsonText(document.key()), document.value());
        if (!order || !isTheirs(*order) || haveGuestsLeft(order->at, call.services.clock.seconds()))      // tills don't show it any more, either
            continue;
        html += "<section><b>Waiting for our staff to accept</b><br>" + dishes(order->lines) + "</section>";
    }
    for (const Kot &kot : guests ? guests->kots : QList<Kot>())
        if (kot.fromQr && !kot.lines.isEmpty())
            html += "<section><b>Our kitchen has it</b><br>" + dishes(kot.lines) + "</section>";
    for (const QrOrder &order : rejectedOrders(call.tx, site.restaurant.id, call.services.clock.seconds() - 1800))
        if (isTheirs(order) && (order.guests || !guests || guests->no <= order.at))
            html += "<section><b>Our staff could not take this order. Please ask them.</b><br>" + dishes(order.lines) + "</section>";
    return html;
}

Reply tablePage(Call &call, const Site &site)
{
    const DiningTable table = tableAt(call, site);
    const bool orders = takesOrders(call, site, table);
    const auto guests = guestsAt(call, site, table);
    const auto bill = guests && guests->printed && paysOnline(call, site) ? std::optional(guests->printed->billId) : std::nullopt;
    const QString pay = bill ? "<section>" + way(site, "/b/" + QString(*bill).toLower().remove('-'), "Pay your bill") + "</section>" : QString();
    QString html = renewed(site.link(pathOf(call, guests)), ordersOf(call, site, table) + pay);
    if (qrOn(site.restaurant, "cw"))
        html += "<form method=\"post\" action=\"" + site.link(pathOf(call, guests, "/call")) + "\"><button>Call the waiter</button></form>";
    if (!orders)
        return site.page("Table " + table.name, html + "<section>" + (qrOn(site.restaurant, "ord") ? "Our staff will open your table, then you can order here." : "")
                                                    + menuList(call, site, false) + "</section>");
    html += "<form method=\"post\" autocomplete=\"off\" action=\"" + site.link(pathOf(call, guests)) + "\">" + formId() + menuList(call, site, true) + field("Your name", "n", "maxlength=\"60\"")
          + field("Phone", "ph", "type=\"tel\" maxlength=\"16\"") + field("Anything we should know?", "nt", "maxlength=\"200\"") + "<button>Order</button></form>";
    if (qrOn(site.restaurant, "fb"))
        html += "<section>" + way(site, "/f?t=" + call.parts[0], "Rate your visit") + "</section>";
    return site.page("Table " + table.name, html);
}

Reply takeOrder(Call &call, const Site &site)
{
    const DiningTable table = tableAt(call, site);
    if (!takesOrders(call, site, table))
        sorry("This table takes no orders yet. Please ask our staff.");
    const GuestForm form(call);
    const auto order = guestsAt(call, site, table);
    addGuestOrder(call.tx, site.restaurant.id, {.id = form.id(), .tableId = table.id, .at = call.services.clock.seconds(), .name = form.filled("n", 60).value_or("Guest"),
                                                .phone = form.text("ph", 16), .lines = orderedLines(call, site), .note = form.filled("nt", 200),
                                                .guests = order ? std::optional(Guests{table.id, order->no, order->by.id}) : std::nullopt});
    return site.page("Table " + table.name, "<section><b>Thank you!</b> Our staff will accept your order in a moment.</section><section>"
                                                + way(site, pathOf(call, order), "Back to the menu") + "</section>");
}

Reply takeCall(Call &call, const Site &site)
{
    const DiningTable table = tableAt(call, site);
    if (!qrOn(site.restaurant, "cw"))
        sorry("Please ask our staff.");
    callWaiterTo(call.tx, site.restaurant.id, table.id, call.services.clock);
    return site.page("Table " + table.name, "<section>Somebody is coming to your table.</section><section>" + way(site, pathOf(call, guestsAt(call, site, table)), "Back to the menu") + "</section>");
}

const Calls calls([](Routes &routes) {
    routes.open("GET", "/", on<home>);
    routes.open("GET", "/menu", on<wholeMenu>);
    routes.open("GET", "/t/*", on<tablePage>);
    routes.open("POST", "/t/*", on<takeOrder>);
    routes.open("POST", "/t/*/call", on<takeCall>);
});

}

}
