/*
 * Builds the HTML of a restaurant's guest pages and reads back what guests send from them. onSite
 * finds the restaurant by the "s" in the address, hands a Site to the page's function and turns an
 * ApiException into a page in the same design. menuList writes a quantity and a price field for
 * what can be ordered, and orderedLines looks for the same names, so both rely on choicesOf and
 * priceKey. Forms carry an id by which a repeated order can be recognised, and renewed lets a page
 * fetch itself again. Nothing is kept here between calls: menu and restaurant are read through the
 * call's transaction.
 */
#include "cloud/site/page.h"
#include "cloud/store/online_payments.h"
#include "cloud/store/sites.h"
#include "core/db/docs.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/billing/cart.h"
#include "features/billing/pay_links.h"
#include "features/website/site_settings.h"
#include <QUuid>

namespace cloud {

namespace {

// Site::page fills the places %1 to %9 in one go, so a title that contains "%2" stays as it is. A
// percent sign in the styles must not be followed by a digit, or it would be taken for a place;
// "100%;" is fine.
constexpr auto look = R"(<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>%1</title><style>
:root { --ink: %2; --on: %3; --page: %4; --text: %5; --card: %6 }
body { margin: 0 auto; max-width: 640px; padding: 0 16px 48px; font: 16px/1.45 system-ui, sans-serif; background: var(--page); color: var(--text) }
header { margin: 0 -16px 16px; padding: 40px 16px 20px; color: white; background: linear-gradient(45deg, %7, %8) center / cover }
header a { color: inherit; text-decoration: none; font-size: 26px; font-weight: 700 } header p { margin: 4px 0 0 }
section, form { background: var(--card); border-radius: 10px; padding: 16px; margin: 12px 0 } form form { padding: 0 }
h1 { font-size: 22px } h2 { font-size: 17px; margin: 20px 0 6px } small { opacity: .7 } a { color: inherit }
fieldset { border: 0; padding: 0; margin: 16px 0 } legend { font-weight: 600 } label { display: block; margin: 10px 0 } input, textarea, select { display: block; box-sizing: border-box; width: 100%; padding: 11px; font: inherit; border: 1px solid #9aa; border-radius: 8px }
input[type=number] { width: 68px; text-align: center } input[type=radio], input[type=checkbox] { display: inline; width: auto; margin-right: 8px }
button, .go { display: inline-block; margin: 8px 8px 0 0; padding: 13px 20px; border: 0; border-radius: %9px; font: inherit; font-weight: 600; background: var(--ink); color: var(--on); text-decoration: none }
.dish { display: flex; gap: 12px; align-items: center; padding: 10px 0; border-top: 1px solid #8883 } .dish b, .dish span { flex: 1 } .dish label { margin: 0 }
</style>)";

// Single quotes are left alone by this, so escaped text belongs between double quotes when it
// stands in an attribute.
QString escaped(const QString &text) { return text.toHtmlEscaped(); }

Menu menuOf(const Call &call, const Site &site)
{
    const auto stored = getDoc(call.tx, site.restaurant.id, "menu", "menu");
    return Menu::fromJson(parseJsonObject(stored ? stored->data : std::string()));
}

// What can be had of a dish without asking anybody: itself, or one of its sizes. Its price may be known only once it is billed, whatever
// variants it has.
QList<std::pair<QString, BillLine>> choicesOf(const Dish &dish, const Restaurant &restaurant)
{
    // These keys are the names of the form's fields: "q.d7" for a plain dish, "q.d7.l" for its
    // size "l". The menu and the order both get them here and must go on doing so.
    const QString name = "q." + dish.id;
    // Without a fixed price there is nothing to agree on in advance, so such a dish has no choices
    // and its row sends the guest to the staff.
    if (dish.priceAtBilling || dish.unit)
        return {};
    if (!dish.sizedByFirstGroup())
        return {{name, lineForDish(dish, restaurant)}};
    QList<std::pair<QString, BillLine>> sizes;
    for (const VariantOption &size : dish.groups.front().options)
        sizes.append({name + '.' + size.id, lineForDish(dish, restaurant, {.optionIds = {size.id}})});
    return sizes;
}

// Of the field with the price that the guest has read.
QString priceKey(const QString &key)
{
    // "q.d7.l" becomes "p.d7.l". As it no longer begins with "q.", a price is not counted as a
    // quantity in orderedLines.
    return 'p' + key.mid(1);
}

QList<Dish> dishesOn(const Menu &menu, const QString &categoryId)
{
    QList<Dish> dishes = menu.dishesIn(categoryId);
    dishes.removeIf([](const Dish &dish) { return dish.qrHidden; });
    return dishes;
}

QString dishRow(const Dish &dish, const Site &site, bool orders)
{
    const QString picture = dish.image && !qrOn(site.restaurant, "ni") ? QStringLiteral("<img src=\"/media/%1\" alt=\"\" width=\"56\" height=\"56\">").arg(escaped(*dish.image)) : QString();
    const QString star = dish.favourite && site.design.showsPopular ? QStringLiteral(" <small>★ Popular</small>") : QString();
    const auto choices = choicesOf(dish, site.restaurant);
    const QString name = picture + "<b>" + escaped(dish.name) + "</b>" + star;
    // A dish that can't be ordered stays on the menu without a field. Being inactive is told
    // first, whether or not it has choices.
    if (!dish.active || choices.isEmpty())
        return "<div class=\"dish\">" + name + "<small>" + (dish.active ? "Ask our staff" : "Not today") + "</small></div>";
    QString rows;
    for (const auto &[key, line] : choices) {
        const QString what = line.name + (line.variant ? " " + *line.variant : QString());
        // The hidden field takes along the price that is shown, for orderedLines to compare with
        // the menu's. The limit of 20 is applied there again, since a browser's limits don't bind
        // what is sent.
        const QString count = QStringLiteral("<input type=\"hidden\" name=\"%1\" value=\"%2\"><input type=\"number\" min=\"0\" max=\"20\" name=\"%3\" aria-label=\"How many %4\">")
                                  .arg(escaped(priceKey(key)), QString::number(line.price), escaped(key), escaped(what));
        rows += "<div class=\"dish\">" + (line.variant ? "<span>" + escaped(what) + "</span>" : name) + site.money(line.price) + (orders ? count : QString()) + "</div>";
    }
    return rows;
}

}

bool paysOnline(const Call &call, const Site &site)
{
    // The restaurant must have switched it on and must also have a payment gateway stored.
    return OnlinePaySettings::of(site.restaurant).qr && gatewayOf(call.tx, site.restaurant.id);
}

void sorry(const char *why)
{
    // Thrown rather than returned, so that helpers deep inside a page can refuse. onSite shows the
    // text as a page with status 400.
    throw ApiException(400, "invalid-input", QString::fromUtf8(why));
}

QString Site::link(const QString &path) const
{
    // The slug goes into each link because onSite knows the restaurant by nothing else. "/order"
    // becomes "/order?s=spiceroute". The result is already escaped, so don't escape it again.
    return escaped(path + (path.contains('?') ? "&s=" : "?s=") + slug);
}

QString Site::money(qint64 paise) const
{
    return escaped(formatPaise(paise, currencySymbol(restaurant.currencyCode())));
}

Reply Site::page(const QString &title, const QString &body, int status) const
{
    const bool isDark = design.look == u"elegant", isRound = design.look == u"bold" || design.look == u"cafe";
    const auto [from, to] = bannerColours(design.cover, design.colour);
    const QString paper = isDark ? "#0f0f10" : design.look == u"cafe" ? "#f7f1e8" : "#f4f7f5";
    QString html = QString::fromUtf8(look).arg(escaped(title + " · " + restaurant.name), design.colour, inkOn(design.colour), paper, isDark ? "#f3efe7" : "#16201a",
                                               isDark ? "#1b1b1d" : "#ffffff", from, to, isRound ? "24" : "6");
    // Only the image is set here, so the position and size from the header's style still hold.
    // Percent encoding also covers quotes and brackets, which could otherwise end the url early;
    // the slash stays, as part of the path.
    const QString cover = design.hasOwnCover() ? QStringLiteral(" style=\"background-image:url('/media/%1')\"").arg(QString::fromLatin1(QUrl::toPercentEncoding(design.cover, "/"))) : QString();
    html += "<header" + cover + "><a href=\"" + link("/") + "\">" + escaped(restaurant.name) + "</a><p>" + escaped(design.tagline) + "</p></header>";
    if (!design.announcement.isEmpty())
        html += "<section><b>" + escaped(design.announcement) + "</b></section>";
    Reply reply((html + "<h1>" + escaped(title) + "</h1>" + body).toUtf8(), "text/html; charset=utf-8");
    reply.status = status;
    return reply;
}

// Everything is checked before anything is stored: an answer that comes as a page would keep it.
Reply onSite(Call &call, SitePage show)
{
    const QString slug = call.request.query.queryItemValue("s", QUrl::FullyDecoded);
    const auto restaurant = restaurantAt(call.tx, slug);
    if (!restaurant)
        return {"<!doctype html><meta charset=utf-8><title>Tillora</title><p>There is no restaurant at this address.", "text/html"};
    const Site site{.restaurant = *restaurant, .slug = slug, .design = SiteDesign::of(*restaurant)};
    try {
        // Other exceptions than ApiException are not caught here and pass on to the caller.
        return show(call, site);
    } catch (const ApiException &problem) {
        return site.page(QStringLiteral("Sorry"), "<section>" + escaped(problem.message) + "</section>", problem.status);
    }
}

// Blanks come as plus signs.
GuestForm::GuestForm(const Call &call) : m_form(QString::fromUtf8(call.request.body).replace('+', QLatin1String("%20"))) {}

QString GuestForm::text(const QString &name, int most) const
{
    // Trimmed before it is cut, so blanks in front don't use up the limit. A missing field gives
    // an empty text. A plus sign that the guest typed arrives as %2B and becomes one again here,
    // after the constructor has dealt with those that stand for blanks.
    return m_form.queryItemValue(name, QUrl::FullyDecoded).trimmed().left(most);
}

qsizetype GuestForm::countsIn(const QString &start) const
{
    // Empty fields, words and negative numbers don't count, since toInt gives 0 for what it can't
    // read.
    return std::ranges::count_if(m_form.queryItems(), [&start](const auto &field) { return field.first.startsWith(start) && field.second.trimmed().toInt() > 0; });
}

QStringList GuestForm::texts(const QString &name) const
{
    // For names that occur several times. Unlike in text, the values are neither trimmed nor cut.
    return m_form.allQueryItemValues(name, QUrl::FullyDecoded);
}

std::optional<QString> GuestForm::filled(const QString &name, int most) const
{
    const QString typed = text(name, most);
    return typed.isEmpty() ? std::nullopt : std::optional(typed);
}

QString GuestForm::id() const
{
    // A missing or malformed id reads as null and is replaced by a new one, so such a form is a
    // new order each time it is sent. A proper one is brought into one spelling, so that it
    // compares equal.
    const QUuid id(text("id"));
    return (id.isNull() ? QUuid::createUuid() : id).toString(QUuid::WithoutBraces);
}

// Many phones bring a page back just as it was left, with all that was ordered from it. Who only looked elsewhere goes on typing.
QString formOf(const QString &fields)
{
    // The id is made when the page is built, so loading the page again starts a new order. A page
    // that the browser brings back from memory would still have the old id, which is why it
    // reloads after being sent.
    return "<form method=\"post\" autocomplete=\"off\" onsubmit=\"window.isSent = true\"><input type=\"hidden\" name=\"id\" value=\"" + QUuid::createUuid().toString(QUuid::WithoutBraces) + "\">" + fields
         + "</form><script>addEventListener('pageshow', event => event.persisted && window.isSent && location.reload())</script>";
}

// What is typed beside it stays. Where nothing can be typed, the page behind a new link may have more: staff have opened the table.
QString renewed(const QString &link, const QString &html)
{
    // Every 15 seconds the script fetches the link and takes over the element "now" from the
    // answer. If the fetch fails or the answer has no such element, the page stays as it is. A
    // changed link opens the new page, unless a form with an id is present: then the address
    // changes alone, and what was typed survives. The script keeps to single quotes, because a
    // bracket followed by a double quote would end the raw string.
    return "<div id=\"now\" data-link=\"" + link + "\">" + html + R"(</div><script>
const shown = document.getElementById('now');
async function renew() {
    const answer = await fetch(shown.dataset.link).catch(() => null);
    const page = answer && new DOMParser().parseFromString(await answer.text(), 'text/html'), now = page?.getElementById('now');
    if (!now)
        return;
    if (now.dataset.link !== shown.dataset.link) {
        if (!document.querySelector('[name=id]'))
            return location.replace(now.dataset.link);
        history.replaceState(null, '', shown.dataset.link = now.dataset.link);
    }
    if (now.innerHTML !== shown.innerHTML)
        shown.innerHTML = now.innerHTML;
    document.querySelector('h1').textContent = page.querySelector('h1').textContent;      // their table may be another
}
history.replaceState(null, '', shown.dataset.link);
setInterval(renew, 15000);
addEventListener('pageshow', event => event.persisted && renew());
</script>)";
}

QString field(const QString &label, const QString &name, const QString &attributes)
{
    // All three texts go in as HTML unchanged, so they have to be escaped already or be literals.
    return QStringLiteral("<label>%1<input name=\"%2\" %3></label>").arg(label, name, attributes);
}

QString menuList(const Call &call, const Site &site, bool orders)
{
    const Menu menu = menuOf(call, site);
    QString html;
    // A heading appears only if dishes follow it, so a category whose dishes are all hidden leaves
    // no trace.
    const auto add = [&](const QString &name, const QList<Dish> &dishes) {
        if (!dishes.isEmpty())
            html += "<h2>" + escaped(name) + "</h2>";
        for (const Dish &dish : dishes)
            html += dishRow(dish, site, orders);
    };
    for (const MenuCategory &category : menu.sortedCategories())
        if (!category.qrHidden)
            add(category.name, dishesOn(menu, category.id));
    // Dishes without a category would otherwise not be shown, so they are asked for with an empty
    // id and come last.
    add(QStringLiteral("More"), dishesOn(menu, {}));
    return html.isEmpty() ? QStringLiteral("Our dishes come here soon.") : html;
}

// At the menu's prices, whatever came with the form. The page may have been open for long: nobody waits for a dish that isn't there any more,
// or pays more than they have read.
QList<BillLine> orderedLines(const Call &call, const Site &site)
{
    const GuestForm form(call);
    const Menu menu = menuOf(call, site);
    QList<BillLine> lines;
    QStringList changed;
    // Goes through the menu, not the form, so a line can come only from a dish that exists, at
    // today's price. Fields for unknown dishes are noticed by the count further down.
    for (const Dish &dish : menu.dishes.all()) {
        const MenuCategory *category = menu.categories.find(dish.categoryId);
        const bool isOffered = dish.active && !dish.qrHidden && !(category && category->qrHidden);
        for (auto &[key, line] : choicesOf(dish, site.restaurant)) {
            const QString price = form.text(priceKey(key));
            // 25 becomes 20, and -3 or a word becomes 0, which means not ordered.
            line.qty = std::clamp(form.text(key).toInt(), 0, 20);
            line.id = ShortIds::create();
            // A price that was 12000 when read and is 13000 now makes the line count as changed,
            // and so does a lower one. If no price was sent, today's holds.
            if (line.qty > 0 && isOffered && (price.isEmpty() || price.toLongLong() == line.price))
                lines << line;
            else if (line.qty > 0)
                changed << line.name;
        }
    }
    // Counted from the form, so that dishes gone from the menu are missed, too. With three
    // quantities filled in and one dish deleted, there are two lines for three wishes, and the
    // order is refused although no name can be told.
    const qsizetype wanted = form.countsIn(QStringLiteral("q."));
    if (wanted == 0)
        sorry("Choose something from the menu first.");
    if (lines.size() < wanted)
        throw ApiException(400, "invalid-input", "Our menu has changed since you opened it" + (changed.isEmpty() ? QString() : ": " + changed.join(", ")) + ". Please open it again.");
    return lines;
}

}
